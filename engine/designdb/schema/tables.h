#pragma once

#include "engine/designdb/schema/table_names.h"
#include "foundation/schema/server_lock.h"
#include "foundation/schema/table.h"

class TDataSet;
class TDateLoc;

// Making and removing single tables. Never within a transaction: MySQL commits at each of these.

/// Keeps the other engines from changing tables, as long as it lives. It may be taken again.
class TSchemaLock : public TTablesLock {
public:
    explicit TSchemaLock(TDateLoc& db);
};

/// Makes a described table (foundation/design-tables) under its name, with the plant's own columns
/// if it is a list; false when it was there.
bool CreateTableIfMissing(TDateLoc& db, const TTableDef& table);
/// Lowers the stored version to this program's, so that a newer one upgrades what this one makes.
void ScrieVersiuneActualaDacaEsteMaiMica(TDateLoc& db);

// Whether the year has its tables.
bool SeteazaTabelOferte(TDateLoc& db, const QDateTime& date, bool createsMissing);
bool SeteazaTabelComenziEx(TDateLoc& db, const QDateTime& date, bool createsMissing = false);
void CreazaTabelMiscariDacaNuExista(TDateLoc& db, const QDateTime& date);

/// A table of the database, under its description.
struct TPresentTable {
    QString Base; ///< "Oferte" for Oferte_2024 and Oferte_Temp
    TTableDef Def;
};
std::vector<TPresentTable> PresentTables(TDateLoc& db); ///< of all periods

void DropTable(TDbConnection& connection, const QString& table);
bool DropTableIfExists(TDbConnection& connection, const QString& table);
QString RenameTableSQL(TDialect dialect, const QString& table, const QString& newName);
void RenameTable(TDbConnection& connection, const QString& table, const QString& newName);

// Tables that take the columns and rows of a dataset. Its first columns can be their key.

/// Columns that are there are never narrowed.
void CreazaSiActualizeazaTabelSQLDupaCDS(TDateLoc& db, const TDataSet& rows, const QString& table,
                                         int keyFieldCount = 0);
void SalveazaCDSInTabel(TDateLoc& db, TDataSet& rows, const QString& table);
/// Rows whose key is there are changed, the others added: all or none.
void SalveazaCDSInTabelCuUpdate(TDateLoc& db, TDataSet& rows, const QString& table,
                                int keyFieldCount);
