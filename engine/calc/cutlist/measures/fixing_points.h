#pragma once

#include "engine/model/fwd.h"
#include "engine/records/profile.h"
#include "foundation/geometry/points.h"

// Where mullions and hardware are fixed along a bar, for the machines.

/// In the order of `Cota`, before those that have the same; not if the first of those has its
/// angle.
void AdaugaLegT(TArrayOfLegT& points, const TLegT& point);

/// The stretch along which fixing points are counted. `Offset` is how far the bar reaches beyond
/// its start.
struct TStretch {
    TPointD Start, End;
    double Offset = 0;
};
/// The ends of the mullions in an opening, at any depth, that lie on the line of a side.
TArrayOfLegT LegTPeLatura(const TOchi& opening, const TLatura& side, const TStretch& stretch);

/// What a bar carries of a sash's hardware.
enum class THardwareMount {
    Frame, ///< the keeps of sashes that close on it, and their pieces that are screwed to it
    Sash,  ///< the other pieces of the sash that it belongs to
};
/// Adds those that are marked to be shown, counted from the side's end, which stands at `offset`.
void AdaugaBlocatoriLegT(TArrayOfLegT& points, const TLatura& side, THardwareMount mount,
                         double offset);
