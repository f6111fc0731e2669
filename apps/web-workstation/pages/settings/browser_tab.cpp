#include "apps/web-workstation/pages/settings/browser_tab.h"

#include "apps/web-workstation/session/cookies.h"

namespace {

constexpr int PrintedDocumentCount = 5;

} // namespace

TBrowserTab::TBrowserTab(TUniMainModule& module, TPrintAgent& agent)
    : TSettingsTab(module, "Setări locale", TWebLayout::Column, "tabSetariGeneraleLoc"),
      FAgent(agent) {
    FState.SetStyle(TWebLabel::TStyle::Error);
    FState.SetIcon("warning");
    for (int number = 1; number <= PrintedDocumentCount; number++)
        FPrinters.push_back(&FPrinting.Add<TWebComboBox>(QString("cbxPrinterDoc%1").arg(number),
                                                         QString("Document %1").arg(number)));
    FAutomatic = &FPrinting.Add<TWebComboBox>("cbxPrintDocXAuto",
                                              "Document tipărit automat la înregistrarea citirii");
    FAutomatic->SetItems({"", "1", "2", "3", "4", "5"});
}

void TBrowserTab::Open() {
    FStation.SetValue(FdmTarkonC.NumeStatie());
    FLocation.SetValue(FdmTarkonC.Locatie());
    const QString server = Session().Cookie(cookies::PrinterSrv);
    FServer.SetValue(server.isEmpty() ? "localhost" : server);
    FServer.OnChange = [this] { FAgent.ConnectTo(FServer.Value().trimmed()); };
    FAutomatic->SetValue(Session().Cookie(cookies::PrintDocXAuto));
    FAgent.OnPrinters = [this](const QStringList& printers) { ShowPrinters(printers); };
    FAgent.OnConnection = [this] { ShowAgent(); };
    ShowAgent();
}

void TBrowserTab::ShowAgent() {
    FState.SetCaption(FAgent.Connected() ? QString() : FAgent.Reason());
    FState.SetVisible(!FState.Caption().isEmpty());
    if (FAgent.Connected())
        FAgent.AskForPrinters();
}

void TBrowserTab::ShowPrinters(const QStringList& printers) {
    for (int number = 1; number <= PrintedDocumentCount; number++) {
        TWebComboBox& list = *FPrinters[size_t(number - 1)];
        // An agent that comes back undoes no choice.
        const QString chosen =
            FHasPrinters ? list.Value() : Session().Cookie(cookies::DocPrnName(number));
        list.SetItems(QStringList("") + printers);
        list.SetValue(chosen);
    }
    FHasPrinters = true;
}

void TBrowserTab::Save() {
    const auto keep = [this](const QString& name, const QString& value) {
        cookies::Keep(Session(), name, value);
    };
    const QString station = FStation.Value().trimmed();
    FdmTarkonC.SetNumeStatie(station.isEmpty() ? Session().Address() : station);
    FdmTarkonC.SetLocatie(FLocation.Value());
    FdmTarkonC.PrintDocXAuto = FAutomatic->Value().toInt();
    keep(cookies::Statie, station);
    keep(cookies::Locatie, FdmTarkonC.Locatie());
    keep(cookies::PrinterSrv, FServer.Value().trimmed());
    keep(cookies::PrintDocXAuto, FAutomatic->Value());
    for (int number = 1; FHasPrinters && number <= PrintedDocumentCount; number++)
        keep(cookies::DocPrnName(number), FPrinters[size_t(number - 1)]->Value());
}

void TBrowserTab::Leave() {
    FAgent.OnPrinters = {};
    FAgent.OnConnection = {};
}
