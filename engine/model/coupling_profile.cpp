/*
 * Changes the bar that joins two windows of a panel and works out its place as the viewer and its
 * window see it. Setters pass the change on to the panel, which holds the state to be
 * recalculated.
 */
#include "engine/model/coupling_profile.h"

#include "engine/core/engine_base.h"
#include "engine/model/model_state.h"
#include "engine/model/panel.h"

namespace {

template <class T>
void SetAndMark(TPanou& panel, T& field, T value) {
    // Stores the value and marks the panel only if the old one differed.
    if (std::exchange(field, value) != value)
        panel.MarkChanged();
}

} // namespace

void TProfilLegatura::SeteazaCodOtel(const QString& cod, const QString& den,
                                     const QString& functieDXF, bool swIx) {
    FParintePanou->MarkChanged();
    // Unlike the setters below, this one marks the panel and withdraws its swVerificatIy even for
    // equal values.
    FParintePanou->SetswVerificatIy(false);
    FProfil.CodOtel = cod;
    FProfil.DenOtel = den;
    FProfil.FuncDXFOtel = functieDXF;
    FProfil.swIx = swIx;
}

void TProfilLegatura::SetLivrarePeFer(bool value) {
    SetAndMark(*FParintePanou, FLivrarePeFer, value);
}

void TProfilLegatura::SetIndexFerPtLivrare(int value) {
    SetAndMark(*FParintePanou, FIndexFerPtLivrare, value);
}

double TProfilLegatura::Left_Privitor() const {
    if (FParintePanou->FOVEng.VarDefO().swDesenVedereDinInterior)
        return FLeft;
    const double width = FParintePanou->TotalWidth(); // first, since measuring may move the bar
    // Mirrors the bar: in a panel 3000 wide, a right edge at 1070 gives 1930.
    return width - Right();
}

int TProfilLegatura::PozitieNrInPanou(int index) const {
    // Panel 2 and index 0 give 2000001.
    return FParintePanou->FPozitie * 1'000'000 + index + 1;
}

TFereastraUsa* TProfilLegatura::FereastraDeCareAparinte() const {
    return FParintePanou->FereastraUsa(FIndexFerPtLivrare);
}

TPozitieProfilSDSJ TProfilLegatura::PozProfilSTDR() const {
    const TFereastraUsa* window = FereastraDeCareAparinte();
    if (!window || window->FLeft.empty() || window->FTop.empty())
        return ppNu;
    // Allows 1 for rounding: a bar ending at 1070 is left of a window that starts at 1069.5.
    if (FPozitie == ppVERTICAL)
        return Right() <= window->FLeft.front() + 1 ? ppSt : ppDr;
    return Bottom() <= window->FTop.front() + 1 ? ppSus : ppJos;
}
