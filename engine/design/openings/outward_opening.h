#pragma once

#include "engine/model/fwd.h"

/// Whether a sash in this opening may open outward. A series may allow that only directly in the
/// outer frame, for one leaf or for a pair.
bool Ccv_DeschidereExteriorPermisaInOchi(const TOchi& opening);
