#pragma once

#include "foundation/drawing/dxf_entities.h"

/// A curve by its control points and knots, or else by points that it runs through.
struct TSpline {
    int Degree = 3;
    bool Closed = false;
    std::vector<double> Knots;
    std::vector<TPointD> ControlPoints;
    std::vector<double> Weights; ///< of the control points; none: all alike
    std::vector<TPointD> FitPoints;
};

/// Short lines along the curve. One whose knots don't fit is drawn through its points.
TDXFPolyline PolylineOf(const TSpline& spline);
