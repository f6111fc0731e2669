#pragma once

#include "platform/data/connection.h"

#include <QMap>

#include <functional>

/// Where rows go, many at a time. They come as the text form in which both PostgreSQL's COPY and
/// MySQL's LOAD DATA read rows; bytes stand in it as "\x" and hexadecimal digits.
class TRowSink {
public:
    struct TColumn {
        QString Name;
        bool HoldsBytes = false;
    };

    virtual ~TRowSink() = default;
    virtual void Write(const QString& table, const std::vector<TColumn>& columns,
                       const QByteArray& rows) = 0;
};

/// A connection of its own to the database, used for nothing else.
std::unique_ptr<TRowSink> OpenRowSink(const TConnectionSettings& settings);

/// What the rows of a table are made from: each column with the value that a source gives it.
template <class TSource>
using TColumnValues = std::vector<std::pair<QString, std::function<QVariant(const TSource&)>>>;

/// Collects rows for many tables and sends them on when there are enough; Flush sends the rest.
class TRowWriter {
public:
    explicit TRowWriter(TRowSink& sink) : FSink(sink) {}
    TRowWriter(const TRowWriter&) = delete;
    TRowWriter& operator=(const TRowWriter&) = delete;

    /// The columns of a table are the same each time.
    template <class TSource>
    void Add(const QString& table, const TColumnValues<TSource>& columns, const TSource& source) {
        TTableRows& rows = FTables[table];
        if (rows.Columns.empty())
            for (const auto& [name, value] : columns)
                rows.Columns.push_back({name});
        for (size_t i = 0; i < columns.size(); ++i)
            AddValue(rows, i, columns[i].second(source));
        EndRow(table, rows);
    }

    void Flush();

private:
    struct TTableRows {
        std::vector<TRowSink::TColumn> Columns;
        QByteArray Rows;
    };

    static void AddValue(TTableRows& rows, size_t column, const QVariant& value);
    void EndRow(const QString& table, TTableRows& rows);

    TRowSink& FSink;
    QMap<QString, TTableRows> FTables; ///< in order, so that the same rows go the same way
};
