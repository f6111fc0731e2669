#pragma once

#include "platform/data/connection.h"
#include "samples/plant/plant.h"

namespace sample {

/// Makes the tables of the design database and of the tracking database in an empty database, and
/// fills them with the plant. Large ones are written by several threads.
void MakePlantDatabase(const TConnectionSettings& database, const TPlant& plant, int threads = 1);

/// Changes when plants would come out differently, by their rows or by their tables.
QString GeneratorFingerprint();

} // namespace sample
