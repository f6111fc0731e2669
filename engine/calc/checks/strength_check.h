#pragma once

#include "engine/model/fwd.h"

/// Whether the check will read the order's cut list, which the caller then makes first
/// (CalculareDimDebGenPtConsum).
bool TrebuieCalculatDimDebGenCom(const TComandaCFU& order);

/// Checks an order's mullions and coupling profiles against the wind, and its profiles, sashes,
/// glass and hardware against their limits, as far as each series asks for that. A bar that is too
/// weak gets a stronger steel. Warnings go to the engine's `MesajeWarn`; true when there are none.
bool VerificaRezistentaCom(TComandaCFU& order);
