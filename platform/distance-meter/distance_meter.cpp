#include "platform/distance-meter/distance_meter.h"

#include "platform/distance-meter/internal/waiting.h"

#include <QScopeGuard>

namespace {

constexpr std::chrono::milliseconds MeterCycle(100);
constexpr int AnswerMilliseconds = 1000;
/// An answer may come in pieces; it is whole after this much silence.
constexpr int SilenceMilliseconds = 50;
constexpr qsizetype LongestAnswer = 4096;

} // namespace

TTelemetruLaser::TTelemetruLaser(const QString& deviceName, std::unique_ptr<IBluetooth> bluetooth)
    : FDeviceName(deviceName), FBluetooth(std::move(bluetooth)) {
    FThread.Start([this] { Execute(); });
}

void TTelemetruLaser::CancelReading() {
    FStartRead = false;
    FReading = false;
}

void TTelemetruLaser::Execute() {
    while (!FThread.IsTerminated()) {
        try {
            if (FStartRead.exchange(false) && !FDeviceName.isEmpty() && BluetoothAvailable())
                Read();
        } catch (const std::exception& error) {
            qWarning("Distance meter: %s", error.what());
        }
        FThread.Sleep(MeterCycle);
    }
    FSocket.reset();
}

void TTelemetruLaser::Read() {
    FReading = true; // looking for the meter takes a while, and can be cancelled too
    const auto ends = qScopeGuard([this] { FReading = false; });
    if (!FHasDevice) {
        FDevice = FBluetooth->FindPaired(FDeviceName, [this] { return IsGivenUp(); });
        FHasDevice = !FDevice.isEmpty();
    }
    while (FHasDevice && !IsGivenUp()) {
        if (const TMasuratoare distances = CitesteMasuratoare(); !distances.isEmpty()) {
            FThread.Synchronize([this, distances] {
                if (const TOnReceive onReceive = OnReceive; onReceive && FReading)
                    onReceive(distances);
            });
            return;
        }
        FThread.Sleep(MeterCycle);
    }
}

TMasuratoare TTelemetruLaser::CitesteMasuratoare() {
    if (!FSocket && !Connect())
        return {};
    const TMeterProtocol protocol = MeterProtocolOf(FDeviceName);
    if (!protocol.Request.isEmpty() && !Send(protocol.Request) &&
        !(Connect() && Send(protocol.Request)))
        return {};
    return protocol.Parse(Receive());
}

bool TTelemetruLaser::Connect() {
    FSocket.reset();
    FSocket = FBluetooth->Connect(FDevice, [this] { return IsGivenUp(); });
    return FSocket != nullptr;
}

bool TTelemetruLaser::Send(const QByteArray& request) {
    return FSocket->isOpen() && FSocket->write(request) == request.size();
}

QByteArray TTelemetruLaser::Receive() {
    const auto hasNews = [this] {
        return FSocket->bytesAvailable() > 0 || !FSocket->isOpen() || IsGivenUp();
    };
    QByteArray answer;
    while (answer.size() < LongestAnswer) {
        HandleEventsUntil(hasNews, answer.isEmpty() ? AnswerMilliseconds : SilenceMilliseconds);
        if (!FSocket->isOpen()) {
            FSocket.reset();
            return {};
        }
        if (FSocket->bytesAvailable() == 0)
            break;
        answer += FSocket->readAll();
    }
    return answer;
}
