/*
 * Turns a spline into a polyline. With usable knots, PolylineOf walks the spans between
 * neighbouring knots and PointOnSpline computes the points; otherwise Through draws a smooth curve
 * through the fit points, or through the control points if there are none. HasUsableKnots has to
 * come first, because PointOnSpline indexes knots, weights and its fixed array unchecked.
 */
#include "foundation/drawing/internal/dxf_splines.h"

#include <algorithm>
#include <array>
#include <cmath>

namespace {

constexpr int LinesPerSpan = 12;
constexpr int MaxDegree = 11;

// Four control points of degree 3 need 8 knots, for example. The bound on the weights keeps the
// last division in PointOnSpline away from zero.
bool HasUsableKnots(const TSpline& spline) {
    const auto count = std::ssize(spline.ControlPoints);
    return spline.Degree >= 1 && spline.Degree <= MaxDegree && count > spline.Degree &&
           std::ssize(spline.Knots) == count + spline.Degree + 1 &&
           std::ranges::is_sorted(spline.Knots) &&
           (spline.Weights.empty() ||
            (std::ssize(spline.Weights) == count && std::ranges::min(spline.Weights) > 1e-9));
}

/// By de Boor's rule, for a parameter between the knot `span` and the next, greater one.
TPointD PointOnSpline(const TSpline& spline, int span, double t) {
    const int degree = spline.Degree, first = span - degree;
    std::array<std::array<double, 3>, MaxDegree + 1> points{};
    for (int i = 0; i <= degree; ++i) {
        const double weight = spline.Weights.empty() ? 1 : spline.Weights[first + i];
        const TPointD& point = spline.ControlPoints[first + i];
        points[i] = {point.X * weight, point.Y * weight, weight};
    }
    for (int round = 1; round <= degree; ++round) {
        // Runs downwards, so that points[i - 1] still holds the previous round's value. Halfway
        // along a parabola with the points (0, 0), (5, 8) and (10, 0), the first round gives (2.5,
        // 4) and (7.5, 4), the second (5, 4).
        for (int i = degree; i >= round; --i) {
            const double from = spline.Knots[first + i], to = spline.Knots[span + i + 1 - round];
            for (int axis = 0; axis < 3; ++axis)
                points[i][axis] =
                    std::lerp(points[i - 1][axis], points[i][axis], (t - from) / (to - from));
        }
    }
    const auto [x, y, weight] = points[degree];
    return {x / weight, y / weight};
}

/// At each point the curve runs parallel to the line between its neighbours.
TDXFPolyline Through(const std::vector<TPointD>& points, bool closed) {
    const int count = int(points.size());
    const auto at = [&](int i) {
        // A closed curve wraps around, so -1 is its last point; an open one repeats its end
        // points.
        return points[closed ? (i + count) % count : std::clamp(i, 0, count - 1)];
    };
    TDXFPolyline polyline{{}, closed};
    for (int i = 0; i < count - !closed; ++i) {
        for (int line = 0; line < LinesPerSpan; ++line) {
            const double t = double(line) / LinesPerSpan, u = 1 - t;
            const auto along = [&](double TPointD::*axis) {
                const double from = at(i).*axis, to = at(i + 1).*axis;
                return u * u * (1 + 2 * t) * from + t * t * (1 + 2 * u) * to +
                       t * u * (u * (to - at(i - 1).*axis) - t * (at(i + 2).*axis - from)) / 2;
            };
            polyline.Vertices.push_back({{along(&TPointD::X), along(&TPointD::Y)}});
        }
    }
    // Each span leaves out its end, which the next one starts with, so an open curve still lacks
    // its last point.
    if (!closed && count > 0)
        polyline.Vertices.push_back({points.back()});
    return polyline;
}

} // namespace

TDXFPolyline PolylineOf(const TSpline& spline) {
    if (!HasUsableKnots(spline))
        return Through(spline.FitPoints.empty() ? spline.ControlPoints : spline.FitPoints,
                       spline.Closed);
    TDXFPolyline polyline;
    const int lines = spline.Degree == 1 ? 1 : LinesPerSpan;
    for (int span = spline.Degree; span < std::ssize(spline.ControlPoints); ++span) {
        const double from = spline.Knots[span], to = spline.Knots[span + 1];
        // Repeated knots make spans of no length, which are skipped as they would divide by zero.
        // After the first span, point 0 is left out because the previous span ended there.
        for (int line = polyline.Vertices.empty() ? 0 : 1; from < to && line <= lines; ++line)
            polyline.Vertices.push_back(
                {PointOnSpline(spline, span, std::lerp(from, to, double(line) / lines))});
    }
    return polyline;
}
