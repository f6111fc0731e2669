#pragma once

#include "engine/model/fwd.h"

/// Makes an item in so many pieces. Its accessories are counted anew, and in a panel each further
/// piece gets a place. A window of a panel stays as it is where the settings allow only one.
void SetNrBucati(TObjComanda& item, int value);
