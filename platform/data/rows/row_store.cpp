/*
 * Keeps rows as packed records that a change replaces as a whole. FRecords leads from a row's
 * number to its record, while the orders, the observers and the log know the row by that number. A
 * change packs the new record, checks the unique keys, takes the row out of the orders it leaves,
 * swaps the record and puts the row back. Then it logs the old record and tells the observers.
 * Replaced records stay in the blocks until enough are released to copy the others together.
 */
#include "platform/data/rows/row_store.h"

#include "platform/data/database_error.h"
#include "platform/data/internal/errors.h"

#include <algorithm>
#include <numeric>

namespace {

// Room for 32 rows put one after another before the same row: each halves the gap, and PlaceRow
// numbers all places anew once it is below 2.
constexpr quint64 PlaceStep = quint64(1) << 32;

TFieldDefs Join(TFieldDefs fields, const TFieldDefs& calculated) {
    for (const TFieldDef& field : calculated) {
        if (fields.IndexOf(field.Name) < 0)
            fields.Insert(fields.Count(), field);
    }
    return fields;
}

bool AllEmpty(const TRowLayout& layout, const TRowOrder& key, const char* record) {
    return std::all_of(key.begin(), key.end(), [&](const TOrderField& field) {
        const QByteArrayView value = layout.Raw(record, field.Field);
        // A text may store emptiness as a single zero byte. In a column of another kind that byte
        // counts as a value.
        return value.isEmpty() ||
               (IsTextKind(layout.Column(field.Field).Kind) && value == QByteArrayView("\0", 1));
    });
}

} // namespace

TRowStore::TRowStore(const TFieldDefs& fields, int codePage, const TFieldDefs& calculated)
    : FFields(Join(fields, calculated)), FLayout(FFields, codePage), FCodePage(codePage),
      FNatural(std::make_shared<TRowIndex>(*this, TRowOrder())) {}

TRowStore::TRowStore(const std::shared_ptr<TRowStore>& original)
    : FFields(original->FFields), FLayout(original->FLayout), FCodePage(original->FCodePage),
      FRecords(original->FRecords), FBlocks(original->FBlocks.Shared()),
      FVersion(original->FVersion), FPlaces(original->FPlaces),
      FNatural(std::make_shared<TRowIndex>(*this, *original->FNatural)), FOriginal(original),
      FCopiedVersion(FVersion) {}

TRowStore::TPlace TRowStore::Pack(const TRowBuilder& row) {
    const TRowLayout::TSize size = FLayout.PackedSize(row);
    const TPlace record = FBlocks.Allocate(size.Bytes);
    FLayout.Pack(row, size, FBlocks[record]);
    return record;
}

// Only counts the bytes. The record can still be read until CompactBlocks leaves it behind.
void TRowStore::Release(TPlace record) {
    FReleased += FLayout.RecordSize(FBlocks[record]);
}

void TRowStore::CompactBlocks() {
    constexpr size_t worthIt = 1 << 16;
    // Copying waits until 64 KB are released and they make up half of what is used: of 300 KB, 100
    // KB stay but 150 KB go.
    if (FReleased < worthIt || FReleased < FBlocks.Used() / 2)
        return;
    TRecordBlocks blocks;
    const auto move = [&](TPlace& record) {
        if (!record)
            return;
        const char* old = FBlocks[record];
        const quint32 size = FLayout.RecordSize(old);
        record = blocks.Allocate(size);
        std::memcpy(blocks[record], old, size);
    };
    // Both members that hold places are brought up to date here. Places and record pointers that a
    // caller took before don't hold afterwards.
    for (TPlace& record : FRecords)
        move(record);
    for (auto& [row, logged] : FLog)
        move(logged.Original);
    FBlocks = std::move(blocks);
    FReleased = 0;
}

void TRowStore::Notify(void (IRowObserver::*event)(TRowId), TRowId row) {
    // All hear of the change, also when the filter of one of them fails on the row.
    std::exception_ptr error;
    // A copy, as an observer may add or remove one while it is told. One removed meanwhile still
    // hears of this change.
    const std::vector<IRowObserver*> observers = FObservers;
    for (IRowObserver* observer : observers) {
        try {
            (observer->*event)(row);
        } catch (...) {
            error = std::current_exception();
        }
    }
    if (error)
        std::rethrow_exception(error);
}

TRowId TRowStore::Insert(const TRowBuilder& row, TRowId before) {
    if (FRecords.size() >= NoRow)
        throw EDatabaseError("The table is full");
    const TPlace record = Pack(row);
    const auto id = TRowId(FRecords.size());
    CheckUniqueKeys(record, id);
    DropUnusedIndexes();
    ++FVersion;
    FRecords.push_back(record);
    PlaceRow(id, before);
    for (const auto& index : FIndexes)
        index->Add(id);
    LogChange(id, TChangeKind::Inserted, 0);
    Notify(&IRowObserver::RowChanged, id);
    return id;
}

void TRowStore::Replace(TRowId row, const TRowBuilder& values) {
    const TPlace old = FRecords[row];
    const TPlace record = Pack(values);
    CheckUniqueKeys(record, row);
    DropUnusedIndexes();
    // Observers and indexes must let go of the row while FRecords still has the values it was
    // sorted by. An index whose fields stay the same keeps the row where it is.
    Notify(&IRowObserver::RowChanging, row);
    std::vector<TRowIndex*> moving;
    for (const auto& index : FIndexes) {
        if (CompareRecords(FLayout, index->Order(), FBlocks[old], FBlocks[record]) != 0)
            moving.push_back(index.get());
    }
    for (TRowIndex* index : moving)
        index->Remove(row);
    ++FVersion;
    FRecords[row] = record;
    for (TRowIndex* index : moving)
        index->Add(row);
    LogChange(row, TChangeKind::Edited, old);
    CompactBlocks();
    Notify(&IRowObserver::RowChanged, row);
}

void TRowStore::Remove(TRowId row) {
    DropUnusedIndexes();
    Notify(&IRowObserver::RowChanging, row);
    for (const auto& index : FIndexes)
        index->Remove(row);
    FNatural->Remove(row);
    ++FVersion;
    // The number stays taken until Clear, and FPlaces keeps the row's entry in case UndoChanges
    // brings it back.
    const TPlace old = std::exchange(FRecords[row], 0);
    LogChange(row, TChangeKind::Deleted, old);
    CompactBlocks();
    Notify(&IRowObserver::RowChanged, row);
}

void TRowStore::Clear() {
    FRecords.clear();
    FPlaces.clear();
    FLog.clear();
    FBlocks = {};
    FReleased = 0;
    RebuildIndexes();
}

// While rows are only appended, FPlaces stays empty and their numbers give the order. When row 3
// is put before row 1 of the rows 0 to 2, row 0 gets the place 1 × PlaceStep, row 1 gets 2 ×
// PlaceStep and row 3 lands at 1.5.
void TRowStore::PlaceRow(TRowId row, TRowId before) {
    if (before == NoRow) {
        if (!FPlaces.empty()) {
            const TRowList& rows = FNatural->Rows();
            const quint64 last = rows.Size() ? FPlaces[rows[rows.Size() - 1]] : 0;
            FPlaces.push_back(last + PlaceStep);
        }
        FNatural->Append(row);
        return;
    }
    const qsizetype next = FNatural->Find(before);
    const auto previousPlace = [&] { return next ? FPlaces[FNatural->Rows()[next - 1]] : 0; };
    FPlaces.resize(FRecords.size());
    // Places must be two apart to leave a number between them: between 6 and 7 the middle would be
    // 6 again.
    if (FPlaces[before] < previousPlace() + 2) {  // none were given yet, or no room is left
        std::vector<TRowId> rows(FPlaces.size()); // deleted ones, too, as they may come back
        std::iota(rows.begin(), rows.end(), TRowId(0));
        std::ranges::stable_sort(rows, {}, [this](TRowId id) { return FPlaces[id]; });
        for (size_t i = 0; i < rows.size(); ++i)
            FPlaces[rows[i]] = quint64(i + 1) * PlaceStep;
    }
    FPlaces[row] = previousPlace() + (FPlaces[before] - previousPlace()) / 2;
    FNatural->Add(row);
}

std::shared_ptr<const TRowIndex> TRowStore::Index(const TRowOrder& order) {
    if (order.empty())
        return FNatural;
    for (const auto& index : FIndexes) {
        if (index->Order() == order)
            return index;
    }
    // The original sorts and keeps the result for its next copy. After a change on either side the
    // rows may differ, so the copy then sorts for itself.
    if (const auto original = FOriginal.lock();
        original && original->FVersion == FCopiedVersion && FVersion == FCopiedVersion)
        return FIndexes.emplace_back(std::make_shared<TRowIndex>(*this, *original->Index(order)));
    FIndexes.push_back(std::make_shared<TRowIndex>(*this, order));
    std::vector<TRowId> rows(static_cast<size_t>(Count()));
    for (size_t i = 0; i < rows.size(); ++i)
        rows[i] = FNatural->Rows()[qsizetype(i)];
    FIndexes.back()->Assign(std::move(rows));
    return FIndexes.back();
}

// A count of 1 means that FIndexes alone holds it. Until the next change such an index can still
// be handed out again without sorting.
void TRowStore::DropUnusedIndexes() {
    std::erase_if(FIndexes, [](const auto& index) { return index.use_count() == 1; });
}

void TRowStore::RebuildIndexes() {
    ++FVersion;
    std::vector<TRowId> rows;
    for (size_t i = 0; i < FRecords.size(); ++i) {
        if (FRecords[i])
            rows.push_back(TRowId(i));
    }
    DropUnusedIndexes();
    FNatural->Assign(rows);
    for (const auto& index : FIndexes)
        index->Assign(rows);
    const std::vector<IRowObserver*> observers = FObservers;
    for (IRowObserver* observer : observers)
        observer->AllRowsChanged();
}

void TRowStore::CheckUniqueKeys(TPlace record, TRowId self) {
    for (TUniqueKey& key : FUniqueKeys) {
        // Holding the index here keeps DropUnusedIndexes from dropping it, so that later checks
        // find it ready.
        if (!key.Index)
            key.Index = Index(key.Order);
        // A key that is only partly empty is still checked: two rows with nothing and 5 clash.
        if (AllEmpty(FLayout, key.Order, FBlocks[record]) ||
            !key.Index->Contains(FBlocks[record], self))
            continue;
        Release(record);
        throw KeyViolationError();
    }
}

void TRowStore::RemoveUniqueKey(const TRowOrder& key) {
    std::erase_if(FUniqueKeys, [&](const TUniqueKey& other) { return other.Order == key; });
}

void TRowStore::SetLogsChanges(bool logsChanges) {
    FLogsChanges = logsChanges;
    if (!logsChanges)
        ForgetChanges();
}

void TRowStore::LogChange(TRowId row, TChangeKind kind, TPlace original) {
    if (!FLogsChanges) {
        if (original)
            Release(original);
        return;
    }
    // A row's first change sets its original and its time, and later ones only release the record
    // between. Edited and then deleted, it is logged as Deleted with the record before the edit.
    // Inserted and then deleted, it leaves no entry.
    const auto [known, isFirst] = FLog.try_emplace(row, TLogged{kind, original, FLogTime});
    if (isFirst) {
        ++FLogTime;
        return;
    }
    Release(original);
    if (kind != TChangeKind::Deleted)
        return;
    if (known->second.Kind == TChangeKind::Inserted)
        FLog.erase(known);
    else
        known->second.Kind = kind;
}

std::vector<TRowStore::TChange> TRowStore::Changes() const {
    std::vector<std::pair<quint64, TChange>> byTime;
    for (const auto& [row, logged] : FLog)
        byTime.push_back(
            {logged.Time,
             {row, logged.Kind, logged.Original ? FBlocks[logged.Original] : nullptr}});
    // FLog has no order of its own. A row stands at the time of its first change, whatever
    // followed.
    std::sort(byTime.begin(), byTime.end(),
              [](const auto& a, const auto& b) { return a.first < b.first; });
    std::vector<TChange> changes;
    for (const auto& [time, change] : byTime)
        changes.push_back(change);
    return changes;
}

void TRowStore::ForgetChange(TRowId row) {
    const auto logged = FLog.find(row);
    if (logged->second.Original)
        Release(logged->second.Original);
    FLog.erase(logged);
}

void TRowStore::ForgetChanges() {
    for (const auto& [row, logged] : FLog) {
        if (logged.Original)
            Release(logged.Original);
    }
    FLog.clear();
}

void TRowStore::UndoChanges() {
    for (const auto& [row, logged] : FLog) {
        if (FRecords[row])
            Release(FRecords[row]);
        // The record passes from the log to the row, so it isn't released. An inserted row gets 0
        // and is gone.
        FRecords[row] = logged.Original;
    }
    FLog.clear();
    RebuildIndexes();
}
