#pragma once

#include <QString>

#include <optional>

// How a hand-held proves to the server that it belongs to the plant, before anybody shows a badge.

constexpr int PortDataSnap = 57001;

/// A device's user name: a fixed prefix and the device's identifier.
QString UtilizatorDS(const QString& deviceId);
/// The device's identifier; nothing when the name doesn't begin with the prefix.
std::optional<QString> SufixUtilizatorDS(const QString& userName);

/// The password that all hand-helds and the server share: a setting of the server's machine, beside
/// the database's password. Empty when none was chosen; then no device is let in.
QString ParolaDataSnap();
void SetParolaDataSnap(const QString& password); ///< for the administrator
