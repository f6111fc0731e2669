#pragma once

#include "engine/model/fwd.h"

#include <QString>

class TConsumptionRun;

// Installing on the site. A kind of installation has a link list, and the usual labour comes with
// it unless that list begins with "<OnlyFunctions>".

/// Whether a kind of installation of the current series is charged.
bool TipMontajCuManopera(const TConsumptionRun& run, const QString& kind);

/// In a panel only the labour of its glass and sashes; the rest is the panel's.
void ConsumMontajFerUsa(TConsumptionRun& run, TFereastraUsa& window);
void ConsumMontajPanou(TConsumptionRun& run, TPanou& panel);
