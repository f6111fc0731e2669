#pragma once

#include "engine/model/fwd.h"
#include "engine/records/enumerations.h"
#include "foundation/geometry/points.h"

#include <QPoint>

/// Whether an item is drawn as it is seen from inside. `side` may leave that to the engine's state.
bool DesenVedereInterior(const TObjComanda& item, TTipViewSide side);
inline bool DesenVedereExterior(const TObjComanda& item, TTipViewSide side) {
    return !DesenVedereInterior(item, side);
}

// The room that the drawing of an item needs: on paper, in millimetres, for its dimension lines,
// and for the sections beside it. A panel has none of those.
int CoteWidthMM(const TObjComanda& item);
int CoteHeightMM(const TObjComanda& item);
double DxfWidth(const TObjComanda& item);
double DxfHeight(const TObjComanda& item);

/// The same room on paper for a pane and for a rebate.
inline constexpr TPointD GlassCoteMM{22, 15};
inline constexpr TPointD FaltCoteMM{22, 10};

// A window's drawing, at one pixel to the millimetre, starts with its sections and its additional
// profiles. These tell where its frame is in it, as it was drawn last.

double TotalLeftPaintWidth(const TFereastraUsa& window);
double TotalTopPaintHeight(const TFereastraUsa& window);

/// A point of the drawing in the window's own coordinates, in whole millimetres.
TPointD PointInWindow(const TFereastraUsa& window, const QPoint& onDrawing);
