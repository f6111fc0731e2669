/*
 * Finds where straight lines and circles meet, treating sides as endless lines and full circles;
 * callers that need the part between the ends must filter the points themselves. Every case with a
 * circle comes down to a line and a circle, since two circles are first replaced by the line
 * through their common points.
 */
#include "foundation/geometry/circles.h"

#include <algorithm>

// Leaves the line or circle itself as it is, unlike Reset.
void TDreaptaSauCerc::ReseteazaFiltru() {
    P1Baza.ResetToZero();
    P2Baza.ResetToZero();
    DirBoltaFiltru = 0;
}

TTwoPoints IntersectieDreaptaCerc(const TEcuatieDreapta& line, const TCerc& circle) {
    const std::optional<TPointD> foot = ProiectiePunctPeDreapta(circle.Centru(), line);
    if (!foot)
        return std::nullopt;
    const double distance = Distanta(*foot, circle.Centru());
    const double discriminant = circle.r * circle.r - distance * distance;
    // The tolerance applies to squared lengths, so a line may miss a circle of radius 5 by about
    // 0.01 and still touch it. The root below then takes 0, and both points fall on the foot.
    if (discriminant <= -0.1)
        return std::nullopt;
    const double share = std::sqrt(std::max(0.0, discriminant)) / std::hypot(line.a, line.b);
    // A step along the line, as long as half the chord: radius 5 at distance 3 gives 4 to either
    // side of the foot.
    const TPointD along{line.b * share, -line.a * share};
    return std::pair(*foot + along, *foot - along);
}

// Both circles meet the line through their two common points there.
TTwoPoints IntersectieCercuri(const TCerc& circle1, const TCerc& circle2) {
    const TPointD way = circle2.Centru() - circle1.Centru();
    if (way.SimilarTo({}, 0.001)) // about one centre, where only rounding would give a direction
        return std::nullopt;
    const double a = 2 * way.X;
    const double b = 2 * way.Y;
    // Circle 2's equation subtracted from circle 1's, with circle 1's centre as origin, which
    // keeps large coordinates out of the squares. Two circles of radius 5 with centres 6 apart on
    // the X axis give 12x - 36 = 0, so x = 3. The return line shifts the equation back to the real
    // origin.
    const double c = circle2.r * circle2.r - circle1.r * circle1.r - way.X * way.X - way.Y * way.Y;
    return IntersectieDreaptaCerc({a, b, c - a * circle1.X - b * circle1.Y}, circle1);
}

std::vector<TPointD> IntersectieDreaptaSauCerc(const TDreaptaSauCerc& a, const TDreaptaSauCerc& b) {
    if (!a.EsteCerc() && !b.EsteCerc()) {
        const auto point =
            IntersectieDrepteABC(EcuatieDreapta(a.P1, a.P2), EcuatieDreapta(b.P1, b.P2));
        return point ? std::vector{*point} : std::vector<TPointD>();
    }
    const TTwoPoints points = a.EsteCerc() && b.EsteCerc() ? IntersectieCercuri(a.Cerc(), b.Cerc())
                              : a.EsteCerc()
                                  ? IntersectieDreaptaCerc(EcuatieDreapta(b.P1, b.P2), a.Cerc())
                                  : IntersectieDreaptaCerc(EcuatieDreapta(a.P1, a.P2), b.Cerc());
    if (!points)
        return {};
    // A tangent, or nearly one, counts as a single meeting point.
    if (Distanta(points->first, points->second) <= 0.01)
        return {points->first};
    return {points->first, points->second};
}

std::optional<TPointD> IntersectiaCeaMaiApropiata(const TDreaptaSauCerc& a,
                                                  const TDreaptaSauCerc& b,
                                                  const TPointD& reference) {
    const std::vector<TPointD> points = IntersectieDreaptaSauCerc(a, b);
    if (points.empty())
        return std::nullopt;
    // With a single point, front and back are the same one.
    return PunctulCelMaiApropiat(points.front(), points.back(), reference);
}
