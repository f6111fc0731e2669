#pragma once

#include "foundation/sql/schema.h"

// The statements behind the schema changes, apart from running them.

QString Quoted(const QString& text); ///< a column's default

QString AddColumnSQL(TDialect dialect, const QString& table, const QString& column,
                     const TColoanaSQL& definition);
/// Not for SQLite, which can't. `present` is the column as it is.
QString ChangeColumnSQL(TDialect dialect, const QString& table, const TFieldDef& present,
                        const TColoanaSQL& definition);
/// SQL Server keeps a column's default apart.
QString AddDefaultSQL(const QString& table, const QString& column, const QString& value);
QString DropColumnSQL(TDialect dialect, const QString& table, const QString& column);

/// The name of an index on the server.
QString IndexNameSQL(TDialect dialect, const QString& table, const QString& name);
QString CreateIndexSQL(TDialect dialect, const QString& table, const QString& name,
                       const QString& columns, TIndexOptions options);
QString DropIndexSQL(TDialect dialect, const QString& table, const QString& name);

/// The database or schema that stands before a table's name; empty without one.
QString TableQualifier(const QString& table);
QString BareTableName(const QString& table);
