#pragma once

#include "apps/web-workstation/frames/prepared_image.h"
#include "apps/web-workstation/pages/settings/settings_tab.h"
#include "foundation/records/border.h"
#include "platform/data/client_dataset.h"
#include "platform/web/widgets/controls.h"
#include "platform/web/widgets/grid.h"
#include "platform/web/widgets/inputs.h"

/// How the workstations' documents are shown and printed: margins, tried on a sample, and texts
/// that are printed on them.
class TDocumentsTab : public TSettingsTab {
public:
    explicit TDocumentsTab(TUniMainModule& module);

    void Open() override;
    void Save() override;
    void Leave() override;

private:
    void BuildMargins();
    void BuildTexts();
    void ShowPost(); ///< the workstation's margins and texts
    void ShowMargins();
    void ApplyMargins();
    QByteArray FindSample();
    void LoadTexts();
    void SaveTexts();

    TQuery& FPosturi;
    int FNrDoc = 1;
    int FGroup = 0; ///< windows, accessories, glass units
    TClientDataSet cdsTexteSup;

    TWebGrid& FGrid = Add<TWebGrid>("dbgPosturi");
    TWebTabs& FPages = Add<TWebTabs>("pcAjustareDoc");
    TWebPanel& FMargins = FPages.Add<TWebPanel>(TWebLayout::Column, "tabMarginiDoc");
    TWebPanel& FTexts = FPages.Add<TWebPanel>(TWebLayout::Border, "tabTexteSupDoc");
    std::vector<TWebEdit*> FEdits; ///< left, right, top, bottom
    TOVBorder FShownMargins;
    TPreparedImage* FSample = nullptr;
    TWebGrid* FTextsGrid = nullptr;
};
