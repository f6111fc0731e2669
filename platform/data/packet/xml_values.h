#pragma once

#include "platform/data/packet/packet_columns.h"

// Values as the XML form of packets writes them.

/// Unknown for a type that isn't known.
TFieldKind KindOfXmlType(QStringView type, QStringView subtype);

/// Raises EConvertError.
void SetXmlValue(TRowBuilder& row, int field, QStringView text);
QString XmlValue(const TRowView& row, int field);

/// Without a type, names decide: some are known to be numbers or lists of them.
TPacketProperty PropertyOfXml(QStringView name, QStringView value, QStringView type);
QString XmlOfProperty(const TPacketProperty& property);
/// The type that tells PropertyOfXml how to read it.
QString XmlTypeOfProperty(const TPacketProperty& property);
