// Eight workstations read for so many seconds, while whoever runs this kills the server, cuts its
// network or sets clocks. Then what each worker was told is compared with the tables.
//
//   SERVERS_FSYNC=on tools/servers start DIR; . DIR/env
//   build/tracking/client-core/reading/reads_under_faults PostgreSQL|MySQL SECONDS

#include "platform/data/row_reader.h"
#include "samples/testing/test_plant.h"
#include "tracking/client-core/reading/data_module.h"
#include "tracking/client-core/testing/test_settings.h"

#include <QDeadlineTimer>
#include <QGuiApplication>
#include <QThread>

#include <future>

namespace {

constexpr int FirstPost = 13, Workstations = 8; ///< which the sample plant doesn't use

/// Each has a station's name of its own, by which the log tells it from others.
struct TScan {
    QString Station;
    bool IsRed = false;
};

struct TOutcome {
    std::vector<TScan> Scans;
    QMap<QString, int> Errors;
    int Halves = 0;
};

/// Whether the window and its frame have the same read.
bool IsWhole(TDataModuleTarkonClient& data, const QString& code) {
    if (!data.CautaCodBare(code) || !data.CautaFerestreAccesoriiSauTermopane() ||
        !data.CautaRame(false))
        return false;
    const QString column = QString("Post%1Statie").arg(data.NrPost());
    return data.uqFerAccTerm().FieldByName(column).AsString() ==
           data.uqRame().FieldByName(column).AsString();
}

/// All read the same few windows, so that they meet.
TOutcome Work(int post, const TSampleCodes& codes, QDeadlineTimer end) {
    const QStringList windows{codes.WindowNotStarted, codes.WindowInWork, codes.WindowFinished};
    TDataModuleTarkonClient data(nullptr, "English", TSettingsScope::Machine);
    data.SetNrPost(post);
    TOutcome outcome;
    QString doubtful; ///< the code whose answer was red
    for (int i = 0; !end.hasExpired() || !doubtful.isEmpty(); ++i) {
        const QString& code = windows[i % windows.size()];
        TScan& scan = outcome.Scans.emplace_back(QString("%1-%2").arg(post).arg(i));
        try {
            data.VerificaConectareaLaServer();
            if (!doubtful.isEmpty())
                outcome.Halves += !IsWhole(data, doubtful);
            doubtful = code;
            if (data.OVConn().UserNameTarkon().isEmpty())
                data.LoginOVTarkon(codes.Badge);
            data.SetNumeStatie(scan.Station);
            if (!data.VerificaCodBare_FiindLogat(code))
                throw Exception(data.pnlMesajMare.Text);
            doubtful.clear();
        } catch (const Exception& error) {
            scan.IsRed = true;
            ++outcome.Errors[error.Message()];
            QThread::msleep(100);
        }
    }
    return outcome;
}

/// How often each station stands in the logs of reads.
QHash<QString, int> LoggedReads(const TTestPlant& plant) {
    const auto db = plant.Connect();
    const QString& database = plant.Settings().Database;
    const QString prefix = TOVTarkonTableNames(db->Dialect(), database).SQL_DB;
    QHash<QString, int> counts;
    for (const QString& table : db->TableNames(TrackingDatabase(db->Dialect(), database))) {
        if (!table.startsWith("Log_", Qt::CaseInsensitive))
            continue;
        for (TRowReader rows(*db, "SELECT Text FROM " + prefix + table + " WHERE Actiune='READ'");
             rows.Next();)
            ++counts[rows.Row().AsString(0).section(',', 0, 0).section('=', 1)];
    }
    return counts;
}

} // namespace

int main(int argc, char** argv) {
    qputenv("QT_QPA_PLATFORM", "offscreen"); // the plant draws its windows
    const QGuiApplication application(argc, argv);
    const QStringList arguments = application.arguments();
    const TTestPlant plant(DialectFromProviderName(arguments.value(1, "PostgreSQL")));
    const TTestSettings settings(plant.Settings());
    puts("reading");
    fflush(stdout);

    const QDeadlineTimer end(arguments.value(2, "30").toInt() * 1000);
    std::vector<std::future<TOutcome>> running;
    for (int i = 0; i < Workstations; ++i)
        running.push_back(std::async(std::launch::async, Work, FirstPost + i, plant.Codes(), end));
    for (const auto& workstation : running)
        workstation.wait();

    const QHash<QString, int> logged = LoggedReads(plant);
    int scans = 0, red = 0, redButStands = 0, lost = 0, doubled = 0, halves = 0;
    QMap<QString, int> errors;
    for (auto& workstation : running) {
        const TOutcome outcome = workstation.get();
        halves += outcome.Halves;
        for (const auto& [text, count] : outcome.Errors.asKeyValueRange())
            errors[text] += count;
        for (const TScan& scan : outcome.Scans) {
            const int count = logged.value(scan.Station);
            ++scans;
            red += scan.IsRed;
            redButStands += scan.IsRed && count > 0;
            lost += !scan.IsRed && count == 0;
            doubled += count > 1;
        }
    }
    for (const auto& [text, count] : errors.asKeyValueRange())
        printf("%6d x %s\n", count, qUtf8Printable(text.simplified()));
    printf("%d scans, %d red (%d of them stand); lost %d, doubled %d, by halves %d\n", scans, red,
           redButStands, lost, doubled, halves);
    return lost + doubled + halves > 0;
}
