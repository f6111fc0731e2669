#pragma once

#include "engine/model/fwd.h"

class TBazaDateCDS;

/// What is seen of an item's profiles, in m², and their mean U.
struct TTransmitantaRama {
    double Af = 0;
    double Uf_mediu = 0;
    bool IsKnown = false; ///< the catalogue has the values that it takes
};

TTransmitantaRama TransmitantaRama(TBazaDateCDS& tables, const TObjComanda& item);
