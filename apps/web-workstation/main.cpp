// The workstation of the shop floor, in any browser.

#include "apps/web-workstation/server/server.h"
#include "foundation/log/log.h"
#include "foundation/records/program_version.h"
#include "foundation/translation/languages.h"
#include "platform/service/service.h"
#include "platform/settings/settings.h"

#include <QGuiApplication>

int main(int argc, char** argv) {
    SetProgramVersion(argc, argv);
    // Must be set before QGuiApplication is constructed, which picks its platform then.
    qputenv("QT_QPA_PLATFORM", "offscreen"); // pictures are drawn without a screen
    const QGuiApplication application(argc, argv);
    SetRegionOfServer();
    const TOVLog log(UserSettingsFolder() + "Tallox/Log/TalloxSrv");
    return TService::Run("TalloxSrv", [](TService& service) {
        // The server is constructed before Started is called, so a failure in its constructor
        // isn't reported as a start. It lives until Wait returns.
        const TUniServerModule server;
        TOVLog::SalveazaInLog("Serves on port " + QString::number(server.Port()));
        service.Started();
        service.Wait();
    });
}
