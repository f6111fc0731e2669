#include "platform/metafile/internal/dib.h"

#include <QDataStream>
#include <QIODevice>
#include <QtEndian>

namespace {

constexpr int InfoSize = 40;

struct TParts {
    QByteArrayView Info;
    QByteArrayView Bits;
};

TParts Parts(const TEmfRecord& record, qsizetype offset) {
    return {record.Bytes(record.UInt(offset), record.UInt(offset + 4)),
            record.Bytes(record.UInt(offset + 8), record.UInt(offset + 12))};
}

/// A picture that is a JPEG or PNG file says so as its compression.
bool HoldsFile(QByteArrayView info) {
    constexpr quint32 Jpeg = 4, Png = 5;
    const quint32 compression =
        info.size() < InfoSize ? 0 : qFromLittleEndian<quint32>(info.data() + 16);
    return compression == Jpeg || compression == Png;
}

/// With greys from black to white for the colours that its palette lacks.
QByteArray WithWholePalette(QByteArrayView info) {
    QByteArray whole = info.toByteArray();
    if (info.size() < InfoSize)
        return whole;
    const qsizetype start = qFromLittleEndian<quint32>(info.data());
    const int depth = qFromLittleEndian<quint16>(info.data() + 14);
    if (depth < 1 || depth > 8 || start < InfoSize || start > info.size())
        return whole;
    const int count = 1 << depth;
    const qsizetype given = (info.size() - start) / 4;
    if (given >= count)
        return whole;
    whole.truncate(start + 4 * given);
    for (qsizetype colour = given; colour < count; ++colour)
        whole.append(3, char(255 * colour / (count - 1))).append('\0');
    qToLittleEndian(quint32(count), whole.data() + 32);
    return whole;
}

QImage ReadAsBmp(QByteArrayView info, QByteArrayView bits) {
    QByteArray file;
    QDataStream header(&file, QIODevice::WriteOnly);
    header.setByteOrder(QDataStream::LittleEndian);
    header.writeRawData("BM", 2);
    header << quint32(14 + info.size() + bits.size()) << quint32(0) << quint32(14 + info.size());
    return QImage::fromData(file.append(info).append(bits), "bmp");
}

} // namespace

QImage ReadDib(const TEmfRecord& record, qsizetype offset) {
    const auto [info, bits] = Parts(record, offset);
    if (info.isEmpty())
        return {};
    if (!HoldsFile(info))
        return ReadAsBmp(WithWholePalette(info), bits);
    return QImage::fromData(bits, bits.startsWith("\x89PNG") ? "png" : "jpeg");
}

QImage ReadMonochromeDib(const TEmfRecord& record, qsizetype offset) {
    const auto [info, bits] = Parts(record, offset);
    const QByteArrayView withoutPalette = info.first(std::min<qsizetype>(info.size(), InfoSize));
    return ReadAsBmp(WithWholePalette(withoutPalette), bits).convertToFormat(QImage::Format_Mono);
}

QImage ReadDibWithAlpha(const TEmfRecord& record, qsizetype offset) {
    const auto [info, bits] = Parts(record, offset);
    if (info.size() < InfoSize || qFromLittleEndian<quint16>(info.data() + 14) != 32)
        return ReadDib(record, offset);
    const qint64 width = qFromLittleEndian<qint32>(info.data() + 4);
    const qint64 height = qFromLittleEndian<qint32>(info.data() + 8);
    if (width <= 0 || height == 0 || width * 4 > bits.size() / qAbs(height))
        return {};
    const QImage image(reinterpret_cast<const uchar*>(bits.data()), int(width), int(qAbs(height)),
                       qsizetype(width) * 4, QImage::Format_ARGB32_Premultiplied);
    return height > 0 ? image.mirrored() : image.copy();
}

bool IsSeeThrough(const QImage& image) {
    if (!image.hasAlphaChannel())
        return false;
    const QImage pixels = image.convertToFormat(QImage::Format_ARGB32);
    for (int y = 0; y < pixels.height(); ++y) {
        const auto* line = reinterpret_cast<const QRgb*>(pixels.constScanLine(y));
        if (std::any_of(line, line + pixels.width(),
                        [](QRgb pixel) { return qAlpha(pixel) < 255; }))
            return true;
    }
    return false;
}

TDib WriteDib(const QImage& image, bool withAlpha) {
    const QImage pixels = image.convertToFormat(withAlpha ? QImage::Format_ARGB32_Premultiplied
                                                          : QImage::Format_BGR888);
    const qsizetype used = qsizetype(pixels.width()) * pixels.depth() / 8;
    const qsizetype lineSize = (used + 3) / 4 * 4;

    TDib dib;
    QDataStream info(&dib.Info, QIODevice::WriteOnly);
    info.setByteOrder(QDataStream::LittleEndian);
    info << quint32(InfoSize) << qint32(pixels.width()) << qint32(pixels.height()) << quint16(1)
         << quint16(pixels.depth()) << quint32(0) << quint32(lineSize * pixels.height())
         << qint32(0) << qint32(0) << quint32(0) << quint32(0);
    dib.Bits.reserve(lineSize * pixels.height());
    for (int y = pixels.height() - 1; y >= 0; --y) {
        dib.Bits.append(reinterpret_cast<const char*>(pixels.constScanLine(y)), used);
        dib.Bits.append(lineSize - used, '\0');
    }
    return dib;
}
