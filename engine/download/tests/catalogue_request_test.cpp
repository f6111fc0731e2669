/*
 * Runs catalogue downloads against an HTTP server in the same process and checks what they leave
 * in the data folder. A POST is answered with the lines of an offer, a GET with the signed chunk
 * of Offered that its query names, and Positions records the chunks asked for. Run makes a new
 * TCerereBD each time, so only the folder and the fixture's fields carry over from one run to the
 * next. The tests change those fields to alter what the server says.
 */
#include "engine/download/catalogue_request.h"
#include "engine/download/server_parameters.h"
#include "foundation/translation/translation_engine.h"
#include "platform/base/files.h"
#include "platform/testing/print.h"
#include "platform/testing/wait.h"
#include "platform/web/http/http_server.h"

#include <QBuffer>
#include <QCryptographicHash>
#include <QDir>
#include <QTemporaryDir>
#include <QUrlQuery>

#include <gmock/gmock.h>
#include <mutex>

namespace {

// Builds an archive from parameter lines, a table with one row of additions, and filler. The
// filler is stored uncompressed because a run of equal bytes would otherwise shrink, and the
// archive would no longer span several chunks.
QByteArray Catalogue(const QString& params, const QString& additions, int ballast = 0) {
    TClientDataSet table;
    table.FieldDefs().Add("DenumireSet", TFieldKind::WideString, 30);
    table.FieldDefs().Add("Serie", TFieldKind::WideString, 50);
    table.FieldDefs().Add("Adausuri", TFieldKind::Memo);
    table.CreateDataSet();
    table.Append();
    table.Field(0).SetValue("Retail");
    table.Field(1).SetValue("P70");
    table.Field(2).SetValue(additions);
    table.Post();

    TArhivaOV archive(17);
    archive.AddFile("ServerBDParams.ini", params.toUtf8());
    archive.AddFile("AdausuriMontaj.cds", table.SaveToBytes());
    archive.AddFile("Ballast", QByteArray(ballast, 'b'), TArhOption::Uncompressed);
    QBuffer bytes;
    bytes.open(QIODevice::ReadWrite);
    archive.SaveMemoryArchive(&bytes);
    return bytes.data();
}

/// The supplier's server gives at most 100,000 bytes at a time, so there are always four chunks.
class CatalogueRequest : public testing::Test {
protected:
    CatalogueRequest() {
        // The download has to take over Own and the 12 of MONTAJ from here, while Gone has to
        // vanish. An offer with the id 1 counts as this very catalogue.
        ReplaceFile(Folder.filePath("Old.ov17b"),
                    Catalogue("Server=" + Address + "\nCodFurnizor=F7\nIDBazaDate=1\nOwn=yes",
                              "MONTAJ \"Old name\" = 12;\nGone \"Gone\" = 1;"));
    }

    void Serve(THttpExchange& exchange) {
        const std::lock_guard lock(Lock);
        if (exchange.Request.Method == "POST") {
            Asked = exchange.Request;
            // The lines count by their position, so the empty ones must stay. The 7 and the Hello
            // come back as SecundeAfisare and Mesaj, and the status is the last line.
            const QStringList lines = {Name,    QString::number(Offered.size()),
                                       "today", ID,
                                       Url,     "",
                                       "1",     "0",
                                       "",      "",
                                       "7",     "Hello",
                                       Status};
            return exchange.Answer({.Body = lines.join('\n').toUtf8()});
        }
        const QUrlQuery query(QString::fromUtf8(exchange.Request.Query));
        const int position = query.queryItemValue("pozitie").toInt();
        const int length = query.queryItemValue("lungime").toInt();
        Positions.append(position);
        THttpAnswer answer{.Body = Offered.mid(position, std::min(length, 100'000))};
        // Spoil runs after the signing, so a byte that it changes no longer fits the sum. A fault
        // that is meant to pass this check has to sign again.
        Sign(answer);
        if (position == SpoiledAt)
            Spoil(answer);
        exchange.Answer(answer);
    }
    static void Sign(THttpAnswer& answer) {
        const QByteArray sum = QCryptographicHash::hash(answer.Body, QCryptographicHash::Md5);
        answer.Headers = {{"OrvantaMD5", sum.toHex().toUpper()}};
    }

    /// Answers the last error.
    QString Run(const std::function<void(TCerereBD&)>& start = &TCerereBD::Start) {
        QString error;
        Positions.clear();
        TCerereBD request(Translation, Folder.path(), Folder.path(), "Main", {Address, "F7"});
        // Replaces the default of three seconds, which would slow down the tests.
        request.PauseBeforeOpeningAgain = {};
        request.OnErrMsg = [&](const QString&, TExecHttpParametrs& param) { error = param.Msg; };
        start(request);
        EXPECT_TRUE(Eventually([&] { return request.VerificareTerminata(); }));
        // Waits for a Serve that still holds the lock, so that the caller finds Asked and
        // Positions complete.
        const std::lock_guard lock(Lock);
        return error;
    }
    QStringList Files() const { return QDir(Folder.path()).entryList(QDir::Files); }
    // There is one Cache for all archives: a reference from an earlier call shows the archive
    // opened last.
    TFolderCache& Opened(const QString& archive) {
        Cache.SetArhivaOVFile(archive, 17);
        EXPECT_TRUE(Cache.TestArhivaOV_CRC());
        return Cache;
    }

    QTemporaryDir Folder;
    TFolderCache Cache{Folder.path()};
    TOVTrsEngineV2 Translation;
    std::mutex Lock;
    THttpRequest Asked;
    QList<int> Positions;
    int SpoiledAt = -1;
    std::function<void(THttpAnswer&)> Spoil = [](THttpAnswer& answer) { answer.Status = 503; };
    QByteArray Offered = Catalogue("Server=new\nCodFurnizor=F7\nIDBazaDate=2",
                                   "Montaj \"Fitting\" = 5;\nNew \"New\" = 3;", 350'000);
    THttpServer Server{{.Host = "127.0.0.1"}, [this](const auto& exchange) { Serve(*exchange); }};
    // Members are initialised in the order of their declaration: the port is known once Server
    // exists, and Url below needs Address.
    QString Address = "127.0.0.1:" + QString::number(Server.Port());
    QString Name = "Spring", ID = "2", Url = "http://" + Address + "/get?id=2", Status = "000 OK";
};

TEST_F(CatalogueRequest, DownloadsAndKeepsWhatIsTheInstallationsOwn) {
    // A leftover of another download. StartOrResume clears it away, so it is missing from the
    // files expected below.
    ReplaceFile(Folder.filePath("Winter.partdb"), "stale");
    TRaspunsCerere answer;
    QList<int> progress;
    EXPECT_EQ(Run([&](TCerereBD& request) {
                  request.OnSaveReceivedParams = [&](auto&, auto& got) { answer = got; };
                  request.OnDownloadBDProgress = [&](auto&, auto&, int p) { progress.append(p); };
                  request.Start();
              }),
              "");
    EXPECT_EQ(Asked.Path, "/dbov17/cerere_bd.php");
    EXPECT_EQ(Asked.Body, "codfurnizor=F7&denumirefisier=Old.ov17b&denumirefisiernou=&"
                          "versiuneprogram=17.0.11&idbazadate=1&cererestergere=0");
    EXPECT_EQ(answer.Mesaj, "Hello\r\n");
    EXPECT_EQ(answer.SecundeAfisare, 7);
    // After two chunks, 200,000 of a little over 350,000 bytes are there, which is 57 percent. The
    // first and third values lie near 28.5 and 85.5, where the exact size of the archive decides
    // the rounding.
    EXPECT_THAT(progress, testing::ElementsAre(testing::_, 57, testing::_, 100));
    EXPECT_EQ(Files(), QStringList({"Old.ov17b", "Spring.newdb"}));
    // The parameters of the answer are saved into the current catalogue, not just into the new
    // one.
    EXPECT_EQ(LoadServerBDParamsFromSpecificDB(Opened("Old.ov17b")).Value("CoteGeam"), "1");

    const TStringList params = LoadServerBDParamsFromSpecificDB(Opened("Spring.newdb"));
    // Server and id are those of the new catalogue; Own was only in the old one and is carried
    // over.
    EXPECT_EQ(params.Value("Server") + params.Value("IDBazaDate") + params.Value("Own"), "new2yes");
    TZDClientDataSet table;
    Cache.OpenTable(table, "AdausuriMontaj.cds");
    // MONTAJ and Montaj match although their case differs: the new text stays, the old 12 replaces
    // the 5, and the rewritten line loses its semicolon. New keeps its 3, and Gone is not brought
    // back.
    EXPECT_EQ(table.Field(2).AsString(), "Montaj \"Fitting\" = 12\r\nNew \"New\" = 3;\r\n");
}

TEST_F(CatalogueRequest, ABadChunkIsNotKeptAndTheNextStartGoesOnFromThere) {
    // The third fault signs its longer body again, so the sum fits and the length alone is wrong.
    // The fourth is a plain text without a sum, and the error begins with its second line.
    const std::pair<const char*, std::function<void(THttpAnswer&)>> faults[] = {
        {"503", [](THttpAnswer& answer) { answer.Status = 503; }},
        {"wrong MD5", [](THttpAnswer& answer) { answer.Body[7] = char(~answer.Body[7]); }},
        {"The server returned more",
         [](THttpAnswer& answer) {
             answer.Body += QByteArray(400'000, 'x');
             Sign(answer);
         }},
        {"no access", [](THttpAnswer& answer) { answer = {.Body = "sorry\nno access"}; }}};
    SpoiledAt = 0;
    for (const auto& [message, spoil] : faults) {
        Spoil = spoil;
        EXPECT_THAT(Run().toStdString(), testing::StartsWith(message));
        // Each round resumes at the chunk that failed in the round before and fails one chunk
        // later. With SpoiledAt at 200'000, the first request is for 100'000, and 200'000 bytes
        // are kept. In the first round nothing is kept, and a missing file also has the size 0.
        EXPECT_EQ(Positions.first(), std::max(0, SpoiledAt - 100'000));
        EXPECT_EQ(QFileInfo(Folder.filePath("Spring.partdb")).size(), SpoiledAt);
        EXPECT_FALSE(Files().contains("Spring.newdb"));
        SpoiledAt += 100'000;
    }
    EXPECT_EQ(Run(), "");
    // SpoiledAt is now 400'000, where no chunk begins, so only the last one was left to fetch.
    EXPECT_EQ(Positions, QList<int>{300'000});
    EXPECT_EQ(Opened("Spring.newdb").OpenFile("Ballast").count('b'), 350'000);
}

TEST_F(CatalogueRequest, CancelStopsItAndAPartOfAnotherDatabaseIsNotResumed) {
    Run([](TCerereBD& request) {
        // Cancels from inside an event, which the class allows; no second chunk may be asked for.
        request.OnDownloadBDProgress = [&request](auto&, auto&, int) { request.Cancel(); };
        request.Start();
    });
    EXPECT_EQ(Positions, QList<int>{0});
    // The .partid left by the cancelled run holds 2, so its first chunk is dropped and all four
    // are fetched.
    ID = "3";
    EXPECT_EQ(Run(), "");
    EXPECT_EQ(Positions, QList<int>({0, 100'000, 200'000, 300'000}));
}

TEST_F(CatalogueRequest, DownloadsNothingThatIsCurrentWithdrawnOrSuspect) {
    const struct {
        // A reference to the fixture's field, so that the exchange below changes what the server
        // answers.
        QString& Value;
        QString Bad;
        // The id of the current catalogue is no error, there is just nothing to do. A refusal must
        // be reported even when no text follows its code, as with 055.
        bool IsError;
    } cases[] = {{ID, "1", false},
                 {Status, "041 closed", true},
                 {Status, "055", true},
                 {Name, "../Spring", true},
                 {Url, "file:///etc/passwd?", true}};
    for (const auto& test : cases) {
        const QString good = std::exchange(test.Value, test.Bad);
        EXPECT_EQ(!Run().isEmpty(), test.IsError) << qPrintable(test.Bad);
        EXPECT_TRUE(Positions.isEmpty());
        // Not even a .partid may be left behind.
        EXPECT_EQ(Files(), QStringList{"Old.ov17b"});
        test.Value = good;
    }
}

TEST_F(CatalogueRequest, ADamagedDownloadIsDeletedAndReported) {
    // Changed before the server signs its chunks, so every sum fits, and the damage shows only in
    // the whole archive.
    Offered[200'000] = char(~Offered[200'000]);
    EXPECT_THAT(Run().toStdString(), testing::HasSubstr("Spring.newdb"));
    EXPECT_EQ(Files(), QStringList{"Old.ov17b"});
}

TEST_F(CatalogueRequest, ASoundDownloadStaysWhenTheCurrentCatalogueDoesNotOpen) {
    // With this file the current catalogue can name no server, so the one that Run passes in is
    // used.
    ReplaceFile(Folder.filePath("Old.ov17b"), "rubbish");
    bool isTold = false;
    const QString error = Run([&](TCerereBD& request) {
        request.OnSaveNewDatabase = [&](auto&, auto&) { isTold = true; };
        request.Start();
    });
    EXPECT_TRUE(isTold && error.contains("Old.ov17b"));
    // Nothing could be carried over from the unreadable catalogue, so the download is kept byte
    // for byte.
    EXPECT_TRUE(ReadWholeFile(Folder.filePath("Spring.newdb")) == Offered);
}

TEST_F(CatalogueRequest, ACatalogueOfAnotherSupplierStaysAsItCame) {
    // The supplier code X1 is not the F7 of the current catalogue, so neither parameters nor
    // additions are merged into it.
    Offered = Catalogue("CodFurnizor=X1", "Montaj \"Fitting\" = 5;");
    EXPECT_EQ(Run(), "");
    EXPECT_TRUE(ReadWholeFile(Folder.filePath("Spring.newdb")) == Offered);
}

TEST_F(CatalogueRequest, TellsWhetherTheServerHasDeletedTheContainer) {
    for (const bool isDeleted : {true, false}) {
        // The code 000 is enough for success, without the OK. The event comes in both cases and
        // differs in its flag.
        Status = isDeleted ? "000" : "007 no";
        QList<bool> told;
        Run([&](TCerereBD& request) {
            request.OnDelete = [&](auto&, auto&, bool deleted) { told.append(deleted); };
            request.StartDeleteCurrent();
        });
        EXPECT_EQ(told, QList<bool>{isDeleted});
        EXPECT_TRUE(Asked.Body.endsWith("cererestergere=1&containerdesters=Main"));
        EXPECT_TRUE(Positions.isEmpty());
    }
}

} // namespace
