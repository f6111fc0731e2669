#pragma once

#include "engine/drawing/view.h"
#include "engine/model/fwd.h"

// One part of a window with its dimensions, for those who make it. Its top left corner comes to the
// view's. Nothing is drawn for a number that has no such part.

/// The sash in an opening at its rebate, and how it opens.
void DeseneazaFormaFalt(const TFereastraUsa& window, const TDrawingView& view, int nrOchi);

/// A pane that is no rectangle: its sides, its arches and, if asked, its odd angles.
void DeseneazaFormaNeregUmpl(const TFereastraUsa& window, const TDrawingView& view, int nrUmplutura,
                             bool withAngles);

/// A pane that has glazing bars.
void DeseneazaSprosuriUmpl(const TFereastraUsa& window, const TDrawingView& view, int nrUmplutura,
                           bool inColour);

/// Any pane, with the glazing bars that it has.
void DeseneazaGeam(const TOchi& opening, const TDrawingView& view, bool inColour);
