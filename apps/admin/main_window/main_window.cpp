/*
 * Holds the main window together: it connects to the database, builds the pages on that
 * connection, logs the administrator in and saves settings and layouts on closing. The constructor
 * connects, makes the pages and only then translates them; Start() comes afterwards and opens the
 * tables if there is a connection. When connecting fails the pages are made all the same, so that
 * the address can be corrected. Steps that may fail run in Attempt, which tells the error and
 * returns false.
 */
#include "apps/admin/main_window/main_window.h"

#include "apps/admin/pages/export_errors_page.h"
#include "apps/admin/pages/log_page.h"
#include "apps/admin/pages/servers_page.h"
#include "apps/admin/pages/settings_page.h"
#include "apps/admin/tables/hand_helds_table.h"
#include "apps/admin/tables/summary_fields_table.h"
#include "desktop/controls/base/errors.h"
#include "desktop/controls/base/form_controls.h"
#include "desktop/controls/export/export.h"
#include "desktop/controls/layouts/layouts.h"
#include "desktop/controls/program/login_dialog.h"
#include "desktop/controls/program/sql_chord.h"
#include "desktop/controls/sql/sql_window.h"
#include "desktop/controls/tracking/first_password.h"
#include "foundation/network/port_knocking.h"
#include "foundation/translation/languages.h"
#include "foundation/translation/messages.h"
#include "foundation/translation/process_translator.h"
#include "platform/settings/settings.h"

#include <QCloseEvent>
#include <QTabWidget>
#include <QVBoxLayout>

namespace {

/// Shared with the monitor.
QString SettingsFile() {
    return FolderSetari + "Korbel.INI";
}

/// What tells it from others: "orvanta (PostgreSQL, server:5432)".
QString NameOfDatabase(const TServerAddress& address) {
    // Without a port above 0 that part is left out: "orvanta (PostgreSQL, server)".
    const int port = ParseazaListaPorturi(address.PortList).Port;
    return address.Database + " (" + address.ServerType + ", " + address.HostN +
           (port > 0 ? ':' + QString::number(port) : "") + ')';
}

std::unique_ptr<TOVTrsEngineV2> TranslatorOfLastRun() {
    // Set first, because SettingsFile() below builds its path from FolderSetari.
    FolderSetari = FolderSetariExport = UserSettingsFolder() + "Tallox/";
    NumeFisierSetari = "Korbel";
    return CreeazaMotorTraducere(TranslationFolder(),
                                 TIniFile(SettingsFile()).ReadString("Main", "Lang"));
}

} // namespace

// Members are made in the order of their declaration: the translator has to come first, as the
// connection is given its texts.
TFormKorbel::TFormKorbel()
    : FTrsEngine(TranslatorOfLastRun()), FConnection(TSettingsScope::User, FTrsEngine->TS()),
      FLanguages(IncarcaListaLimbi(TranslationFolder())) {
    setObjectName("FormKorbel");
    setWindowTitle("Korbel");
    ResizeWithinScreen(*this, 1280, 760);
    if (!FConnection.SettingsError().isEmpty())
        ShowError(nullptr, FConnection.SettingsError());
    Attempt(nullptr, [this] { Connect(); });
    MakePages();
    SchimbaLimba(FTrsEngine->LangUnicodeName());
}

TFormKorbel::~TFormKorbel() {
    // These stand on the connection.
    delete FFormSQL;
    // Qt would delete the pages only in the destructor of QWidget, when FConnection is already
    // gone.
    delete PageControlBaza;
}

void TFormKorbel::Connect() {
    FConnection.Connect();
    if (FConnection.TableExists_Tarkon(FConnection.TblNames().Posturi))
        return;
    // Left open, it would make Connected() true, and Start() would log in to a database that lacks
    // the tables.
    FConnection.Disconnect();
    throw EDoNotSendException(
        FormatText(FTrsEngine->TS().rsBazaDeDateOVTarkonInvalidaX, {FConnection.Address.Database}));
}

void TFormKorbel::MakePages() {
    using enum TSummaryFieldsTable::TSummary;
    PageControlBaza = new QTabWidget;
    PageControlBaza->setObjectName("PageControlBaza");
    // Sets the margins on the page's own layout, so a page must have one when its constructor
    // ends.
    const auto add = [this]<class TPage>(TPage* page, const QString& title) {
        const int margin = 12;
        page->layout()->setContentsMargins(margin, margin, margin, margin);
        AdaugaPagina(*PageControlBaza, page, title);
        return page;
    };
    TabSetari = add(new TSettingsPage(FConnection, FTrsEngine->TS(), FLanguages), "Setări");
    TabSetariWebServer = add(new TServersPage(FConnection.Server, FConnection.Connected()),
                             "Setări servicii pe server");
    TabSetariPocklet = add(new THandHeldsTable(FConnection), "Setări Pocklet");
    TabCampuriCentrComenzi =
        add(new TSummaryFieldsTable(FConnection, Orders), "Câmpuri Centralizator Comenzi");
    TabCampuriCentrCicluri = add(new TSummaryFieldsTable(FConnection, Cycles),
                                 "Câmpuri Centralizator Cicluri producție");
    TabLog = add(new TLogPage(FConnection), "Log");
    TabExportWndDB = add(new TExportErrorsPage(FConnection), "Comenzi cu eroare la export");
    TabExportWndDB->setEnabled(FConnection.Connected());
    auto* layout = new QVBoxLayout(this);
    layout->setContentsMargins(4, 4, 4, 4);
    layout->addWidget(PageControlBaza);

    connect(TabSetari, &TSettingsPage::LanguageChosen, this, &TFormKorbel::SchimbaLimba);
    // The settings go into the connection first and are then saved for the user and for the
    // machine. Closing the window saves for the user only.
    TabSetariWebServer->OnSave = [this](const TServerSettings& settings) {
        FConnection.Server = settings;
        SalveazaSetariInRegistru(TSettingsScope::User);
        SalveazaSetariInRegistru(TSettingsScope::Machine);
    };
}

// The log and the export errors are not among these: SaveLayouts names both itself, and MayClose
// posts the latter.
std::vector<TTableEditor*> TFormKorbel::Tables() const {
    return {&TabSetari->Users(), &TabSetari->Workstations(), TabSetariPocklet,
            TabCampuriCentrComenzi, TabCampuriCentrCicluri};
}

// Start

bool TFormKorbel::Start() {
    if (FConnection.Connected() && !LoginAdministrator())
        return false;
    Attempt(this, [this] { RefacePozitieForma(*this, objectName(), SettingsFile()); });
    if (FConnection.Connected()) {
        Attempt(this, [this] { OpenTables(); });
        new TSQLChord(*this, [this] { ShowSQLWindow(); });
    }
    return true;
}

bool TFormKorbel::LoginAdministrator() {
    bool hasPassword = true;
    // The empty password is tried only to learn whether one has been set, which the dialog needs
    // to know.
    if (!Attempt(this, [&] {
            hasPassword = FConnection.LoginAdministrator("") != TLoginAdministrator::FaraParola;
        }))
        return false;
    TFormLogin dialog(FLanguages, FTrsEngine->LangUnicodeName());
    dialog.SetOnlyUser("Admin", hasPassword);
    dialog.cbxLimbaMainFormChange = [this](const QString& language) { SchimbaLimba(language); };
    TLoginAdministrator result = TLoginAdministrator::Refuzat;
    if (dialog.exec() == QDialog::Accepted &&
        !Attempt(this, [&] { result = FConnection.LoginAdministrator(dialog.Password()); }))
        return false; // the password may have been right
    // No password exists yet, so one is chosen now. An empty badge, as after an error, ends the
    // start.
    if (result == TLoginAdministrator::FaraParola) {
        QString badge;
        Attempt(this, [&] { badge = AlegeParolaAdmin(nullptr, FConnection); });
        return !badge.isEmpty();
    }
    if (result != TLoginAdministrator::Admis)
        ShowError(this, FTrsEngine->TS().rsUtilizatorSauParolaGresita);
    return result == TLoginAdministrator::Admis;
}

void TFormKorbel::OpenTables() {
    TabSetari->Users().Open();
    TabSetari->Workstations().Open();
    TabSetariPocklet->Open();
    TabCampuriCentrComenzi->Open();
    TabCampuriCentrCicluri->Open();
    TabLog->ShowYears();
}

// Runs at the end of the constructor, from the login dialog and from the settings page; TabSetari
// must exist by then. The page shows the name the engine has after the change, and the ASCII name
// is stored for TranslatorOfLastRun to read at the next start.
void TFormKorbel::SchimbaLimba(const QString& displayName) {
    Attempt(this, [&] {
        FTrsEngine->SetLangUnicodeName(displayName);
        TraduceControale(*this);
        TabSetari->ShowLanguage(FTrsEngine->LangUnicodeName());
        TIniFile(SettingsFile()).WriteString("Main", "Lang", FTrsEngine->LangASCIIName());
    });
}

void TFormKorbel::ShowSQLWindow() {
    // One window is kept and brought to the front again on later calls.
    if (!FFormSQL)
        FFormSQL = new TFormSQL(FConnection.ucDL(), this);
    FFormSQL->show();
    FFormSQL->activateWindow();
}

// The end

/// Only what was changed here is written.
void TFormKorbel::SalveazaSetariInRegistru(TSettingsScope scope) {
    // Must come before saving, as MayServersMoveFrom compares the servers' address with this one.
    FConnection.Address = TabSetari->Address();
    FConnection.SaveSettings(
        scope, [this](const TServerAddress& ofServers) { return MayServersMoveFrom(ofServers); });
}

/// Korbel may look at a copy, or at last year's database.
bool TFormKorbel::MayServersMoveFrom(const TServerAddress& current) {
    const QString from = NameOfDatabase(current), to = NameOfDatabase(FConnection.Address);
    // Nothing is asked while the servers have no database or when both names match. A new user or
    // password alone does not count, since NameOfDatabase leaves them out; "orvanta" against
    // "orvanta_2025" does.
    return current.Database.isEmpty() || from == to ||
           Confirm(this, FormatText(Tradus("Serverele folosesc baza de date %s. Le treceți pe %s? "
                                           "Celelalte setări se salvează oricum."),
                                    {from, to}));
}

/// Nothing that was typed is lost unless the user gives it up.
bool TFormKorbel::MayClose() {
    bool isPosted = Attempt(this, [this] { TabExportWndDB->Post(); });
    // There is no short cut in &=, so after one row that can't be posted the other tables are
    // still tried, and one question covers all failures.
    for (TTableEditor* table : Tables())
        isPosted &= Attempt(this, [table] { table->Post(); });
    if (!isPosted && !Confirm(this, Tradus("Închideți fără a salva rândul?")))
        return false;
    // Closing does not take over what stands on the servers page, as only OnSave copies it into
    // FConnection.
    return !TabSetariWebServer->HasUnsavedChanges() ||
           Confirm(this, Tradus("Închideți fără a salva setările serverelor?"));
}

/// Errors of saving are told, and keep neither the rest from being saved nor the window open.
void TFormKorbel::closeEvent(QCloseEvent* event) {
    if (!MayClose())
        return event->ignore();
    Attempt(this, [this] { SalveazaSetariInRegistru(TSettingsScope::User); });
    Attempt(this, [this] { SaveLayouts(); });
}

void TFormKorbel::SaveLayouts() {
    // The same name and file from which Start() restores the position.
    SalveazaPozitieForma(*this, objectName(), SettingsFile());
    for (TTableEditor* table : Tables())
        table->SaveLayout();
    TabLog->SaveLayout();
    TabExportWndDB->SaveLayout();
}
