#pragma once

#include "platform/data/packet/packet.h"

#include <span>

// Type codes of packets: the low six bits tell the kind of the value.
constexpr quint16 PacketUInt = 2;
constexpr quint16 PacketText = 9;
constexpr quint16 PacketNested = 0xE;
constexpr quint16 PacketKindBits = 0x3F;
constexpr quint16 PacketVarying = 0x40; ///< a length comes before each value
constexpr quint16 PacketMany = 0x80;    ///< a list of numbers
constexpr quint16 PacketRoundtrip = 0x8000;

// Attributes of columns
constexpr quint16 PacketReadOnly = 2;
constexpr quint16 PacketRequired = 4;

/// How packets name a kind of field.
struct TKindCode {
    TFieldKind Kind;
    quint16 Type;
    quint16 Size; ///< of a value, or of its length; 0 when it differs from column to column
    const char* Subtype;
    const char* XmlType;
};
std::span<const TKindCode> KindCodes();
const TKindCode& CodeOfKind(TFieldKind kind); ///< raises EFormatError for a kind without one

/// Raises EFormatError for a type that isn't known.
TFieldDef FieldOfColumn(const TPacketColumn& column, int codePage);
/// Keeps what the field's origin says beyond what the field itself knows.
TPacketColumn ColumnOfField(const TFieldDef& field, int codePage);

bool IsDecimalKind(TFieldKind kind);
/// Bytes of a value in packets; 0 when they vary.
int StoredWidthInPacket(const TFieldDef& field);

QByteArray PropertyText(const TPacketProperties& properties, QByteArrayView name);
int PropertyNumber(const TPacketProperties& properties, QByteArrayView name); ///< 0 when missing
