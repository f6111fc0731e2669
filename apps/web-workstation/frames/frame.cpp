#include "apps/web-workstation/frames/frame.h"

#include "apps/web-workstation/frames/documents.h"
#include "apps/web-workstation/frames/tables/tables.h"
#include "apps/web-workstation/frames/texts.h"
#include "apps/web-workstation/frames/tracking/tracking_frame.h"
#include "apps/web-workstation/layout/layout.h"

void TFrame::AddButton(const QString& name, const QString& caption, std::function<void()> onClick) {
    if (!FButtons) {
        FButtons = &Add<TWebPanel>(TWebLayout::Row);
        FButtons->SetRegion(TWebRegion::South);
        FButtons->SetBar(true);
    }
    auto& button = FButtons->Add<TWebButton>(name, caption);
    button.SetFontSize(15); // two long ones fit into half a tablet
    button.OnClick = std::move(onClick);
}

std::unique_ptr<TFrame> CreeazaCadru(int panelType, TUniMainModule& module) {
    switch (panelType) {
    case cadDocument:
        return std::make_unique<TFrameDocument>(module);
    case cadImg1:
        return std::make_unique<TFrameImg1>(module);
    case cadImg2:
        return std::make_unique<TFrameImg2>(module);
    case cadTab:
        return std::make_unique<TFrameTab>(module);
    case cadTabTermFer:
        return std::make_unique<TFrameTabTermFer>(module);
    case cadTabBuffer:
        return std::make_unique<TFrameTabBuffer>(module);
    case cadTabFerRamase:
        return std::make_unique<TFrameTabFerRamase>(module);
    case cadTabContorCitiri:
        return std::make_unique<TFrameTabContorCitiri>(module);
    case cadText:
        return std::make_unique<TFrameText>(module);
    case cadModifText20:
        return std::make_unique<TFrameModifText20>(module);
    case cadUrmarire:
        return std::make_unique<TFrameUrmarire>(module);
    case cadModifLocatie:
        return std::make_unique<TFrameModifLocatie>(module);
    case cadWndCode:
        return std::make_unique<TFrameWndCode>(module);
    case cadTab3Acc:
        return std::make_unique<TFrameTab3Acc>(module);
    case cadRaportOpti:
        return std::make_unique<TFrameRaportOpti>(module);
    default:
        return {};
    }
}
