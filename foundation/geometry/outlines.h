#pragma once

#include "foundation/geometry/circles.h"

/// An edge of an area: the segment between its ends, or an arc over it.
struct TOutlineEdge {
    TPointD P1;
    TPointD P2;
    TCerc Cerc = {}; ///< all zero for a segment
    int DirBolta = 0;
};
/// Each edge begins where the one before it ends.
using TOutlineEdges = std::vector<TOutlineEdge>;

TPointD Apex(const TOutlineEdge& edge); ///< the middle of the arc, or of the segment

/// How far a point lies from the nearest edge: inside more than 0, outside less.
double DepthWithin(const TOutlineEdges& area, const TPointD& point);

/// Whether the edges run clockwise around something, and none meets another but its neighbours.
bool EnclosesArea(const TOutlineEdges& edges);
