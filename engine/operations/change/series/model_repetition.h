#pragma once

#include "engine/model/fwd.h"

/// Divides a window that has only its frame as the model is divided, and gives it the model's
/// sashes and glazing bars, all in its own series. With `takesGlass` it also gets the model's
/// glass, if the default glass of the two is equally thick. Raises Exception when a mullion or a
/// sash doesn't fit.
void RepeatOpenings(TFereastraUsa& window, const TFereastraUsa& model, bool takesGlass);

/// The number of the window's opening that lies nearest to one of the model's, and is of its kind;
/// 0 without one.
int OchiCelMaiApropiat(int nrOchi, const TFereastraUsa& window, const TFereastraUsa& model);
