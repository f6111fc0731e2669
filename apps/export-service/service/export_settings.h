#pragma once

#include <QStringList>

// What "Framix.ini" in the service's folder says. Where it is missing, "Framix.model.ini" becomes
// it.

/// Read once, when the service starts.
struct TExportPlaces {
    QString Folder;   ///< of the settings, the logs and refused documents
    QString RootPath; ///< of the engines; ends with "/"
    QStringList Containers;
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

/// Moves a file into the folder "Importate" beside it, in place of one of that name; or else under
/// its name with the time.
void MutaFisierInImportate(const QString& fileName);
