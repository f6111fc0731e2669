/*
 * Keeps a packet of rows together with the keys, indexes and numbering that go with it. Properties
 * of the packet list columns by number from 1 and named indexes list them by name; both become a
 * TRowOrder of positions from 0. When the columns change, the new table is built from its own
 * packet first, and TakeOver then brings over what still fits from the old one.
 */
#include "platform/data/internal/client_table.h"

#include <algorithm>

TClientDataSet::TTable::TTable(TPacket packet) : Packet(std::move(packet)) {
    const TFieldDefs& fields = Packet.Rows->Fields();
    for (int field = 0; field < fields.Count(); ++field) {
        if (fields[field].Kind == TFieldKind::AutoIncrement)
            NumberedFields.push_back(field);
    }
    if (const TRowOrder key = ListedFields("PRIMARY_KEY"); !key.empty())
        Packet.Rows->AddUniqueKey(key);
}

TRowOrder TClientDataSet::TTable::ListedFields(const char* property) const {
    const TPacketProperty* found = FindProperty(Packet.Properties, property);
    if (!found)
        return {};
    TRowOrder order;
    const TFieldDefs& fields = Packet.Rows->Fields();
    for (const quint32 number : found->Numbers()) {
        // One unusable number empties the whole list, as a key of fewer columns would forbid rows
        // that the full key allows. With 3 columns, 2 and 3 give the positions 1 and 2, but 2 and
        // 4 give nothing. The range is tested before the cast to int, so a huge number can't turn
        // negative.
        if (number < 1 || number > quint32(fields.Count()) || !CanOrder(fields[int(number) - 1]))
            return {};
        order.push_back({int(number) - 1});
    }
    return order;
}

void TClientDataSet::TTable::AddIndex(const TNamedIndex& index) {
    const TFieldDefs& fields = Packet.Rows->Fields();
    const auto names = [](const QString& list) {
        QStringList items;
        for (const QString& item : list.split(';', Qt::SkipEmptyParts))
            items += item.trimmed();
        return items;
    };
    const QStringList descending = names(index.DescendingFields);
    TNamedIndex added = index;
    // An index that comes from TakeOver still has the positions of the old table, so they are
    // found anew by name.
    added.Order.clear();
    for (const QString& name : names(index.FieldNames)) {
        const int field = fields.IndexOf(name);
        if (field < 0)
            throw EDatabaseError(QString("Field '%1' not found").arg(name),
                                 EDatabaseError::TKind::FieldNotFound);
        if (!CanOrder(fields[field]))
            throw EDatabaseError(QString("Rows can't be ordered by the field '%1'").arg(name));
        added.Order.push_back(
            {field, descending.contains(name, Qt::CaseInsensitive), index.IgnoreCase});
    }
    // Comes before the index is stored: if the key is refused with an exception, Indexes stays as
    // it was.
    if (added.Unique)
        Packet.Rows->AddUniqueKey(added.Order);
    Indexes.push_back(std::move(added));
}

const TNamedIndex* TClientDataSet::TTable::FindIndex(const QString& name) const {
    const auto found = std::find_if(Indexes.begin(), Indexes.end(), [&](const auto& index) {
        return index.Name.compare(name, Qt::CaseInsensitive) == 0;
    });
    // Points into Indexes, so it holds only until the next AddIndex, which may move them.
    return found == Indexes.end() ? nullptr : &*found;
}

void TClientDataSet::TTable::TakeOver(const TTable& old) {
    const TFieldDefs& fields = Packet.Rows->Fields();
    const TFieldDefs& oldFields = old.Packet.Rows->Fields();
    for (TPacketProperty property : old.Packet.Properties) {
        if (property.Name == "DEFAULT_ORDER" || property.Name == "PRIMARY_KEY") {
            QByteArray numbers;
            for (const quint32 number : property.Numbers()) {
                const bool known = number >= 1 && number <= quint32(oldFields.Count());
                const int field = known ? fields.IndexOf(oldFields[int(number) - 1].Name) : -1;
                // A column that has gone gives −1 and so becomes 0, which no real column has. If
                // A, B, C become C, A, the list 3, 1 turns into 1, 2, while a list with 2 gets a 0
                // and is dropped below.
                const quint64 renumbered = quint64(field + 1);
                numbers.append(reinterpret_cast<const char*>(&renumbered),
                               std::min<int>(property.Size, sizeof renumbered));
            }
            property.Value = numbers;
            const std::vector<quint32> kept = property.Numbers();
            if (std::find(kept.begin(), kept.end(), 0u) != kept.end())
                continue; // one of its columns has gone
        }
        Packet.Properties.push_back(property);
    }
    // The constructor ran before these properties were there, so the key has to be added now.
    if (const TRowOrder key = ListedFields("PRIMARY_KEY"); !key.empty())
        Packet.Rows->AddUniqueKey(key);
    for (const TNamedIndex& index : old.Indexes) {
        try {
            AddIndex(index);
        } catch (const EDatabaseError&) {
            continue; // one of its columns has gone
        }
    }
}

qint64 TClientDataSet::TTable::NextNumber(int field) {
    TPacketProperty* stored = FindProperty(Packet.Properties, "AUTOINCVALUE");
    // Only the first call looks through the rows; later ones count on from LastNumber. With 8
    // stored and 12 as the highest number in the rows, LastNumber becomes 12, this call returns 13
    // and 14 is stored.
    if (LastNumber < 0) {
        LastNumber = 0;
        if (stored && !stored->Numbers().empty())
            LastNumber = qint64(stored->Numbers()[0]) - 1;
        const TRowStore& rows = *Packet.Rows;
        const auto order = Packet.Rows->Index({});
        for (qsizetype i = 0; i < order->Rows().Size(); ++i)
            LastNumber = std::max(LastNumber, rows[order->Rows()[i]].AsInt64(field));
    }
    ++LastNumber;
    if (stored) {
        const auto next = quint32(LastNumber + 1);
        stored->Value = QByteArray(reinterpret_cast<const char*>(&next), sizeof next);
        // Keeps the property at its declared size, whatever the size of the number written.
        stored->Value.resize(stored->Size, '\0');
    }
    return LastNumber;
}
