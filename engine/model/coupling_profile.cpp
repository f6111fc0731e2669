#include "engine/model/coupling_profile.h"

#include "engine/core/engine_base.h"
#include "engine/design/sizes/panel_layout.h"
#include "engine/model/model_state.h"

namespace {

/// Stores a value and, if it is another one, marks the panel. Answers whether it was.
template <class T>
bool ChangeFieldOfCoupling(TPanou& panel, T& field, T value) {
    if (std::exchange(field, value) == value)
        return false;
    panel.MarkChanged();
    return true;
}

void ChangeSizeOfCoupling(TPanou& panel, double& field, double value) {
    if (ChangeFieldOfCoupling(panel, field, value))
        FollowChangedParts(panel);
}

void MoveCoupling(TPanou& panel, double& field, double value) {
    if (!ChangeFieldOfCoupling(panel, field, value))
        return;
    panel.FSaAranjatManual = true;
    FollowChangedParts(panel);
}

void AskForStrengthCheck(TPanou& panel) {
    panel.MarkChanged();
    panel.SetswVerificatIy(false);
}

} // namespace

void TProfilLegatura::SetProfil(TProfil profile) {
    AskForStrengthCheck(*FParintePanou);
    FProfil = std::move(profile);
    FGrosime = FProfil.C_Int;
    FollowChangedParts(*FParintePanou);
}

void TProfilLegatura::SeteazaCodOtel(const QString& cod, const QString& den,
                                     const QString& functieDXF, bool swIx) {
    AskForStrengthCheck(*FParintePanou);
    FProfil.CodOtel = cod;
    FProfil.DenOtel = den;
    FProfil.FuncDXFOtel = functieDXF;
    FProfil.swIx = swIx;
}

void TProfilLegatura::SetLungime(double value) {
    ChangeSizeOfCoupling(*FParintePanou, FLungime, value);
}

void TProfilLegatura::SetGrosime(double value) {
    ChangeSizeOfCoupling(*FParintePanou, FGrosime, value);
}

void TProfilLegatura::SetLeft(double value) {
    MoveCoupling(*FParintePanou, FLeft, value);
}

void TProfilLegatura::SetTop(double value) {
    MoveCoupling(*FParintePanou, FTop, value);
}

void TProfilLegatura::SetLivrarePeFer(bool value) {
    ChangeFieldOfCoupling(*FParintePanou, FLivrarePeFer, value);
}

void TProfilLegatura::SetIndexFerPtLivrare(int value) {
    ChangeFieldOfCoupling(*FParintePanou, FIndexFerPtLivrare, value);
}

double TProfilLegatura::Left_Privitor() const {
    if (FParintePanou->FOVEng.VarDefO().swDesenVedereDinInterior)
        return FLeft;
    const double width = FParintePanou->Width(); // first, since measuring may move the bar
    return width - Right();
}

int TProfilLegatura::PozitieNrInPanou(int index) const {
    return FParintePanou->FPozitie * 1'000'000 + index + 1;
}

TFereastraUsa* TProfilLegatura::FereastraDeCareAparinte() const {
    return FParintePanou->FereastraUsa(FIndexFerPtLivrare);
}

TPozitieProfilSDSJ TProfilLegatura::PozProfilSTDR() const {
    const TFereastraUsa* window = FereastraDeCareAparinte();
    if (!window || window->FLeft.empty() || window->FTop.empty())
        return ppNu;
    if (FPozitie == ppVERTICAL)
        return Right() <= window->FLeft.front() + 1 ? ppSt : ppDr;
    return Bottom() <= window->FTop.front() + 1 ? ppSus : ppJos;
}
