/*
 * Picks the reader by the first four bytes of a packet, and holds the rules for which row statuses
 * are current and how columns of the same name are told apart.
 */
#include "platform/data/packet/packet.h"

#include "platform/base/errors.h"
#include "platform/data/packet/readers.h"

#include <algorithm>

TPacket ReadPacket(const QByteArray& bytes, int codePage, const TFieldDefs& calculated) {
    TPacket packet;
    if (bytes.startsWith("\x96\x19\xE0\xBD"))
        packet = ReadBinaryPacket(bytes, codePage, calculated);
    else
        packet = ReadXmlPacket(bytes, codePage, calculated);
    // Edits are merged, so their log would tell of rows that are no longer there.
    std::erase_if(packet.Properties, [](const TPacketProperty& property) {
        return property.Name == "CHANGE_LOG" && !property.Value.isEmpty();
    });
    return packet;
}

bool IsCurrentRow(quint8 status) {
    // Other bits don't matter: 4 is current, but 6 is not, as it contains 2.
    constexpr quint8 replaced = 1, deleted = 2, unused = 32;
    return !(status & (replaced | deleted | unused));
}

void AddField(TFieldDefs& fields, TFieldDef field) {
    const QString name = field.Name;
    // A second "Cod" becomes "Cod_1"; after "Cod_99" it gives up.
    for (int i = 1; fields.IndexOf(field.Name) >= 0; ++i) {
        if (i == 100)
            throw EFormatError(QString("Too many columns are named '%1'").arg(name));
        field.Name = QString("%1_%2").arg(name).arg(i);
    }
    fields.Insert(fields.Count(), field);
}
