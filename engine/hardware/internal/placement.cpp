/*
 * Works out where one article of a hardware set lies on the rebate, how it is turned and how much
 * room it has. The row's texts are resolved to a side and a reference, and TRowPlacer then takes
 * one of four ways: from the handle, in a chain, as a corner piece or from a corner. Each way
 * reads the reach kept in TLungLeg, and all but the one from the handle also extend it, so the
 * outcome depends on the rows placed before. Limits along the rebate and locking points come last,
 * as they are derived from the finished position.
 */
#include "engine/hardware/internal/placement.h"

#include "engine/vocabulary/sides.h"
#include "foundation/geometry/arcs.h"
#include "foundation/text/conversions.h"
#include "foundation/text/lists.h"

#include <QtMath>

namespace {

/// How an article lies on a side. Flips are the bits of TFlip.
struct TSideRules {
    TPozitieProfilSDSJ Before, After; ///< the neighbours at its start and at its end
    bool IsAcross;                    ///< the top or the bottom
    double Heading;                   ///< on a rectangle, in degrees
    TPointD Inward;
    int FlipFromSusSt, FlipFromJosDr;
    int LegFlipAtStart, LegFlipAtEnd; ///< of locking points on a corner piece's second end
};

// The rows follow the enumeration from 1 on, so ppNu must be sorted out before the call. Sides run
// clockwise with Y pointing down, hence the headings 0 for the top, 90 for the right, 180 for the
// bottom and 270 for the left.
const TSideRules& RulesOf(TPozitieProfilSDSJ side) {
    static constexpr TSideRules rules[] = {
        /* ppSus */ {ppSt, ppDr, true, 0, {0, 1}, 4, 6, 0, 1},
        /* ppJos */ {ppDr, ppSt, true, 180, {0, -1}, 5, 7, 3, 2},
        /* ppSt  */ {ppJos, ppSus, false, 270, {1, 0}, 0, 2, 5, 4},
        /* ppDr  */ {ppSus, ppJos, false, 90, {-1, 0}, 1, 3, 6, 7}};
    return rules[int(side) - 1];
}

/// How an article is placed from the handle. The rows are not symmetric, and catalogues are written
/// for them as they are.
struct THandleRules {
    bool FromStart;
    int CotaSign;
    int Flip;
    bool CrossesOccupancy = false; ///< when the espagnolette is measured from the other end
};

// In all eight rows the distance runs from the end opposite to the one that the reference names:
// CotaManerJosDr on the right side counts from the top.
const THandleRules& HandleRulesOf(TPozitieProfilSDSJ side, bool towardsSusSt) {
    static constexpr THandleRules rules[][2] = {//           CotaManerJosDr   CotaManerSusSt
                                                /* ppSus */ {{true, -1, 6}, {false, -1, 4}},
                                                /* ppJos */ {{false, 1, 5}, {true, 1, 7, true}},
                                                /* ppSt  */ {{false, 1, 0}, {true, 1, 2}},
                                                /* ppDr  */ {{true, 1, 1}, {false, 1, 3}}};
    return rules[int(side) - 1][towardsSusSt];
}

TLaturiFeronerie HardwareSides(const TRebate& rebate) {
    return {rebate.HandleSide, PozitieLaturaBalamale(rebate.ModDeschidere)};
}

/// A point of a side, and how the side lies there.
struct TSpot {
    TPointD P;
    TArticleEnd End;
};

// Brings the angle into -180 to 180, so that a side turned slightly back from its heading gives
// -10 and not 350.
double SignedDegrees(double angle) {
    return std::remainder(angle, 360);
}

// The angle is taken from the side's start to its end even when the distance counts from the end.
// On an arch the distance is walked along the arc, in the sense of DirBolta, and the tangent is
// the radius turned by 90 degrees in that sense.
TSpot SpotOn(const TRebate& rebate, TPozitieProfilSDSJ position, bool fromStart, double distance) {
    const TRebateSide& side = rebate.Side(position);
    const TSideRules& rules = RulesOf(position);
    const TPointD& from = fromStart ? side.Start : side.End;
    if (side.Arch.r <= 0)
        return {PunctPeDreaptaLaDistanta(from, fromStart ? side.End : side.Start, distance),
                {SignedDegrees(UnghiSegmentCuAxaX(side.Start, side.End) - rules.Heading)}};
    const TPointD centre = side.Arch.Centru();
    const TPointD point =
        PunctPeArcLaDistanta(from, centre, (fromStart ? distance : -distance) * side.DirBolta);
    const double tangent = UnghiSegmentCuAxaX(centre, point) + 90 * side.DirBolta;
    return {point, {SignedDegrees(tangent - rules.Heading), centre, side.Arch.r}};
}

/// One row on its way to its place.
class TRowPlacer {
public:
    TRowPlacer(const TRowToPlace& row, const TRebate& rebate, TPozitieProfilSDSJ side,
               TLungLeg& occupied)
        : FRow(row), FRebate(rebate), FSide(side), FRules(RulesOf(side)), FOccupied(occupied),
          FLength(rebate.Side(side).Length), FFromHandle(row.Referinta.startsWith("CotaManer")),
          FCota((row.IsHandle && FFromHandle ? 0 : row.Cota) + FLength * row.CotaProcent / 100),
          FOwnLength(row.DesenInvers ? 0 : row.Lungime) {
        FResult.Side = FResult.Side2 = side;
    }

    // A reference that is neither neighbour of the side leaves the result unplaced, with its sides
    // set and the occupancy untouched.
    TDeRetinut Place() {
        const TPozitieProfilSDSJ reference =
            PozitieLaturaDupaCampulReferintaFero(FRow.Referinta, FSide, HardwareSides(FRebate));
        if (reference != FRules.Before && reference != FRules.After)
            return FResult;
        FNamesSusSt = reference == ppSus || reference == ppSt;
        FFromStart = reference == FRules.Before;
        FResult.Flip =
            TFlipTypes::fromInt(FNamesSusSt ? FRules.FlipFromSusSt : FRules.FlipFromJosDr);

        // The order of the tests matters: a distance near zero means a corner piece only once
        // references to the handle and to the chain are ruled out.
        if (FFromHandle)
            PlaceFromHandle();
        else if (FRow.Referinta.endsWith("Leg"))
            PlaceInChain();
        else if (std::abs(FCota) <= 0.1)
            PlaceRoundCorner();
        else
            PlaceFromCorner();

        FResult.IsPlaced = true;
        // Toggled before the locking points are placed, because they copy the article's flip.
        if (FRow.DesenInvers)
            FResult.Flip ^= fltFlipY;
        MeasureAlongRebate();
        PlaceBlockers();
        return FResult;
    }

private:
    // Both follow FFromStart, so that has to be final before either is used.
    double& Behind() { return FOccupied.From(FSide, FFromStart); }
    double& Ahead() { return FOccupied.From(FSide, !FFromStart); }

    /// Where the room beside a side's start or end begins, clockwise from its start.
    double FreeFrom(TPozitieProfilSDSJ side, bool start) {
        // A reach of 150 from the end of a side of 1000 gives 850, one of 150 from its start gives
        // 150.
        const double reach = FOccupied.From(side, start);
        return start ? reach : FRebate.Side(side).Length - reach;
    }

    // Treats the article as lying on one side, with both ends at the same spot. The ways that need
    // another second end or another sense overwrite these values afterwards.
    void PutAt(double distance) {
        FSecond = SpotOn(FRebate, FSide, FFromStart, distance);
        FResult.P = FSecond.P;
        FResult.End1 = FResult.End2 = FSecond.End;
        FResult.Dir1Piesa = FFromStart ? daCeas : daInvCeas;
        FResult.Capat1 = FreeFrom(FSide, !FFromStart);
        FPositiveIsClockwise = FFromStart;
    }

    void SetWindowDistances(double first) {
        FResult.WS1 = first;
        FResult.WS2 = FRebate.WindowWidth - first;
    }

    void PlaceRoundCorner() {
        PutAt(FCota);
        const TPozitieProfilSDSJ leg = FFromStart ? FRules.Before : FRules.After;
        // The leg meets this side at the corner with its opposite end: the end of the side before,
        // or the start of the side after. Room and reach on the leg therefore use the flag the
        // other way round.
        FSecond = SpotOn(FRebate, leg, !FFromStart, 0);
        FResult.Side2 = leg;
        FResult.End2 = FSecond.End;
        FResult.C1 = FLength - Ahead() - FCota;
        FResult.C2 = FRebate.Side(leg).Length - FOccupied.From(leg, FFromStart);
        FResult.Capat2 = FreeFrom(leg, FFromStart);
        if (FSide == ppJos)
            SetWindowDistances(FNamesSusSt ? FRebate.WindowWidth - FRebate.Jos.End.X
                                           : FRebate.Jos.Start.X);
        // Reaches are maxima here, so a short article placed later never shrinks what a longer one
        // took.
        Behind() = std::max(Behind(), FCota + FOwnLength);
        double& onLeg = FOccupied.From(leg, !FFromStart);
        onLeg = std::max(onLeg, FRow.Lungime2);
    }

    void PlaceFromCorner() {
        PutAt(FCota);
        FResult.C1 = FLength - Ahead() - FCota;
        // Read before the reach grows, or the article would count itself as an obstacle. At 300
        // with 120 taken behind, it has 180 back to its neighbour; a length of 200 then moves the
        // reach to 500.
        FResult.C2 = FCota - Behind();
        FResult.Capat2 = FreeFrom(FSide, FFromStart);
        if (FSide == ppJos) {
            SetWindowDistances(FRebate.WindowWidth - FRebate.Jos.End.X);
            FPositiveIsClockwise = false; // from either corner
        }
        Behind() = std::max(Behind(), FCota + FOwnLength);
    }

    // Starts where the last article from this corner stops. With 500 taken, a Cota of 20 and a
    // length of 300, it stands at 520 and the next one starts from 820. The room must be computed
    // before the reach is moved on.
    void PlaceInChain() {
        PutAt(Behind() + FCota);
        FResult.C1 = FLength - Behind() - Ahead() - FCota;
        if (FSide == ppJos && !FNamesSusSt)
            FResult.Capat1 = FLength - Behind();
        Behind() += FCota + FOwnLength;
    }

    // Finds the handle first and then goes Cota away from it. Nothing is added to the occupancy,
    // so these articles don't push others along.
    void PlaceFromHandle() {
        constexpr double dimensionOffset = 110;
        const THandleRules& rules = HandleRulesOf(FSide, FNamesSusSt);
        const QString end = FNamesSusSt ? "SusSt" : "JosDr";
        const bool measuredFromThere =
            QStringList{"CotaManer" + end, end, end + "Leg"}.contains(FRebate.Cremon.Referinta);
        const double height = FRebate.Cremon.InaltimeManerFalt;
        // Counted from the end opposite to the named one. If the height of 900 is measured from
        // the named end on a side of 2000, the handle is at 1100; if it is measured from the other
        // end, it is at 900.
        const double handle = measuredFromThere ? FLength - height : height;
        const bool crossed = rules.CrossesOccupancy && !measuredFromThere;

        // Replaces what Place() derived from the reference, and has to come before PutAt(),
        // Behind() and Ahead(), which all read it.
        FFromStart = rules.FromStart;
        PutAt(handle + rules.CotaSign * FCota);
        FResult.Flip = TFlipTypes::fromInt(rules.Flip);
        FResult.C1 = FLength - handle - (crossed ? Behind() : Ahead()) - FCota;
        FResult.C2 = handle - (crossed ? Ahead() : Behind()) + FCota;
        FResult.Capat2 = FreeFrom(FSide, FFromStart);
        if (FSide == ppSus)
            FPositiveIsClockwise = !FFromStart;
        if (FRow.IsHandle)
            FResult.HandlePoint = FResult.P + FRules.Inward.Zoom(dimensionOffset, dimensionOffset);
    }

    void MeasureAlongRebate() {
        const auto along = [&](TPozitieProfilSDSJ side) {
            const TPointD offset = FResult.P - FRebate.Side(side).Start;
            // The bottom and the left side run towards smaller coordinates, hence the absolute
            // value.
            return std::abs(RulesOf(side).IsAcross ? offset.X : offset.Y);
        };
        const int sense = FFromStart ? 1 : -1;
        FResult.X1 = along(FSide);
        FResult.X2 = along(FResult.Side2);
        // Stops at the room there is: from 300 clockwise, a length of 400 with room for 250 ends
        // at 550. Negative room leaves the end where it begins.
        FResult.X1End = FResult.X1 + sense * std::max(std::min(FRow.Lungime, FResult.C1), 0.0);
        FResult.X2End = FResult.X2 - sense * std::max(std::min(FRow.Lungime2, FResult.C2), 0.0);
    }

    void PlaceBlockers() {
        constexpr double switchedOff = 1e8;
        const TStringList offsets = CreeazaListaDinText(FRow.CoteBlocatori);
        const TStringList codes = CreeazaListaDinText(FRow.CoduriBlocatori);
        // Entries pair up by index, and what the longer list has in excess is dropped. An offset
        // that isn't a number still yields an entry with its code, but without a place.
        for (int i = 0; i < std::min(offsets.Count(), codes.Count()); ++i) {
            const double offset = TextCuPunctInRealDef(offsets[i], switchedOff);
            TBlocator blocker;
            if (std::abs(offset) < switchedOff)
                blocker = BlockerAt(FRow.DesenInvers ? -offset : offset);
            blocker.Cod = codes[i];
            FResult.BlocList.push_back(blocker);
        }
    }

    /// Positive offsets lie on the first end, the others on the second.
    TBlocator BlockerAt(double offset) const {
        // An offset of zero belongs to the second end.
        const bool onFirst = offset > 0;
        const TSpot spot = onFirst ? TSpot{FResult.P, FResult.End1} : FSecond;
        TBlocator blocker{.Cod = {},
                          .End = spot.End,
                          .Flip = FResult.Flip,
                          .PozLatura = onFirst ? FSide : FResult.Side2};
        if (blocker.PozLatura != FSide)
            blocker.Flip =
                TFlipTypes::fromInt(FFromStart ? FRules.LegFlipAtStart : FRules.LegFlipAtEnd);

        const TRebateSide& side = FRebate.Side(blocker.PozLatura);
        if (spot.End.RazaLaFalt >= 1) {
            // On an arch the sense is worked out here and not taken from FPositiveIsClockwise,
            // which serves straight sides.
            const bool clockwise = FFromStart != (FFromHandle && FSide == ppJos);
            const double length = (clockwise ? offset : -offset) * side.DirBolta;
            blocker.P = PunctPeArcLaDistanta(spot.P, spot.End.CCerc, length);
            // The angle follows the arc: 100 along a radius of 1000 is 0.1 radians, about 5.7
            // degrees.
            blocker.End.ULat += qRadiansToDegrees(length / spot.End.RazaLaFalt);
        } else {
            // Only the corner to walk towards depends on the sign, so the distance itself is
            // absolute.
            const TPointD& corner = onFirst == FPositiveIsClockwise ? side.End : side.Start;
            blocker.P = PunctPeDreaptaLaDistanta(spot.P, corner, std::abs(offset));
        }
        return blocker;
    }

    const TRowToPlace& FRow;
    const TRebate& FRebate;
    const TPozitieProfilSDSJ FSide;
    const TSideRules& FRules;
    TLungLeg& FOccupied;
    const double FLength; ///< of the side
    const bool FFromHandle;
    // A percentage of the side's length is added: 10 and 50 percent on 1200 give 610. The handle
    // itself drops its Cota when measured from the handle. Initialised from FLength and
    // FFromHandle, which must stay declared above it.
    const double FCota;
    // Zero for an inverted drawing, which so reserves nothing beyond its position.
    const double FOwnLength; ///< what it takes up ahead of its position

    bool FNamesSusSt = false;          ///< the reference is the side's top or left end
    bool FFromStart = false;           ///< the distance is measured clockwise
    bool FPositiveIsClockwise = false; ///< for locking points on a straight side
    TSpot FSecond;
    TDeRetinut FResult;
};

} // namespace

TDeRetinut PozitioneazaArticolFeronerie(const TRowToPlace& row, const TRebate& rebate,
                                        TLungLeg& occupied) {
    // A row without a side ends here, before RulesOf() would index its table with it.
    const TPozitieProfilSDSJ side =
        PozitieLaturaDupaCampulLaturaFero(row.Latura, rebate.ModDeschidere, HardwareSides(rebate));
    return side == ppNu ? TDeRetinut() : TRowPlacer(row, rebate, side, occupied).Place();
}
