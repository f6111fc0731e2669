/*
 * Runs UpgradeTable against real databases, most of it on three servers through one parameterized
 * fixture. The Dealer description is used both to make a missing table and to complete an older
 * one, and a second upgrade then checks that a finished table can be given again. The other tests
 * cover a fill that fails halfway, the owner of new tables on PostgreSQL, and collations on MySQL.
 */
#include "foundation/schema/table.h"
#include "platform/testing/database/database.h"
#include "platform/testing/print.h"

#include <gtest/gtest.h>
using namespace column;

namespace {

// Brings together the cases that an upgrade has to handle: a counter, required columns with and
// without a default, a fill by value and one by expression, long texts and blobs, unique and plain
// indexes, and a first row.
TTableDef Dealer() {
    return {
        "Dealer",
        {
            {"ID", Counter()},
            {"Cod", WideText(20).Required()},
            {"Nume", WideText(200).Required().Default("?")},
            {"Vizibil", Flag().Filled("X")},
            {"NumeScurt", WideText(10).FilledFrom("SUBSTRING(Cod, 1, 2)")},
            {"Salvari", WideText(100000).Required().Default("")},
            {"Sigla", Blob(100000)},
        },
        {{"ID", "ID", true}, {"Cod", "Cod", true}, {"Nume", "Vizibil,NumeScurt"}},
        {"(Cod, Salvari) VALUES ('0', '')"},
    };
}

class TableUpgrade : public testing::TestWithParam<TDialect> {
protected:
    // Declared before Connection, whose initializer uses it; members are destroyed in reverse, so
    // the connection goes before its database.
    TTestDatabase Database{GetParam()};
    std::unique_ptr<TDbConnection> Connection = Database.Connect();

    QString Value(const QString& sql) { return Connection->QueryValue(sql).toString(); }
};

INSTANTIATE_TEST_SUITE_P(Servers, TableUpgrade,
                         testing::Values(TDialect::PostgreSql, TDialect::MySql, TDialect::Sqlite),
                         [](const auto& info) { return ProviderName(info.param).toStdString(); });

} // namespace

TEST_P(TableUpgrade, MakesAMissingTableAndThenLeavesItAsItIs) {
    UpgradeTable(*Connection, Dealer());
    Connection->Execute("INSERT INTO Dealer (Cod, Salvari) VALUES ('A1', '')");
    UpgradeTable(*Connection, Dealer());
    // The first row "0" and "A1". A third would mean that the second upgrade had inserted the
    // first row again.
    EXPECT_EQ(Value("SELECT COUNT(*) FROM Dealer"), "2");
    EXPECT_EQ(Value("SELECT Nume FROM Dealer WHERE Cod = 'A1'"), "?");
    // The counter gave 1 to the first row.
    EXPECT_EQ(Value("SELECT ID FROM Dealer WHERE Cod = 'A1'"), "2");
    // The unique index on Cod has to refuse a second "A1".
    EXPECT_THROW(Connection->Execute("INSERT INTO Dealer (Cod, Salvari) VALUES ('A1', '')"),
                 EDatabaseError);
}

TEST_P(TableUpgrade, GivesAnOlderTableWhatItLacksAndKeepsItsRows) {
    // Cod and Nume are shorter than described, Vechi isn't described at all, and the other columns
    // are missing.
    Connection->Execute("CREATE TABLE Dealer (Cod VARCHAR(5), Nume VARCHAR(20), Vechi INTEGER)");
    // Codes that the description wants unique, but aren't
    for (const char* row : {"('ABC', 'Ana', 7)", "('ABC', NULL, 8)"})
        Connection->Execute(QString("INSERT INTO Dealer (Cod, Nume, Vechi) VALUES ") + row);
    UpgradeTable(*Connection, Dealer());
    // The table wasn't empty, so it doesn't get the first row.
    EXPECT_EQ(Value("SELECT COUNT(*) FROM Dealer"), "2");
    EXPECT_EQ(Value("SELECT Nume FROM Dealer WHERE Vechi = 7"), "Ana");
    // Filled gives its value to rows that were there before the column.
    EXPECT_EQ(Value("SELECT Vizibil FROM Dealer WHERE Vechi = 8"), "X");
    // The first two letters of "ABC", taken from the row's own Cod.
    EXPECT_EQ(Value("SELECT NumeScurt FROM Dealer WHERE Vechi = 8"), "AB");
    // The old rows got numbers too, each its own.
    EXPECT_EQ(Value("SELECT COUNT(DISTINCT ID) FROM Dealer"), "2");
    // 200 letters of two bytes each in UTF-8: they fit only if Nume was widened from 20 and counts
    // characters, not bytes.
    const QString longName(200, QChar(0x219)); // ș
    Connection->Execute("UPDATE Dealer SET Nume = :1 WHERE Vechi = 8", {longName});
    EXPECT_EQ(Value("SELECT Nume FROM Dealer WHERE Vechi = 8"), longName);
    // The doubled codes are still there, and a repeated upgrade has to get past them as well.
    UpgradeTable(*Connection, Dealer());
}

TEST_P(TableUpgrade, AColumnThatWasBrokenOffBeforeItsRowsHadTheirValuesIsMadeAgain) {
    Connection->Execute("CREATE TABLE Masini (Cod VARCHAR(5))");
    Connection->Execute("INSERT INTO Masini VALUES ('ABC')");
    // The two upgrades differ only in how Nume is filled; Disc is the same in both.
    const auto machines = [](const TColumnType& name) {
        return TTableDef{"Masini", {{"Disc", Integer().Required().Filled(3)}, {"Nume", name}}, {}};
    };
    // Masini has no column Lipsa, so the expression fails when the row is to be filled.
    EXPECT_THROW(UpgradeTable(*Connection, machines(WideText(9).FilledFrom("Lipsa"))),
                 EDatabaseError);
    UpgradeTable(*Connection, machines(WideText(9).FilledFrom("SUBSTRING(Cod, 1, 2)")));
    // "AB" shows that Nume was filled by the second upgrade and not taken as finished because of
    // the first.
    EXPECT_EQ(Value("SELECT Nume FROM Masini"), "AB");
    EXPECT_EQ(Value("SELECT Disc FROM Masini"), "3");
    // Cod, Disc and Nume: the failed attempt left no further column behind.
    EXPECT_EQ(Connection->Columns("Masini").Count(), 3);
}

TEST(TablesOnPostgres, BelongToTheOwnerOfTheirSchemaWhoeverMakesThem) {
    const TTestDatabase database(TDialect::PostgreSql);
    const auto db = database.Connect(); // of an administrator
    // Roles belong to the whole server and not to one database, so the name of the test database
    // keeps this one apart from those of other tests.
    const QString floor = "floor_of_" + database.Settings().Database;
    db->Execute("CREATE ROLE " + floor);
    db->Execute("CREATE SCHEMA ovtarkon AUTHORIZATION " + floor);
    // The administrator makes the table, in a schema that another role owns.
    UpgradeTable(
        *db,
        {"ovtarkon.Log_2027", {{"ID", Counter()}, {"Mesaj", WideText(20)}}, {{"ID", "ID", true}}});
    // From here on the session has only the rights of that role. The insert needs them for the
    // table and for the counter that numbers its rows.
    db->Execute("SET ROLE " + floor);
    EXPECT_NO_THROW(db->Execute("INSERT INTO ovtarkon.Log_2027 (Mesaj) VALUES ('OK')"));
}

TEST(TablesOnMySql, TextsCompareWithThoseOfOlderOnesAfterAMove) {
    const TTestDatabase database(TDialect::MySql);
    const auto db = database.Connect();
    // Nume states its collation, while IDUnicOferta takes the default that the database has at
    // this moment.
    db->Execute("CREATE TABLE Oferte_2026 (IDUnicOferta VARCHAR(20), "
                "Nume VARCHAR(20) CHARACTER SET utf8 COLLATE utf8_general_ci)");
    // The server to which the database was moved has another default. Newer ones also have another
    // one for utf8.
    db->Execute("ALTER DATABASE " + database.Settings().Database + " COLLATE utf8mb4_unicode_ci");
    // LIKE copies the collations of the columns, so this table keeps the old ones although the
    // database's default has changed.
    db->Execute("CREATE TABLE Oferte_2025 LIKE Oferte_2026");
    // Both older columns grow from 20 to 30 characters, and Tara is new in either table.
    const TTableDef offers{
        "Oferte",
        {{"IDUnicOferta", KeyText(30)}, {"Nume", WideText(30)}, {"Tara", WideText(20)}},
        {}};
    for (const QString table : {"Oferte_2026", "Oferte_2027"}) { // one is wider then, one is new
        // Opened after the default was changed, as a program would connect after the move.
        const auto session = database.Connect();
        UpgradeTable(*session, offers.Named(table));
        // MySQL can refuse to compare columns whose collations differ. The tables are empty, so
        // what counts is that the query runs, not its result.
        EXPECT_NO_THROW(session->QueryValue("SELECT COUNT(*) FROM Oferte_2025 a JOIN " + table +
                                            " b ON a.IDUnicOferta=b.IDUnicOferta AND "
                                            "a.Nume=b.Nume AND a.Nume=b.Tara"))
            << table.toStdString();
    }
}
