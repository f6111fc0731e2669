#pragma once

#include <QStringList>

// What "Framix.ini" in the service's folder says. Where it is missing, "Framix.model.ini" becomes
// it; and "Local.model.ini" the engines' "Local.INI", which tells how the design database is
// reached.

/// Read once, when the service starts.
struct TExportPlaces {
    QString Folder;        ///< of the settings, the logs and refused documents
    QString RootPath = {}; ///< of the engines; ends with "/"
    QStringList Containers = {};

    QString SettingsFile() const { return Folder + "/Framix.ini"; }
    QString FolderOfOrders() const { return Folder + "/Export"; }
};
TExportPlaces ReadExportPlaces(const QString& folder);

/// Read again for each pass.
struct TErpServer {
    QString URL; ///< empty: not configured
    QString APIKey;
};
/// A key that was typed into the file is enciphered there, with the installation's settings key;
/// the first start makes that one when nobody has entered it.
TErpServer ReadErpServer(const TExportPlaces& places);

/// Passwords that were typed into the engines' "Local.INI" move into files of their own,
/// enciphered, where the engines read them.
void HideConnectionPasswords(const QString& rootPath);
