#pragma once

#include "platform/data/packet/packet.h"

TPacket ReadBinaryPacket(const QByteArray& packet, int codePage, const TFieldDefs& calculated);
TPacket ReadXmlPacket(const QByteArray& packet, int codePage, const TFieldDefs& calculated);

/// Whether a row with this status belongs to the table: it wasn't replaced or deleted.
bool IsCurrentRow(quint8 status);

/// Names of packets may differ in letter case alone, or come twice: the later one gets a number.
void AddField(TFieldDefs& fields, TFieldDef field);
