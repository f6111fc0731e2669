#pragma once

#include "platform/data/connection.h"

#include <functional>
#include <map>

namespace sample {

/// What the rows of a table are made from: each column with the value that a source gives it.
template <class TSource>
using TColumnValues = std::vector<std::pair<QString, std::function<QVariant(const TSource&)>>>;

/// Collects rows for many tables and writes them many at a time; Flush writes the rest. A null text
/// is written as NULL.
class TRowWriter {
public:
    /// Carries out a statement once for each row of values.
    using TTarget = std::function<void(const QString& sql, const std::vector<QVariantList>& rows)>;

    explicit TRowWriter(TTarget target) : FTarget(std::move(target)) {}
    explicit TRowWriter(TDbConnection& connection);

    /// Rows of one table may come with different numbers of columns.
    template <class TSource>
    void Add(const QString& table, const TColumnValues<TSource>& columns, const TSource& source) {
        TTableRows& rows = FTables[{table, columns.size()}];
        if (rows.Insert.isEmpty()) {
            QStringList names;
            for (const auto& [name, value] : columns)
                names.append(name);
            rows.Insert = InsertSQL(table, names);
        }
        QVariantList row;
        row.reserve(qsizetype(columns.size()));
        for (const auto& [name, value] : columns)
            row.append(value(source));
        Add(rows, std::move(row));
    }
    void Flush();

private:
    struct TTableRows {
        QString Insert;
        std::vector<QVariantList> Rows;
        qsizetype Bytes = 0; ///< of their pictures
    };

    static QString InsertSQL(const QString& table, const QStringList& columns);
    void Add(TTableRows& rows, QVariantList row);
    void Write(TTableRows& rows);

    TTarget FTarget;
    /// By table and number of columns; in order, so that the same rows are written alike.
    std::map<std::pair<QString, size_t>, TTableRows> FTables;
};

} // namespace sample
