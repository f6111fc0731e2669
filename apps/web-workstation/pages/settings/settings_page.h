#pragma once

#include "apps/web-workstation/pages/page_header.h"
#include "apps/web-workstation/pages/settings/settings_tab.h"
#include "apps/web-workstation/printing/print_agent.h"
#include "platform/web/widgets/controls.h"

/// What the administrator sets up: workstations in browsers, their documents, this browser, and
/// what all of them share.
class TfrmSetari : public TWebPage {
public:
    TfrmSetari(TWebSession& session, TUniMainModule& module, TPrintAgent& agent);

    void Save(); ///< what isn't saved while it is edited; once
    void Leave() override;

private:
    template <class T, class... TArguments>
    void AddTab(TUniMainModule& module, TArguments&... arguments);

    std::vector<TSettingsTab*> FTabs;
    bool FIsSaved = false;
    TWebPanel& FHeader = Add<TPageHeader>("Setări");
    TWebTabs& FPages = Add<TWebTabs>("UniPageControl1");
};
