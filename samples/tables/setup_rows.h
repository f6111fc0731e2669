#pragma once

#include "samples/plant/plant.h"
#include "samples/tables/row_writer.h"
#include "tracking/schema/table_names.h"

namespace sample {

/// What an administrator sets up: workstations, questions, configurations of browser clients and
/// hand-helds. Users are apart: their badges are hashed with the salt of the database.
void WriteSetup(TRowWriter& writer, const TOVTarkonTableNames& names);
void WriteWorkers(TDbConnection& connection, const TOVTarkonTableNames& names);

} // namespace sample
