#pragma once

#include "foundation/data/zd_client_dataset.h"

/// An open table with these columns and rows, which keeps no change log.
inline std::unique_ptr<TZDClientDataSet> TableForTests(const TFieldDefs& columns,
                                                       const QList<QVariantList>& rows) {
    auto table = std::make_unique<TZDClientDataSet>();
    table->FieldDefs() = columns;
    table->CreateDataSet();
    table->SetLogChanges(false);
    for (const QVariantList& row : rows) {
        table->Append();
        for (int i = 0; i < row.size(); ++i)
            table->Field(i).SetValue(row[i]);
        table->Post();
    }
    return table;
}

/// The rows that a table shows, their values separated by "|".
inline QStringList RowsAsText(TDataSet& table) {
    QStringList rows;
    for (int i = 0; i < table.RecordCount(); ++i) {
        QStringList values;
        for (int field = 0; field < table.FieldCount(); ++field)
            values.append(table.RowAt(i).AsString(field));
        rows.append(values.join('|'));
    }
    return rows;
}
