#pragma once

#include "foundation/sql/schema.h"

#include <QStringList>
#include <QVariant>

#include <vector>

// Tables described as data. Creating them, upgrading them and the spelling of their columns are
// made from the description, in every dialect.

/// How a column is to be, written as a chain: WideText(20).Required().Default("NO").
struct TColumnType {
    TColoanaSQL Definition;
    // What the rows get that are there when an upgrade adds the column: a value, or an expression
    // over their other columns
    QVariant Fill;
    QString FillExpression;

    TColumnType Required() const; ///< NOT NULL
    TColumnType Default(const QString& text) const;
    TColumnType Filled(const QVariant& value) const;
    TColumnType FilledFrom(const QString& expression) const;
    TColumnType Fixed() const; ///< a text of fixed length: CHAR on MySQL
};

/// The types, for descriptions that say `using namespace column`. Texts have their length in
/// characters.
namespace column {

TColumnType WideText(int length); ///< holds Unicode on every server
TColumnType WideMemo(int length);
TColumnType AnsiText(int length); ///< for codes, marks and numbers
/// An 8-bit text in the database's own character set: for keys that are compared across tables and
/// databases.
TColumnType KeyText(int length);
TColumnType Flag();      ///< "X" for yes; empty or null for no
TColumnType FixedFlag(); ///< the same as a text of fixed length
TColumnType Integer();
TColumnType BigInteger();
TColumnType Number();
TColumnType Decimal(int digits, int precision = 2); ///< all digits, and those after the point
TColumnType DateTime();
TColumnType Blob(int bytes);
TColumnType Counter(); ///< the server gives each row the next number; it needs an index of its own

} // namespace column

struct TColumnDef {
    QString Name;
    TColumnType Type;
};

struct TIndexDef {
    QString Name;
    QString Columns; ///< separated by ","
    bool Unique = false;
};

struct TTableDef {
    QString Name;
    std::vector<TColumnDef> Columns;
    std::vector<TIndexDef> Indexes;
    /// Rows that an empty table gets, as "(Cod) VALUES ('0')".
    QStringList FirstRows = {};

    /// The same table under another name, such as that of a year.
    TTableDef Named(const QString& name) const;
    TTableDef& Add(const std::vector<TColumnDef>& columns);
};

/// The statement that makes the table. On MySQL it holds the indexes too, unless only columns are
/// asked for; elsewhere they have statements of their own.
QString CreateTableSQL(TDialect dialect, const TTableDef& table,
                       TModCreareTabelSQL mode = mctsqlComplet,
                       const QString& mySqlEngine = "InnoDB");

/// Makes the table, whole or not at all, or the part of it that `mode` tells. Errors pass as
/// EDatabaseError.
void CreateTable(TDbConnection& connection, const TTableDef& table,
                 TModCreareTabelSQL mode = mctsqlComplet, const QString& mySqlEngine = "InnoDB");

/// Makes the table when it is missing; otherwise adds what it lacks of columns and indexes, and
/// widens texts that are too short, or hold too few letters. Rows stay. It can be repeated, also
/// after it was broken off, and another program may do the same at once; but while columns are
/// filled, a TServerLock has to keep the others out.
void UpgradeTable(TDbConnection& connection, const TTableDef& table,
                  const QString& mySqlEngine = "InnoDB");

/// Gives a column that the table has the type of its description. The values are converted.
void RetypeColumn(TDbConnection& connection, const TTableDef& table, const QString& column);

/// Lets queries answer the columns of these tables as they are spelled here, also on PostgreSQL,
/// which forgets it (platform/data/spelling.h).
void RegisterSpellings(const std::vector<TTableDef>& tables);
