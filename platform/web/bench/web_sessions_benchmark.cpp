// How long many sessions at once wait for their answers, and what one costs. Each asks every two
// seconds; the bare reference is one session alone on the same server.
//
//     web_sessions_benchmark [SESSIONS]

#include "platform/web/http/tests/test_client.h"
#include "platform/web/web_server.h"
#include "platform/web/widgets/controls.h"
#include "platform/web/widgets/inputs.h"

#include <QCoreApplication>
#include <QElapsedTimer>
#include <QFile>
#include <QJsonDocument>
#include <QThread>

#include <cstdio>

namespace {

const QByteArray OwnPage = "Origin: http://plant\r\n";

// Each click changes the label, so there is something to answer; the 50 inputs give the page some
// weight.
class TPage : public TWebPage {
public:
    explicit TPage(TWebSession& session) : TWebPage(session, "page") {
        auto& button = Add<TWebButton>("button");
        auto& label = Add<TWebLabel>();
        button.OnClick = [&label, count = 0]() mutable {
            label.SetCaption(QString::number(++count));
        };
        for (int i = 0; i < 50; i++)
            Add<TWebEdit>("edit", "Camp");
    }
};

/// A browser window that clicks.
class TClicker {
public:
    // The order matters: the POST yields the cookie and the socket's path, the upgrade needs both,
    // and the page that follows the hello tells the button's id.
    explicit TClicker(int port) : FConnection(port) {
        const auto answer = TTestConnection(port).Ask("POST", "/session", OwnPage, "{}");
        // Cuts from the cookie's name to the first semicolon, so attributes behind it are left
        // out.
        const QByteArray cookie = answer.Head.mid(answer.Head.indexOf("plant_web_")).split(';')[0];
        const QByteArray path =
            QJsonDocument::fromJson(answer.Body)["socket"].toString().toLatin1();
        FConnection.Upgrade(path, OwnPage + "Cookie: " + cookie + "\r\n");
        FConnection.SendFrame(R"({"t":"hello","isNew":true})");
        const QByteArray page = FConnection.ReadText().value_or("");
        const qsizetype button = page.indexOf("\"kind\":\"button\"");
        // Looks backwards from the button's kind for the nearest id and skips the 5 characters of
        // its key: "id":7,"kind":"button" gives 7. This relies on the id standing before the kind,
        // with a comma after it.
        FButton = page.mid(page.lastIndexOf("\"id\":", button) + 5).split(',')[0];
    }

    /// Milliseconds until the answer.
    double Click() {
        QElapsedTimer timer;
        timer.start();
        FConnection.SendFrame("{\"t\":\"event\",\"event\":\"click\",\"id\":" + FButton +
                              ",\"n\":" + QByteArray::number(++FNumber) + "}");
        FConnection.ReadText();
        return double(timer.nsecsElapsed()) / 1e6;
    }

private:
    TTestConnection FConnection;
    QByteArray FButton;
    int FNumber = 0;
};

double ResidentMegabytes() {
    QFile status("/proc/self/statm");
    // The second field counts resident pages; with pages of 4 KiB, 256 make a megabyte, so 51200
    // pages are 200.
    return status.open(QIODevice::ReadOnly) ? status.readAll().split(' ')[1].toDouble() / 256 : 0;
}

// Takes a copy, as it sorts the times, and needs at least one. Of 200 times it shows those at
// index 100, 198 and 199. A reference of 0 means there is none, and the factor is 1.
void Print(const char* what, std::vector<double> times, double reference) {
    std::sort(times.begin(), times.end());
    const double median = times[times.size() / 2];
    printf("%-20s median %.2f ms (x %.1f), 99 %% within %.2f ms, worst %.2f ms\n", what, median,
           reference > 0 ? median / reference : 1, times[times.size() * 99 / 100], times.back());
}

} // namespace

int main(int argc, char** argv) {
    const QCoreApplication application(argc, argv);
    const int count = QCoreApplication::arguments().value(1, "200").toInt();
    // Port 0 lets the system choose a free one, which the clickers then ask for.
    const TWebServer server({.Host = "127.0.0.1", .Port = 0}, [](TWebSession& session) {
        session.Show<TPage>();
        return std::make_unique<TWebModule>();
    });

    std::vector<double> alone;
    TClicker first(server.Port());
    for (int i = 0; i < 200; i++) {
        alone.push_back(first.Click());
        QThread::msleep(5);
    }
    std::sort(alone.begin(), alone.end());
    const double reference = alone[alone.size() / 2];
    Print("one session", alone, 0);

    // Measured once the first session is running, so what the server needs only once is largely
    // left out.
    const double before = ResidentMegabytes();
    std::vector<std::unique_ptr<TClicker>> clickers;
    for (int i = 0; i < count; i++)
        clickers.push_back(std::make_unique<TClicker>(server.Port()));
    printf("%d sessions cost %.2f MB each, their browsers' side included\n", server.SessionCount(),
           (ResidentMegabytes() - before) / count);

    std::vector<double> together;
    QElapsedTimer timer;
    timer.start();
    for (int round = 0; round < 5; round++)
        for (int i = 0; i < count; i++) {
            together.push_back(clickers[size_t(i)]->Click());
            // Spreads the clicks evenly over two seconds a round: with 200 sessions one is due
            // every 10 ms, and the first of the second round is followed by a wait until 2010 ms.
            // When answers take longer than that, the loop goes on without a pause.
            const qint64 due = (round * count + i + 1) * qint64(2000) / count;
            if (due > timer.elapsed())
                QThread::msleep(quint64(due - timer.elapsed()));
        }
    Print("all of them", together, reference);
}
