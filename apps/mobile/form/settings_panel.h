#pragma once

#include "apps/mobile/form/device_session.h"
#include "apps/mobile/form/dialogs.h"
#include "apps/mobile/form/texts.h"

/// The settings of the device, open only while nobody is logged in. Those of the administrator may
/// be behind a password.
class TSettingsPanel : public QObject {
    Q_OBJECT
    Q_PROPERTY(bool open READ IsOpen NOTIFY changed)
    Q_PROPERTY(bool forAdministrator READ ForAdministrator NOTIFY changed)
    Q_PROPERTY(QStringList configurations READ Configurations NOTIFY changed)
    Q_PROPERTY(int configuration READ Configuration WRITE SetConfiguration NOTIFY changed)
    Q_PROPERTY(QString hostName READ HostName NOTIFY changed)
    Q_PROPERTY(bool hasServerPassword READ HasServerPassword NOTIFY changed)
    Q_PROPERTY(bool usesCamera READ UsesCamera WRITE SetUsesCamera NOTIFY changed)
    Q_PROPERTY(int logoutMinutes READ LogoutMinutes NOTIFY changed)
    Q_PROPERTY(bool logoutOnLeaving READ LogoutOnLeaving WRITE SetLogoutOnLeaving NOTIFY changed)

public:
    TSettingsPanel(TPockletSettings& settings, TDeviceSession& session, TTexts& texts,
                   TDialogs& dialogs);

    bool IsOpen() const { return FIsOpen; }
    Q_INVOKABLE void ComutaPanouSetari(); ///< opens it, or saves and closes it

    // The administrator's part
    bool ForAdministrator() const { return FForAdministrator; }
    /// Shows it, after the password when there is one; then it changes the password.
    Q_INVOKABLE void AdministratorOrPassword();

    Q_INVOKABLE void SetLanguage(const QString& nativeName);
    QStringList Configurations() const { return FSession.ListaDenConfig(); }
    int Configuration() const; ///< -1 for none
    void SetConfiguration(int index);

    QString HostName() const { return FSettings.HostName; }
    void SetHostName(const QString& host) { Set(FSettings.HostName, host); }
    Q_INVOKABLE void AskForHostName();
    bool HasServerPassword() const { return !FSettings.ParolaDataSnap.isEmpty(); }
    Q_INVOKABLE void AskForServerPassword();
    void SetServerPassword(const QString& text) { Set(FSettings.ParolaDataSnap, text); }
    bool UsesCamera() const { return FSettings.ScannerType == TScannerType::CameraDecoder; }
    void SetUsesCamera(bool usesCamera);
    int LogoutMinutes() const { return FSettings.LogoutAuto; }
    Q_INVOKABLE void AskForLogoutMinutes();
    bool LogoutOnLeaving() const { return FSettings.LogoutAutoBackground; }
    void SetLogoutOnLeaving(bool logout) { Set(FSettings.LogoutAutoBackground, logout); }

signals:
    void changed();

private:
    template <class T>
    void Set(T& setting, const T& value) {
        if (std::exchange(setting, value) != value)
            emit changed();
    }
    void ChangePassword();

    TPockletSettings& FSettings;
    TDeviceSession& FSession;
    TTexts& FTexts;
    TDialogs& FDialogs;
    bool FIsOpen = false;
    bool FForAdministrator = false;
};
