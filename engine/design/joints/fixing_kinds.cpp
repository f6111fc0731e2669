/*
 * Works out the direction of a mullion and the kind of fixing at each of its ends, by a numbered
 * rule from a table. The rule's own direction test sends both ends down either the diagonal or the
 * straight path. There, frames, sashes and thresholds are settled by constants, and what remains
 * goes to the rule's crossing function. Some of those read the kind that the mullion opposite
 * already has, so results depend on the order in which the caller decides the mullions and stores
 * their kinds.
 */
#include "engine/design/joints/fixing_kinds.h"

#include "engine/design/joints/mullion_ends.h"
#include "engine/design/openings/opening_queries.h"
#include "engine/design/shapes/division_cutting.h"
#include "engine/model/mullions_by_id.h"
#include "engine/vocabulary/profile_types.h"

namespace {

// Directions. The rules differ in how much they put up with.

using TDirectionTest = TPozitieProfil (*)(const TBandouSort&);

TPozitieProfil DirectionWithin(const TBandouSort& mullion, double tolerance) {
    const TImpartLat* line = mullion.PImpLat();
    if (!line)
        return mullion.Ochi->FImpartire == imORIZONTAL ? ppORIZONTAL : ppVERTICAL;
    if (line->Bottom() - line->Top() <= tolerance)
        return ppORIZONTAL;
    return line->Right() - line->Left() <= tolerance ? ppVERTICAL : ppDIAGONAL;
}

bool IsCutSquare(const TImpartLat& line, int end) {
    return end == 0 ? Unghi1TaiereEste90sau270(line, 0.1) : Unghi2TaiereEste90sau270(line, 0.1);
}

bool HasSquareEnds(const TBandouSort& mullion) {
    const TImpartLat* line = mullion.PImpLat();
    return !line || (IsCutSquare(*line, 0) && IsCutSquare(*line, 1));
}

TPozitieProfil ExactDirection(const TBandouSort& mullion) {
    return DirectionWithin(mullion, 0.1);
}

// A level or upright mullion with a slanted end counts as diagonal too, so that each end is then
// judged by its own cut.
TPozitieProfil ExactIfSquare(const TBandouSort& mullion) {
    return HasSquareEnds(mullion) ? ExactDirection(mullion) : ppDIAGONAL;
}

TPozitieProfil RoughIfSquare(const TBandouSort& mullion) {
    return HasSquareEnds(mullion) ? RoughDirection(mullion) : ppDIAGONAL;
}

// Ends that meet neither a frame nor a sash, but mostly another mullion

/// An end of a level or upright mullion.
struct TCrossing {
    TBandouSort Mullion;
    TPozitieProfil Direction;
    int End; ///< 0 for end 1

    const TFereastraUsa& Window() const { return *Mullion.Ochi->FParinteFereastraUsa; }
    bool IsInOuterFrame() const { return Mullion.Ochi->EOchiInToc(); }
};

/// The kind at the facing end of the mullion that goes on beyond the crossing; −1 without one.
int CautaBandouPereche(const TCrossing& at, TDirectionTest directionOf) {
    const int crossed = BarsAtEnds(at.Mullion, at.Direction)[at.End]->IDUnicProfil;
    const double axis = AxisOfMullion(at.Mullion, at.Direction);
    for (const TBandouSort& other : at.Window().Bandouri()) {
        const TProfil& bar = other.Profil();
        if (bar.IDUnicProfil == at.Mullion.Profil().IDUnicProfil ||
            !RO_ProfilBandou(bar.TipProfilConsDeb) || directionOf(other) != at.Direction ||
            !other.Ochi->FormaEsteDreptunghi())
            continue;
        // The other mullion must meet the same crossed bar, and its axis must lie less than twice
        // its own depth away: with a C_Total of 40, an offset of 79 still makes a pair and 80
        // doesn't. A result of 0 means that the pair exists but its facing end has no kind yet.
        const auto [first, second] = BarsAtEnds(other, at.Direction);
        if ((first->IDUnicProfil == crossed || second->IDUnicProfil == crossed) &&
            std::abs(axis - AxisOfMullion(other, at.Direction)) < 2 * bar.C_Total - ComputingNoise)
            return at.End == 0 ? bar.TipPrindere2 : bar.TipPrindere1;
    }
    return -1;
}

template <int Kind>
int Always(const TCrossing&) {
    return Kind;
}

template <TDirectionTest directionOf>
int SecondAfterFirst(const TCrossing& at) {
    // No partner (−1) and an undecided one (0) both give 1. So of two undecided mullions at a
    // crossing the first gets 1, and the second finds that and gets 2.
    return CautaBandouPereche(at, directionOf) == 1 ? 2 : 1;
}

int FirstAfterSecond(const TCrossing& at) {
    return CautaBandouPereche(at, RoughDirection) == 2 ? 1 : 2;
}

int SecondAfterFirstOrInSash(const TCrossing& at) {
    return at.IsInOuterFrame() ? SecondAfterFirst<RoughDirection>(at) : 2;
}

int SecondAfterAnyOrInSash(const TCrossing& at) {
    return at.IsInOuterFrame() && CautaBandouPereche(at, RoughDirection) <= 0 ? 1 : 2;
}

/// In one of the two corners that the mullion makes with the bar at its other end.
bool HasSashAtFarEnd(const TCrossing& at) {
    const TFereastraUsa& window = at.Window();
    const int id = at.Mullion.Profil().IDUnicProfil;
    const auto holds = [](const TOchi* opening, TRama* (*sashInCorner)(const TOchi&)) {
        return opening && sashInCorner(*opening);
    };
    // End 0 is the right or the top one, so the far end is then the left or the bottom one. For an
    // upright mullion crossed at its top, that means the bottom right corner of the opening to its
    // left and the bottom left corner of the one to its right.
    const bool isFirst = at.End == 0;
    if (at.Direction == ppORIZONTAL)
        return holds(OchiSusBandou(window, id), isFirst ? RamaColtJosSt : RamaColtJosDr) ||
               holds(OchiJosBandou(window, id), isFirst ? RamaColtSusSt : RamaColtSusDr);
    return holds(OchiStBandou(window, id), isFirst ? RamaColtJosDr : RamaColtSusDr) ||
           holds(OchiDrBandou(window, id), isFirst ? RamaColtJosSt : RamaColtSusSt);
}

// Two facing mullions get 5 and 6 between them. The first finds 0 and takes 5 if a sash sits at
// its far end, else 6; the second takes the other number. A mullion without a partner gets 5.
int TipPrindereBandouSudat(const TCrossing& at) {
    const int partner = CautaBandouPereche(at, ExactDirection);
    if (partner == -1 || partner == 6)
        return 5;
    return partner != 5 && HasSashAtFarEnd(at) ? 5 : 6;
}

// The rules. On a frame every one of them gives kind 1.

struct TFixingRule {
    int Number;
    TDirectionTest DirectionOf;
    int OnSash;
    bool KnowsThresholds;
    int (*AtCrossing)(const TCrossing&);
    int DiagonalAtCrossing; ///< 0: a diagonal mullion gets no fixings at all
};

constexpr TFixingRule FixingRules[] = {
    {1, ExactIfSquare, 2, true, SecondAfterFirstOrInSash, 2},
    {2, RoughDirection, 2, false, SecondAfterAnyOrInSash, 0},
    {3, RoughDirection, 2, false, Always<2>, 0},
    {4, RoughDirection, 1, false, SecondAfterFirst<RoughDirection>, 0},
    {6, ExactIfSquare, 2, true, SecondAfterFirst<ExactDirection>, 2},
    {7, RoughIfSquare, 2, true, Always<2>, 2},
    {8, RoughIfSquare, 2, true, Always<1>, 1},
    {9, RoughIfSquare, 2, false, FirstAfterSecond, 2},
    {11, RoughIfSquare, 2, true, SecondAfterFirst<ExactDirection>, 2},
    {12, RoughIfSquare, 1, true, Always<2>, 2},
    {20, ExactIfSquare, 2, true, TipPrindereBandouSudat, 6},
};

/// A threshold that is made of the frame's own profile doesn't count as one.
bool IsRealThreshold(const TProfil& bar, const TProfil& frameBar) {
    return RO_ProfilPrag(bar.TipProfilConsDeb) && bar.Cod != frameBar.Cod;
}

std::optional<int> KindOnFrameOrSash(const TFixingRule& rule, const TProfil& bar) {
    if (RO_ProfilToc(bar.TipProfilConsDeb))
        return 1;
    if (RO_ProfilCcv(bar.TipProfilConsDeb))
        return rule.OnSash;
    return std::nullopt;
}

int KindOfDiagonalEnd(const TFixingRule& rule, const TImpartLat& line, int end) {
    if (rule.DiagonalAtCrossing == 0)
        return 0;
    const TLatura* side = end == 0 ? line.LatInt1 : line.LatInt2;
    // The cut goes before what the end meets: a slanted end on a frame is still FixingSlanted.
    // Under rule 1 an arched line gets that at both ends.
    if (!side || !IsCutSquare(line, end) || (rule.Number == 1 && line.AreBolta()))
        return FixingSlanted;
    if (const std::optional<int> kind = KindOnFrameOrSash(rule, side->FProfil))
        return *kind;
    return rule.KnowsThresholds && IsRealThreshold(side->FProfil, side->LDr()->FProfil)
               ? FixingOnThreshold
               : rule.DiagonalAtCrossing;
}

int KindOfStraightEnd(const TFixingRule& rule, const TCrossing& at, bool isWelded) {
    const auto bars = BarsAtEnds(at.Mullion, at.Direction);
    // Welding overrides the kinds for frame and sash, but not the threshold below, which is tested
    // before the welded kind is given.
    if (const auto kind = KindOnFrameOrSash(rule, *bars[at.End]); kind && !isWelded)
        return *kind;
    const bool isFoot = at.Direction == ppVERTICAL && at.End == 1;
    // The bar at the top stands for the frame's profile in this comparison.
    if (rule.KnowsThresholds && isFoot && IsRealThreshold(*bars[1], *bars[0]))
        return FixingOnThreshold;
    return isWelded ? FixingWelded : rule.AtCrossing(at);
}

bool IsWeldedByMachine(const TBandouSort& mullion, const TArrayOfTBandouSelectat& weldable) {
    const int opening = mullion.Ochi->FParinteFereastraUsa->IndexOchi(mullion.Ochi);
    const auto isIt = [&](const TBandouSelectat& entry) {
        return entry.IndexOchi == opening && entry.IndexBandou == mullion.IndexBnd;
    };
    return std::ranges::any_of(weldable, isIt) &&
           mullion.Ochi->RamaInCareEste()->Ochi()->FormaEsteDreptunghi();
}

} // namespace

TPozitieProfil RoughDirection(const TBandouSort& mullion) {
    return DirectionWithin(mullion, 1);
}

std::optional<TFixingKinds> FixingKindsByRule(int number, const TBandouSort& mullion,
                                              const TBandouriSudabile& weldable) {
    const auto rule = std::ranges::find(FixingRules, number, &TFixingRule::Number);
    if (rule == std::end(FixingRules))
        return std::nullopt;
    TFixingKinds chosen{.Direction = rule->DirectionOf(mullion)};
    // The lists of weldable mullions matter to rule 20 alone, and a diagonal mullion doesn't use
    // the answer.
    const bool isWelded =
        number == 20 &&
        IsWeldedByMachine(mullion, chosen.Direction == ppVERTICAL ? weldable.Vert : weldable.Oriz);
    // A diagonal direction comes only from a mullion that has a line, so the line can be used here
    // without a test.
    for (const int end : {0, 1})
        chosen.Kinds[end] =
            chosen.Direction == ppDIAGONAL
                ? KindOfDiagonalEnd(*rule, *mullion.PImpLat(), end)
                : KindOfStraightEnd(*rule, {mullion, chosen.Direction, end}, isWelded);
    return chosen;
}
