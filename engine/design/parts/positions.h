#pragma once

#include "engine/model/fwd.h"
#include "engine/records/enumerations.h"

class TProfilSupLatura;

// Where sides and mullions stand.

/// Of the same bar and between the same points, within 0.1, in either direction.
bool LaturiIdentice(const TLatura& a, const TLatura& b);

/// The side of its window or panel on which an additional profile stands.
TLatura* LaturaPrSupLat(const TObjComanda& owner, const TProfilSupLatura& bar);

/// As which side a mullion is cut: a transom as the top one, an upright one as the left one, but a
/// French mullion behind the inactive leaf as the right one. None for a slanted one.
TPozitieProfilSDSJ PozitieProfilBandouSDSJ(const TOchi& opening, int indexBnd);

/// From 0 (level) to below 180, counter-clockwise, to one decimal; −1 without one or without a
/// shape.
double UnghiAbsolutBandouSelectat(const TFereastraUsa& window);
