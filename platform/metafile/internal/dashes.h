#pragma once

#include <QPainterPath>

/// The drawn pieces of a path's outline. The pattern gives the lengths of pieces and gaps in turn.
QList<QPolygonF> Dashes(const QPainterPath& path, const QList<qreal>& pattern);
