/*
 * Makes, finds, renames and drops single tables, and stores datasets in tables shaped after them.
 * The design tables go through CreateTableIfMissing, which takes the schema lock and lowers the
 * stored version before it makes anything; the functions for years and months call it with names
 * from the table_names functions. A new list of a year is also filled from its old local file.
 * Tables for datasets are described from the dataset's own fields and go straight to UpgradeTable.
 */
#include "engine/designdb/schema/tables.h"

#include "engine/designdb/database.h"
#include "engine/designdb/lists/extra_fields.h"
#include "engine/designdb/schema/local_files.h"
#include "engine/designdb/statements.h"
#include "foundation/data/marks.h"
#include "foundation/design-tables/tables.h"
#include "foundation/records/program_version.h"

#include <QRegularExpression>

namespace {

// What may follow the base name in a table's name: "_2024" for a year, "_2024_03" for a month,
// "01" or "100" for a number. Without a period nothing may follow.
QString SuffixPattern(const QString& base) {
    switch (PeriodOfTable(base)) {
    case TTablePeriod::Year:
        return base == "Oferte" ? "_(\\d{4}|Temp)" : "_\\d{4}";
    case TTablePeriod::Month:
        return "_\\d{4}_\\d\\d";
    case TTablePeriod::Number:
        return "\\d{2,}";
    case TTablePeriod::None:
        break;
    }
    return {};
}

/// A list of a year, and the table of its files. They take over what an older installation kept in
/// a file of that name.
void CreateYearOfList(TDateLoc& db, const TTableDef& list, const TTableDef& files) {
    // Both tables must exist before the copying, which writes to both. A list that was there
    // already is not filled, as its rows may be in use.
    const bool isNew = CreateTableIfMissing(db, list);
    CreateTableIfMissing(db, files);
    if (isNew)
        UmpleSQLDinCDS(db, list.Name, files.Name);
}

TRowValues ValuesOfRow(const TDataSet& rows) {
    TRowValues values;
    for (int field = 0; field < rows.FieldCount(); ++field) {
        const QVariant value = rows.Field(field).Value();
        // Flags are stored as marks; a null flag stays null and is not taken for false.
        const bool isFlag = value.typeId() == QMetaType::Bool && !value.isNull();
        values.append({rows.Field(field).Name(), isFlag ? MarkIf(value.toBool()) : value});
    }
    return values;
}

} // namespace

TSchemaLock::TSchemaLock(TDateLoc& db)
    : TTablesLock(db.ucDL, "design tables of " + db.ucDL.Settings().Database) {}

bool CreateTableIfMissing(TDateLoc& db, const TTableDef& table) {
    if (db.TableExists(table.Name))
        return false;
    const TSchemaLock lock(db);
    // Asked again under the lock, because another engine may have made the table while this one
    // waited for it.
    if (db.TableExistsNow(table.Name))
        return false;
    // Comes before the table is made: should the work break off in between, the lower version is
    // already stored, and a newer program will still upgrade.
    ScrieVersiuneActualaDacaEsteMaiMica(db);
    UpgradeTable(db.ucDL, table, db.FMySQLDefaultEngine);
    ActualizeazaCampuriSupOfCom(db, table);
    return true;
}

void ScrieVersiuneActualaDacaEsteMaiMica(TDateLoc& db) {
    // A stored version that is equal or lower stays, so an upgrade still due is not skipped.
    if (db.TableExists("OV_Ver"))
        db.ucDL.Execute("UPDATE OV_Ver SET Ver=:1 WHERE Ver > :1", {VersiuneCurenta().ToInteger()});
}

bool SeteazaTabelOferte(TDateLoc& db, const QDateTime& date, bool createsMissing) {
    const QString offers = NumeTabelOferte(date);
    const QString files = NumeTabelOferte2(date);
    // A year counts as present only with both its tables. If one is missing and may not be made,
    // nothing is changed; if both are there, the three tables below are made even without
    // createsMissing.
    if (!db.TableExistsNow(offers) || !db.TableExistsNow(files)) {
        if (!createsMissing)
            return false;
        CreateYearOfList(db, TabelOferte().Named(offers), TabelOferte2().Named(files));
    }
    CreateTableIfMissing(db, TabelConsumElement().Named(NumeTabelConsumElement(date)));
    CreateTableIfMissing(db,
                         TabelConsumElementComplet().Named(NumeTabelConsumElementComplet(date)));
    CreateTableIfMissing(db, TabelElemente().Named(NumeTabelElemente(date)));
    return true;
}

bool SeteazaTabelComenziEx(TDateLoc& db, const QDateTime& date, bool createsMissing) {
    if (createsMissing)
        CreateYearOfList(db, TabelComenziEx().Named(NumeTabelComenziEx(date)),
                         TabelComenziEx2().Named(NumeTabelComenziEx2(date)));
    // Asks the database afterwards, so the answer holds whether or not the table was just made.
    return db.TableExistsNow(NumeTabelComenziEx(date));
}

void CreazaTabelMiscariDacaNuExista(TDateLoc& db, const QDateTime& date) {
    CreateTableIfMissing(db, TabelMiscari().Named(NumeTabelMiscari(date)));
}

std::vector<TPresentTable> PresentTables(TDateLoc& db) {
    const QStringList names = db.ucDL.TableNames({}, true);
    std::vector<TPresentTable> tables;
    for (const TTableDef& table : DesignTables()) {
        // The ends of the pattern matter: without the last one, "Comenzi" would also find
        // "ComenziEx_2024". Case is ignored because some servers store names in lower case; the
        // definition gets the name as the database has it, and Base the described one.
        const QRegularExpression pattern('^' + table.Name + SuffixPattern(table.Name) + '$',
                                         QRegularExpression::CaseInsensitiveOption);
        for (const QString& name : names.filter(pattern))
            tables.push_back({table.Name, table.Named(name)});
    }
    return tables;
}

void DropTable(TDbConnection& connection, const QString& table) {
    connection.Execute("DROP TABLE " + CheckedName(table));
}

bool DropTableIfExists(TDbConnection& connection, const QString& table) {
    if (!connection.TableExists(table, {}, true))
        return false;
    DropTable(connection, table);
    return true;
}

QString RenameTableSQL(TDialect dialect, const QString& table, const QString& newName) {
    // SQL Server has no RENAME in ALTER TABLE and needs its procedure, which takes the names as
    // quoted texts.
    const char* form = dialect == TDialect::SqlServer ? "EXEC sp_rename '%1', '%2'"
                                                      : "ALTER TABLE %1 RENAME TO %2";
    return QString(form).arg(CheckedName(table), CheckedName(newName));
}

void RenameTable(TDbConnection& connection, const QString& table, const QString& newName) {
    connection.Execute(RenameTableSQL(connection.Dialect(), table, newName));
}

void CreazaSiActualizeazaTabelSQLDupaCDS(TDateLoc& db, const TDataSet& rows, const QString& table,
                                         int keyFieldCount) {
    TTableDef described{CheckedName(table), {}, {}};
    QStringList key;
    for (int index = 0; index < rows.FieldCount(); ++index) {
        const TField& field = rows.Field(index);
        const TColoanaSQL definition{.Kind = field.Kind(), .Size = field.Size()};
        described.Add({{CheckedName(field.Name()), {definition, {}, {}}}});
        // The first fields make up the key: of Cod, Culoare and Pret with a count of 2, the index
        // is on "Cod,Culoare". With 0 there is no index.
        if (index < keyFieldCount)
            key.append(field.Name());
    }
    if (!key.isEmpty())
        described.Indexes = {{"PrimaryIdx", key.join(',')}};
    UpgradeTable(db.ucDL, described, db.FMySQLDefaultEngine);
    // The table may be new, so what is remembered about existing tables no longer holds.
    db.TableExistsReset();
}

void SalveazaCDSInTabel(TDateLoc& db, TDataSet& rows, const QString& table) {
    CreazaSiActualizeazaTabelSQLDupaCDS(db, rows, table);
    std::vector<TRowValues> added;
    // The rows are added to those already in the table; saving the same dataset twice stores them
    // twice.
    for (rows.First(); !rows.Eof(); rows.Next())
        added.push_back(ValuesOfRow(rows));
    TTableRows(db, table).InsertAll(db.ucDL, added);
}

void SalveazaCDSInTabelCuUpdate(TDateLoc& db, TDataSet& rows, const QString& table,
                                int keyFieldCount) {
    // Without a key the UPDATE would have no condition, and with nothing but a key it would have
    // nothing to set.
    if (keyFieldCount < 1 || keyFieldCount >= rows.FieldCount())
        throw EDatabaseError("A key is made of some of a table's columns, but not of all");
    // Stays ahead of the transaction, which a change of tables would end on MySQL.
    CreazaSiActualizeazaTabelSQLDupaCDS(db, rows, table, keyFieldCount);
    QStringList key, conditions, changes;
    for (int field = 0; field < rows.FieldCount(); ++field) {
        const QString& name = rows.Field(field).Name();
        if (field < keyFieldCount)
            key.append(name);
        (field < keyFieldCount ? conditions : changes) << name + "=:" + QString::number(field + 1);
    }

    const TTableRows target(db, table);
    TTransaction transaction(db.ucDL);
    TQuery present(db.ucDL);
    // The keys are read once, before anything is written. A row is compared with these and not
    // with rows added in the same run, so the dataset should hold each key once.
    OpenQuery(present, "SELECT " + key.join(", ") + " FROM " + table);
    std::vector<TRowValues> added;
    std::vector<QVariantList> changed;
    for (rows.First(); !rows.Eof(); rows.Next()) {
        const TRowValues row = ValuesOfRow(rows);
        const QVariantList values = target.Insert(row).Values;
        if (present.Locate(key.join(';'), values.first(keyFieldCount)))
            changed.push_back(values);
        else
            added.push_back(row);
    }
    target.InsertAll(db.ucDL, added);
    // The changes wait until the dataset has been read through, so that one statement can run for
    // all of them; without any, it is left out.
    if (!changed.empty())
        db.ucDL.ExecuteMany("UPDATE " + table + " SET " + changes.join(", ") + " WHERE " +
                                conditions.join(" AND "),
                            changed);
    transaction.Commit();
}
