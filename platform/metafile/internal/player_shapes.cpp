/*
 * Plays records of lines, curves and filled shapes: paths are built in logical coordinates and
 * then mapped to the painter's target by ToTarget. PlayLines and PlayFigure decode the records and
 * return false for types that are not theirs. Draw and DrawOn collect the mapped path in FPath
 * while FInPath is set, and otherwise paint it through DrawOnTarget, with the pen and brush that
 * TargetPen and TargetBrush derive from FContext. FContext.Position and FNewFigure carry the
 * current point and figure from one record to the next, so records must be played in their order.
 */
#include "platform/metafile/internal/emf_format.h"
#include "platform/metafile/internal/player.h"
#include "platform/metafile/internal/raster_ops.h"
#include "platform/painting/hatching.h"

#include <cmath>

namespace {

constexpr double MaxCoordinate = 1e6;
// A limit in target units. TargetPen applies it before the minimum of one pixel, so the minimum
// wins if the two clash.
constexpr double MaxPenWidth = 1e4;

/// Painters lose their way with coordinates far outside.
QPainterPath Bounded(QPainterPath path) {
    // The box of the control points encloses the curves as well, so a path whose box fits needs no
    // change.
    const QRectF bounds = path.controlPointRect();
    if (QRectF(-MaxCoordinate, -MaxCoordinate, 2 * MaxCoordinate, 2 * MaxCoordinate)
            .contains(bounds))
        return path;
    // Each coordinate is clamped on its own: (3e6, 10) becomes (1e6, 10). The number and kinds of
    // elements stay, but an edge that leaves the range changes its slope.
    for (int i = 0; i < path.elementCount(); ++i) {
        const QPointF point = path.elementAt(i);
        path.setElementPositionAt(i, std::clamp(point.x(), -MaxCoordinate, MaxCoordinate),
                                  std::clamp(point.y(), -MaxCoordinate, MaxCoordinate));
    }
    return path;
}

// A mean factor for lengths, the root of the factor for areas: scales of 2 and 8 give 4. The
// determinant of a mirror is negative, and without abs its root would be NaN.
double Scale(const QTransform& transform) {
    return std::sqrt(std::abs(transform.determinant()));
}

// Adds curves of two control points and an end each; the first starts at the path's current
// position. One or two points left over are ignored: with 6 points and first at 1, only points 1
// to 3 are used.
void AddBeziers(QPainterPath& path, const QPolygonF& points, qsizetype first) {
    for (qsizetype i = first; i + 2 < points.size(); i += 3)
        path.cubicTo(points[i], points[i + 1], points[i + 2]);
}

} // namespace

// Draws a figure that neither starts at the current position nor moves it. While a path is
// collected, parts has no effect, and FNewFigure keeps a later DrawOn from joining its line to
// this figure.
void TEmfPlayer::Draw(const QPainterPath& path, int parts) {
    const QPainterPath mapped = ToTarget().map(path);
    if (FInPath) {
        FPath.addPath(mapped);
        FNewFigure = true;
    } else {
        DrawOnTarget(mapped, parts);
    }
}

// Draws a path that goes on from the current position. While a path is collected, connectPath
// turns the leading move into a line, so the figure stays in one piece and can be closed and
// filled; addPath keeps the move and starts another figure.
void TEmfPlayer::DrawOn(const QPainterPath& path) {
    const QPainterPath mapped = ToTarget().map(path);
    if (!FInPath)
        DrawOnTarget(mapped, Outline);
    else if (FNewFigure)
        FPath.addPath(mapped);
    else
        FPath.connectPath(mapped);
    FNewFigure = false;
    // Taken from the path before mapping: the position is kept in logical units and is mapped anew
    // by whatever uses it next.
    FContext.Position = path.currentPosition();
}

// Expects a path in target units and paints from the bottom up: background, hatches, the gaps of
// dashes, then fill and outline. At the end the mode is SourceOver and smoothing is as it was, but
// the painter's pen and brush stay as set here.
void TEmfPlayer::DrawOnTarget(const QPainterPath& path, int parts) {
    const QPen pen = parts & Outline ? TargetPen() : QPen(Qt::NoPen);
    // Rop2 counts from 1 and must lie between 1 and 16: 13 picks entry 12, which is SourceOver.
    const QPainter::CompositionMode mode = Rop2Modes[FContext.Rop2 - 1];
    const bool isSmooth = FPainter.testRenderHint(QPainter::Antialiasing);
    if (mode != QPainter::CompositionMode_SourceOver) // no pixel is half inverted
        FPainter.setRenderHint(QPainter::Antialiasing, false);
    // Lines run through the middle of the recorded pixels; without smoothing painters do so anyway.
    const bool shifted =
        pen.style() != Qt::NoPen && FPainter.testRenderHint(QPainter::Antialiasing);
    // m11 and m22 are the size of a device pixel in target units, so at a factor of 2 the path
    // moves by 1. The shift comes before the bounding, so the limits hold for what is painted.
    const QPainterPath place = Bounded(
        shifted ? path.translated(FDeviceToTarget.m11() / 2, FDeviceToTarget.m22() / 2) : path);

    FPainter.setCompositionMode(mode);
    FPainter.setPen(Qt::NoPen);
    QBrush brush = parts & Interior ? TargetBrush(FContext.Brush) : Qt::NoBrush;
    // Hatches have their own painting, over the background colour if that is opaque. The brush is
    // cleared afterwards, or drawPath would fill the shape once more on top of them.
    if (IsHatched(brush)) {
        if (FContext.Opaque)
            FPainter.fillPath(place, FContext.BkColor);
        FillHatched(FPainter, place, brush, Scale(FDeviceToTarget));
        brush = Qt::NoBrush;
    }
    // An opaque background shows in the gaps of such a pen, so a solid line of the same width goes
    // below the dashes.
    if (pen.style() == Qt::CustomDashLine && FContext.Opaque &&
        FContext.Pen.DashUnit == TEmfPen::Pixels)
        FPainter.strokePath(place, QPen(FContext.BkColor, pen.widthF()));
    FPainter.setPen(pen);
    FPainter.setBrush(brush);
    FPainter.drawPath(place);
    FPainter.setCompositionMode(QPainter::CompositionMode_SourceOver);
    FPainter.setRenderHint(QPainter::Antialiasing, isSmooth);
}

// Gives the recorded pen in target units. A recorded width of 0 ends up as a line of exactly one
// pixel.
QPen TEmfPlayer::TargetPen() const {
    const TEmfPen& pen = FContext.Pen;
    if (pen.Style == Qt::NoPen)
        return Qt::NoPen;
    // A line is at least one pixel wide, here as on the recorded device.
    const double pixel = std::max(1 / Scale(FPainter.combinedTransform()), Scale(FDeviceToTarget));
    // The pixel is the larger of the painter's own and the recorded device's, both in target
    // units: a painter scale of 2 and a device factor of 3 give max(0.5, 3) = 3.
    const double width = std::max(std::min(pen.Width * Scale(ToTarget()), MaxPenWidth), pixel);
    QPen result(pen.Brush, width, pen.Style, pen.Cap, pen.Join);
    result.setMiterLimit(FContext.MiterLimit);
    if (pen.Style == Qt::CustomDashLine) {
        const double unit = pen.DashUnit == TEmfPen::Widths         ? width
                            : pen.DashUnit == TEmfPen::LogicalUnits ? Scale(ToTarget())
                                                                    : pixel;
        QList<qreal> pattern;
        // Qt counts dashes in pen widths, hence the division. Dashes and gaps are first made at
        // least one pixel long: at a width of 4, with unit and pixel 1, a dash of 8 becomes 2.
        for (const double dash : pen.Dashes)
            pattern << std::max(dash * unit, pixel) / width;
        result.setDashPattern(pattern);
        // Other caps would lengthen the dashes into the gaps, and close gaps that are as short as
        // the line is wide.
        if (pen.DashUnit == TEmfPen::Pixels)
            result.setCapStyle(Qt::FlatCap);
    }
    return result;
}

QBrush TEmfPlayer::TargetBrush(const QBrush& brush) const {
    if (brush.style() != Qt::TexturePattern)
        return brush;
    QBrush result = brush;
    // A monochrome pattern takes the colours of text and background at the time of drawing.
    if (QImage pattern = brush.textureImage(); pattern.depth() == 1) {
        // Both entries are judged by their grey value, so the pattern may have its dark colour at
        // either index.
        for (const int index : {0, 1}) {
            const bool isDark = qGray(pattern.color(index)) < 128;
            pattern.setColor(index, (isDark ? FContext.TextColor : FContext.BkColor).rgb());
        }
        result = QBrush(pattern.convertToFormat(QImage::Format_RGB32));
    }
    const QPointF origin = FContext.BrushOrigin;
    // The origin is in device units, so the move comes before the mapping to the target: with a
    // plain factor of 2, an origin of (3, 0) puts the pattern at 6.
    result.setTransform(QTransform::fromTranslate(origin.x(), origin.y()) * FDeviceToTarget);
    return result;
}

// The shared path starts at the current position, so the cases that go on from there just add to
// it and let DrawOn store the new position. Polyline and PolyBezier build a path of their own and
// leave the position alone.
bool TEmfPlayer::PlayLines(const TEmfRecord& record) {
    const quint32 type = record.Type();
    // Points of 16 bits are told by the type alone, which relies on those types having consecutive
    // numbers.
    const bool small = type >= Emf::PolyBezier16 && type <= Emf::PolyPolygon16;
    QPainterPath path(FContext.Position);
    switch (type) {
    case Emf::MoveTo:
        FContext.Position = record.Point(8);
        // Without this, the next line in a collected path would be joined to the figure before the
        // move.
        FNewFigure = true;
        return true;
    case Emf::LineTo:
        path.lineTo(record.Point(8));
        DrawOn(path);
        return true;
    case Emf::PolylineTo:
    case Emf::PolylineTo16:
        // The number of points is at 24 and the points start at 28; the bounds from 8 to 24 are
        // not needed.
        for (const QPointF& point : record.Points(28, record.UInt(24), small))
            path.lineTo(point);
        DrawOn(path);
        return true;
    case Emf::PolyBezierTo:
    case Emf::PolyBezierTo16:
        AddBeziers(path, record.Points(28, record.UInt(24), small), 0);
        DrawOn(path);
        return true;
    case Emf::ArcTo:
        DrawOn(ArcPath(record, true));
        return true;
    case Emf::AngleArc: {
        const double radius = record.UInt(16);
        const QRectF box(record.Point(8) - QPointF(radius, radius), QSizeF(2 * radius, 2 * radius));
        // The start is reduced to -180 to 180 degrees, so 450 becomes 90, and the sweep is held to
        // one full turn. arcTo also adds the line from the current position to the start of the
        // arc.
        path.arcTo(box, std::remainder(record.Float(20), 360),
                   std::clamp(record.Float(24), -360.f, 360.f));
        DrawOn(path);
        return true;
    }
    case Emf::Polyline:
    case Emf::Polyline16: {
        QPainterPath line;
        line.addPolygon(record.Points(28, record.UInt(24), small));
        Draw(line, Outline);
        return true;
    }
    case Emf::PolyBezier:
    case Emf::PolyBezier16: {
        const QPolygonF points = record.Points(28, record.UInt(24), small);
        // Without points, value gives the origin instead of reading past the end, and AddBeziers
        // then adds nothing.
        QPainterPath line(points.value(0));
        AddBeziers(line, points, 1);
        Draw(line, Outline);
        return true;
    }
    }
    return false;
}

/// The ellipse's part between the directions of two points.
QPainterPath TEmfPlayer::ArcPath(const TEmfRecord& record, bool joined) const {
    const QRectF box = record.Rect(8).normalized();
    // Gives the angle as arcTo wants it: counter-clockwise from the right, measured on a circle
    // that is then stretched to the box. Multiplying by the other side undoes the stretch without
    // dividing: in a box of 200 by 100, the direction (100, -50) gives 45 degrees. The minus is
    // there because y grows downwards.
    const auto angle = [&](const QPointF& point) {
        const QPointF direction = point - box.center();
        return qRadiansToDegrees(
            std::atan2(-direction.y() * box.width(), direction.x() * box.height()));
    };
    const double start = angle(record.Point(24));
    double sweep = angle(record.Point(32)) - start;
    // The direction holds on the screen, whatever the axes do.
    const bool clockwise = FContext.ClockwiseArcs != (ToTarget().determinant() < 0);
    // A sweep of the wrong sign goes the other way round: clockwise from 30 to 90 degrees, 60
    // becomes -300. Two equal angles give the whole ellipse, as 0 is turned into a full turn in
    // both directions.
    if (clockwise ? sweep >= 0 : sweep <= 0)
        sweep += clockwise ? -360 : 360;

    QPainterPath path;
    if (joined)
        path.moveTo(FContext.Position);
    else
        path.arcMoveTo(box, start);
    path.arcTo(box, start, sweep);
    return path;
}

// Cases that break are drawn at the end with outline and interior; those that need something else
// draw by themselves and return.
bool TEmfPlayer::PlayFigure(const TEmfRecord& record) {
    const quint32 type = record.Type();
    const bool small = type >= Emf::PolyBezier16 && type <= Emf::PolyPolygon16;
    QPainterPath path;
    path.setFillRule(FContext.FillRule);
    // The right and bottom edge of a box lie outside, by one pixel of the device.
    const auto box = [&] {
        // One device pixel in logical units: at 2 pixels to the unit it is 0.5, and a box from 0
        // to 10 ends at 9.5. With rotation or shear, m11 and m22 are not the scales, so the box
        // stays whole.
        const QSizeF pixel(1 / ToDevice().m11(), 1 / ToDevice().m22());
        const QRectF rect = record.Rect(8);
        const bool plain = ToDevice().type() <= QTransform::TxScale;
        return (plain ? rect.adjusted(0, 0, -std::abs(pixel.width()), -std::abs(pixel.height()))
                      : rect)
            .normalized();
    };
    switch (type) {
    case Emf::Rectangle:
        path.addRect(box());
        break;
    case Emf::Ellipse:
        path.addEllipse(box());
        break;
    case Emf::RoundRect:
        // The record holds the full width and height of the corner's ellipse, but Qt takes radii:
        // 20 becomes 10.
        path.addRoundedRect(box(), std::abs(record.Int(24)) / 2.0, std::abs(record.Int(28)) / 2.0);
        break;
    case Emf::Arc:
        Draw(ArcPath(record, false), Outline);
        return true;
    case Emf::Chord:
        path = ArcPath(record, false);
        path.closeSubpath();
        break;
    case Emf::Pie:
        path = ArcPath(record, false);
        // Uses the recorded box, whose centre is also the one that ArcPath measures its angles
        // from. Closing then draws the other side, back to the start of the arc.
        path.lineTo(record.Rect(8).center());
        path.closeSubpath();
        break;
    case Emf::Polygon:
    case Emf::Polygon16:
        path.addPolygon(record.Points(28, record.UInt(24), small));
        path.closeSubpath();
        break;
    case Emf::PolyPolyline:
    case Emf::PolyPolyline16:
    case Emf::PolyPolygon:
    case Emf::PolyPolygon16: {
        const bool closed = type == Emf::PolyPolygon || type == Emf::PolyPolygon16;
        const quint32 count = record.UInt(24);
        // The points follow the table of counts, which has 4 bytes for each part from 32 on: with
        // two parts they start at 40. The offset then moves on by the points read.
        qsizetype offset = 32 + 4 * qsizetype(count);
        for (quint32 i = 0; i < count; ++i) {
            const QPolygonF points =
                record.Points(offset, record.UInt(32 + 4 * qsizetype(i)), small);
            offset += points.size() * (small ? 4 : 8);
            path.addPolygon(points);
            if (closed)
                path.closeSubpath();
        }
        // All parts are drawn as one path, so the fill rule acts across them and one polygon can
        // be a hole in another.
        Draw(path, closed ? Both : Outline);
        return true;
    }
    case Emf::SetPixel: {
        // The place is mapped like other points, but the size is one device pixel, whatever the
        // logical scale is.
        const QPointF point = ToTarget().map(record.Point(8));
        FPainter.fillRect(QRectF(point, QSizeF(FDeviceToTarget.m11(), FDeviceToTarget.m22())),
                          record.Color(16));
        return true;
    }
    default:
        return false;
    }
    Draw(path, Both);
    return true;
}
