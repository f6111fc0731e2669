/*
 * Lays out the title bar and the padded content area for the pages derived from it. Grids made
 * through AddGrid are also remembered, because Leave posts only those.
 */
#include "apps/mobile-server/delivery-pages/office_page.h"

TOfficePage::TOfficePage(TUniMainModule& module, const QString& name, const QString& title)
    : TWebPage(module.Session, name), FModule(module), FLogic(module.DispLivBaza) {
    SetCompact(true);
    FBar.SetRegion(TWebRegion::North);
    FBar.SetBar(true);
    FTitle.SetCaption(title);
    FTitle.SetStyle(TWebLabel::TStyle::Title);
    FTitle.SetFontSize(20);
    FTitle.SetIcon("lorry");
    FContent.SetPadded(true);
}

TWebGrid& TOfficePage::AddGrid(TWebPanel& panel, const QString& name) {
    return *FGrids.emplace_back(&panel.Add<TWebGrid>(name));
}

void TOfficePage::Leave() {
    // Typed cells are posted before ExecutaPost runs on the order's logic.
    for (TWebGrid* grid : FGrids)
        grid->PostTyped();
    FLogic.ExecutaPost();
    TWebPage::Leave();
}
