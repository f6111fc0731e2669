#pragma once

#include "engine/model/side.h"

// Where the edges of neighbouring bars meet. Distances count inwards.

/// At the side's start, between it moved by d0 and the side before it moved by dSt.
TPointD CalculeazaPunctInterior(const TLatura& side, double d0, double dSt);
/// At its end, with the side after it moved by dDr.
TPointD CalculeazaPunctInterior2(const TLatura& side, double d0, double dDr);

/// Whether a bar that is cut square runs through the corner where a side starts. Where two bars
/// nearly run on into each other, it would end in a tip that no saw cuts, so both are mitred.
bool CanBeRunThrough(const TLatura& side);

/// Where edges that follow two neighbouring sides cross, nearest to a point. Of two crossings that
/// are as near, as beside a half circle, it is the one on the arch.
std::optional<TPointD> NearestCrossing(const TDreaptaSauCerc& edge1, const TDreaptaSauCerc& edge2,
                                       const TPointD& point, const TLatura& secondSide);

/// The sides that lie on a side, and that it lies on.
struct TAdjoiningSides {
    const TLatura* LCcv = nullptr;         ///< of the sash in its opening
    const TLatura* LRamaParinte = nullptr; ///< of the opening that holds its frame
};

// These store their results in the side.
void CalculeazaPuncteInterioare(TLatura& side, const TAdjoiningSides& adjoining = {});
void CalculeazaPunctInteriorTipCota(TLatura& side, TTipCotaProfil level,
                                    const TAdjoiningSides& adjoining = {});
void CalculeazaPunctInterior2TipCota(TLatura& side, TTipCotaProfil level,
                                     const TAdjoiningSides& adjoining = {});

/// From the inner edge of a side's bar to the outer edge of the sash on it: less than 0 by as much
/// as the sash laps over that bar.
double InsetOfSash(const TLatura& side, const TLatura& lCcv);

// From a side of an opening's inner contour to the side of the sash on it: FP1Ccv, FP2Ccv, and the
// height of the sash's arch once its ends are in place.
void CalculeazaPunctInteriorCcv_DeLaCotaInt(TLatura& side, const TLatura& lCcv);
void CalculeazaPunctInterior2Ccv_DeLaCotaInt(TLatura& side, const TLatura& lCcv);
double HBoltaCcv_DeLaCotaInt(const TLatura& side, const TLatura& lCcv);
