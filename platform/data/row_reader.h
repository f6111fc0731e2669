#pragma once

#include "platform/data/connection.h"
#include "platform/data/row_view.h"

/// Reads the rows that a statement answers, one after the other, and keeps none: for single rows,
/// and for long lists that are read in one go. Other statements may run meanwhile.
///
///     TRowReader rows(connection, "SELECT Cod, Nume FROM Piese WHERE An=:1", {2024});
///     while (rows.Next())
///         names[rows.Row().AsString(0)] = rows.Row().AsString(1);
class TRowReader {
public:
    /// The values are those for `:1`, `:2` … With `fetchRows` the rows come from the server that
    /// many at a time, otherwise all at once.
    TRowReader(TDbConnection& connection, const QString& sql, const QVariantList& values = {},
               int fetchRows = 0);
    ~TRowReader();

    const TFieldDefs& Fields() const;
    bool Next(); ///< false behind the last row
    TRowView Row() const;

private:
    struct TState;
    std::unique_ptr<TState> FState;
};
