#pragma once

#include "engine/designdb/offers/offer_state.h"
#include "engine/records/enumerations.h"

// An offer is marked as a firm order, as technically approved, and as passed into production. The
// first two hold the user's name, behind "--- " when the mark was taken back.

inline bool EsteCampMarcat(const QString& mark) {
    return !mark.isEmpty() && !mark.startsWith("---");
}
inline bool EsteAprobatTehnic(const QString& mark) {
    return EsteCampMarcat(mark);
}
inline bool EsteComandaFerma(const QString& mark) {
    return EsteCampMarcat(mark);
}
/// Nothing when there is no such offer.
std::optional<bool> EsteCampMarcatSQL(TDateLoc& db, const TOfferKey& offer,
                                      TTipCampMarcatOferte mark);

// These two answer why the user may not, where there is a text for that.
QString MarcheazaComandaFerma(TDateLoc& db, const TOfferKey& offer);
QString AnuleazaComandaFerma(TDateLoc& db,
                             const TOfferKey& offer); ///< not once it is in production

// Whether the user may is the caller's to ask.
void AprobaTehnic(TDateLoc& db, const TOfferKey& offer);
void RespingeTehnic(TDateLoc& db, const TOfferKey& offer); ///< not once it is in production

/// Whatever stands in the column becomes "X". A table in memory is written to its file each time
/// more than so many rows have changed.
void MarcheazaCuXPeCeleMarcate(TDateLoc& db, TDataSet& rows, const QString& column,
                               int applyUpdateCount);
