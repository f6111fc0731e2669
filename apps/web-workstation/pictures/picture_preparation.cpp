/*
 * Recognises a stored picture by its first bytes, places it on a white canvas and encodes that as
 * a JPEG. Metafiles are scaled to the canvas, while other pictures are copied pixel by pixel and
 * the canvas is fitted around them. Both ways get their canvas from one function that limits its
 * size. Its exception, like other errors derived from Exception, ends in the log and an empty
 * result.
 */
#include "apps/web-workstation/pictures/picture_preparation.h"

#include "foundation/log/log.h"
#include "foundation/pictures/pictures.h"
#include "platform/base/errors.h"
#include "platform/metafile/metafile.h"

#include <QBuffer>
#include <QImage>
#include <QPainter>

#include <cmath>

namespace {

constexpr int Margin = 5; ///< on each side, in pixels, when the height is given
/// Margins come from a table that people edit.
constexpr int LargestSide = 20'000;
constexpr int MostPixels = 64'000'000;

/// Halves go to the even neighbour.
int Round(double value) {
    // So 2.5 gives 2 and 3.5 gives 4.
    return int(std::nearbyint(value));
}

QImage Canvas(const QSize& size) {
    // The sides are checked before they are multiplied: at most 20,000 × 20,000 = 400,000,000
    // still fits into an int.
    if (size.isEmpty() || size.width() > LargestSide || size.height() > LargestSide ||
        size.width() * size.height() > MostPixels)
        throw EFormatError(QString("A picture can't be made %1 × %2 pixels large")
                               .arg(size.width())
                               .arg(size.height()));
    QImage image(size, QImage::Format_RGB32);
    image.fill(Qt::white);
    return image;
}

// Metafiles are drawn at the size at which they are shown.

struct TPlacedDrawing {
    QSize Canvas;
    QRect Place;
};

// The drawing and its side margins together fill the width; upright margins are taken out of the
// canvas's height, not added to it. A drawing of 1300 × 650 with a border of 10 on each side gets
// margins of 130 at the sides and 100 above and below. At a width of 780 the scale is 780 / 1560 =
// 0.5, the canvas 780 × 325 and the drawing 650 × 225 at (65, 50).
TPlacedDrawing PlaceByWidth(const QSizeF& size, int width, const TOVBorder& border) {
    const double unit = size.width() / 100, uprightUnit = size.width() / 130;
    const TOVBorder margins(Round(unit * border.Left), Round(unit * border.Right),
                            Round(uprightUnit * border.Top), Round(uprightUnit * border.Bottom));
    const double scale = width / (size.width() + margins.Width());
    const QSize canvas(width, int(size.height() * scale));
    return {canvas, QRect(int(margins.Left * scale), int(margins.Top * scale),
                          canvas.width() - int(margins.Width() * scale),
                          canvas.height() - int(margins.Height() * scale))};
}

// Fits the drawing into the canvas less its margins and centres it: 100 × 100 on 410 × 210 has
// room for 400 × 200, so it becomes 200 × 200 at (105, 5).
TPlacedDrawing PlaceInside(const QSizeF& size, const QSize& canvas) {
    const QSizeF room(canvas.width() - 2 * Margin, canvas.height() - 2 * Margin);
    const QSizeF shown = size.scaled(room, Qt::KeepAspectRatio);
    return {canvas, QRect(Round(Margin + (room.width() - shown.width()) / 2),
                          Round(Margin + (room.height() - shown.height()) / 2),
                          Round(shown.width()), Round(shown.height()))};
}

QImage DrawMetafile(const QByteArray& file, const QSize& pixels, const TOVBorder& border) {
    const TMetafile metafile(file);
    // With a height the canvas is exactly as large as asked for and the border isn't used.
    const auto [size, place] = pixels.height() > 0
                                   ? PlaceInside(metafile.Size(), pixels)
                                   : PlaceByWidth(metafile.Size(), pixels.width(), border);
    QImage canvas = Canvas(size);
    QPainter painter(&canvas);
    painter.setRenderHint(QPainter::Antialiasing);
    painter.setRenderHint(QPainter::SmoothPixmapTransform);
    metafile.Play(painter, place);
    return canvas;
}

// Photographs and the like keep their pixels; the browser scales them.

QImage PlacePixels(const QImage& picture, const QSize& pixels, const TOVBorder& border) {
    const double width = picture.width(), height = picture.height();
    QSize size;
    QPoint place;
    if (pixels.height() > 0) {
        // Only the proportions of the request count here. The room grows in one direction until it
        // has them: a picture of 300 × 200 for 100 × 100 gets a room of 300 × 300, a canvas of 310
        // × 310 and its place at (5, 55).
        const double proportion = double(pixels.width()) / pixels.height();
        const bool isWider = proportion > width / height;
        const QSizeF room(isWider ? height * proportion : width,
                          isWider ? height : width / proportion);
        size = QSize(Round(room.width() + 2 * Margin), Round(room.height() + 2 * Margin));
        place = QPoint(Round(Margin + (room.width() - width) / 2),
                       Round(Margin + (room.height() - height) / 2));
    } else {
        // Side margins are percentages of the width, the others of the height. Negative ones crop:
        // -10 on the left of a picture 200 wide leaves a canvas of 180 and puts the picture at
        // -20.
        size = QSize(Round((1 + border.Width() / 100.0) * width),
                     Round((1 + border.Height() / 100.0) * height));
        // Margins that add up to -100 or less would leave no canvas; the picture's own size is
        // used, but its place stays shifted.
        if (size.isEmpty())
            size = picture.size();
        place = QPoint(Round(width * border.Left / 100), Round(height * border.Top / 100));
    }
    QImage canvas = Canvas(size);
    QPainter(&canvas).drawImage(place, picture);
    return canvas;
}

} // namespace

QByteArray PregatesteImagineJPEG(const QByteArray& picture, const QSize& pixels,
                                 const TOVBorder& border) {
    if (picture.size() < 4 || pixels.width() <= 0)
        return {};
    // The length is given because the zero bytes would otherwise end the text after its first
    // byte.
    const bool isMetafile = picture.startsWith(QByteArray("\x01\0\0\0", 4));
    if (!isMetafile && !picture.startsWith("\x89PNG") && !picture.startsWith('\xFF'))
        return picture;
    try {
        const QImage image = isMetafile
                                 ? DrawMetafile(picture, pixels, border)
                                 : PlacePixels(CreeazaBitmapDinStream(picture), pixels, border);
        QBuffer jpeg;
        image.save(&jpeg, "JPEG", 90);
        return jpeg.data();
    } catch (const Exception& error) {
        TOVLog::SalveazaInLog("A picture can't be shown: " + error.Message());
        return {};
    }
}
