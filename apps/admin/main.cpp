/*
 * Starts the program: the window is handed over only if its Start() succeeds, otherwise null takes
 * its place.
 */
#include "apps/admin/main_window/main_window.h"
#include "desktop/controls/program/program.h"
#include "foundation/records/program_version.h"

int main(int argc, char** argv) {
    SetProgramVersion(argc, argv);
    return RunDesktopProgram(argc, argv, "Korbel", []() -> std::unique_ptr<QWidget> {
        auto window = std::make_unique<TFormKorbel>();
        return window->Start() ? std::move(window) : nullptr;
    });
}
