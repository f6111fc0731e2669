/*
 * Transforms drawing shapes and converts them to painter paths and back. Y grows upwards in the
 * shapes and downwards in the paths, so the conversions negate Y, while angles stay
 * counter-clockwise. Transformed picks an overload by the shape's kind, unless the transform would
 * turn circles into ellipses: then circles, arcs and polylines go through PathOf and Stretched and
 * come back as polylines. A new kind of shape needs both a Transform and a Path overload.
 */
#include "foundation/drawing/internal/dxf_shapes.h"

#include <QFontMetricsF>
#include <QPainterPath>

#include <cmath>

namespace {

TPointD Map(const TPointD& point, const QTransform& transform) {
    TPointD result;
    transform.map(point.X, point.Y, &result.X, &result.Y);
    return result;
}

/// Where a direction of the drawing points to.
double MapAngle(double angle, const QTransform& transform) {
    const double radians = qDegreesToRadians(angle);
    // Subtracting the mapped origin removes the translation, which must not turn a direction.
    const TPointD direction =
        Map({std::cos(radians), std::sin(radians)}, transform) - Map({0, 0}, transform);
    return qRadiansToDegrees(std::atan2(direction.Y, direction.X));
}

// The root of the area's growth: exact for transforms that keep circles, an average for a text
// that is stretched, where 2 by 8 gives 4.
double ScaleOf(const QTransform& transform) {
    return std::sqrt(std::abs(transform.determinant()));
}

TDXFShape Transform(const TDXFLine& line, const QTransform& transform) {
    return TDXFLine{Map(line.P1, transform), Map(line.P2, transform)};
}

TDXFShape Transform(const TDXFCircle& circle, const QTransform& transform) {
    return TDXFCircle{Map(circle.Centre, transform), circle.Radius * ScaleOf(transform)};
}

TDXFShape Transform(const TDXFArc& arc, const QTransform& transform) {
    TDXFArc result{Map(arc.Centre, transform), arc.Radius * ScaleOf(transform),
                   MapAngle(arc.StartAngle, transform), MapAngle(arc.EndAngle, transform)};
    // An arc runs counter-clockwise from start to end, and mirroring reverses that: 0 to 90
    // mirrored in X maps to 180 and 90, which swapped run from 90 to 180 again.
    if (transform.determinant() < 0)
        std::swap(result.StartAngle, result.EndAngle);
    return result;
}

TDXFShape Transform(TDXFText text, const QTransform& transform) {
    text.Position = Map(text.Position, transform);
    text.Height *= ScaleOf(transform);
    text.Angle = MapAngle(text.Angle, transform);
    if (transform.determinant() < 0) {
        // Its place stays the mirrored one, but the letters aren't: either it reads the other way,
        // or it stands on the other side of its line.
        if (std::abs(std::remainder(text.Angle, 360)) > 90) {
            // After half a turn the text would extend the other way from its position, so left and
            // right change places. Mirrored in X, an angle of 0 becomes 180, then 360, and ends as
            // 0 below.
            text.Angle += 180;
            text.HAlign = TDXFText::THAlign(TDXFText::Right - text.HAlign);
        } else if (text.VAlign != TDXFText::Middle) {
            text.VAlign = text.VAlign == TDXFText::Top ? TDXFText::Baseline : TDXFText::Top;
        }
    }
    text.Angle = std::remainder(text.Angle, 360);
    return text;
}

TDXFShape Transform(TDXFPolyline polyline, const QTransform& transform) {
    for (TDXFPolyline::TVertex& vertex : polyline.Vertices) {
        vertex.P = Map(vertex.P, transform);
        // The sign of a bulge tells which way its arc turns, and mirroring reverses it.
        if (transform.determinant() < 0)
            vertex.Bulge = -vertex.Bulge;
    }
    return polyline;
}

void AddArc(QPainterPath& path, const TDXFArc& arc) {
    // The remainder lies between -180 and 180: 315 to 45 gives 90 at once, but 0 to 270 gives -90
    // and needs the 360 below.
    double sweep = std::remainder(arc.EndAngle - arc.StartAngle, 360);
    if (sweep <= 1e-9) // also a whole turn that was transformed
        sweep += 360;
    const QRectF box(arc.Centre.X - arc.Radius, -arc.Centre.Y - arc.Radius, 2 * arc.Radius,
                     2 * arc.Radius);
    path.arcMoveTo(box, arc.StartAngle);
    path.arcTo(box, arc.StartAngle, sweep);
}

QPainterPath Path(const TDXFLine& line) {
    QPainterPath path(QPointF(line.P1.X, -line.P1.Y));
    path.lineTo(line.P2.X, -line.P2.Y);
    return path;
}

QPainterPath Path(const TDXFCircle& circle) {
    QPainterPath path;
    path.addEllipse(QPointF(circle.Centre.X, -circle.Centre.Y), circle.Radius, circle.Radius);
    return path;
}

QPainterPath Path(const TDXFArc& arc) {
    QPainterPath path;
    AddArc(path, arc);
    return path;
}

QPainterPath Path(const TDXFText& text) {
    QFont font("Arial");
    // The outline is made at a fixed size and scaled afterwards, so that the height of the
    // capitals, not the font's size, equals the text's height.
    font.setPixelSize(100);
    const QFontMetricsF metrics(font);
    // HAlign counts half widths: 0 starts at the position, 1 is centred on it, 2 ends there.
    const double x = -text.HAlign * metrics.horizontalAdvance(text.Text) / 2;
    const double y = text.VAlign == TDXFText::Top      ? metrics.capHeight()
                     : text.VAlign == TDXFText::Middle ? metrics.capHeight() / 2
                     : text.VAlign == TDXFText::Bottom ? -metrics.descent()
                                                       : 0;
    QPainterPath path;
    path.addText(x, y, font, text.Text);
    const double scale = text.Height / metrics.capHeight();
    // Applied from last to first: scaled, turned and then moved, so that the text turns around its
    // alignment point.
    return QTransform::fromTranslate(text.Position.X, -text.Position.Y)
        .rotate(-text.Angle)
        .scale(scale, scale)
        .map(path);
}

/// The arc from a vertex with a bulge to the next one.
void AddBulge(QPainterPath& path, const TDXFPolyline::TVertex& from, const TPointD& to) {
    // The path must already end at `from`. Neither the bulge, by which the offset is divided, nor
    // the chord may be zero; the caller draws a line instead.
    const TPointD chord = to - from.P;
    // From the middle of the chord, the centre lies at a right angle to it.
    const double offset = (1 - from.Bulge * from.Bulge) / (4 * from.Bulge);
    const TPointD centre =
        from.P + TPointD{chord.X / 2 - chord.Y * offset, chord.Y / 2 + chord.X * offset};
    const TPointD start = from.P - centre;
    const double radius = std::hypot(start.X, start.Y);
    const QRectF box(centre.X - radius, -centre.Y - radius, 2 * radius, 2 * radius);
    path.arcTo(box, qRadiansToDegrees(std::atan2(start.Y, start.X)),
               qRadiansToDegrees(4 * std::atan(from.Bulge)));
}

QPainterPath Path(const TDXFPolyline& polyline) {
    const auto& vertices = polyline.Vertices;
    QPainterPath path;
    if (vertices.empty())
        return path;
    path.moveTo(vertices[0].P.X, -vertices[0].P.Y);
    // A closed polyline has one more side, from the last vertex to the first. With no vertices
    // size() - 1 would wrap around, hence the early return.
    const size_t sides = polyline.Closed ? vertices.size() : vertices.size() - 1;
    for (size_t i = 0; i < sides; ++i) {
        const TPointD& next = vertices[(i + 1) % vertices.size()].P;
        if (vertices[i].Bulge != 0 && !(next == vertices[i].P))
            AddBulge(path, vertices[i], next);
        else
            path.lineTo(next.X, -next.Y);
    }
    if (polyline.Closed)
        path.closeSubpath();
    return path;
}

// The two axes must keep equal lengths and their right angle, within a relative tolerance for
// rounding. Mirroring passes.
bool KeepsCircles(const QTransform& t) {
    const double x = std::hypot(t.m11(), t.m12()), y = std::hypot(t.m21(), t.m22());
    return std::abs(x - y) <= 1e-9 * x &&
           std::abs(t.m11() * t.m21() + t.m12() * t.m22()) <= 1e-9 * x * y;
}

/// Each of the curves that the path makes of an arc, a quarter at most, becomes so many lines.
TDXFPolyline Stretched(const TDXFShape& shape, const QTransform& transform) {
    constexpr int Lines = 16;
    const QPainterPath path = PathOf(shape);
    const auto point = [&](int index) { return QPointF(path.elementAt(index)); };
    TDXFPolyline polyline;
    const auto add = [&](const QPointF& p) {
        polyline.Vertices.push_back({Map({p.x(), -p.y()}, transform)});
    };
    for (int i = 0; i < path.elementCount(); ++i) {
        if (!path.elementAt(i).isCurveTo()) {
            add(point(i));
            continue;
        }
        // Starts at 1, because the curve's start was already added with the element before it.
        for (int line = 1; line <= Lines; ++line) {
            const double t = double(line) / Lines, u = 1 - t;
            add(u * u * u * point(i - 1) + 3 * u * t * (u * point(i) + t * point(i + 1)) +
                t * t * t * point(i + 2));
        }
        // A curve takes three elements, two control points and its end, so two more are skipped.
        i += 2;
    }
    // A closed figure ends by repeating its first point. The flag already stands for that side, so
    // the repeated vertex is dropped.
    polyline.Closed = path.elementCount() > 2 && point(0) == point(path.elementCount() - 1);
    if (polyline.Closed)
        polyline.Vertices.pop_back();
    return polyline;
}

} // namespace

TPointD PointAt(const TDXFArc& arc, double angle) {
    const double radians = qDegreesToRadians(angle);
    return arc.Centre + TPointD{arc.Radius * std::cos(radians), arc.Radius * std::sin(radians)};
}

TDXFShape Transformed(const TDXFShape& shape, const QTransform& transform) {
    // A line maps exactly by its ends and a text takes an average scale, so neither has to be
    // taken apart.
    const bool hasArcs =
        !std::holds_alternative<TDXFLine>(shape) && !std::holds_alternative<TDXFText>(shape);
    if (hasArcs && !KeepsCircles(transform))
        return Stretched(shape, transform);
    return std::visit([&](const auto& kind) { return Transform(kind, transform); }, shape);
}

QPainterPath PathOf(const TDXFShape& shape) {
    return std::visit([](const auto& kind) { return Path(kind); }, shape);
}

TDXFPolyline OutlineOf(const QPainterPath& path) {
    constexpr double Finer = 16; // than the pixels for which curves are usually taken apart
    // Curves are flattened at 16 times their size and the points divided back. A path without
    // figures gives an empty polygon and so an empty polyline.
    const QPolygonF points = path.toSubpathPolygons(QTransform::fromScale(Finer, Finer)).value(0);
    TDXFPolyline polyline;
    polyline.Closed = points.size() > 2 && points.isClosed();
    for (const QPointF& point : points)
        polyline.Vertices.push_back({{point.x() / Finer, -point.y() / Finer}});
    if (polyline.Closed)
        polyline.Vertices.pop_back();
    return polyline;
}
