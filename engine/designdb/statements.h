#pragma once

#include "platform/data/query.h"

class TDateLoc;

// Statements that write rows, made from the values of their columns. Every value is bound.
//
// A name, remark or address that is too long is cut to the size that its column has on the server.
// A key, a code, a path or a list of elements raises EDatabaseError instead: cut short, it would
// name something else. Empty bytes, years up to 1900 and what is no finite number are null.

struct TColumnValue {
    QString Column;
    QVariant Value;
    /// What the column is set to, if not just the value; "%1" in it stands for the value.
    QString Expression = {};
};
using TRowValues = QList<TColumnValue>;

/// Those of `others` are added whose columns have no value yet.
TRowValues Completed(TRowValues values, const TRowValues& others);

TColumnValue ServerNow(TDialect dialect, const QString& column); ///< the server's time
TColumnValue Appended(TDialect dialect, const QString& column, const QString& text);

struct TBoundSQL {
    QString SQL;
    QVariantList Values;

    int Run(TDbConnection& connection) const { return connection.Execute(SQL, Values); }
};

/// A table, with the columns that it has on the server.
class TTableRows {
public:
    TTableRows(TDateLoc& db, const QString& table);
    TTableRows(TDialect dialect, const QString& table, const TFieldDefs& columns)
        : FDialect(dialect), FTable(table), FColumns(columns) {}

    TBoundSQL Insert(const TRowValues& values) const;
    /// Under a number of its own, in a column that the server numbers and goes on numbering.
    TBoundSQL InsertNumbered(const TColumnValue& number, const TRowValues& values) const;
    /// Of the rows that have the key's value, and meet the condition if there is one.
    TBoundSQL Update(const TRowValues& values, const TColumnValue& key,
                     const QString& condition = {}) const;
    /// All or none, in batches. The rows have the same columns.
    void InsertAll(TDbConnection& connection, const std::vector<TRowValues>& rows) const;

private:
    QVariant Fitted(const TColumnValue& value) const;
    QString Place(const TColumnValue& value, QVariantList& bound) const;

    TDialect FDialect;
    QString FTable;
    TFieldDefs FColumns;
};

// Names

/// Letters of any alphabet, digits and "_", with no digit first.
bool IsIdentifier(const QString& name);
/// Answers the name of a table or column that a caller gave; raises EDatabaseError unless it is an
/// identifier.
const QString& CheckedName(const QString& name);

// Expressions that differ between the servers

QString SQL_NOW(TDialect dialect);
QString SQL_LENGTH(TDialect dialect, const QString& value); ///< 0 for null
/// A date and time as the text "yyyy-mm-dd hh:nn:ss".
QString DateAsTextSQL(TDialect dialect, const QString& column);

// Queries

/// Points it at a table whose rows can be changed; it stays closed.
void SelectWholeTable(TQuery& query, const QString& table, const QString& keyFields);
/// Opens it with the values for `:1`, `:2` …; false when it has no row.
bool OpenQuery(TQuery& query, const QString& sql, const QVariantList& values = {});
/// Opens it on all columns of the rows that have the key's value; false when there is none.
bool OpenRow(TQuery& query, const QString& table, const TColumnValue& key);
bool RowExists(TDbConnection& connection, const QString& table, const TColumnValue& key);
int DeleteRows(TDbConnection& connection, const QString& table, const TColumnValue& key);

/// Appends a row with these values to a dataset, and posts it.
void AppendRow(TDataSet& rows, const TRowValues& values);
void ChangeRow(TDataSet& rows, const TRowValues& values); ///< the current one
