#pragma once

#include "engine/model/fwd.h"

// Additional profiles that come with a window's frame. Both leave its flags as they are.

void AdaugaAdausTocInLocDeBuzaToc(TFereastraUsa& window); ///< each frame lip counts as one
void ConvertesteProfileSupOLD(TFereastraUsa& window);     ///< from the lists of older files
