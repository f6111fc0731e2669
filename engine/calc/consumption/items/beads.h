#pragma once

#include "engine/model/fwd.h"

class TConsumptionRun;

/// What holds a pane on each side: setting blocks, beads and gaskets, as the series has them for
/// the thickness of the glass. The opening keeps their codes.
void ConsumSipciSiGarnituriOchi(TConsumptionRun& run, TOchi& opening);
