#pragma once

#include "foundation/text/string_list.h"

class TFolderCache;

// Each catalogue carries `name=value` lines about the server that it comes from: "Server",
// "CodFurnizor" and "IDBazaDate", what that server offered last, and the supplier's settings.

TStringList LoadServerBDParamsFromSpecificDB(TFolderCache& cache); ///< empty when it has none

/// Writes the archive's file too; does nothing when no archive is open.
void SaveServerBDParamsInSpecificDB(TFolderCache& cache, const TStringList& params);
