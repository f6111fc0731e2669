#pragma once

#include "engine/designdb/statements.h"

class TComandaCFU;

// Each save of an offer or order adds a line to the column Salvari of its row: when, and by whom.
// So its length tells whether anybody has saved it since, this or another program.

struct TRowKey {
    QString Table;
    TColumnValue Key;
};
TRowKey RowKeyOf(const TComandaCFU& order); ///< of an order that came from a list

qint64 LungimeSalvari(TDateLoc& db, const TRowKey& row); ///< 0 for a missing one
QString UltimaSalvare(TDateLoc& db, const TRowKey& row); ///< "2024-03-01 10:25:07 ana"

/// The update then changes only a row whose list of saves is so long.
TBoundSQL UnlessSavedSince(TBoundSQL update, TDialect dialect, qint64 lungimeSalvari);
