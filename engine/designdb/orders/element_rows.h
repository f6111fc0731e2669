#pragma once

#include "engine/designdb/statements.h"
#include "engine/model/fwd.h"

// On a server each offer leaves flat rows, which other programs read without opening its file: one
// for each element, and one for each article that an element consumes.

/// As the column Tip holds it.
enum class TTipElement {
    telmNedefinit,
    telmPanou,
    telmFereastra,
    telmUsa,
    telmUsaBalcon,
    telmAccesoriu,
    telmPrAdausToc,
    telmPrLeg,
    telmGeam
};

/// The rows for Elemente. A window's price is shared out (PretDesfasurat) among its glass, its
/// additional profiles and itself, by the cost of their materials; a panel's own likewise.
std::vector<TRowValues> ElementRows(const TComandaCFU& order);

/// Replaces the offer's rows in the three tables of a year, all or none; its labour minutes follow
/// the catalogue first. Nothing on SQLite, or for a year without tables.
void SalveazaInDateLocConsumElement(TComandaCFU& order, const QDateTime& year);
