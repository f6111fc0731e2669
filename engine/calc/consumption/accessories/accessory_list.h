#pragma once

#include "engine/model/fwd.h"

#include <QString>

class TConsumptionRun;

/// Each accessory as an element below the one in hand. Their link lists find the profiles of that
/// series.
void ConsumListaAccesorii(TConsumptionRun& run, TAccesorii& accessories, const QString& series);

/// The order's own, into its tables, once its windows are there.
void ConsumAccesoriiComanda(TConsumptionRun& run);
