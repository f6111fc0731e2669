/*
 * Turns stored picture data into images and recognises the kind by the content, not by a file
 * name. Streams, fields and files all end in LoadBitmapFromStream, which strips a dataset's head,
 * picks the decoder and reports the kind it found. Drawing into a painter takes the same way
 * except for EMF, which is played straight into the painter instead of becoming an image first.
 * The rotations work on finished images.
 */
#include "foundation/pictures/pictures.h"

#include "foundation/cache/folder_cache.h"
#include "foundation/drawing/canvas.h"
#include "foundation/drawing/dxf.h"
#include "foundation/files/zip.h"
#include "foundation/log/log.h"
#include "platform/base/errors.h"
#include "platform/base/files.h"
#include "platform/data/field.h"
#include "platform/metafile/metafile.h"

#include <QBuffer>
#include <QImageReader>
#include <QPainter>
#include <QtEndian>

#include <cmath>

namespace {

/// Datasets may keep a head of eight bytes before the picture: a mark and its length.
QByteArray WithoutHead(const QByteArray& stream) {
    constexpr int HeadSize = 8;
    // The mark alone isn't enough: the length must also equal what follows the head, so a stream
    // of 108 bytes has to say 100. Otherwise the stream is kept whole.
    const bool hasHead =
        stream.startsWith(QByteArray("\x01\0\0\x01", 4)) && stream.size() > HeadSize &&
        qFromLittleEndian<quint32>(stream.constData() + 4) == stream.size() - HeadSize;
    return hasHead ? stream.mid(HeadSize) : stream;
}

// Looks at the signature only. A damaged file still gets its type here, and it is the decoder that
// raises later. A zip is taken to hold a BMP without looking inside.
TOVImageType TypeOf(const QByteArray& file) {
    if (file.startsWith("\x89PNG"))
        return itPNG;
    if (file.startsWith("\xFF\xD8"))
        return itJPEG;
    if (file.startsWith("BM"))
        return itBMP;
    if (file.startsWith("PK\x03\x04"))
        return itZIP_BMP;
    // An EMF header has its signature at offset 40, behind the record type, size, bounds and
    // frame. For a shorter file mid() gives less than four bytes, and the comparison fails.
    if (file.mid(40, 4) == " EMF")
        return itEMF;
    // A section or a comment comes first.
    const QByteArray firstLine = file.left(file.indexOf('\n')).trimmed();
    const bool isDXF = firstLine == "0" || firstLine == "999" || firstLine.endsWith("Binary DXF");
    return isDXF ? itDXF : itNone;
}

QImage ReadImage(QByteArray file, const char* format) {
    QBuffer buffer(&file);
    QImageReader reader(&buffer, format);
    const QImage image = reader.read();
    // The reader reports failure by a null image. Raising here keeps a damaged picture apart from
    // one that isn't there, for which callers get a null image.
    if (image.isNull())
        throw EFormatError("Damaged picture: " + reader.errorString());
    return image;
}

QImage DrawDXF(const QByteArray& file, const QSize& size) {
    TOVDXF document;
    document.AddFromStream(file);
    QImage image(size, QImage::Format_RGB32);
    image.fill(Qt::white);
    const TRectDXF limits = document.GetLimits();
    // Lines on the right and the bottom edge need a pixel of their own.
    const double zoomX = (size.width() - 1) / limits.Width();
    const double zoomY = (size.height() - 1) / limits.Height();
    // The smaller zoom lets the whole drawing fit: 50 × 50 units in 200 × 101 pixels allow 3.98
    // and 2, so 2 is taken.
    const double zoom = std::min(zoomX, zoomY);
    // A drawing that is flat in one direction divides by zero there, and the other zoom wins. With
    // no extent in either, no finite zoom is left and the sheet stays white.
    if (!std::isfinite(zoom))
        return image;
    QPainter painter(&image);
    painter.setRenderHint(QPainter::Antialiasing);
    TVCLCanvasEml surface(painter);
    // Half of what the drawing leaves free goes to each side. In the example above, 199 - 100
    // leaves 99, so x is 49, and y is 0.
    const int x = int((size.width() - 1 - zoom * limits.Width()) / 2);
    const int y = int((size.height() - 1 - zoom * limits.Height()) / 2);
    document.Draw(surface, 25.4, x, y, limits.Left, limits.Top, zoom);
    return image;
}

} // namespace

TPicture LoadBitmapFromStream(const QByteArray& stream, const QSize& size) {
    const QByteArray file = WithoutHead(stream);
    const TOVImageType type = TypeOf(file);
    switch (type) {
    case itPNG:
        return {ReadImage(file, "png"), type};
    case itJPEG:
        return {ReadImage(file, "jpeg"), type};
    case itBMP:
        return {ReadImage(file, "bmp"), type};
    case itZIP_BMP:
        return {ReadImage(DezarhiveazaStreamZip(file), "bmp"), type};
    case itEMF: {
        // The requested size has no effect here: a metafile brings its own.
        const TMetafile metafile(file);
        return {metafile.ToImage(metafile.ImageSize()), type};
    }
    case itDXF:
        // Without a size the result is the empty picture, and its type is itNone although the
        // content was recognised.
        if (!size.isEmpty())
            return {DrawDXF(file, size), type};
        break;
    case itNone:
        break;
    }
    return {};
}

TPicture LoadBitmapFromField(const TField& field, const QSize& size, const QString& defaultFileName,
                             TFolderCache* cache) {
    TOVLog::SalveazaInLog("Start LoadBitmapFromField()");
    const TFieldKind kind = field.Kind();
    // A kind that counts as both text and blob holds the picture itself, except WideMemo, which
    // names a file.
    const bool namesFile = kind == TFieldKind::WideMemo || (IsTextKind(kind) && !IsBlobKind(kind));
    if (!namesFile)
        return IsBlobKind(kind) ? LoadBitmapFromStream(field.AsBytes(), size) : TPicture();

    const QString name = field.AsString().isEmpty() ? defaultFileName : field.AsString();
    const QString path = "Images\\" + name;
    // An empty name has to stop here, as the path would then be the folder itself.
    if (!cache || name.isEmpty() || !cache->FileExists(path))
        return {};
    return LoadBitmapFromStream(cache->OpenFile(path), size);
}

QImage CreeazaBitmapDinStream(const QByteArray& stream, const QSize& size) {
    return LoadBitmapFromStream(stream, size).Image;
}

// Takes the field's bytes as the picture whatever its kind. Unlike LoadBitmapFromField it doesn't
// look up a file that the field names.
QImage CreeazaBitmapDinCamp(const TField& field, const QSize& size) {
    return CreeazaBitmapDinStream(field.AsBytes(), size);
}

QImage CreeazaBitmapDinFisier(const QString& fileName, const QSize& size) {
    return CreeazaBitmapDinStream(ReadWholeFile(fileName), size);
}

void DeseneazaImagineDinStream(const QByteArray& stream, QPainter& painter, const QRect& rectangle,
                               bool keepAspect, int topOffset, int margin) {
    // The offset comes on top of the margin: 100 × 100 with margin 10 and offset 20 leaves the
    // room from (10, 30) to (90, 90).
    const QRectF room = QRectF(rectangle).adjusted(margin, margin + topOffset, -margin, -margin);
    if (room.isEmpty())
        return;
    const auto place = [&](const QSizeF& size) {
        QRectF box(QPointF(), size.scaled(room.size(), keepAspect ? Qt::KeepAspectRatio
                                                                  : Qt::IgnoreAspectRatio));
        box.moveCenter(room.center());
        return box;
    };
    const QByteArray file = WithoutHead(stream);
    if (TypeOf(file) == itEMF) {
        const TMetafile metafile(file);
        metafile.Play(painter, place(metafile.Size()));
        return;
    }
    // The size matters to a DXF drawing alone, which is thus rendered to fill the room; other
    // pictures keep their own pixels and are scaled below.
    QImage image = CreeazaBitmapDinStream(file, room.size().toSize());
    if (image.isNull())
        return;
    const QRectF box = place(image.size());
    // A painter that makes a picture much smaller leaves out thin lines.
    const QSize pixels = painter.deviceTransform().mapRect(box).size().toSize();
    // The box is measured in device pixels, so a zoomed painter or a printer keeps the detail it
    // can show. A box that rounds to no pixels is left out, since scaling to it would give a null
    // image.
    if (pixels.width() < image.width() && !pixels.isEmpty())
        image = image.scaled(pixels, Qt::IgnoreAspectRatio, Qt::SmoothTransformation);
    const bool smooth = painter.testRenderHint(QPainter::SmoothPixmapTransform);
    painter.setRenderHint(QPainter::SmoothPixmapTransform);
    painter.drawImage(box, image);
    painter.setRenderHint(QPainter::SmoothPixmapTransform, smooth);
}

QImage RotesteBitmap90(const QImage& source) {
    return source.transformed(QTransform().rotate(90));
}

QImage RotesteBitmapInPatrat(const QImage& source, double angle) {
    if (source.isNull())
        return {};
    // The diagonal is the longest extent at any angle: 40 × 20 gives 44.7, so 45.
    const int side = int(std::ceil(std::hypot(source.width(), source.height())));
    const bool seeThrough = source.hasAlphaChannel();
    QImage square(side, side,
                  seeThrough ? QImage::Format_ARGB32_Premultiplied : QImage::Format_RGB32);
    square.fill(Qt::transparent);
    QPainter painter(&square);
    painter.setRenderHint(QPainter::SmoothPixmapTransform);
    // The steps apply to the picture in reverse order: its centre moves to the origin, is turned
    // there, and then moves to the centre of the square.
    painter.translate(side / 2.0, side / 2.0);
    painter.rotate(angle);
    painter.translate(-source.width() / 2.0, -source.height() / 2.0);
    // The brush repeats from the origin, so one copy lies exactly where the picture belongs. The
    // rectangle reaches from -side to 2 * side, enough to cover the square's corners at any angle.
    painter.fillRect(QRectF(-side, -side, 3.0 * side, 3.0 * side), QBrush(source));
    return square;
}
