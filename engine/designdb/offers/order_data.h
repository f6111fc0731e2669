#pragma once

#include "engine/designdb/offers/offer_state.h"
#include "engine/designdb/statements.h"

class TComandaCFU;

// An order's file and its rows both tell its client and its offer. Users edit the rows in their
// lists, so these win. Without a design database, a table or a row, the order stays as it is.

TOfferKey OfferKeyOf(const TComandaCFU& order); ///< in the table of its year

// Reading. An error is logged; only a lost connection raises.

/// For an order that comes from no list only if `obligatoriu`.
void CitesteDateClientDinTabel(TComandaCFU& order, bool obligatoriu);
void SeteazaIDUnicClientSiCitesteDateClientDinTabel(TComandaCFU& order,
                                                    const QString& idUnicClient);
bool CitesteDateOfertaDinTabel(TComandaCFU& order); ///< whether the offer has a row

// Writing. A save writes only what has changed in the order since it was read or saved: in the
// rows, others may have changed the rest.

/// Its client, internal codes, remark, dates, dealer and sales point, which users edit.
TRowValues EditedColumns(const TComandaCFU& order);
TRowValues OnlyChanged(const TComandaCFU& order, TRowValues values);
void RememberAsStored(TComandaCFU& order); ///< it and its row agree now

/// Its delivery address, dealer and sales point, to the offer and all orders that were made of it.
void SalvarePartialDateOfertaInTabel(const TComandaCFU& order);
void ActualizeazaPeServer_DataMontaj(TComandaCFU& order);
