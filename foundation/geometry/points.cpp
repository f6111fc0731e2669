/*
 * Measures distances, directions and turns on plain points and keeps no state. Directions come
 * from atan2 in radians, are scaled to degrees and brought into one turn by NormalizedAngle, and
 * the corner angle is the difference of two such directions.
 */
#include "foundation/geometry/points.h"

#include <numbers>

namespace {

constexpr double degrees = 180 / std::numbers::pi;

bool IsAbout(double a, double b, double tolerance) {
    return std::abs(a - b) <= tolerance;
}

} // namespace

bool TPointD::SimilarTo(const TPointD& other, double epsilon) const {
    return IsAbout(X, other.X, epsilon) && IsAbout(Y, other.Y, epsilon);
}

double Distanta(const TPointD& p1, const TPointD& p2) {
    return std::hypot(p2.X - p1.X, p2.Y - p1.Y);
}

TPointD MijlocSegment(const TPointD& p1, const TPointD& p2) {
    return {(p1.X + p2.X) / 2, (p1.Y + p2.Y) / 2};
}

TPointD PunctulCelMaiApropiat(const TPointD& p1, const TPointD& p2, const TPointD& reference) {
    return Distanta(p1, reference) < Distanta(p2, reference) ? p1 : p2;
}

TPointD PunctPeDreaptaLaDistanta(const TPointD& p1, const TPointD& p2, double distance) {
    const double length = Distanta(p1, p2);
    // Coinciding points give no direction, and the division below would yield NaN.
    if (IsAbout(distance, 0, 1e-5) || length == 0)
        return p1;
    return p1 + (p2 - p1).Zoom(distance / length, distance / length);
}

TPointD RotestePunct(const TPointD& point, const TPointD& centre, double radians) {
    const TPointD offset = point - centre;
    const double cosine = std::cos(radians);
    const double sine = std::sin(radians);
    return centre +
           TPointD{cosine * offset.X - sine * offset.Y, sine * offset.X + cosine * offset.Y};
}

// Swaps the offsets instead of using sine and cosine, so no rounding of a right angle creeps in:
// (10, 0) about (0, 0) gives exactly (0, 10).
TPointD RotestePunctPlus90(const TPointD& point, const TPointD& centre) {
    return {centre.X - (point.Y - centre.Y), centre.Y + (point.X - centre.X)};
}

TPointD RotestePunctMinus90(const TPointD& point, const TPointD& centre) {
    return {centre.X + (point.Y - centre.Y), centre.Y - (point.X - centre.X)};
}

double NormalizedAngle(double angle) {
    const double rest = std::fmod(angle, 360);
    const double positive = rest < 0 ? rest + 360 : rest;
    // A tiny negative rest such as -1e-20 rounds to exactly 360 when 360 is added.
    return positive == 360 ? 0 : positive;
}

double UnghiSegmentCuAxaX(const TPointD& p1, const TPointD& p2) {
    return NormalizedAngle(std::atan2(p2.Y - p1.Y, p2.X - p1.X) * degrees);
}

double UnghiAscutitCuAxaX(const TPointD& p1, const TPointD& p2) {
    return std::atan2(std::abs(p2.Y - p1.Y), std::abs(p2.X - p1.X)) * degrees;
}

double UnghiAscutitCuAxaY(const TPointD& p1, const TPointD& p2) {
    return std::atan2(std::abs(p2.X - p1.X), std::abs(p2.Y - p1.Y)) * degrees;
}

double UnghiTreiPuncte(const TPointD& vertex, const TPointD& a, const TPointD& b) {
    const TPointD toA = a - vertex;
    const TPointD toB = b - vertex;
    const double area = toA.X * toB.Y - toA.Y * toB.X;
    // The area divided by the length of toA is the distance of b from the line; multiplying
    // instead avoids dividing by 0 when a is the vertex. The sign of the dot product then tells
    // 180 from 0.
    if (std::abs(area) <= 0.01 * std::hypot(toA.X, toA.Y))
        return toA.X * toB.X + toA.Y * toB.Y < 0 ? 180 : 0;
    return NormalizedAngle(UnghiSegmentCuAxaX(vertex, a) - UnghiSegmentCuAxaX(vertex, b));
}

bool Unghi45sau90(double angle, double tolerance) {
    return IsAbout(angle, 45, tolerance) || IsAbout(angle, 90, tolerance);
}

bool Unghi90sau270(double angle, double tolerance) {
    return IsAbout(angle, 90, tolerance) || IsAbout(angle, 270, tolerance);
}

double ArcSinSigur(double value) {
    // std::asin gives NaN beyond 1. Both branches meet at pi / 2 for a value of 1.
    return std::abs(value) < 1 ? std::asin(value) : value * std::numbers::pi / 2;
}
