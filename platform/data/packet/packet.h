#pragma once

#include "platform/data/rows/row_store.h"

// Packets hold one table, in a binary or an XML form that other programs read and write too. Their
// 8-bit texts don't tell the code page. What a packet says beyond columns and rows is kept and
// written back, but for the log of edits: only current rows are read and written.

/// One property of a column or a table.
struct TPacketProperty {
    QByteArray Name;
    quint16 Size = 0; ///< bytes of a number, or of the length of a text
    quint16 Type = 0;
    QByteArray Value; ///< a text has its final zero byte

    bool operator==(const TPacketProperty&) const = default;

    std::vector<quint32> Numbers() const;
};
using TPacketProperties = std::vector<TPacketProperty>;

TPacketProperty* FindProperty(TPacketProperties& properties, QByteArrayView name);
const TPacketProperty* FindProperty(const TPacketProperties& properties, QByteArrayView name);

/// A column as a packet describes it.
struct TPacketColumn {
    QByteArray Name;
    quint16 Size = 0; ///< bytes of a value, or of its length, or number of columns inside
    quint16 Type = 0;
    quint16 Attributes = 0;
    TPacketProperties Properties;
    bool ShortDecimals =
        false;         ///< takes the bytes that its digits need, not as many as there may be
    QByteArray Inside; ///< of a nested table: columns and properties as they stand in the packet

    bool operator==(const TPacketColumn&) const = default;
};

struct TPacket {
    std::shared_ptr<TRowStore> Rows;
    TPacketProperties Properties;
};

/// Reads either form; raises EFormatError. The calculated columns come behind those of the packet.
TPacket ReadPacket(const QByteArray& bytes, int codePage, const TFieldDefs& calculated = {});

QByteArray WriteBinaryPacket(const TPacket& packet);
QByteArray WriteXmlPacket(const TPacket& packet);
