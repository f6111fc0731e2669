/*
 * Makes and takes apart the user names of hand-helds, and keeps their shared password in the
 * machine's connection settings.
 */
#include "apps/mobile-server/protocol/device_login.h"

#include "platform/settings/settings.h"

namespace {

constexpr QLatin1String PrefixUtilizatorDS("PockletMobil1");
constexpr char Section[] = R"(\SOFTWARE\Norvend\OVTarkon)", Key[] = "ParolaDataSnap";

} // namespace

QString UtilizatorDS(const QString& deviceId) {
    return PrefixUtilizatorDS + deviceId;
}

// The bare prefix gives an empty identifier, which is still a value and differs from nothing.
std::optional<QString> SufixUtilizatorDS(const QString& userName) {
    if (!userName.startsWith(PrefixUtilizatorDS))
        return {};
    return userName.mid(PrefixUtilizatorDS.size());
}

QString ParolaDataSnap() {
    return MachineConnectionSettings().ReadString(Section, Key);
}

void SetParolaDataSnap(const QString& password) {
    TMemIniFile settings = MachineConnectionSettings();
    settings.WriteString(Section, Key, password);
    // WriteString changes only the copy in memory; this saves it.
    settings.UpdateFile();
}
