#pragma once

#include <QIODevice>
#include <QString>

#include <functional>
#include <memory>

/// What a reader of a serial device needs of Bluetooth. Waits end early once `giveUp` says so.
class IBluetooth {
public:
    using TGiveUp = std::function<bool()>;
    virtual ~IBluetooth() = default;

    virtual bool IsOn() const = 0; ///< from any thread
    /// The address of the paired device of exactly this name; empty when there is none.
    virtual QString FindPaired(const QString& name, const TGiveUp& giveUp) = 0;
    /// Its serial port, which closes itself at an error; null when it can't be reached.
    virtual std::unique_ptr<QIODevice> Connect(const QString& address, const TGiveUp& giveUp) = 0;
};

std::unique_ptr<IBluetooth> SystemBluetooth();
