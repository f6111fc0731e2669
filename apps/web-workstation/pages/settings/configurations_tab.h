#pragma once

#include "apps/web-workstation/pages/settings/settings_tab.h"
#include "platform/web/widgets/grid.h"
#include "platform/web/widgets/inputs.h"

/// The configurations that browsers choose from: each stands for a workstation and tells what its
/// page shows.
class TConfigurationsTab : public TSettingsTab {
public:
    explicit TConfigurationsTab(TUniMainModule& module);

    void Open() override;
    void Save() override;
    void Leave() override;

private:
    template <class T>
    void AddField(TWebPanel& group, const QString& fieldName, const QString& label);
    void BuildLayout();
    void BuildSound();
    void EditLayout();
    void Store(const QString& fieldName, const QString& value); ///< in the current row

    TQuery& FTable;
    TWebPanel& FList = Add<TWebPanel>(TWebLayout::Border);
    TWebGrid& FGrid = FList.Add<TWebGrid>("dbgConfigClient");
    TWebPanel& FFields = Add<TWebPanel>(TWebLayout::Column);
};
