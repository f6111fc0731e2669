/*
 * Works on lines in two forms: as an equation, for intersections, projections and shifts, and as
 * two points, where the order gives the line a right and a left side. An equation from
 * EcuatieDreapta is scaled by c, so it keeps no reliable direction; questions about sides need the
 * two points. Y grows downwards on the screen, which makes a positive cross product mean right.
 */
#include "foundation/geometry/lines.h"

namespace {

/// The sine of the angle between two lines; 0 when one of them is none.
double SineBetween(const TEcuatieDreapta& line1, const TEcuatieDreapta& line2) {
    // Dividing by both lengths makes the result independent of how the equations are scaled.
    const double size = std::sqrt((line1.a * line1.a + line1.b * line1.b) *
                                  (line2.a * line2.a + line2.b * line2.b));
    return size == 0 ? 0 : (line1.a * line2.b - line2.a * line1.b) / size;
}

} // namespace

TEcuatieDreapta EcuatieDreapta(const TPointD& p1, const TPointD& p2) {
    const double c = p1.X * p2.Y - p2.X * p1.Y;
    // Through (0,2) and (4,2) c is -8, which gives 0x - 0.5y + 1 = 0. A line through the origin
    // has no c to divide by and stays unscaled. Two equal points give all zeros, which the
    // intersection and the projection answer with none.
    const double scale = std::abs(c) < 1e-20 ? 1 : c;
    return {(p1.Y - p2.Y) / scale, (p2.X - p1.X) / scale, scale == c ? 1.0 : 0.0};
}

std::pair<TPointD, TPointD> PuncteDinEcuatieDreapta(const TEcuatieDreapta& line) {
    // Solves for the coordinate with the larger coefficient, so that a vertical line doesn't
    // divide by b = 0 nor a horizontal one by a = 0.
    const bool isSteep = std::abs(line.a) > std::abs(line.b);
    const auto pointAt = [&](double place) {
        return isSteep ? TPointD{line.X(place), place}
                       : TPointD{place, (-line.c - line.a * place) / line.b};
    };
    return {pointAt(0), pointAt(1000)};
}

TEcuatieDreapta ParalelaPrinPunct(const TEcuatieDreapta& line, const TPointD& point) {
    // Keeps the direction and chooses c so that the point satisfies the equation; c is then no
    // longer 1 or 0 as EcuatieDreapta leaves it.
    return {line.a, line.b, -line.a * point.X - line.b * point.Y};
}

TEcuatieDreapta PerpendicularaInPunct(const TPointD& p1, const TPointD& p2) {
    return EcuatieDreapta(p1, RotestePunctPlus90(p2, p1));
}

TEcuatieDreapta MutaIntersectiaCuAxaX(const TEcuatieDreapta& line, double distance) {
    // Puts x - distance in place of x: x - 3 = 0 moved by 2 becomes x - 5 = 0. A horizontal line
    // has a = 0 and stays where it is.
    return {line.a, line.b, line.c - line.a * distance};
}

TEcuatieDreapta MutaIntersectiaCuAxaY(const TEcuatieDreapta& line, double distance) {
    return {line.a, line.b, line.c - line.b * distance};
}

bool DrepteParalele(const TEcuatieDreapta& line1, const TEcuatieDreapta& line2) {
    // Looser than the limit in IntersectieDrepteABC, so two lines can count as parallel here and
    // still have an intersection there.
    return std::abs(SineBetween(line1, line2)) <= 1e-8;
}

std::optional<TPointD> IntersectieDrepteABC(const TEcuatieDreapta& line1,
                                            const TEcuatieDreapta& line2) {
    // Tests the sine rather than the determinant, because far from the origin the scaled
    // coefficients are tiny and the determinant would be small for crossing lines too.
    if (std::abs(SineBetween(line1, line2)) <= 1e-11)
        return std::nullopt;
    const double determinant = line1.a * line2.b - line2.a * line1.b;
    return TPointD{(line1.b * line2.c - line2.b * line1.c) / determinant,
                   (line1.c * line2.a - line2.c * line1.a) / determinant};
}

std::optional<TPointD> ProiectiePunctPeDreapta(const TPointD& point, const TEcuatieDreapta& line) {
    const double size = line.a * line.a + line.b * line.b;
    if (size == 0)
        return std::nullopt;
    const double share = (line.a * point.X + line.b * point.Y + line.c) / size;
    return TPointD{point.X - line.a * share, point.Y - line.b * share};
}

double DistantaPunctDreapta(const TPointD& point, const TEcuatieDreapta& line) {
    // The equation has to be that of a line: with a and b both 0 this divides by zero.
    return std::abs(line.a * point.X + line.b * point.Y + line.c) / std::hypot(line.a, line.b);
}

double DistantaPunctDreapta(const TPointD& point, const TPointD& p1, const TPointD& p2) {
    // Equal points need their own case, as the signed distance is 0 there for every point.
    return p1 == p2 ? Distanta(point, p1) : std::abs(DistantaCuSemnPunctDreapta(point, p1, p2));
}

double DistantaCuSemnPunctDreapta(const TPointD& point, const TPointD& p1, const TPointD& p2) {
    const TPointD way = p2 - p1;
    const TPointD offset = point - p1;
    const double length = std::hypot(way.X, way.Y);
    // The cross product over the length: for the way from (0,0) to (10,0), the point (3,4) gives
    // 40 / 10 = 4.
    return length == 0 ? 0 : (way.X * offset.Y - way.Y * offset.X) / length;
}

bool DeAceeasiParteADreptei(const TPointD& a, const TPointD& b, const TPointD& p1,
                            const TPointD& p2) {
    constexpr double onTheLine = 1e-9;
    const double distanceA = DistantaCuSemnPunctDreapta(a, p1, p2);
    const double distanceB = DistantaCuSemnPunctDreapta(b, p1, p2);
    // A point within the tolerance belongs to both sides, so rounding can't place it on the wrong
    // one.
    return std::abs(distanceA) <= onTheLine || std::abs(distanceB) <= onTheLine ||
           (distanceA > 0) == (distanceB > 0);
}

bool PunctPeSegment(const TPointD& point, const TPointD& p1, const TPointD& p2, double tolerance) {
    const auto isBetween = [tolerance](double value, double end1, double end2) {
        return value >= std::min(end1, end2) - tolerance &&
               value <= std::max(end1, end2) + tolerance;
    };
    // The distance from the line alone would also accept points far beyond the ends; the box
    // around the segment limits it lengthwise.
    return isBetween(point.X, p1.X, p2.X) && isBetween(point.Y, p1.Y, p2.Y) &&
           DistantaPunctDreapta(point, p1, p2) <= tolerance;
}

std::pair<TPointD, TPointD> ParalelaLaDistanta(const TPointD& p1, const TPointD& p2,
                                               double distance) {
    const double length = Distanta(p1, p2);
    if (length < 1e-20)
        return {p1, p2};
    // A quarter turn of the way, scaled to the distance: from (0,0) to (10,0), a distance of 2
    // moves both ends to y = 2. Negative distances go left.
    const TPointD move{(p1.Y - p2.Y) / length * distance, (p2.X - p1.X) / length * distance};
    return {p1 + move, p2 + move};
}

std::pair<TPointD, TPointD> ParalelaLaDistantaInvers(const TPointD& p1, const TPointD& p2,
                                                     double distance) {
    return ParalelaLaDistanta(p1, p2, -distance);
}
