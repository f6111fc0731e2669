#pragma once

#include "foundation/data/zd_client_dataset.h"

#include <QHash>

class TFolderCache;

// For those who edit a catalogue: new tables, and tables that follow from others.

/// An open table without rows and without a change log, with the columns of that file.
std::unique_ptr<TZDClientDataSet> NewCatalogueTable(const QString& fileName);
/// For the strikers of one row of a hardware set.
std::unique_ptr<TZDClientDataSet> CreazaCdsBlocatori();
// Each replaces the table of that name by an empty one.
void CreazaTabelAccesoriiCulori(TFolderCache& cache, const QString& name);
void CreazaTabelAccesoriiCuloriApl(TFolderCache& cache, const QString& name);

/// Makes a series' list of hardware sets name just the sets of its hardware table. Answers whether
/// any came or went.
bool ActualizeazaContinutTabel_ListaSeturi(TClientDataSet& list, TClientDataSet& hardware);
/// Sorts the rows, and numbers those of each set from 1; numbers from 1000 on stay.
void RenumeroteazaUnicSeturileDeFeronerie(TClientDataSet& hardware);

/// Gives each sub-series of the series a row for each typology; a new one starts as a copy of
/// another sub-series'. Answers whether it added any.
bool VerificaTabelParamPerformanta(TClientDataSet& parameters, TDataSet& seriesSettings,
                                   const QString& series);
QString TipologieParamPerformanta(int code); ///< empty for a code without a name

// Rows
/// Appends the source's current row, as far as the target has its columns, with other values where
/// given.
void AppendValuesOfSameName(const TDataSet& source, TDataSet& target,
                            const QHash<QString, QVariant>& otherValues = {});
/// Answers whether there were any.
bool DeleteRowsWhere(TDataSet& table, const std::function<bool(const TDataSet&)>& condition);
