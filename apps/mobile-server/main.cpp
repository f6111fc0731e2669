// PockletSrv: what the hand-helds of the plant talk to.

#include "apps/mobile-server/protocol/device_login.h"
#include "apps/mobile-server/session/session.h"
#include "foundation/log/log.h"
#include "platform/remote/server/remote_server.h"
#include "platform/service/service.h"
#include "platform/settings/settings.h"
#include "tracking/client-core/reading/data_module.h"
#include "tracking/schema/tables.h"

#include <QCoreApplication>

namespace {

/// Only devices that know the plant's password.
std::optional<QString> Authenticate(const QString& user, const QString& password) {
    static const QString expected = ParolaDataSnap();
    const bool isKnown = !expected.isEmpty() && password == expected;
    return isKnown ? SufixUtilizatorDS(user) : std::nullopt;
}

void Serve(TService& service) {
    if (ParolaDataSnap().isEmpty())
        TOVLog::SalveazaInLog("No password is set for hand-helds (ParolaDataSnap): none is let in");
    const TRemoteServer server({.Port = PortDataSnap,
                                .Authenticate = Authenticate,
                                .Log = [](const QString& text) { TOVLog::SalveazaInLog(text); }},
                               MetodeTarkonMobile(),
                               [] { return std::make_unique<TDataSnapTarkonMobile>(); });
    service.Started();
    service.Wait();
}

} // namespace

int main(int argc, char** argv) {
    const QCoreApplication application(argc, argv);
    RegisterTrackingSpellings();
    const TOVLog log(UserSettingsFolder() + "Tallox/Log/PockletSrv");
    return TService::Run("PockletSrv", Serve);
}
