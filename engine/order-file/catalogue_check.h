#pragma once

#include "engine/model/fwd.h"
#include "engine/records/enumerations.h"

#include <QStringList>

class IGenericProgressBar;

/// Holds an order against today's catalogue. What that lists under an old code or name gets the new
/// one. Items of an unknown series are deleted; those with an unknown profile or glass too at
/// tvcComplet, where the answer is always true, while the lighter level answers false. The engine's
/// messages tell what was found, and `deleted` takes the names of the items that went.
bool VerificaComandaOK(TComandaCFU& order, TTipVerificareComanda level,
                       IGenericProgressBar* progress = nullptr, QStringList* deleted = nullptr);
