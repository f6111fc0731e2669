#pragma once

#include <QImage>

class QPainter;
class TField;
class TFolderCache;

enum TOVImageType { itNone, itPNG, itDXF, itEMF, itJPEG, itBMP, itZIP_BMP };

struct TPicture {
    QImage Image;
    TOVImageType Type = itNone; ///< itNone: nothing was loaded, and the image is null
};

// Pictures are PNG, JPEG, BMP, zipped BMP, EMF or DXF files. What is none of these loads nothing; a
// damaged one raises EFormatError. Metafiles and DXF drawings are drawn on white. A DXF drawing has
// no size of its own: without one it isn't loaded.

TPicture LoadBitmapFromStream(const QByteArray& stream, const QSize& size = {});
/// A blob field holds the picture itself. A text field names a file below "Images\" of the cache,
/// and the default name stands in for an empty text; a missing file loads nothing.
TPicture LoadBitmapFromField(const TField& field, const QSize& size = {},
                             const QString& defaultFileName = {}, TFolderCache* cache = nullptr);

// Null when nothing was loaded.
QImage CreeazaBitmapDinStream(const QByteArray& stream, const QSize& size = {});
QImage CreeazaBitmapDinCamp(const TField& field, const QSize& size = {});
QImage CreeazaBitmapDinFisier(const QString& fileName, const QSize& size = {});

/// Draws a picture into the rectangle, less a margin on all sides and an offset at the top. One
/// that keeps its proportions stands in the middle.
void DeseneazaImagineDinStream(const QByteArray& stream, QPainter& painter, const QRect& rectangle,
                               bool keepAspect, int topOffset = 0, int margin = 0);

QImage RotesteBitmap90(const QImage& source); ///< clockwise
/// The picture turned clockwise by an angle in degrees, in the middle of a square that has room for
/// any turn. Repeated pictures fill the corners, so that it serves as a brush.
QImage RotesteBitmapInPatrat(const QImage& source, double angle);
