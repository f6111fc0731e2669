#pragma once

#include "platform/settings/ini_file.h"

/// What kind of scanner the device has.
enum class TScannerType { No, ZXing, ZebraDataWedge, CameraDecoder };

/// The settings of the app on this device, in Documents/Pocklet/Settings.ini. Only its user reads
/// that file, since it holds the password that the server asks devices for.
class TPockletSettings {
public:
    /// Reads them. Makes the folder, and the device's identifier when it has none.
    TPockletSettings();

    const QString& RootPath() const { return FRootPath; } ///< ends with "/"
    const QString& DeviceID() const { return FDeviceID; }

    QString HostName;
    QString ParolaDataSnap;
    TScannerType ScannerType = TScannerType::CameraDecoder;
    int LogoutAuto = 0;               ///< minutes without an operation until log-out; 0 for never
    bool LogoutAutoBackground = true; ///< log out when the app is left
    void Save();                      ///< the values above

    /// The configuration of the hand-held; empty for none.
    QString CodConfig() const;
    void SetCodConfig(const QString& code);

    // The password of the settings, of which only a digest is stored
    bool HasPassword() const;
    bool IsPassword(const QString& password) const;
    void SetPassword(const QString& password); ///< an empty one takes the protection away

private:
    QString FRootPath;
    TIniFile FFile;
    QString FDeviceID;
};
