#pragma once

#include "platform/distance-meter/bluetooth.h"
#include "platform/distance-meter/meter_protocol.h"
#include "platform/threads/worker_thread.h"

#include <atomic>

/// Reads a hand-held laser distance meter on a thread of its own, which runs for as long as the
/// object lives. It reports no errors: a reading is tried until it succeeds or is cancelled.
class TTelemetruLaser {
public:
    explicit TTelemetruLaser(const QString& deviceName,
                             std::unique_ptr<IBluetooth> bluetooth = SystemBluetooth());

    const QString& DeviceName() const { return FDeviceName; }
    bool BluetoothAvailable() const { return FBluetooth->IsOn(); }
    bool BluetoothDeviceAvailable() const { return FHasDevice && BluetoothAvailable(); }

    /// Asks for one measurement. Nothing comes of it while the meter can't be found.
    void StartReading() { FStartRead = true; }
    void CancelReading();
    bool Reading() const { return FReading; }

    /// Set and called on the thread that made the reader, in its event loop.
    using TOnReceive = std::function<void(const TMasuratoare& distances)>;
    TOnReceive OnReceive;

private:
    void Execute();
    void Read();
    TMasuratoare CitesteMasuratoare();
    bool Connect();
    bool Send(const QByteArray& request);
    QByteArray Receive();
    bool IsGivenUp() const { return !FReading || FThread.IsTerminated(); }

    const QString FDeviceName;
    const std::unique_ptr<IBluetooth> FBluetooth;
    std::atomic<bool> FStartRead = false;
    std::atomic<bool> FReading = false;
    std::atomic<bool> FHasDevice = false;

    // The reading thread's own.
    QString FDevice; ///< its address
    std::unique_ptr<QIODevice> FSocket;

    TWorkerThread FThread;
};
