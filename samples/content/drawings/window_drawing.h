#pragma once

#include "foundation/drawing/canvas.h"
#include "samples/plant/windows/window.h"

namespace sample {

/// How a window is drawn, seen from inside.
struct TWindowDrawing {
    const TWindowDesign& Window;
    QColor Colour;                  ///< of the profiles
    const TPiece* Marked = nullptr; ///< a piece that stands out
    bool HasDimensions = true;
    bool HasHardware = false; ///< shows where it sits, in place of how the sashes open
};

/// Fills the box as far as the window's proportions allow.
void DrawWindow(TVCLCanvasEml& canvas, const QRectF& box, const TWindowDrawing& drawing);

} // namespace sample
