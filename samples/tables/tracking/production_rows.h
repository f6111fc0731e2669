#pragma once

#include "samples/plant/plant.h"
#include "samples/tables/row_writer.h"
#include "tracking/schema/table_names.h"

namespace sample {

/// What is there once of an order, delivery or export.
void WriteProduction(TRowWriter& writer, const TOVTarkonTableNames& names, const TPlant& plant);

/// The operation log of a year, in the order of time.
void WriteLog(TRowWriter& writer, const TOVTarkonTableNames& names, const TPlant& plant, int year);

} // namespace sample
