#pragma once

#include "apps/admin/pages/service_restart.h"
#include "tracking/client-core/connection/settings.h"

#include <QWidget>

class QFormLayout;
class QGroupBox;
class QLabel;
class QPushButton;
class QSpinBox;
class TSecretEdit;

/// What the servers are told by the settings of this machine.
class TServersPage : public QWidget {
    Q_OBJECT
public:
    /// Workstation numbers end at 20; without a connection nobody knows, and more are accepted.
    TServersPage(const TServerSettings& settings, bool isConnected);

    bool HasUnsavedChanges() const;

    /// Saves them to this machine, with the database's address; raises Exception when it can't.
    std::function<void(const TServerSettings& settings)> OnSave;

private:
    QGroupBox* MakeClientServer();
    QGroupBox* MakeWebServer();
    QGroupBox* MakePockletServer(int highestWorkstation);
    QFormLayout* MakeHandHeldLogin(int highestWorkstation);
    QFormLayout* MakeHandHeldWork();

    // Each adds a field that shows a setting and follows what is typed.
    QSpinBox* AddNumber(QFormLayout& form, const QString& label, const char* name, int& setting,
                        int least, int greatest);
    void AddText(QFormLayout& form, const QString& label, const char* name, QString& setting);
    QLayout* Lines(const QString& label, const char* name, TStringList& setting);
    template <class TChoice>
    void AddChoice(QFormLayout& form, const QString& title, TChoice& setting,
                   std::initializer_list<const char*> choices);

    void ShowHandHeldPassword();
    void Save();
    void RestartWebServer();
    void OpenWebServer();
    void Tell(const QString& romanian);

    TServerSettings FSettings, FSavedSettings;
    TServiceRestart FRestart, FSavedRestart;
    TSecretEdit* edtParolaDataSnap;
    QPushButton* btnRestartWebServer;
    QLabel* lblStare;
};
