#pragma once

#include "samples/plant/bars.h"

namespace sample {

// What is stored of a bar optimisation.

/// The plan that the optimiser reads again: XML in a ZIP archive.
QByteArray ZippedPlan(const TOptimisation& optimisation);
/// PDF: each bar with its pieces, and the totals of each profile.
QByteArray BarReport(const TOptimisation& optimisation);
QByteArray TotalsReport(const TOptimisation& optimisation);

} // namespace sample
