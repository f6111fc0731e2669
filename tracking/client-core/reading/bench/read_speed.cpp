// How often a read asks the server, and what it costs beside its bare statements, on ten years of a
// plant. Further workstations read at once. Making the plant takes some minutes; it stays, for any
// number of measurements.
//
//   tools/servers start DIR; . DIR/env
//   build/tracking/client-core/reading/read_speed PostgreSQL|MySQL make [DAYS]
//   build/tracking/client-core/reading/read_speed PostgreSQL|MySQL

#include "platform/data/row_reader.h"
#include "platform/testing/database/database.h"
#include "platform/testing/network/tcp_proxy.h"
#include "samples/tables/make_plant.h"
#include "tracking/client-core/reading/bench/bare_client.h"
#include "tracking/client-core/reading/data_module.h"
#include "tracking/client-core/testing/test_settings.h"

#include <QGuiApplication>

#include <chrono>
#include <thread>

namespace {

constexpr int Post = 12;

using TAction = std::function<void(const QString& code)>;

/// Microseconds for each code.
double Measure(const QStringList& codes, const TAction& action) {
    const auto begin = std::chrono::steady_clock::now();
    for (const QString& code : codes)
        action(code);
    return std::chrono::duration<double, std::micro>(std::chrono::steady_clock::now() - begin)
               .count() /
           double(codes.size());
}

/// The best of several turns, taken in turns so that all meet the same machine.
std::vector<double> Compare(const QStringList& codes, const std::vector<TAction>& actions) {
    std::vector<double> best(actions.size(), 1e12);
    for (int turn = 0; turn < 9; ++turn) {
        for (size_t i = 0; i < actions.size(); ++i)
            best[i] = std::min(best[i], Measure(codes, actions[i]));
    }
    return best;
}

/// A session as a server has it, with somebody logged in.
std::unique_ptr<TDataModuleTarkonClient> StartSession(const QString& user) {
    auto data =
        std::make_unique<TDataModuleTarkonClient>(nullptr, "Romana", TSettingsScope::Machine);
    TUtilizatorTarkon worker;
    worker.ID = 1;
    worker.UserName = user;
    data->OVConn().LoginOVTarkon(worker, false);
    data->SetNrPost(Post);
    data->SetNumeStatie("Bench");
    return data;
}

/// The statements of a read. The rows that each barcode leads to were looked up beforehand.
class TBareRead {
public:
    TBareRead(const TConnectionSettings& server, TDataModuleTarkonClient& data,
              const QStringList& codes)
        : FClient(TBareClient::Connect(server)), FNames(data.OVConn().TblNames()) {
        for (const QString& code : codes) {
            if (!data.CautaCodBare(code) || !data.CautaFerestreAccesoriiSauTermopane())
                qFatal("%s isn't there", qPrintable(code));
            TRows& rows = FRows[code];
            rows.Year = data.Found().An();
            for (const char* column : {"IDUnicOferta", "CodUnicElement", "NrRama", "IDUnicProfil"})
                rows.Key.push_back(data.uqProfil().FieldByName(column).AsString().toUtf8());
            rows.FindElement = data.uqFerAccTerm().SQL();
        }
        FFindProfile = data.uqProfil().SQL();
        FFindYear = data.Found().Search().SQL();
    }

    /// As it would be done by somebody who knows the year.
    void FindInYear(const QString& code) {
        FClient->Run("SELECT CodBare,IDUnicOferta,CodUnicElement,IDUnicProfil,NrRama FROM " +
                         YearlyName(FNames.Profile, FRows[code].Year) + " WHERE CodBare=:1",
                     {code.toUtf8()});
    }

    void Read(const QString& code) {
        FClient->Run(FFindYear, {code.toUtf8()});
        ReadInYear(code);
    }

    /// Less than a read has to do: for somebody who knows the year.
    void ReadInYear(const QString& code) {
        const TRows& rows = FRows[code];
        const std::vector<QByteArray> element(rows.Key.begin(), rows.Key.begin() + 2);
        const QString where = " WHERE IDUnicOferta=:1 AND CodUnicElement=:2";
        const QString ferestre = YearlyName(FNames.Ferestre, rows.Year);
        const QByteArray time =
            QDateTime::currentDateTime().toString("yyyy-MM-dd HH:mm:ss.zzz").toUtf8();
        const auto update = [&](const QString& table, const QString& column, int key) {
            std::vector<QByteArray> values = element;
            values.insert(values.end(), {"Ion", {}, time, "Bench"});
            if (key)
                values.push_back(rows.Key[size_t(key)]);
            FClient->Run("UPDATE " + table +
                             " SET Post12=:3,Post12Secundar=:4,Post12Data=:5,Post12Statie=:6" +
                             where + column,
                         values);
        };
        FClient->Run(FFindProfile, {code.toUtf8()});
        FClient->Run(rows.FindElement, element);
        FClient->Run("START TRANSACTION");
        FClient->Run("SELECT NOW() FROM " + ferestre + where + " FOR UPDATE", element);
        FClient->Run("SELECT Post12,Post12Secundar,Post12Data,Locatie,DataLocatie,Locatie_user,"
                     "LocatiiTrecute FROM " +
                         ferestre + where,
                     element);
        update(ferestre, "", 0);
        update(YearlyName(FNames.Rame, rows.Year), " AND NrRama=:7", 2);
        update(YearlyName(FNames.ProfileUnice, rows.Year), " AND IDUnicProfil=:7", 3);
        FClient->Run("SAVEPOINT log");
        FClient->Run("INSERT INTO " + YearlyName(FNames.Log, QDate::currentDate().year()) +
                         " (Data, Program, Utilizator, Utilizator2, CodUnicOferta, IDUnicOferta, "
                         "Obiect, CodBare, Actiune, Mesaj, CuloareMesaj, Memorie, Text, Proces, "
                         "Calculator) VALUES "
                         "(:1, :2, :3, :4, :5, :6, :7, :8, :9, :10, :11, :12, :13, :14, :15)",
                     {time, "read_speed", "Ion", "", "7", element[0], "F1", code.toUtf8(), "READ",
                      "F1 - OK", "GREEN", "100000000", "Statie=Bench, Locatie=, Post=12", "1",
                      "host"});
        FClient->Run("COMMIT");
    }

private:
    struct TRows {
        int Year = 0;
        std::vector<QByteArray> Key; ///< IDUnicOferta, CodUnicElement, NrRama, IDUnicProfil
        QString FindElement;
    };
    std::unique_ptr<TBareClient> FClient;
    TOVTarkonTableNames FNames;
    QString FFindYear, FFindProfile;
    QHash<QString, TRows> FRows;
};

/// Barcodes of window frames, as a workstation reads them. Until March most are of last year.
QStringList SomeCodes(TDbConnection& db, const TOVTarkonTableNames& names, int count) {
    const int year = db.ServerTime().date().addMonths(-2).year();
    QStringList codes;
    for (TRowReader rows(db, QString("SELECT CodBare FROM %1 WHERE NrRama=0 ORDER BY NrOpti "
                                     "DESC, CodBare LIMIT %2")
                                 .arg(YearlyName(names.Profile, year))
                                 .arg(count));
         rows.Next();)
        codes.append(rows.Row().AsString(0));
    return codes;
}

QString SomeGlassCode(TOVConnection& connection) {
    const int year = connection.DataDePeServer().date().year() - 1;
    const QString table = YearlyName(connection.TblNames().Termopane, year);
    return connection.ucDL().QueryValue("SELECT MAX(CodBare) FROM " + table).toString();
}

void Report(const QString& what, double bare, double ours) {
    printf("%-58s bare %7.1f us   here %.2f times\n", qPrintable(what), bare, ours / bare);
    fflush(stdout);
}

/// What counts when the server is far away, as over Wi-Fi.
void CountRoundTrips(const QString& server, TConnectionSettings database,
                     const QStringList& codes) {
    TTcpProxy proxy(database.Host, database.Port);
    database.Port = proxy.Port();
    const TTestSettings settings(database);
    const auto data = StartSession("Ion");
    data->VerificaCodBare_FiindLogat(codes.first()); // prepares the statements
    const int before = proxy.RoundTrips();
    for (const QString& code : codes)
        data->VerificaCodBare_FiindLogat(code);
    printf("%s, a complete read: %.1f round trips\n", qPrintable(server),
           double(proxy.RoundTrips() - before) / double(codes.size()));
    fflush(stdout);
}

void MeasureOne(const QString& server, const TConnectionSettings& settings,
                const QStringList& codes) {
    const auto data = StartSession("Ion");
    TBareRead bare(settings, *data, codes);
    const auto read = [&](const QString& code) {
        data->LoginOVTarkon(code); // each code may be a badge
        data->VerificaCodBare_FiindLogat(code);
    };
    std::vector<double> times = Compare(codes, {[&](auto& code) { bare.Read(code); },
                                                [&](auto& code) { bare.ReadInYear(code); }, read});
    Report(server + ", a complete read", times[0], times[2]);
    Report(server + ", the same, beside one that knows the year", times[1], times[2]);

    times = Compare(codes, {[&](auto& code) { bare.FindInYear(code); },
                            [&](auto& code) { data->CautaCodBare(code); }});
    Report(server + ", finding a code, beside one year's statement", times[0], times[1]);
    const QString glass = SomeGlassCode(data->OVConn());
    const std::pair<const char*, QString> unknownCodes[] = {
        {"beyond all barcodes", "999999999999"},
        {"among those of an old year", "001500099999"},
        {"like a glass unit's", "T001500099999"},
        {"a word", "OP-12345678"},
        {"digits and letters", "12AB345"},
        {"T, digits and letters", "T12AB345"},
        {"small letters", "t12ab345"},
        {"punctuation first", "]C1-12345"},
        {"diacritics", "ȘȚĂ-12345"},
        {"an emoji", "1234567😀"},
        // These count by their first 12 characters, too.
        {"18 digits", "001500099999123456"},
        {"18 digits and letters", "12AB34567890CD3456"},
        {"a control character behind 12", "001500099999\03512345"},
        {"a glass unit's and more", glass + "0017"},
        {"two codes in one", glass + glass},
        {"a link of 200 characters", QString("https://example.org/").leftJustified(200, 'x')},
    };
    for (const auto& [form, text] : unknownCodes) {
        const QString& unknown = text;
        if (data->CautaCodBare(unknown))
            qFatal("%s is there", qPrintable(unknown));
        times = Compare(codes, {[&](auto& code) { bare.FindInYear(code); },
                                [&](auto&) { data->CautaCodBare(unknown); }});
        Report(server + ", unknown: " + form, times[0], times[1]);
    }
}

/// Each workstation in a thread of its own, with its own windows.
double MeasureMany(const QList<QStringList>& codes,
                   const std::function<TAction(int workstation)>& start) {
    std::vector<TAction> actions;
    std::vector<std::thread> threads;
    std::atomic<int> waiting = 0;
    std::atomic<double> slowest = 0;
    for (int i = 0; i < codes.size(); ++i) {
        threads.emplace_back([&, i] {
            const TAction read = start(i);
            Measure(codes[i].first(20), read);
            for (++waiting; waiting < codes.size();)
                std::this_thread::yield();
            const double time = Measure(codes[i], read);
            for (double known = slowest;
                 known < time && !slowest.compare_exchange_weak(known, time);)
                ;
        });
    }
    for (std::thread& thread : threads)
        thread.join();
    return slowest;
}

TConnectionSettings PlantDatabase(TDialect dialect) {
    TConnectionSettings database = TestServerSettings(dialect);
    database.Database = "orvanta";
    return database;
}

void MakePlant(TDialect dialect, int days) {
    TDbConnection server;
    server.SetSettings(TestServerSettings(dialect));
    server.Open();
    server.Execute("CREATE DATABASE " + PlantDatabase(dialect).Database);
    sample::TPlantOptions options;
    options.WorkingDays = days;
    sample::MakePlantDatabase(PlantDatabase(dialect), sample::TPlant(options), 4);
}

void Measure(TDialect dialect) {
    const QString server = ProviderName(dialect);
    const TConnectionSettings database = PlantDatabase(dialect);
    TDbConnection db;
    db.SetSettings(database);
    db.Open();
    constexpr int Workstations = 8, Reads = 300;
    const QStringList codes = SomeCodes(db, {dialect, database.Database}, Workstations * Reads);
    CountRoundTrips(server, database, codes.first(Reads));
    const TTestSettings settings(database);
    MeasureOne(server, database, codes.first(Reads));

    QList<QStringList> shares;
    for (int i = 0; i < Workstations; ++i)
        shares.append(codes.mid(i * Reads, Reads));
    const double bare = MeasureMany(shares, [&](int i) -> TAction {
        const auto data = StartSession("Ion");
        const auto client = std::make_shared<TBareRead>(database, *data, shares[i]);
        return [client](const QString& code) { client->Read(code); };
    });
    const double ours = MeasureMany(shares, [&](int i) -> TAction {
        const std::shared_ptr data = StartSession("User" + QString::number(i));
        return [data](const QString& code) { data->VerificaCodBare_FiindLogat(code); };
    });
    Report(server + ", eight workstations at once, each read", bare, ours);
}

} // namespace

int main(int argc, char** argv) {
    qputenv("QT_QPA_PLATFORM", "offscreen"); // the plant draws its windows
    const QGuiApplication application(argc, argv);
    const QStringList arguments = application.arguments();
    const TDialect dialect = DialectFromProviderName(arguments.value(1, "PostgreSQL"));
    if (arguments.value(2) == "make")
        MakePlant(dialect, arguments.value(3, "2650").toInt()); // days in eleven years
    else
        Measure(dialect);
}
