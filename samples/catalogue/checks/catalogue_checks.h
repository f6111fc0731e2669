#pragma once

#include <QStringList>

class TOVEngineBase;

/// What looks like a mistake in an engine's catalogue, in terms of the text files that it is made
/// of:
///
///     series/V65/Profile.table: row 3 (V65.201), C_Buza: it laps over V65.101 by 4 mm, not by 6 to
///     8
///
/// These are warnings: the limits are those of the sample. PackCatalogue refuses what can't work.
QStringList CatalogueWarnings(TOVEngineBase& engine);
