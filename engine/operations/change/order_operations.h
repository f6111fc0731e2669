#pragma once

#include "engine/model/glazing_bars.h"

// Changes that reach every window of an order, also those in its panels.

void SchimbaTipSprosuri(TComandaCFU& order, const TArticolSpros& article, double cTotal,
                        TCuloriSpros colours);

/// Straight sides of outer frames that no stock bar is long enough for become several equal ones.
/// Only in windows that are due for consumption; those are replaced in the order.
void ImparteProfileTocDacaSuntMaiLungiDecatBara(TComandaCFU& order);
