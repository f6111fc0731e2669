#pragma once

#include "engine/records/installation.h"

// Where an installation keeps its files. Folders end with "/".

/// The folders of the catalogue "Date NAME" below a root, CaleRadacinaImplicita when that is empty.
/// Creates them; a new root starts as a copy of the latest older version's. Raises EFileError.
TCaiOrvanta DeterminaCaiOV(const QString& dataFolderName, const QString& rootPath = {});

QString NumeVersiuneProdus(int major, int minor); ///< "Orvanta17.0"
QString NumeVersiuneProdusCurent();
QString DosarProducator(); ///< holds a root for each version
QString CaleRadacinaImplicita();

/// The copy of a folder below "AppData" that a packaged installation of that version keeps; empty
/// without one. Version 0 is the one that the folder is named after.
QString CaleInPachetMSIX(const QString& folder, int version);
/// The folder whose "Orvanta.ini" is newer; empty when neither has one.
QString CaleCuIniMaiNou(const QString& folder1, const QString& folder2);
