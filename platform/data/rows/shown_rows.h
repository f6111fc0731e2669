#pragma once

#include "platform/data/rows/row_store.h"

#include <functional>

/// The rows that one dataset shows, in its order: those that pass its filter and lie in its range.
class TShownRows {
public:
    using TFilter = std::function<bool(const TRowView&)>;

    explicit TShownRows(TRowStore& store) : FStore(&store), FOrdered(store.Index({})) {}

    qsizetype Size() const { return FEnd < 0 ? List().Size() : FEnd - FBegin; }
    TRowId operator[](qsizetype place) const { return List()[FBegin + place]; }
    qsizetype Find(TRowId row) const; ///< −1 when it isn't shown

    const TRowOrder& Order() const { return FOrdered->Order(); }
    void SetOrder(const TRowOrder& order); ///< ends the range
    void SetFilter(TFilter passes);        ///< null shows all rows

    /// Values of the order's leading fields; both ends are included.
    using TKey = std::vector<TColumnKey>;
    void SetRange(TKey from, TKey to);
    void ClearRange();

    /// Where the first row stands that doesn't come before the key.
    qsizetype FindKey(const TKey& key) const;
    bool HasKey(qsizetype place, const TKey& key) const {
        return Index().CompareKey((*this)[place], key) == 0;
    }

    // For changes of the store, in the words of IRowObserver.
    void RowChanging(TRowId row);
    void RowChanged(TRowId row);
    void AllRowsChanged();

private:
    const TRowIndex& Index() const { return FFiltered ? *FFiltered : *FOrdered; }
    const TRowList& List() const { return Index().Rows(); }
    void UpdateRange();

    TRowStore* FStore;
    std::shared_ptr<const TRowIndex> FOrdered; ///< all rows
    TFilter FPasses;
    std::unique_ptr<TRowIndex> FFiltered; ///< those that pass, when there is a filter
    TKey FFrom, FTo;
    qsizetype FBegin = 0;
    qsizetype FEnd = -1; ///< −1 without a range
};
