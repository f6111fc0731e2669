#pragma once

#include <QLineF>
#include <QList>

class QBrush;
class QPainter;
class QPainterPath;
class QRectF;

// Hatched brushes as lines, since Qt draws them in pixels of the device: fine on a screen, a grey
// area on paper.

bool IsHatched(const QBrush& brush);

/// The lines that cover the rectangle, so many units apart.
QList<QLineF> HatchLines(const QBrush& brush, const QRectF& rect, double distance);

/// Fills the path; the distance of the lines is 8 units.
void FillHatched(QPainter& painter, const QPainterPath& path, const QBrush& brush, double unit);
