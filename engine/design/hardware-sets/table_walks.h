#pragma once

#include "engine/functions/tables.h"

// Walks over the few rows of a hardware set. A missing or closed table has none.

/// Goes to each row that the table shows now. The visit may change, add and delete rows.
template <class TVisit>
void ForEachSetRow(TDataSet* set, TVisit visit) {
    if (!set || !set->Active())
        return;
    std::vector<TBookmark> rows;
    for (int i = 0; i < set->RowCount(); ++i)
        rows.push_back(set->BookmarkAt(i));
    for (const TBookmark& row : rows)
        if (set->BookmarkValid(row)) {
            set->GotoBookmark(row);
            visit(TCurrentRow(*set));
        }
}

/// Goes to the first row that passes the test.
template <class TTest>
bool FindSetRow(TDataSet* set, TTest test) {
    if (!set || !set->Active())
        return false;
    for (set->First(); !set->Eof(); set->Next())
        if (test(TCurrentRow(*set)))
            return true;
    return false;
}

using TColumnValues = std::initializer_list<std::pair<QString, QVariant>>;

/// Of the row that is being edited.
inline void SetColumns(TDataSet& table, TColumnValues values) {
    for (const auto& [column, value] : values)
        table.FieldByName(column).SetValue(value);
}

inline void ChangeCurrentRow(TDataSet& table, TColumnValues values) {
    table.Edit();
    SetColumns(table, values);
    table.Post();
}

/// All rows of a table under a cursor that nobody else moves; closed when that table is.
class TOwnCursor : public TClientDataSet {
public:
    explicit TOwnCursor(TClientDataSet* table) {
        if (table && table->Active())
            CloneCursor(*table, true);
    }
    bool Find(const QString& columns, const QVariantList& values) {
        return Active() && Locate(columns, values);
    }
};
