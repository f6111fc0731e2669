// The whole server against browsers, networks and databases that don't behave.

#include "apps/web-workstation/server/server.h"
#include "foundation/log/log.h"
#include "foundation/schema/period_names.h"
#include "platform/base/files.h"
#include "platform/testing/network/tcp_proxy.h"
#include "platform/testing/print.h"
#include "platform/web/tests/wire_browser.h"
#include "samples/testing/test_plant.h"
#include "tracking/client-core/reading/unseen_refusals.h"
#include "tracking/client-core/testing/test_settings.h"

#include <QDir>
#include <QScopedValueRollback>

#include <gtest/gtest.h>

namespace {

constexpr char Accepted[] = "#00ff00";
constexpr char Refused[] = "#ff0000";

class WorkstationServer : public testing::Test {
protected:
    WorkstationServer() {
        TServerSettings settings;
        settings.ClientSrv_Port = 0;
        WriteServerSettings(settings, {});
        Server.emplace();
    }

    const TTestPlant Plant;
    const TSampleCodes& Codes = Plant.Codes();
    TTcpProxy Database{Plant.Settings().Host, Plant.Settings().Port};
    const TTestSettings Settings{ThroughProxy()};
    const QTemporaryDir LogFolder;
    const TOVLog Log{LogFolder.path()};
    std::optional<TUniServerModule> Server;

    TWireBrowser Open(const QByteArray& configuration = "P5") const {
        return {Server->Port(), "TalloxSrv_Lang=Romana; TalloxSrv_CodConfig=" + configuration};
    }

    /// Answers the colour of the reader's field.
    static QString Scan(TWireBrowser& browser, const QString& code) {
        const QJsonValue reader = browser.State("edtInput")["id"];
        browser.Send(reader, "start");
        browser.Send(reader, "code", {{"code", code}});
        EXPECT_TRUE(browser.WaitForAnswer());
        return browser.State("edtInput")["color"].toString();
    }

    static bool IsLoggedIn(const TWireBrowser& browser) {
        return !browser.State("MainForm").isEmpty();
    }

    /// Of a read, or whatever else the operation log has but logins.
    int Operations() const {
        return Plant.Connect()
            ->QueryValue("SELECT COUNT(*) FROM " +
                         YearlyName("ovtarkon.Log", QDate::currentDate().year()) +
                         " WHERE Actiune<>'Login' AND Text LIKE 'Statie=127.0.0.1%'")
            .toInt();
    }

    QByteArray LogText() const {
        QByteArray text;
        for (const QFileInfo& file : QDir(LogFolder.path()).entryInfoList(QDir::Files))
            text += ReadWholeFile(file.filePath());
        return text;
    }

private:
    TConnectionSettings ThroughProxy() const {
        TConnectionSettings settings = Plant.Settings();
        settings.Host = "127.0.0.1";
        settings.Port = Database.Port();
        return settings;
    }
};

} // namespace

TEST_F(WorkstationServer, HostileScansAreRefused) {
    const QString hostile[] = {
        "' OR '1'='1",
        "0'; DROP TABLE ovtarkon.Posturi; --",
        "%%%%%%%%%%%%",
        ":1 $1 %1 %s %n \\",
        "<img src=x onerror=alert(1)>",
        "../../../etc/passwd",
        "line\r\nforged line",
        "0010" + QString(QChar(0)) + "0100101",
        "0010" + QString(QChar(0xD800)) + "0100101",
        Codes.Badge + QChar(0) + "secret",
        QString(500'000, '9'),
        "DOC99999999999999999999",
    };
    TWireBrowser browser = Open();
    for (const QString& code : hostile)
        EXPECT_EQ(Scan(browser, code), Refused) << qPrintable(code.left(40));
    EXPECT_FALSE(IsLoggedIn(browser));
    Scan(browser, Codes.Badge);
    for (const QString& code : hostile)
        EXPECT_EQ(Scan(browser, code), Refused) << qPrintable(code.left(40));
    EXPECT_EQ(Operations(), 0);

    EXPECT_EQ(Scan(browser, Codes.WindowNotStarted), Accepted);
    for (const char* number : {"0", "-1", "2147483647", "-2147483648"})
        for (const char* keyword : {"DOC", "PRINTDOC"})
            Scan(browser, QString(keyword) + number);
    EXPECT_EQ(Operations(), 1);
    EXPECT_FALSE(LogText().contains(Codes.Badge.toUtf8()));
    EXPECT_FALSE(LogText().contains("Thread")) << "nothing was unexpected";
}

TEST_F(WorkstationServer, ForgedEventsOpenNoDoor) {
    TWireBrowser admin = Open(), browser = Open();
    Scan(admin, Codes.AdminBadge);
    admin.Send(admin.State("btnSetari")["id"], "click");
    admin.WaitForAnswer();
    ASSERT_FALSE(admin.State("tabConfiguratii").isEmpty());

    // Widgets have the same numbers in both sessions.
    browser.Send(admin.State("btnSetari")["id"], "click");
    browser.Send(admin.State("edtInput")["id"], "code", {{"code", Codes.WindowNotStarted}});
    browser.Send(browser.State("LoginForm")["id"], "escape");
    browser.WaitForAnswer();
    EXPECT_FALSE(IsLoggedIn(browser));

    Scan(browser, Codes.Badge);
    const QJsonValue logout = browser.State("btnLogout")["id"];
    for (int id = 0; id <= admin.States.rbegin()->first; id++)
        for (const char* event : {"click", "change", "size", "gridFetch", "gridEdit", "gridView"})
            if (logout != id) {
                const int most = INT_MAX;
                browser.Send(id, event,
                             {{"text", "x"},
                              {"width", most},
                              {"height", most},
                              {"from", most},
                              {"count", most},
                              {"row", -5},
                              {"column", most},
                              {"ratio", 1e300}});
                ASSERT_TRUE(browser.WaitForAnswer()) << event << " for " << id;
            }
    EXPECT_TRUE(browser.State("tabConfiguratii").isEmpty());
    EXPECT_EQ(Operations(), 0);
    EXPECT_EQ(Scan(browser, Codes.WindowNotStarted), Accepted);
}

TEST_F(WorkstationServer, LoginPagesHoldNoConnectionToTheDatabase) {
    const auto become = [this](int expected) {
        const auto watcher = Plant.Connect();
        return Eventually([&] {
            return watcher->QueryValue("SELECT COUNT(*) FROM pg_stat_activity WHERE "
                                       "datname=current_database() AND "
                                       "pid<>pg_backend_pid()") == expected;
        });
    };
    TWireBrowser browser = Open(), other = Open();
    EXPECT_TRUE(become(0));
    Scan(browser, "NOBODY");
    Scan(other, "CONF:P3");
    EXPECT_TRUE(become(0));
    EXPECT_TRUE(LogText().contains("Refused login from 127.0.0.1"));
    Scan(browser, Codes.Badge);
    EXPECT_TRUE(become(1));
}

TEST_F(WorkstationServer, ABrowserIsToldItsConfigurationBeforeItWorks) {
    TWireBrowser browser = Open("");
    for (const QString& code : {QString("NOBODY"), Codes.Badge}) {
        EXPECT_EQ(Scan(browser, code), Refused);
        EXPECT_EQ(browser.State("lblMesaj")["caption"].toString(), "Alegeți întâi configurația");
    }
    Scan(browser, "CONF:P5");
    Scan(browser, Codes.Badge);
    EXPECT_EQ(browser.State("lblPost")["caption"].toString(), "Feronerie");

    // Where the administrator goes on without one, nothing counts.
    TWireBrowser admin = Open("gone");
    Scan(admin, Codes.AdminBadge);
    EXPECT_TRUE(IsLoggedIn(admin));
    EXPECT_EQ(Scan(admin, Codes.WindowNotStarted), Refused);
    EXPECT_EQ(Operations(), 0);

    Plant.Connect()->Execute("DELETE FROM ovtarkon.ConfigClientSrv");
    TWireBrowser first = Open("");
    Scan(first, Codes.Badge);
    EXPECT_EQ(Scan(first, Codes.WindowNotStarted), Accepted);
}

TEST_F(WorkstationServer, AScanWhoseAnswerGotLostCountsOnce) {
    TWireBrowser browser = Open();
    Scan(browser, Codes.Badge);
    const QJsonObject scan =
        browser.Send(browser.State("edtInput")["id"], "code", {{"code", Codes.WindowNotStarted}});
    browser.Connect();
    browser.Say(scan);
    ASSERT_TRUE(browser.WaitForAnswer());
    EXPECT_EQ(browser.State("edtInput")["color"].toString(), Accepted);
    Scan(browser, "PGUP"); // behind the scan that was said again
    EXPECT_EQ(Operations(), 1);
}

TEST_F(WorkstationServer, ARefusalAmongScansThatHaveWaitedIsTold) {
    const QScopedValueRollback slowReader(TUnseenRefusals::TimeToRead, TestPatience);
    TWireBrowser browser = Open();
    Scan(browser, Codes.Badge);
    browser.Send(browser.State("edtInput")["id"], "code", {{"code", "999999994711"}});
    EXPECT_EQ(Scan(browser, Codes.WindowNotStarted), Accepted);
    EXPECT_TRUE(
        browser.State("pnlMesajJos")["caption"].toString().endsWith("Neînregistrat: 999999994711"));
}

TEST_F(WorkstationServer, KeywordsAreForTheElementWhoseAnswerShows) {
    TWireBrowser browser = Open();
    for (const QString& code : {Codes.Badge, Codes.WindowNotStarted})
        Scan(browser, code);
    const QJsonObject answer = browser.State("pnlMesajJos");
    for (const QStringList& codes : {QStringList{"PGDOWN"},
                                     {"WNDCODEREAD", "WNDCODECANCEL"},
                                     {"WNDCODEOK", "PGDOWN"}, // with no code to save
                                     {"WNDCODEREAD", Codes.SecondBadge}}) {
        for (const QString& code : codes)
            Scan(browser, code);
        EXPECT_EQ(browser.State("pnlMesajJos"), answer) << qPrintable(codes.join(' '));
    }
    const int operations = Operations();
    Database.SetAway(true);
    Database.Cut();
    EXPECT_EQ(Scan(browser, Codes.WindowInWork), Refused);
    Database.SetAway(false);
    Scan(browser, "CANCEL");
    EXPECT_EQ(Operations(), operations) << "the window before isn't the one that was scanned last";
}

TEST_F(WorkstationServer, WhatOnlyAColleagueMayReadAgainCanBeMarked) {
    Plant.Connect()->Execute("UPDATE ovtarkon.Posturi SET BlocarePeUtilizator='X'");
    TWireBrowser browser = Open("P7");
    for (const QString& code : {Codes.Badge, Codes.WindowNotStarted, Codes.SecondBadge})
        Scan(browser, code);
    EXPECT_EQ(Scan(browser, Codes.WindowNotStarted), Refused);
    Scan(browser, "DOC1");
    EXPECT_TRUE(browser.State("pnlMesajJos")["caption"].toString().startsWith("Citit deja de"));
    const int operations = Operations();
    Scan(browser, "DEFECT1");
    EXPECT_EQ(Operations(), operations + 1);
}

TEST_F(WorkstationServer, WhoeverIsLoggedInGuessesBadgesNoFaster) {
    TWireBrowser browser = Open();
    Scan(browser, Codes.Badge);
    EXPECT_EQ(Scan(browser, "USER0000"), Refused);
    EXPECT_TRUE(LogText().contains("Refused login from 127.0.0.1"));
}

TEST_F(WorkstationServer, WhatIsWrittenIntoComesWithTheAnswer) {
    Plant.Connect()->Execute("UPDATE ovtarkon.ConfigClientSrv SET Forma=:1",
                             {R"(<Base><SidePanel Region="west" PanelType="13"/>)"
                              R"(<CenterPanel PanelType="14"/></Base>)"});
    TWireBrowser browser = Open("P11");
    for (const QString& code : {Codes.Badge, Codes.WindowInWork, QString("LOCR03-1")})
        Scan(browser, code);
    EXPECT_EQ(browser.State("Memo1")["text"].toString(), "R03-1");
    for (const char* code : {"WNDCODEREAD", "NFC-0042"})
        Scan(browser, code);
    EXPECT_EQ(browser.State("edtWndCode")["text"].toString(), "NFC-0042");
}

TEST_F(WorkstationServer, APlaceThatCouldNotBeReadIsNotTheOneBefore) {
    Plant.Connect()->Execute(
        "UPDATE ovtarkon.ConfigClientSrv SET Forma='<Base PanelType=\"13\"/>'");
    TWireBrowser browser = Open("P11");
    for (const QString& code : {Codes.Badge, Codes.Accessory, QString("LOCR03-1")})
        Scan(browser, code);
    EXPECT_EQ(browser.State("Memo1")["text"].toString(), "R03-1");
    Database.SetAway(true);
    Database.CutAt("SELECT Locatie", false); // the first from a table of windows
    EXPECT_EQ(Scan(browser, Codes.WindowNotStarted), Accepted);
    EXPECT_EQ(Scan(browser, "DEFECT1"), Refused);
    Database.SetAway(false);
    Scan(browser, "PGDOWN");
    EXPECT_EQ(browser.State("Memo1")["text"].toString(), "");
}

TEST_F(WorkstationServer, ADocumentThatCouldNotBeReadIsNotTheChosenOne) {
    TWireBrowser browser = Open();
    const auto isChosen = [&](const QString& document) {
        return std::ranges::any_of(browser.States, [&](const auto& item) {
            return item.second["caption"] == document && item.second["down"].toBool();
        });
    };
    const auto page = [&] {
        return std::ranges::find_if(
                   browser.States,
                   [](const auto& item) { return item.second["fitWidth"].toBool(); })
            ->second;
    };
    for (const QString& code : {Codes.Badge, Codes.WindowInWork})
        Scan(browser, code);
    browser.Send(page()["id"], "size", {{"width", 640}, {"height", 400}});
    while (page()["address"] == "" && browser.Listen(QDeadlineTimer(TWireBrowser::Patience)))
        ;
    EXPECT_NE(page()["address"], "");
    Database.SetAway(true);
    Database.CutAt("SELECT Doc1", false); // this workstation's second
    EXPECT_EQ(Scan(browser, "DOC2"), Refused);
    EXPECT_TRUE(isChosen("2"));
    EXPECT_EQ(page()["address"], "");
    Database.SetAway(false);
    for (const QDeadlineTimer end(TWireBrowser::Patience); !isChosen("1") && !end.hasExpired();)
        Scan(browser, "PGUP");
    EXPECT_TRUE(isChosen("1"));
}

TEST_F(WorkstationServer, WorkGoesOnWhenTheDatabaseIsBack) {
    TWireBrowser worker = Open(), waiting = Open("P3");
    Scan(worker, Codes.Badge);
    Database.SetAway(true);
    Database.Cut();
    TWireBrowser newcomer = Open();
    EXPECT_EQ(Scan(worker, Codes.WindowNotStarted), Refused);
    Scan(waiting, "CONF:P5");
    for (TWireBrowser* browser : {&waiting, &newcomer}) {
        EXPECT_EQ(Scan(*browser, Codes.Badge), Refused);
        EXPECT_EQ(browser->State("lblMesaj")["caption"].toString(),
                  "Conexiunea la serverul SQL nu poate fi făcută!");
        EXPECT_FALSE(browser->Heard.contains("127.0.0.1"));
        EXPECT_FALSE(browser->Heard.contains("\"dialog\"")) << "no box for somebody to press away";
    }
    EXPECT_TRUE(LogText().contains("127.0.0.1"));

    Database.SetAway(false);
    EXPECT_EQ(Scan(worker, Codes.WindowNotStarted), Accepted);
    EXPECT_EQ(Operations(), 1);
    for (TWireBrowser* browser : {&waiting, &newcomer}) {
        Scan(*browser, Codes.Badge);
        EXPECT_EQ(browser->State("lblPost")["caption"].toString(), "Feronerie");
    }
}

TEST_F(WorkstationServer, BeforeTheLoginOnlyTheLogHasTheServersErrors) {
    TWireBrowser browser = Open();
    Plant.Connect()->Execute("DROP TABLE ovtarkon.Utilizatori");
    EXPECT_EQ(Scan(browser, Codes.Badge), Refused);
    EXPECT_TRUE(LogText().contains("utilizatori"));
    EXPECT_FALSE(browser.Heard.contains("utilizatori"));
}

TEST_F(WorkstationServer, SettingsThatCantBeOpenedCanBeOpenedLater) {
    TWireBrowser admin = Open();
    Scan(admin, Codes.AdminBadge);
    const auto press = [&] {
        admin.Send(admin.State("btnSetari")["id"], "click");
        return admin.WaitForAnswer();
    };
    const QString documents = WeeklyName("ovtarkon.Ferestre2", QDate::currentDate());
    Plant.Connect()->Execute("ALTER TABLE " + documents + " RENAME Doc1 TO Doc1_");
    ASSERT_TRUE(press());
    EXPECT_TRUE(admin.Heard.contains("doc1"));
    EXPECT_TRUE(admin.State("tabConfiguratii").isEmpty());
    Plant.Connect()->Execute("ALTER TABLE " + documents + " RENAME Doc1_ TO Doc1");
    ASSERT_TRUE(press());
    EXPECT_FALSE(admin.State("tabConfiguratii").isEmpty());
}
