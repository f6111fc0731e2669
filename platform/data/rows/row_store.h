#pragma once

#include "platform/base/code_pages.h"
#include "platform/data/rows/record_blocks.h"
#include "platform/data/rows/row_builder.h"
#include "platform/data/rows/row_index.h"

#include <unordered_map>

/// Who shows the rows of a store, told of each change.
class IRowObserver {
public:
    virtual ~IRowObserver() = default;
    virtual void RowChanging(TRowId row) = 0; ///< will get other values or go
    virtual void RowChanged(TRowId row) = 0;  ///< has come, got other values or gone
    virtual void AllRowsChanged() = 0;
};

/// The rows of a table, packed into large blocks, with the orders in which they are read. Several
/// datasets may share one.
class TRowStore {
public:
    /// The calculated columns come last, but for those whose name is taken.
    explicit TRowStore(const TFieldDefs& fields, int codePage = InstalledCodePage,
                       const TFieldDefs& calculated = {});
    /// Starts with the original's rows and shares their memory; changes show in neither. Until the
    /// first change its orders are the original's too, so that all copies sort once.
    explicit TRowStore(const std::shared_ptr<TRowStore>& original);
    TRowStore(const TRowStore&) = delete;
    TRowStore& operator=(const TRowStore&) = delete;

    const TFieldDefs& Fields() const { return FFields; }
    const TRowLayout& Layout() const { return FLayout; }
    int CodePage() const { return FCodePage; } ///< of 8-bit texts
    TRowBuilder NewRow() const { return TRowBuilder(FLayout); }

    // Reading. A row keeps its number while others come and go.
    quint64 Version() const { return FVersion; } ///< another one after each change
    qsizetype Count() const { return FNatural->Rows().Size(); }
    bool Contains(TRowId row) const { return row < FRecords.size() && FRecords[row]; }
    TRowView operator[](TRowId row) const { return {FLayout, Record(row)}; }
    const char* Record(TRowId row) const { return FBlocks[FRecords[row]]; }
    bool CameBefore(TRowId a, TRowId b) const {
        return FPlaces.empty() ? a < b : FPlaces[a] < FPlaces[b];
    }

    // Changing. A row whose unique key is taken raises EDatabaseError (KeyViolation) and changes
    // nothing.
    TRowId Append(const TRowBuilder& row) { return Insert(row, NoRow); }
    TRowId Insert(const TRowBuilder& row, TRowId before);
    void Replace(TRowId row, const TRowBuilder& values);
    void Remove(TRowId row);
    void Clear(); ///< also empties the log of changes
    void Reserve(qsizetype rows) { FRecords.reserve(size_t(rows)); }

    /// All rows in an order, kept up to date as long as somebody holds it. The empty order is the
    /// one in which the rows came.
    std::shared_ptr<const TRowIndex> Index(const TRowOrder& order);
    /// No two rows may have the same values in these fields, unless all of those are empty.
    void AddUniqueKey(const TRowOrder& key) { FUniqueKeys.push_back({key, nullptr}); }
    void RemoveUniqueKey(const TRowOrder& key);

    // The log: what has changed since it was last emptied, to undo it or to write it back.
    enum class TChangeKind : quint8 { Inserted, Edited, Deleted };
    struct TChange {
        TRowId Row;
        TChangeKind Kind;
        const char* Original; ///< the record before its first change; null for an inserted row
    };
    bool LogsChanges() const { return FLogsChanges; }
    void SetLogsChanges(bool logsChanges); ///< off also empties the log
    qsizetype ChangeCount() const { return qsizetype(FLog.size()); }
    std::vector<TChange> Changes() const; ///< in the order of time
    void ForgetChange(TRowId row);        ///< which has one
    void ForgetChanges();
    void UndoChanges();

    void AddObserver(IRowObserver* observer) { FObservers.push_back(observer); }
    void RemoveObserver(IRowObserver* observer) { std::erase(FObservers, observer); }

private:
    using TPlace = TRecordBlocks::TPlace;
    struct TUniqueKey {
        TRowOrder Order;
        std::shared_ptr<const TRowIndex> Index; ///< made for the first change
    };
    struct TLogged {
        TChangeKind Kind;
        TPlace Original; ///< 0 for an inserted row
        quint64 Time;
    };

    TPlace Pack(const TRowBuilder& row);
    void Release(TPlace record);
    void CompactBlocks();
    void CheckUniqueKeys(TPlace record, TRowId self);
    void PlaceRow(TRowId row, TRowId before);
    void DropUnusedIndexes();
    void RebuildIndexes();
    void LogChange(TRowId row, TChangeKind kind, TPlace original);
    void Notify(void (IRowObserver::*event)(TRowId), TRowId row);

    TFieldDefs FFields;
    TRowLayout FLayout;
    int FCodePage;
    std::vector<TPlace> FRecords; ///< by row; 0 for one that has gone
    TRecordBlocks FBlocks;
    quint64 FVersion = 0;
    size_t FReleased = 0; ///< bytes of the blocks that nobody needs any more

    /// Orders the rows when one came between others.
    std::vector<quint64> FPlaces;
    std::shared_ptr<TRowIndex> FNatural;
    std::vector<std::shared_ptr<TRowIndex>> FIndexes;
    std::vector<TUniqueKey> FUniqueKeys;
    std::vector<IRowObserver*> FObservers;
    std::weak_ptr<TRowStore> FOriginal; ///< of a copy: the same rows while both have FCopiedVersion
    quint64 FCopiedVersion = 0;

    bool FLogsChanges = false;
    std::unordered_map<TRowId, TLogged> FLog;
    quint64 FLogTime = 0;
};
