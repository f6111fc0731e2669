#pragma once

#include "engine/model/fwd.h"

class TConsumptionRun;

/// All articles of a window or panel that stands in the order itself, into the order's tables.
void CalculateItem(TConsumptionRun& run, TObjComanda& item);

/// The articles that a window's options add once the whole order is known.
void CalculeazaOptiuniSelFerUsa(TConsumptionRun& run, TFereastraUsa& window);
