#pragma once

#include "samples/plant/plant.h"
#include "samples/tables/row_writer.h"

namespace sample {

/// The design database's optimisations with their reports, profile stock and remnants.
void WriteStock(TRowWriter& writer, const TPlant& plant);

} // namespace sample
