#include "platform/distance-meter/bluetooth.h"

#include "platform/distance-meter/internal/waiting.h"

#include <QBluetoothDeviceDiscoveryAgent>
#include <QBluetoothLocalDevice>
#include <QBluetoothSocket>

namespace {

constexpr int BluetoothPatience = 15000; // milliseconds

class TSystemBluetooth : public IBluetooth {
public:
    bool IsOn() const override {
        const QBluetoothLocalDevice radio;
        return radio.isValid() && radio.hostMode() != QBluetoothLocalDevice::HostPoweredOff;
    }

    QString FindPaired(const QString& name, const TGiveUp& giveUp) override {
        const QBluetoothLocalDevice radio;
        QString address;
        QBluetoothDeviceDiscoveryAgent search;
        QObject::connect(&search, &QBluetoothDeviceDiscoveryAgent::deviceDiscovered,
                         [&](const QBluetoothDeviceInfo& device) {
                             if (address.isEmpty() && device.name() == name &&
                                 radio.pairingStatus(device.address()) != radio.Unpaired)
                                 address = device.address().toString();
                         });
        search.start(QBluetoothDeviceDiscoveryAgent::ClassicMethod);
        HandleEventsUntil([&] { return !address.isEmpty() || !search.isActive() || giveUp(); },
                          BluetoothPatience);
        search.stop();
        return address;
    }

    std::unique_ptr<QIODevice> Connect(const QString& address, const TGiveUp& giveUp) override {
        using TState = QBluetoothSocket::SocketState;
        auto socket = std::make_unique<QBluetoothSocket>(QBluetoothServiceInfo::RfcommProtocol);
        QObject::connect(socket.get(), &QBluetoothSocket::errorOccurred, socket.get(),
                         &QBluetoothSocket::abort, Qt::QueuedConnection);
        socket->setPreferredSecurityFlags(QBluetooth::Security::NoSecurity);
        socket->connectToService(QBluetoothAddress(address),
                                 QBluetoothUuid(QBluetoothUuid::ServiceClassUuid::SerialPort));
        const auto isConnected = [&] { return socket->state() == TState::ConnectedState; };
        const auto hasFailed = [&] {
            return socket->error() != QBluetoothSocket::SocketError::NoSocketError;
        };
        HandleEventsUntil([&] { return isConnected() || hasFailed() || giveUp(); },
                          BluetoothPatience);
        return isConnected() ? std::move(socket) : nullptr;
    }
};

} // namespace

std::unique_ptr<IBluetooth> SystemBluetooth() {
    return std::make_unique<TSystemBluetooth>();
}
