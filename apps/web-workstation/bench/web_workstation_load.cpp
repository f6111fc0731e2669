// Many workstations at once, each scanning every two seconds, on a server that runs already:
//
//     web_workstation_load PORT BADGE [SESSIONS] [SECONDS]
//
// Tells how long workers wait for the coloured answer, whether each read stands in the log exactly
// once, and what a session costs the server. It finds the database by the machine's settings.

#include "foundation/schema/period_names.h"
#include "foundation/translation/messages.h"
#include "platform/web/http/tests/test_client.h"
#include "tracking/client-core/connection/connection.h"

#include <QCoreApplication>
#include <QElapsedTimer>
#include <QJsonDocument>
#include <QJsonObject>
#include <QProcess>
#include <QThread>

#include <cstdio>
#include <latch>
#include <thread>

namespace {

const QByteArray OwnPage = "Origin: http://plant\r\n";
constexpr int ScanInterval = 2000;

/// A browser at a workstation, as far as the server can tell.
class TWorkstation {
public:
    TWorkstation(int port, const QByteArray& badge) : FConnection(port) {
        const QByteArray config = "Cookie: TalloxSrv_CodConfig=P5";
        const auto answer =
            TTestConnection(port).Ask("POST", "/session", OwnPage + config + "\r\n", "{}");
        const QByteArray cookie = answer.Head.mid(answer.Head.indexOf("plant_web_")).split(';')[0];
        const QByteArray path =
            QJsonDocument::fromJson(answer.Body)["socket"].toString().toLatin1();
        FConnection.Upgrade(path, OwnPage + config + "; " + cookie + "\r\n");
        FConnection.SendFrame(R"({"t":"hello","isNew":true,"ratio":1})");
        WaitFor("edtInput");
        Scan(badge, "pnlPrincipal");
    }

    ~TWorkstation() { FConnection.SendFrame({}, 8); }

    /// Milliseconds until the field is green; negative when it doesn't become so.
    double Read(const QByteArray& code) { return Scan(code, "#00ff00"); }

private:
    double Scan(const QByteArray& code, const QByteArray& expected) {
        Event("start");
        QElapsedTimer timer;
        timer.start();
        Event("code", ",\"code\":\"" + code + '"');
        return WaitFor(expected) ? double(timer.nsecsElapsed()) / 1e6 : -1;
    }

    void Event(const QByteArray& event, const QByteArray& details = {}) {
        FConnection.SendFrame("{\"t\":\"event\",\"event\":\"" + event + "\",\"id\":" + FReader +
                              details + ",\"n\":" + QByteArray::number(++FNumber) +
                              ",\"seen\":" + QByteArray::number(FSeen) + '}');
    }

    bool WaitFor(const QByteArray& expected) {
        while (const auto text = FConnection.ReadText(20'000)) {
            FSeen = QJsonDocument::fromJson(*text)["n"].toInt();
            const qsizetype reader = text->indexOf("\"kind\":\"reader\"");
            if (reader > 0)
                FReader = text->mid(text->lastIndexOf("\"id\":", reader) + 5).split(',')[0];
            if (text->contains(expected))
                return true;
        }
        return false;
    }

    TTestConnection FConnection;
    QByteArray FReader;
    int FNumber = 0;
    int FSeen = 0;
};

/// Of the process that listens on the port.
double ServerMegabytes() {
    QProcess ps;
    ps.start("ps", {"-C", "web-workstation", "-o", "rss="});
    ps.waitForFinished();
    return ps.readAllStandardOutput().trimmed().split('\n')[0].toDouble() / 1024;
}

} // namespace

int main(int argc, char** argv) {
    const QCoreApplication application(argc, argv);
    const QStringList arguments = QCoreApplication::arguments();
    const int port = arguments.value(1).toInt();
    const QByteArray badge = arguments.value(2).toLatin1();
    const int count = arguments.value(3, "200").toInt();
    const int scans = arguments.value(4, "30").toInt() * 1000 / ScanInterval;

    const TOVTrsStringsV2 texts;
    TOVConnection connection(TSettingsScope::Machine, texts);
    connection.Connect();
    const int year = connection.DataDePeServer().date().year();
    std::vector<QByteArray> codes;
    TQuery windows(connection.ucDL());
    windows.SetSQL("SELECT MIN(CodBare) AS CodBare FROM " +
                   YearlyName(connection.TblNames().Profile, year) +
                   " WHERE NrRama=0 GROUP BY IDUnicOferta,CodUnicElement");
    for (windows.Open(); !windows.Eof(); windows.Next())
        codes.push_back(windows.FieldByName("CodBare").AsString().toLatin1());
    const QString reads = "SELECT COUNT(*) FROM " + YearlyName(connection.TblNames().Log, year) +
                          " WHERE Actiune='READ'";
    const int readsBefore = connection.ucDL().QueryValue(reads).toInt();

    const double before = ServerMegabytes();
    std::latch connected(count), begin(1);
    std::vector<std::vector<double>> times(static_cast<size_t>(count));
    std::vector<std::thread> workers;
    for (size_t i = 0; i < times.size(); i++)
        workers.emplace_back([&, i] {
            QThread::msleep(i * 25); // nobody comes at the same moment
            TWorkstation workstation(port, badge);
            connected.count_down();
            begin.wait();
            QElapsedTimer timer;
            timer.start();
            for (size_t scan = 0; scan < size_t(scans); scan++) {
                const qint64 due = qint64(scan * ScanInterval + i * ScanInterval / size_t(count));
                if (due > timer.elapsed())
                    QThread::msleep(quint64(due - timer.elapsed()));
                times[i].push_back(
                    workstation.Read(codes[(scan * size_t(count) + i) % codes.size()]));
            }
        });
    connected.wait();
    QThread::sleep(1);
    printf("%d sessions cost the server %.2f MB each\n", count,
           (ServerMegabytes() - before) / count);
    begin.count_down();
    for (std::thread& worker : workers)
        worker.join();

    const auto percentile = [](std::vector<double>& sorted, size_t share) {
        std::sort(sorted.begin(), sorted.end());
        return sorted[(sorted.size() - 1) * share / 100];
    };
    std::vector<double> all;
    for (size_t scan = 0; scan < size_t(scans); scan++) {
        std::vector<double> round;
        for (const auto& some : times)
            round.push_back(some[scan]);
        printf("round %zu: 99 %% within %.1f ms\n", scan + 1, percentile(round, 99));
        all.insert(all.end(), round.begin(), round.end());
    }
    const auto failed = std::count_if(all.begin(), all.end(), [](double time) { return time < 0; });
    printf("%zu reads, %d failed, %d in the log\n", all.size(), int(failed),
           connection.ucDL().QueryValue(reads).toInt() - readsBefore);
    printf("answered: median %.1f ms, 99 %% within %.1f ms, worst %.1f ms\n", percentile(all, 50),
           percentile(all, 99), percentile(all, 100));
}
