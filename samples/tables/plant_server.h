#pragma once

#include "platform/data/connection.h"

namespace sample {

// The private server of `./run`, which TEST_POSTGRES tells. Without it they raise Exception.

inline constexpr char DesignDatabase[] = "orvanta";

TConnectionSettings PlantServer();
TConnectionSettings PlantDatabase();

} // namespace sample
