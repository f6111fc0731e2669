/*
 * Answers questions about one opening from one of two sources: the sides of FFormaNereg when the
 * opening has that shape, else the four side profiles of a rectangle. Bars are told apart by
 * IDUnicProfil, so two openings lie on the same bar when they hold the same id; the sash searches
 * go down the tree on that test, and the search for the highest parent goes up. Besides reading,
 * the code can move the selected side of a shape and add weight to the enclosing frames.
 */
#include "engine/design/openings/opening_queries.h"

#include "engine/design/openings/bars.h"
#include "engine/design/openings/outward_opening.h"
#include "engine/model/window.h"
#include "engine/vocabulary/profile_types.h"

namespace {

// The index is the side's number, so 2 is ppJos. NumarLaturaCuIDUnicProfil takes its number from
// the order of ProfileLaturi(), and ProfilDupaID looks that number up here, so both orders have to
// agree.
constexpr TPozitieProfilSDSJ rectangleSides[] = {ppSus, ppDr, ppJos, ppSt};

TPozitieProfilSDSJ RectangleSideWithID(const TOchi& opening, int id) {
    // When one id stands on several sides, the first in this order wins, which isn't the order of
    // rectangleSides.
    for (const TPozitieProfilSDSJ side : {ppSus, ppJos, ppSt, ppDr})
        if (opening.ProfilLatura(side).IDUnicProfil == id)
            return side;
    return ppNu;
}

bool AreAlike(const TProfil& a, const TProfil& b, bool byCuttingCode = false) {
    return a.CulBaza.CategorieCuloare == b.CulBaza.CategorieCuloare &&
           (byCuttingCode
                ? a.CodDinFunctiiDacaEsteExDebitare() == b.CodDinFunctiiDacaEsteExDebitare()
                : a.Cod == b.Cod);
}

/// Whether the test holds for three alike profiles that follow each other, the top among them.
template <class TTest>
bool AnyThreeAlike(const TOchi& opening, TTest test) {
    // Each run goes clockwise, so the right end of one profile meets the left end of the next;
    // tests on the joints rely on that. The run of right, bottom and left is left out because it
    // lacks the top.
    constexpr TPozitieProfilSDSJ runs[][3] = {
        {ppSt, ppSus, ppDr}, {ppJos, ppSt, ppSus}, {ppSus, ppDr, ppJos}};
    return std::ranges::any_of(runs, [&](const auto& run) {
        const TProfil& before = opening.ProfilLatura(run[0]);
        const TProfil& middle = opening.ProfilLatura(run[1]);
        const TProfil& after = opening.ProfilLatura(run[2]);
        return AreAlike(before, middle) && AreAlike(middle, after) && test(before, middle, after);
    });
}

// Start and end follow the sides clockwise: the top starts at the upper left corner, the bottom at
// the lower right. Without a shape each corner is 90.
double CornerAngle(const TOchi& opening, TPozitieProfilSDSJ side, bool atItsStart) {
    if (!opening.FFormaNereg)
        return 90;
    const TLatura& found = *opening.FFormaNereg->LaturaDupaPozitie(side);
    return atItsStart ? found.UnghiCuLatSt() : found.UnghiCuLatDr();
}

// An opening with a sash of its own answers at once, without a look at the sides; they are
// compared only on the way down, between child and parent. The search follows the first child that
// shares all the given bars and doesn't come back to try its siblings.
TRama* SashAt(const TOchi& opening, std::initializer_list<TPozitieProfilSDSJ> sides) {
    if (opening.FRama)
        return opening.Rama();
    const TOchi* child = FirstThat(opening.Ochiuri(), [&](const TOchi& candidate) {
        return std::ranges::all_of(sides, [&](TPozitieProfilSDSJ side) {
            return candidate.ProfilLatura(side).IDUnicProfil ==
                   opening.ProfilLatura(side).IDUnicProfil;
        });
    });
    return child ? SashAt(*child, sides) : nullptr;
}

} // namespace

// Its sides

int NumarLaturi(const TOchi& opening) {
    return opening.FFormaNereg ? opening.FFormaNereg->NrLaturi() : 4;
}

const TProfil& ProfilLaturaNr(const TOchi& opening, int nr) {
    if (!opening.FFormaNereg)
        return opening.ProfilLatura(PosProfilLaturaNr(opening, nr));
    const TLatura* side = opening.FFormaNereg->LaturaDupaNr(nr);
    return side ? side->FProfil : ProfilGol();
}

TPozitieProfilSDSJ PosProfilLaturaNr(const TOchi& opening, int nr) {
    if (!opening.FFormaNereg)
        return nr >= 0 && nr < 4 ? rectangleSides[nr] : ppNu;
    const TLatura* side = opening.FFormaNereg->LaturaDupaNr(nr);
    return side ? side->PozProfilLaturaSDSJ() : ppNu;
}

const TProfil& ProfilDupaID(const TOchi& opening, int idUnicProfil) {
    return ProfilLaturaNr(opening, NumarLaturaCuIDUnicProfil(opening, idUnicProfil));
}

int NumarLaturaCuIDUnicProfil(const TOchi& opening, int idUnicProfil) {
    if (opening.FFormaNereg)
        return opening.FFormaNereg->NrLatura(opening.LaturaDupaID(idUnicProfil));
    const std::vector<const TProfil*> profiles = opening.ProfileLaturi();
    return IndexOfItem(profiles, FirstThat(profiles, [&](const TProfil& profile) {
                           return profile.IDUnicProfil == idUnicProfil;
                       }));
}

TPozitieProfilSDSJ PozitieProfil(const TOchi& opening, int idUnicProfil) {
    if (!opening.FFormaNereg)
        return RectangleSideWithID(opening, idUnicProfil);
    const TLatura* side = opening.LaturaDupaID(idUnicProfil);
    return side ? side->PozitieProfil() : ppNu;
}

TPozitieProfilSDSJ PozitieObligatorieProfil(const TOchi& opening, int idUnicProfil) {
    if (!opening.FFormaNereg)
        return RectangleSideWithID(opening, idUnicProfil);
    const TLatura* side = opening.LaturaDupaID(idUnicProfil);
    return side ? side->PozObligatorieProfil() : ppNu;
}

std::vector<int> PrLatColiniare_IDUnicProfil(const TOchi& opening, TPozitieProfilSDSJ side) {
    const TLatura* first = opening.Side(side);
    if (!first)
        return {};
    // The sides of a shape form a ring, so this count bounds both walks; without it they wouldn't
    // end if each side were marked as collinear with the next.
    const size_t all = size_t(NumarLaturi(opening));
    std::vector<int> ids{first->FProfil.IDUnicProfil};
    // With one collinear neighbour on each hand, the result is the side's own id, then the right
    // one, then the left one.
    for (auto* next = first; next->EsteColiniaraCuLaturaDr() && ids.size() < all;
         next = next->LDr())
        ids.push_back(next->LDr()->FProfil.IDUnicProfil);
    for (auto* next = first; next->FEsteColiniaraCuLaturaSt && ids.size() < all; next = next->LSt())
        ids.push_back(next->LSt()->FProfil.IDUnicProfil);
    return ids;
}

const TProfil* ProfilStulp(const TOchi& opening) {
    return FirstThat(std::array{&opening.ProfilSt(), &opening.ProfilDr()},
                     [](const TProfil& profile) { return RO_ProfilStulp(profile.TipProfil); });
}

TArrayOfTCodOtelDXF CoduriOtelToc(TOchi& opening, TPozitieProfilSDSJ side) {
    TLatura* found = opening.Side(side);
    return found ? ArmaturiProfil(found->FProfil, {found->Length(), &opening, side, found})
                 : TArrayOfTCodOtelDXF();
}

// The bars of a sash are the sides of the opening inside it, so the question is passed on to that
// one.
TArrayOfTCodOtelDXF CoduriOtelCcv(TOchi& opening, TPozitieProfilSDSJ side) {
    return opening.FRama ? CoduriOtelToc(*opening.FRama->FOchi, side) : TArrayOfTCodOtelDXF();
}

void SelecteazaLatura(TOchi& opening, const TPointD& point) {
    if (opening.FFormaNereg)
        opening.FFormaNereg->SelecteazaLatura(point);
}

void SelecteazaLaturaAnterioara(TOchi& opening) {
    if (opening.FFormaNereg)
        opening.FFormaNereg->SelecteazaLaturaAnterioara();
}

void SelecteazaLaturaUrmatoare(TOchi& opening) {
    if (opening.FFormaNereg)
        opening.FFormaNereg->SelecteazaLaturaUrmatoare();
}

// Alike profiles

bool ToateLaturileAuAcelasiProfil(const TOchi& opening, bool acceptaCcvInversor,
                                  bool folosesteCodDinFunctii) {
    const TProfil& top = opening.ProfilSus();
    // The top is the yardstick. A profile let through by acceptaCcvInversor isn't compared at all,
    // but when the top itself is such a profile, the others still have to be like it or be let
    // through too.
    return std::ranges::all_of(opening.ProfileLaturi(), [&](const TProfil* profile) {
        return (acceptaCcvInversor && RO_ProfilCcvInversor(profile->TipProfil)) ||
               AreAlike(*profile, top, folosesteCodDinFunctii);
    });
}

bool TreiLaturiAuAcelasiProfil(const TOchi& opening) {
    return AnyThreeAlike(opening, [](const auto&...) { return true; });
}

bool EsteDreptunghi_TreiLaturiAuAcelasiProfilSiSeSudeaza(const TOchi& opening) {
    return opening.FormaEsteDreptunghi() &&
           AnyThreeAlike(opening,
                         [](const TProfil& before, const TProfil& middle, const TProfil& after) {
                             // Looks at both ends that meet in each of the two corners. The outer
                             // ends of the run, the left of the first and the right of the last,
                             // may be fixed mechanically.
                             return !before.PrindereMecDr && !middle.PrindereMecSt &&
                                    !middle.PrindereMecDr && !after.PrindereMecSt;
                         });
}

// Its corners

bool ToateColturileSePrindMecanic(const TOchi& opening) {
    return std::ranges::all_of(opening.ProfileLaturi(), [](const TProfil* profile) {
        return profile->PrindereMecSt && profile->PrindereMecDr;
    });
}

// Not the opposite of ToateColturileSePrindMecanic: with welded and mechanical corners mixed, both
// answer false.
bool ToateColturileSeSudeaza(const TOchi& opening) {
    return std::ranges::none_of(opening.ProfileLaturi(), [](const TProfil* profile) {
        return profile->PrindereMecSt || profile->PrindereMecDr;
    });
}

double UnghiSusSt(const TOchi& opening) {
    return CornerAngle(opening, ppSus, true);
}

double UnghiSusDr(const TOchi& opening) {
    return CornerAngle(opening, ppSus, false);
}

double UnghiJosSt(const TOchi& opening) {
    return CornerAngle(opening, ppJos, false);
}

double UnghiJosDr(const TOchi& opening) {
    return CornerAngle(opening, ppJos, true);
}

// Sashes

TRama* RamaSt(const TOchi& opening) {
    return SashAt(opening, {ppSt});
}

TRama* RamaDr(const TOchi& opening) {
    return SashAt(opening, {ppDr});
}

TRama* RamaSus(const TOchi& opening) {
    return SashAt(opening, {ppSus});
}

TRama* RamaJos(const TOchi& opening) {
    return SashAt(opening, {ppJos});
}

TRama* RamaColtSusSt(const TOchi& opening) {
    return SashAt(opening, {ppSus, ppSt});
}

TRama* RamaColtSusDr(const TOchi& opening) {
    return SashAt(opening, {ppSus, ppDr});
}

TRama* RamaColtJosSt(const TOchi& opening) {
    return SashAt(opening, {ppJos, ppSt});
}

TRama* RamaColtJosDr(const TOchi& opening) {
    return SashAt(opening, {ppJos, ppDr});
}

// An opening with a sash ends the search in its branch: the sash is the answer if the bar is among
// that opening's sides, and sashes deeper inside aren't visited. Otherwise the children are tried
// in turn, and unlike in SashAt a child that yields nothing doesn't end the search.
TRama* RamaPeIDProfil(const TOchi& opening, int idUnicProfil) {
    if (opening.FRama)
        return opening.LaturaDupaID(idUnicProfil) ? opening.Rama() : nullptr;
    for (const TOchi* child : opening.Ochiuri())
        if (TRama* sash = RamaPeIDProfil(*child, idUnicProfil))
            return sash;
    return nullptr;
}

// Its place in the tree

bool EOchiulTocului(const TOchi& opening) {
    return opening.FParinteRama && opening.EOchiInToc();
}

bool EOchiInCcv(const TOchi& opening) {
    return opening.RamaInCareEste() && !opening.EOchiInToc();
}

bool EOchiInTocCuDescExt(const TOchi& opening) {
    return opening.EOchiInToc() && AreDeschidereExtInToc(*opening.FParinteFereastraUsa);
}

// Also true when the window has no sash in its outer frame, since this only denies the outward
// case. AreDeschidereIntInToc, in contrast, needs a sash that opens inwards.
bool EOchiInTocCuDescInt(const TOchi& opening) {
    return opening.EOchiInToc() && !AreDeschidereExtInToc(*opening.FParinteFereastraUsa);
}

bool EOchiInclusInOchiul(const TOchi& opening, const TOchi* ancestor) {
    const TOchi* above = opening.OpeningAbove();
    return &opening == ancestor || (above && EOchiInclusInOchiul(*above, ancestor));
}

TOchi* ParinteOchiCelMaiMareCuLaturaComunaDupaPoz(TOchi& opening, TPozitieProfilSDSJ side) {
    const int id = opening.ProfilLatura(side).IDUnicProfil;
    TOchi* highest = &opening;
    // An id of 0 or less stands for no bar, so the opening itself is the answer. The climb ends at
    // the first parent that lacks the bar; on which of the parent's sides it lies doesn't matter.
    while (id > 0 && highest->FParinteOchi && highest->FParinteOchi->LaturaDupaID(id))
        highest = highest->FParinteOchi;
    return highest;
}

// Goes from the frame around the opening to the opening in which that frame sits, and so on
// upwards. Each frame gets the full amount: 500 grams in a sash that sits in an outer frame add
// 500 to both.
void AdaugaLaGramajulRamelorParinte(TOchi& opening, double grams) {
    TRama* frame = opening.RamaInCareEste();
    if (!frame)
        return;
    frame->FGramaj += grams;
    if (frame->FParinteOchi)
        AdaugaLaGramajulRamelorParinte(*frame->FParinteOchi, grams);
}
