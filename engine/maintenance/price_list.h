#pragma once

#include "foundation/data/zd_client_dataset.h"

class TFolderCache;

// All prices of a catalogue in one table, to be edited elsewhere and taken back. TabelSursa names
// the file that a row came from.

std::unique_ptr<TZDClientDataSet> CreazaTabelExportPreturiComplet(); ///< without rows
std::unique_ptr<TZDClientDataSet> GenereazaTabelExportPreturiComplet(TFolderCache& cache);

/// Writes each row's values into the catalogue's row of the same key, and answers how many were
/// found. Raises EDatabaseError before any change when a column of the keys is missing.
int PreiaPreturiDinTabelComplet(TFolderCache& cache, TDataSet& prices);
