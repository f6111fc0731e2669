#pragma once

#include "engine/records/enumerations.h"

#include <functional>

class TDataSet;

// The rows of a sash's hardware set. A row counts for the active leaf of a pair, or for the other.

/// The order of a new set, in which two sets are compared too.
inline constexpr char hardwareSetOrder[] =
    "Cod;CantitateInit;NrCrt;Latura;Referinta;Cota;CotaProcent;ID";

// Whether the current row is such an article of this leaf, and some of it is used.
bool EsteManer(const TDataSet& set, bool activeLeaf);
bool EsteCasetaManer(const TDataSet& set, bool activeLeaf);
bool EsteBroasca(const TDataSet& set, bool activeLeaf);
bool EsteButuc(const TDataSet& set, bool activeLeaf);
bool EsteBalamaUsa(const TDataSet& set, bool activeLeaf);
bool EsteMecanismStulp(const TDataSet& set, bool activeLeaf);
bool EsteCremonSauBroasca(const TDataSet& set, bool activeLeaf);
/// By the quantity that the set came with.
bool EsteCremonSauBroasca_OriginalInSet(const TDataSet& set, bool activeLeaf);

// Go to the first such row, or to the end.
bool LocateTipArticol_RO_CasetaManer(TDataSet& set, bool activeLeaf);
bool LocateTipArticol_RO_Broasca(TDataSet& set, bool activeLeaf);
bool LocateTipArticol_RO_Butuc(TDataSet& set, bool activeLeaf);
bool LocateTipArticol_RO_BalamaUsa(TDataSet& set, bool activeLeaf);
bool LocateTipArticol_RO_MecanismStulp(TDataSet& set, bool activeLeaf);
bool LocateTipArticol_RO_CremonSauBroasca(TDataSet& set, bool activeLeaf);
bool LocateTipArticol_RO_CremonSauBroasca_OriginalInSet(TDataSet& set, bool activeLeaf);
bool LocateTipArticol_RO_Maner(TDataSet& set, bool activeLeaf);

/// The handle on a side. `sideOf` tells what a word of the column "Latura" means for this sash.
bool LocateTipArticol_RO_Maner(TDataSet& set, bool activeLeaf, TPozitieProfilSDSJ side,
                               const std::function<TPozitieProfilSDSJ(const QString&)>& sideOf);
// The handle on the inner or the outer face.
bool LocateTipArticol_RO_ManerInt(TDataSet& set, bool activeLeaf, TDeschidereIntExt direction);
bool LocateTipArticol_RO_ManerExt(TDataSet& set, bool activeLeaf, TDeschidereIntExt direction);

// Both leave the set ordered by "Sortare", and answer its greatest ID, or −1 without rows.

/// Gives a new ID to the rows that have none or repeat one. A set with an ID 0 is an older one.
int SeteazaIDulInSetulDeFeronerie(TDataSet& set);
/// Numbers all rows from 1, those that the set came with first.
int SeteazaIDulInSetulDeFeronerieVechi(TDataSet& set);
