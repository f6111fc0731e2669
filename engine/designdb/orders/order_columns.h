#pragma once

#include "engine/designdb/statements.h"
#include "engine/model/fwd.h"

// What the rows of the lists say of an order, so that nobody has to open its file.

/// Its client's code and names, totals, percentages, colours and what it is made of: for every
/// list.
TRowValues SummaryColumns(TComandaCFU& order);
TRowValues OfferSummaryColumns(TComandaCFU& order); ///< those, and what only offers have
TRowValues OrderSummaryColumns(TComandaCFU& order); ///< those, and what only orders have

/// The plant's own columns of a list that are gathered from the order, or hold one of its prices.
TRowValues AdaugaCampuriSupCuParametriPtScriere(TComandaCFU& order, const QString& table);

QByteArray PackedConsumption(const TComandaCFU& order); ///< of its elements, for the column Consum
QString CreatorOfCopy(const TComandaCFU& order);        ///< "12345-ana": installation and user
QString NumeFisierSalvat(const TComandaCFU& order);     ///< see offers/new_offer.h
