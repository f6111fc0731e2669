#pragma once

#include "foundation/geometry/points.h"

#include <vector>

/// In square metres, of corners in millimetres.
double AriePoligon(const std::vector<TPointD>& corners);

/// Inside or on an edge. Fewer than two corners hold nothing.
bool PunctInPoligon(const TPointD& point, const std::vector<TPointD>& corners);
