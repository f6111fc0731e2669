#pragma once

#include "engine/calc/cutlist/rows/run.h"

// What the welding line does to a frame besides its corners. Both fill the welding list's new row.

/// Where it drills for hinges: at the corners of an outer frame, or at the bottom of a sash.
void FillDrilledHinges(TCutListRun& run, const TRama& frame);
/// The mullions that it welds in: the first two in each direction that span the frame.
void AdaugaCoteBandouri(TCutListRun& run, const TRama& frame);
