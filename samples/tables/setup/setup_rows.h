#pragma once

#include "samples/plant/plant.h"
#include "samples/tables/row_writer.h"
#include "tracking/schema/table_names.h"

namespace sample {

/// What an administrator sets up: workstations, questions, configurations of browser clients and
/// hand-helds.
void WriteSetup(TRowWriter& writer, const TOVTarkonTableNames& names);
/// The settings that all browser workstations share.
void WriteCommonSettings(TDbConnection& connection, const TOVTarkonTableNames& names);

} // namespace sample
