#pragma once

#include "platform/data/packet/packet.h"

TPacket ReadBinaryPacket(const QByteArray& packet, int codePage, const TFieldDefs& calculated);
TPacket ReadXmlPacket(const QByteArray& packet, int codePage, const TFieldDefs& calculated);

/// Names of packets may differ in letter case alone, or come twice: the later one gets a number.
void AddField(TFieldDefs& fields, TFieldDef field);
