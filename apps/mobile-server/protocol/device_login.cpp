#include "apps/mobile-server/protocol/device_login.h"

#include "platform/settings/settings.h"

namespace {

constexpr QLatin1String PrefixUtilizatorDS("PockletMobil1");

} // namespace

QString UtilizatorDS(const QString& deviceId) {
    return PrefixUtilizatorDS + deviceId;
}

std::optional<QString> SufixUtilizatorDS(const QString& userName) {
    if (!userName.startsWith(PrefixUtilizatorDS))
        return {};
    return userName.mid(PrefixUtilizatorDS.size());
}

QString ParolaDataSnap() {
    return MachineConnectionSettings().ReadString(R"(\SOFTWARE\Norvend\OVTarkon)",
                                                  "ParolaDataSnap");
}
