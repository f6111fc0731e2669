#pragma once

#include "foundation/translation/translation_engine.h"
#include "tracking/client-core/connection/connection.h"

#include <QWidget>

class QTabWidget;
class TExportErrorsPage;
class TFormSQL;
class THandHeldsTable;
class TLogPage;
class TServersPage;
class TSettingsPage;
class TSummaryFieldsTable;
class TTableEditor;

/// Korbel: sets up workstations, users and servers.
class TFormKorbel : public QWidget {
    Q_OBJECT
public:
    TFormKorbel();
    ~TFormKorbel() override;

    /// Logs the administrator in and shows the tables; false when that fails. Without a connection
    /// there are only the settings to be corrected.
    bool Start();

protected:
    void closeEvent(QCloseEvent* event) override; ///< saves what was typed and laid out

private:
    void Connect();
    void MakePages();
    std::vector<TTableEditor*> Tables() const;
    bool LoginAdministrator();
    void OpenTables();
    void SchimbaLimba(const QString& displayName);
    void ShowSQLWindow();
    bool MayClose();
    void SalveazaSetariInRegistru(TSettingsScope scope);
    bool MayServersMoveFrom(const TServerAddress& current);
    void SaveLayouts();

    std::unique_ptr<TOVTrsEngineV2> FTrsEngine;
    TOVConnection FConnection;
    TStringList FLanguages;

    QTabWidget* PageControlBaza;
    TSettingsPage* TabSetari;
    TServersPage* TabSetariWebServer;
    THandHeldsTable* TabSetariPocklet;
    TSummaryFieldsTable* TabCampuriCentrComenzi;
    TSummaryFieldsTable* TabCampuriCentrCicluri;
    TLogPage* TabLog;
    TExportErrorsPage* TabExportWndDB;
    TFormSQL* FFormSQL = nullptr; ///< made when it is first asked for
};
