#pragma once

#include "engine/model/fwd.h"

#include <QString>

class TConsumptionRun;

// Installing on the site.

/// In a panel only the labour of its glass and sashes; the rest is the panel's.
void ConsumMontajFerUsa(TConsumptionRun& run, TFereastraUsa& window);
void ConsumMontajPanou(TConsumptionRun& run, TPanou& panel);
