#pragma once

#include "engine/drawing/paper/sheet.h"

// What is laid over a finished drawing. A window's marks take the sheet of its outline, a panel's
// that of the whole panel.

// Dimension lines: window_dimensions.cpp, panel_dimensions.cpp
TBounds TotalBox(const TFereastraUsa& window); ///< around its additional profiles
void DeseneazaCoteFerUsa(const TFereastraUsa& window, const TSheet& sheet,
                         const TDrawingOptions& options);
void DeseneazaCotePanou(const TPanou& panel, const TSheet& sheet, const TDrawingOptions& options);

// The selected opening: opening_marks.cpp
/// Red turns blue on a reddish profile.
void DeseneazaSelectie(const TOchi& opening, const TSheet& sheet, TColor colour, int penWidth);
void MarkSelectedOpenings(const TFereastraUsa& window, const TSheet& sheet,
                          const TDrawingOptions& options);
void DeseneazaCoteOchiSelectat(const TFereastraUsa& window, const TSheet& sheet,
                               TListaEditCote& edits);

// Mullions: mullion_marks.cpp
void DeseneazaNrBandouri(const TFereastraUsa& window, const TSheet& sheet);
void MarkWelds(const TFereastraUsa& window, const TSheet& sheet);
// These three are for the selected one, if there is one.
void MarkSelectedMullion(const TFereastraUsa& window, const TSheet& sheet);
void DrawMullionGuides(const TFereastraUsa& window, const TSheet& sheet); ///< along which it moves
void DrawMullionDimensions(const TFereastraUsa& window, const TSheet& sheet, TListaEditCote* edits);
