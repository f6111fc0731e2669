// Many workstations at once, each scanning every two seconds, on a server that runs already:
//
//     web_workstation_load PORT BADGE [SESSIONS] [SECONDS] [CONFIGURATION,…]
//
// Tells how long workers wait for the coloured answer, whether each read stands in the log exactly
// once, and what a session costs the server. It finds the database by the machine's settings.

#include "foundation/schema/period_names.h"
#include "foundation/translation/messages.h"
#include "platform/web/tests/wire_browser.h"
#include "tracking/client-core/connection/connection.h"

#include <QCoreApplication>
#include <QElapsedTimer>
#include <QProcess>
#include <QThread>

#include <cstdio>
#include <latch>
#include <thread>

namespace {

constexpr int ScanInterval = 2000;

std::atomic<int> Pictures = 0; ///< that all have loaded

/// A browser at a workstation, which also says how large its pictures are, and loads them.
class TWorkstation {
public:
    TWorkstation(int port, const QByteArray& station, const QByteArray& configuration)
        : FBrowser(port, "TalloxSrv_Statie=" + station + "; TalloxSrv_CodConfig=" + configuration) {
        FBrowser.OnChange = [this](const QJsonObject& change) {
            if (change["kind"] == "image")
                FBrowser.Send(change["id"], "size", {{"width", 640}, {"height", 400}});
            if (!change["address"].toString().isEmpty())
                FToLoad += change["address"].toString();
        };
    }

    /// Milliseconds until the answer; negative when none comes.
    double Scan(const QString& code) {
        const QJsonValue reader = FBrowser.State("edtInput")["id"];
        FBrowser.Heard.clear();
        FBrowser.Send(reader, "start");
        QElapsedTimer timer;
        timer.start();
        FBrowser.Send(reader, "code", {{"code", code}});
        return FBrowser.WaitForAnswer() ? double(timer.nsecsElapsed()) / 1e6 : -1;
    }

    bool IsAccepted() const { return FBrowser.State("edtInput")["color"] == "#00ff00"; }

    void Idle(QDeadlineTimer until) {
        while (!until.hasExpired()) {
            for (const QString& address : std::exchange(FToLoad, {}))
                Pictures += FBrowser.Load(address).Status == 200;
            if (!FBrowser.Listen(until))
                QThread::msleep(1);
        }
    }

private:
    TWireBrowser FBrowser;
    QStringList FToLoad;
};

/// Of the process that listens on the port.
double ServerMegabytes(int port) {
    const QString ask =
        R"(ps -o rss= -p $(ss -Hltnp 'sport = :%1' | sed 's/.*pid=\([0-9]*\).*/\1/'))";
    QProcess shell;
    shell.start("sh", {"-c", ask.arg(port)});
    shell.waitForFinished();
    return shell.readAllStandardOutput().trimmed().toDouble() / 1024;
}

/// One of each window of the year, the newest first: those have pictures and documents.
QStringList WindowCodes(TOVConnection& connection, int year) {
    QStringList codes;
    TQuery windows(connection.ucDL());
    windows.SetSQL(
        "SELECT MIN(CodBare) AS CodBare FROM " + YearlyName(connection.TblNames().Profile, year) +
        " WHERE NrRama=0 GROUP BY IDUnicOferta,CodUnicElement ORDER BY IDUnicOferta DESC");
    for (windows.Open(); !windows.Eof() && codes.size() < 1001; windows.Next())
        codes += windows.FieldByName("CodBare").AsString();
    return codes;
}

/// How often each station has read each code.
using TReads = QHash<QPair<QString, QString>, int>;

TReads LoggedReads(TOVConnection& connection, const QDateTime& since) {
    TQuery log(connection.ucDL());
    log.SetSQL("SELECT * FROM " + YearlyName(connection.TblNames().Log, since.date().year()) +
               " WHERE Actiune='READ' AND Data >= :since AND Text LIKE 'Statie=LOAD%'");
    log.SetParam("since", since);
    TReads reads;
    for (log.Open(); !log.Eof(); log.Next())
        reads[{log.FieldByName("Text").AsString().section("LOAD", 1).left(4),
               log.FieldByName("CodBare").AsString()}]++;
    return reads;
}

double Percentile(std::vector<double> times, size_t share) {
    std::sort(times.begin(), times.end());
    return times[(times.size() - 1) * share / 100];
}

/// `times` by session, then by scan.
void PrintTimes(const std::vector<std::vector<double>>& times) {
    const auto print = [&](const char* what, size_t scans) {
        std::vector<double> all;
        for (const auto& some : times)
            all.insert(all.end(), some.begin(), some.begin() + qsizetype(scans));
        printf("%s: median %.1f ms, 99 %% within %.1f ms, worst %.1f ms\n", what,
               Percentile(all, 50), Percentile(all, 99), Percentile(all, 100));
    };
    print("first reads", 1);
    print("all reads", times[0].size());
}

} // namespace

int main(int argc, char** argv) {
    const QCoreApplication application(argc, argv);
    const QStringList arguments = QCoreApplication::arguments();
    const int port = arguments.value(1).toInt();
    const QString badge = arguments.value(2);
    const int count = arguments.value(3, "200").toInt();
    const int scans = arguments.value(4, "120").toInt() * 1000 / ScanInterval;
    const QStringList configurations = arguments.value(5, "P5").split(',');

    const TOVTrsStringsV2 texts;
    TOVConnection connection(TSettingsScope::Machine, texts);
    connection.Connect();
    const QDateTime start = connection.DataDePeServer();
    const QStringList codes = WindowCodes(connection, start.date().year());
    const auto station = [](int session) { return QString::number(1000 + session); };
    const auto code = [&](int session, int scan) {
        return codes[(scan * count + session) % codes.size()];
    };

    const double before = ServerMegabytes(port);
    std::latch connected(count), done(count), end(1);
    const QDeadlineTimer begin(count * 25 + 6000);
    std::atomic<int> refused = 0;
    std::vector<std::vector<double>> times(static_cast<size_t>(count));
    std::vector<std::jthread> workers;
    for (int i = 0; i < count; i++)
        workers.emplace_back([&, i] {
            QThread::msleep(quint64(i) * 25); // nobody comes at the same moment
            TWorkstation workstation(port, "LOAD" + station(i).toLatin1(),
                                     configurations[i % configurations.size()].toLatin1());
            workstation.Scan(badge);
            connected.count_down();
            for (int scan = 0; scan < scans; scan++) {
                workstation.Idle(begin + scan * ScanInterval + i * ScanInterval / count);
                const double time = workstation.Scan(code(i, scan));
                refused += time < 0 || !workstation.IsAccepted();
                times[size_t(i)].push_back(time < 0 ? TWireBrowser::Patience : time);
            }
            workstation.Idle(QDeadlineTimer(ScanInterval));
            done.count_down();
            end.wait();
        });
    connected.wait();
    const double loggedIn = ServerMegabytes(port);
    done.wait();
    printf("an idle session costs the server %.2f MB after its login, %.2f MB after its reads\n",
           (loggedIn - before) / count, (ServerMegabytes(port) - before) / count);
    end.count_down();

    TReads scanned;
    for (int i = 0; i < count; i++)
        for (int scan = 0; scan < scans; scan++)
            scanned[{station(i), code(i, scan)}]++;
    const bool isExact = LoggedReads(connection, start) == scanned;
    printf("%d reads, %d refused, %d pictures; the log has %s\n", count * scans, int(refused),
           int(Pictures), isExact ? "each exactly once" : "OTHER READS");
    PrintTimes(times);
    return isExact && refused == 0 ? 0 : 1;
}
