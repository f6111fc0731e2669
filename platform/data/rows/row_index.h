#pragma once

#include "platform/data/rows/row_list.h"
#include "platform/data/rows/row_order.h"

class TRowStore;

/// Rows of a store in some order: all of them, or those that a dataset shows. Rows that the order
/// doesn't tell apart stand as they came.
class TRowIndex {
public:
    TRowIndex(const TRowStore& store, TRowOrder order) : FStore(&store), FOrder(std::move(order)) {}
    /// For a store that has the same rows as the other index's.
    TRowIndex(const TRowStore& store, const TRowIndex& other)
        : FStore(&store), FOrder(other.FOrder), FRows(other.FRows) {}

    const TRowOrder& Order() const { return FOrder; }
    const TRowList& Rows() const { return FRows; }

    void Assign(std::vector<TRowId> rows); ///< in any order
    void AssignSorted(const std::vector<TRowId>& rows);
    void Append(TRowId row); ///< one that comes after all others
    // For a change of a row: Remove while it has its old values, Add with the new ones.
    void Add(TRowId row);
    void Remove(TRowId row); ///< nothing when it isn't there

    qsizetype Find(TRowId row) const; ///< −1 when it isn't there
    /// Whether another row has the same values in the order's fields.
    bool Contains(const char* record, TRowId except) const;

    /// Where the rows begin (or end, with `after`) whose leading fields equal the key.
    qsizetype FindKey(const std::vector<TColumnKey>& key, bool after = false) const;
    /// Negative when the row comes before the key.
    int CompareKey(TRowId row, const std::vector<TColumnKey>& key) const;

private:
    quint64 KeyOf(TRowId row) const;
    bool Before(TRowId a, TRowId b) const;
    qsizetype PlaceOf(TRowId row) const;

    const TRowStore* FStore;
    TRowOrder FOrder;
    TRowList FRows;
    mutable qsizetype FLastFound = 0;
};
