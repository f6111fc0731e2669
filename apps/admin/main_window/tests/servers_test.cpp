/*
 * Tests the page of server settings: what is typed must come back from ReadServerSettings or
 * ReadServerAddress after a click on "Button1", and must not when saving is refused or fails.
 * Moving the servers to another database, the hidden password of hand-helds and the restart of a
 * service are covered too. Dialogs.Agrees sets the answer to questions, and TakeMessages() yields
 * what was asked or told.
 */
#include "apps/admin/main_window/tests/korbel.h"
#include "apps/mobile-server/protocol/device_login.h"
#include "platform/base/files.h"
#include "platform/testing/wait.h"

#include <QLabel>
#include <QLineEdit>
#include <QPushButton>
#include <QRadioButton>
#include <QSpinBox>
#include <QTest>
#include <QWheelEvent>

namespace {

class KorbelServers : public TKorbelTest {};
INSTANTIATE_TEST_SUITE_P(Servers, KorbelServers, testing::Values(TDialect::PostgreSql));

TEST_P(KorbelServers, EachFieldIsSavedAsItsOwnSetting) {
    ASSERT_TRUE(Start());
    // Starts with the defaults and takes over each value as it is typed, so the one comparison at
    // the end also shows a field that changed another's setting. As the numbers all differ, two
    // fields that were mixed up would be noticed.
    TServerSettings expected;
    const auto number = [&](const char* field, int& setting, int value) {
        Type(*Window, field, QString::number(setting = value));
    };
    const auto lines = [&](const char* field, TStringList& setting, const QString& text) {
        // The two line ends behind the text must not become lines of the setting.
        Type(*Window, field, text + "\n\n");
        setting.SetText(text);
    };
    number("sedtClientSrv_Port", expected.ClientSrv_Port, 1001);
    number("sedtClientSrv_SessionTimeout", expected.ClientSrv_SessionTimeout, 1380);
    number("sedtClientSrv_MaxSessions", expected.ClientSrv_MaxSessions, 250);
    number("sedtPortWebServer", expected.PortWebServer, 1002);
    number("sedtPortPockletSrv", expected.PortPockletSrv, 1003);
    number("sedtPockletSrv_SessionTimeout", expected.PockletSrv_SessionTimeout, 2000);
    number("sedtNumarPostPockletSrv", expected.NumarPostPockletSrv, 20);
    number("sedtNumarPostRefuzLivrarePockletSrv", expected.NumarPostRefuzLivrarePockletSrv, 8);
    lines("memoClientSrv_WhiteIPList", expected.ClientSrv_WhiteIPList, "10.0.0.1\n10.1.0.0/16");
    lines("MemoPosturiFinal", expected.PosturiFinalWebServer, "5\n7");
    lines("MemoPosturiFinalAcc", expected.PosturiFinalAccWebServer, "9");
    lines("memoSeriiExceptateCodbareTocPocklet", expected.SeriiExceptateCodbareTocPocklet, "AL 60");
    lines("memoPrefixeLocatii", expected.PrefixeLocatii, "R");
    lines("memoSufixeLocatii", expected.SufixeLocatii, "-1");
    Click("cbxLaFerUsaDoarCodBareTocPockletSrv");
    expected.LaFerUsaDoarCodBareTocPockletSrv = true;
    for (QRadioButton* choice : Window->findChildren<QRadioButton*>()) {
        if (choice->text() == "CodIntern, Produs" || choice->text() == "Cod Unic Ofertă")
            choice->click();
    }
    expected.AfisProdLiv = TAfisProdLivrare::DirectCodIntern;
    expected.CodUnicitatePocklet = TCodUnicitatePocklet::CodUnicOferta;

    // Refusing keeps the window open. After saving, the same answer no longer stops it, as there
    // is nothing left to ask.
    Dialogs.Agrees = false;
    EXPECT_FALSE(Window->close());
    EXPECT_EQ(Dialogs.TakeMessages(), "Închideți fără a salva setările serverelor?");
    Click("Button1");
    EXPECT_TRUE(ReadServerSettings() == expected);
    EXPECT_TRUE(Window->close());
}

TEST_P(KorbelServers, TheWheelChangesNoNumberInPassing) {
    ASSERT_TRUE(Start());
    auto& port = Find<QSpinBox>("sedtClientSrv_Port");
    // A turn of -360 is three steps of 120, which would lower an ordinary spin box by 3.
    QWheelEvent wheel({5, 5}, port.mapToGlobal(QPointF(5, 5)), {}, {0, -360}, {}, {},
                      Qt::NoScrollPhase, false);
    QApplication::sendEvent(&port, &wheel);
    EXPECT_EQ(port.value(), TServerSettings().ClientSrv_Port);
}

TEST_P(KorbelServers, AddressesThatTheServerCouldNotReadAreRefused) {
    ASSERT_TRUE(Start());
    // Two addresses in one line, and a word that is no address. The good first line is not saved
    // either: the list stays empty.
    for (const QString line : {"192.168.1.20, 192.168.1.21", "birou"}) {
        Type(*Window, "memoClientSrv_WhiteIPList", "10.0.0.1\n" + line);
        Click("Button1");
        EXPECT_TRUE(Dialogs.TakeMessages().contains(line));
        EXPECT_TRUE(ReadServerSettings().ClientSrv_WhiteIPList.IsEmpty());
    }
}

TEST_P(KorbelServers, ServersChangeTheirDatabaseOnlyWhenThatIsWanted) {
    const TServerAddress korbels = Connection.Address;
    TServerAddress servers = korbels;
    servers.Database = "orvanta_2025";
    WriteServerAddress(TSettingsScope::Machine, servers, korbels);
    ASSERT_TRUE(Start());
    // First refused, then agreed to. The port is saved both times, as 1001 and then 1002; only the
    // address waits for consent.
    for (const bool agrees : {false, true}) {
        Dialogs.Agrees = agrees;
        Type(*Window, "sedtPortWebServer", agrees ? "1002" : "1001");
        Click("Button1");
        EXPECT_TRUE(Dialogs.TakeMessages().contains("orvanta_2025"));
        EXPECT_TRUE(ReadServerAddress(TSettingsScope::Machine) == (agrees ? korbels : servers));
        EXPECT_EQ(ReadServerSettings().PortWebServer, agrees ? 1002 : 1001);
    }

    TServerAddress withoutPassword = korbels, withoutUser = korbels, lastYears = korbels;
    withoutPassword.Password.clear();
    withoutUser.UserN.clear();
    lastYears.Password += "2025";
    const TServerAddress ofRoot;
    // None of these four is edited in the window, so saving must neither ask nor touch what the
    // machine has.
    for (const TServerAddress& ofUser : {ofRoot, withoutPassword, withoutUser, lastYears}) {
        WriteServerAddress(TSettingsScope::User, ofUser, ReadServerAddress(TSettingsScope::User));
        ASSERT_TRUE(Start(std::nullopt));
        // Drops what starting told, so that the check below sees only messages of saving.
        Dialogs.TakeMessages();
        Click("Button1");
        EXPECT_EQ(Dialogs.TakeMessages(), "");
        EXPECT_TRUE(ReadServerAddress(TSettingsScope::Machine) == korbels);
    }
    // A password typed here is a change, unlike the differing ones above, and goes to the machine.
    Type(*Window, "edtParola", "2027");
    Click("Button1");
    EXPECT_EQ(ReadServerAddress(TSettingsScope::Machine).Password, "2027");

    // Its port was wrong, and its new account right.
    TServerAddress elsewhere = korbels;
    elsewhere.UserN = "nou";
    elsewhere.PortList = "1";
    WriteServerAddress(TSettingsScope::User, elsewhere, ReadServerAddress(TSettingsScope::User));
    ASSERT_TRUE(Start(std::nullopt));
    Type(*Window, "edtPort", korbels.PortList);
    Click("Button1");
    // Only the port was typed, yet the user name goes along: until then the machine had the one
    // from korbels.
    EXPECT_EQ(ReadServerAddress(TSettingsScope::Machine).UserN, "nou");
}

TEST_P(KorbelServers, ThePasswordOfHandHeldsIsNeverShownAndStaysUnlessAnotherIsTyped) {
    SetParolaDataSnap("veche");
    ASSERT_TRUE(Start());
    const auto& field = Find<QLineEdit>("edtParolaDataSnap");
    EXPECT_EQ(field.text(), "");
    // The empty entry comes first, while "veche" is still stored; after either save the field is
    // blank again.
    for (const auto& [typed, stored] : {std::pair("", "veche"), {"noua", "noua"}}) {
        Type(*Window, "edtParolaDataSnap", typed);
        Click("Button1");
        EXPECT_EQ(ParolaDataSnap(), stored);
        EXPECT_EQ(field.text(), "");
    }
}

TEST_P(KorbelServers, SettingsThatCannotBeWrittenAreToldAndStayUnsaved) {
    ASSERT_TRUE(Start());
    const QTemporaryDir folder;
    ReplaceFile(folder.filePath("file"), {});
    // No folder can be made below a plain file, so writing fails. Set after Start(), which still
    // used the working folder.
    qputenv("PLANT_SETTINGS", folder.filePath("file/settings").toLocal8Bit());
    Type(*Window, "sedtPortWebServer", "1002");
    Click("Button1");
    EXPECT_TRUE(Dialogs.TakeMessages().startsWith(Texts.rsEroareLaSalvareFaraDrepturi));
    EXPECT_EQ(Find<QLabel>("lblStare").text(), "");
    Dialogs.Agrees = false;
    EXPECT_FALSE(Window->close());
}

TEST_P(KorbelServers, ARestartRunsBesideTheWindowAndItsOutcomeIsShown) {
    ASSERT_TRUE(Start());
    Type(*Window, "edtServiciuWebServer", "stadiu");
    const auto& button = Find<QPushButton>("btnRestartWebServer");
    // The name of the service is added behind the command: "test stadiu =" runs as "test stadiu =
    // stadiu" and succeeds, and "sh -c" receives it as $0. The third command can't be started at
    // all.
    for (const auto& [command, outcome] :
         {std::pair("test stadiu =", "Serviciul a fost repornit."),
          {"sh -c \"echo no $0; exit 5\"", "Serviciul nu a putut fi repornit.\n\nno stadiu"},
          {"/no/such/program", "Serviciul nu a putut fi repornit.\n\n/no/such/program: "}}) {
        Type(*Window, "edtComandaRepornire", command);
        Click("btnRestartWebServer");
        // The button is enabled again when the command has ended, so the outcome can be read then.
        ASSERT_TRUE(Eventually([&] { return button.isEnabled(); }));
        const QString told = Find<QLabel>("lblStare").text() + Dialogs.TakeMessages();
        EXPECT_TRUE(told.startsWith(outcome)) << qPrintable(told);
    }

    const QTemporaryDir folder;
    Type(*Window, "edtComandaRepornire", "sh -c \"sleep 0.3; touch $0\"");
    Type(*Window, "edtServiciuWebServer", folder.filePath("restarted"));
    Click("btnRestartWebServer");
    // The window goes while the command may still be in its 0.3 seconds of sleep; the file must
    // appear even so.
    Window.reset();
    EXPECT_TRUE(Eventually([&] { return QFile::exists(folder.filePath("restarted")); }));
}

} // namespace
