/*
 * Runs a painting callback on a bitmap or on a metafile, and turns finished images into file
 * bytes. PaintImage and PaintMetafile both check the size first and then go through PaintOn, which
 * wraps the device in a painter and a canvas. ImageFile leaves the encoding to Qt, while PcxFile
 * builds its bytes by hand. Failures come out as Exception.
 */
#include "engine/drawing/paper/surfaces.h"

#include "foundation/drawing/canvas.h"
#include "platform/base/errors.h"
#include "platform/metafile/metafile_device.h"

#include <QBuffer>
#include <QPainter>
#include <QtEndian>

namespace {

void CheckPictureSize(const QSize& size) {
    constexpr int largest = 32'767;
    if (size.isEmpty() || size.width() > largest || size.height() > largest)
        throw Exception(
            QString("A picture can't be %1 by %2 pixels.").arg(size.width()).arg(size.height()));
}

// The painter ends with this scope, so the device is finished before a caller returns the image or
// asks for the file.
void PaintOn(QPaintDevice& device, bool smoothly, const TPainting& paint) {
    QPainter painter(&device);
    painter.setRenderHint(QPainter::Antialiasing, smoothly);
    TVCLCanvasEml canvas(painter, 96);
    paint(canvas);
}

} // namespace

QImage PaintImage(const QSize& size, TPixels pixels, const TPainting& paint) {
    CheckPictureSize(size);
    QImage image(size,
                 pixels == TPixels::BlackAndWhite ? QImage::Format_Mono : QImage::Format_RGB32);
    if (image.isNull())
        throw Exception("There is no memory for the picture.");
    // Index 0 is white and index 1 black, which is why the fill below takes 0 for this format and
    // a colour for the other.
    if (pixels == TPixels::BlackAndWhite)
        image.setColorTable({qRgb(255, 255, 255), qRgb(0, 0, 0)});
    image.fill(pixels == TPixels::BlackAndWhite ? 0 : qRgb(255, 255, 255));
    PaintOn(image, pixels == TPixels::Smooth, paint);
    return image;
}

QByteArray PaintMetafile(const QSize& size, const TPainting& paint) {
    CheckPictureSize(size);
    TMetafileDevice device(size);
    PaintOn(device, false, paint);
    return device.File();
}

QByteArray ImageFile(const QImage& image, const char* format) {
    QBuffer file;
    if (!file.open(QIODevice::WriteOnly) || !image.save(&file, format))
        throw Exception(QString("The picture can't be written as %1.").arg(format));
    return file.data();
}

QByteArray PcxFile(const QImage& image) {
    const int bytesPerLine = image.width() / 8 + 1;
    QByteArray file("\x0A\x05\x01\x01"); // the maker, the version, in runs, one bit a pixel
    // Four bytes are there already, so this completes the header's 128.
    file.append(124, '\0');
    const auto put = [&](int offset, int word) { qToLittleEndian(quint16(word), &file[offset]); };
    put(8, image.width() - 1);
    put(10, image.height() - 1);
    put(12, 72);  // dots an inch
    file[65] = 1; // planes
    put(66, bytesPerLine);
    put(68, 1); // the palette's kind

    for (int y = 0; y < image.height(); ++y) {
        for (int first = 0; first < 8 * bytesPerLine; first += 8) {
            // Starts all white and clears a bit for each black pixel: the third of a group clears
            // 0x20. Bits past the right edge stay white.
            int bits = 0xFF;
            for (int x = first; x < std::min(first + 8, image.width()); ++x)
                if (image.pixel(x, y) == qRgb(0, 0, 0))
                    bits &= ~(0x80 >> (x - first));
            // In PCX a byte with its two top bits set is a run's length, so a bare 0xFF would be
            // misread.
            file.append(char(0xC1)).append(char(bits)); // each byte is a run of one
        }
    }
    return file;
}
