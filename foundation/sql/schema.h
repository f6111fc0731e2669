#pragma once

#include "platform/data/connection.h"
#include "platform/data/field_defs.h"

#include <functional>
#include <optional>

// Changes of tables in the four dialects. Each can run any number of times, also in two programs at
// once: what is there already counts as done. Server errors pass to the caller as EDatabaseError.

/// What a routine that writes a table has to make.
enum TModCreareTabelSQL {
    mctsqlComplet, ///< the columns, then the indexes
    mctsqlCampuri, ///< only the columns
    mctsqlIndex,   ///< only the indexes
};

/// The type of a column in the dialect, such as "NVARCHAR(20)"; "???" for a kind without one.
QString TipColoanaSQL(TDialect dialect, TFieldKind kind, int size = 0, bool variableLength = true);

/// How a column is to be.
struct TColoanaSQL {
    TFieldKind Kind = TFieldKind::Unknown;
    int Size = 0;
    bool VariableLength = true;
    bool NotNull = false;
    std::optional<QString> Default = {}; ///< the text of its DEFAULT, without quotes
    /// MySQL: an 8-bit text in the database's own character set instead of latin1. Columns that are
    /// compared across tables need the same one, or no index helps.
    bool DatabaseCharacterSet = false;
    int Precision = 2; ///< digits after the point of a decimal number
};

/// What stands behind a column's name: "VARCHAR(1) NOT NULL DEFAULT ''". MySQL's TEXT and BLOB
/// types get no default, since older servers refuse it.
QString DefinitieColoanaSQL(TDialect dialect, const TColoanaSQL& definition);

/// Makes a table, or a part of it, under the name given. SQLite can't change a column: its table is
/// written anew by this routine and the rows are copied.
using TRecreareTabelSQL = std::function<void(const QString& table, TModCreareTabelSQL mode)>;

/// Of a MySQL table, the texts that hold only the letters of one code page. TDbConnection::Columns
/// answers them as wide ones, since that is how queries get them.
QStringList ColoaneDe8Biti(TDbConnection& connection, const QString& table);

/// The texts of new MySQL tables and columns get default collations, which are the server's own
/// after a move to another one or to a newer version. Makes them those of the tables that the
/// table's database has, with which new ones are compared. What changes columns does it by itself.
void KeepCollations(TDbConnection& connection, const QString& table);

// `present` are the columns that the table has (TDbConnection::Columns), read once for many
// changes.

/// Adds the columns (names separated by ";" or ","), and sets them to `fill` in every row when it
/// is valid. False when the table has the first of them.
bool AdaugaColoanaTabel(TDbConnection& connection, const QString& table, const TFieldDefs& present,
                        const QString& columns, const TColoanaSQL& definition,
                        const QVariant& fill = {});

/// Changes a column whose type or size differs. False when there was nothing to do, also for a wide
/// text asked as 8-bit text of the same size.
bool ModificaColoanaTabel(TDbConnection& connection, const QString& table,
                          const TFieldDefs& present, const QString& column,
                          const TColoanaSQL& definition, const TRecreareTabelSQL& recreate = {});
/// Changes the column whatever it is now.
bool ModificaColoanaTabel(TDbConnection& connection, const QString& table, const QString& column,
                          const TColoanaSQL& definition, const TRecreareTabelSQL& recreate = {});

/// False when the table didn't have the column.
bool StergeColoanaTabel(TDbConnection& connection, const QString& table, const TFieldDefs& present,
                        const QString& column, const TRecreareTabelSQL& recreate = {});

enum class TIndexOption {
    Unique = 1,
    Replace = 2,           ///< an index of that name is made anew
    DiscardDuplicates = 4, ///< MySQL keeps one row of each key; elsewhere duplicates raise
};
Q_DECLARE_FLAGS(TIndexOptions, TIndexOption)
Q_DECLARE_OPERATORS_FOR_FLAGS(TIndexOptions)

/// Makes an index on `columns` (separated by ","). False when the table has one of that name. Names
/// belong to their table: SQL Server, PostgreSQL and SQLite get the table's name in front of them.
bool CreazaIndex(TDbConnection& connection, const QString& table, const QString& name,
                 const QString& columns, TIndexOptions options = {});
/// Nothing when the table has no such index.
void StergeIndex(TDbConnection& connection, const QString& table, const QString& name);
bool IndexExista(TDbConnection& connection, const QString& table, const QString& name);

bool ProceduraExista(TDbConnection& connection, const QString& schema, const QString& procedure);
