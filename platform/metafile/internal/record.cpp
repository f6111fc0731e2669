/*
 * Reads the little-endian numbers, points and characters of one record, whatever the byte order of
 * the machine. The constructor cuts the record out of the file by its own size field, and the
 * readers take their data through Bytes, which checks the range before anything is touched.
 */
#include "platform/metafile/internal/record.h"

#include "platform/base/errors.h"

#include <QtEndian>

TEmfRecord::TEmfRecord(const QByteArray& file, qsizetype offset) {
    const qsizetype left = file.size() - offset;
    // The size is the record's second number, so 8 bytes must be left to read it; otherwise 0
    // makes the test below fail. A record thus has at least its type and size.
    const quint32 size = left >= 8 ? qFromLittleEndian<quint32>(file.constData() + offset + 4) : 0;
    if (size < 8 || size > left)
        throw EFormatError(QString("Damaged metafile: no whole record at byte %1.").arg(offset));
    FBytes = QByteArrayView(file).sliced(offset, size);
}

QByteArrayView TEmfRecord::Bytes(qsizetype offset, qsizetype count) const {
    // Subtracting instead of adding offset and count avoids an overflow with huge values. At
    // offset 16 of 20 bytes, a count of 4 still fits.
    if (offset < 0 || count < 0 || offset > FBytes.size() || count > FBytes.size() - offset)
        throw EFormatError(QString("Damaged metafile: a record of type %1 is too short.")
                               .arg(qFromLittleEndian<quint32>(FBytes.data())));
    return FBytes.sliced(offset, count);
}

qint32 TEmfRecord::Int(qsizetype offset) const {
    return qFromLittleEndian<qint32>(Bytes(offset, 4).data());
}

qint16 TEmfRecord::Short(qsizetype offset) const {
    return qFromLittleEndian<qint16>(Bytes(offset, 2).data());
}

float TEmfRecord::Float(qsizetype offset) const {
    return qFromLittleEndian<float>(Bytes(offset, 4).data());
}

QColor TEmfRecord::Color(qsizetype offset) const {
    const QByteArrayView bytes = Bytes(offset, 4);
    // char may be signed: without the casts, 200 could arrive as -56.
    return QColor(quint8(bytes[0]), quint8(bytes[1]), quint8(bytes[2]));
}

QPolygonF TEmfRecord::Points(qsizetype offset, quint32 count, bool small) const {
    const int size = small ? 4 : 8;
    // The whole range is checked before memory is reserved, so a damaged count ends in an error
    // and not in a huge allocation.
    const char* data = Bytes(offset, qsizetype(count) * size).data();
    QPolygonF points;
    points.reserve(count);
    for (quint32 i = 0; i < count; ++i, data += size)
        points << (small ? QPointF(qFromLittleEndian<qint16>(data),
                                   qFromLittleEndian<qint16>(data + 2))
                         : QPointF(qFromLittleEndian<qint32>(data),
                                   qFromLittleEndian<qint32>(data + 4)));
    return points;
}

QString TEmfRecord::Utf16(qsizetype offset, quint32 count) const {
    const char* data = Bytes(offset, qsizetype(count) * 2).data();
    QString text(count, Qt::Uninitialized);
    for (quint32 i = 0; i < count; ++i)
        text[i] = QChar(qFromLittleEndian<quint16>(data + 2 * i));
    return text;
}
