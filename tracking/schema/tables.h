#pragma once

#include "foundation/schema/table.h"
#include "tracking/schema/table_names.h"

// The tracking tables as data. What a column holds stands beside it in the description.

constexpr int NrMaximPosturi = 20;   ///< workstations that have columns of their own
constexpr int NrMaximIntrebari = 20; ///< Raspuns1 to Raspuns20
constexpr int NrMaximTexte = 20;     ///< Text1 to Text20
constexpr int NrMaximDocumente = 10; ///< Doc1 to Doc10
constexpr int NrMaximImagini = 10;   ///< Img1 to Img10
constexpr int NrMaximTabele = 10;    ///< Tab1 to Tab10
constexpr int LungimeLocatiiTrecute = 1000;
constexpr int LungimePachet = 20;

// What stands in Post1 … Post20 in place of a user's name. Elements pass automatically where a
// later workstation has read them; nobody is credited with that.
constexpr char PostNecitit[] = "NO";
constexpr char PostTrecutAutomat[] = "AUTO";

/// The tables that exist once.
std::vector<TTableDef> FixedTables(const TOVTarkonTableNames& names);
/// The tables of a year, under the names without it.
std::vector<TTableDef> YearlyTables(const TOVTarkonTableNames& names);
/// The tables of a week, under the names without it.
std::vector<TTableDef> WeeklyTables(const TOVTarkonTableNames& names);

/// Lets queries answer the columns of the tracking tables as they are spelled in the description.
void RegisterTrackingSpellings();
