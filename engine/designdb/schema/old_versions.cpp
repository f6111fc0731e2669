/*
 * Brings tables of older versions to the present form where adding columns and indexes is not
 * enough. Tables with former names are renamed or copied first; then a table passes through
 * Prepare before it gets its new columns and through Finish afterwards. Prepare removes what would
 * hinder the change and saves values whose columns are about to go, while Finish changes types and
 * fills new columns. Both decide by the table's base name, the version of the data and the columns
 * found before the upgrade, as nothing else is carried from one phase to the other.
 */
#include "engine/designdb/schema/old_versions.h"

#include "engine/core/engine_base.h"
#include "engine/core/variables.h"
#include "engine/designdb/database.h"
#include "engine/designdb/people/rights.h"
#include "engine/designdb/statements.h"
#include "foundation/records/program_version.h"
#include "foundation/sql/text.h"

namespace {

/// The steps for one table.
class TOlderSteps : private TOlderTable {
public:
    TOlderSteps(TDateLoc& db, const TOlderTable& table) : TOlderTable(table), FDb(db) {}

    void Prepare();
    void Finish();

private:
    bool Is(const QStringList& bases) const { return bases.contains(Base); }
    // Tells of the columns before the upgrade, even in Finish: a column that was added in between
    // still counts as lacking, which is how Finish knows that it must be filled.
    bool Had(const QString& column) const { return Found.IndexOf(column) >= 0; }
    TFieldKind KindOf(const QString& column) const {
        return Had(column) ? Found[Found.IndexOf(column)].Kind : TFieldKind::Unknown;
    }
    // Version 0 does not count as old here, so such a table keeps its columns.
    bool HadSalesman(int before) const {
        return Version > 0 && Version < before && Had("Vanzator");
    }
    // Changes the whole table unless the text brings its own WHERE, as several callers' texts do.
    void Set(const QString& changes) { FDb.ucDL.Execute("UPDATE " + Def.Name + " SET " + changes); }

    void DropColumns(const QStringList& columns);
    void DropIndexesWith(const QString& column);
    void DropIndexesOfShortColumns();
    void Retype(const QString& column);
    void MakeClientKeys();
    void CheckRightsCanBeRead();
    void FillRights();
    void FillDatesAsTexts();
    void TidyStock();

    TDateLoc& FDb;
};

void TOlderSteps::Prepare() {
    if (Is({"Clienti"}) && HadSalesman(3002003))
        MakeClientKeys();
    if ((Is({"Comenzi", "ComenziEx"}) && HadSalesman(3002003)) ||
        (Is({"Miscari"}) && HadSalesman(3003004)))
        DropColumns({"Vanzator", "CodClient"});
    // Has to run before the new columns are made, because it takes their absence as the sign that
    // the rights are still to be taken over.
    if (Is({"UsersList"}))
        CheckRightsCanBeRead();
    if (Is({"UsersList", "UserSettings"}))
        FDb.ucDL.Execute("DELETE FROM " + Def.Name + " WHERE UserName IS NULL");
    if (Is({"SetariMasini", "SetariMasiniCuVar"})) {
        FDb.ucDL.Execute("DELETE FROM " + Def.Name + " WHERE DenumireDoc IS NULL");
        DropColumns({"swMaiMulteLungBara"});
    }
    if (Is({"SetariBarlux"})) // they are the machine's now
        DropColumns({"ConsPierdTotala", "GrosimeDisc", "GrosimeDiscDubla", "PierdereLaInceput",
                     "PierdereLaSfarsit", "Domeniu1"});
    if (Is({"Stoc"}))
        StergeIndex(FDb.ucDL, Def.Name, "Cod");
    if (Is({"Optimizari_Detalii"})) {
        StergeIndex(FDb.ucDL, Def.Name, "FisierOpti");
        if (!Had("SufixCod"))
            StergeIndex(FDb.ucDL, Def.Name, "FisierOpti2");
    }
    // Done while the column is still text: it gets the first 8 characters of the offer's id, and
    // Finish then changes its type. Files taken over get the same value from ValueFromFile.
    if (Is({"Oferte"}) && IsTextKind(KindOf("CreatIn")))
        Set("CreatIn=SUBSTRING(IDUnicOferta, 1, 8)");
    if (FDb.Dialect() == TDialect::SqlServer)
        DropIndexesOfShortColumns();
}

void TOlderSteps::Finish() {
    if (Is({"Oferte", "Comenzi", "ComenziEx"}) && Version == 4002049)
        Set("AreFeronerieDeUsa = NULL");
    // KindOf still answers with the old kind here, so this meets the same tables that Prepare
    // filled.
    if (Is({"Oferte"}) && IsTextKind(KindOf("CreatIn")))
        Retype("CreatIn");
    if (Is({"ComenziEx"}) && Version > 1 && Version <= 14000066)
        Retype("DocumenteListate");
    if (FDb.Dialect() == TDialect::SqlServer && Had("Elemente"))
        Retype("Elemente"); // groups of accessories have names in Unicode
    if (Is({"Dealer"}) && IsNumberKind(KindOf("NrCheie")))
        Retype("NrCheie");
    for (const char* column : {"Introducere", "Incheiere"})
        if (Is({"IntInc"}) && IsTextKind(KindOf(column)))
            Retype(column);
    if (Is({"Logo"})) // numbers may repeat there
        CreazaIndex(FDb.ucDL, Def.Name, "NrUnic", "NrUnic");
    if (Is({"UsersList"}))
        FillRights();
    if (Is({"StocProfile"}))
        TidyStock();
    FillDatesAsTexts();
}

void TOlderSteps::DropColumns(const QStringList& columns) {
    for (const QString& column : columns) {
        // SQLite gets a plain ALTER TABLE, which fails for a column that isn't there, hence the
        // test with Had.
        if (!FDb.IsSqlite())
            StergeColoanaTabel(FDb.ucDL, Def.Name, Found, column);
        else if (Had(column))
            FDb.ucDL.Execute("ALTER TABLE " + Def.Name + " DROP COLUMN " + column);
    }
}

void TOlderSteps::DropIndexesWith(const QString& column) {
    for (const TIndexDef& index : Indexes)
        if (index.Columns.split(',').contains(column))
            StergeIndex(FDb.ucDL, Def.Name, index.Name);
}

/// SQL Server changes no column that an index has.
void TOlderSteps::DropIndexesOfShortColumns() {
    for (const TColumnDef& column : Def.Columns)
        if (IsTextKind(KindOf(column.Name)) &&
            Found[Found.IndexOf(column.Name)].Size < column.Type.Definition.Size)
            DropIndexesWith(column.Name);
}

void TOlderSteps::Retype(const QString& column) {
    DropIndexesWith(column);
    RetypeColumn(FDb.ucDL, Def, column);
}

/// Clients were known by their salesman and a code of his.
void TOlderSteps::MakeClientKeys() {
    using namespace column;
    // Both columns are added ahead of the general upgrade, because they must be filled while
    // Vanzator and CodClient can still be read.
    AdaugaColoanaTabel(FDb.ucDL, Def.Name, Found, "IDUnicClient", WideText(20).Definition);
    AdaugaColoanaTabel(FDb.ucDL, Def.Name, Found, "CreatDe", WideText(70).Definition);
    TQuery clients(FDb.ucDL);
    SelectWholeTable(clients, Def.Name, "Vanzator;CodClient");
    for (clients.Open(); !clients.Eof(); clients.Next()) {
        const QString salesman = clients.FieldByName("Vanzator").AsString();
        // The key has at most 20 characters. Salesman "ANA" with code "17" gives "ANA17", and the
        // last 15 characters of DataCreare, if there is such a column, fill it up. When salesman
        // and code already take 20, nothing of the date is added.
        QString key = (salesman + clients.FieldByName("CodClient").AsString()).right(20);
        if (const TField* created = clients.FindField("DataCreare"))
            key += created->AsString().right(20 - key.size());
        ChangeRow(clients, {{"IDUnicClient", key}, {"CreatDe", salesman}});
    }
    // Closed first, so that no open query holds the table while its columns are dropped.
    clients.Close();
    DropColumns({"Vanzator", "CodClient", "DataCreare"});
}

/// Once the columns are there, nothing would tell that they are still to be filled.
void TOlderSteps::CheckRightsCanBeRead() {
    // Nothing to check if there was no enciphered column, if R42 shows that the rights were taken
    // over before, or if the key is at hand.
    if (!Had("Rights") || Had(RightColumn(LastRight)) ||
        !FDb.FOVEng.VarOV().Keys.UserRights.isEmpty())
        return;
    // Without a key the upgrade still goes on if no user has anything in Rights, as nothing would
    // be lost.
    const QString sql =
        "SELECT COUNT(*) FROM UsersList WHERE " + SQL_LENGTH(FDb.Dialect(), "Rights") + " > 0";
    if (FDb.ucDL.QueryValue(sql).toInt() > 0)
        throw Exception("The users' rights can't be taken over: Installation.ini has no key "
                        "\"UserRights\" in [Keys]");
}

void TOlderSteps::FillRights() {
    if (Had(RightColumn(LastRight)))
        return;
    const TTableRows rows(FDb.Dialect(), Def.Name, {});
    TQuery users(FDb.ucDL);
    for (OpenQuery(users, "SELECT UserName, Rights FROM UsersList"); !users.Eof(); users.Next()) {
        const QString name = users.Field(0).AsString();
        TRowValues granted;
        // Columns that were there before are left alone, since their rights may have been changed
        // since. A table that ended at R40 gets only R41 and R42 from the old column.
        for (int right = 0; right <= LastRight; ++right)
            if (!Had(RightColumn(right)) &&
                AreDreptulInBlob(name, right, users.Field(1).AsBytes(), FDb.FOVEng.VarOV().Keys))
                granted.append({RightColumn(right), "X"});
        // A user who gains no right needs no statement, and an UPDATE without changes would not be
        // valid SQL.
        if (!granted.isEmpty())
            rows.Update(granted, {"UserName", name}).Run(FDb.ucDL);
    }
}

void TOlderSteps::FillDatesAsTexts() {
    const TDialect dialect = FDb.Dialect();
    if (Is({"ComenziEx"}) && !Had("IncheiereExec")) {
        // The date's text is cut to year and month and loses its dash: "2024-03-15" becomes
        // "202403", the form that ValueFromFile gives too.
        const QString ended = DateAsTextSQL(dialect, "DataIncheiereExec");
        Set("IncheiereExec=REPLACE(SUBSTRING(" + ended +
            ", 1, 7), '-', '') WHERE DataIncheiereExec IS NOT NULL");
    }
    if (Is({"Miscari"}) && !Had("ID")) {
        const QString done = DateAsTextSQL(dialect, "DataOperare");
        // The ID is the date followed by CodUnic, cut to 25 characters. Rows without CodUnic get
        // the date alone from a second statement, because text joined with NULL generally gives
        // NULL.
        Set("ID=SUBSTRING(" + ConcatSQL(done, "CodUnic", dialect) +
            ", 1, 25) WHERE NOT(CodUnic IS NULL)");
        Set("ID=" + done + " WHERE (CodUnic IS NULL)");
    }
}

void TOlderSteps::TidyStock() {
    if (FDb.IsSqlite() && Version > 1 && Version < 15000074)
        Retype("ID");
    // The millions of a version are its major number: 14000066 / 1000000 is 14. Data of the
    // present major version is left as it is.
    if (Version / 1000000 >= VersiuneCurenta().Major)
        return;
    Set("Bara='' WHERE Bara IS NULL");
    // With the line before, this leaves two values in Bara: empty or "X".
    Set("Bara='X' WHERE NOT(Bara='')");
    Set("Culoare='' WHERE Culoare IS NULL");
    Set("SufixCod='' WHERE SufixCod IS NULL");
}

} // namespace

void TakeOverOlderTables(TDateLoc& db) {
    // The unnumbered table becomes number 01, unless there is a 01 already, whose place it must
    // not take.
    for (const QString table : {"StocProfile", "SetariBarlux"})
        if (db.TableExists(table) && !db.TableExists(table + "01"))
            RenameTable(db.ucDL, table, table + "01");
    if (db.Dialect() == TDialect::MySql && db.TableExists("SetariCNCDeb") &&
        !db.TableExists("SetariMasini")) {
        // LIKE gives the copy the same columns in the same order, which the SELECT * below relies
        // on. The old table stays.
        db.ucDL.Execute("CREATE TABLE SetariMasini LIKE SetariCNCDeb");
        db.ucDL.Execute("INSERT INTO SetariMasini SELECT * FROM SetariCNCDeb");
    }
}

void PrepareOlderTable(TDateLoc& db, const TOlderTable& table) {
    TOlderSteps(db, table).Prepare();
}

void FinishOlderTable(TDateLoc& db, const TOlderTable& table) {
    TOlderSteps(db, table).Finish();
}
