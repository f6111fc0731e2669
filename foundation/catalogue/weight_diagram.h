#pragma once

#include "platform/data/dataset.h"

/// Whether a sash's width and height lie in the area that a hardware diagram allows, edges
/// included. The current row holds the area's corners: X0, Y0, X1, Y1 … up to the first that is
/// missing.
bool PunctInPoligonDinCampuri(const TDataSet& diagram, double x, double y);
