#pragma once

#include "engine/model/fwd.h"
#include "engine/records/enumerations.h"
#include "foundation/geometry/points.h"

// What a shaped opening derives from its sides; for a rectangular one these do nothing. A divided
// opening has no contours, and one that holds a sash only the inner one.

/// The corners of its sides at the levels, with its sash and the opening around its frame.
void CalculeazaPuncteInterioare(TOchi& opening);

/// The same, then its three contours, and the ends of its glazing bars.
void Reface_FormaNCote(TOchi& opening);

void Reface_FormaNC_Int(TOchi& opening);
void Reface_FormaNC_Geam(TOchi& opening); ///< smaller by FDifC_Geam and FDifC_GeamAccSus
void Reface_FormaNC_Total(TOchi& opening);

/// By how much its glass is smaller on each side.
void SetDifC_Geam(TOchi& opening, double value);

/// The shortest edge that the bars around an opening leave open at a level: 0 where bars touch, and
/// less where they overlap.
double ShortestEdge(const TOchi& opening, TTipCotaProfil level);

/// The size of a glazed opening's contour at cpInt, cpGeam or cpTotal, as its bars leave it.
TPointD DimensiuniContur(const TOchi& opening, TTipCotaProfil level);
