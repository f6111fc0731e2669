#pragma once

#include "foundation/data/field_values.h"
#include "foundation/data/zd_client_dataset.h"

// Rows of tables that a catalogue may lack.

inline bool IsOpen(const TDataSet* table) {
    return table && table->Active();
}

/// Glass and installation articles have no colours, for instance.
inline bool HasColumns(const TDataSet& table, const QString& names) {
    return std::ranges::all_of(QStringTokenizer(names, u';'),
                               [&](QStringView name) { return table.FindField(name); });
}

/// The table, standing on the first row with these values; null without one.
template <class TTable>
TTable* RowWith(TTable* table, const QString& columns, const QVariantList& values) {
    return IsOpen(table) && HasColumns(*table, columns) && table->Locate(columns, values) ? table
                                                                                          : nullptr;
}

// Of the current row. Without a table or the column: empty, 0.
inline QString TextIn(const TDataSet* row, QAnyStringView column) {
    return row ? CitesteCampString(*row, column) : QString();
}
inline double RealIn(const TDataSet* row, QAnyStringView column) {
    const TField* field = row ? row->FindField(column) : nullptr;
    return field && !field->IsNull() ? field->AsFloat() : 0;
}
inline bool IsMarkedIn(const TDataSet* row, QAnyStringView column) {
    return !TextIn(row, column).isEmpty();
}

/// Goes back to the row on which a table stood, if that is still there.
class TRowKeeper {
public:
    explicit TRowKeeper(TDataSet* table)
        : FTable(table), FRow(IsOpen(table) ? table->Bookmark() : TBookmark()) {}
    ~TRowKeeper() { GoBack(); }
    TRowKeeper(const TRowKeeper&) = delete;
    TRowKeeper& operator=(const TRowKeeper&) = delete;

    void GoBack() const {
        if (FRow.IsValid() && FTable->Active() && !FTable->IsEditing() &&
            FTable->BookmarkValid(FRow))
            FTable->GotoBookmark(FRow);
    }

private:
    TDataSet* FTable;
    TBookmark FRow;
};
