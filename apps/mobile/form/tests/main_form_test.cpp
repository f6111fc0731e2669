#include "apps/mobile-server/session/session.h"
#include "apps/mobile/form/main_form.h"
#include "foundation/translation/messages.h"
#include "platform/remote/server/remote_server.h"
#include "platform/testing/network/tcp_proxy.h"
#include "platform/testing/print.h"
#include "samples/testing/test_plant.h"
#include "tracking/client-core/testing/test_settings.h"

#include <QTemporaryDir>
#include <QTest>

#include <gmock/gmock.h>

namespace {

/// A device of its own with the app, and the plant's server behind a network that can fail.
class MobileFormTest : public testing::Test {
protected:
    MobileFormTest() {
        qputenv("HOME", Home.path().toLocal8Bit());
        Start();
    }
    ~MobileFormTest() override { qputenv("HOME", FHome); }

    void Start() {
        Form.reset();
        Server = std::make_unique<TRemoteServer>(
            TRemoteServerOptions{.Host = "127.0.0.1",
                                 .Authenticate =
                                     [](const QString& user, const QString& password) {
                                         return password == "abcde:123456" ? std::optional(user)
                                                                           : std::nullopt;
                                     }},
            MetodeTarkonMobile(), [] { return std::make_unique<TDataSnapTarkonMobile>(); });
        Network = std::make_unique<TTcpProxy>("127.0.0.1", Server->Port());
        Form = std::make_unique<TMainForm>(PictureCamera(Home.path()), Network->Port());
        Form->Settings().SetHostName("127.0.0.1");
        Form->Settings().SetServerPassword("abcde:123456");
        Form->Texts().SetLanguage("Română");
    }

    bool WaitFor(const std::function<bool()>& condition) {
        return QTest::qWaitFor(condition, 20000);
    }
    void LogIn() {
        Form->PrimesteCodBare(Codes.Badge);
        ASSERT_TRUE(WaitFor([&] { return Form->Page() == TMainForm::MenuPage; }))
            << Form->Dialogs().Message().toStdString();
    }
    /// Scans codes at once, and waits for all answers.
    void Scan(const QStringList& codes) {
        for (const QString& code : codes)
            Form->PrimesteCodBare(code);
        ASSERT_TRUE(WaitFor([&] { return Form->Waiting() == 0; }));
    }
    QVariant Value(const QString& code, const QString& column) {
        TFoundElement found(*Connection);
        found.CautaCodBare(code);
        found.CautaFerestreAccesoriiSauTermopane();
        return found.uqFerAccTerm().FieldByName(column).Value();
    }

    const QByteArray FHome = qgetenv("HOME");
    const QTemporaryDir Home;
    TTestPlant Plant;
    const TSampleCodes& Codes = Plant.Codes();
    const TTestSettings Settings{Plant.Settings()};
    const TOVTrsStringsV2 TS;
    const std::unique_ptr<TOVConnection> Connection = [this] {
        auto connection = std::make_unique<TOVConnection>(TSettingsScope::User, TS);
        connection->Connect();
        return connection;
    }();
    std::unique_ptr<TRemoteServer> Server;
    std::unique_ptr<TTcpProxy> Network;
    std::unique_ptr<TMainForm> Form;
};

TEST_F(MobileFormTest, ABadgeOpensTheMenu) {
    Scan({"12345"});
    EXPECT_EQ(Form->Page(), TMainForm::Login);
    EXPECT_EQ(Form->Message(), TS.rsCodBareNerecunoscut);
    LogIn();
    QStringList buttons;
    for (const QVariant& button : Form->Menu())
        buttons.append(button.toMap()["option"].toString());
    EXPECT_EQ(buttons.join(','), "1,4,5,6,7,8,9") << "without a configuration";
    Form->PrimesteCodBare(Codes.WindowInWork);
    EXPECT_EQ(Form->Waiting(), 0) << "codes do nothing on the menu";
    Form->Back();
    EXPECT_EQ(Form->Page(), TMainForm::Login);
}

TEST_F(MobileFormTest, QuickScansAllCountAndARefusalStaysInView) {
    LogIn();
    Form->Choose(1);
    Scan({Codes.WindowInWork, "A1", "999999999999", Codes.Glass, "A2"});
    EXPECT_EQ(Value(Codes.WindowInWork, "Locatie"), "A1");
    EXPECT_EQ(Value(Codes.Glass, "Locatie"), "A2");
    EXPECT_EQ(Form->Message(), TS.rsCodBareNegasit);
    Scan({Codes.WindowInWork, "A3"});
    EXPECT_EQ(Form->Message(), "OK");
    EXPECT_EQ(Form->Band(), QColor(0x008000));
}

TEST_F(MobileFormTest, ALostConnectionLosesNoScan) {
    LogIn();
    Form->Choose(4);
    Scan({Codes.WindowInWork});
    for (const bool serverHears : {true, false}) {
        Network->CutAt("PachetMobile_PrelucreazaCodBare2", serverHears);
        Scan({serverHears ? Codes.Glass : "PK555"});
        EXPECT_EQ(Form->Page(), TMainForm::PachetMob);
        EXPECT_EQ(Form->Dialogs().Message(), "");
    }
    EXPECT_EQ(Form->Message(), TS.rsOKPachetCreat);
    EXPECT_EQ(Value(Codes.Glass, "Pachet"), "PK555");
}

TEST_F(MobileFormTest, ARestartedServerAsksForTheBadgeAgain) {
    LogIn();
    Form->Choose(5);
    const int port = Server->Port();
    Server.reset();
    Form->PrimesteCodBare("PK1");
    ASSERT_TRUE(WaitFor([&] { return Form->ConnectionLost(); }));
    EXPECT_EQ(Form->Page(), TMainForm::ContinutPachet) << "nobody is logged out by that";
    Server = std::make_unique<TRemoteServer>(
        TRemoteServerOptions{.Host = "127.0.0.1",
                             .Port = port,
                             .Authenticate = [](const QString& user,
                                                const QString&) { return std::optional(user); }},
        MetodeTarkonMobile(), [] { return std::make_unique<TDataSnapTarkonMobile>(); });
    ASSERT_TRUE(WaitFor([&] { return Form->Page() == TMainForm::Login; }));
    EXPECT_THAT(Form->Dialogs().Message().toStdString(), testing::HasSubstr("PK1"));
    LogIn();
}

TEST_F(MobileFormTest, ChoosesDeliveriesAndOrders) {
    LogIn();
    Form->Choose(6);
    Form->Dialogs().Answer("12a");
    EXPECT_EQ(Form->Dialogs().Message(), TS.rsNuEsteUnNumar);
    Form->Dialogs().Read();
    Form->Choose(6);
    Form->Dialogs().Answer(QString::number(Codes.DeliveryOrder));
    ASSERT_TRUE(WaitFor([&] { return Form->Page() == TMainForm::Livrare; }));
    EXPECT_FALSE(Form->Items().isEmpty());

    Form->Back();
    Form->Choose(8);
    ASSERT_TRUE(WaitFor([&] { return !Form->Dialogs().Question().isEmpty(); }));
    Form->Dialogs().Answer("1");
    ASSERT_TRUE(WaitFor([&] { return !Form->Candidates().isEmpty(); }));
    Form->CautaLocatiiComanda(Form->Candidates()[0]);
    ASSERT_TRUE(WaitFor([&] { return Form->Page() == TMainForm::LocatiiComanda; }));
    EXPECT_FALSE(Form->Items().isEmpty());
}

TEST_F(MobileFormTest, TheDefaultLocationIsAskedForUntilOneIsAccepted) {
    LogIn();
    Form->Choose(1);
    Form->AskForDefaultLocation();
    Scan({"123456789012"});
    EXPECT_EQ(Form->DefaultLocation(), TS.rsScanatiLocatia);
    Scan({"R1", Codes.WindowInWork});
    EXPECT_EQ(Form->DefaultLocation(), TS.rsLocatiePrestabilita + ": R1");
    EXPECT_EQ(Value(Codes.WindowInWork, "Locatie"), "R1");
}

TEST_F(MobileFormTest, SettingsAreOpenOnlyWithTheirPassword) {
    TSettingsPanel& settings = Form->Settings();
    settings.ComutaPanouSetari();
    Form->PrimesteCodBare(Codes.Badge);
    EXPECT_EQ(Form->Waiting(), 0);
    settings.AdministratorOrPassword();
    EXPECT_TRUE(settings.ForAdministrator());
    settings.AdministratorOrPassword();
    Form->Dialogs().Answer("7");
    Form->Dialogs().Answer("8");
    EXPECT_EQ(Form->Dialogs().Message(), TS.rsParolaGresita);
    settings.AdministratorOrPassword();
    Form->Dialogs().Answer("7");
    Form->Dialogs().Answer("7");
    settings.ComutaPanouSetari();
    settings.ComutaPanouSetari();
    settings.AdministratorOrPassword();
    Form->Dialogs().Answer("8");
    EXPECT_FALSE(settings.ForAdministrator());
    settings.AdministratorOrPassword();
    Form->Dialogs().Answer("7");
    EXPECT_TRUE(settings.ForAdministrator());
}

} // namespace
