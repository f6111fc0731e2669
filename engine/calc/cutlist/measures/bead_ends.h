#pragma once

#include "engine/model/fwd.h"

#include <array>

/// How the beads around a pane meet in its corners.
struct TBeadJoint {
    bool Butts = false; ///< cut square on each other, where others are mitred
    bool LevelStandBack =
        false; ///< the level ones stand between the upright ones, not the other way
    double Depth = 0;
    double Under = 0; ///< the depth of the profile between the bead and its side
};

/// One end of a bead.
struct TBeadEnd {
    double Angle;    ///< of the cut
    bool StandsBack; ///< behind its neighbour, which runs through

    double TakenByNeighbour(double depth) const;
};

/// The ends of a bead that runs from the start of one side to the end of another: the same one, but
/// for an arch that is bent in one piece with its neighbours.
std::array<TBeadEnd, 2> EndsOfBead(const TLatura& first, const TLatura& last,
                                   const TBeadJoint& joint);

/// How much shorter than the side a piece is that lies so far inwards. At a step it runs on.
double LostInwards(const TLatura& side, double distance);
/// Of the whole piece there: an arch may be bent in one with its neighbours.
double LengthInwards(const TLatura& side, double distance);
