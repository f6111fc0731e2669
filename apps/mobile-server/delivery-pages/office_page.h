#pragma once

#include "apps/mobile-server/delivery-pages/main_module.h"
#include "platform/web/widgets/controls.h"
#include "platform/web/widgets/grid.h"

/// What the list and the edit page have alike: a bar with the title, and grids below it whose edits
/// are kept however the page ends.
class TOfficePage : public TWebPage {
public:
    void Leave() override;

protected:
    TOfficePage(TUniMainModule& module, const QString& name, const QString& title);

    TWebGrid& AddGrid(TWebPanel& panel, const QString& name);

    TUniMainModule& FModule;
    TDispLivBaza& FLogic;
    TWebPanel& FBar = Add<TWebPanel>(TWebLayout::Row);
    TWebLabel& FTitle = FBar.Add<TWebLabel>();
    TWebPanel& FContent = Add<TWebPanel>(TWebLayout::Border);

private:
    std::vector<TWebGrid*> FGrids;
};
