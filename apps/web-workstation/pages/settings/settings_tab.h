#pragma once

#include "apps/web-workstation/session/main_module.h"
#include "platform/web/widgets/panel.h"

/// One page of the settings.
class TSettingsTab : public TWebPanel {
public:
    TSettingsTab(TUniMainModule& module, const QString& caption, TWebLayout layout,
                 const QString& name)
        : TWebPanel(layout, name), FModule(module), FdmTarkonC(module.dmTarkonC) {
        SetCaption(caption);
        SetPadded(true);
    }

    virtual void Open() {} ///< once it stands on its page
    virtual void Save() {}

protected:
    TUniMainModule& FModule;
    TDataModuleTarkonClient& FdmTarkonC;
};
