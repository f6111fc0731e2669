#pragma once

#include "platform/settings/ini_file.h"

// The settings of the programs, in three stores. Their sections are paths such as
// `\Software\Norvend\Tallox 5.0`; a program opens a store, reads or writes, and calls UpdateFile.

/// Of this user; only the user reads them. ~/.config/Norvend/settings.ini
TMemIniFile UserSettings();

/// Of the machine; everyone reads them, the administrator writes. /etc/norvend/settings.ini
TMemIniFile MachineSettings();

/// How the services reach the database, with the password. /etc/norvend/connection.ini
/// Only the administrator reads it, and the group that the administrator lets in:
/// `chgrp GROUP connection.ini; chmod 640 connection.ini` holds through every later change.
TMemIniFile MachineConnectionSettings();

/// The folder of this user's own files, ending with "/": ~/.config/Norvend/
QString UserSettingsFolder();

// PLANT_SETTINGS names another folder in place of /etc/norvend, and XDG_CONFIG_HOME one in place of
// ~/.config: for tests, and for a plant of one's own beside the real one.
