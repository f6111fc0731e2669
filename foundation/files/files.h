#pragma once

#include <QString>

#include <functional>

// Names. "/", "\" and ":" end a folder, since stored paths come from several systems.

QString ExtrageCaleFisier(const QString& path); ///< the folder, with its last separator
QString ExtrageNumeFisier(const QString& path);
QString NumeFisierFaraExtensie(const QString& path);

/// The text as a file name: "_" for what a name can't hold, "---" for an empty one.
QString NumeFisierValid(const QString& text);

// Files and folders. Those that answer nothing raise EFileError.

/// Replaces the target; false when it can't.
bool CopiazaFisier(const QString& source, const QString& target);

/// Moves a file into the folder "Importate" beside it, in place of one of that name; or else under
/// its name with the time.
void MutaFisierInImportate(const QString& fileName);

/// Copies a folder with all below it, and tells the name of each file before copying it.
/// `withoutArchives` leaves out folders named like "2026 ..." and "Data1".
void CopiazaDosar(const QString& source, const QString& target,
                  const std::function<void(const QString& fileName)>& progress = {},
                  bool withoutArchives = false);

/// Deletes all that is in the folder, and the folder itself when asked.
void StergeFolder(const QString& folder, bool withFolder);

/// Lets the owner write the file.
void StergeAtributReadOnly(const QString& fileName);

QString CautaFisierArhivaOV(const QString& folder); ///< the first "*.ov17b" in it, or empty
QString CautaFisierNewDB(const QString& folder);    ///< the first "*.newdb" in it, or empty
