#pragma once

#include "engine/model/fwd.h"

class TConsumptionRun;

/// The metres of a pane's glazing bars, and the pieces that join and end them.
void ConsumSprosuri(TConsumptionRun& run, const TSprosuri& bars);
