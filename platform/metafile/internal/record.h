/*
 * Gives typed access to a record by byte offsets that count from its start, with type and size in
 * the first 8 bytes. UInt, Point and Rect are built on Int and so share its range check.
 */
#pragma once

#include <QByteArray>
#include <QColor>
#include <QPolygonF>

/// One record of a metafile. Reading beyond its end raises EFormatError.
class TEmfRecord {
public:
    /// The record at the offset.
    TEmfRecord(const QByteArray& file, qsizetype offset);

    quint32 Type() const { return UInt(0); }
    qsizetype Size() const { return FBytes.size(); }

    qint32 Int(qsizetype offset) const;
    quint32 UInt(qsizetype offset) const { return quint32(Int(offset)); }
    qint16 Short(qsizetype offset) const;
    float Float(qsizetype offset) const;
    QColor Color(qsizetype offset) const;
    QPointF Point(qsizetype offset) const { return {double(Int(offset)), double(Int(offset + 4))}; }
    // The corners are taken as recorded, so width and height can be negative until the caller
    // normalizes them.
    QRectF Rect(qsizetype offset) const { return QRectF(Point(offset), Point(offset + 8)); }
    QPolygonF Points(qsizetype offset, quint32 count, bool small) const;
    QByteArrayView Bytes(qsizetype offset, qsizetype count) const;
    QString Utf16(qsizetype offset, quint32 count) const;

private:
    // A view and no copy: the file's bytes must outlive the record and stay unchanged.
    QByteArrayView FBytes;
};
