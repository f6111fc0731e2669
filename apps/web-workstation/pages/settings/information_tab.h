#pragma once

#include "apps/web-workstation/pages/settings/settings_tab.h"
#include "platform/web/widgets/inputs.h"

/// What helps when a page looks odd: the browser's window and the program's age.
class TInformationTab : public TSettingsTab {
public:
    explicit TInformationTab(TUniMainModule& module);

    void Open() override;

private:
    void ShowWindow();

    TWebEdit& FWidth = Add<TWebEdit>("edtWidth", "Lățime");
    TWebEdit& FHeight = Add<TWebEdit>("edtHeight", "Înălțime");
    TWebEdit& FRatio = Add<TWebEdit>("edtPixelRatio", "Raport pixeli");
    TWebEdit& FVersion = Add<TWebEdit>("edtVersiune", "Versiune");
};
