/*
 * Keeps rows of a store sorted by an order's fields and finds rows or values among them by binary
 * search. Keys taken from the first order field are compared first, and records are read only
 * where keys are equal. Rows with equal fields are told apart by the store's CameBefore, which
 * gives each row a place of its own for Find to look at.
 */
#include "platform/data/rows/row_index.h"

#include "platform/data/rows/row_store.h"

#include <algorithm>

bool TRowIndex::Before(TRowId a, TRowId b) const {
    const int difference =
        CompareRecords(FStore->Layout(), FOrder, FStore->Record(a), FStore->Record(b));
    return difference ? difference < 0 : FStore->CameBefore(a, b);
}

void TRowIndex::Assign(std::vector<TRowId> rows) {
    std::vector<std::pair<quint64, TRowId>> keyed;
    keyed.reserve(rows.size());
    for (const TRowId row : rows)
        keyed.emplace_back(KeyOf(row), row);
    const auto before = [this](const auto& a, const auto& b) {
        return a.first != b.first ? a.first < b.first : Before(a.second, b.second);
    };
    // One pass over rows that come in order already saves the sort.
    if (!std::is_sorted(keyed.begin(), keyed.end(), before))
        std::sort(keyed.begin(), keyed.end(), before);
    for (size_t i = 0; i < rows.size(); ++i)
        rows[i] = keyed[i].second;
    AssignSorted(rows);
}

void TRowIndex::AssignSorted(const std::vector<TRowId>& rows) {
    TRowList::TKeys keys;
    // Without an order all keys would be 0, so the list is given none.
    if (!FOrder.empty()) {
        keys.reserve(rows.size());
        for (const TRowId row : rows)
            keys.push_back(KeyOf(row));
    }
    FRows.Assign(rows, keys);
}

quint64 TRowIndex::KeyOf(TRowId row) const {
    return OrderKey(FStore->Layout(), FOrder, FStore->Record(row));
}

qsizetype TRowIndex::PlaceOf(TRowId row) const {
    const quint64 key = KeyOf(row);
    return FRows.PartitionPoint([&](TRowId other, quint64 otherKey) {
        return otherKey != key ? otherKey < key : Before(other, row);
    });
}

void TRowIndex::Append(TRowId row) {
    FRows.Insert(FRows.Size(), row, KeyOf(row));
}

void TRowIndex::Add(TRowId row) {
    FRows.Insert(PlaceOf(row), row, KeyOf(row));
}

void TRowIndex::Remove(TRowId row) {
    if (const qsizetype place = Find(row); place >= 0)
        FRows.Erase(place);
}

qsizetype TRowIndex::Find(TRowId row) const {
    // FLastFound is only a guess and is checked against the list here, so that inserting or
    // erasing rows needn't reset it.
    const auto isAt = [&](qsizetype place) { return place < FRows.Size() && FRows[place] == row; };
    // Most are asked for again, or follow the last one.
    if (isAt(FLastFound))
        return FLastFound;
    const qsizetype place = isAt(FLastFound + 1) ? FLastFound + 1 : PlaceOf(row);
    if (!isAt(place))
        return -1;
    return FLastFound = place;
}

bool TRowIndex::Contains(const char* record, TRowId except) const {
    const auto compare = [&](TRowId row) {
        return CompareRecords(FStore->Layout(), FOrder, FStore->Record(row), record);
    };
    const quint64 key = OrderKey(FStore->Layout(), FOrder, record);
    // Compares the fields alone, without CameBefore, and so finds the first of all rows with these
    // values. If that is `except`, another one can only stand right behind it.
    qsizetype place = FRows.PartitionPoint([&](TRowId row, quint64 rowKey) {
        return rowKey != key ? rowKey < key : compare(row) < 0;
    });
    if (place < FRows.Size() && FRows[place] == except)
        ++place;
    return place < FRows.Size() && compare(FRows[place]) == 0;
}

int TRowIndex::CompareKey(TRowId row, const std::vector<TColumnKey>& key) const {
    const TRowLayout& layout = FStore->Layout();
    const char* record = FStore->Record(row);
    // The key may have fewer values than the order has fields, but not more.
    for (size_t i = 0; i < key.size(); ++i) {
        const TOrderField& field = FOrder[i];
        const int difference = key[i].Compare(layout.Raw(record, field.Field), field.IgnoreCase);
        if (difference)
            return field.Descending ? -difference : difference;
    }
    return 0;
}

qsizetype TRowIndex::FindKey(const std::vector<TColumnKey>& key, bool after) const {
    // The list holds complemented keys when the first field is descending, so the sought one has
    // to be complemented too.
    const quint64 first = FOrder[0].Descending ? ~key[0].OrderKey() : key[0].OrderKey();
    return FRows.PartitionPoint([&](TRowId row, quint64 rowKey) {
        // With `after` the limit is 1 instead of 0, so that rows equal to the key are passed as
        // well.
        return rowKey != first ? rowKey < first : CompareKey(row, key) < int(after);
    });
}
