#pragma once

#include "engine/designdb/lists/blobs.h"
#include "engine/designdb/schema/table_names.h"
#include "engine/plans/bar_plan.h"

// Saved optimisations. Each month has its table, in which their numbers start anew: so one is named
// by its month and its number.

// Point uqOptimizari at them, and leave it closed; false when the month has no table.
/// `orderBy` is the end of the statement: "ORDER BY NrOpti DESC".
bool SeteazaSQLQueryOptimizari(TDateLoc& db, const QDateTime& month, const QString& orderBy = {},
                               bool createsMissing = false);
bool SeteazaSQLQueryOptimizariCuNrOpti(TDateLoc& db, const QDateTime& month, int nrOpti);

/// From `rows` when they have the column; they then stand on that optimisation.
TBlob SalveazaInStreamCampDinOptimizari(TDateLoc& db, const QDateTime& month, int nrOpti,
                                        const QString& column, TDataSet* rows = nullptr);

/// The year's table of the windows that were optimised; answers its name.
QString CreateTableFerOptiAnterior_DacaNuExista(TDateLoc& db, const QDateTime& year);

struct TOptimizareSalvata {
    QDateTime Month;
    int NrOpti = 0;
    int NrFisierCNC = 0;
    int NrStoc = 1;
};
/// Deletes it, also from production tracking, and undoes what its plan did to the stock: all or
/// nothing. Raises Exception when a later one cuts an offcut that it left. `stock` is a query on
/// the main connection. `inregActiune` runs before the commit.
void StergeCompletOptimizarea(TDateLoc& db, const TOptimizareSalvata& optimisation,
                              const TArrayOfTListaProfile& plan, TQuery& stock,
                              const std::function<void()>& inregActiune = {});

// Files that are written for the machines. The folder ends with its separator.

QString NumeFisierInexistent(const QString& folder, const QString& prefix,
                             const QString& extension); ///< the first free "prefix (1).extension"
void StergeFisiere(const QString& folder, const QString& prefix, const QString& extension);
