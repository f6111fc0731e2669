#include "apps/mobile-server/session/session.h"
#include "foundation/translation/messages.h"
#include "platform/testing/network/tcp_proxy.h"
#include "platform/testing/print.h"
#include "samples/testing/test_plant.h"
#include "tracking/client-core/testing/test_settings.h"
#include "tracking/schema/table_names.h"

#include <gmock/gmock.h>

namespace {

class MobileSessionTest : public testing::Test {
protected:
    QVariant Value(const QString& sql, const QVariantList& values = {}) {
        return Db->QueryValue(sql, values);
    }

    TTestPlant Plant;
    const TSampleCodes& Codes = Plant.Codes();
    const TTestSettings Settings{Plant.Settings()};
    const std::unique_ptr<TDbConnection> Db = Plant.Connect();
    const TOVTarkonTableNames Names{Db->Dialect(), Plant.Settings().Database};
    const QString Log = YearlyName(Names.Log, QDate::currentDate().year());
    TDataSnapTarkonMobile Session;
};

TEST_F(MobileSessionTest, NobodyWorksWithoutABadge) {
    const QString window = Codes.WindowInWork;
    EXPECT_THROW(Session.InregProdFinit_PrelucreazaCodBare(window), Exception);
    EXPECT_THROW(Session.LocatiiComanda_PrelucreazaCodIntern("1"), Exception);
    EXPECT_FALSE(Session.LoginOVTarkon("12345"));
    EXPECT_THROW(Session.Livrare_SetNrDispLivrare2(1), Exception);
    ASSERT_TRUE(Session.LoginOVTarkon(Codes.Badge));
    EXPECT_EQ(Session.InregProdFinit_PrelucreazaCodBare(window).OutMsgColor, mcAqua);
    Session.LogOffOVTarkon();
    EXPECT_THROW(Session.InregProdFinit_PrelucreazaCodBare(window), Exception);
}

TEST_F(MobileSessionTest, AConfigurationLimitsWhatTheDeviceDoes) {
    Db->Execute("INSERT INTO " + Names.ConfigPocklet +
                " (Cod,Denumire,InregLocatieProfil,LocatiiTocCcv) VALUES ('T1','Test','X','X')");
    ASSERT_TRUE(Session.LoginOVTarkon(Codes.Badge));
    EXPECT_THROW(Session.LocatiiTocCcv_PrelucreazaCodBare(Codes.Sash), Exception)
        << "no configuration offers it";
    EXPECT_TRUE(Session.ListaCodConfigPocklet().contains("T1\r\n"));
    Session.SetConfigPocklet("T1");
    EXPECT_EQ(Session.OptiuniPocklet(), "3,10,");
    EXPECT_EQ(Session.LocatiiTocCcv_PrelucreazaCodBare(Codes.Sash).OutMsgColor, mcAqua);
    EXPECT_THROW(Session.InregProdFinit_PrelucreazaCodBare(Codes.Sash), Exception);
    Session.SetConfigPocklet("missing");
    EXPECT_THROW(Session.LocatiiTocCcv_PrelucreazaCodBare(Codes.Sash), Exception);
}

TEST_F(MobileSessionTest, OneCallIsAWholeLogin) {
    Db->Execute("INSERT INTO " + Names.ConfigPocklet +
                " (Cod,Denumire,LocatiiTocCcv) VALUES ('T1','Test','X')");
    const TRaspunsLogin refused = Session.LoginOVTarkon2("12345", "Romana", "T1");
    EXPECT_FALSE(refused.Result);
    EXPECT_EQ(refused.OutListaCodConfig, "");
    const TRaspunsLogin login = Session.LoginOVTarkon2(Codes.Badge, "Romana", "T1");
    EXPECT_TRUE(login.Result);
    EXPECT_EQ(login.OutOptiuni, "10,");
    EXPECT_TRUE(login.OutPrefixeLogin.contains("USER\r\n"));
    EXPECT_EQ(login.OutListaCodConfig.split("\r\n").indexOf("T1"),
              login.OutListaDenConfig.split("\r\n").indexOf("Test"));
    EXPECT_EQ(Session.LocatiiTocCcv_PrelucreazaCodBare(Codes.WindowInWork).OutMsgColor, mcAqua);
    EXPECT_EQ(Session.LocatiiTocCcv_PrelucreazaCodBare("no such code").OutMsg, "Cod bare negăsit!");
}

TEST_F(MobileSessionTest, BadgesAreNeitherPlacesNorLogged) {
    ASSERT_TRUE(Session.LoginOVTarkon(Codes.Badge));
    Session.InregProdFinit_PrelucreazaCodBare(Codes.WindowInWork);
    const TRaspunsMesaj answer = Session.InregProdFinit_PrelucreazaCodBare(Codes.SecondBadge);
    EXPECT_EQ(answer.OutMsgColor, mcRosu);
    for (const QString& badge : {Codes.Badge, Codes.SecondBadge})
        EXPECT_EQ(Value("SELECT COUNT(*) FROM " + Log +
                            " WHERE CodBare=:1 OR Mesaj LIKE :2 OR Text LIKE :2",
                        {badge, '%' + badge + '%'}),
                  0);
    EXPECT_EQ(Session.InregProdFinit_PrelucreazaCodBare("R9").OutMsg, "OK");
    EXPECT_EQ(Value("SELECT COUNT(*) FROM " + Log +
                    " WHERE CodBare='R9' AND Mesaj='OK' AND "
                    "Actiune='InregProdFinit_PrelucreazaCodBare' AND CuloareMesaj='GREEN' AND "
                    "Obiect<>''"),
              1);
}

TEST_F(MobileSessionTest, ScansGuessBadgesAtThePaceOfLogins) {
    Db->Execute("UPDATE " + Names.Utilizatori + " SET PrefixLogin=:1",
                {Codes.WindowInWork.left(1)}); // labels aren't guesses, however they begin
    ASSERT_TRUE(Session.LoginOVTarkon(Codes.Badge));
    Session.AtLoginPace = [](const auto&) -> bool { throw EDoNotSendException("Too fast"); };
    const TRaspunsMesaj guess = Session.InregProdFinit_PrelucreazaCodBare("USER0000");
    EXPECT_EQ(guess.OutMsg, "Too fast");
    EXPECT_EQ(guess.OutMsgColor, mcRosu);
    EXPECT_EQ(Session.InregProdFinit_PrelucreazaCodBare(Codes.WindowInWork).OutMsgColor, mcAqua);
}

TEST_F(MobileSessionTest, AScanStandsWithoutItsLogLine) {
    ASSERT_TRUE(Session.LoginOVTarkon(Codes.Badge));
    Db->Execute("ALTER TABLE " + Log + " RENAME COLUMN CodBare TO CodBare2");
    Session.InregProdFinit_PrelucreazaCodBare(Codes.WindowInWork);
    EXPECT_EQ(Session.InregProdFinit_PrelucreazaCodBare("R9").OutMsg, "OK");
}

TEST_F(MobileSessionTest, AReadStandsInANewYearWhoseLogHasNoTable) {
    TServerSettings server = ReadServerSettings();
    server.NumarPostPockletSrv = 10;
    WriteServerSettings(server, ReadServerSettings());
    TDataSnapTarkonMobile device;
    ASSERT_TRUE(device.LoginOVTarkon(Codes.Badge));
    Db->Execute("DROP TABLE " + Log);
    device.InregProdFinit_PrelucreazaCodBare(Codes.WindowInWork);
    EXPECT_EQ(device.InregProdFinit_PrelucreazaCodBare("R9").OutMsg, "OK");
    device.InregProdFinit_PrelucreazaCodBare(Codes.WindowInWork);
    EXPECT_EQ(device.InregProdFinit_PrelucreazaCodBare("R9").OutMsg, "Deja în locație!");
    EXPECT_EQ(Value("SELECT COUNT(*) FROM " + Log + " WHERE Actiune='READ'"), 1);
}

TEST_F(MobileSessionTest, WorksOnWhenTheDatabaseComesBack) {
    ASSERT_TRUE(Session.LoginOVTarkon(Codes.Badge));
    Db->QueryValue("SELECT COUNT(pg_terminate_backend(pid, 60000)) FROM pg_stat_activity "
                   "WHERE datname=current_database() AND pid<>pg_backend_pid()");
    const QString window = Codes.WindowInWork;
    EXPECT_EQ(Session.InregProdFinit_PrelucreazaCodBare(window).OutMsg, window);
    EXPECT_EQ(Session.InregProdFinit_PrelucreazaCodBare("R9").OutMsg, "OK");
}

TEST(MobileSession, ALostDatabaseLeavesNoHalfScanAndLogsNobodyOff) {
    const TTestPlant plant;
    TConnectionSettings address = plant.Settings();
    TTcpProxy network(address.Host, address.Port);
    address.Port = network.Port();
    const TTestSettings settings(address);
    TServerSettings server = ReadServerSettings();
    server.NumarPostPockletSrv = 10;
    WriteServerSettings(server, ReadServerSettings());
    const auto db = plant.Connect();
    const TOVTarkonTableNames names(db->Dialect(), address.Database);
    const auto count = [&](const QString& condition) {
        return db
            ->QueryValue("SELECT COUNT(*) FROM " +
                         YearlyName(names.Log, QDate::currentDate().year()) + " WHERE " + condition)
            .toInt();
    };
    TDataSnapTarkonMobile session;
    ASSERT_TRUE(session.LoginOVTarkon(plant.Codes().Badge));
    const int readsBefore = count("Actiune='READ'");

    int moves = 0;
    for (const char* statement : {"START TRANSACTION", "SAVEPOINT", "RELEASE", "COMMIT"})
        for (const bool serverHears : {false, true}) {
            SCOPED_TRACE(statement + std::to_string(serverHears));
            const QString place = QString("R%1").arg(++moves);
            session.InregProdFinit_PrelucreazaCodBare(plant.Codes().WindowInWork);
            network.CutAt(statement, serverHears);
            const TRaspunsMesaj answer = session.InregProdFinit_PrelucreazaCodBare(place);
            if (answer.OutMsgColor == mcRosu) {
                EXPECT_THAT(answer.OutMsg.toStdString(), testing::HasSubstr("Scanați din nou"));
                session.InregProdFinit_PrelucreazaCodBare(place);
            }
            session.InregProdFinit_PrelucreazaCodBare(plant.Codes().WindowInWork);
            EXPECT_EQ(session.InregProdFinit_PrelucreazaCodBare(place).OutMsg.left(7), "Deja în");
            EXPECT_EQ(count("Actiune='READ'"), readsBefore + moves);
        }
}

} // namespace
