// How long a worker waits for the coloured answer, from the last key of a code on, while all
// windows are open and follow. Codes come at random times, also while windows are shown anew.
//
//   answer_speed BADGE [READS]
// in the environment of a workstation with many years of data (./run); it registers reads.

#include "apps/workstation/desk/desk.h"
#include "apps/workstation/main_window/main_window.h"
#include "apps/workstation/main_window/message_panel.h"
#include "desktop/controls/base/look.h"
#include "foundation/schema/period_names.h"
#include "platform/data/row_reader.h"

#include <QApplication>
#include <QEventLoop>
#include <QKeyEvent>
#include <QRandomGenerator>
#include <QWindow>

#include <chrono>
#include <thread>

namespace {

using TClock = std::chrono::steady_clock;

double MillisecondsSince(TClock::time_point begin) {
    return std::chrono::duration<double, std::milli>(TClock::now() - begin).count();
}

/// Notes when the panel has painted the answer, which is the last thing that it paints for a code.
class TPaintWatch : public QObject {
public:
    bool eventFilter(QObject* object, QEvent* event) override {
        if (event->type() != QEvent::Paint || FIsPainting)
            return false;
        FIsPainting = true;
        QCoreApplication::sendEvent(object, event);
        FIsPainting = false;
        Painted = TClock::now();
        return true;
    }
    TClock::time_point Painted;

private:
    bool FIsPainting = false;
};

void Wait(int milliseconds) {
    QEventLoop loop;
    QTimer::singleShot(milliseconds, &loop, &QEventLoop::quit);
    loop.exec();
}

/// Types from outside, as the screen's server does: the program may be busy.
TClock::time_point Type(QWindow* window, const QString& code) {
    static const TClock::time_point begin = TClock::now();
    TClock::time_point typed;
    for (const QChar character : code + '\n') {
        const bool isEnter = character == '\n';
        auto* key = new QKeyEvent(QEvent::KeyPress,
                                  isEnter ? int(Qt::Key_Return) : character.toUpper().unicode(),
                                  character.isUpper() ? Qt::ShiftModifier : Qt::NoModifier,
                                  isEnter ? QString() : QString(character));
        key->setTimestamp(quint64(MillisecondsSince(begin)));
        typed = TClock::now();
        QCoreApplication::postEvent(window, key);
        std::this_thread::sleep_for(std::chrono::milliseconds(2));
    }
    return typed;
}

QStringList UnreadCodes(TDataModuleTarkonClient& data, int count) {
    const int year = data.DataDePeServer().date().year();
    const TOVTarkonTableNames& names = data.OVConn().TblNames();
    QStringList codes;
    TRowReader rows(data.OVConn().ucDL(),
                    QString("SELECT MIN(p.CodBare) FROM %1 f JOIN %2 p ON "
                            "p.IDUnicOferta=f.IDUnicOferta AND p.CodUnicElement=f.CodUnicElement "
                            "WHERE f.Post%3='NO' AND p.NrRama=0 GROUP BY f.IDUnicOferta, "
                            "f.CodUnicElement LIMIT %4")
                        .arg(YearlyName(names.Ferestre, year), YearlyName(names.Profile, year))
                        .arg(data.NrPost())
                        .arg(count));
    while (rows.Next())
        codes.append(rows.Row().AsString(0));
    return codes;
}

} // namespace

int main(int argc, char** argv) {
    QApplication application(argc, argv);
    ApplyLook(application, TTargets::ShopFloor);
    TFormOVTarkon window;
    window.show();
    Wait(500);
    for (int i = 0; i < DeskWindowCount; ++i)
        window.Desk().OpenWindow(TDeskWindow(i));
    window.Desk().Cascade(); // none is a tab out of sight, which wouldn't have to follow
    Wait(3000);
    window.SubmitCode(application.arguments().value(1));
    Wait(500);
    TPaintWatch watch;
    window.findChild<TMessagePanel*>()->installEventFilter(&watch);

    // Half of the reads are carried out without the screen, to compare.
    std::vector<double> waits, reads;
    for (const QString& code :
         UnreadCodes(window.Data(), application.arguments().value(2, "100").toInt())) {
        if (reads.size() < waits.size()) {
            const auto begin = TClock::now();
            ProceseazaCodCitit(window.Data(), code);
            reads.push_back(MillisecondsSince(begin));
            continue;
        }
        TClock::time_point typed;
        std::thread scanner([&] { typed = Type(window.windowHandle(), code); });
        Wait(QRandomGenerator::global()->bounded(150, 1500));
        scanner.join();
        waits.push_back(std::chrono::duration<double, std::milli>(watch.Painted - typed).count());
    }
    if (reads.empty())
        qFatal("Nothing is left to be read here");
    for (size_t i = 0; i < waits.size(); ++i) {
        if (waits[i] > 25)
            qInfo("Read %zu took %.1f ms", i + 1, waits[i]);
    }
    for (std::vector<double>* times : {&waits, &reads})
        std::sort(times->begin(), times->end());
    const auto part = [](const std::vector<double>& times, size_t hundredths) {
        return times[(times.size() - 1) * hundredths / 100];
    };
    qInfo(
        "%zu reads, ms from the last key to the answer: median %.1f, 95 %% below %.1f, worst %.1f",
        waits.size(), part(waits, 50), part(waits, 95), part(waits, 100));
    qInfo("The median is %.1f times that of a read without a screen",
          part(waits, 50) / part(reads, 50));
}
