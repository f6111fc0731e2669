#pragma once

#include "samples/plant/plant.h"
#include "samples/tables/row_writer.h"
#include "tracking/schema/table_names.h"

namespace sample {

/// Writes a launched order into the tracking tables of its year: its elements with what the
/// workstations did, its barcodes, and the documents of its week.
void WriteTrackedOrder(TRowWriter& writer, const TOVTarkonTableNames& names, const TPlant& plant,
                       const TOrder& order);

/// The labour that its windows take.
void WriteLabour(TRowWriter& writer, const TOVTarkonTableNames& names, const TOrder& order);

} // namespace sample
