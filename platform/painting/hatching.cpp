/*
 * Draws hatched fills as separate lines. FillHatched clips the painter to the path and strokes
 * what HatchLines returns for its bounding box; HatchLines turns the brush style into one or two
 * calls of AddLines, which differ only in direction. Lines are counted from the coordinate origin,
 * not from the shape, so neighbouring areas continue the same pattern.
 */
#include "platform/painting/hatching.h"

#include <QPainter>
#include <QPainterPath>

#include <cmath>

namespace {

constexpr double MaxLines = 10'000;

/// The lines at which x·dx + y·dy is a multiple of the distance.
void AddLines(QList<QLineF>& lines, const QRectF& rect, double dx, double dy, double distance) {
    const QPointF direction(dx, dy);
    const double middle = QPointF::dotProduct(rect.center(), direction);
    // Half the range of x·dx + y·dy over the rectangle: for 100 × 50 at the origin and direction
    // (1, 1), middle and reach are both 75, so at distance 8 n runs from 0 to 18.
    const double reach = (std::abs(dx) * rect.width() + std::abs(dy) * rect.height()) / 2;
    const QPointF half = QPointF(-dy, dx) * std::hypot(rect.width(), rect.height());
    // The negated comparison turns away NaN as well as zero; the limit keeps a tiny distance from
    // filling the memory.
    if (!(distance > 0) || reach / distance > MaxLines)
        return;
    for (double n = std::ceil((middle - reach) / distance); n * distance <= middle + reach; ++n) {
        const QPointF foot =
            rect.center() + direction * (n * distance - middle) / (dx * dx + dy * dy);
        lines << QLineF(foot - half, foot + half);
    }
}

} // namespace

bool IsHatched(const QBrush& brush) {
    return brush.style() >= Qt::HorPattern && brush.style() <= Qt::DiagCrossPattern;
}

QList<QLineF> HatchLines(const QBrush& brush, const QRectF& rect, double distance) {
    const Qt::BrushStyle style = brush.style();
    QList<QLineF> lines;
    if (style == Qt::HorPattern || style == Qt::CrossPattern)
        AddLines(lines, rect, 0, 1, distance);
    if (style == Qt::VerPattern || style == Qt::CrossPattern)
        AddLines(lines, rect, 1, 0, distance);
    if (style == Qt::BDiagPattern || style == Qt::DiagCrossPattern)
        AddLines(lines, rect, 1, 1, distance);
    if (style == Qt::FDiagPattern || style == Qt::DiagCrossPattern)
        AddLines(lines, rect, 1, -1, distance);
    return lines;
}

void FillHatched(QPainter& painter, const QPainterPath& path, const QBrush& brush, double unit) {
    painter.save();
    // Set before the translation, which would otherwise shift the edge of the area too.
    painter.setClipPath(path, Qt::IntersectClip);
    painter.setPen(QPen(brush.color(), unit));
    painter.translate(unit / 2, unit / 2); // through the middle of the pixels
    painter.drawLines(HatchLines(brush, path.boundingRect(), 8 * unit));
    painter.restore();
}
