#pragma once

#include "engine/drawing/dimension_edits.h"

class TSprosuri;

/// Moves the selected bar, or one of its ends. A value that would take it out of the light, or
/// leave nothing of it, changes nothing.
void EditCotaKeyDown(TSprosuri& bars, const TEditCota& edit, int value);

/// That end of the selected bar goes back to the first bar that crosses it, if one does.
void ShortenToNextBar(TSprosuri& bars, bool firstEnd);
