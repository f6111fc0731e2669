#pragma once

#include "platform/metafile/internal/record.h"

#include <QImage>

/// The picture (a device-independent bitmap) whose header and pixels a record holds, told by the
/// four numbers at the offset: where each starts and how long it is. Null when there is none,
/// or when it can't be read: the rest of the drawing is still worth seeing.
QImage ReadDib(const TEmfRecord& record, qsizetype offset);
/// A pattern of one bit a pixel: black for 0 and white for 1, whatever its palette says.
QImage ReadMonochromeDib(const TEmfRecord& record, qsizetype offset);
/// A picture with the alpha of its 32-bit pixels, which are premultiplied.
QImage ReadDibWithAlpha(const TEmfRecord& record, qsizetype offset);

struct TDib {
    QByteArray Info;
    QByteArray Bits;
};

bool IsSeeThrough(const QImage& image);
/// 24 bits a pixel, or 32 with premultiplied alpha.
TDib WriteDib(const QImage& image, bool withAlpha = false);
