// Many hand-helds at once against a running server:
//
//     hand_held_load [DEVICES] [SECONDS]     100 and 120, unless told otherwise
//
// Each scans once a second, an element and its place in turn. Prints how long answers took, beside
// that of a call that does nothing, and whether every scan was carried out exactly once. The
// settings (PLANT_SETTINGS) tell the database and the devices' password.

#include "apps/mobile-server/protocol/device_login.h"
#include "apps/mobile-server/protocol/methods.h"
#include "foundation/schema/period_names.h"
#include "foundation/translation/messages.h"
#include "platform/data/row_reader.h"
#include "platform/remote/client/remote_client.h"
#include "samples/tables/codes.h"
#include "tracking/client-core/connection/connection.h"

#include <QCoreApplication>
#include <QDeadlineTimer>
#include <QElapsedTimer>
#include <QRandomGenerator>
#include <QTimer>

#include <cstdio>

namespace {

// Collects the durations of one kind of call from all devices, and sorts them when printing.
struct TTimes {
    std::vector<double> Milliseconds;
    void Print(const char* name) {
        std::sort(Milliseconds.begin(), Milliseconds.end());
        const auto at = [&](double part) {
            // The position is rounded down: of 100 answers, 0.99 picks index 98 and 1 picks the
            // last, index 99.
            return Milliseconds[size_t(part * double(Milliseconds.size() - 1))];
        };
        printf(
            "%-8s %6zu answers, half within %.1f ms, 99 of 100 within %.1f ms, all within %.1f\n",
            name, Milliseconds.size(), at(0.5), at(0.99), at(1));
    }
};

// One simulated hand-held with its own connection and timer. The tallies are references to
// variables of Run that all devices share, so those must outlive the devices.
class TDevice {
public:
    TDevice(int number, const QString& badge, const QStringList& codes, TTimes& scans,
            TTimes& nothing, int& refused)
        : FCodes(codes), FScans(scans), FNothing(nothing), FRefused(refused) {
        FClient.Open({"127.0.0.1", PortDataSnap, UtilizatorDS(QString("Load%1").arg(number)),
                      ParolaDataSnap()});
        FClient.Call(mobile::LoginOVTarkon, {badge},
                     [this](const TRemoteReply<bool>& reply) { FIsReady = reply.Get(); });
        // Coarse timers drift together, until all devices scan within the same millisecond.
        FTimer.setTimerType(Qt::PreciseTimer);
        FTimer.callOnTimeout([this] { Scan(); });
    }

    // Serves twice: before the start it means that the login is answered, and after Stop that no
    // scan is still waiting for its answer.
    bool IsReady() const { return FIsReady && FClient.WaitingCalls() == 0; }
    void Start() {
        // A random first delay of less than a second spreads the devices out; from then on each
        // scans every 1000 ms.
        QTimer::singleShot(QRandomGenerator::global()->bounded(1000), Qt::PreciseTimer, &FTimer,
                           [this] {
                               Scan();
                               FTimer.start(1000);
                           });
    }
    void Stop() { FTimer.stop(); }
    int Sent() const { return FSent; }

private:
    void Scan() {
        // Scans 0 and 1 send the first element and place 0, scans 2 and 3 the second element and
        // place 1. Elements start over after the device's last code, places after 1000.
        const QString code = FSent % 2 == 0 ? FCodes[FSent / 2 % FCodes.size()]
                                            : QString("%1-%2").arg(FRun).arg(FSent / 2 % 1000);
        ++FSent;
        Measure(mobile::InregProdFinit_PrelucreazaCodBare, {code}, FScans);
        Measure(mobile::KeppAlive, {}, FNothing);
    }

    // The types come from the method alone; type_identity_t keeps the inputs out of deduction, so
    // that callers can pass them in braces.
    template <class TAnswer, class... TInputs>
    void Measure(const TRemoteMethod<TAnswer(TInputs...)>& method,
                 const std::type_identity_t<std::tuple<TInputs...>>& inputs, TTimes& times) {
        QElapsedTimer timer;
        timer.start();
        // The second call waits for the first; its own time begins with the first one's answer.
        FClient.Call(method, inputs, [=, this, &times](const TRemoteReply<TAnswer>& reply) {
            // The timer is captured by value, so every call carries its own start.
            const double now = double(timer.nsecsElapsed()) / 1e6;
            if constexpr (std::is_void_v<TAnswer>) {
                reply.Get();
                // If the scan is answered after 40 ms and this call after 42, it counts as 2 ms.
                times.Milliseconds.push_back(now - FBefore);
            } else {
                // Only red answers count as refused; a scan that waits for the next one is fine.
                FRefused += reply.Get().OutMsgColor == mcRosu;
                times.Milliseconds.push_back(now);
                FBefore = now;
            }
        });
    }

    const int FRun = QRandomGenerator::global()->bounded(1000000); ///< makes its places new ones
    const QStringList FCodes;
    TTimes &FScans, &FNothing;
    int& FRefused;
    TRemoteClient FClient;
    QTimer FTimer;
    bool FIsReady = false;
    int FSent = 0;
    double FBefore = 0;
};

// The condition is tested again only after some event has woken the loop, so the caller must see
// to it that events keep coming.
void Wait(const std::function<bool()>& isDone) {
    while (!isDone())
        QCoreApplication::processEvents(QEventLoop::WaitForMoreEvents);
}

// Logs all devices in, lets them scan for the given time, and compares the scans sent with the
// entries that the server added to its log. Returns 0 when the numbers agree and 1 otherwise.
int Run(int count, int seconds) {
    const TOVTrsStringsV2 texts;
    TOVConnection connection(TSettingsScope::Machine, texts);
    connection.Connect();
    TDbConnection& db = connection.ucDL();
    const int year = db.ServerTime().date().year();
    // Counts the entries of every device in this year's table, so nothing else may scan on this
    // database during a run.
    const auto logged = [&] {
        return db
            .QueryValue("SELECT COUNT(*) FROM " + YearlyName(connection.TblNames().Log, year) +
                        " WHERE Actiune='InregProdFinit_PrelucreazaCodBare'")
            .toInt();
    };
    QStringList codes;
    // One bar code stands for each element of an offer: the smallest among its profiles.
    TRowReader rows(db, QString("SELECT MIN(CodBare) FROM %1 WHERE NrRama=0 GROUP BY IDUnicOferta,"
                                "CodUnicElement")
                            .arg(YearlyName(connection.TblNames().Profile, year)));
    while (rows.Next())
        codes.append(rows.Row().AsString(0));
    // Ensures that every device gets at least one code. Scan divides by the number of its codes,
    // and the share below by the number of devices.
    if (count < 1 || codes.size() < count)
        throw Exception(QString("%1 devices, but %2 windows").arg(count).arg(codes.size()));
    const QString badge = FindSampleCodes(db, db.Settings().Database).Badge;
    // With 250 codes and 100 devices the share is 2, and the last 50 codes stay unused. No two
    // devices get the same code.
    const int before = logged(), share = int(codes.size()) / count;

    TTimes scans, nothing;
    int refused = 0, sent = 0;
    std::vector<std::unique_ptr<TDevice>> devices;
    for (int i = 0; i < count; ++i)
        devices.push_back(std::make_unique<TDevice>(i, badge, codes.mid(i * share, share), scans,
                                                    nothing, refused));
    QTimer ticks; // so that waiting ends in time
    ticks.start(10);
    const auto areReady = [&] {
        return std::all_of(devices.begin(), devices.end(),
                           [](const auto& device) { return device->IsReady(); });
    };
    Wait(areReady);
    printf("%d devices are logged in\n", count);
    for (const auto& device : devices)
        device->Start();
    const QDeadlineTimer end(std::chrono::seconds{seconds});
    Wait([&] { return end.hasExpired(); });
    for (const auto& device : devices)
        device->Stop();
    // Scans still under way must be answered before counting, or they would be missing from the
    // log and look lost.
    Wait(areReady);
    for (const auto& device : devices)
        sent += device->Sent();
    scans.Print("Scans");
    nothing.Print("Nothing");
    const int carriedOut = logged() - before;
    printf("%d scans sent, %d carried out, %d refused\n", sent, carriedOut, refused);
    // Too many entries fail as well as too few, since a scan carried out twice is also an error.
    return sent == carriedOut ? 0 : 1;
}

} // namespace

int main(int argc, char** argv) {
    const QCoreApplication application(argc, argv);
    const QStringList arguments = QCoreApplication::arguments();
    try {
        // An argument that is no number becomes 0. For the devices that raises the exception in
        // Run, which ends the program with 2.
        return Run(arguments.value(1, "100").toInt(), arguments.value(2, "120").toInt());
    } catch (const Exception& error) {
        fprintf(stderr, "%s\n", error.what());
        return 2;
    }
}
