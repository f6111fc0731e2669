#pragma once

#include "engine/model/fwd.h"
#include "engine/records/enumerations.h"

#include <QString>

// Whether an order may be changed, by its marks in the database and the user's rights.

/// Raises EDoNotSendException when the offer has no row.
bool EsteCampMarcatSQL(const TComandaCFU& order, TTipCampMarcatOferte mark);
inline bool EsteComandaFermaSQL(const TComandaCFU& order) {
    return EsteCampMarcatSQL(order, tcmoComandaFerma);
}
inline bool EsteAprobatTehnicSQL(const TComandaCFU& order) {
    return EsteCampMarcatSQL(order, tcmoAprobatTehnic);
}
inline bool EsteTrecutInProductieSQL(const TComandaCFU& order) {
    return EsteCampMarcatSQL(order, tcmoTrecutInProductie);
}
bool OfertaExistaInListaOferteDupaDataTabelOferta(const TComandaCFU& order);

/// Makes it read-only when the user may not change it; never the other way.
void PuneOfertaPeReadOnlyDacaEsteCazul(TComandaCFU& order);
/// What the user is told of an offer whose marks keep it from being changed; nothing for another.
QString WhyMarksForbidChanges(const TComandaCFU& order);

bool VerificaCodIntern(const TComandaCFU& order); ///< see offers/internal_codes.h
