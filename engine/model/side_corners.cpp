/*
 * Finds where the edges of neighbouring bars meet at each depth of the profile and stores the
 * points in the sides. CalculeazaPuncteInterioare first settles how the side and the next one
 * continue, since later steps read those flags, then finds the corners at five levels, and last
 * the drawn ends, which reuse the cpTotal corners. A corner is the crossing of two edges moved
 * inwards; within a straight run the bar is cut across instead. Elsewhere the end of a side is
 * worked out as the start of the next, with the depths swapped.
 */
#include "engine/model/side_corners.h"

#include "engine/model/angles.h"
#include "engine/model/frame.h"
#include "engine/vocabulary/profile_types.h"

namespace {

// Arches are tested here again because a side without length gets the flag without a look at
// arches. FindHowItContinues must have stored the flag beforehand.
bool ContinuesStraight(const TLatura& side) {
    return side.FEsteColiniaraCuLaturaSt && side.NuAreBolta() && side.LSt()->NuAreBolta();
}

bool IsCollinearWithLeft(const TLatura& side) {
    const TLatura* before = side.LSt();
    // A side without length gives no direction, so the search goes on to the one before it and
    // stops if it comes back round to this side.
    while (before != &side && before->Length() == 0)
        before = before->LSt();
    if (before == &side || before == side.LDr())
        return false;
    if (side.Length() == 0)
        return true;
    // The start has to lie between the two outer points, so a side that turns back is not
    // collinear: from 0 to 1000 and back to 600, 1000 is outside 0 to 600.
    return side.NuAreBolta() && side.LSt()->NuAreBolta() &&
           PunctPeSegment(side.P1(), before->P1(), side.P2(), 0.001);
}

void FindHowItContinues(TLatura& side) {
    side.FEsteColiniaraCuLaturaSt = IsCollinearWithLeft(side);
    side.FEsteParalelaCuLaturaSt = PunctPeSegment(side.LSt()->P1(), side.P1(), side.P2(), 0.001);
}

// Where a bar that ends within a straight run is cut across: so far along it, and so far inwards.

TPointD AcrossStart(const TLatura& side, double along, double inwards) {
    const auto [start, end] = ParalelaLaDistanta(side.P1(), side.P2(), inwards);
    return PunctPeDreaptaLaDistanta(start, end, along);
}

TPointD AcrossEnd(const TLatura& side, double along, double inwards) {
    const auto [start, end] = ParalelaLaDistanta(side.P1(), side.P2(), inwards);
    return PunctPeDreaptaLaDistanta(end, start, along);
}

/// What adjoins a neighbour of the side that `paired` adjoins.
const TLatura* PairOfNeighbour(const TLatura* paired, const TLatura& neighbour, bool isLeft) {
    if (!paired)
        return nullptr;
    const TFormaNereg& shape = *paired->FParinteFormaN;
    // Rings with equally many sides are taken to match one to one, so a step along one is the same
    // step along the other.
    if (shape.NrLaturi() != neighbour.FParinteFormaN->NrLaturi())
        return shape.LaturaSimilara(neighbour);
    return isLeft ? paired->LSt() : paired->LDr();
}

TAdjoiningSides AdjoiningNeighbour(const TAdjoiningSides& adjoining, const TLatura& neighbour,
                                   bool isLeft) {
    return {PairOfNeighbour(adjoining.LCcv, neighbour, isLeft),
            PairOfNeighbour(adjoining.LRamaParinte, neighbour, isLeft)};
}

/// The rebate of an inactive leaf lies on the French mullion that is fixed to it.
double LipTakenByFrenchMullion(const TLatura& side, const TLatura* holder) {
    if (!holder || !holder->ParinteOchi() || !holder->ParinteOchi()->Inactiv())
        return 0;
    const TRama* sash = side.ParinteOchi() ? side.ParinteOchi()->FParinteRama : nullptr;
    if ((sash && sash->FAreFaltSubStulp) || !RO_ProfilStulp(holder->FProfil.TipProfilConsDeb))
        return 0;
    return holder->FProfil.CotaDeAdausDeLaFaltPeCcvLaFaltPeStulp();
}

// Only the rebate and the lip depend on what adjoins: a rebate at 62 under a sash side with 3 of
// extra clearance lies at 65.
double Depth(const TLatura& side, TTipCotaProfil level, const TAdjoiningSides& adjoining) {
    const double depth = side.FProfil.Cota(level);
    if (level == cpFalt && adjoining.LCcv)
        return depth + adjoining.LCcv->FProfil.C_LuftSupCcvTotal();
    if (level == cpBuza)
        return depth - LipTakenByFrenchMullion(side, adjoining.LRamaParinte);
    return depth;
}

void FindDrawnStart(TLatura& side) {
    const TProfil& bar = side.FProfil;
    const bool isSquare = bar.UnghiIntregSt && CanBeRunThrough(side);
    const auto cutSquare = [&](double depth) {
        return ContinuesStraight(side) ? AcrossStart(side, bar.CotaImbStDesen, depth)
                                       : CalculeazaPunctInterior(side, depth, bar.CotaImbStDesen);
    };
    side.FP1Dsn = isSquare ? cutSquare(0) : side.P1();
    side.FP1DsnC_Total = isSquare ? cutSquare(bar.C_Total) : side.P1C(cpTotal);
}

void FindDrawnEnd(TLatura& side) {
    const TProfil& bar = side.FProfil;
    TLatura& next = *side.LDr();
    // CanBeRunThrough judges the corner where a side starts, so for this end it is asked about the
    // next side.
    if (!bar.UnghiIntregDr || !CanBeRunThrough(next)) {
        // The next side may not have this corner yet, so it is computed and stored there now. The
        // adjoining sides can be left out, as they do not affect cpTotal.
        CalculeazaPunctInteriorTipCota(next, cpTotal);
        side.FP2Dsn = side.P2();
        side.FP2DsnC_Total = next.P1C(cpTotal);
        return;
    }
    const auto cutSquare = [&](double depth) {
        return ContinuesStraight(next) ? AcrossEnd(side, bar.CotaImbDrDesen, depth)
                                       : CalculeazaPunctInterior(next, bar.CotaImbDrDesen, depth);
    };
    side.FP2Dsn = cutSquare(0);
    side.FP2DsnC_Total = cutSquare(bar.C_Total);
}

} // namespace

// A straight joint is let through first, as its 180° would fail the second test. A corner of 170°
// is refused, being only 10 off 180.
bool CanBeRunThrough(const TLatura& side) {
    constexpr double sharpestTip = 15;
    const double corner = side.UnghiCuLatSt();
    return ContinuesStraight(side) ||
           (!IsFlatAngle(corner) && std::abs(corner - 180) > sharpestTip);
}

std::optional<TPointD> NearestCrossing(const TDreaptaSauCerc& edge1, const TDreaptaSauCerc& edge2,
                                       const TPointD& point, const TLatura& secondSide) {
    const std::vector<TPointD> crossings = IntersectieDreaptaSauCerc(edge1, edge2);
    if (crossings.empty())
        return std::nullopt;
    const TPointD& one = crossings.front();
    const TPointD& other = crossings.back();
    // Where an edge only just touches a circle, rounding moves their point by this much.
    constexpr double noise = 0.01;
    // A single crossing is both front and back, so it counts as a tie and is returned whichever
    // way the tie is settled.
    if (std::abs(Distanta(one, point) - Distanta(other, point)) > noise)
        return PunctulCelMaiApropiat(one, other, point);
    // A circle of radius 450 around (500, 500) meets the line x = 70 at y = 500 ± 132.7, equally
    // far from (0, 500); the middle of the arch at (500, 0) picks 367.3.
    const TLatura& arch = secondSide.AreBolta() ? secondSide : *secondSide.LSt();
    return PunctulCelMaiApropiat(one, other, arch.PMijlocPeBolta());
}

TPointD CalculeazaPunctInterior(const TLatura& side, double d0, double dSt) {
    if (ContinuesStraight(side))
        return AcrossStart(side, side.FProfil.CotaImbSt, d0);

    const TLatura& left = *side.LSt();
    const auto corner = [&](double ownDepth, double leftDepth) {
        return NearestCrossing(left.DreaptaSauCercDr(leftDepth), side.DreaptaSauCercDr(ownDepth),
                               side.P1(), side);
    };
    // The second try gives both bars the depth of the straight one: an arch of radius 500 that is
    // 90 deep misses the straight edge at 70, but at a depth of 70 it touches it.
    std::optional<TPointD> point = corner(d0, dSt);
    // An arch that is deeper than the straight bar which it runs into misses that bar's edge.
    if (!point && side.AreBolta() != left.AreBolta())
        point = side.AreBolta() ? corner(dSt, dSt) : corner(d0, d0);
    return point ? *point : side.DreaptaSauCercDr(d0).P1;
}

TPointD CalculeazaPunctInterior2(const TLatura& side, double d0, double dDr) {
    return ContinuesStraight(*side.LDr()) ? AcrossEnd(side, side.FProfil.CotaImbDr, d0)
                                          : CalculeazaPunctInterior(*side.LDr(), dDr, d0);
}

void CalculeazaPunctInteriorTipCota(TLatura& side, TTipCotaProfil level,
                                    const TAdjoiningSides& adjoining) {
    if (level == cp0)
        return;
    const TLatura& left = *side.LSt();
    // The neighbour is measured with the sides that adjoin it, not with those of this side, so 65
    // on the left and 67 at the top meet at (65, 67).
    const double leftDepth = Depth(left, level, AdjoiningNeighbour(adjoining, left, true));
    side.SetP1C(level, CalculeazaPunctInterior(side, Depth(side, level, adjoining), leftDepth));
}

void CalculeazaPunctInterior2TipCota(TLatura& side, TTipCotaProfil level,
                                     const TAdjoiningSides& adjoining) {
    if (level == cp0)
        return;
    const TLatura& right = *side.LDr();
    const double rightDepth = Depth(right, level, AdjoiningNeighbour(adjoining, right, false));
    side.SetP2C(level, CalculeazaPunctInterior2(side, Depth(side, level, adjoining), rightDepth));
}

void CalculeazaPuncteInterioare(TLatura& side, const TAdjoiningSides& adjoining) {
    FindHowItContinues(side);
    FindHowItContinues(*side.LDr());
    for (const TTipCotaProfil level : {cpTotal, cpInt, cpGeam, cpBuza, cpFalt}) {
        CalculeazaPunctInteriorTipCota(side, level, adjoining);
        CalculeazaPunctInterior2TipCota(side, level, adjoining);
    }
    side.FUnghi = side.UnghiCuLatSt();
    FindDrawnStart(side);
    FindDrawnEnd(side);
}

// A clearance of 12 and a lip of 20 give −8: the sash reaches 8 beyond the inner edge.
double InsetOfSash(const TLatura& side, const TLatura& lCcv) {
    return lCcv.FProfil.C_LuftSupCcvTotal() + side.FProfil.C_Luft - lCcv.FProfil.C_Buza;
}

void CalculeazaPunctInteriorCcv_DeLaCotaInt(TLatura& side, const TLatura& lCcv) {
    const TLatura& left = *side.LSt();
    side.FP1Ccv = CalculeazaPunctInterior(side, InsetOfSash(side, lCcv),
                                          InsetOfSash(left, *PairOfNeighbour(&lCcv, left, true)));
}

void CalculeazaPunctInterior2Ccv_DeLaCotaInt(TLatura& side, const TLatura& lCcv) {
    const TLatura& right = *side.LDr();
    side.FP2Ccv = CalculeazaPunctInterior2(
        side, InsetOfSash(side, lCcv), InsetOfSash(right, *PairOfNeighbour(&lCcv, right, false)));
}

double HBoltaCcv_DeLaCotaInt(const TLatura& side, const TLatura& lCcv) {
    if (side.NuAreBolta())
        return 0;
    // The sash's arch keeps the centre of this one; its height is then measured from the sash's
    // own ends.
    const TCerc circle = side.DreaptaSauCercDr(InsetOfSash(side, lCcv)).Cerc();
    return HBoltaPanaLaCerc(lCcv.P1(), lCcv.P2(), circle, side.FDirBolta);
}
