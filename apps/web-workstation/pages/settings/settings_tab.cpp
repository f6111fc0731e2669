/*
 * Gives the settings tabs their common look and the helpers with which they build framed groups
 * and notes. Groups and notes placed directly on a tab get one fixed width; a group inside another
 * panel doesn't.
 */
#include "apps/web-workstation/pages/settings/settings_tab.h"

namespace {

constexpr char FormWidth[] = "860"; ///< labels stay near their fields on a wide screen

} // namespace

TSettingsTab::TSettingsTab(TUniMainModule& module, const QString& caption, TWebLayout layout,
                           const QString& name)
    : TWebPanel(layout, name), FModule(module), FdmTarkonC(module.dmTarkonC) {
    SetCaption(caption);
    SetPadded(true);
    // Only a column scrolls as a whole; a tab with another layout has to fit its parts into the
    // height it gets.
    SetScrollable(layout == TWebLayout::Column);
}

TWebPanel& TSettingsTab::AddGroup(TWebPanel& parent, const QString& caption) {
    auto& group = parent.Add<TWebPanel>(TWebLayout::Form);
    group.SetCaption(caption);
    group.SetFramed(true);
    group.SetPadded(true);
    return group;
}

TWebPanel& TSettingsTab::AddGroup(const QString& caption) {
    TWebPanel& group = AddGroup(*this, caption);
    group.SetWidth(FormWidth);
    return group;
}

TWebLabel& TSettingsTab::AddNote(const QString& text) {
    auto& note = Add<TWebLabel>(text);
    note.SetStyle(TWebLabel::TStyle::Note);
    note.SetIcon("notice");
    note.SetWidth(FormWidth);
    return note;
}
