#include "apps/admin/main_window/main_window.h"

#include "apps/admin/pages/export_errors_page.h"
#include "apps/admin/pages/fields_page.h"
#include "apps/admin/pages/log_page.h"
#include "apps/admin/pages/servers_page.h"
#include "apps/admin/pages/settings_page.h"
#include "desktop/controls/base/errors.h"
#include "desktop/controls/base/form_controls.h"
#include "desktop/controls/layouts/layouts.h"
#include "desktop/controls/program/login_dialog.h"
#include "desktop/controls/program/sql_chord.h"
#include "desktop/controls/sql/sql_window.h"
#include "desktop/controls/tracking/first_password.h"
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

QString StoredLanguage() {
    FolderSetari = UserSettingsFolder() + "Tallox/";
    NumeFisierSetari = "Korbel";
    return TIniFile(SettingsFile()).ReadString("Main", "Lang");
}

constexpr char AdminName[] = "Admin";

} // namespace

TFormKorbel::TFormKorbel()
    : FTrsEngine({}, StoredLanguage()), FConnection(TSettingsScope::User, FTrsEngine.TS()),
      FLanguages(IncarcaListaLimbi(TranslationFolder())) {
    setObjectName("FormKorbel");
    setWindowTitle("Korbel");
    resize(1280, 760);
    SetProcessTranslator(&FTrsEngine);
    if (!FConnection.SettingsError().isEmpty())
        ShowError(nullptr, FConnection.SettingsError());
    Attempt(nullptr, [this] { FConnection.Connect(); });
    MakePages();
    new TSQLChord(*this, [this] {
        if (!FConnection.Connected())
            return;
        auto* window = new TFormSQL(FConnection.ucDL(), this);
        window->setAttribute(Qt::WA_DeleteOnClose);
        window->show();
    });
    SchimbaLimba(FTrsEngine.LangUnicodeName());
}

TFormKorbel::~TFormKorbel() {
    delete PageControlBaza; // the pages stand on the connection
}

void TFormKorbel::MakePages() {
    const auto applyTo = [this](const QString TOVTarkonTableNames::*fields,
                                const QString TOVTarkonTableNames::*summary) {
        return [=, this] {
            const TOVTarkonTableNames& names = FConnection.TblNames();
            FConnection.ActualizeazaCampuriCentralizator(names.*fields, names.*summary);
        };
    };
    PageControlBaza = new QTabWidget;
    PageControlBaza->setObjectName("PageControlBaza");
    TabSetari = new TSettingsPage(FConnection, FTrsEngine.TS(), FLanguages);
    TabSetariWebServer = new TServersPage;
    TabSetariPocklet = new TFieldsPage(FConnection, "Configurații", "dbgConfigPocklet");
    TabCampuriCentrComenzi = new TFieldsPage(
        FConnection, "Câmpuri", "dbgCampuriCentrComenzi",
        applyTo(&TOVTarkonTableNames::CampuriCentrComenzi, &TOVTarkonTableNames::CentrComenzi));
    TabCampuriCentrCicluri = new TFieldsPage(FConnection, "Câmpuri", "dbgCampuriCentrCicluri",
                                             applyTo(&TOVTarkonTableNames::CampuriCentrCicluriProd,
                                                     &TOVTarkonTableNames::CentrCicluriProd));
    for (TFieldsPage* page : {TabCampuriCentrComenzi, TabCampuriCentrCicluri})
        page->Table().SetUpColumn = SetUpSummaryField;
    TabLog = new TLogPage(FConnection);
    TabExportWndDB = new TExportErrorsPage(FConnection);

    AdaugaPagina(*PageControlBaza, TabSetari, "Setări");
    AdaugaPagina(*PageControlBaza, TabSetariWebServer, "Setări servicii pe server");
    AdaugaPagina(*PageControlBaza, TabSetariPocklet, "Setări Pocklet");
    AdaugaPagina(*PageControlBaza, TabCampuriCentrComenzi, "Câmpuri Centralizator Comenzi");
    AdaugaPagina(*PageControlBaza, TabCampuriCentrCicluri,
                 "Câmpuri Centralizator Cicluri producție");
    AdaugaPagina(*PageControlBaza, TabLog, "Log");
    AdaugaPagina(*PageControlBaza, TabExportWndDB, "Comenzi cu eroare la export");
    auto* layout = new QVBoxLayout(this);
    layout->setContentsMargins(4, 4, 4, 4);
    layout->addWidget(PageControlBaza);

    connect(TabSetari, &TSettingsPage::LanguageChosen, this, &TFormKorbel::SchimbaLimba);
    TabSetariWebServer->SetSettings(FConnection.Server, FConnection.Connected());
    TabSetariWebServer->OnSave = [this] {
        SalveazaSetari(TSettingsScope::User);
        SalveazaSetari(TSettingsScope::Machine);
    };
}

std::vector<TTableEditor*> TFormKorbel::Tables() const {
    return {&TabSetari->Users(), &TabSetari->Workstations(), &TabSetariPocklet->Table(),
            &TabCampuriCentrComenzi->Table(), &TabCampuriCentrCicluri->Table()};
}

// Start

bool TFormKorbel::Start() {
    if (FConnection.Connected() && !LoginAdministrator())
        return false;
    RefacePozitieForma(*this, objectName(), SettingsFile());
    if (FConnection.Connected())
        Attempt(this, [this] { OpenTables(); });
    return true;
}

bool TFormKorbel::LoginAdministrator() {
    TFormLogin dialog(FLanguages, FTrsEngine.LangUnicodeName());
    dialog.SetOnlyUser(AdminName);
    dialog.cbxLimbaMainFormChange = [this](const QString& language) { SchimbaLimba(language); };
    TLoginAdministrator result = TLoginAdministrator::Refuzat;
    if (dialog.exec() == QDialog::Accepted)
        Attempt(this, [&] { result = FConnection.LoginAdministrator(dialog.Password()); });
    if (result == TLoginAdministrator::FaraParola) {
        QString badge;
        Attempt(this, [&] { badge = AlegeParolaAdmin(this, FConnection); });
        return !badge.isEmpty();
    }
    if (result != TLoginAdministrator::Admis)
        ShowError(this, FTrsEngine.TS().rsUtilizatorSauParolaGresita);
    return result == TLoginAdministrator::Admis;
}

void TFormKorbel::OpenTables() {
    const TOVTarkonTableNames& names = FConnection.TblNames();
    TabSetari->OpenTables();
    TabSetariPocklet->Table().Open(names.ConfigPocklet, "Cod", "Denumire");
    TabCampuriCentrComenzi->Table().Open(names.CampuriCentrComenzi, "Nume", "Ordine");
    TabCampuriCentrCicluri->Table().Open(names.CampuriCentrCicluriProd, "Nume", "Ordine");
    TabLog->ShowYears();
}

void TFormKorbel::SchimbaLimba(const QString& displayName) {
    Attempt(this, [&] {
        FTrsEngine.SetLangUnicodeName(displayName);
        FTrsEngine.TranslateForm(*this);
        TabSetari->ShowLanguage(FTrsEngine.LangUnicodeName());
        for (TTableEditor* table : Tables())
            table->ShowTitles();
        TIniFile(SettingsFile()).WriteString("Main", "Lang", FTrsEngine.LangASCIIName());
    });
}

// The end

/// Only what was changed here is written.
void TFormKorbel::SalveazaSetari(TSettingsScope scope) {
    FConnection.Address = TabSetari->Address();
    FConnection.Server = TabSetariWebServer->Settings();
    FConnection.SaveSettings(scope);
}

/// A row that can't be written keeps the window open. Other errors are told, and keep neither the
/// rest from being saved nor the window from closing.
void TFormKorbel::closeEvent(QCloseEvent* event) {
    const bool isPosted = Attempt(this, [this] {
        for (TTableEditor* table : Tables())
            table->Post();
        TabExportWndDB->Post();
    });
    if (!isPosted && !Confirm(this, Tradus("Închideți fără a salva rândul?")))
        return event->ignore();
    Attempt(this, [this] { SalveazaSetari(TSettingsScope::User); });
    Attempt(this, [this] { SaveLayouts(); });
}

void TFormKorbel::SaveLayouts() {
    SalveazaPozitieForma(*this, objectName(), SettingsFile());
    for (TTableEditor* table : Tables())
        table->SaveLayout();
    TabLog->SaveLayout();
    TabExportWndDB->SaveLayout();
}
