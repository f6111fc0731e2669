#pragma once

#include "engine/records/enumerations.h"

// Units of measure, which are Romanian words in any letter case.

bool RO_UM_EsteBucata(const QString& unit);     ///< it counts pieces
bool RO_UM_EsteDimensiune(const QString& unit); ///< a length, an area, a volume, a weight, a time

/// "buc", "per" or "set", in small letters: the units of articles that are bought by the piece.
bool IsPieceUnit(const QString& unit);

// What an accessory's quantity means. That of a profile sold by the metre counts pieces.
bool RO_UM_CantCaBucata(const QString& unit, TTipSursaAccesoriu source);
bool RO_UM_CantCaDimensiune(const QString& unit, TTipSursaAccesoriu source);
