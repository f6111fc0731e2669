#pragma once

#include "engine/model/coupling_profile.h"

// Changes of a coupling profile, which its panel follows.

void SetProfil(TProfilLegatura& bar, TProfil profile); ///< its thickness, too
void SetLungime(TProfilLegatura& bar, double value);
void SetGrosime(TProfilLegatura& bar, double value);
void SetLeft(TProfilLegatura& bar, double value); ///< these two mark the panel as arranged by hand
void SetTop(TProfilLegatura& bar, double value);
