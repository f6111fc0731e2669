#pragma once

#include <QByteArray>
#include <QSize>

class QImage;
class QPainter;
class QRectF;

/// An enhanced metafile (EMF): a drawing kept as the list of its drawing calls. A file that also
/// holds EMF+ records plays its EMF ones.
class TMetafile {
public:
    /// Raises EFormatError when the file isn't a metafile or is damaged.
    explicit TMetafile(const QByteArray& file);

    /// Its size in pixels of the device that it was drawn for.
    QSize Size() const { return FSize; }

    /// The same, or less when that would take much memory, as a page drawn for a printer does.
    QSize ImageSize() const;

    /// Draws it stretched over the rectangle.
    void Play(QPainter& painter, const QRectF& target) const;
    /// Draws it on white.
    QImage ToImage(const QSize& size) const;

private:
    QByteArray FFile;
    QSize FSize;
};
