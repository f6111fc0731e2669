#pragma once

#include "apps/monitor/settings/monitor_settings.h"
#include "tracking/client-core/reading/data_module.h"
#include "tracking/client-core/view/tracking_view.h"

#include <QWidget>

class QTabWidget;
class TOrdersTab;
class TSettingsTab;
class TSummaryTab;
class TTrackingTab;

/// Vistel: the plant's day at a glance.
class TFormVistel : public QWidget {
    Q_OBJECT
public:
    TFormVistel();
    ~TFormVistel() override;

    /// Logs the user in and shows the orders; false when the user gives up. Without a connection
    /// there are only the settings to be corrected.
    bool Start();

protected:
    /// Saves what was laid out and chosen.
    void closeEvent(QCloseEvent* event) override;

private:
    void MakePages();
    void SchimbaLimba(const QString& displayName);
    bool AutentificareUtilizator();
    void OnMainPage();
    void OnTrackingPage();
    void OpenSQL();
    void SaveLayouts();
    TTrackingTab& Tab(int index) const;

    TSetariMonitor FSettings;
    std::unique_ptr<TDataModuleTarkonClient> dmTarkonC;
    std::unique_ptr<TVistelBaza> FVistelBaza;

    QTabWidget* PageControlBaza;
    QTabWidget* PageControlUrmarire;
    TOrdersTab* TabUrmarire_2;
    TSummaryTab* FCentrComenzi;
    TSummaryTab* FCentrCicluri;
    TSettingsTab* TabSetari;
    bool FOrdersChanged = false; ///< what they show was set anew
};
