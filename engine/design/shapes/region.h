#pragma once

#include "engine/model/shape.h"

// The part of a divided outline that belongs to one child, on the outline itself or at a level.

/// A side of a region: a piece of one of the outline's sides, or a mullion's axis or face.
struct TRegionEdge {
    TPointD Start;
    const TLatura* Side = nullptr; ///< one of these two
    const TImpartLat* Line = nullptr;
    bool Backward = false; ///< from the line's end 2 to its end 1, so that it is its left face

    const TProfil& Profil() const { return Side ? Side->FProfil : Line->Profil; }
    int DirBolta() const;
    TCerc Circle(TTipCotaProfil level) const; ///< all zero for a straight edge
};
using TRegion = std::vector<TRegionEdge>;

/// The ends of a line's right or left face at cpInt, cpGeam or cpTotal, else those of its axis.
const TLineEnds& FaceEnds(const TImpartLat& line, bool left, TTipCotaProfil level);

/// Clockwise, beginning with the child's own line, which for the last child is the one before it.
/// Empty while the lines have no ends at that level, and between two that overlap there.
TRegion RegionOfChild(const TFormaNereg& divided, int child, TTipCotaProfil level);

/// Sides without profiles; each arch stays on its circle.
std::unique_ptr<TFormaNereg> ShapeOfRegion(TOVEngineBase& engine, const TRegion& region,
                                           TTipCotaProfil level);
