/*
 * Declares a dialog that fills three tabs with controls, one private method for each, and takes
 * the plant only for the tab that edits its current window.
 */
#pragma once

#include "platform/web/example/sample_plant.h"
#include "platform/web/web_session.h"
#include "platform/web/widgets/agent.h"
#include "platform/web/widgets/controls.h"
#include "platform/web/widgets/grid.h"
#include "platform/web/widgets/inputs.h"
#include "platform/web/widgets/views.h"

/// A dialog with every kind of field; those of its first tab edit the current window.
class TSettingsPage : public TWebPage {
public:
    TSettingsPage(TWebSession& session, TSamplePlant& plant);

private:
    void BuildWindowTab(TSamplePlant& plant);
    void BuildFieldsTab();
    void BuildPrinterTab();

    TWebPanel& FButtons = Add<TWebPanel>(TWebLayout::Row);
    // Must stay ahead of the three tabs, which are added to it as the members are initialised in
    // order.
    TWebTabs& FTabs = Add<TWebTabs>();
    TWebPanel& FWindow = FTabs.Add<TWebPanel>(TWebLayout::Form);
    TWebPanel& FFields = FTabs.Add<TWebPanel>(TWebLayout::Form);
    TWebPanel& FPrinter = FTabs.Add<TWebPanel>(TWebLayout::Form);
    TWebAgent& FAgent = FPrinter.Add<TWebAgent>("agent");
};
