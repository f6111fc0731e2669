#include "foundation/translation/messages.h"
#include "platform/testing/network/tcp_proxy.h"
#include "platform/testing/print.h"
#include "samples/testing/test_plant.h"
#include "tracking/client-core/connection/connection.h"
#include "tracking/client-core/reading/registration/registration.h"
#include "tracking/client-core/testing/test_settings.h"

#include <gtest/gtest.h>
#include <thread>

namespace {

/// A workstation as its program has it, with somebody logged in.
struct TWorkstation {
    TWorkstation(const TOVTrsStringsV2& texts, int number, const QString& user, int port = 0)
        : Connection(TSettingsScope::User, texts), Found(Connection),
          Registration(Connection, texts, Found, Post) {
        if (port)
            Connection.Address.PortList = QString::number(port);
        Connection.Connect();
        LogIn(user);
        Registration.NrPost = number;
        Registration.Statie = "PC" + QString::number(number);
    }

    /// Beside whoever is logged in already.
    void LogIn(const QString& user) {
        TUtilizatorTarkon worker;
        worker.ID = int(qHash(user));
        worker.UserName = user;
        Connection.LoginOVTarkon(worker, true);
    }
    TpnlMesajMare Read(const QString& code) {
        EXPECT_TRUE(Found.CautaCodBare(code) && Found.CautaFerestreAccesoriiSauTermopane());
        return Registration.Citeste();
    }

    /// What stands in a row, separated by blanks.
    QString Row(const TRowKey& key, const QString& columns) {
        TQuery row(Connection.ucDL());
        OpenRows(row, key, columns);
        QStringList values;
        for (int i = 0; i < row.FieldCount(); ++i)
            values.append(row.IsEmpty() ? "-" : row.Field(i).AsString());
        return values.join(' ');
    }
    int LogCount(const QString& action) {
        const int year = Connection.DataDePeServer().date().year();
        return Connection.ucDL()
            .QueryValue("SELECT COUNT(*) FROM " + YearlyName(Connection.TblNames().Log, year) +
                            " WHERE Actiune=:1 AND Calculator=:2",
                        {action, QSysInfo::machineHostName()})
            .toInt();
    }

    TOVConnection Connection;
    TFoundElement Found;
    TPost Post;
    TRegistration Registration;
};

class Registration : public testing::TestWithParam<TDialect> {
protected:
    const TOVTrsStringsV2 Texts;
    const TTestPlant Plant{GetParam()};
    const TTestSettings Settings{Plant.Settings()};
    const TSampleCodes& Codes = Plant.Codes();
};

INSTANTIATE_TEST_SUITE_P(Servers, Registration,
                         testing::Values(TDialect::PostgreSql, TDialect::MySql),
                         [](const auto& info) { return ProviderName(info.param).toStdString(); });

TEST_P(Registration, AReadPassesTheWorkstationsBeforeItUntilItIsCancelled) {
    TWorkstation first(Texts, 1, "Ana"), third(Texts, 3, "Ion");
    third.LogIn("Dan");
    third.Registration.PosturiAuto = {1, 2, 3, 4};
    first.Read(Codes.WindowNotStarted);
    third.Read(Codes.WindowNotStarted);

    const QString posts = "Post1,Post2,Post2Statie,Post3,Post3Secundar,Post3Statie,Post4";
    const TRowKey element = third.Found.FerAccTerm(), frame = third.Found.Rama();
    for (const TRowKey& key : {element, frame})
        EXPECT_EQ(third.Row(key, posts), "Ana AUTO PC3 Ion Dan PC3 NO");
    EXPECT_EQ(third.LogCount("READ"), 2);

    third.Registration.Anuleaza();
    for (const TRowKey& key : {element, frame}) {
        EXPECT_EQ(third.Row(key, posts), "Ana NO  NO   NO");
        EXPECT_EQ(third.Row(key, "Post2Data,Post3Data"), " ");
    }
}

TEST_P(Registration, ReadsThatBelongToTheirUserStayWithIt) {
    TWorkstation ana(Texts, 5, "Ana"), ion(Texts, 5, "Ion");
    EXPECT_EQ(ana.Read(Codes.WindowNotStarted).OutColor, 0);
    EXPECT_EQ(ion.Read(Codes.WindowNotStarted).OutColor, 1); // he is told of Ana
    ana.Post.BlocarePeUtilizator = true;
    EXPECT_THROW(ana.Read(Codes.WindowNotStarted), Exception);
    EXPECT_THROW(ana.Registration.Anuleaza(), Exception);
    EXPECT_EQ(ana.Row(ana.Found.FerAccTerm(), "Post5"), "Ion");
    EXPECT_EQ(ana.LogCount("READ"), 2);
}

TEST_P(Registration, AFrameIsCountedAndPutToAPlaceByItself) {
    TWorkstation welding(Texts, 3, "Ion");
    welding.Post.TipCitiri = TTipCitiri::Rame;
    welding.Read(Codes.Sash);
    const TRowKey element = welding.Found.FerAccTerm(), sash = welding.Found.Rama();
    const QString place = welding.Row(element, "Locatie");
    const QString before = welding.Row(sash, "Locatie");
    welding.Registration.MutaLa("A1");
    welding.Registration.MutaLa("A1");
    welding.Registration.MutaLa("B2");
    EXPECT_EQ(welding.Registration.LocatieCurenta(), "B2");
    EXPECT_EQ(welding.Row(element, "Locatie"), place);
    const QString past = welding.Row(sash, "LocatiiTrecute");
    EXPECT_EQ(past.count(" A1 (Ion)"), 1) << past.toStdString();
    EXPECT_EQ(past.count("\r\n"), before.isEmpty() ? 0 : 1);
}

TEST_P(Registration, DefectsEndWhereTheyAre) {
    TWorkstation control(Texts, 8, "Ion");
    control.Read(Codes.Sash);
    const TRowKey element = control.Found.FerAccTerm(), sash = control.Found.Rama();
    control.Registration.MarcheazaDefect({TTipDefect::Rama, "Zgârietură"});
    EXPECT_EQ(control.Row(sash, "Defect_user,Defect_Info"), "Ion Zgârietură");
    EXPECT_EQ(control.Row(element, "Defect_user"), "");
    control.Registration.CorecteazaDefect({});
    EXPECT_EQ(control.Row(sash, "Defect_user,Defect_Info,DefectCorectat_user"), " Zgârietură Ion");
    EXPECT_EQ(control.Row(element, "DefectCorectat_user"), "");
    control.Registration.MarcheazaDefect({{}, "Geam"});
    control.Registration.StergeDefect({});
    EXPECT_EQ(control.Row(element, "Defect_user,Defect_Info"), " ");
}

TEST_P(Registration, AReadIsRegisteredOnceWhereverTheConnectionIsCut) {
    const TConnectionSettings& server = Plant.Settings();
    TWorkstation observer(Texts, 6, "Ana");
    struct TCut {
        const char* Said;
        bool ServerHears;
    };
    int reads = 0;
    for (const TCut& cut : {TCut{"START TRANSACTION", false},
                            {"START TRANSACTION", true},
                            {"UPDATE", false},
                            {"UPDATE", true},
                            {"INSERT", true},
                            {"COMMIT", false},
                            {"COMMIT", true}}) {
        SCOPED_TRACE(testing::Message() << cut.Said << (cut.ServerHears ? " heard" : " not heard"));
        TTcpProxy proxy(server.Host, server.Port);
        TWorkstation workstation(Texts, 6, "Ion", proxy.Port());
        workstation.Registration.Locatie = "Cut" + QString::number(reads);
        proxy.CutAt(cut.Said, cut.ServerHears);
        EXPECT_EQ(workstation.Read(Codes.WindowNotStarted).OutColor, reads ? 1 : 0);
        EXPECT_EQ(observer.LogCount("READ"), ++reads);
        EXPECT_EQ(observer.Row(workstation.Found.FerAccTerm(), "Post6,Locatie"),
                  "Ion " + workstation.Registration.Locatie);
    }
}

TEST_P(Registration, NothingIsLostWhenManyReadTheSameElementAtOnce) {
    constexpr int Count = 8;
    std::vector<std::thread> threads;
    for (int number = 1; number <= Count; ++number) {
        threads.emplace_back([&, number] {
            TWorkstation workstation(Texts, number, "User" + QString::number(number));
            workstation.Registration.Locatie = "Place" + QString::number(number);
            workstation.Read(Codes.WindowNotStarted);
        });
    }
    for (std::thread& thread : threads)
        thread.join();

    TWorkstation observer(Texts, 20, "Ana");
    observer.Found.CautaCodBare(Codes.WindowNotStarted);
    observer.Found.CautaFerestreAccesoriiSauTermopane();
    const TRowKey element = observer.Found.FerAccTerm();
    for (int number = 1; number <= Count; ++number)
        EXPECT_EQ(observer.Row(element, QString("Post%1").arg(number)),
                  "User" + QString::number(number));
    EXPECT_EQ(observer.Row(element, "LocatiiTrecute").count("Place"), Count - 1);
    EXPECT_EQ(observer.LogCount("READ"), Count);
}

TEST_P(Registration, AReadStandsWithoutItsLog) {
    TWorkstation workstation(Texts, 6, "Ion");
    TDbConnection& db = workstation.Connection.ucDL();
    const QString log = YearlyName(workstation.Connection.TblNames().Log,
                                   workstation.Connection.DataDePeServer().date().year());
    db.Execute("DROP TABLE " + log);
    EXPECT_EQ(workstation.Read(Codes.WindowNotStarted).OutColor, 0);
    EXPECT_EQ(workstation.LogCount("READ"), 1); // in a new table, as after New Year

    db.Execute("ALTER TABLE " + log + " DROP COLUMN Actiune");
    const TpnlMesajMare answer = workstation.Read(Codes.WindowInWork);
    EXPECT_EQ(answer.OutColor, 1);
    EXPECT_TRUE(answer.Text.contains("Actiune", Qt::CaseInsensitive)) << answer.Text.toStdString();
    EXPECT_EQ(workstation.Row(workstation.Found.FerAccTerm(), "Post6"), "Ion");
}

} // namespace
