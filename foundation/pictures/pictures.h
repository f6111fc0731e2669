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

// Pictures are PNG, JPEG, BMP, a zipped BMP, EMF or DXF. What is none of these loads nothing; a
// damaged picture raises EFormatError. Metafiles and DXF drawings are drawn on white; a DXF drawing
// needs the size to be drawn at.

TPicture LoadBitmapFromStream(const QByteArray& stream, const QSize& size = {});
/// A blob field holds the picture itself. A text field names a file below "Images\" of the cache;
/// the default name stands in for an empty text.
TPicture LoadBitmapFromField(const TField& field, const QSize& size = {},
                             const QString& defaultFileName = {}, TFolderCache* cache = nullptr);

// Null when nothing was loaded.
QImage CreeazaBitmapDinStream(const QByteArray& stream, const QSize& size = {});
QImage CreeazaBitmapDinCamp(const TField& field, const QSize& size = {});
QImage CreeazaBitmapDinFisier(const QString& fileName, const QSize& size = {});

/// Draws a metafile, PNG or JPEG into the rectangle, less the margin on each side and the offset
/// at the top.
void DeseneazaImagineDinStream(const QByteArray& stream, QPainter& painter, const QRect& rectangle,
                               bool keepAspect, int topOffset = 0, int margin = 0);

QImage RotesteBitmap90(const QImage& source); ///< clockwise
/// Turns by any angle (degrees, clockwise) in a square that is large enough for each of them.
QImage RotesteBitmapInPatrat(const QImage& source, double angle);
