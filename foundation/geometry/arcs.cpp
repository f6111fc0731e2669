/*
 * Converts between the ways to describe an arch (height over the chord, radius, centre) and
 * derives lengths, areas, bounds and drawing points from them. The conversions rest on the signed
 * distance of the centre from the chord: multiplied by dirBolta, it is positive when the centre
 * lies away from the bulge, which means an arc smaller than half a circle. Angles about a centre
 * are in degrees here, but HalfAngle and RotestePunct work in radians.
 */
#include "foundation/geometry/arcs.h"

#include <algorithm>
#include <numbers>

namespace {

constexpr double pi = std::numbers::pi;

/// Half the angle that an arch spans at its centre, in radians.
double HalfAngle(double hBolta, double radius) {
    // The clamp keeps rounding from pushing the cosine out of the domain of acos, which would give
    // NaN. A height over the radius makes the cosine negative and the half angle larger than a
    // right angle.
    return std::acos(std::clamp((radius - hBolta) / radius, -1.0, 1.0));
}

QPoint Pixel(const TPointD& point) {
    return {qRound(point.X), qRound(point.Y)};
}

} // namespace

// Follows from Pythagoras on half the chord: a chord of 8 with a height of 2 gives 64 / 16 + 1 =
// 5.
double RazaDinHBolta(double hBolta, double chord) {
    return std::abs(hBolta) < 1e-10 ? 0 : chord * chord / (8 * hBolta) + hBolta / 2;
}

double HBoltaDinRaza(double radius, double chord, bool largerArc) {
    // Taken first so that a chord slightly longer than the diameter still counts as half a circle,
    // and so that the root below gets no negative value.
    if (std::abs(chord - 2 * radius) <= 0.01)
        return radius;
    if (chord > 2 * radius)
        return 0;
    // With radius 5 and chord 8 the centre is 3 from the chord, so the height is 2 for the smaller
    // arc and 8 for the larger.
    const double centreToChord = std::sqrt(radius * radius - chord * chord / 4);
    return largerArc ? radius + centreToChord : radius - centreToChord;
}

double HBoltaDinRazaSiCentru(const TPointD& p1, const TPointD& p2, const TPointD& centre,
                             int dirBolta, double radius) {
    constexpr double tolerance = 0.01;
    const double chord = Distanta(p1, p2);
    const double centreToChord = DistantaCuSemnPunctDreapta(centre, p1, p2) * dirBolta;
    const auto isOnCircle = [&](const TPointD& point) {
        return std::abs(Distanta(centre, point) - radius) <= tolerance;
    };
    // A chord that is as long as the diameter to the eye may still pass the centre by millimetres.
    if (std::abs(chord - 2 * radius) <= tolerance && isOnCircle(p1) && isOnCircle(p2))
        return radius - centreToChord;
    return HBoltaDinRaza(radius, chord, centreToChord < 0);
}

double HBoltaPanaLaCerc(const TPointD& p1, const TPointD& p2, const TCerc& circle, int dirBolta) {
    // 0 when the whole circle lies on the side away from the bulge.
    return std::max(0.0, circle.r - DistantaCuSemnPunctDreapta(circle.Centru(), p1, p2) * dirBolta);
}

TPointD CentruArcDinHBolta(const TPointD& p1, const TPointD& p2, double hBolta, int dirBolta) {
    const double chord = Distanta(p1, p2);
    const double radius = RazaDinHBolta(hBolta, chord);
    // Moves the chord away from the bulge by its distance from the centre. Above half a circle
    // radius - hBolta is negative, and the move goes towards the bulge.
    const auto [moved1, moved2] = ParalelaLaDistanta(p1, p2, dirBolta * (radius - hBolta));
    return MijlocSegment(moved1, moved2);
}

double LungimeArc(double hBolta, double chord) {
    // A nearly flat arch has a huge radius and a cosine close to 1, where acos loses precision.
    if (std::abs(hBolta) <= 0.1)
        return chord;
    const double radius = RazaDinHBolta(hBolta, chord);
    return 2 * radius * HalfAngle(hBolta, radius);
}

double LungimeArcDinUnghi(double angle, double radius) {
    return angle * pi / 180 * radius;
}

double ArieSegmentCerc(double hBolta, double chord) {
    const double radius = RazaDinHBolta(hBolta, chord);
    if (radius == 0)
        return 0;
    // The full angle may exceed half a turn; its sine is then negative and the area grows past the
    // half circle without a separate case.
    const double angle = 2 * HalfAngle(hBolta, radius);
    return radius * radius / 2 * (angle - std::sin(angle));
}

bool PunctPeArc(const TPointD& p1, const TPointD& point, const TPointD& p2, int dirBolta,
                const TPointD& centre) {
    // The same arc walked from the other end bulges to the other side, so one direction is enough
    // below.
    if (dirBolta < 0)
        return PunctPeArc(p2, point, p1, 1, centre);
    constexpr double tolerance = 1e-6;
    const double start = UnghiSegmentCuAxaX(centre, p1);
    // Both angles are measured from the start, so an arc across 0 needs no special case: from 350
    // to 20 the sweep is 30, and a point at 5 has place 15.
    const double sweep = NormalizedAngle(UnghiSegmentCuAxaX(centre, p2) - start);
    const double place = NormalizedAngle(UnghiSegmentCuAxaX(centre, point) - start);
    // A point a hair before the start wraps round to almost 360 and still counts.
    return place <= sweep + tolerance || place >= 360 - tolerance;
}

TPointD PunctPeArcLaDistanta(const TPointD& point, const TPointD& centre, double length) {
    const double radius = Distanta(point, centre);
    return radius == 0 ? point : RotestePunct(point, centre, length / radius);
}

TBounds LimiteArc(const TPointD& p1, const TPointD& p2, const TCerc& circle, int dirBolta) {
    TBounds limits{std::min(p1.X, p2.X), std::max(p1.X, p2.X), std::min(p1.Y, p2.Y),
                   std::max(p1.Y, p2.Y)};
    if (circle.r <= 0)
        return limits;
    const TPointD centre = circle.Centru();
    for (const TPointD& offset : {TPointD{circle.r, 0}, TPointD{0, circle.r}, TPointD{-circle.r, 0},
                                  TPointD{0, -circle.r}}) {
        // An arc can reach beyond its ends only at the circle's rightmost, lowest, leftmost and
        // topmost points, so those that lie on it widen the bounds.
        const TPointD extreme = centre + offset;
        if (!PunctPeArc(p1, extreme, p2, dirBolta, centre))
            continue;
        limits = {std::min(limits.XMin, extreme.X), std::max(limits.XMax, extreme.X),
                  std::min(limits.YMin, extreme.Y), std::max(limits.YMax, extreme.Y)};
    }
    return limits;
}

void AdaugaPuncteArc(QList<QPoint>& points, const TPointD& p1, const TPointD& p2,
                     const TPointD& centre, bool clockwise) {
    const double start = UnghiSegmentCuAxaX(centre, p1);
    const double end = UnghiSegmentCuAxaX(centre, p2);
    // From 90 to 0 the sweep is 270 clockwise and -90 the other way.
    const double sweep = clockwise ? NormalizedAngle(end - start) : -NormalizedAngle(start - end);
    AdaugaPuncteArcUnghiular(points, centre, Distanta(centre, p1), start, sweep);
}

void AdaugaPuncteArcUnghiular(QList<QPoint>& points, const TPointD& centre, double radius,
                              double startAngle, double sweepAngle) {
    // Pieces are about a pixel long up to radius 60, where the step reaches its minimum of one
    // degree: radius 20 gives 3 degrees, so 120 pieces for a full turn.
    const double step = std::max(1.0, radius > 0 ? 180 / radius / 3 : 360);
    const int pieces = std::max(1, int(std::ceil(std::min(std::abs(sweepAngle), 360.0) / step)));
    const TPointD first = centre + TPointD{radius, 0};
    for (int i = 0; i <= pieces; ++i) {
        const double angle = startAngle + sweepAngle * i / pieces;
        points.append(Pixel(RotestePunct(first, centre, angle * pi / 180)));
    }
}
