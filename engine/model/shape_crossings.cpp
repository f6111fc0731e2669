// Where lines and arcs cross the sides of a shape.

#include "engine/model/shape_queries.h"
#include "engine/vocabulary/sides.h"

#include <numeric>

namespace {

/// Points that lie this close are one corner.
constexpr double sameCorner = 0.001;

/// The side at a level. In a straight run each piece reaches as far as its neighbour.
TDreaptaSauCerc EdgeAtLevel(const TLatura& side, TTipCotaProfil level) {
    TDreaptaSauCerc edge;
    edge.P1 = side.FEsteColiniaraCuLaturaSt ? side.P1CColiniar(level) : side.P1C(level);
    edge.P2 = side.EsteColiniaraCuLaturaDr() ? side.P2CColiniar(level) : side.P2C(level);
    if (side.AreBolta()) {
        edge.PCC = side.PCentruCerc();
        edge.Raza = side.RazaCercC(level);
    }
    return edge;
}

/// A measure that grows on the way along an edge.
double Progress(const TDreaptaSauCerc& edge, int dirBolta, const TPointD& point) {
    if (!edge.EsteCerc())
        return Distanta(edge.P1, point);
    // The angle is counted from the edge's start, and dirBolta turns its sign so that it grows in
    // the direction of the arc. Normalizing is needed as the raw difference jumps where angles
    // start over.
    const double turn = UnghiSegmentCuAxaX(edge.PCC, point) - UnghiSegmentCuAxaX(edge.PCC, edge.P1);
    return NormalizedAngle(turn * dirBolta);
}

// Both points at zero mean that none were given.
bool HasBasePoints(const TDreaptaSauCerc& line) {
    return !line.P1Baza.IsZero() || !line.P2Baza.IsZero();
}

// Straight lines, arcs without base points and arcs without a direction filter count everywhere.
// Otherwise a point must lie on the arc between the base points, or within 0.5 of one of them, so
// that a crossing just past an end is kept.
bool IsOnCountingArc(const TDreaptaSauCerc& line, const TPointD& point) {
    if (!line.EsteCerc() || !HasBasePoints(line) || line.DirBoltaFiltru == 0)
        return true;
    return PunctPeArc(line.P1Baza, point, line.P2Baza, line.DirBoltaFiltru, line.PCC) ||
           point.SimilarTo(line.P1Baza, 0.5) || point.SimilarTo(line.P2Baza, 0.5);
}

/// Whether a line runs inside the outline between two crossings. A mullion's face, whose base
/// points are the ends of the axis, may lie on a side, as long as the mullion lies within.
bool RunsInside(const TOutlineEdges& outline, const TDreaptaSauCerc& line, const TPointD& start,
                const TPointD& end) {
    // A face that lies on a side would be probed on the outline itself, at depth 0. So the middle
    // is moved 0.01 towards the axis: a mullion within then gives a depth of about 0.01, over the
    // limit of 0.001, and one outside stays below it.
    constexpr double aLittle = 10 * sameCorner;
    TPointD middle = MijlocSegment(start, end);
    if (HasBasePoints(line))
        if (const auto onAxis =
                ProiectiePunctPeDreapta(middle, EcuatieDreapta(line.P1Baza, line.P2Baza));
            onAxis && Distanta(middle, *onAxis) > aLittle)
            middle = PunctPeDreaptaLaDistanta(middle, *onAxis, aLittle);
    return DepthWithin(outline, middle) > sameCorner;
}

/// A line may cross a concave outline more than twice, touch corners and lie along sides. Only the
/// ends of one stretch inside remain: of the nearest to its base points, or else of the first.
void KeepOneStretchInside(std::vector<TSolutie>& crossings, const TOutlineEdges& outline,
                          const TDreaptaSauCerc& line) {
    // Indices are sorted, not the crossings, as their order round the ring is needed again below.
    std::vector<size_t> alongLine(crossings.size());
    std::iota(alongLine.begin(), alongLine.end(), size_t(0));
    const auto pointOf = [&](size_t crossing) { return crossings[crossing].Punct; };
    std::ranges::sort(alongLine, {}, [&, way = line.P2 - line.P1](size_t crossing) {
        return pointOf(crossing).X * way.X + pointOf(crossing).Y * way.Y;
    });
    std::vector<std::pair<size_t, size_t>> stretches;
    for (size_t i = 1; i < alongLine.size(); ++i) {
        const size_t start = alongLine[i - 1], end = alongLine[i];
        if (!RunsInside(outline, line, pointOf(start), pointOf(end)))
            continue;
        // Stretches that meet at a touched corner become one: with a to b and b to c inside, a to
        // c remains.
        if (!stretches.empty() && stretches.back().second == start)
            stretches.back().second = end;
        else
            stretches.emplace_back(start, end);
    }
    if (stretches.empty())
        return crossings.clear();

    const TPointD middle = MijlocSegment(line.P1Baza, line.P2Baza);
    // With crossings at 0, 10, 20 and 30 and stretches 0 to 10 and 20 to 30, base points centred
    // on 24 choose the second. Without them the stretch holding the crossing found first wins.
    const auto [start, end] = *std::ranges::min_element(stretches, {}, [&](const auto& stretch) {
        return HasBasePoints(line)
                   ? Distanta(MijlocSegment(pointOf(stretch.first), pointOf(stretch.second)),
                              middle)
                   : double(std::min(stretch.first, stretch.second));
    });
    crossings = {crossings[std::min(start, end)], crossings[std::max(start, end)]};
}

// Needs at least one crossing. The one taken is removed, so that the line's other end cannot get
// it too.
TSolutie TakeNearest(std::vector<TSolutie>& crossings, const TPointD& point) {
    const auto nearest = std::ranges::min_element(
        crossings, {}, [&](const TSolutie& crossing) { return Distanta(crossing.Punct, point); });
    const TSolutie taken = *nearest;
    crossings.erase(nearest);
    return taken;
}

} // namespace

std::vector<TPointD> IntersectiiCuLatura(const TLatura& side, TTipCotaProfil level,
                                         const TDreaptaSauCerc& line) {
    constexpr double rounding = 1e-6;
    const TDreaptaSauCerc edge = EdgeAtLevel(side, level);
    std::vector<TPointD> points;
    for (const TPointD& point : IntersectieDreaptaSauCerc(edge, line)) {
        if (!IsOnCountingArc(line, point))
            continue;
        // A point at a corner, up to rounding, becomes the corner itself. It is also kept where
        // the segment or arc test might just miss it.
        if (point.SimilarTo(edge.P1, rounding))
            points.push_back(edge.P1);
        else if (point.SimilarTo(edge.P2, rounding))
            points.push_back(edge.P2);
        else if (edge.EsteCerc() ? PunctPeArc(edge.P1, point, edge.P2, side.FDirBolta, edge.PCC)
                                 : PunctPeSegment(point, edge.P1, edge.P2, rounding))
            points.push_back(point);
    }
    if (points.size() == 2 &&
        Progress(edge, side.FDirBolta, points[1]) < Progress(edge, side.FDirBolta, points[0]))
        std::swap(points[0], points[1]);
    return points;
}

std::vector<TSolutie> IntersectiiCuLaturile(TLatura& first, const TLatura& last,
                                            TTipCotaProfil level, const TDreaptaSauCerc& line) {
    std::vector<TSolutie> crossings;
    for (TLatura* side : first.FParinteFormaN->LaturiDeLa(first)) {
        // A corner is reported by both sides that meet there; it is kept once, with the side that
        // is reached first.
        for (const TPointD& point : IntersectiiCuLatura(*side, level, line))
            if (std::ranges::none_of(crossings, [&](const TSolutie& known) {
                    return known.Punct.SimilarTo(point, sameCorner);
                }))
                crossings.push_back({point, side});
        // The same side as first and last means the whole ring: from 1 to 1 of four visits 1, 2,
        // 3, 0, while from 1 to 2 visits just those two.
        if (side == &last && side != &first)
            break;
    }
    return crossings;
}

TOutlineEdges EdgesAt(const TFormaNereg& shape, TTipCotaProfil level) {
    TOutlineEdges edges;
    for (const TLatura* side : shape.Laturi()) {
        edges.push_back({side->P1C(level), side->LDr()->P1C(level), {}, side->FDirBolta});
        if (side->AreBolta())
            edges.back().Cerc = {side->PCentruCerc().X, side->PCentruCerc().Y,
                                 side->RazaCercC(level)};
    }
    return edges;
}

std::optional<TLineEnds> IntersecteazaDreaptaCuLaturile(TLatura& first, TTipCotaProfil level,
                                                        const TDreaptaSauCerc& line) {
    std::vector<TSolutie> crossings = IntersectiiCuLaturile(first, first, level, line);
    if (crossings.size() > 2 && !line.EsteCerc())
        KeepOneStretchInside(crossings, EdgesAt(*first.FParinteFormaN, level), line);
    // Covers a line that misses the shape, one that touches a single corner, and one whose
    // crossings were all dropped above.
    if (crossings.size() < 2)
        return std::nullopt;
    const TSolutie end1 = HasBasePoints(line) ? TakeNearest(crossings, line.P1Baza) : crossings[0];
    const TSolutie end2 = HasBasePoints(line) ? TakeNearest(crossings, line.P2Baza) : crossings[1];
    return TLineEnds{end1.Punct, end2.Punct, end1.Latura, end2.Latura};
}

TSolutie LaturaOpusa(const TLatura& side) {
    const TFormaNereg& shape = *side.FParinteFormaN;
    TLatura* opposite = shape.LaturaDupaPozitie(PozitieProfilOpus(side.PozObligatorieProfil()));

    TDreaptaSauCerc across;
    across.P1 = side.PMijloc();
    across.P2 = RotestePunctPlus90(side.P2(), across.P1);
    // Starting after the side itself puts its own crossing last, so the front is the first hit on
    // another side, if there is one.
    const std::vector<TSolutie> crossings = IntersectiiCuLaturile(*side.LDr(), side, cp0, across);

    constexpr double leastDistanceFromCorner = 100;
    if (!crossings.empty() && crossings.front().Latura == opposite) {
        const TPointD& point = crossings.front().Punct;
        // A crossing 80 from a corner is too close to use; the middle of the opposite side, on its
        // arch if it has one, is returned.
        if (std::min(Distanta(point, opposite->P1()), Distanta(point, opposite->P2())) >
            leastDistanceFromCorner)
            return crossings.front();
    }
    return {opposite->PMijlocPeBolta(), opposite};
}
