#pragma once

#include "engine/model/fwd.h"
#include "foundation/geometry/points.h"

#include <QPoint>

// A window's drawing, at one pixel to the millimetre, starts with its sections and its additional
// profiles. These tell where its frame is in it, as it was drawn last.

double TotalLeftPaintWidth(const TFereastraUsa& window);
double TotalTopPaintHeight(const TFereastraUsa& window);

/// A point of the drawing in the window's own coordinates, in whole millimetres.
TPointD PointInWindow(const TFereastraUsa& window, const QPoint& onDrawing);
