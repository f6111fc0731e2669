#pragma once

#include "engine/records/enumerations.h"

/// Whether cross-sections are drawn beside windows and beside panels.
struct TSetariDesenSectiuni {
    TShowCrossSection PeFerUsa = TShowCrossSection::None;
    TShowCrossSection PePanou = TShowCrossSection::None;
    bool LiniiSectiuni = true; ///< with the lines along which they are cut

    bool operator==(const TSetariDesenSectiuni&) const = default;
};
