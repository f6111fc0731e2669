#pragma once

#include "engine/calc/consumption/consumption.h"

class TConsumptionRun;

/// All steps of one order's calculation, as the calculator's switches choose them.
void CalculateOrder(TConsumptionRun& run, const TConsum& calculator);
