#pragma once

#include "engine/operations/create/opening_division.h"

#include <QSize>

class TVCLCanvasEml;

// What a dialog shows of a division that is under way.

/// Where a window's drawing, with its sections and additional profiles, lies on a canvas.
struct TPreviewPlace {
    TPointD Origin;
    double Scara = 1; ///< pixels to the millimetre
};

/// Over the drawn window: a line along the distance that is being edited, and at each end of the
/// current mullion how far it is from the ends of the side that it stands on.
void DeseneazaCote(const TImpartNereg& division, TVCLCanvasEml& canvas, const TPreviewPlace& place);

/// Has the window drawn as large as it fits, in the middle, and adds that line.
void DeseneazaFerUsa(const TImpartNereg& division, TVCLCanvasEml& canvas, const QSize& size,
                     const std::function<void(const TPreviewPlace&)>& drawWindow);
