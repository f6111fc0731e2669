#include "apps/export-service/service/export_cycle.h"
#include "platform/base/files.h"
#include "platform/testing/database/database.h"
#include "platform/testing/network/tcp_proxy.h"
#include "platform/testing/print.h"
#include "platform/testing/wait.h"
#include "samples/erp/stand_in_erp.h"
#include "tracking/schema/tracking_database.h"

#include <QRegularExpression>
#include <QTcpServer>
#include <QTcpSocket>
#include <QTemporaryDir>
#include <QThread>

#include <future>
#include <gmock/gmock.h>

namespace {

using testing::ElementsAre;

constexpr char ApiKey[] = "key-4711";

/// Answers one order, and then does something to the connection again and again, until that has
/// ended.
class TFalteringErp {
public:
    // The thread uses the promise by reference, so the constructor has to stay until get()
    // returns; by then the server is listening and its port is known.
    TFalteringErp(const QByteArray& answer, const std::function<void(QTcpSocket&)>& then) {
        std::promise<int> port;
        FThread.reset(QThread::create([&port, answer, then] {
            QTcpServer server;
            server.listen(QHostAddress::LocalHost);
            port.set_value(server.serverPort());
            server.waitForNewConnection(TestPatience);
            QTcpSocket& client = *server.nextPendingConnection();
            // The request may arrive in pieces; nothing is answered before the order's text is
            // there.
            for (QByteArray said; !said.contains("order "); said += client.readAll())
                client.waitForReadyRead(TestPatience);
            client.write(answer);
            // The wait also returns false when there is nothing left to write, so only a closed
            // connection ends the loop.
            while (client.waitForBytesWritten(10) || client.state() == QTcpSocket::ConnectedState)
                then(client);
        }));
        FThread->start();
        FPort = port.get_future().get();
    }
    // Returns only once the other side has closed the connection or the thread's own action has.
    ~TFalteringErp() { FThread->wait(); }
    int Port() const { return FPort; }

private:
    std::unique_ptr<QThread> FThread;
    int FPort;
};

/// The orders A and B wait with the codes A1, A2 and B1; the ERP has order C already.
class ExportCycle : public testing::TestWithParam<TDialect> {
protected:
    // Only Db, which the cycle works with, goes through the proxy. Office and Tracking connect
    // directly, so a cut hits the cycle's statements but not the test's own.
    ExportCycle() {
        TConnectionSettings settings = Database.Settings();
        settings.Port = ToDatabase.Port();
        Db.SetSettings(settings);
        Tracking.Conectare_OVTarkon();
        Office->Execute("INSERT INTO " + Tracking.TblNames().IDUnicOferta +
                        " (IDUnicOferta,StareExport) VALUES ('A',0),('B',0),('C',200)");
        // Deliberately not in the order in which the tests expect the posts, so that order can't
        // come from the insertion.
        for (const char* code : {"B1", "A2", "A1", "C1"})
            AddCode(code);
    }

    // The code "A1" becomes order A, CodUnicOferta 65 (the letter's character code) and element 1.
    // Hence the 65 and 66 in the expected messages and file names.
    void AddCode(const QString& code) {
        Office->Execute(
            "INSERT INTO " + Tracking.NumeTabelFerestreAn(Year) +
                " (IDUnicOferta,CodUnicOferta,CodUnicElement,NrFer,WndCode)"
                " VALUES (:1,:2,:3,:4,:5)",
            {code.left(1), code[0].unicode(), code.mid(1).toInt(), code.mid(1).toInt(), code});
        Queue(code);
    }
    // Writes only the queue's row; without AddCode() there may be no window that belongs to it.
    void Queue(const QString& code, int yearsAgo = 0) {
        Office->Execute("INSERT INTO " + Tracking.TblNames().ExportWndCode +
                            " (AnOferta,IDUnicOferta,CodUnicElement) VALUES (:1,:2,:3)",
                        {Year - yearsAgo, code.left(1), code.mid(1).toInt()});
    }

    // Each call makes a new TExportCycle, so what one cycle leaves for the next has to be in the
    // database or the folder.
    void Run() {
        Db.Open();
        const auto describe = [this](int, const QString& order) {
            WhileDescribing(order);
            return TSalesOrder{order[0].unicode(), "order " + order.toUtf8()};
        };
        const auto log = [this](const QString& text) { Log += text + '\n'; };
        const QString url = QString("http://127.0.0.1:%1/").arg(ToErp.Port());
        TExportCycle{Db,       Tracking, {url, ApiKey}, Folder.path(),
                     describe, log,      log,           [this] { return IsStopping(); }}
            .ExportaAutomat();
    }

    /// What the ERP has taken: orders by their letter, and windows' codes.
    QStringList Taken() const {
        // Lists the contents of all documents in the order of their arrival, so one document with
        // several tags gives several entries.
        QStringList taken;
        static const QRegularExpression name(R"((?:order |<tagId>)(\w+))");
        for (const auto& match : name.globalMatch(QString(Erp.Taken().join('\n'))))
            taken << match.captured(1);
        return taken;
    }
    int Waiting() {
        return Office->QueryValue("SELECT COUNT(*) FROM " + Tracking.TblNames().ExportWndCode)
            .toInt();
    }
    int StateOf(const QString& order) {
        return Office
            ->QueryValue("SELECT StareExport FROM " + Tracking.TblNames().IDUnicOferta +
                             " WHERE IDUnicOferta=:1",
                         {order})
            .toInt();
    }

    // Later members are built from earlier ones: Office and ToDatabase from Database, Tracking and
    // Year from Office, ToErp from Erp. Keep this order.
    const TTestDatabase Database{GetParam()};
    const std::unique_ptr<TDbConnection> Office = Database.Connect();
    TTcpProxy ToDatabase{Database.Settings().Host, Database.Settings().Port};
    TDbConnection Db;
    TDateOVTarkon Tracking{*Office};
    const int Year = Office->ServerTime().date().year();

    QByteArray Unwelcome = "nothing";
    std::atomic<int> Status = 200; ///< for documents that hold that text
    TStandInErp Erp{ApiKey, [this](const QByteArray& document) {
                        return document.contains(Unwelcome) ? +Status : 200;
                    }};
    TTcpProxy ToErp{"127.0.0.1", Erp.Port()};
    std::function<void(const QString& order)> WhileDescribing = [](const QString&) {};
    std::function<bool()> IsStopping = [] { return false; };
    QTemporaryDir Folder;
    QString Log;
};

// A1 is queued twice but posted once, and C, which has state 200 from the start, gets no order
// document. The second run adds nothing.
TEST_P(ExportCycle, PostsEachOrderOnceAndThenTheCodes) {
    Queue("A1");
    Queue("C9"); // of no window
    Run();
    Run();
    EXPECT_THAT(Taken(), ElementsAre("A", "B", "A1", "A2", "B1", "C1"));
    EXPECT_EQ(StateOf("A"), 200);
    EXPECT_EQ(Waiting(), 0);
    EXPECT_TRUE(Log.startsWith("Empty: ")) << qPrintable(Log);

    Queue("C9");
    Run();
    // The three documents are the orders A and B and a single one with all four tags.
    EXPECT_EQ(Erp.Taken().size(), 3) << "there is no tag to post";
    EXPECT_EQ(Waiting(), 0);
}

// The 500 is stored as the order's state. The second run therefore leaves A alone, although the
// ERP would accept it by then, and A1 and A2 wait with it.
TEST_P(ExportCycle, ARefusedOrderWaitsWithItsCodesUntilItIsSetBack) {
    Unwelcome = "order A", Status = 500;
    Run();
    Status = 200;
    Run();
    EXPECT_THAT(Taken(), ElementsAre("B", "B1", "C1"));
    EXPECT_EQ(StateOf("A"), 500);
    EXPECT_TRUE(Log.startsWith("Eroare transmisie CodUnicOferta=65 (500 ")) << qPrintable(Log);
    EXPECT_FALSE(Log.contains(ApiKey));
    EXPECT_EQ(ReadWholeFile(Folder.filePath("65.xml")), "order A");
    EXPECT_FALSE(QFile::permissions(Folder.filePath("65.xml")) &
                 (QFile::ReadGroup | QFile::ReadOther));

    Office->Execute("UPDATE " + Tracking.TblNames().IDUnicOferta +
                    " SET StareExport=0 WHERE StareExport=500");
    Run();
    // The first three entries are B, B1 and C1 from before.
    EXPECT_THAT(Taken().mid(3), ElementsAre("A", "A1", "A2"));
}

// Unlike a 500, a 404 for an order doesn't keep it from the next cycle. The second run then gets B
// through but not its tag, so B1 alone waits for the third.
TEST_P(ExportCycle, WhatTheErpDidNotTakeGoesWithTheNextCycle) {
    Unwelcome = "order B", Status = 404;
    Run();
    Unwelcome = "tags", Status = 500;
    Run();
    EXPECT_EQ(Waiting(), 1);
    Status = 200;
    Run();
    EXPECT_THAT(Taken(), ElementsAre("A", "A1", "A2", "C1", "B", "B1"));
}

// One unwelcome tag must not keep the others back: A1, A2 and C1 arrive although B1 is refused,
// with 500 as with 404. After a 401 the other codes aren't tried, so C1 stays in the queue beside
// B1.
TEST_P(ExportCycle, ACodeThatTheErpRefusesHoldsUpNoOtherOrder) {
    Unwelcome = "<tagId>B1", Status = 500;
    Run();
    EXPECT_THAT(Taken(), ElementsAre("A", "B", "A1", "A2", "C1"));
    EXPECT_EQ(Waiting(), 1);
    EXPECT_TRUE(Log.startsWith("Eroare transmisie tags CodUnicOferta=66 (500 ")) << qPrintable(Log);
    Queue("C1"), Status = 404;
    Run();
    EXPECT_THAT(Taken().mid(5), ElementsAre("C1"));
    EXPECT_TRUE(Log.contains("CodUnicOferta=66 (404 ")) << qPrintable(Log);
    Queue("C1"), Status = 401;
    Run();
    EXPECT_EQ(Taken().size(), 6) << "the key is as wrong for any other code";
    Status = 200;
    Run();
    EXPECT_THAT(Taken().mid(6), ElementsAre("B1", "C1"));
}

// A keeps state 0 and so remains due. B itself is posted, but B7 holds up the codes of its own
// order, which leaves A1, A2, B1 and B7 waiting.
TEST_P(ExportCycle, AnOrderThatCannotBeReadHoldsUpNoOther) {
    WhileDescribing = [](const QString& order) {
        if (order == "A")
            throw EFormatError("The file is damaged");
    };
    Queue("B7", 30); // a year without tables
    Run();
    EXPECT_THAT(Taken(), ElementsAre("B", "C1"));
    EXPECT_EQ(StateOf("A"), 0);
    EXPECT_EQ(Waiting(), 4);
    EXPECT_TRUE(Log.contains("=A (The file is damaged)")) << qPrintable(Log);
}

// A5 and B5 are written while the orders are being described, before any tag is posted, and still
// don't join this cycle. The first six entries are those of the first run.
TEST_P(ExportCycle, ACodeWrittenMeanwhileWaitsForTheNextCycle) {
    WhileDescribing = [this](const QString& order) { AddCode(order + "5"); };
    Run();
    EXPECT_EQ(Waiting(), 2);
    Run();
    EXPECT_THAT(Taken().mid(6), ElementsAre("A5", "B5"));
}

// The ERP gets order A but the cycle never sees the answer, so A is posted again, and its codes go
// only after the confirmed post.
TEST_P(ExportCycle, AnAnswerThatIsLostCostsARepetitionButNoCode) {
    ToErp.CutAt("order A", true);
    Run();
    Run();
    EXPECT_THAT(Taken(), ElementsAre("A", "B", "B1", "C1", "A", "A1", "A2"));
}

TEST_P(ExportCycle, AnOrderIsTakenWithIts200EvenIfTheAnswerNeverEnds) {
    // The first answer promises 9 bytes, sends 4 and hangs up; the second has no length and goes
    // on without end.
    const std::pair<QByteArray, std::function<void(QTcpSocket&)>> cases[] = {
        {"Content-Length: 9\r\n\r\nhalf", [](QTcpSocket& client) { client.disconnectFromHost(); }},
        {"\r\n", [](QTcpSocket& client) { client.write(QByteArray(1'000'000, 'x')); }}};
    for (const auto& [rest, then] : cases) {
        const TFalteringErp faltering("HTTP/1.1 200 OK\r\n" + rest, then);
        ToErp.LeadTo(faltering.Port());
        // Order A goes to the faltering server. From the next order on, the proxy leads to the
        // usual ERP, which is why A is missing from the list of what was taken.
        WhileDescribing = [this](const QString& order) {
            if (order != "A")
                ToErp.LeadTo(Erp.Port());
        };
        Run();
        EXPECT_EQ(StateOf("A"), 200);
        // Sets A and B back and queues the codes again, so that the second case starts like the
        // first.
        Office->Execute("UPDATE " + Tracking.TblNames().IDUnicOferta +
                        " SET StareExport=0 WHERE IDUnicOferta<>'C'");
        for (const char* code : {"A1", "A2", "B1", "C1"})
            Queue(code);
    }
    EXPECT_THAT(Taken(), ElementsAre("B", "A1", "A2", "B1", "C1", "B", "A1", "A2", "B1", "C1"));
}

TEST_P(ExportCycle, AStopWaitsForAnOrdersStatusButForNothingElse) {
    const TFalteringErp faltering("HTTP/1.1 200 OK\r\nContent-Length: 9\r\n\r\nhalf",
                                  [](QTcpSocket& client) { client.waitForReadyRead(10); });
    ToErp.LeadTo(faltering.Port());
    // Even a kill would find the order marked.
    std::atomic<bool> isStopping = false;
    // Becomes true when the file appears and stays true after it has gone.
    IsStopping = [&] {
        return isStopping = isStopping || QFile::exists(Folder.filePath("A.taken"));
    };
    Run();
    EXPECT_EQ(StateOf("A"), 200);
    EXPECT_EQ(Waiting(), 4);

    ToErp.LeadTo(Erp.Port());
    isStopping = false;
    // The stop now comes while B is being described, that is, between reading an order and posting
    // it.
    WhileDescribing = [&](const QString&) { isStopping = true; };
    Run();
    EXPECT_THAT(Taken(), ElementsAre()) << "no further post begins";

    IsStopping = [] { return false; };
    Run();
    // A isn't repeated: its 200 came from the faltering server, so this ERP never saw it.
    EXPECT_THAT(Taken(), ElementsAre("B", "A1", "A2", "B1", "C1"));
    EXPECT_EQ(Log, "");
}

// Cuts the connection at the UPDATE and at the DELETE, each once before and once after the server
// has carried it out. The new orders D to G take one case each. The failed run has to raise, and
// the next one has to finish the work. An order may arrive only once, while for a code it is
// enough that it arrives.
TEST_P(ExportCycle, NoCodeIsLostAndNoOrderRepeatedWhereverTheDatabaseIsCut) {
    const struct {
        const char* Statement;
        bool IsCarriedOut;
    } cuts[] = {{"UPDATE", false}, {"UPDATE", true}, {"DELETE", false}, {"DELETE", true}};
    Run();
    for (QChar order = 'D'; const auto& [statement, isCarriedOut] : cuts) {
        SCOPED_TRACE(statement + std::to_string(isCarriedOut));
        Office->Execute("INSERT INTO " + Tracking.TblNames().IDUnicOferta +
                            " (IDUnicOferta) VALUES (:1)",
                        {QString(order)});
        AddCode(QString(order) + "1");
        Db.Close(); // so that the statement's text is sent again
        ToDatabase.CutAt(statement, isCarriedOut);
        EXPECT_THROW(Run(), EDatabaseError);
        Run();
        EXPECT_EQ(Taken().count(order), 1);
        EXPECT_EQ(StateOf(order), 200);
        EXPECT_TRUE(Taken().contains(QString(order) + "1"));
        EXPECT_EQ(Waiting(), 0);
        ++order.unicode();
    }
}

INSTANTIATE_TEST_SUITE_P(Servers, ExportCycle,
                         testing::Values(TDialect::PostgreSql, TDialect::MySql),
                         [](const auto& info) { return ProviderName(info.param).toStdString(); });

} // namespace
