/*
 * Runs a drawing callback on a new surface and returns the finished file, as a metafile or as PNG.
 */
#include "samples/content/drawings/surface.h"

#include "platform/metafile/metafile_device.h"

#include <QBuffer>
#include <QPainter>

namespace sample {

namespace {

// The painter ends when this function returns, so the drawing is complete before the callers read
// the device.
void Paint(QPaintDevice& device, const TDrawing& draw) {
    QPainter painter(&device);
    painter.setRenderHint(QPainter::Antialiasing);
    TVCLCanvasEml canvas(painter);
    draw(canvas);
}

} // namespace

QByteArray AsMetafile(const QSize& size, const TDrawing& draw) {
    TMetafileDevice device(size);
    Paint(device, draw);
    return device.File();
}

QByteArray AsPng(const QSize& size, const TDrawing& draw) {
    QImage image(size, QImage::Format_RGB32);
    // A new QImage has undefined pixels.
    image.fill(Qt::white);
    Paint(image, draw);
    QBuffer file;
    image.save(&file, "PNG");
    return file.data();
}

} // namespace sample
