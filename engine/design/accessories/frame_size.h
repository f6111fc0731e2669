#pragma once

#include "engine/model/fwd.h"
#include "engine/records/profile.h"
#include "foundation/geometry/points.h"

#include <optional>

/// A width and a height, and the profiles at whose backs they end.
struct TFrameSize {
    TPointD Size;
    const TProfil* St = nullptr;
    const TProfil* Sus = nullptr;
    const TProfil* Dr = nullptr;
    const TProfil* Jos = nullptr;
};

/// Across the outer frames of its windows, without additional profiles; none without windows.
std::optional<TFrameSize> DeterminaDimensiuniDoarCuFerUsi(const TPanou& panel);
