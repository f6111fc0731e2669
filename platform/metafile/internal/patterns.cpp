/*
 * Breaks dashed outlines and hatched areas into plain lines. Dashes flattens a path to polygons
 * and walks along each of them, switching between piece and gap; HatchLines picks one or two
 * directions and has each filled with parallel lines. Both work in the units of their arguments
 * and keep no state.
 */
#include "platform/metafile/internal/patterns.h"

#include <cmath>
#include <numeric>

namespace {

// Bounds time and memory when a tiny period or distance meets a huge shape.
constexpr double MaxDashes = 100'000;

/// Lines x·dx + y·dy = n·distance, all across the rectangle.
void AddLines(QList<QPolygonF>& lines, const QRectF& rect, double dx, double dy, double distance) {
    const QPointF direction(dx, dy);
    // The rectangle covers the values from middle - reach to middle + reach. One of 10 by 20 at
    // the origin, with direction (1, 1), has 15 for both, so a distance of 8 gives the lines n = 0
    // to 3.
    const double middle = QPointF::dotProduct(rect.center(), direction);
    const double reach = (std::abs(dx) * rect.width() + std::abs(dy) * rect.height()) / 2;
    const double half = std::hypot(rect.width(), rect.height());
    if (reach / distance > MaxDashes)
        return;
    for (double n = std::ceil((middle - reach) / distance); n * distance <= middle + reach; ++n) {
        const QPointF foot =
            rect.center() + direction * (n * distance - middle) / (dx * dx + dy * dy);
        // Each end lies at least a whole diagonal from the foot, so the lines stick out of the
        // rectangle and need clipping.
        lines << QPolygonF({foot + QPointF(-dy, dx) * half, foot + QPointF(dy, -dx) * half});
    }
}

} // namespace

// The pattern needs an even count, since the parity of the place tells pieces from gaps even after
// it wraps round. A line of 10 with the pattern 3, 2 gives the pieces 0 to 3 and 5 to 8.
QList<QPolygonF> Dashes(const QPainterPath& path, const QList<qreal>& pattern) {
    const QList<QPolygonF> figures = path.toSubpathPolygons();
    const double period = std::accumulate(pattern.begin(), pattern.end(), 0.0);
    // An empty pattern also ends here, before its first entry is read.
    if (period <= 0 || path.length() / period > MaxDashes)
        return figures;

    QList<QPolygonF> dashes;
    for (const QPolygonF& figure : figures) {
        // Each figure starts the pattern afresh.
        qsizetype place = 0; // in the pattern; pieces stand at the even ones
        double left = pattern[0];
        QPolygonF dash{figure.value(0)};
        const auto endDash = [&] {
            if (dash.size() > 1)
                dashes << dash;
            dash.clear();
        };
        for (qsizetype i = 1; i < figure.size(); ++i) {
            QLineF line(figure[i - 1], figure[i]);
            while (line.length() > left) {
                const QPointF next = line.pointAt(left / line.length());
                if (place % 2 == 0) {
                    dash << next;
                    endDash();
                } else {
                    // The end of a gap is the first point of the next piece.
                    dash << next;
                }
                line.setP1(next);
                place = (place + 1) % pattern.size();
                left = pattern[place];
            }
            left -= line.length();
            // Keeps the corner, so that a piece can bend round it.
            if (place % 2 == 0)
                dash << line.p2();
        }
        endDash();
    }
    return dashes;
}

// Lines are counted from the origin of the coordinates, not from the rectangle, so neighbouring
// areas hatched alike join up. For the diagonals the distance is measured along an axis.
QList<QPolygonF> HatchLines(Qt::BrushStyle style, const QRectF& rect, double distance) {
    QList<QPolygonF> lines;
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
