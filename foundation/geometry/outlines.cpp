/*
 * Answers questions about an area bounded by segments and arcs: how deep a point lies in it, and
 * whether the edges form a proper outline at all. Both treat an arc as its chord plus the piece
 * between chord and arc, which is added or taken away by the side of the bulge. An outline runs
 * clockwise on the screen, so its inside is on the right of each edge and an arc with DirBolta 1
 * enlarges it.
 */
#include "foundation/geometry/outlines.h"

#include "foundation/geometry/arcs.h"

#include <algorithm>
#include <limits>

namespace {

constexpr double rounding = 1e-6;

bool IsArc(const TOutlineEdge& edge) {
    return edge.Cerc.r > 0;
}

bool IsOnArc(const TOutlineEdge& edge, const TPointD& point) {
    return PunctPeArc(edge.P1, point, edge.P2, edge.DirBolta, edge.Cerc.Centru());
}

double DistanceFrom(const TOutlineEdge& edge, const TPointD& point) {
    // Within the arc's angles the nearest point lies on the ray from the centre; outside them it
    // is one of the ends.
    if (IsArc(edge) && IsOnArc(edge, point))
        return std::abs(Distanta(edge.Cerc.Centru(), point) - edge.Cerc.r);
    const TPointD way = edge.P2 - edge.P1, from = point - edge.P1;
    const double squared = way.X * way.X + way.Y * way.Y;
    if (IsArc(edge) || squared == 0)
        return std::min(Distanta(edge.P1, point), Distanta(edge.P2, point));
    // Clamping the share of the way keeps the nearest point between the ends.
    const double along = std::clamp((way.X * from.X + way.Y * from.Y) / squared, 0.0, 1.0);
    return Distanta({edge.P1.X + along * way.X, edge.P1.Y + along * way.Y}, point);
}

/// A point on the line itself counts as if it lay a little further right and down on the screen.
bool IsOnRight(const TOutlineEdge& edge, const TPointD& point) {
    const double distance = DistantaCuSemnPunctDreapta(point, edge.P1, edge.P2);
    const TPointD way = edge.P2 - edge.P1;
    return distance > 0 || (distance == 0 && (way.Y < 0 || (way.Y == 0 && way.X > 0)));
}

/// A ray to the right changes the side at each chord that it crosses.
bool CrossesRay(const TOutlineEdge& edge, const TPointD& point) {
    // One end counts as below when its Y is greater and as above when it is equal, so a ray
    // through a shared corner isn't counted twice. An edge that runs down the screen has the
    // points to its left on the screen on its right-hand side, hence the comparison.
    return (edge.P1.Y > point.Y) != (edge.P2.Y > point.Y) &&
           IsOnRight(edge, point) == (edge.P2.Y > edge.P1.Y);
}

bool IsBetweenChordAndArc(const TOutlineEdge& edge, const TPointD& point) {
    return IsArc(edge) && Distanta(edge.Cerc.Centru(), point) < edge.Cerc.r &&
           IsOnRight(edge, point) == (edge.DirBolta < 0);
}

bool IsOnEdge(const TOutlineEdge& edge, const TPointD& point) {
    // For an arc the angles suffice, because Meet passes points that already lie on its circle.
    return IsArc(edge) ? IsOnArc(edge, point) : PunctPeSegment(point, edge.P1, edge.P2, rounding);
}

bool Meet(const TOutlineEdge& a, const TOutlineEdge& b) {
    const auto course = [](const TOutlineEdge& edge) {
        TDreaptaSauCerc line;
        line.P1 = edge.P1;
        line.P2 = edge.P2;
        line.PCC = edge.Cerc.Centru();
        line.Raza = edge.Cerc.r;
        return line;
    };
    // Intersects the full lines and circles first, then keeps the points that lie on both edges.
    return std::ranges::any_of(
        IntersectieDreaptaSauCerc(course(a), course(b)),
        [&](const TPointD& point) { return IsOnEdge(a, point) && IsOnEdge(b, point); });
}

/// Twice that between the edge and the origin, less than 0 on the way back.
double AreaUnder(const TOutlineEdge& edge) {
    // Summed over a closed outline, the triangles outside it cancel out: a clockwise square with
    // side 2 gives 8, twice its area.
    const double ofTriangle = edge.P1.X * edge.P2.Y - edge.P2.X * edge.P1.Y;
    if (!IsArc(edge))
        return ofTriangle;
    const double height =
        HBoltaDinRazaSiCentru(edge.P1, edge.P2, edge.Cerc.Centru(), edge.DirBolta, edge.Cerc.r);
    return ofTriangle + 2 * edge.DirBolta * ArieSegmentCerc(height, Distanta(edge.P1, edge.P2));
}

} // namespace

TPointD Apex(const TOutlineEdge& edge) {
    const TPointD middle = MijlocSegment(edge.P1, edge.P2);
    if (!IsArc(edge))
        return middle;
    const double height =
        HBoltaDinRazaSiCentru(edge.P1, edge.P2, edge.Cerc.Centru(), edge.DirBolta, edge.Cerc.r);
    const auto [moved1, moved2] =
        ParalelaLaDistantaInvers(edge.P1, edge.P2, edge.DirBolta * height);
    return MijlocSegment(moved1, moved2);
}

double DepthWithin(const TOutlineEdges& area, const TPointD& point) {
    bool isInside = false;
    double distance = std::numeric_limits<double>::infinity();
    for (const TOutlineEdge& edge : area) {
        // Crossing the chord and lying between chord and arc each flip the side, so the two
        // together cancel out. An arc that bulges outwards thus adds its piece and one that bulges
        // inwards removes it.
        isInside ^= CrossesRay(edge, point) != IsBetweenChordAndArc(edge, point);
        distance = std::min(distance, DistanceFrom(edge, point));
    }
    // Without edges the result is minus infinity.
    return isInside ? distance : -distance;
}

bool EnclosesArea(const TOutlineEdges& edges) {
    double doubledArea = 0;
    for (size_t i = 0; i < edges.size(); ++i) {
        doubledArea += AreaUnder(edges[i]);
        // The first and the last are neighbours.
        for (size_t k = i + 2; k < edges.size() - (i == 0 ? 1 : 0); ++k)
            if (Meet(edges[i], edges[k]))
                return false;
    }
    // Edges that run anticlockwise sum to less than 0 and fail here, as do those that enclose
    // nothing.
    return doubledArea > rounding;
}
