#pragma once

#include "foundation/drawing/canvas.h"
#include "samples/plant/windows/window.h"

namespace sample {

/// A cut piece lying on the saw, with its angles and its length.
void DrawPiece(TVCLCanvasEml& canvas, const QRectF& box, const TWindowDesign& window,
               const TPiece& piece, const QColor& colour);

/// A cut through frame, sash and glass unit, from inside (left) to outside.
void DrawSection(TVCLCanvasEml& canvas, const QRectF& box, const TProfileSeries& series,
                 const TGlassKind& glass, const QColor& colour);

} // namespace sample
