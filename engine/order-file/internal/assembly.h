#pragma once

#include "engine/model/window.h"

class TOrderReading;

// Files hold a window's openings and frames in two flat lists, linked by their numbers, and of its
// geometry only what can't be computed. Both layouts come here to make a window of that.

/// Only the links downwards count; those to a parent follow from them.
struct TOpeningLinks {
    std::vector<int> Children;
    int Sash = -1;
};

struct TLooseOpening {
    std::unique_ptr<TOchi> Opening;
    TOpeningLinks Links = {};
};

struct TLooseFrame {
    std::unique_ptr<TRama> Frame;
    int Root = -1;
};

struct TLooseParts {
    std::vector<TLooseOpening> Openings;
    std::vector<TLooseFrame> Frames; ///< the outer one first
};

/// Gives the window its tree, if the parts are one: each with a number of its own and hanging in
/// one place, with a mullion between each two children, and all with a shape or none.
bool AssembleWindow(TFereastraUsa& window, TLooseParts parts);

/// After its fields are read: a place for each of its pieces, and its size without additions.
void CompleteSizes(TFereastraUsa& window, TOrderReading& reading);

/// After its sides and lines are read: lines of the older kind get their equations, and the corners
/// are computed.
void CompleteShape(TFormaNereg& shape);

/// Computes where mullions end. One that doesn't fit goes, with all that it divides.
void FindEndsOfMullions(TFereastraUsa& window);
