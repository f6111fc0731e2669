#pragma once

#include <QImage>

#include <functional>

class TVCLCanvasEml;

// Pictures that are made by drawing on a canvas. Whatever their resolution, that canvas sizes its
// fonts for 96 DPI.

using TPainting = std::function<void(TVCLCanvasEml&)>;

enum class TPixels { Smooth, Sharp, BlackAndWhite };

/// On white. Raises Exception for a size that no picture can have.
QImage PaintImage(const QSize& size, TPixels pixels, const TPainting& paint);
QByteArray PaintMetafile(const QSize& size, const TPainting& paint);

QByteArray ImageFile(const QImage& image, const char* format); ///< "PNG" or "JPG"
QByteArray PcxFile(const QImage& image); ///< of one bit a pixel: all that isn't black is white
