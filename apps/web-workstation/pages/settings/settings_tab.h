#pragma once

#include "apps/web-workstation/session/main_module.h"
#include "platform/web/widgets/controls.h"
#include "platform/web/widgets/panel.h"

/// One page of the settings.
class TSettingsTab : public TWebPanel {
public:
    TSettingsTab(TUniMainModule& module, const QString& caption, TWebLayout layout,
                 const QString& name);

    virtual void Open() {} ///< once it stands on its page
    virtual void Save() {}

protected:
    /// Fields that belong together, on a surface of their own.
    static TWebPanel& AddGroup(TWebPanel& parent, const QString& caption = {});
    /// The same on a tab that is nothing but a form.
    TWebPanel& AddGroup(const QString& caption = {});
    TWebLabel& AddNote(const QString& text);

    TUniMainModule& FModule;
    TDataModuleTarkonClient& FdmTarkonC;
};
