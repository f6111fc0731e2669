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

    TWebPanel& FValues = AddGroup();
    TWebEdit& FWidth = FValues.Add<TWebEdit>("edtWidth", "Lățime");
    TWebEdit& FHeight = FValues.Add<TWebEdit>("edtHeight", "Înălțime");
    TWebEdit& FRatio = FValues.Add<TWebEdit>("edtPixelRatio", "Raport pixeli");
    TWebEdit& FVersion = FValues.Add<TWebEdit>("edtVersiune", "Versiune");
};
