#include "foundation/translation/messages.h"
#include "platform/base/files.h"
#include "platform/settings/settings.h"
#include "platform/testing/print.h"
#include "tracking/client-core/connection/connection.h"

#include <QDir>
#include <QTemporaryDir>

#include <gtest/gtest.h>

namespace {

constexpr char Section[] = "\\SOFTWARE\\Norvend\\OVTarkon";

class ConnectionSettings : public testing::Test {
protected:
    ConnectionSettings() {
        qputenv("PLANT_SETTINGS", Folder.filePath("machine").toLocal8Bit());
        qputenv("XDG_CONFIG_HOME", Folder.filePath("user").toLocal8Bit());
    }
    ~ConnectionSettings() override {
        qunsetenv("PLANT_SETTINGS");
        qunsetenv("XDG_CONFIG_HOME");
    }

    static void Store(TMemIniFile store, const QString& key, const QString& value) {
        store.WriteString(Section, key, value);
        store.UpdateFile();
    }

    const QTemporaryDir Folder;
    const TOVTrsStringsV2 Texts;
};

} // namespace

TEST_F(ConnectionSettings, StartingAndEndingAProgramStoresNothing) {
    TOVConnection connection(TSettingsScope::User, Texts);
    EXPECT_EQ(connection.SettingsError(), "");
    EXPECT_EQ(connection.Address, TServerAddress());
    EXPECT_EQ(connection.Server, TServerSettings());
    connection.SaveSettings(TSettingsScope::User);
    connection.SaveSettings(TSettingsScope::Machine);
    EXPECT_TRUE(QDir(Folder.path()).isEmpty());
}

TEST_F(ConnectionSettings, SavingKeepsWhatOthersChangedMeanwhile) {
    TOVConnection connection(TSettingsScope::User, Texts);
    Store(UserSettings(), "HostName", "server2");
    Store(MachineSettings(), "PosturiFinal", "4");
    connection.Address.Database = "orvanta";
    connection.Address.PortList = "7001,7002,3306";
    connection.Server.PosturiFinalAccWebServer = {"7", "8"};
    connection.Server.ClientSrv_SessionTimeout = 5000;
    connection.SaveSettings(TSettingsScope::User);
    connection.SaveSettings(TSettingsScope::Machine);

    const TOVConnection later(TSettingsScope::User, Texts);
    EXPECT_EQ(later.Address.HostN, "server2");
    EXPECT_EQ(later.Address.Database, "orvanta");
    EXPECT_EQ(later.Address.PortList, "7001,7002,3306");
    EXPECT_EQ(later.Server.PosturiFinalWebServer, TStringList{"4"});
    EXPECT_EQ(later.Server.PosturiFinalAccWebServer, TStringList({"7", "8"}));
    EXPECT_EQ(later.Server.ClientSrv_SessionTimeout, 1380);
    // Saved for the machine: what the administrator sees, as a whole.
    const TOVConnection service(TSettingsScope::Machine, Texts);
    EXPECT_EQ(service.Address.Database, "orvanta");
    EXPECT_EQ(service.Address.PortList, "7001,7002,3306");
}

TEST_F(ConnectionSettings, PasswordsStandScrambledByTheInstallationsByte) {
    const auto storedAs = [](const QString& password) {
        TServerAddress address;
        address.Password = password;
        WriteServerAddress(TSettingsScope::User, address, {});
        return UserSettings().ReadString(Section, "Parola");
    };
    const QString password = QString::fromLatin1("Axb%\"9 =;\xE9\x85\xA0");
    for (int octet = 255; octet >= 0; octet -= 15) { // at last there is none, and one is made
        Store(MachineSettings(), "OctetParola", QString::number(octet));
        ASSERT_NE(storedAs(password), password) << octet;
        ASSERT_EQ(ReadServerAddress(TSettingsScope::User).Password, password) << octet;
    }
    EXPECT_THROW(storedAs("ș"), Exception);
    EXPECT_EQ(ReadServerAddress(TSettingsScope::User).Password, password);
}

TEST_F(ConnectionSettings, ChoicesThatDontExistReadAsTheFirst) {
    Store(MachineSettings(), "AfisProdLiv", "9");
    Store(MachineSettings(), "CodUnicitatePocklet", "1");
    const TServerSettings settings = ReadServerSettings();
    EXPECT_EQ(settings.AfisProdLiv, TAfisProdLivrare::CodIntern);
    EXPECT_EQ(settings.CodUnicitatePocklet, TCodUnicitatePocklet::CodUnicOferta);
}

TEST_F(ConnectionSettings, WhatCantBeReadOrSavedIsTold) {
    ReplaceFile(Folder.filePath("machine"), "no folder");
    TOVConnection connection(TSettingsScope::User, Texts);
    connection.Address.HostN = "server";
    connection.SaveSettings(TSettingsScope::User);
    try {
        connection.SaveSettings(TSettingsScope::Machine);
        ADD_FAILURE() << "no error";
    } catch (const Exception& error) {
        EXPECT_TRUE(error.Message().startsWith(Texts.rsEroareLaSalvareFaraDrepturi));
    }
    QDir(Folder.path()).mkpath("user/Norvend/settings.ini.d");
    QFile::remove(Folder.filePath("user/Norvend/settings.ini"));
    QDir(Folder.path()).mkpath("user/Norvend/settings.ini");
    const TOVConnection unreadable(TSettingsScope::User, Texts);
    EXPECT_TRUE(unreadable.SettingsError().startsWith(Texts.rsEroareLaCitireDinRegistry));
}

TEST_F(ConnectionSettings, AServerNamesTheFileThatItCannotRead) {
    QDir(Folder.path()).mkpath("machine/connection.ini");
    TOVConnection connection(TSettingsScope::Machine, Texts);
    try {
        connection.Connect();
        ADD_FAILURE() << "no error";
    } catch (const EDoNotSendException& error) { // pages show others to the log only
        EXPECT_TRUE(error.Message().contains("machine/connection.ini"));
    }
}
