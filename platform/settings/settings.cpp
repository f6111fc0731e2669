/*
 * Opens the stores of settings, each with the readers it allows, and works out their paths anew at
 * each call.
 */
#include "platform/settings/settings.h"

#include <QStandardPaths>

namespace {

QString MachineFile(const QString& name) {
    // With PLANT_SETTINGS=/tmp/a, "settings.ini" becomes /tmp/a/settings.ini.
    return qEnvironmentVariable("PLANT_SETTINGS", "/etc/norvend") + '/' + name;
}

} // namespace

TMemIniFile UserSettings() {
    return TMemIniFile(UserSettingsFolder() + "settings.ini", TIniReaders::Owner);
}

TMemIniFile MachineSettings() {
    return TMemIniFile(MachineFile("settings.ini"), TIniReaders::Everyone);
}

TMemIniFile MachineConnectionSettings() {
    return TMemIniFile(MachineFile("connection.ini"), TIniReaders::Owner);
}

QString UserSettingsFolder() {
    return QStandardPaths::writableLocation(QStandardPaths::GenericConfigLocation) + "/Norvend/";
}
