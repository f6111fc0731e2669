#pragma once

#include "engine/model/panel.h"

// Which way sashes open

/// Whether a sash in this opening may open outward. A series may allow that only directly in the
/// outer frame, for one leaf or for a pair.
bool Ccv_DeschidereExteriorPermisaInOchi(const TOchi& opening);

// A sash right in the outer frame opens so. Of a panel, that of an included window.
bool AreDeschidereExtInToc(const TObjComanda& item);
bool AreDeschidereIntInToc(const TFereastraUsa& window);

/// A door whose lowest sash opens outward. A panel isn't one, whatever is in it.
bool EsteUsaCuDeshidereExt(const TObjComanda& item);
