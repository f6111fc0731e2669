/*
 * Holds the points and the state of what is added to a side. A lip's or an accessory's visibility
 * is asked of the shared engine variables each time, so those must outlive the object; a profile
 * uses its own flag.
 */
#include "engine/records/side_profile.h"

#include "engine/records/base_variables.h"

TPointD TPuncteIntersectie::operator[](int index) const {
    return index >= 0 && index < Count() ? FPoints[size_t(index)] : TPointD{};
}

void TPuncteIntersectie::Set(int index, const TPointD& point) {
    if (index >= Count())
        FPoints.resize(size_t(index) + 1);
    // A negative index gets past the check above, and at() then throws std::out_of_range.
    FPoints.at(size_t(index)) = point;
}

TProfilSupLatura::TProfilSupLatura(const TVariabile_OV_Baza& variables, int side,
                                   TTipProfilSupLatura kind, bool notDrawn)
    : FNrLatura(side), FEsteBuzaToc(kind == TTipProfilSupLatura::BuzaToc),
      FEsteAcc(kind == TTipProfilSupLatura::Acc), FFaraDesen(notDrawn), FVarOVBaza(&variables) {}

void TProfilSupLatura::Assign(const TProfilSupLatura& source) {
    FProfil = source.FProfil;
    // The source's answers are copied, not its flags, so a lip's copy has FLivrarePeFer set. The
    // side number and the outline stay the copy's own.
    FVizibil = source.Vizibil();
    FLivrarePeFer = source.LivrarePeFer();
    FIndexFerPtLivrare = source.FIndexFerPtLivrare;
    FEsteBuzaToc = source.FEsteBuzaToc;
    FEsteAcc = source.FEsteAcc;
    FFaraDesen = source.FFaraDesen;
    FSuprSt = source.FSuprSt;
    FSuprDr = source.FSuprDr;
    FSuduraSt = source.FSuduraSt;
    FSuduraDr = source.FSuduraDr;
    FMateriale_Pret_Elm = FMateriale_GreutateKg_Elm = 0;
}

bool TProfilSupLatura::Vizibil() const {
    if (FEsteBuzaToc)
        return FVarOVBaza->swBuzaTocVizibila;
    return FEsteAcc ? FVarOVBaza->swAccCaAdausTocVizibil : FVizibil;
}

bool TProfilSupLatura::EsteVertical() const {
    // A difference in Y of up to 1 still counts as none.
    return std::abs(FP1.Y - FP4.Y) <= 1;
}

double TProfilSupLatura::UnghiDreaptaInSensulAcelorDeAxaX() const {
    return UnghiSegmentCuAxaX(FP1, FP4);
}
