// What goes wrong around a workstation. Nothing is lost or registered by halves, and the next scan
// works without a restart.

#include "platform/testing/network/tcp_proxy.h"
#include "samples/plant/workstations.h"
#include "samples/testing/test_plant.h"
#include "tracking/client-core/reading/data_module.h"
#include "tracking/client-core/testing/new_plant.h"
#include "tracking/schema/upgrade.h"

#include <thread>

namespace {

constexpr int Post = sample::PostRemediere;

class Faults : public testing::TestWithParam<TDialect> {
protected:
    Faults() {
        MakeTablesOf(Year); // the plant may be of yesterday
        Db->Execute("DELETE FROM " + YearlyName(Names.Log, Year));
    }

    void MakeTablesOf(int year) const {
        EnsureTrackingPeriod(*Db, Plant.Settings().Database, QDate(year, 12, 31));
    }

    TConnectionSettings ThroughProxy() const {
        TConnectionSettings settings = Plant.Settings();
        settings.Port = Proxy.Port();
        return settings;
    }
    static std::unique_ptr<TDataModuleTarkonClient> Start() {
        auto data =
            std::make_unique<TDataModuleTarkonClient>(nullptr, "English", TSettingsScope::User);
        data->SetNrPost(Post);
        return data;
    }
    /// As programs hand a code over; answers the colour that the worker sees.
    static int Scan(TDataModuleTarkonClient& data, const QString& code) {
        try {
            data.VerificaConectareaLaServer();
            if (data.LoginOVTarkon(code))
                return 0;
            data.VerificaCodBare_FiindLogat(code);
            return data.pnlMesajMare.OutColor;
        } catch (const Exception&) {
            return 2;
        }
    }

    /// When the rows of a barcode were read here; invalid when they weren't.
    QDateTime ReadAt(const TRowKey& rows) const {
        return Db
            ->QueryValue(QString("SELECT Post%1Data FROM %2 WHERE %3")
                             .arg(Post)
                             .arg(rows.Table, rows.Condition),
                         rows.Values)
            .toDateTime();
    }
    int LoggedReads(int year) const {
        return Db
            ->QueryValue("SELECT COUNT(*) FROM " + YearlyName(Names.Log, year) +
                         " WHERE Actiune='READ'")
            .toInt();
    }

    const TTestPlant Plant{GetParam()};
    const TSampleCodes& Codes = Plant.Codes();
    const std::unique_ptr<TDbConnection> Db = Plant.Connect();
    const TOVTarkonTableNames Names{GetParam(), Plant.Settings().Database};
    const int Year = Db->ServerTime().date().year();
    TTcpProxy Proxy{Plant.Settings().Host, Plant.Settings().Port};
    const TTestSettings Settings{ThroughProxy()};
};

ON_ALL_SERVERS(Faults);

TEST_P(Faults, AServerThatIsAwayAtTheStartIsFoundLater) {
    Proxy.SetAway(true);
    const auto data = Start();
    EXPECT_EQ(data->MesajeCreare().Text().trimmed(),
              "The database server 127.0.0.1 doesn't answer.");
    EXPECT_EQ(Scan(*data, Codes.Badge), 2);

    // It comes back, and is lost again while the program reads its settings.
    Proxy.SetAway(false);
    Proxy.CutAt("Posturi ORDER BY Cod", false);
    EXPECT_EQ(Scan(*data, Codes.Badge), 2);
    data->DataDePeServer(); // something else opens the connection anew

    EXPECT_EQ(Scan(*data, Codes.Badge), 0);
    EXPECT_EQ(data->Post().Cod, Post);
    EXPECT_TRUE(data->MesajeCreare().IsEmpty());
    EXPECT_EQ(Scan(*data, Codes.WindowNotStarted), 0);
}

TEST_P(Faults, AReadIsWholeOrRedWhenTheServerGoesAndStaysAway) {
    const auto data = Start();
    Scan(*data, Codes.Badge);
    ASSERT_TRUE(data->CautaCodBare(Codes.WindowNotStarted) &&
                data->CautaFerestreAccesoriiSauTermopane());
    const TRowKey window = data->Found().FerAccTerm(), frame = data->Found().Rama();
    MakeTablesOf(Year + 1); // which may begin meanwhile
    const auto logged = [&] { return LoggedReads(Year) + LoggedReads(Year + 1); };
    Scan(*data, Codes.WindowNotStarted);
    Scan(*data, "CANCEL");
    int reads = 1;
    // On PostgreSQL the first and the last are all that a read sends in its transaction.
    for (const QByteArray said : {"START TRANSACTION", "SAVEPOINT", "COMMIT"}) {
        for (const bool serverHears : {false, true}) {
            SCOPED_TRACE(said.toStdString() + (serverHears ? " heard" : " not heard"));
            Proxy.SetAway(true);
            Proxy.CutAt(said, serverHears);
            EXPECT_EQ(Scan(*data, Codes.WindowNotStarted), 2);
            const bool stands = said == "COMMIT" && serverHears;
            EXPECT_EQ(ReadAt(window).isValid(), stands);
            EXPECT_EQ(ReadAt(frame).isValid(), stands);
            EXPECT_EQ(logged(), reads += stands);

            Proxy.SetAway(false);
            EXPECT_LT(Scan(*data, Codes.WindowNotStarted), 2);
            EXPECT_TRUE(ReadAt(frame).isValid());
            EXPECT_EQ(logged(), ++reads);
            Scan(*data, "CANCEL");
        }
    }
}

/// What a scanner does within one second can't be told apart by its time on MySQL.
TEST_P(Faults, ACutReadIsNotTakenForAnEarlierOneOfTheSameMoment) {
    const auto data = Start();
    const QDateTime now = Db->ServerTime();
    SetServerClock(data->OVConn().ucDL(), now);
    for (const QString& code : {Codes.Badge, Codes.WindowNotStarted, QString("CANCEL")})
        Scan(*data, code);
    Proxy.CutAt("COMMIT", false);
    EXPECT_EQ(Scan(*data, Codes.WindowNotStarted), 0);
    EXPECT_TRUE(ReadAt(data->Found().FerAccTerm()).isValid());
    EXPECT_EQ(LoggedReads(Year), 2);
}

/// The server's clock counts, which here is far from this computer's.
TEST_P(Faults, AWorkstationGoesOnIntoTheNewYear) {
    const auto data = Start();
    TDbConnection& db = data->OVConn().ucDL();
    const QDateTime before(QDate(Year, 12, 31), QTime(23, 59, 59)), after = before.addSecs(2);
    SetServerClock(db, before);
    Scan(*data, Codes.Badge);
    EXPECT_EQ(Scan(*data, Codes.WindowNotStarted), 0);
    EXPECT_EQ(ReadAt(data->Found().FerAccTerm()), before);

    SetServerClock(db, after);
    EXPECT_EQ(Scan(*data, Codes.WindowInWork), 0);
    EXPECT_EQ(ReadAt(data->Found().FerAccTerm()), after);
    EXPECT_EQ(LoggedReads(Year), 1);
    EXPECT_EQ(LoggedReads(Year + 1), 1);

    // The year's first order, which has a barcode of an old one.
    Db->Execute("INSERT INTO " + YearlyName(Names.Profile, Year + 1) +
                    " (CodBare, IDUnicOferta, CodUnicElement) VALUES (:1, 'New', 1)",
                {Codes.WindowInWork});
    Db->Execute("INSERT INTO " + YearlyName(Names.Ferestre, Year + 1) +
                " (IDUnicOferta, CodUnicElement) VALUES ('New', 1)");
    EXPECT_EQ(Scan(*data, Codes.WindowInWork), 0);
    EXPECT_EQ(data->Found().An(), Year + 1);
}

TEST_P(Faults, ManyBeginTheNewYearsLogAtOnce) {
    constexpr int Count = 6;
    std::mutex settingTheClock;
    std::atomic<int> ready = 0;
    std::vector<std::thread> threads;
    for (int i = 0; i < Count; ++i) {
        threads.emplace_back([&, i] {
            const auto data = Start();
            data->SetNrPost(Post + i);
            Scan(*data, Codes.Badge);
            {
                const std::scoped_lock lock(settingTheClock);
                SetServerClock(data->OVConn().ucDL(), QDate(Year + 1, 1, 1).startOfDay());
            }
            for (++ready; ready < Count;)
                std::this_thread::yield();
            EXPECT_EQ(Scan(*data, Codes.WindowNotStarted), 0)
                << qPrintable(data->pnlMesajMare.Text);
        });
    }
    for (std::thread& thread : threads)
        thread.join();
    EXPECT_EQ(LoggedReads(Year + 1), Count);
}

TEST_P(Faults, AYearsTableGoesAndComesBack) {
    const auto data = Start();
    Scan(*data, Codes.Badge);
    ASSERT_TRUE(data->CautaCodBare(Codes.WindowNotStarted));
    const int year = data->Found().An();
    const auto rename = [&](const QString& from, const QString& to) {
        const bool isPostgres = GetParam() == TDialect::PostgreSql;
        Db->Execute("ALTER TABLE " + from + " RENAME TO " +
                    (isPostgres ? to.section('.', -1) : to));
    };
    const QString frames = YearlyName(Names.Rame, year), barcodes = YearlyName(Names.Profile, year);

    rename(frames, frames + "_away");
    EXPECT_EQ(Scan(*data, Codes.WindowNotStarted), 2);
    EXPECT_FALSE(ReadAt(data->Found().FerAccTerm()).isValid());
    EXPECT_EQ(Scan(*data, Codes.WindowNotStarted), 0) << "a year without frames";
    rename(frames + "_away", frames);
    EXPECT_LT(Scan(*data, Codes.WindowNotStarted), 2);
    EXPECT_TRUE(ReadAt(data->Found().Rama()).isValid());

    rename(barcodes, barcodes + "_away");
    EXPECT_EQ(Scan(*data, Codes.WindowNotStarted), 3) << "not found";
    rename(barcodes + "_away", barcodes);
    EXPECT_LT(Scan(*data, Codes.WindowNotStarted), 2);
}

} // namespace
