#pragma once

#include "engine/designdb/schema/tables.h"

// What the tables of older versions need besides the columns and indexes that they lack.

void TakeOverOlderTables(TDateLoc& db); ///< those that had other names
/// Once for each server database: texts of 8 bits become Unicode.
void ConvertesteLaUnicode(TDateLoc& db);

struct TOlderTable : TPresentTable {
    std::vector<TIndexDef> Indexes; ///< apart from Def: they are made after all this
    TFieldDefs Found;               ///< its columns before the upgrade
    int Version = 0;                ///< of the data
};
void PrepareOlderTable(TDateLoc& db, const TOlderTable& table); ///< before it gets its columns
void FinishOlderTable(TDateLoc& db, const TOlderTable& table);  ///< after that
