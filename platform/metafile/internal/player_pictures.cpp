/*
 * Paints the pictures of a metafile. PlayPicture reads each kind of record into an image, a source
 * and a destination, and settles masks, transparency and row order beforehand, so that DrawPicture
 * handles them all alike. That one maps logical units to the target and picks a composition mode
 * from the raster operation. Without a picture it can still fill the destination with the current
 * brush.
 */
#include "platform/metafile/internal/dib.h"
#include "platform/metafile/internal/emf_format.h"
#include "platform/metafile/internal/player.h"
#include "platform/metafile/internal/raster_ops.h"

namespace {

/// A raster operation joins brush, picture and what is below; its third byte has a bit for each of
/// the eight cases. Those that leave out one of the first two are among the 16 of Rop2Modes.
int OperationOfPicture(quint32 operation) {
    // The brush chooses the upper or lower four bits, so equal halves mean that it doesn't matter.
    // SourceCopy has 0xCC, both halves 12, which is CopyPen less one; -1 means that the brush
    // takes part.
    const int cases = operation >> 16 & 0xFF;
    return cases >> 4 == (cases & 15) ? cases & 15 : -1;
}

int OperationOfBrush(quint32 operation) {
    // The picture chooses between neighbouring pairs of bits, so these must be equal in each half.
    // 0xF0, the brush alone, gives 12; 0xCC gives -1, for it needs the picture.
    const int cases = operation >> 16 & 0xFF;
    return (cases >> 2 & 0x33) == (cases & 0x33) ? (cases >> 2 & 12) | (cases & 3) : -1;
}

// The number at the offset tells where the header starts, and the height is 8 bytes into it. Ask
// only once the picture has been read.
bool IsBottomUp(const TEmfRecord& record, qsizetype offset) {
    return record.Int(record.UInt(offset) + 8) > 0;
}

/// Leaves of the picture what the mask has white, the offset being that of their pixels.
void ApplyMask(QImage& picture, const QImage& mask, const QPointF& offset) {
    // Needs a format with alpha, or the zero written below would be black instead of transparent.
    picture = picture.convertToFormat(QImage::Format_ARGB32);
    for (int y = 0; y < picture.height(); ++y)
        for (int x = 0; x < picture.width(); ++x) {
            const QPointF point = QPointF(x, y) + offset;
            const bool inside = point.x() >= 0 && point.y() >= 0 && point.x() < mask.width() &&
                                point.y() < mask.height();
            // Pixels that the mask doesn't reach are removed like the dark ones.
            if (!inside || qGray(mask.pixel(int(point.x()), int(point.y()))) < 128)
                picture.setPixel(x, y, 0);
        }
}

} // namespace

bool TEmfPlayer::PlayPicture(const TEmfRecord& record) {
    const auto rect = [&](qsizetype position, qsizetype size) {
        return QRectF(record.Point(position), QSizeF(record.Int(size), record.Int(size + 4)));
    };
    switch (record.Type()) {
    case Emf::BitBlt:
    case Emf::MaskBlt: {
        QImage picture = ReadDib(record, 84);
        const QRectF destination = rect(24, 32);
        // These records don't stretch, so the source is as large as the destination.
        QRectF source(record.Point(44), destination.size());
        if (record.Type() == Emf::MaskBlt && !picture.isNull()) {
            // The difference of the two origins leads from a pixel of the picture to its place in
            // the mask: with the mask's origin at 5 and the source at 3, pixel 3 meets mask pixel
            // 5.
            if (const QImage mask = ReadDib(record, 112); !mask.isNull())
                ApplyMask(picture, mask, record.Point(100) - source.topLeft());
            DrawPicture(picture, source, destination, Emf::SourceCopy);
        } else {
            DrawPicture(picture, source, destination, record.UInt(40));
        }
        return true;
    }
    case Emf::StretchBlt:
        DrawPicture(ReadDib(record, 84), rect(44, 100), rect(24, 32), record.UInt(40));
        return true;
    case Emf::AlphaBlend: {
        const QByteArrayView blend = record.Bytes(40, 4);
        const bool hasAlpha = blend[3] & 1;
        const double opacity = FPainter.opacity();
        // Multiplies the painter's own opacity rather than replacing it; 51 of 255 leaves a fifth.
        // The cast matters where char is signed, as values above 127 would turn negative.
        FPainter.setOpacity(opacity * quint8(blend[2]) / 255);
        DrawPicture(hasAlpha ? ReadDibWithAlpha(record, 84) : ReadDib(record, 84), rect(44, 100),
                    rect(24, 32), Emf::SourceCopy);
        FPainter.setOpacity(opacity);
        return true;
    }
    case Emf::TransparentBlt: {
        QImage picture = ReadDib(record, 84).convertToFormat(QImage::Format_ARGB32);
        if (!picture.isNull()) {
            // Only pixels of exactly this colour become transparent.
            picture.setAlphaChannel(
                picture.createMaskFromColor(record.Color(40).rgb(), Qt::MaskOutColor));
        }
        DrawPicture(picture, rect(44, 100), rect(24, 32), Emf::SourceCopy);
        return true;
    }
    case Emf::StretchDIBits:
    case Emf::SetDIBitsToDevice: {
        const bool stretched = record.Type() == Emf::StretchDIBits;
        const QImage picture = ReadDib(record, 48);
        QRectF source = rect(32, 40);
        // In a picture 100 high, a source at 10 and 20 high moves to 100 - 10 - 20 = 70.
        if (!picture.isNull() && IsBottomUp(record, 48)) // then rows count from below
            source.moveTop(picture.height() - source.top() - source.height());
        const QRectF destination =
            stretched ? rect(24, 72) : QRectF(record.Point(24), source.size());
        DrawPicture(picture, source, destination, stretched ? record.UInt(68) : Emf::SourceCopy);
        return true;
    }
    }
    return false;
}

void TEmfPlayer::DrawPicture(const QImage& picture, const QRectF& source, const QRectF& destination,
                             quint32 operation) {
    const QTransform toTarget = ToTarget();
    if (picture.isNull()) {
        // With no image to draw, only an operation that ignores the picture can be carried out; an
        // ordinary copy paints nothing.
        const int rop = OperationOfBrush(operation);
        if (rop < 0)
            return;
        QPainterPath path;
        path.addRect(destination.normalized());
        FPainter.setCompositionMode(Rop2Modes[rop]);
        FPainter.fillPath(toTarget.map(path), TargetBrush(FContext.Brush));
        FPainter.setCompositionMode(QPainter::CompositionMode_SourceOver);
        return;
    }

    const int rop = OperationOfPicture(operation);
    // An operation that also needs the brush is drawn as an ordinary copy.
    const bool copies = rop < 0 || rop == Emf::CopyPen - 1;
    // Negative sizes, or axes that run backwards, turn the picture round.
    const QRectF box = destination.normalized();
    QTransform turn;
    turn.translate(box.center().x(), box.center().y());
    // Mirrors when just one of the two sizes is negative, since two reversals cancel out. Doing it
    // about the centre keeps the box in its place.
    turn.scale(destination.width() * source.width() < 0 ? -1 : 1,
               destination.height() * source.height() < 0 ? -1 : 1);
    turn.translate(-box.center().x(), -box.center().y());

    const bool smooth = FPainter.testRenderHint(QPainter::SmoothPixmapTransform);
    FPainter.save();
    // Copies are smoothed in any case, other operations only if the painter was set so already.
    FPainter.setRenderHint(QPainter::SmoothPixmapTransform, smooth || copies);
    FPainter.setCompositionMode(copies ? QPainter::CompositionMode_SourceOver : Rop2Modes[rop]);
    // Combined with the painter's transformation, not put in its place, so the caller's own still
    // applies.
    FPainter.setTransform(turn * toTarget, true);
    // Both rectangles are made positive here, because the turn already holds the mirroring.
    FPainter.drawImage(box, picture, source.normalized());
    FPainter.restore();
}
