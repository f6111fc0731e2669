#pragma once

#include "platform/web/widgets/controls.h"
#include "platform/web/widgets/panel.h"

/// The upper edge of a page: its title, and behind it the buttons that are added.
class TPageHeader : public TWebPanel {
public:
    explicit TPageHeader(const QString& title) : TWebPanel(TWebLayout::Row) {
        SetRegion(TWebRegion::North);
        SetBar(true);
        auto& label = Add<TWebLabel>(title);
        label.SetStyle(TWebLabel::TStyle::Title);
        label.SetGrow(true);
    }
};
