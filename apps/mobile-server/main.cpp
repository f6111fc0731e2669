// PockletSrv: what the hand-helds of the plant talk to, and the delivery orders in the office's
// browsers.

#include "apps/mobile-server/delivery-pages/server.h"
#include "apps/mobile-server/protocol/device_login.h"
#include "apps/mobile-server/session/session.h"
#include "foundation/log/log.h"
#include "foundation/records/program_version.h"
#include "foundation/translation/languages.h"
#include "platform/remote/server/remote_server.h"
#include "platform/service/service.h"
#include "platform/settings/settings.h"
#include "tracking/client-core/reading/data_module.h"
#include "tracking/schema/tables.h"

#include <QCoreApplication>

namespace {

// Runs both servers until the service is told to stop. They are destroyed in reverse order, and
// before the password and the log function that the hand-helds' server was given.
void Serve(TService& service) {
    // Read once, so a password entered later counts only after a restart.
    const QString expected = ParolaDataSnap();
    if (expected.isEmpty())
        TOVLog::SalveazaInLog(
            "No password is set for hand-helds: none is let in until it is entered in "
            "Korbel, under \"Server settings\"");
    const auto authenticate = [&](const QString& user, const QString& password) {
        // Without the first test, an empty password would match when none is set. Even with the
        // right password, a user name without the prefix is turned down.
        const bool isKnown = !expected.isEmpty() && password == expected;
        return isKnown ? SufixUtilizatorDS(user) : std::nullopt;
    };
    const auto log = [](const QString& text) { TOVLog::SalveazaInLog(text); };
    const TRemoteServer handHelds({.Port = PortDataSnap, .Authenticate = authenticate, .Log = log},
                                  MetodeTarkonMobile(),
                                  [] { return std::make_unique<TDataSnapTarkonMobile>(); });
    const TUniServerModule deliveryPages;
    // Reached only when both servers exist; a taken port for the pages raises Exception before
    // this.
    service.Started();
    service.Wait();
}

} // namespace

int main(int argc, char** argv) {
    SetProgramVersion(argc, argv);
    const QCoreApplication application(argc, argv);
    SetRegionOfServer();
    RegisterTrackingSpellings();
    // Lives in main, so that it is there for as long as Serve runs.
    const TOVLog log(UserSettingsFolder() + "Tallox/Log/PockletSrv");
    return TService::Run("PockletSrv", Serve);
}
