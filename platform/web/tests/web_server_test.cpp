/*
 * Runs a real web server on the loopback address and checks over the wire what it serves, whom it
 * lets in and how it shares out its places. The tests go a browser's way: Open posts to /session
 * for a cookie and a socket path, Greet upgrades that path and says hello, and IdOf picks widget
 * numbers out of the first message. The server's threads report through atomic counters, which
 * Becomes waits for and which are final once the server is reset.
 */
#include "platform/base/errors.h"
#include "platform/testing/print.h"
#include "platform/web/http/tests/test_client.h"
#include "platform/web/web_server.h"
#include "platform/web/widgets/controls.h"

#include <QJsonDocument>

#include <gtest/gtest.h>

namespace {

const QByteArray OwnPage = "Origin: http://plant\r\n";

class WebServer : public testing::Test {
protected:
    std::atomic<int> Modules = 0;
    std::atomic<int> Uploads = 0;
    std::atomic<int> Reports = 0;
    std::atomic<int> Lines = 0; ///< of the log, without a report
    // Not atomic itself: the upload handler writes it before it raises Uploads, so read it after
    // Becomes has seen the new count.
    QString UploadName;

    class TModule : public TWebModule {
    public:
        explicit TModule(std::atomic<int>& count) : FCount(count) { FCount++; }
        ~TModule() override { FCount--; }

    private:
        std::atomic<int>& FCount;
    };

    // Declared after the counters, so it is destroyed before them; its log, upload handler and
    // modules write to them until its sessions have ended.
    std::unique_ptr<TWebServer> Server = Start();

    std::unique_ptr<TWebServer> Start(int awaySeconds = 600) {
        // Port 0 lets the system pick a free one, which Port() then tells. The cookie's name is
        // made from the option, so here it is plant_web_0.
        TWebOptions options{.Title = "<Atelier>", .Host = "127.0.0.1", .Port = 0};
        // Two places fill the server; the tests count on that.
        options.MaxSessions = 2;
        options.AwaySeconds = awaySeconds;
        options.MaxUpload = 10;
        options.Log = [this](const QString&, bool report) { (report ? Reports : Lines)++; };
        return std::make_unique<TWebServer>(options, [this](TWebSession& session) {
            auto& page = session.Show<TWebPage>("page");
            page.Add<TWebUpload>("upload").OnFile = [this](const TWebUpload::TFile& file) {
                UploadName = file.Name;
                Uploads++;
            };
            page.Add<TWebButton>("login").OnClick = [&session] { session.SetLoggedIn(true); };
            page.Add<TWebButton>("broken").OnClick = [] { throw Exception("broken"); };
            session.Download("listă.txt", "conținut");
            return std::make_unique<TModule>(Modules);
        });
    }

    struct TPlace {
        QByteArray Cookie, Socket, Session;
        QString State;
    };
    // Asks for a new place, or with a session's key for the one that it had. Only a new place sets
    // a cookie; otherwise the caller's own is handed back, so that the result still fits Greet.
    TPlace Open(const QByteArray& session = {}, const QByteArray& cookie = {},
                const QString& from = "127.0.0.1") {
        const auto answer = TTestConnection(Server->Port(), from)
                                .Ask("POST", "/session", OwnPage + "Cookie: " + cookie + "\r\n",
                                     "{\"session\":\"" + session + "\"}");
        const QJsonObject place = QJsonDocument::fromJson(answer.Body).object();
        const qsizetype at = answer.Head.indexOf("plant_web_");
        return {.Cookie = at < 0 ? cookie : answer.Head.mid(at).split(';')[0],
                .Socket = place["socket"].toString().toLatin1(),
                .Session = place["session"].toString().toLatin1(),
                .State = place["state"].toString()};
    }

    /// Connects a browser window, and answers what it is told first.
    static QByteArray Greet(TTestConnection& client, const TPlace& place) {
        EXPECT_EQ(client.Upgrade(place.Socket, OwnPage + "Cookie: " + place.Cookie + "\r\n"), 101);
        client.SendFrame(R"({"t":"hello","isNew":true})");
        return client.ReadText().value_or("");
    }

    /// Of the widget with this name, in what a browser was told.
    static QByteArray IdOf(const QByteArray& told, const QByteArray& name) {
        // Finds the name, then goes back to the nearest id, so the id must stand ahead of the name
        // with a comma behind it: in {"id":7,"name":"login"} it skips the five characters of "id":
        // and returns 7.
        const qsizetype at = told.indexOf("\"name\":\"" + name);
        return told.mid(told.lastIndexOf("\"id\":", at) + 5).split(',')[0];
    }

    static QByteArray Click(const QByteArray& id, int number) {
        return R"({"t":"event","event":"click","id":)" + id +
               ",\"n\":" + QByteArray::number(number) + '}';
    }

    // Counts change on the server's threads, so a plain comparison right after a request could
    // come too early.
    static bool Becomes(const std::atomic<int>& count, int value) {
        return Eventually([&] { return count == value; });
    }
};

} // namespace

TEST_F(WebServer, ServesThePageSafely) {
    TTestConnection client(Server->Port());
    const auto page = client.Ask("GET", "/");
    EXPECT_TRUE(page.Body.contains("<title>&lt;Atelier&gt;</title>"));
    EXPECT_TRUE(page.Head.contains("script-src 'self';"));
    const QByteArray script = page.Body.mid(page.Body.indexOf("/assets/main-")).split('"')[0];
    EXPECT_EQ(client.Ask("GET", script).Status, 200);
    // Ways out of the assets, plain or percent-encoded, files without a place, and an upload
    // address that is read instead of posted to.
    for (const char* path : {"/assets/../../etc/passwd", "/assets/%2e%2e/session.h", "/files/1/x/y",
                             "/files/", "/upload/1/1", "/nothing"})
        EXPECT_EQ(client.Ask("GET", path).Status, 404) << path;
}

TEST_F(WebServer, LetsInOnlyTheBrowserOfTheSession) {
    const TPlace place = Open();
    const QByteArray cookie = "Cookie: " + place.Cookie + "\r\n";
    const auto upgrade = [&](const QByteArray& path, const QByteArray& headers,
                             const QString& from = "127.0.0.1") {
        return TTestConnection(Server->Port(), from).Upgrade(path, headers);
    };
    EXPECT_EQ(upgrade(place.Socket, cookie), 403) << "no origin";
    EXPECT_EQ(upgrade(place.Socket, cookie + "Origin: http://evil\r\n"), 403);
    EXPECT_EQ(upgrade(place.Socket, OwnPage), 403) << "no cookie";
    EXPECT_EQ(upgrade(place.Socket, OwnPage + "Cookie: " + Open().Cookie + "\r\n"), 403);
    EXPECT_EQ(upgrade(place.Socket.chopped(1) + "x", OwnPage + cookie), 403) << "another key";
    // Refused handshakes cost no session, as Connect starts one after the upgrade has worked.
    EXPECT_EQ(Modules, 0);
    EXPECT_EQ(upgrade(place.Socket, OwnPage + cookie, "127.0.0.2"), 101) << "by another way";
    EXPECT_EQ(TTestConnection(Server->Port())
                  .Ask("POST", "/session", "Origin: http://evil\r\n", "{}")
                  .Status,
              403);
}

TEST_F(WebServer, SaysWhenItIsFullAndWhenASessionIsGone) {
    TTestConnection first(Server->Port()), second(Server->Port());
    const TPlace place = Open();
    Greet(first, place);
    Greet(second, Open());
    EXPECT_EQ(Open().State, "full");
    EXPECT_EQ(Open(place.Session, place.Cookie).State, "known");
    // The key alone isn't enough: with another cookie the same session counts as gone.
    EXPECT_EQ(Open(place.Session, "plant_web_0=other").State, "gone");
    // The destructor waits for the sessions' threads, so Modules can be compared at once, without
    // Becomes.
    Server.reset();
    EXPECT_EQ(Modules, 0);
    EXPECT_TRUE(first.WaitForEnd());
}

TEST_F(WebServer, NoAddressHoardsThePlaces) {
    TTestConnection first(Server->Port()), second(Server->Port());
    Greet(first, Open());
    Greet(second, Open());
    EXPECT_EQ(Open({}, {}, "127.0.0.2").State, "new");
    EXPECT_TRUE(first.ReadText().value_or("").contains("timedOut"));
    EXPECT_TRUE(Becomes(Modules, 1));
    EXPECT_EQ(Open().State, "full") << "nor gets them back";
    EXPECT_EQ(Open({}, {}, "127.0.0.3").State, "full");
}

TEST_F(WebServer, WorkersLoseTheirPlacesOnlyWhenTheyHaveVanished) {
    for (const int awaySeconds : {600, 0}) {
        Server = Start(awaySeconds);
        TTestConnection first(Server->Port()), second(Server->Port());
        const TPlace places[] = {Open(), Open()};
        for (const auto& [client, place] : {std::pair(&first, places[0]), {&second, places[1]}}) {
            const QByteArray login = IdOf(Greet(*client, place), "login");
            for (const int number : {1, 2}) { // by the second answer the first is through
                client->SendFrame(Click(login, number));
                client->ReadText();
            }
        }
        EXPECT_EQ(Open({}, {}, "127.0.0.2").State, "full");
        // A binary frame makes the server hang up, which leaves the second session without a
        // browser. With 600 seconds to be away it keeps its place, being logged in; with 0 it
        // loses it to the next newcomer.
        second.SendFrame("binary", 2);
        second.WaitForEnd();
        EXPECT_EQ(Open({}, {}, "127.0.0.2").State, awaySeconds ? "full" : "new");
        EXPECT_EQ(Open(places[0].Session, places[0].Cookie).State, "known");
        EXPECT_EQ(Open(places[1].Session, places[1].Cookie).State, awaySeconds ? "known" : "gone");
    }
}

TEST_F(WebServer, HangsUpOnAFlood) {
    TTestConnection client(Server->Port()), other(Server->Port());
    const QByteArray broken = IdOf(Greet(client, Open()), "broken");
    // The clicks come faster than the session gets through them, until the server finds it behind
    // and closes the connection.
    for (int number = 1; number <= 1000; number++)
        client.SendFrame(Click(broken, number));
    while (client.ReadText())
        ;
    EXPECT_FALSE(Greet(other, Open()).isEmpty());
    // Ends the sessions first, so that the counts no longer change.
    Server.reset();
    EXPECT_LT(Lines, 500);
    EXPECT_EQ(Reports, 6);
}

TEST_F(WebServer, GivesFilesToTheirSessionAlone) {
    TTestConnection client(Server->Port());
    const TPlace place = Open();
    const QByteArray told = Greet(client, place);
    const QByteArray file = told.mid(told.indexOf("/files/")).split('"')[0];
    TTestConnection other(Server->Port(), "127.0.0.2"); // whichever way the browser takes
    const auto answer = other.Ask("GET", file, "Cookie: " + place.Cookie + "\r\n");
    EXPECT_EQ(answer.Body, "conținut");
    EXPECT_TRUE(answer.Head.contains("attachment; filename*=UTF-8''list%C4%83.txt"));
    EXPECT_TRUE(answer.Head.contains("nosniff"));
    EXPECT_EQ(other.Ask("GET", file, "Cookie: " + Open().Cookie + "\r\n").Status, 404);
}

TEST_F(WebServer, TakesSmallFilesUnderPlainNames) {
    TTestConnection client(Server->Port());
    const TPlace place = Open();
    const QByteArray told = Greet(client, place);
    const QByteArray id = IdOf(told, "upload");
    // /socket/1/KEY becomes /upload/1/KEY/ID. The name decodes to ../..\etc/sunet.wav, with both
    // kinds of slashes, of which sunet.wav must remain.
    const QByteArray target = QByteArray(place.Socket).replace("/socket/", "/upload/") + "/" + id +
                              "?name=..%2F..%5Cetc%2Fsunet.wav";
    const QByteArray headers = OwnPage + "Cookie: " + place.Cookie + "\r\n";
    EXPECT_EQ(TTestConnection(Server->Port()).Ask("POST", target, headers, "12345678901").Status,
              413);
    // Without the cookie BodyLimit gives the general limit, so the ten bytes pass it and the
    // refusal comes from TakeFile.
    EXPECT_EQ(TTestConnection(Server->Port()).Ask("POST", target, "", "1234567890").Status, 403);
    // The right number with another place's key, which is part 3 of /socket/1/KEY, as part 0 is
    // the empty text before the first slash.
    const QByteArray otherKey =
        QByteArray(target).replace(place.Socket.split('/')[3], Open().Session);
    EXPECT_EQ(TTestConnection(Server->Port()).Ask("POST", otherKey, headers, "1234567890").Status,
              403);
    EXPECT_EQ(TTestConnection(Server->Port()).Ask("POST", target, headers, "1234567890").Status,
              204);
    EXPECT_TRUE(Becomes(Uploads, 1));
    EXPECT_EQ(UploadName, "sunet.wav");

    // 250 letters of two bytes each and .wav make 504 bytes, which CleanFileName cuts from the
    // front to 200: 98 letters and the ending.
    const QByteArray longName =
        target.split('?')[0] + "?name=" + QByteArray("%C8%99").repeated(250);
    EXPECT_EQ(TTestConnection(Server->Port()).Ask("POST", longName + ".wav", headers, "1").Status,
              204);
    EXPECT_TRUE(Becomes(Uploads, 2));
    EXPECT_LE(UploadName.toUtf8().size(), 255);
    EXPECT_TRUE(UploadName.endsWith("ș.wav"));
}

TEST_F(WebServer, ForgetsSessionsThatMakeNoSense) {
    const TPlace place = Open();
    // The same place takes all five connections, so a broken message costs the connection, not the
    // place.
    for (int i = 0; i < 5; ++i) {
        TTestConnection client(Server->Port());
        Greet(client, place);
        client.SendFrame("alive");
        EXPECT_EQ(client.ReadText(), "alive");
        client.SendFrame("[[[");
        EXPECT_FALSE(client.ReadText());
    }
    EXPECT_EQ(Lines, 1) << "the log isn't theirs to fill";
}
