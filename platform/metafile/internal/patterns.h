#pragma once

#include <QLineF>
#include <QPainterPath>

// Many readers draw dashed pens solid, and hatched brushes too, which hides what is below. So the
// writer takes both apart.

/// The drawn pieces of the path's outline; the pattern gives the lengths of pieces and gaps in
/// turn.
QList<QPolygonF> Dashes(const QPainterPath& path, const QList<qreal>& pattern);

/// The lines of a hatched brush over the rectangle. Empty for another brush.
QList<QPolygonF> HatchLines(Qt::BrushStyle style, const QRectF& rect, double distance);
