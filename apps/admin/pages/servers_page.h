#pragma once

#include "tracking/client-core/connection/settings.h"

#include <QWidget>

class QButtonGroup;
class QCheckBox;
class QGroupBox;
class QPlainTextEdit;
class QPushButton;
class QSpinBox;

/// What the servers are told by the settings of this machine.
class TServersPage : public QWidget {
    Q_OBJECT
public:
    TServersPage();

    /// Workstation numbers end at 20; without a connection nobody knows, and more are accepted.
    void SetSettings(const TServerSettings& settings, bool isConnected);
    TServerSettings Settings() const; ///< as they were typed

    /// Saves them to this machine; raises Exception when it can't.
    std::function<void()> OnSave;

private:
    QGroupBox* MakeClientServer();
    QGroupBox* MakeWebServer();
    QGroupBox* MakePockletServer();
    void RestartWebServer();

    TServerSettings FSettings;
    QSpinBox* sedtClientSrv_Port;
    QSpinBox* sedtClientSrv_SessionTimeout;
    QPlainTextEdit* memoClientSrv_WhiteIPList;
    QSpinBox* sedtPortWebServer;
    QPlainTextEdit* MemoPosturiFinal;
    QPlainTextEdit* MemoPosturiFinalAcc;
    QPushButton* btnRestartWebServer;
    QSpinBox* sedtPortPockletSrv;
    QSpinBox* sedtPockletSrv_SessionTimeout;
    QSpinBox* sedtNumarPostPockletSrv;
    QSpinBox* sedtNumarPostRefuzLivrarePockletSrv;
    QCheckBox* cbxLaFerUsaDoarCodBareTocPockletSrv;
    QPlainTextEdit* memoSeriiExceptateCodbareTocPocklet;
    QButtonGroup* FAfisProdLiv;
    QButtonGroup* FCodUnicitate;
    QPlainTextEdit* memoPrefixeLocatii;
    QPlainTextEdit* memoSufixeLocatii;
};
