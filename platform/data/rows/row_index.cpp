#include "platform/data/rows/row_index.h"

#include "platform/data/rows/row_store.h"

#include <algorithm>

bool TRowIndex::Before(TRowId a, TRowId b) const {
    const int difference =
        CompareRecords(FStore->Layout(), FOrder, FStore->Record(a), FStore->Record(b));
    return difference ? difference < 0 : FStore->CameBefore(a, b);
}

void TRowIndex::Assign(std::vector<TRowId> rows) {
    const auto before = [this](TRowId a, TRowId b) { return Before(a, b); };
    if (!std::is_sorted(rows.begin(), rows.end(), before))
        std::sort(rows.begin(), rows.end(), before);
    FRows.Assign(rows);
}

qsizetype TRowIndex::PlaceOf(TRowId row) const {
    return FRows.PartitionPoint([&](TRowId other) { return Before(other, row); });
}

void TRowIndex::Add(TRowId row) {
    FRows.Insert(PlaceOf(row), row);
}

void TRowIndex::Remove(TRowId row) {
    if (const qsizetype place = Find(row); place >= 0)
        FRows.Erase(place);
}

qsizetype TRowIndex::Find(TRowId row) const {
    const qsizetype place = PlaceOf(row);
    return place < FRows.Size() && FRows[place] == row ? place : -1;
}

bool TRowIndex::Contains(const char* record, TRowId except) const {
    const auto compare = [&](TRowId row) {
        return CompareRecords(FStore->Layout(), FOrder, FStore->Record(row), record);
    };
    qsizetype place = FRows.PartitionPoint([&](TRowId row) { return compare(row) < 0; });
    if (place < FRows.Size() && FRows[place] == except)
        ++place;
    return place < FRows.Size() && compare(FRows[place]) == 0;
}

qsizetype TRowIndex::FindKey(const std::vector<TColumnKey>& key, bool after) const {
    return FRows.PartitionPoint([&](TRowId row) {
        const char* record = FStore->Record(row);
        for (size_t i = 0; i < key.size(); ++i) {
            const TOrderField& field = FOrder[i];
            const QByteArrayView value = FStore->Layout().Raw(record, field.Field);
            if (const int difference = key[i].Compare(value, field.IgnoreCase))
                return (difference < 0) != field.Descending;
        }
        return after;
    });
}
