#pragma once

#include "engine/hardware/set_layout.h"
#include "engine/model/fwd.h"

/// Lays a sash's hardware out along its rebate, without painting: the set's rows get their lengths
/// and places, and the sash its FPCotaManerDinDesen. engine/hardware/set_drawing.h draws the
/// answer.
THardwareLayout LayOutHardware(TRama& sash);

/// The same for all sashes of a window that open.
void LayOutHardware(const TFereastraUsa& window);

/// The same for the active leaf of its pair.
void DeseneazaFeroneriaDinSetDoarPentruCalcul(TRama& sash);
