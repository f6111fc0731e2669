#pragma once

#include "foundation/drawing/canvas.h"

#include <functional>

namespace sample {

/// Draws on a surface.
using TDrawing = std::function<void(TVCLCanvasEml& canvas)>;

QByteArray AsMetafile(const QSize& size, const TDrawing& draw);
QByteArray AsPng(const QSize& size, const TDrawing& draw);

} // namespace sample
