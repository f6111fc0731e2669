/*
 * Checks what connecting does to a database that is older than the program. A test first writes
 * the old state through a bare connection, or as local files, then creates a TTestDesignDatabase
 * on the same database, whose construction connects and upgrades it, and compares columns, rows,
 * indexes and the log. A second Conecteaza shows what happens when the upgrade runs again. The
 * later tests cover columns that a plant defines for itself, saving datasets as tables, the change
 * of character set and engine on MySQL, and the fall back to a local SQLite file.
 */
#include "engine/core/variables.h"
#include "engine/designdb/lists/extra_fields.h"
#include "engine/designdb/people/rights.h"
#include "engine/designdb/schema/tables.h"
#include "engine/designdb/schema/upgrade.h"
#include "engine/designdb/tests/fixture.h"
#include "foundation/design-tables/tables.h"

#include <QDir>

namespace {

/// Each column of each table, with its size.
QMap<QString, int> ColumnSizes(TDbConnection& connection) {
    // A column that isn't text counts as 0 and a text without a limit as INT_MAX, so "at least as
    // large" can be checked with one comparison. Names are lowered because the databases differ in
    // how they report case.
    QMap<QString, int> sizes;
    for (const QString& table : connection.TableNames({}, true))
        for (const TFieldDef& column : connection.Columns(table))
            sizes.insert((table + '.' + column.Name).toLower(), !IsTextKind(column.Kind) ? 0
                                                                : column.Size > 0 ? column.Size
                                                                                  : INT_MAX);
    return sizes;
}

} // namespace

/// A database that the test writes, before an engine sees it.
class Upgrade : public TOnDialect {
protected:
    void Run(const QStringList& statements) {
        for (const QString& sql : statements)
            Old->Execute(sql);
    }

    // The order of these members matters: Old connects through Database, so it is built after it
    // and closed before it.
    TTestEngine Engine;
    std::shared_ptr<TTestDatabase> Database = std::make_shared<TTestDatabase>(GetParam());
    std::unique_ptr<TDbConnection> Old = Database->Connect();
};
ON_EVERY_DATABASE(Upgrade);

TEST_P(Upgrade, GivesEveryTableAllThatANewOneHasAndKeepsTheRest) {
    QMap<QString, int> fresh;
    {
        // A separate database, made new, serves as the measure. It also provides the table
        // definitions from which the old one is built.
        TTestDesignDatabase db(Engine, GetParam());
        fresh = ColumnSizes(db.ucDL);
        // The same tables without every third column, and texts of half their length.
        for (TPresentTable& table : PresentTables(db)) {
            // OV_Ver is written by hand below. SetariDateLoc is missing from the old database
            // altogether, so the upgrade has to make it.
            if (table.Base == "SetariDateLoc" || table.Base == "OV_Ver")
                continue;
            // A column that no definition knows; it shows that the upgrade leaves what a plant has
            // added.
            std::vector<TColumnDef> columns{{"Own", column::WideText(9)}};
            // Kept wherever they occur, whatever their position. The rows inserted below need four
            // of them: IDUnicClient, Cod, Culoare and DenumireDoc.
            const QStringList always{
                "UserName",   "DenumireDoc", "IDUnicClient",      "IDUnicOferta",
                "DataCreare", "DataLivrare", "Culoare",           "Nume",
                "Cod",        "Rights",      "DataIncheiereExec", "DataOperare"};
            for (size_t i = 0; i < table.Def.Columns.size(); ++i) {
                // A copy, so that the changed size goes into the old table alone.
                TColumnDef column = table.Def.Columns[i];
                TColoanaSQL& type = column.Type.Definition;
                // A text of 150 becomes 75 and has to be widened again. Nume becomes 250, more
                // than a new database gives it, and must not be cut back.
                if (IsTextKind(type.Kind) && type.Size > 20 && type.Size <= 200)
                    type.Size = column.Name == "Nume" ? 250 : type.Size / 2;
                // Leaves out the columns at positions 2, 5, 8 and so on, counted from zero, unless
                // they are listed above or number themselves.
                if (i % 3 != 2 || always.contains(column.Name) ||
                    type.Kind == TFieldKind::AutoIncrement)
                    columns.push_back(column);
            }
            table.Def.Columns = columns;
            // First rows are written for the full set of columns and could name some that are now
            // gone.
            table.Def.FirstRows.clear();
            CreateTable(*Old, table.Def, mctsqlCampuri);
        }
    }
    Run({"CREATE TABLE OV_Ver (Ver INTEGER)",
         "INSERT INTO Clienti (Own, IDUnicClient) VALUES ('mine', 'C1')",
         "INSERT INTO StocProfile01 (Own, Cod, Culoare) VALUES ('mine', 'P1', 'Alb')",
         "INSERT INTO SetariMasini (Own, DenumireDoc) VALUES ('mine', 'Saw')"});
    const QMap<QString, int> before = ColumnSizes(*Old);

    // The upgrade happens here.
    TTestDesignDatabase db(Engine, Database);
    const QMap<QString, int> after = ColumnSizes(db.ucDL);
    // Each column must be as wide as in a new database and as wide as it was. A missing one counts
    // as -1, which is below even the 0 of a number.
    for (const QMap<QString, int>& least : {fresh, before})
        for (const QString& column : least.keys())
            EXPECT_GE(after.value(column, -1), least[column]) << column.toStdString();
    for (const QString table : {"Clienti", "StocProfile01", "SetariMasini"})
        EXPECT_EQ(db.Text("SELECT Own FROM " + table), "mine");
    // The inserted row gave only Culoare; the upgrade fills CulBaza from it.
    EXPECT_EQ(db.Text("SELECT CulBaza FROM StocProfile01"), "Alb");
    EXPECT_TRUE(IndexExista(db.ucDL, "Comenzi", "CodUnic"));
    // Compares the millions alone, so the smaller parts of the version can move on without
    // touching this test.
    EXPECT_EQ(StoredVersion(db) / 1000000, 17);

    // Sets the mark back so that the last steps run again on tables that already have everything.
    // They must change no column, report nothing and bring the mark up to 17010.
    StoreMark(db, "ServerDBVer", "Value", "ValInt", 17008);
    db.Conecteaza({.FallsBackToSqlite = false, .Server = Database->Settings()});
    EXPECT_EQ(ColumnSizes(db.ucDL), after);
    EXPECT_EQ(StoredMark(db, "ServerDBVer", "Value", "ValInt").toInt(), 17010);
    EXPECT_EQ(Engine.Log(), QStringList());
}

TEST_P(Upgrade, TakesOverWhatOlderVersionsKeptOtherwise) {
    // Each table holds something that resists a plain change: a repeated key, a NULL in a key, a
    // number that has to become text, a day that is only found inside a key, or a column that has
    // to go.
    Run({"CREATE TABLE Stoc (Cod VARCHAR(20), CodCuloare VARCHAR(20))",
         "INSERT INTO Stoc VALUES ('A1', ''), ('A1', ''), ('A1', 'R'), (NULL, 'R')",
         "CREATE TABLE SetariBarlux (Cod VARCHAR(20), Culoare VARCHAR(20), GrosimeDisc INTEGER)",
         "INSERT INTO SetariBarlux VALUES ('P1', 'Alb', 4), ('P1', 'Alb', 5)",
         "CREATE TABLE Dealer (NrCheie INTEGER)", "INSERT INTO Dealer VALUES (4711)",
         "CREATE TABLE Logo (NrUnic INTEGER)", "INSERT INTO Logo VALUES (1), (1)",
         "CREATE TABLE Oferte_1999 (CreatIn VARCHAR(8), IDUnicOferta VARCHAR(20), DataCreare "
         "TIMESTAMP NULL)",
         "INSERT INTO Oferte_1999 VALUES ('x', '19990304101112123ab4', NULL)",
         "CREATE TABLE Miscari_2001_03 (DataOperare TIMESTAMP NULL, CodUnic INTEGER)",
         "INSERT INTO Miscari_2001_03 VALUES ('2001-03-03 10:11:12', 17)",
         "CREATE TABLE ComenziEx_2001 (DataIncheiereExec TIMESTAMP NULL, DataLivrare TIMESTAMP "
         "NULL)",
         "INSERT INTO ComenziEx_2001 VALUES ('2001-03-03 10:11:12', NULL)"});
    // Goes through CreateTable because the type for bytes differs between the databases.
    CreateTable(
        *Old,
        {"UsersList", {{"UserName", column::WideText(20)}, {"Rights", column::Blob(100)}}, {}});
    // The control text "ok" is followed by one digit for each right, counted from 0, so "0100"
    // grants right 1 and nothing else. Combining with the one-byte key by XOR is its own inverse,
    // so this loop encodes what the engine will decode.
    QByteArray rights = "ok0100";
    for (char& byte : rights)
        byte ^= 'k';
    Old->Execute("INSERT INTO UsersList VALUES ('ana', :1), ('dan', NULL)", {rights});

    // Without the keys the rights can't be decoded, so the upgrade gives up. The same database is
    // upgraded right after with the keys set, which proves that the failed try left the rights
    // readable.
    EXPECT_THROW(TTestDesignDatabase(Engine, Database), Exception) << "the rights would be lost";
    Engine.VarOV().Keys.UserRights = "k";
    Engine.VarOV().Keys.UserRightsCheck = "ok";
    TTestDesignDatabase db(Engine, Database);
    EXPECT_TRUE(IsUserRigthTrue(db, "ana", 1));
    EXPECT_FALSE(IsUserRigthTrue(db, "ana", 2));
    // A NULL in Rights grants nothing and doesn't stop the upgrade.
    EXPECT_FALSE(IsUserRigthTrue(db, "dan", 1));

    // Doubled articles are reported but none is deleted, the one with a NULL code included.
    EXPECT_EQ(db.Text("SELECT COUNT(*) FROM Stoc"), "4");
    // Both rows move to the new table and each gets 100, though their profile and colour are the
    // same.
    EXPECT_EQ(db.Text("SELECT LimitaVechimeRest FROM SetariBarlux01"), "100,100");
    EXPECT_LT(db.Columns("SetariBarlux01").IndexOf("GrosimeDisc"), 0);
    // A unique index can't be made while ('A1', '') occurs twice. For Logo the index comes in
    // spite of the repeated number.
    EXPECT_FALSE(IndexExista(db.ucDL, "Stoc", "Cod_Unic"));
    EXPECT_TRUE(IndexExista(db.ucDL, "Logo", "NrUnic")) << "though numbers repeat";
    // The log entry has to match as a whole, so it names the one doubled key and neither of the
    // two rows that occur once.
    EXPECT_TRUE(Engine.Log().contains(
        "In tabelul Stoc sunt articole duble dupa cheia: Cod, CodCuloare\r\n\"A1\", \"\"\r\n"));

    // Once the doubles are gone, the index comes.
    db.ucDL.Execute("DELETE FROM Stoc");
    // Connecting again retries the index that failed before.
    db.Conecteaza({.FallsBackToSqlite = false, .Server = Database->Settings()});
    EXPECT_TRUE(IndexExista(db.ucDL, "Stoc", "Cod_Unic"));

    // A question mark fits only if the column has become text, and the old number has to be found
    // under the same digits.
    db.Insert("Dealer", {{"NrCheie", "?"}});
    EXPECT_EQ(db.Text("SELECT COUNT(*) FROM Dealer WHERE NrCheie IN ('4711', '?')"), "2");
    // The stored "x" is replaced by the day at the start of the key: 19990304 + 1 = 19990305.
    EXPECT_EQ(db.Text("SELECT CreatIn + 1 FROM Oferte_1999"), "19990305");
    // The ID is the time of the operation followed directly by CodUnic, here 17.
    EXPECT_EQ(db.Text("SELECT ID FROM Miscari_2001_03"), "2001-03-03 10:11:1217");
    // The month of completion is taken from DataIncheiereExec as year and month, 200103.
    EXPECT_EQ(db.Text("SELECT IncheiereExec FROM ComenziEx_2001"), "200103");
}

TEST_P(Upgrade, CopiesTheOffersOfLocalFilesAndDeletesOnlyThose) {
    const QString folder = Engine.VarOV().Path.sDateLocalePath;
    QDir().mkpath(folder);
    // Writes a local table with nothing but keys, so whatever else the copied offers need must
    // come from the upgrade.
    const auto writeFile = [&](const QString& table, const QStringList& keys) {
        TClientDataSet rows;
        rows.FieldDefs() = {{"IDUnicOferta", TFieldKind::String, 20}};
        rows.CreateDataSet();
        for (const QString& key : keys)
            AppendRow(rows, {{"IDUnicOferta", key}});
        rows.SaveToFile(folder + table + ".cds");
    };
    const QDateTime now = QDateTime::currentDateTime();
    writeFile(NumeTabelOferte(now), {"20200102a", "20200103b"});
    // The same key twice: the second row can't be stored, and then the first must not stay either.
    // The table ends with 0 rows and the file is kept.
    writeFile(NumeTabelOferte(now.addYears(-1)), {"20190102a", "20190102a"});
    writeFile("StocProfile03", {"rows that nobody copies"});

    TTestDesignDatabase db(Engine, Database);
    // The table is chosen by the name of the file, while CreatIn comes from the key, so days of
    // 2020 stand in this year's table.
    EXPECT_EQ(db.Text("SELECT CreatIn FROM " + NumeTabelOferte(now) + " ORDER BY 1"),
              "20200102,20200103");
    // Each copied offer also gets its row in the table with the files.
    EXPECT_EQ(db.Text("SELECT COUNT(*) FROM " + NumeTabelOferte2(now)), "2");
    EXPECT_EQ(db.Text("SELECT COUNT(*) FROM " + NumeTabelOferte(now.addYears(-1))), "0");
    EXPECT_TRUE(db.TableExists("StocProfile03"));
    // A file is deleted only after its rows have arrived, so the one that failed and the one that
    // isn't copied remain.
    EXPECT_EQ(QDir(folder).entryList(QDir::Files),
              QStringList({NumeTabelOferte(now.addYears(-1)) + ".cds", "StocProfile03.cds"}));
}

TEST_P(Upgrade, APlantsOwnColumnsAreMadeAndWidenedButNeverNarrowed) {
    TTestDesignDatabase db(Engine, Database);
    TQuery& fields = db.utCampuriSupOfCom;
    // This name comes from a row that users can edit and would end up inside an ALTER TABLE. It
    // must be refused and reported, while the other five columns are made.
    const QString hostile = "a INT; DROP TABLE Clienti";
    const std::pair<QString, QString> kinds[] = {{hostile, "String"}, {"Notiță", "Text"},
                                                 {"Preț", "Decimal"}, {"Zi", "Date"},
                                                 {"Da", "Boolean"},   {"Zona", "String"}};
    for (const auto& [name, kind] : kinds)
        AppendRow(fields,
                  {{"Nume", name}, {"Tip", kind}, {"Lungime", 10}, {"VizibilInOferte", "X"}});
    // The current row is the last one added, Zona. This change and the lengths below concern it
    // alone.
    ChangeRow(fields, {{"DataSiUserModif", "X"}, {"UtilizatoriVizualizare", "ana"}});
    const QString table = NumeTabelOferte(db.DataDePeServer());
    // Growing from 30 to 60 widens the column; asking for 20 afterwards has no effect, so no
    // stored text is cut.
    for (const int length : {30, 60, 20}) {
        ChangeRow(fields, {{"Lungime", length}});
        ActualizeazaToateTabeleleCuCampuriSupOfCom(db, false);
    }
    const TFieldDefs columns = db.Columns(table);
    EXPECT_EQ(columns[columns.IndexOf("Zona")].Size, 60);
    EXPECT_TRUE(IndexExista(db.ucDL, table, "IDUnicOferta"));
    EXPECT_EQ(db.Text("SELECT COUNT(*) FROM CampuriSupOfCom"), "6");
    // Three runs, one message: the refused name is not reported again each time.
    ASSERT_EQ(Engine.Log().size(), 1) << Engine.Log().join('\n').toStdString();
    EXPECT_TRUE(Engine.Log().front().contains(hostile));

    // Zona is missing because only ana may see it. The refused name and the long text Notiță are
    // left out for her too, but she gets Zona with its companion columns for date and user.
    EXPECT_EQ(ListaCampuriSupOfCom(db, table, true).join(' '), "Preț Zi Da");
    db.BecomeUser("ana");
    EXPECT_EQ(ListaCampuriSupOfCom(db, table, true).join(' '),
              "Preț Zi Da Zona Zona_date Zona_user");
    EXPECT_EQ(ListaCampuriSupOfCom(db, "Comenzi", false), QStringList());

    // A table made later has the same extra columns from the start; if one were missing, the query
    // itself would fail.
    ASSERT_TRUE(SeteazaTabelOferte(db, FirstDayOfYear(2040), true));
    EXPECT_EQ(db.Text("SELECT COUNT(Preț) + COUNT(Zona_user) FROM Oferte_2040"), "0");
}

TEST_P(Upgrade, AColumnThatCannotBeMadeHoldsUpNoOther) {
    if (GetParam() == TDialect::Sqlite) // keeps any value in any column
        return;
    TTestDesignDatabase db(Engine, Database);
    TQuery& fields = db.utCampuriSupOfCom;
    const auto add = [&](const QString& name) {
        AppendRow(fields, {{"Nume", name}, {"Tip", "String"}, {"VizibilInComenzi", "X"}});
    };
    add("Etaj");
    ActualizeazaToateTabeleleCuCampuriSupOfCom(db, false);
    // "12a" fits a text but can't become a number, which makes the next change of type impossible.
    db.Insert("Comenzi", {{"CodUnic", 1}, {"IDUnicOferta", "A"}, {"Salvari", ""}, {"Etaj", "12a"}});

    // The current row is still Etaj, so this changes its type, before Zona is added as a new row.
    ChangeRow(fields, {{"Tip", "Integer"}});
    add("Zona");
    ActualizeazaToateTabeleleCuCampuriSupOfCom(db, false);
    ASSERT_EQ(Engine.Log().size(), 1) << Engine.Log().join('\n').toStdString();
    EXPECT_TRUE(Engine.Log().front().startsWith("Etaj: ")) << qPrintable(Engine.Log().front());
    const QString stored = "SELECT Tip FROM CampuriSupOfCom ORDER BY Nume";
    // The definition goes back to the type the column really has, so both stay in step. Zona,
    // which comes later, is made all the same.
    EXPECT_EQ(db.Text(stored), "String,String");
    EXPECT_EQ(db.Text("SELECT COUNT(Zona) FROM Comenzi"), "0");

    // Deleting a field and adding it under another case is the same column to the database, so
    // this counts as one more change of type.
    fields.Locate("Nume", "Etaj");
    fields.Delete();
    AppendRow(fields, {{"Nume", "ETAJ"}, {"Tip", "Integer"}, {"VizibilInComenzi", "X"}});
    ActualizeazaToateTabeleleCuCampuriSupOfCom(db, false);
    EXPECT_EQ(db.Text(stored), "String,String")
        << "the old one stays until the new one can be made";

    // Now each value can be read as a number, and the change that was refused goes through.
    db.ucDL.Execute("UPDATE Comenzi SET Etaj='12'");
    ActualizeazaToateTabeleleCuCampuriSupOfCom(db, false);
    EXPECT_EQ(db.Text(stored), "Integer,String");
    // What the run wrote back to the definitions must be stored, not left waiting in the dataset.
    EXPECT_FALSE(fields.UpdatesPending());
}

TEST_P(Upgrade, ATableTakesTheRowsOfADataset) {
    TTestDesignDatabase db(Engine, Database);
    TClientDataSet rows;
    rows.FieldDefs() = {{"Nr", TFieldKind::Int32}, {"Nume", TFieldKind::WideString, 20}};
    rows.CreateDataSet();
    AppendRow(rows, {{"Nr", 1}, {"Nume", "old"}});
    // No table Export exists yet; the first call has to make it from the fields of the dataset.
    SalveazaCDSInTabel(db, rows, "Export");
    ChangeRow(rows, {{"Nume", "changed"}});
    AppendRow(rows, {{"Nr", 2}, {"Nume", "new"}});
    SalveazaCDSInTabelCuUpdate(db, rows, "Export", 1);
    // The row with Nr 1 is updated in place and Nr 2 is added. A plain insert would have left
    // three rows.
    EXPECT_EQ(db.Text("SELECT Nume FROM Export ORDER BY Nr"), "changed,new");
}

TEST(UpgradeOnMySql, TextsBecomeUnicodeAsTheyWereAndTablesChangeTheirEngine) {
    TTestEngine engine;
    const auto database = std::make_shared<TTestDatabase>(TDialect::MySql);
    const auto old = database->Connect();
    CreateTable(*old, TabelSetariDateLoc());
    // Without these two marks the upgrade takes the database for one that has not been converted
    // yet.
    old->Execute("DELETE FROM SetariDateLoc WHERE Denumire IN ('TransformareOK', 'CurrentENGINE')");
    old->Execute(
        "CREATE TABLE Clienti (Nume1 VARCHAR(150) NOT NULL DEFAULT 'it''s', Oras VARCHAR(40)) "
        "ENGINE=MyISAM CHARACTER SET latin1");
    old->Execute("CREATE TABLE Comenzi (Obs TEXT, Elemente TEXT) CHARACTER SET latin1");
    // In latin1 these letters take 60,000 bytes and fit a TEXT, which ends at 65,535. In UTF-8
    // they take 120,000, so the column needs a larger type or the text would be cut.
    old->Execute("INSERT INTO Comenzi VALUES (REPEAT('é', 60000), '')");

    TTestDesignDatabase db(engine, database);
    // Nume1 is left out, so its default with the quote must have survived the conversion. The
    // checks below ask the same of its NOT NULL and its length.
    db.Insert("Clienti", {{"Oras", "Iași"}});
    EXPECT_EQ(db.Text("SELECT CONCAT(Nume1, Oras) FROM Clienti"), "it'sIași");
    EXPECT_THROW(db.ucDL.Execute("UPDATE Clienti SET Nume1=NULL"), EDatabaseError);
    EXPECT_EQ(db.Columns("Clienti")[0].Size, 150);
    db.ucDL.Execute("UPDATE Comenzi SET Obs=CONCAT(Obs, 'Ștefan'), Elemente='AccGr=țânțari'");
    // 60,000 letters and the six of "Ștefan" make 60,006. Counting characters and comparing the
    // start and end shows that nothing was cut or encoded twice.
    EXPECT_EQ(db.Text("SELECT CHAR_LENGTH(Obs) FROM Comenzi WHERE Obs LIKE 'éé%éȘtefan'"), "60006");
    const QString engines =
        "SELECT DISTINCT engine FROM information_schema.tables WHERE table_schema=DATABASE()";
    // DISTINCT leaves one name only if all tables have the same engine.
    EXPECT_EQ(db.Text(engines), "InnoDB");

    // The stored engine would become part of an ALTER TABLE. A value that is more than a name must
    // have no effect.
    StoreMark(db, "MySQL", "DefaultENGINE", "ValStr", "MyISAM, DROP Oras");
    db.Conecteaza({.FallsBackToSqlite = false, .Server = database->Settings()});
    EXPECT_EQ(db.Text(engines), "InnoDB");
}

TEST(UpgradeOfALocalFile, ClientsOfSalesmenGetKeysOfTheirOwn) {
    TTestEngine engine;
    QDir().mkpath(engine.VarOV().Path.sDateLocalePath);
    // A plain TDateLoc, because the test has to write the local file before Conecteaza chooses
    // between server and file.
    TDateLoc db(engine);
    db.ucDL.SetSettings({TDialect::Sqlite,
                         {},
                         0,
                         engine.VarOV().Path.sDateLocalePath + "orvanta.sqlite",
                         {},
                         {},
                         {},
                         {}});
    db.ucDL.Open();
    // Client numbers were counted for each salesman, so ana and dan both have a client 7, and the
    // number alone can't be the key.
    for (const char* sql :
         {"CREATE TABLE OV_Ver (Ver INTEGER)", "INSERT INTO OV_Ver VALUES (3001000)",
          "CREATE TABLE Clienti (Vanzator VARCHAR(20), CodClient INTEGER)",
          "INSERT INTO Clienti VALUES ('ana', 7), ('dan', 7)"})
        db.ucDL.Execute(sql);
    TConnectionSettings away = TestServerSettings(TDialect::PostgreSql);
    // The server answers but has no such database, so connecting fails and the local file takes
    // over.
    away.Database = "missing";
    ASSERT_TRUE(
        db.Conecteaza({.Server = away}).FellBackToSqlite); // only then is its version not asked
    // The key is the salesman followed by the number, and CreatDe takes the salesman: "ana7" and
    // "ana" read as "ana7ana". With that stored, the column Vanzator can go.
    EXPECT_EQ(
        db.ucDL.QueryValue("SELECT GROUP_CONCAT(IDUnicClient || CreatDe) FROM Clienti").toString(),
        "ana7ana,dan7dan");
    EXPECT_LT(db.Columns("Clienti").IndexOf("Vanzator"), 0);
}
