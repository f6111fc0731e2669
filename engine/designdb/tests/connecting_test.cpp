/*
 * Tests how the design database connects, what it does when a server is unsuitable or lost, and
 * which SQL it writes for SQL Server. A fixture holds an engine and a database that is not yet
 * connected, and each test connects it in its own way. Lost connections are made by a proxy
 * between the program and a PostgreSQL test server, which can cut at a certain statement or stay
 * away. The last test needs no connection, as it has the text of statements checked for syntax.
 */
#include "engine/core/settings/settings.h"
#include "engine/core/variables.h"
#include "engine/designdb/lists/list_queries.h"
#include "engine/designdb/offers/locks.h"
#include "engine/designdb/people/clients.h"
#include "engine/designdb/schema/old_versions.h"
#include "engine/designdb/tests/fixture.h"
#include "foundation/cache/folder_cache.h"
#include "foundation/data/tests/data_for_tests.h"
#include "foundation/text/unique_codes.h"
#include "platform/testing/network/tcp_proxy.h"
#include "platform/testing/sql_server_syntax.h"

#include <QFileInfo>

class Connecting : public testing::Test {
protected:
    // Names the server in the engine's settings, which Conecteaza goes by when it is called
    // without one.
    void NameServer(const TConnectionSettings& server) {
        Engine.VarOV().Keys.Connection = "a key";
        TSetariOV& ini = Engine.SetariOV();
        ini.ConectareDateLocale_PerContainer = true;
        ini.ConectareDateLocale_ServerType = ProviderName(server.Dialect);
        ini.ConectareDateLocale_HostName = server.Host;
        ini.ConectareDateLocale_PortNum = QString::number(server.Port);
        ini.ConectareDateLocale_DataBase = server.Database;
        ini.ConectareDateLocale_UserName = server.User;
        ini.varParolaDL = server.Password;
        ini.SalveazaSetariINI();
    }

    TTestEngine Engine;
    // Declared after the engine that it refers to, and so destroyed before it.
    TDateLoc Db{Engine};
};

TEST_F(Connecting, WithoutSettingsItIsALocalFile) {
    // Without a named server the local file is the choice itself, not a way out, so nothing counts
    // as fallen back. The stricter call below throws all the same.
    EXPECT_FALSE(Db.Conecteaza().FellBackToSqlite);
    EXPECT_TRUE(QFileInfo::exists(Engine.VarOV().Path.sDateLocalePath + "orvanta.sqlite"));
    EXPECT_EQ(&Engine.DateLoc(), &Db);
    EXPECT_THROW(Db.Conecteaza({.FallsBackToSqlite = false}), EDatabaseError);
    // Connects again after the refused attempt, as the next statement needs a connection.
    Db.Conecteaza();

    // OV_Ver stays while Clienti goes, which makes the file look like that of another program. The
    // refusal must also leave the engine without a design database.
    Db.ucDL.Execute("DROP TABLE Clienti");
    EXPECT_THROW(Db.Conecteaza(), EDatabaseError) << "another program's, with a table OV_Ver";
    EXPECT_FALSE(Engine.DesignDatabase.IsSet());
}

TEST_F(Connecting, FieldsOfACatalogueComeAlsoWhenItsFileCantBeChanged) {
    // Saved before connecting, so that the connection finds the catalogue's fields in the cache
    // and fills CampuriSupOfCom from them.
    Engine.DateCache().SaveTable(*TableForTests({{"Nume", TFieldKind::WideString, 20},
                                                 {"Tip", TFieldKind::WideString, 20},
                                                 {"Lungime", TFieldKind::Int32}},
                                                {{"Termen", "String", 20}}),
                                 "!CampuriSupOferta.cds");
    // One byte more makes the archive differ from what the engine wrote. The fields must arrive
    // nevertheless, and the log must tell why the file was left alone.
    QFile archive(Engine.Installation.ArchiveFile()); // another program writes it
    ASSERT_TRUE(archive.open(QIODevice::Append) && archive.write("?") == 1);
    archive.close();
    Db.Conecteaza();
    EXPECT_EQ(Db.ucDL.QueryValue("SELECT Tip FROM CampuriSupOfCom WHERE Nume='Termen'"), "String");
    EXPECT_TRUE(Engine.Log().join(' ').contains("another program"));
}

TEST_F(Connecting, AServerThatCantBeUsedGivesWayToTheLocalFileUnlessThatIsRefused) {
    const TTestDatabase server(TDialect::PostgreSql);
    NameServer(server.Settings());
    ASSERT_FALSE(Db.Conecteaza().FellBackToSqlite);
    EXPECT_EQ(Engine.VarOV().sDateLocalePeServerX, "PostgreSQL");

    // The major version decides: 17002001 / 1000000 is 17 and is used, while 18 and 16 are
    // refused, the newer as well as the older.
    const std::pair<int, bool> versions[] = {
        {17002001, true}, {18000005, false}, {16000090, false}};
    for (const auto& [version, isUsed] : versions) {
        // Goes through a connection of its own, because Db may be on the local file since the
        // round before.
        server.Connect()->Execute("UPDATE OV_Ver SET Ver=:1", {version});
        const TRezultatConectare result = Db.Conecteaza();
        EXPECT_EQ(Db.IsSqlite(), !isUsed) << version;
        EXPECT_EQ(result.FellBackToSqlite, !isUsed);
        // For 18000005 the reason must contain "18.0."; for the accepted version "17.0." must not
        // appear in it.
        EXPECT_EQ(result.Reason.contains(QString::number(version / 1000000) + ".0."), !isUsed);
    }

    TConnectionSettings wrong = server.Settings();
    wrong.Database = "missing";
    NameServer(wrong);
    EXPECT_TRUE(Db.Conecteaza().Reason.contains("missing"));
    EXPECT_THROW(Db.Conecteaza({.FallsBackToSqlite = false}), EDatabaseError);
    // The call before had fallen back to the local file; the refused one must not leave Db on
    // that.
    EXPECT_FALSE(Db.Connected());
}

TEST_F(Connecting, ALostConnectionRepeatsNoWriteAndEndsItsTransaction) {
    const TTestDatabase server(TDialect::PostgreSql);
    TConnectionSettings settings = server.Settings();
    TTcpProxy proxy(settings.Host, settings.Port);
    settings.Port = proxy.Port();
    Db.Conecteaza({.FallsBackToSqlite = false, .Server = settings});
    const auto add = [&](const QString& code) {
        Db.ucDL.Execute("INSERT INTO Stoc (Cod, CodCuloare) VALUES (:1, :2)",
                        {code, GenereazaCodUnic()});
    };

    add("first"); // the statement is known to the server from here on
    // The server carries this one out although the program sees an error, as the sum below shows.
    // Were it repeated, "once" would be there twice.
    proxy.CutAt("once", true);
    EXPECT_THROW(add("once"), EDatabaseError);
    {
        TTransaction transaction(Db.ucDL);
        add("undone");
        proxy.CutAt("cut", false);
        EXPECT_THROW(add("cut"), EDatabaseError);
        // Must fail as well: on a new connection it would be written outside the transaction that
        // was lost, and stay.
        EXPECT_THROW(add("alone"), EDatabaseError);
    }
    // The query connects anew by itself once the transaction has ended. Neither "undone" nor
    // "alone" is among the rows.
    EXPECT_EQ(Db.ucDL.QueryValue("SELECT STRING_AGG(Cod, ',' ORDER BY Cod) FROM Stoc").toString(),
              "first,once");

    // Other errors of reading a client are only logged.
    TDateClient client;
    // With the server away, the first call meets the loss and the second finds no connection; both
    // must throw, not answer that there is no such client. Once it is back, false means just that.
    proxy.SetAway(true);
    proxy.Cut();
    EXPECT_THROW(CitesteDateClientDinTabel(Db, "C1", client), EDatabaseError);
    EXPECT_THROW(CitesteDateClientDinTabel(Db, "C1", client), EDatabaseError);
    proxy.SetAway(false);
    EXPECT_FALSE(CitesteDateClientDinTabel(Db, "C1", client));
}

TEST_F(Connecting, AServiceGoesOnTryingUntilItIsStopped) {
    const TTestDatabase server(TDialect::PostgreSql);
    TConnectionSettings settings = server.Settings();
    TTcpProxy proxy(settings.Host, settings.Port);
    settings.Port = proxy.Port();
    Db.Conecteaza({.FallsBackToSqlite = false, .Server = settings});
    Engine.SetLogShowMessage(true);
    // The statement that meets the loss may fail, as it isn't repeated. The second call is the one
    // that has to wait for the server.
    const auto timeAfterLoss = [&] {
        proxy.SetAway(true);
        proxy.Cut();
        try {
            return Db.DataDePeServer();
        } catch (const EDatabaseError&) { // the statement that meets it
            return Db.DataDePeServer();
        }
    };

    int asked = 0;
    Engine.ServiceTerminated = [&] {
        // The first two questions find the server away and the third brings it back. The count
        // must pass 3, so the service is asked again before it goes on.
        if (++asked == 3) // it waits for its next try
            proxy.SetAway(false);
        return false;
    };
    EXPECT_TRUE(timeAfterLoss().isValid());
    EXPECT_GT(asked, 3);
    // One message for the whole wait, not one for each try.
    EXPECT_EQ(Engine.Log().size(), 1);
    Engine.ServiceTerminated = [] { return true; };
    // Told to stop, the second call gives up, and its error leaves the lambda.
    EXPECT_THROW(timeAfterLoss(), EDatabaseError);
}

TEST(SqlServer, UnderstandsWhatIsWrittenForItAlone) {
    constexpr TDialect dialect = TDialect::SqlServer;
    // Without known columns Fitted passes values on unchanged, so no server is needed.
    const TTableRows orders(dialect, "Comenzi", {});
    // In the update below the time binds nothing, so Salvari takes :1, Obs :2 and the key :3.
    const TRowValues values{
        ServerNow(dialect, "DataModificare"), Appended(dialect, "Salvari", "x"), {"Obs", "x"}};
    QStringList statements{
        orders.Insert({ServerNow(dialect, "DataModificare"), {"Obs", "x"}}).SQL,
        orders.InsertNumbered({"CodUnic", 1}, {{"Obs", "x"}}).SQL,
        orders.Update(values, {"CodUnic", 1}, "InLucru='' OR InLucru IS NULL").SQL,
        TakeLockSQL(dialect, "Comenzi", "CodUnic"),
        TListSelect{{"Oferte_2024", "Oferte_2023"}, "Nume, Obs", "CreatIn>=:1", 50, true}.SQL(
            dialect),
        "SELECT " + SQL_LENGTH(dialect, "ConsumEditat") + " FROM Comenzi",
        "SELECT " + DateAsTextSQL(dialect, "DataOperare") + " FROM Miscari_2024_03",
    };
    // Parameters in Transact-SQL begin with @, so :1 becomes @p1 before the syntax is checked.
    statements.replaceInStrings(":", "@p");
    EXPECT_EQ(SqlServerSyntaxErrors(statements), "");
}
