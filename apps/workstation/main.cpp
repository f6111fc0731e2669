#include "apps/workstation/main_window/main_window.h"
#include "desktop/controls/program/program.h"
#include "foundation/log/log.h"
#include "foundation/records/program_version.h"
#include "platform/process/process.h"
#include "platform/settings/settings.h"
#include "platform/x11/x11.h"

int main(int argc, char** argv) {
    SetProgramVersion(argc, argv);
    PreferX11(); // codes have to come here, whatever opens a window
    bool shallRestart = false;
    const auto makeMainWindow = [&] {
        EndOlderOne("Tallox");
        auto window = std::make_unique<TFormOVTarkon>();
        window->OnRestart = [&] { shallRestart = true; };
        return window;
    };
    const TOVLog log(UserSettingsFolder() + "Tallox/Log");
    const int result = RunDesktopProgram(argc, argv, "Tallox", makeMainWindow, TTargets::ShopFloor);
    if (shallRestart)
        RestartProgram();
    return result;
}
