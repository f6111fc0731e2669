#include "apps/monitor/main_window/main_window.h"

#include "apps/monitor/common/layout_files.h"
#include "apps/monitor/lists/window_list_tab.h"
#include "apps/monitor/orders/orders_tab.h"
#include "apps/monitor/settings_tab/settings_tab.h"
#include "apps/monitor/statistics/statistics_tab.h"
#include "apps/monitor/summaries/summary_tab.h"
#include "desktop/controls/base/errors.h"
#include "desktop/controls/base/form_controls.h"
#include "desktop/controls/export/export.h"
#include "desktop/controls/layouts/layouts.h"
#include "desktop/controls/program/login_dialog.h"
#include "desktop/controls/program/sql_chord.h"
#include "desktop/controls/sql/sql_window.h"
#include "foundation/translation/languages.h"
#include "foundation/translation/messages.h"
#include "foundation/translation/process_translator.h"
#include "foundation/translation/translation_engine.h"
#include "platform/settings/settings.h"

#include <QCloseEvent>
#include <QTabWidget>
#include <QVBoxLayout>

namespace {

constexpr char LanguageSection[] = "Main", LanguageKey[] = "Lang";

} // namespace

TFormVistel::TFormVistel() : FSettings(CitesteSetariMonitor()) {
    setObjectName("FormVistel");
    setWindowTitle("Vistel");
    ResizeWithinScreen(*this, 1280, 760);

    FolderSetari = FolderSetariExport = UserSettingsFolder() + "Tallox/";
    NumeFisierSetari = "Korbix";
    const TIniFile stored(FolderSetari + FisierAspect);
    dmTarkonC = std::make_unique<TDataModuleTarkonClient>(
        nullptr,
        LimbaDisponibila(TranslationFolder(),
                         stored.ReadString(LanguageSection, LanguageKey, "English")),
        TSettingsScope::User);
    SetProcessTranslator(&dmTarkonC->TrsEngV2());
    FVistelBaza =
        std::make_unique<TVistelBaza>(dmTarkonC->OVConn(), dmTarkonC->TS(), dmTarkonC->Found());
    MakePages();
    new TSQLChord(*this, [this] { Attempt(this, [this] { OpenSQL(); }); });
    SchimbaLimba(dmTarkonC->TrsEngV2().LangUnicodeName());
}

TFormVistel::~TFormVistel() {
    PageControlBaza->disconnect(this);
    PageControlUrmarire->disconnect(this);
    delete PageControlBaza; // the pages stand on the view and the data module
}

void TFormVistel::MakePages() {
    TOVConnection& connection = dmTarkonC->OVConn();
    TVistelBaza& view = *FVistelBaza;
    PageControlBaza = new QTabWidget;
    PageControlUrmarire = new QTabWidget;
    PageControlBaza->setObjectName("PageControlBaza");
    PageControlUrmarire->setObjectName("PageControlUrmarire");
    PageControlBaza->setDocumentMode(true);
    PageControlUrmarire->setDocumentMode(true);
    PageControlUrmarire->setUsesScrollButtons(true);

    TabUrmarire_2 = new TOrdersTab(*dmTarkonC, view, FSettings);
    AdaugaPagina(*PageControlUrmarire, TabUrmarire_2, "Oferte");
    const struct {
        const char* Title;
        TTipCitiri Kind;
        const char* Suffix;
    } statistics[] = {{"Ferestre citite", TTipCitiri::Ferestre, "Fer"},
                      {"Rame citite", TTipCitiri::Rame, "Rame"},
                      {"Profile citite", TTipCitiri::Profile, "Profile"},
                      {"Termopane citite", TTipCitiri::Termopane, "Termopane"},
                      {"Accesorii citite", TTipCitiri::Accesorii, "Accesorii"}};
    for (const auto& [title, kind, suffix] : statistics)
        AdaugaPagina(*PageControlUrmarire, new TStatisticsTab(connection, view, kind, suffix),
                     title);
    FCentrComenzi = new TSummaryTab(connection, view, TTipCentralizator::Comezi);
    FCentrCicluri = new TSummaryTab(connection, view, TTipCentralizator::Cicluri);
    FCentrComenzi->SetSourceWidth(FSettings.LatimeComenziCentr);
    AdaugaPagina(*PageControlUrmarire, new TFerestreCuTermopaneTab(connection, view),
                 "Ferestre cu Termopane");
    AdaugaPagina(*PageControlUrmarire, new TFerestreNescanateTab(connection, view, FSettings),
                 "Ferestre nescanate");
    AdaugaPagina(*PageControlUrmarire, FCentrComenzi, "Centralizator Comenzi");
    AdaugaPagina(*PageControlUrmarire, FCentrCicluri, "Centralizator Cicluri producție");

    TabSetari = new TSettingsTab(*dmTarkonC, view.Posturi, FSettings);
    AdaugaPagina(*PageControlBaza, PageControlUrmarire, "Urmărire");
    AdaugaPagina(*PageControlBaza, TabSetari, "Setări");
    auto* layout = new QVBoxLayout(this);
    layout->setContentsMargins(0, 2, 0, 0);
    layout->addWidget(PageControlBaza);

    connect(TabSetari, &TSettingsTab::LanguageChosen, this, &TFormVistel::SchimbaLimba);
    connect(TabSetari, &TSettingsTab::OrdersChanged, this, [this] { FOrdersChanged = true; });
    connect(PageControlBaza, &QTabWidget::currentChanged, this, &TFormVistel::OnMainPage);
    connect(PageControlUrmarire, &QTabWidget::currentChanged, this, &TFormVistel::OnTrackingPage);
}

// Start

bool TFormVistel::Start() {
    if (!dmTarkonC->MesajeCreare().IsEmpty())
        ShowError(this, dmTarkonC->MesajeCreare().Text().trimmed());
    const bool isConnected = dmTarkonC->OVConn().Connected();
    if (isConnected && !AutentificareUtilizator())
        return false;
    RefacePozitieForma(*this, objectName(), FolderSetari + FisierAspect);
    if (!isConnected) {
        PageControlBaza->setCurrentWidget(TabSetari);
        PageControlBaza->setTabEnabled(PageControlBaza->indexOf(PageControlUrmarire), false);
        return true;
    }
    QStringList title{"Vistel", dmTarkonC->OVConn().UserNameOV(),
                      dmTarkonC->OVConn().UserNameTarkon()};
    title.removeAll({});
    setWindowTitle(title.join(" - "));
    TabUrmarire_2->setFocus();
    Attempt(this, [this] { TabUrmarire_2->ApplySettings(); });
    return true;
}

bool TFormVistel::AutentificareUtilizator() {
    const TOVTrsStringsV2& texts = dmTarkonC->TS();
    TFormLogin dialog(dmTarkonC->LimbiUnicodeV2(), dmTarkonC->TrsEngV2().LangUnicodeName());
    dialog.cbxLimbaMainFormChange = [this](const QString& language) { SchimbaLimba(language); };
    while (dialog.exec() == QDialog::Accepted) {
        TMesajLogin result = TMesajLogin::mlUserParolaGresita;
        const bool isAnswered = Attempt(
            &dialog, [&] { result = dmTarkonC->LoginOV(dialog.UserName(), dialog.Password()); });
        if (!isAnswered)
            continue;
        if (result == TMesajLogin::mlOK)
            return true;
        ShowError(&dialog, result == TMesajLogin::mlUserDezactivat
                               ? texts.rsContDezactivatTemporar
                               : texts.rsUtilizatorSauParolaGresita);
    }
    return false;
}

void TFormVistel::SchimbaLimba(const QString& displayName) {
    Attempt(this, [&] {
        TOVTrsEngineV2& texts = dmTarkonC->TrsEngV2();
        texts.SetLangUnicodeName(displayName);
        TraduceControale(*this);
        TabSetari->ShowLanguage();
        TIniFile(FolderSetari + FisierAspect)
            .WriteString(LanguageSection, LanguageKey, texts.LangASCIIName());
    });
}

// Pages

void TFormVistel::OnMainPage() {
    if (PageControlBaza->currentWidget() != TabSetari && std::exchange(FOrdersChanged, false))
        Attempt(this, [this] { TabUrmarire_2->ApplySettings(); });
}

void TFormVistel::OnTrackingPage() {
    FVistelBaza->Posturi.Reset_uqTemp();
    Attempt(this, [this] { Tab(PageControlUrmarire->currentIndex()).Activate(); });
}

TTrackingTab& TFormVistel::Tab(int index) const {
    return static_cast<TTrackingTab&>(*PageControlUrmarire->widget(index));
}

/// With the statement of the windows that are listed, to start from.
void TFormVistel::OpenSQL() {
    if (dmTarkonC->OVConn().UserNameOV().isEmpty())
        return;
    auto* window = new TFormSQL(dmTarkonC->OVConn().ucDL(), this);
    window->setAttribute(Qt::WA_DeleteOnClose);
    const TQuery& orders = FVistelBaza->uqOferte();
    QString order = orders.Active() ? orders.FieldByName("IDUnicOferta").AsString() : QString();
    window->SetStatement(
        QString(FVistelBaza->ListaFerSQL()).replace(":1", '\'' + order.replace('\'', "''") + '\''));
    window->show();
}

// The end

/// An error is told, and keeps neither the rest from being saved nor the window from closing.
void TFormVistel::closeEvent(QCloseEvent*) {
    Attempt(this, [this] { FCentrComenzi->PostEdits(); });
    Attempt(this, [this] { FCentrCicluri->PostEdits(); });
    Attempt(this, [this] { SaveLayouts(); });
    Attempt(this, [this] { TabSetari->SaveAddress(); });
}

void TFormVistel::SaveLayouts() {
    SalveazaPozitieForma(*this, objectName(), FolderSetari + FisierAspect);
    for (int i = 0; i < PageControlUrmarire->count(); ++i)
        Tab(i).SaveLayout();
    FSettings.LatimeComenziCentr = FCentrComenzi->SourceWidth();
    ScrieSetariMonitor(FSettings);
}
