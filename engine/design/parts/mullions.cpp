/*
 * Looks up, measures and edits the mullions of one opening, and compares those of a shaped window
 * for sorting. A shaped opening keeps a division line for each mullion, while a rectangular one
 * has only its direction of division and a list of profiles, so most look-ups try the line first
 * and fall back on the direction. The sides of the child openings carry copies of the mullion's
 * profile, so an edit writes the mullion's record first and then passes it on to the two
 * neighbours.
 */
#include "engine/design/parts/mullions.h"

#include "engine/design/openings/opening_measures.h"
#include "engine/design/parts/window_mullions.h"
#include "engine/design/shapes/division_cutting.h"
#include "engine/model/window.h"
#include "engine/vocabulary/profile_types.h"

namespace {

// A rectangular opening adds nothing of its own, but the search still goes on into its children,
// which may be shaped.
int CountMullions(const TOchi& opening, bool (*isOfKind)(const QString&)) {
    int count = 0;
    if (opening.FFormaNereg)
        for (const TImpartLat& line : opening.FFormaNereg->FDimImpartLat)
            count += isOfKind(line.Profil.TipProfil);
    for (const TOchi* child : opening.Ochiuri())
        count += CountMullions(*child, isOfKind);
    return count;
}

/// After a mullion's record has changed.
void HandToChildren(TOchi& opening, int index) {
    const TProfil& profile = ProfilBandou(opening, index);
    const bool stacked = opening.FImpartire == imORIZONTAL;
    for (const bool isAfter : {false, true}) {
        TOchi* child = ItemAt(opening.Ochiuri(), index + isAfter);
        if (!child)
            continue;
        // Sides count from the top clockwise: 0 top, 1 right, 2 bottom, 3 left. Transom 0
        // therefore goes to side 2 of child 0 and to side 0 of child 1. In a shaped opening the
        // number says nothing about the place, so the side is found by the ID of its profile.
        if (!opening.FFormaNereg)
            PuneProfilPeLatura(*child, stacked ? (isAfter ? 0 : 2) : (isAfter ? 3 : 1), profile);
        else if (TLatura* side = child->LaturaDupaID(profile.IDUnicProfil))
            side->FProfil = profile;
    }
}

void AskForNewStrengthCheck(TOchi& opening) {
    opening.FParinteFereastraUsa->MarkChanged();
    opening.FParinteFereastraUsa->SetswVerificatIy(false);
}

// Gives −1 to the larger value, so 500 against 300 answers −1. Differences below a millionth count
// as level, so that rounding noise can't decide an order.
int OrderOfMiddles(double own, double other) {
    return std::abs(own - other) < 1e-6 ? 0 : own > other ? -1 : 1;
}

} // namespace

int NumberOfMullions(const TOchi& opening) {
    return CountMullions(opening, RO_ProfilT);
}

int NumberOfFalseMullions(const TOchi& opening) {
    return CountMullions(opening, RO_ProfilStulp);
}

const TProfil& ProfilBandou(const TOchi& opening, int index) {
    const TProfil* profile = ItemAt(opening.ProfileBandouri(), index);
    return profile ? *profile : ProfilGol();
}

TImpartLat* PImpartLatNereg(const TOchi& opening, int index) {
    TFormaNereg* shape = opening.FormaNereg();
    return shape && index >= 0 && index < int(shape->FDimImpartLat.size())
               ? &shape->FDimImpartLat[size_t(index)]
               : nullptr;
}

TPozitieProfil PozitieBandou(const TOchi& opening, int index) {
    constexpr double noise = 1e-6;
    // The line is judged by its box: one with no height is horizontal, one with no width vertical.
    // An index without a line falls through to the direction in which the opening is divided.
    if (const TImpartLat* line = PImpartLatNereg(opening, index))
        return line->Bottom() - line->Top() < noise   ? ppORIZONTAL
               : line->Right() - line->Left() < noise ? ppVERTICAL
                                                      : ppDIAGONAL;
    return opening.FImpartire == imORIZONTAL  ? ppORIZONTAL
           : opening.FImpartire == imVERTICAL ? ppVERTICAL
                                              : ppDIAGONAL;
}

TPozitieProfil PozitieBandouOV90Grade(const TOchi& opening, int index) {
    const TImpartLat* line = PImpartLatNereg(opening, index);
    if (line && !(Unghi1TaiereEste90sau270(*line, 0.1) && Unghi2TaiereEste90sau270(*line, 0.1)))
        return ppDIAGONAL;
    return PozitieBandou(opening, index);
}

bool AreBandouPeBandoul(const TOchi& opening, int index) {
    const TImpartLat* line = PImpartLatNereg(opening, index);
    return line &&
           ProfilDupaIDAreBandouPeEl(*opening.FParinteFereastraUsa, line->Profil.IDUnicProfil);
}

bool Capat1BandouPeBolta(const TOchi& opening, int index) {
    const TImpartLat* line = PImpartLatNereg(opening, index);
    return line && line->LatInt1 && line->LatInt1->AreBolta();
}

bool Capat2BandouPeBolta(const TOchi& opening, int index) {
    const TImpartLat* line = PImpartLatNereg(opening, index);
    return line && line->LatInt2 && line->LatInt2->AreBolta();
}

double LungAproxBandou(const TOchi& opening, int index) {
    // The gross length is corrected at each end by the difference to a cut at 90 degrees. Without
    // a line, a transom takes the opening's width and an upright its height.
    if (const TImpartLat* line = PImpartLatNereg(opening, index))
        return LungimeBruta(*line, false, 0) + Dif1_LungimeBruta_LungDebitare(*line, 90) +
               Dif2_LungimeBruta_LungDebitare(*line, 90);
    return opening.FImpartire == imORIZONTAL  ? WidthCota(opening, cpInt)
           : opening.FImpartire == imVERTICAL ? HeightCota(opening, cpInt)
                                              : 0;
}

void SetProfilTeuri(TOchi& opening, int index, TProfil profile) {
    if (index < 0 || index >= int(opening.FProfilTeuri.size()))
        return;
    opening.FProfilTeuri[size_t(index)] = std::move(profile);
    opening.FParinteFereastraUsa->SetswModificat(true);
}

void SeteazaCodOtelLaBandou(TOchi& opening, int index, const TCodOtelDXF& steel, bool swIx) {
    TProfil* profile = opening.PProfilBandou(index);
    if (!profile)
        return;
    // Must come before the record is overwritten, as it compares the old steel with the new.
    if (opening.FFormaNereg && profile->CodOtel != steel.Cod)
        AskForNewStrengthCheck(opening);
    profile->CodOtel = steel.Cod;
    profile->DenOtel = steel.Denumire;
    profile->FuncDXFOtel = steel.FunctieDXF;
    profile->swIx = swIx;
    HandToChildren(opening, index);
}

void SeteazaPresiuneVantLaBandou(TOchi& opening, int index, double wNecesar, double wCalculat) {
    TProfil* profile = opening.PProfilBandou(index);
    if (!profile)
        return;
    // In a shaped opening, values within a millionth of the stored ones end the edit here, so
    // repeating a calculation neither marks the window as changed nor asks for a new check. A
    // rectangular one is written each time.
    if (opening.FFormaNereg) {
        if (std::abs(profile->WNecesar - wNecesar) <= 1e-6 &&
            std::abs(profile->WCalculat - wCalculat) <= 1e-6)
            return;
        AskForNewStrengthCheck(opening);
    }
    profile->WNecesar = wNecesar;
    profile->WCalculat = wCalculat;
    HandToChildren(opening, index);
}

void PuneProfilPeLatura(TOchi& opening, int nrLatura, TProfil profile) {
    TProfil* own = ItemAt(opening.ProfileLaturi(), nrLatura);
    if (!own)
        return;
    *own = profile;
    if (opening.FFormaNereg)
        return;
    const bool isLevel = nrLatura % 2 == 0;
    // A level side touches all children when they stand side by side, an upright side when they
    // are stacked. Otherwise only the first or last child touches it: with uprights, side 0 goes
    // to every child, but side 1 only to the last.
    const bool touchesAll = isLevel == (opening.FImpartire == imVERTICAL);
    const bool isTopOrLeft = nrLatura == 0 || nrLatura == 3;
    for (TOchi* child : opening.Ochiuri())
        if (touchesAll ||
            child == (isTopOrLeft ? opening.Ochiuri().front() : opening.Ochiuri().back()))
            PuneProfilPeLatura(*child, nrLatura, profile);
}

// A mullion of a shaped window

TLatura* Latura1(const TBandouSort& mullion) {
    return mullion.PImpLat() ? mullion.Ochi1()->FFormaNereg->Latura() : nullptr;
}

TLatura* Latura2(const TBandouSort& mullion) {
    return mullion.PImpLat() ? mullion.Ochi2()->FFormaNereg->Latura() : nullptr;
}

TRama* CcvInactivaOricare(const TBandouSort& mullion) {
    for (const TOchi* leaf : {mullion.Ochi1(), mullion.Ochi2()})
        if (leaf->FRama && leaf->Inactiv())
            return leaf->Rama();
    return mullion.Ochi1()->Rama();
}

// The mullion must have a division line, which is read without a check here and in the comparisons
// below. For an arched line this is the middle of the chord, not of the arc.
TPointD CentruBnd(const TBandouSort& mullion) {
    return MijlocSegment(mullion.PImpLat()->P1, mullion.PImpLat()->P2);
}

// If the other ends at 500, a mullion starting at 499.5 counts as wholly to its right, and one
// starting at 499 doesn't.
bool CompletInDrFataDe(const TBandouSort& mullion, const TBandouSort& other) {
    return other.PImpLat()->Right() - 1 < mullion.PImpLat()->Left();
}

bool CompletInJosFataDe(const TBandouSort& mullion, const TBandouSort& other) {
    return other.PImpLat()->Bottom() - 1 < mullion.PImpLat()->Top();
}

int MaiInDrFataDe(const TBandouSort& mullion, const TBandouSort& other) {
    return OrderOfMiddles(CentruBnd(mullion).X, CentruBnd(other).X);
}

int MaiInJosFataDe(const TBandouSort& mullion, const TBandouSort& other) {
    return OrderOfMiddles(CentruBnd(mullion).Y, CentruBnd(other).Y);
}

// Equal distances, such as 300 each way, answer false, so a tie goes to Y.
bool DifCentruMaiMarePeX(const TBandouSort& mullion, const TBandouSort& other) {
    const TPointD apart = CentruBnd(mullion) - CentruBnd(other);
    return std::abs(apart.Y) < std::abs(apart.X);
}
