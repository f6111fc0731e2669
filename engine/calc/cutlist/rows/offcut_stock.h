#pragma once

#include "engine/calc/cutlist/measures/bar_parts.h"

class TOVEngineBase;

/// The design database's stock and optimiser settings whose numbers the machines' settings name.
/// Without machines, or without a database, there is none.
TOffcutStock OffcutStockOf(TOVEngineBase& engine, const TDataSet* machineSettings);
