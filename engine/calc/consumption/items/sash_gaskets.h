#pragma once

#include "engine/model/fwd.h"

class TConsumptionRun;

/// The inner, middle and outer gasket along the opening that holds a sash.
void ConsumGarnituriCercevea(TConsumptionRun& run, TOchi& opening);
