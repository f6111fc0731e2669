#pragma once

#include "engine/model/window.h"

// The mullions and transoms of a window, by the identifiers of their profiles.

int IndexBandou(const TOchi& opening, int idUnicProfil); ///< among those of this opening; or −1
std::optional<TBandouSort> BandouDupaID(const TFereastraUsa& window, int idBandou);
TImpartLat* ImpartLatBandou(const TFereastraUsa& window, int idBandou);  ///< only with a shape
double LungimeAxBandouDupaID(const TFereastraUsa& window, int idBandou); ///< 0 without one

// The smallest opening that touches it from a side
TOchi* OchiSusBandou(const TFereastraUsa& window, int idBandou);
TOchi* OchiJosBandou(const TFereastraUsa& window, int idBandou);
TOchi* OchiStBandou(const TFereastraUsa& window, int idBandou);
TOchi* OchiDrBandou(const TFereastraUsa& window, int idBandou);
