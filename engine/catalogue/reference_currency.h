#pragma once

#include "platform/data/dataset.h"

/// In a table of currencies, the one whose rate is 1 measures all others. As long as the answer
/// lives, edits leave its name and rate as they are. Takes the table's BeforeEdit and BeforePost.
[[nodiscard]] TSubscription GuardReferenceCurrency(TDataSet& currencies);
