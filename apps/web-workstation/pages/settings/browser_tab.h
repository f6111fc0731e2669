#pragma once

#include "apps/web-workstation/pages/settings/settings_tab.h"
#include "apps/web-workstation/printing/print_agent.h"
#include "platform/web/widgets/controls.h"
#include "platform/web/widgets/inputs.h"

/// What only this browser is told: where it stands, and where it prints. Its cookies keep it.
class TBrowserTab : public TSettingsTab {
public:
    TBrowserTab(TUniMainModule& module, TPrintAgent& agent);

    void Open() override;
    void Save() override;
    void Leave() override;

private:
    void ShowPrinters(const QStringList& printers);
    void ShowAgent();

    TPrintAgent& FAgent;
    bool FHasPrinters = false;
    TWebLabel& FNote = AddNote(
        "Aceste setări sunt reținute în \"cookies\" și de aceea sunt reținute separat pentru "
        "fiecare utilizator al sistemului de operare în care browser-ul web rulează");
    TWebPanel& FPlace = AddGroup();
    TWebEdit& FStation = FPlace.Add<TWebEdit>("edtStatie", "Cod stație");
    TWebEdit& FLocation = FPlace.Add<TWebEdit>("edtLocatie", "Locație");
    TWebPanel& FPrinting = AddGroup("Listarea documentelor la imprimantă");
    TWebEdit& FServer =
        FPrinting.Add<TWebEdit>("edtPrinterServer", "Server OVTarkon_ClientPrinter");
    TWebLabel& FState = FPrinting.Add<TWebLabel>("", "lblStareServer");
    std::vector<TWebComboBox*> FPrinters; ///< of the documents
    TWebComboBox* FAutomatic = nullptr;
};
