#pragma once

#include "foundation/drawing/dxf_entities.h"

class QPainterPath;
class QTransform;

TPointD PointAt(const TDXFArc& arc, double angle);

/// Moved, turned, mirrored or scaled. A mirrored text stays readable; an arc that is stretched
/// becomes a polyline.
TDXFShape Transformed(const TDXFShape& shape, const QTransform& transform);

/// In pixels, whose Y grows downwards: the lines, or the outlines of a text's letters.
QPainterPath PathOf(const TDXFShape& shape);

/// The first figure of a path of pixels, its curves as short lines.
TDXFPolyline OutlineOf(const QPainterPath& path);
