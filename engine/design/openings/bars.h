#pragma once

#include "engine/core/seams/rules.h"
#include "engine/functions/colours.h"
#include "engine/model/fwd.h"

// The bars around an opening, as the catalogue is asked about them.

TLocBagheta LocBagheta(const TOchi& opening); ///< for DeterminaCulBazaBaghetaIntExt

/// Whether a profile changes its inner and outer faces in a window whose frame is turned, or isn't.
bool InverseazaProfilIntExt(const TProfil& profile, bool windowIsInverted, const TOchi* opening);

/// The steels of a bar of `place.Ochi`: from the order's cut list, or else by the link rules.
TArrayOfTCodOtelDXF ArmaturiProfil(TProfil profile, const TLocProfil& place);
