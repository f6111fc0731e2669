#include "platform/base/boot_deadline.h"
#include "platform/data/connection.h"
#include "platform/data/row_reader.h"
#include "platform/data/servers/qt_database.h"
#include "platform/data/spelling.h"
#include "platform/testing/database/database.h"
#include "platform/testing/network/tcp_proxy.h"
#include "platform/testing/print.h"

#include <QElapsedTimer>
#include <QScopedValueRollback>
#include <QTcpServer>
#include <QThread>

#include <barrier>
#include <future>
#include <gmock/gmock.h>
#include <thread>

namespace {

using TKind = EDatabaseError::TKind;

/// What the action's error is; fails without one.
template <class TAction>
TKind KindOfError(const TAction& action) {
    try {
        action();
    } catch (const EDatabaseError& error) {
        return error.Kind();
    }
    ADD_FAILURE() << "no error";
    return TKind::Other;
}

class TConnectionTest : public testing::TestWithParam<TDialect> {
protected:
    void SetUp() override {
        FDb->Execute("CREATE TABLE Piese (ID INTEGER PRIMARY KEY, Nume VARCHAR(20))");
    }
    int Count(TDbConnection& db) { return db.QueryValue("SELECT COUNT(*) FROM Piese").toInt(); }
    /// The server ends the connection.
    void Kill() {
        const bool isPostgres = GetParam() == TDialect::PostgreSql;
        const int id =
            Db.QueryValue(isPostgres ? "SELECT pg_backend_pid()" : "SELECT CONNECTION_ID()")
                .toInt();
        const auto other = FDatabase.Connect();
        if (isPostgres)
            other->Execute("SELECT pg_terminate_backend(:1, 5000)", {id});
        else
            other->Execute("KILL " + QString::number(id));
        for (int i = 0; i < 1000 && Db.Connected(); ++i)
            QThread::msleep(5);
    }

    void OpenAt(TDbConnection& db, int port, int timeout = 10) {
        TConnectionSettings settings = FDatabase.Settings();
        settings.Port = port;
        settings.ConnectTimeout = timeout;
        db.SetSettings(settings);
        db.Open();
    }

    TTestDatabase FDatabase{GetParam()};
    std::unique_ptr<TDbConnection> FDb = FDatabase.Connect();
    TDbConnection& Db = *FDb;
};

TEST_P(TConnectionTest, ValuesComeBackAsTheyWere) {
    const bool isPostgres = GetParam() == TDialect::PostgreSql;
    Db.Execute(QString("CREATE TABLE Valori (Intreg INTEGER, Mare BIGINT, Masura DOUBLE PRECISION, "
                       "Pret DECIMAL(12,2), TextScurt VARCHAR(40), TextLung TEXT, Zi DATE, "
                       "Moment %1, Date %2)")
                   .arg(isPostgres ? "TIMESTAMP WITH TIME ZONE" : "DATETIME",
                        isPostgres ? "BYTEA" : "LONGBLOB"));
    QByteArray bytes;
    for (int i = 0; i < 5000; ++i)
        bytes += char(i);
    const QVariantList values{-7,
                              Q_INT64_C(9007199254740993),
                              0.1,
                              1234567.89,
                              QString::fromUtf8("Țeavă 'de' \\ oțel 😀"),
                              QString(20000, QChar(0x163)),
                              QDate(2024, 2, 29),
                              QDateTime(QDate(2024, 7, 1), QTime(23, 59, 58)),
                              bytes};
    Db.Execute("INSERT INTO Valori VALUES (:1,:2,:3,:4,:5,:6,:7,:8,:9)", values);
    Db.Execute(
        "INSERT INTO Valori (Intreg, Masura, TextScurt, Moment, Date) VALUES (1,:1,:2,:3,:4)",
        {QVariant(), "", QDateTime(), QVariant(QMetaType(QMetaType::QByteArray))});

    const TFieldDefs columns = Db.Columns("Valori");
    ASSERT_EQ(columns.Count(), values.size());
    for (int i = 0; i < columns.Count(); ++i) {
        const QString select = "SELECT " + columns[i].Name + " FROM Valori WHERE Intreg=:1";
        EXPECT_TRUE(Db.QueryValue(select, {-7}) == values[i]) << columns[i].Name.toStdString();
        EXPECT_EQ(Db.QueryValue(select, {1}).isNull(), i != 0 && i != 4) << i;
    }
}

TEST_P(TConnectionTest, ATimeThatTheClockHereSkipsComesBack) {
    const QByteArray zone = qgetenv("TZ");
    qputenv("TZ", "Europe/Bucharest");
    const bool isPostgres = GetParam() == TDialect::PostgreSql;
    Db.Execute(
        QString("CREATE TABLE Citiri (Moment %1)").arg(isPostgres ? "TIMESTAMP" : "DATETIME"));
    Db.Execute("INSERT INTO Citiri VALUES ('2024-03-31 03:30:00')");
    const QVariant moment = Db.QueryValue("SELECT Moment FROM Citiri");
    EXPECT_EQ(moment.toDateTime().time(), QTime(3, 30));
    Db.Execute("UPDATE Citiri SET Moment=:1", {moment});
    EXPECT_EQ(Db.QueryValue("SELECT Moment FROM Citiri").toDateTime().time(), QTime(3, 30));
    if (zone.isNull())
        qunsetenv("TZ");
    else
        qputenv("TZ", zone);
}

TEST_P(TConnectionTest, KeptStatementTakesOneRoundTrip) {
    if (GetParam() == TDialect::Sqlite)
        return;
    TTcpProxy proxy(FDatabase.Settings().Host, FDatabase.Settings().Port);
    TDbConnection db;
    OpenAt(db, proxy.Port());
    Count(db);
    const int before = proxy.RoundTrips();
    for (int i = 0; i < 10; ++i)
        Count(db);
    EXPECT_EQ(proxy.RoundTrips() - before, 10);
}

TEST_P(TConnectionTest, KeptStatementSurvivesChangesOfItsTable) {
    Db.Execute("INSERT INTO Piese VALUES (1, 'toc')");
    const char* select = "SELECT * FROM Piese";
    EXPECT_EQ(Db.QueryValue(select), 1);
    const auto other = FDatabase.Connect();
    other->Execute("ALTER TABLE Piese ADD Lungime INTEGER");
    EXPECT_EQ(Db.QueryValue(select), 1);
    other->Execute("DROP TABLE Piese");
    other->Execute("CREATE TABLE Piese (Nume VARCHAR(10))");
    other->Execute("INSERT INTO Piese VALUES ('geam')");
    EXPECT_EQ(Db.QueryValue(select), "geam");
}

TEST_P(TConnectionTest, ChangedTableSpoilsNoTransaction) {
    const char* select = "SELECT * FROM Piese";
    Db.QueryValue(select);
    FDatabase.Connect()->Execute("ALTER TABLE Piese ADD Lungime INTEGER");
    TTransaction transaction(Db);
    Db.Execute("INSERT INTO Piese (ID) VALUES (1)");
    EXPECT_EQ(Db.QueryValue(select), 1);
    transaction.Commit();
    EXPECT_EQ(Count(Db), 1);
}

TEST_P(TConnectionTest, TableIsReadWhileItChangesAgainAndAgain) {
    constexpr int added = 60;
    Db.Execute("INSERT INTO Piese VALUES (1, 'toc')");
    auto upgrade = std::async(std::launch::async, [&] {
        const auto other = FDatabase.Connect();
        for (int i = 0; i < added; ++i)
            other->Execute(QString("ALTER TABLE Piese ADD C%1 INTEGER").arg(i));
    });
    while (upgrade.wait_for(std::chrono::seconds(0)) != std::future_status::ready) {
        ASSERT_EQ(Db.QueryValue("SELECT * FROM Piese"), 1);
        ASSERT_GE(Db.Columns("Piese").Count(), 2);
    }
    upgrade.get();
    EXPECT_EQ(Db.Columns("Piese").Count(), 2 + added);
}

TEST_P(TConnectionTest, CountsRowsThatAnUpdateFoundUnchanged) {
    Db.Execute("INSERT INTO Piese VALUES (1, 'toc')");
    EXPECT_EQ(Db.Execute("UPDATE Piese SET Nume='toc' WHERE ID=:1", {1}), 1);
    EXPECT_EQ(Db.Execute("UPDATE Piese SET Nume='toc' WHERE ID=:1", {2}), 0);
}

TEST_P(TConnectionTest, TellsErrorsApart) {
    Db.Execute("INSERT INTO Piese VALUES (1, 'toc')");
    try {
        Db.Execute("INSERT INTO Piese VALUES (:1, :2)", {1, "ramă"});
        FAIL();
    } catch (const EDatabaseError& error) {
        EXPECT_EQ(error.Kind(), TKind::KeyViolation);
        EXPECT_EQ(error.Message(), "Key violation.");
        EXPECT_FALSE(error.Details().isEmpty());
    }
    EXPECT_EQ(KindOfError([&] { Db.Execute("SELECT Lipsa FROM Piese"); }), TKind::Other);
    EXPECT_EQ(KindOfError([&] { Db.Execute("INSERT INTO Piese VALUES (:1, :2)", {3}); }),
              TKind::Other);
    EXPECT_TRUE(Db.Connected());
    EXPECT_EQ(Count(Db), 1);
}

TEST_P(TConnectionTest, RunsForManyRowsOrForNone) {
    std::vector<QVariantList> rows;
    for (int i = 1; i <= 1234; ++i)
        rows.push_back({i, i % 2 ? QVariant("toc") : QVariant()});
    const char* insert = "INSERT INTO Piese VALUES (:1, :2)";
    EXPECT_EQ(Db.ExecuteMany(insert, rows), 1234);
    EXPECT_EQ(Db.QueryValue("SELECT COUNT(Nume) FROM Piese"), 617);

    std::vector<QVariantList> more{{5000, "a"}, {5001, "b"}, {7, "c"}, {5002, "d"}};
    EXPECT_EQ(KindOfError([&] { Db.ExecuteMany(insert, more); }), TKind::KeyViolation);
    EXPECT_EQ(Count(Db), 1234);
    EXPECT_THROW(Db.ExecuteMany(insert, {{5000, "a"}, {5001}}), EDatabaseError);
    EXPECT_EQ(Db.ExecuteMany(insert, {}), 0);
    EXPECT_EQ(Count(Db), 1234);
}

TEST_P(TConnectionTest, StrangeTextsDoNoHarm) {
    const QString surrogate = QString("a") + QChar(0xD83D) + 'b';
    Db.Execute("INSERT INTO Piese VALUES (1, :1)", {surrogate});
    EXPECT_THAT(Db.QueryValue("SELECT Nume FROM Piese").toString(), testing::SizeIs(3));

    // Either the server keeps the text whole, or nothing is stored.
    const QString zero = QString("a") + QChar(0) + 'b';
    try {
        Db.Execute("INSERT INTO Piese VALUES (2, :1)", {zero});
        EXPECT_EQ(Db.QueryValue("SELECT Nume FROM Piese WHERE ID=2"), zero);
    } catch (const EDatabaseError&) {
        EXPECT_EQ(Count(Db), 1);
    }
}

TEST_P(TConnectionTest, TransactionsNest) {
    {
        TTransaction outer(Db);
        Db.Execute("INSERT INTO Piese VALUES (1, 'toc')");
        {
            TTransaction inner(Db);
            Db.Execute("INSERT INTO Piese VALUES (2, 'toc')");
            EXPECT_THROW(Db.Execute("INSERT INTO Piese VALUES (1, 'toc')"), EDatabaseError);
        }
        {
            TTransaction inner(Db);
            Db.Execute("INSERT INTO Piese VALUES (3, 'toc')");
            inner.Commit();
        }
        outer.Commit();
    }
    EXPECT_EQ(Db.QueryValue("SELECT SUM(ID) FROM Piese").toInt(), 4);
    {
        TTransaction forgotten(Db);
        Db.Execute("DELETE FROM Piese");
    }
    EXPECT_EQ(Count(Db), 2);
    EXPECT_FALSE(Db.InTransaction());
}

TEST_P(TConnectionTest, TheLastStatementOfATransactionMayFail) {
    Db.Execute("INSERT INTO Piese VALUES (0, 'toc')");
    const QVariant taken = 0, zero = QString("a") + QChar(0); // which PostgreSQL isn't even sent
    const auto insert = [&](const QVariant& id, const QVariant& name, const QVariant& lastId,
                            const QVariant& lastName) {
        const char* sql = "INSERT INTO Piese VALUES (:1, :2)";
        TTransaction transaction(Db);
        Db.ExecuteLater(sql, {id, name});
        return transaction.CommitWith(sql, {lastId, lastName});
    };
    for (int id = 1; id < 20; id += 10) { // at first no statement is prepared
        EXPECT_FALSE(insert(id, "a", taken, "b"));
        EXPECT_EQ(KindOfError([&] { insert(taken, "a", id + 1, "b"); }), TKind::KeyViolation);
        EXPECT_TRUE(insert(id + 2, "a", id + 3, "b"));
        insert(id + 4, "a", 100 + id, zero);
        TTransaction outer(Db);
        EXPECT_FALSE(insert(id + 5, "a", taken, "b"));
        EXPECT_EQ(KindOfError([&] { insert(taken, "a", id + 6, "b"); }), TKind::KeyViolation);
        Db.ExecuteLater("UPDATE Piese SET Nume='c' WHERE ID=:1", {id});
        EXPECT_EQ(Db.QueryValue("SELECT Nume FROM Piese WHERE ID=:1", {id}), "c");
        outer.Commit();
    }
    QStringList ids;
    for (TRowReader rows(Db, "SELECT ID FROM Piese WHERE ID<100 ORDER BY ID"); rows.Next();)
        ids.append(rows.Row().AsString(0));
    EXPECT_EQ(ids.join(' '), "0 1 3 4 5 6 11 13 14 15 16");
}

TEST_P(TConnectionTest, CommitNeverPretends) {
    TTransaction transaction(Db);
    Db.Execute("INSERT INTO Piese VALUES (1, 'toc')");
    EXPECT_THROW(Db.Execute("INSERT INTO Piese VALUES (1, 'toc')"), EDatabaseError);
    bool isCommitted = true;
    try {
        transaction.Commit();
    } catch (const EDatabaseError&) {
        isCommitted = false;
    }
    EXPECT_EQ(Count(Db), isCommitted ? 1 : 0);
}

TEST_P(TConnectionTest, KnowsTablesAndColumns) {
    EXPECT_TRUE(Db.TableExists("PIESE"));
    FDatabase.Connect()->Execute("CREATE TABLE Oferte_2024 (ID INTEGER)");
    EXPECT_FALSE(Db.TableExists("Oferte_2024"));
    EXPECT_TRUE(Db.TableExists("Oferte_2024", {}, true));
    EXPECT_EQ(Db.Columns("Lipsa").Count(), 0);
    const TFieldDefs columns = Db.Columns("Piese");
    ASSERT_EQ(columns.Count(), 2);
    EXPECT_EQ(columns[columns.IndexOf("nume")].Size, 20);
    EXPECT_LT(std::abs(Db.ServerTime().secsTo(QDateTime::currentDateTime())), 5);
}

TEST_P(TConnectionTest, KilledConnectionOpensAnew) {
    if (GetParam() == TDialect::Sqlite)
        return;
    Count(Db);
    {
        TTransaction transaction(Db);
        Db.Execute("INSERT INTO Piese VALUES (1, 'toc')");
        Kill();
        EXPECT_EQ(KindOfError([&] { Db.Execute("INSERT INTO Piese VALUES (2, 'toc')"); }),
                  TKind::ConnectionLost);
        EXPECT_EQ(KindOfError([&] { Count(Db); }), TKind::ConnectionLost);
        EXPECT_EQ(KindOfError([&] { transaction.Commit(); }), TKind::ConnectionLost);
    }
    EXPECT_FALSE(Db.Connected());
    EXPECT_FALSE(Db.Ping());
    Db.Open();
    EXPECT_TRUE(Db.Ping());
    EXPECT_EQ(Count(Db), 0);
}

TEST_P(TConnectionTest, WhatFollowsACommitWaitsForTheOuterOne) {
    QStringList done;
    const auto note = [&](const char* text) { Db.AfterCommit([&, text] { done += text; }); };
    note("alone");
    EXPECT_EQ(done.join(' '), "alone");
    {
        const TTransaction given(Db);
        note("given up");
    }
    TTransaction outer(Db);
    note("outer");
    {
        const TTransaction given(Db);
        note("inner, given up");
    }
    {
        TTransaction inner(Db);
        note("inner");
        inner.Commit();
    }
    EXPECT_EQ(done.join(' '), "alone");
    outer.Commit();
    EXPECT_EQ(done.join(' '), "alone outer inner");
}

TEST_P(TConnectionTest, LostConnectionIsReopenedWhereNothingGetsLost) {
    if (GetParam() == TDialect::Sqlite)
        return;
    int reopened = 0;
    Db.ReopenWhenLost([&] { ++reopened; });
    Db.Pause();
    EXPECT_FALSE(Db.Connected());
    EXPECT_EQ(Count(Db), 0);
    EXPECT_EQ(std::exchange(reopened, 0), 1);
    Kill();
    EXPECT_FALSE(Db.Connected());
    EXPECT_EQ(Count(Db), 0);
    EXPECT_EQ(reopened, 1);
    {
        TTransaction transaction(Db);
        Db.Execute("INSERT INTO Piese VALUES (1, 'toc')");
        Kill();
        for (int i = 0; i < 2; ++i)
            EXPECT_EQ(KindOfError([&] { Db.Execute("INSERT INTO Piese VALUES (2, 'toc')"); }),
                      TKind::ConnectionLost);
        EXPECT_EQ(KindOfError([&] { TTransaction inner(Db); }), TKind::ConnectionLost);
        EXPECT_EQ(KindOfError([&] { Db.Open(); }), TKind::ConnectionLost);
        EXPECT_EQ(KindOfError([&] { transaction.Commit(); }), TKind::ConnectionLost);
    }
    EXPECT_EQ(Count(Db), 0);

    // The server is away for a while.
    const TConnectionSettings settings = FDatabase.Settings();
    TConnectionSettings nobody = settings;
    nobody.Port = 1;
    Kill();
    Db.SetSettings(nobody);
    EXPECT_EQ(KindOfError([&] { Count(Db); }), TKind::ConnectionLost);
    Db.SetSettings(settings);
    EXPECT_EQ(Count(Db), 0);

    TTransaction transaction(Db);
    Db.Close();
    EXPECT_EQ(KindOfError([&] { Count(Db); }), TKind::ConnectionLost);
    Db.Open();
    EXPECT_THROW(transaction.Commit(), EDatabaseError);
}

TEST_P(TConnectionTest, AfterANightsSleepTheNextStatementRunsAndCostsOneLook) {
    if (GetParam() == TDialect::Sqlite)
        return;
    TTcpProxy proxy(FDatabase.Settings().Host, FDatabase.Settings().Port);
    TDbConnection db;
    OpenAt(db, proxy.Port());
    db.ReopenWhenLost([] {});
    Count(db);
    const int before = proxy.RoundTrips();
    const QScopedValueRollback<std::chrono::milliseconds> night(TBootDeadline::Slept,
                                                                std::chrono::hours(8));
    for (int i = 0; i < 3; ++i)
        Count(db);
    EXPECT_EQ(proxy.RoundTrips() - before, 4);

    TBootDeadline::Slept *= 2;
    proxy.CutAt("SELECT", false); // which the server had forgotten
    EXPECT_TRUE(db.QueryValue("SELECT MAX(ID) FROM Piese").isNull());
}

TEST_P(TConnectionTest, CutConnectionIsNoticed) {
    if (GetParam() == TDialect::Sqlite)
        return;
    TTcpProxy proxy(FDatabase.Settings().Host, FDatabase.Settings().Port);
    TDbConnection db;
    OpenAt(db, proxy.Port());
    EXPECT_EQ(Count(db), 0);
    proxy.Cut();
    EXPECT_EQ(KindOfError([&] { Count(db); }), TKind::ConnectionLost);
    db.Open();
    EXPECT_EQ(Count(db), 0);
}

TEST_P(TConnectionTest, OpeningEndsInTime) {
    if (GetParam() == TDialect::Sqlite)
        return;
    QTcpServer silent;
    ASSERT_TRUE(silent.listen(QHostAddress::LocalHost));
    for (const int port : {int(silent.serverPort()), 1}) {
        TDbConnection db;
        QElapsedTimer timer;
        timer.start();
        try {
            OpenAt(db, port, 2);
            FAIL();
        } catch (const EDatabaseError& error) {
            EXPECT_EQ(error.Kind(), TKind::ConnectionLost);
            EXPECT_FALSE(error.Message().contains(FDatabase.Settings().Password));
            EXPECT_FALSE(error.Message().isEmpty());
        }
        EXPECT_LT(timer.elapsed(), 4000);
    }
}

TEST_P(TConnectionTest, TransactionOfAProgramThatDroppedOutEnds) {
    if (GetParam() == TDialect::Sqlite)
        return;
    Db.Execute("INSERT INTO Piese VALUES (1, 'A')");
    TConnectionSettings settings = FDatabase.Settings();
    settings.IdleTransactionTimeout = 1;
    TDbConnection silent;
    silent.SetSettings(settings);
    silent.Open();
    TTransaction transaction(silent);
    silent.Execute("UPDATE Piese SET Nume='B' WHERE ID=1");
    EXPECT_EQ(Db.Execute("UPDATE Piese SET Nume='C' WHERE ID=1"), 1); // waits for it
    EXPECT_EQ(KindOfError([&] { transaction.Commit(); }), TKind::ConnectionLost);
}

TEST(Connecting, ErrorsNameTheServerOrTheDriver) {
    const auto textOf = [](const auto& connect) -> QString {
        try {
            connect();
        } catch (const EDatabaseError& error) {
            return error.Message();
        }
        return {};
    };
    TConnectionSettings settings;
    settings.Dialect = TDialect::SqlServer;
    settings.Host = "127.0.0.1";
    settings.Port = 1;
    settings.ConnectTimeout = 2;
    TDbConnection db;
    db.SetSettings(settings);
    EXPECT_EQ(textOf([&] { db.Open(); }), "The database server 127.0.0.1 doesn't answer.");
    EXPECT_EQ(textOf([&] { const TQtDatabase database("QNONE", settings, {}); }),
              "The database driver QNONE isn't installed.");
}

TEST(Postgres, ReadsWhatOthersHaveCommittedOnAnyServer) {
    const TTestDatabase database(TDialect::PostgreSql);
    database.Connect()->Execute("ALTER DATABASE " + database.Settings().Database +
                                " SET default_transaction_isolation=serializable");
    EXPECT_EQ(database.Connect()->QueryValue("SHOW transaction_isolation"), "read committed");
}

TEST(MySql, ComparesTextsThatAColumnCantHold) {
    const TTestDatabase database(TDialect::MySql);
    const auto db = database.Connect();
    db->Execute("CREATE TABLE Piese (Cod VARCHAR(20) CHARACTER SET latin1, Nume VARCHAR(20))");
    db->Execute("INSERT INTO Piese VALUES ('A', 'țeavă')");
    const char* count = "SELECT COUNT(*) FROM Piese WHERE Cod=:1 OR Nume=:1";
    for (int i = 0; i < 2; ++i) {
        EXPECT_EQ(db->QueryValue(count, {"țeavă"}), 1);
        EXPECT_EQ(db->QueryValue(count, {"ț"}), 0);
        EXPECT_EQ(db->QueryValue(count, {"A"}), 1);
    }
}

TEST(MySql, DeadlockEndsTheWholeTransaction) {
    const TTestDatabase database(TDialect::MySql);
    const auto a = database.Connect();
    const auto b = database.Connect();
    a->Execute("CREATE TABLE Piese (ID INTEGER PRIMARY KEY, Numar INTEGER)");
    a->Execute("INSERT INTO Piese VALUES (1, 0), (2, 0)");
    const char* count = "UPDATE Piese SET Numar=Numar+1 WHERE ID=:1";
    std::barrier bothHaveOne(2);
    const auto run = [&](TDbConnection& db, int first, int second) {
        TTransaction transaction(db);
        db.Execute(count, {first});
        bothHaveOne.arrive_and_wait();
        try {
            db.Execute(count, {second});
        } catch (const EDatabaseError&) {
            // A caller that goes on all the same must not get half of its changes through.
            EXPECT_THROW(db.Execute(count, {first}), EDatabaseError);
            EXPECT_THROW(transaction.Commit(), EDatabaseError);
            return;
        }
        transaction.Commit();
    };
    std::thread other([&] { run(*b, 2, 1); });
    run(*a, 1, 2);
    other.join();
    EXPECT_EQ(a->QueryValue("SELECT SUM(Numar) FROM Piese").toInt(), 2);
    for (TDbConnection* db : {a.get(), b.get()})
        EXPECT_EQ(db->Execute("UPDATE Piese SET Numar=0"), 2);
}

INSTANTIATE_TEST_SUITE_P(Servers, TConnectionTest,
                         testing::Values(TDialect::PostgreSql, TDialect::MySql, TDialect::Sqlite),
                         [](const auto& info) { return ProviderName(info.param).toStdString(); });

TEST(Spelling, ComesFromTheStatementOrTheSchema) {
    TTestDatabase database(TDialect::PostgreSql);
    const auto db = database.Connect();
    db->Execute("CREATE TABLE Oferte (IDUnicOferta VARCHAR(20), NrOferta INTEGER, altul INTEGER)");
    RegisterSpellings({"IDUnicOferta", "NrOferta", "Oferte"});
    const TFieldDefs columns = db->Columns("oferte");
    EXPECT_EQ(columns[0].Name, "IDUnicOferta");
    EXPECT_EQ(columns[1].Name, "NrOferta");
    EXPECT_EQ(columns[2].Name, "altul");
    EXPECT_EQ(db->TableNames(), QStringList("Oferte"));
}

} // namespace
