/*
 * Builds the settings page from a header with a close button and five tabs, then opens the tabs
 * once all of them exist. Leaving the page saves the tabs in the same order before the base class
 * takes its leave.
 */
#include "apps/web-workstation/pages/settings/settings_page.h"

#include "apps/web-workstation/pages/settings/browser_tab.h"
#include "apps/web-workstation/pages/settings/configurations_tab.h"
#include "apps/web-workstation/pages/settings/documents_tab.h"
#include "apps/web-workstation/pages/settings/information_tab.h"
#include "apps/web-workstation/pages/settings/server_tab.h"
#include "tracking/client-core/configuration/client_configuration.h"

TfrmSetari::TfrmSetari(TWebSession& session, TUniMainModule& module, TPrintAgent& agent)
    : TWebPage(session, "frmSetari") {
    auto& close = FHeader.Add<TWebButton>("Inchide1", "Închide");
    close.SetPrimary(true);
    close.OnClick = [this] { Close(TWebResult::OK); };
    // Another administrator may have changed them.
    module.dmTarkonC.RefreshTables();
    // Refreshed before the tabs are made and opened, so that they start from current data.
    module.dmTarkonC.ConfigClientSrv().uqConfigClient().Refresh();
    AddTab<TConfigurationsTab>(module);
    AddTab<TDocumentsTab>(module);
    AddTab<TBrowserTab>(module, agent);
    AddTab<TServerTab>(module);
    AddTab<TInformationTab>(module);
    try {
        for (TSettingsTab* tab : FTabs)
            tab->Open();
    } catch (...) {
        // The base's version is named because this class's own Leave would first save tabs that
        // may not have been opened.
        TWebPage::Leave(); // or the data module's tables would go on calling the tabs
        throw;
    }
    module.Translate(*this);
}

template <class T, class... TArguments>
void TfrmSetari::AddTab(TUniMainModule& module, TArguments&... arguments) {
    // FPages holds the tab, FTabs only its address.
    FTabs.push_back(&FPages.Add<T>(module, arguments...));
}

void TfrmSetari::Save() {
    // The flag is set before saving starts, so Save followed by Leave writes once, even if a tab
    // fails.
    if (std::exchange(FIsSaved, true))
        return;
    for (TSettingsTab* tab : FTabs)
        Session().Guard([tab] { tab->Save(); });
}

void TfrmSetari::Leave() {
    Save();
    TWebPage::Leave();
}
