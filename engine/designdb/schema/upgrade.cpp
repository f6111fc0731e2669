/*
 * Brings the design database to the layout that the program describes, while holding a schema
 * lock. Older tables are taken over and converted first, then missing ones are made, and at last
 * the present ones get the columns and indexes they lack. What has been done is kept in the
 * database itself, as the number in OV_Ver and as marks in SetariDateLoc, so that later starts can
 * skip finished work. Steps store their marks after their work, which makes an interrupted one run
 * again.
 */
#include "engine/designdb/schema/upgrade.h"

#include "engine/core/engine_base.h"
#include "engine/designdb/database.h"
#include "engine/designdb/schema/local_files.h"
#include "engine/designdb/schema/old_versions.h"
#include "engine/designdb/schema/tables.h"
#include "engine/designdb/statements.h"
#include "foundation/design-tables/tables.h"
#include "foundation/records/program_version.h"
#include "foundation/schema/period_names.h"
#include "foundation/translation/messages.h"
#include "platform/data/row_reader.h"

namespace {

// Kept in the database as ServerDBVer. A database with a lower mark goes through all its present
// tables again, so a changed description reaches existing tables when this number rises.
constexpr int LayoutMark = 17010; ///< of the tables as they are described
constexpr int TemporaryOfferHours = 240;

// Without SetariDateLoc the engine stays InnoDB, and without a DefaultENGINE row it is MyISAM. A
// setting that is no identifier is reported and leaves InnoDB, as the name would go into a
// statement unquoted.
void SeteazaMotorMySQL(TDateLoc& db) {
    db.FMySQLEngineChanged = false;
    db.FMySQLDefaultEngine = "InnoDB";
    if (db.Dialect() != TDialect::MySql || !db.TableExists("SetariDateLoc"))
        return;
    const QVariant wanted = StoredMark(db, "MySQL", "DefaultENGINE", "ValStr");
    if (!wanted.isValid()) {
        db.FMySQLDefaultEngine = "MyISAM";
    } else if (!IsIdentifier(wanted.toString())) {
        db.FOVEng.ShowMessage(
            QString("\"%1\" is not the name of a storage engine").arg(wanted.toString()));
    } else {
        db.FMySQLDefaultEngine = wanted.toString();
        if (StoredMark(db, "MySQL", "CurrentENGINE", "ValStr").toString() == wanted.toString())
            return;
        db.FMySQLEngineChanged = true;
        // Reads FMySQLDefaultEngine, which therefore has to be set before. CurrentENGINE is stored
        // afterwards, so tables left over by a failure are changed at the next start.
        ActualizeazaMySQLTableEngine(db, db.ucDL.TableNames());
        StoreMark(db, "MySQL", "CurrentENGINE", "ValStr", wanted);
    }
}

QString NameForPeriod(const QString& base, const QDate& date) {
    switch (PeriodOfTable(base)) {
    case TTablePeriod::Year:
        return YearlyName(base, date.year());
    case TTablePeriod::Month:
        return MonthlyName(base, date);
    case TTablePeriod::Number:
        return NumberedName(base, 1);
    case TTablePeriod::None:
        break;
    }
    return base;
}

/// Where offers stand that reports need a row of, and that have none.
void PrepareTemporaryOffers(TDateLoc& db, const QDateTime& now) {
    if (CreateTableIfMissing(db, TabelOferte().Named("Oferte_Temp")))
        return;
    // The local file is emptied. On a server, where others may be at work, rows stay for 240
    // hours: on 15 March those made before 5 March go.
    if (db.IsSqlite())
        db.ucDL.Execute("DELETE FROM Oferte_Temp");
    else
        db.ucDL.Execute("DELETE FROM Oferte_Temp WHERE DataCreare < :1",
                        {now.addSecs(-TemporaryOfferHours * 3600)});
}

void CreateMissingTables(TDateLoc& db) {
    // One time serves the whole run, so that tables made around midnight still get names of the
    // same period.
    const QDateTime now = db.DataDePeServer();
    if (!db.TableExists("CodUnicOferta"))
        CreeazaTabeleDinFisiereLocale(db, now);
    SeteazaTabelOferte(db, now, true);
    SeteazaTabelComenziEx(db, now, true);
    // Tables of a period are made for the current one, so the first start in a new month or year
    // adds its tables.
    for (const TTableDef& table : DesignTables())
        CreateTableIfMissing(db, table.Named(NameForPeriod(table.Name, now.date())));
    PrepareTemporaryOffers(db, now);
}

void ReportDuplicates(TDateLoc& db, const QString& table, const TIndexDef& index) {
    const QString key = index.Columns.split(',').join(", ");
    QString text = QString("In tabelul %1 sunt articole duble dupa cheia: %2\r\n").arg(table, key);
    // Lists each repeated key once, not its rows: with the keys 1, 1 and 2 the message names just
    // "1".
    TRowReader rows(db.ucDL,
                    QString("SELECT %1 FROM %2 GROUP BY %1 HAVING COUNT(*) > 1").arg(key, table));
    while (rows.Next()) {
        QStringList values;
        for (int field = 0; field < rows.Fields().Count(); ++field)
            values.append('"' + rows.Row().AsString(field) + '"');
        text += values.join(", ") + "\r\n";
    }
    db.FOVEng.ShowMessage(text);
}

/// A unique one is left out while rows repeat its key: then it answers false.
bool AddIndex(TDateLoc& db, const QString& table, const TIndexDef& index) {
    try {
        CreazaIndex(db.ucDL, table, index.Name, index.Columns,
                    index.Unique ? TIndexOption::Unique : TIndexOptions());
        return true;
    } catch (const EDatabaseError& error) {
        // Any other error goes on to the caller and ends the upgrade before the version and the
        // mark are stored.
        if (error.Kind() != EDatabaseError::TKind::KeyViolation)
            throw;
        ReportDuplicates(db, table, index);
        return false;
    }
}

/// Answers whether it is whole now.
bool UpgradePresentTable(TDateLoc& db, TPresentTable table, int version) {
    db.FOVEng.AfiseazaMesajStare(db.FOVEng.RS().rsSeActualizeazaDateleLocale + " - " +
                                 table.Def.Name);
    // The indexes come last, but for a counter's, which belongs to its column.
    const std::vector<TIndexDef> indexes = std::exchange(table.Def.Indexes, {});
    // Compares the index's whole column list with a column's name. An index on a counter ID is
    // thus skipped below, but one on "ID,Cod" is no column and is added.
    const auto isCounter = [&](const QString& name) {
        const auto column = std::ranges::find(table.Def.Columns, name, &TColumnDef::Name);
        return column != table.Def.Columns.end() &&
               column->Type.Definition.Kind == TFieldKind::AutoIncrement;
    };
    // The columns are read here, before UpgradeTable changes them.
    const TOlderTable older{table, indexes, db.ucDL.Columns(table.Def.Name), version};

    PrepareOlderTable(db, older);
    UpgradeTable(db.ucDL, table.Def, db.FMySQLDefaultEngine);
    FinishOlderTable(db, older);
    bool isWhole = true;
    for (const TIndexDef& index : indexes)
        if (!isCounter(index.Columns))
            isWhole &= AddIndex(db, table.Def.Name, index);
    return isWhole;
}

void ActualizeazaTabelele(TDateLoc& db) {
    const TZDVersion program = VersiuneCurenta();
    const int version = StoredVersion(db);
    // Both must hold to skip the work. A stored 17002001 gives 17, which is enough for a program
    // of major version 17 but not for 18. Without OV_Ver the version is 0.
    if (StoredMark(db, "ServerDBVer", "Value", "ValInt").toInt() >= LayoutMark &&
        version / 1000000 >= program.Major)
        return;
    bool areWhole = true;
    for (const TPresentTable& table : PresentTables(db))
        areWhole &= UpgradePresentTable(db, table, version);
    // OV_Ver holds one row, hence no WHERE; the row is inserted when there was none to update.
    if (db.ucDL.Execute("UPDATE OV_Ver SET Ver=:1", {program.ToInteger()}) == 0)
        db.ucDL.Execute("INSERT INTO OV_Ver (Ver) VALUES (:1)", {program.ToInteger()});
    if (areWhole) // else the next start tries again
        StoreMark(db, "ServerDBVer", "Value", "ValInt", LayoutMark);
}

} // namespace

// The order matters. Conversion comes before missing tables are made, so it handles the older ones
// alone, and the MySQL engine is settled before UpgradeTable is given it. Tables come and go in
// between, hence the reset at both ends.
void PregatesteTabelele(TDateLoc& db) {
    const TSchemaLock lock(db);
    db.TableExistsReset();
    TakeOverOlderTables(db);
    ConvertesteLaUnicode(db);
    SeteazaMotorMySQL(db);
    db.FOVEng.AfiseazaMesajStare("......");
    CreateMissingTables(db);
    ActualizeazaTabelele(db);
    db.TableExistsReset();
}

int StoredVersion(TDateLoc& db) {
    return db.TableExists("OV_Ver") ? db.ucDL.QueryValue("SELECT Ver FROM OV_Ver").toInt() : 0;
}

QVariant StoredMark(TDateLoc& db, const QString& category, const QString& name,
                    const QString& column) {
    if (!db.TableExists("SetariDateLoc"))
        return {};
    return db.ucDL.QueryValue("SELECT " + CheckedName(column) +
                                  " FROM SetariDateLoc WHERE Categorie=:1 AND Denumire=:2",
                              {category, name});
}

void StoreMark(TDateLoc& db, const QString& category, const QString& name, const QString& column,
               const QVariant& value) {
    // The places are numbered, so one list serves both statements, although the UPDATE names :3
    // first.
    const QVariantList values{category, name, value};
    // This check also covers the INSERT below, which puts the same column name into its text.
    if (db.ucDL.Execute("UPDATE SetariDateLoc SET " + CheckedName(column) +
                            "=:3 WHERE Categorie=:1 AND Denumire=:2",
                        values) == 0)
        db.ucDL.Execute("INSERT INTO SetariDateLoc (Categorie, Denumire, " + column +
                            ") VALUES (:1, :2, :3)",
                        values);
}

void ActualizeazaMySQLTableEngine(TDateLoc& db, const QStringList& tables) {
    const QString& engine = CheckedName(db.FMySQLDefaultEngine);
    for (const QString& table : tables) {
        // Each part between dots must be an identifier: "shop.Comenzi" passes, "shop.old-data" is
        // skipped.
        if (!std::ranges::all_of(table.split('.'), IsIdentifier))
            continue; // none of ours
        db.FOVEng.AfiseazaMesajStare(db.FOVEng.RS().rsSeActualizeazaDateleLocale + " (change to " +
                                     engine + ": " + table + ')');
        db.ucDL.Execute("ALTER TABLE " + table + " ENGINE = " + engine);
    }
}
