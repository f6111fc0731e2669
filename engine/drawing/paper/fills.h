#pragma once

#include "engine/drawing/paper/sheet.h"

struct TProfil;

/// Of the face that is seen.
TColor SeenColour(const TSheet& sheet, const TProfil& profile);

/// The profile's texture along a bar at this angle, or else its colour.
void SeteazaBrushProfil(const TSheet& sheet, const TProfil& profile, double angle);

/// The brush for a bar: the highlight if it is the marked one, its own in colour, else white. The
/// pen becomes one that shows on it.
void SetBarTools(const TSheet& sheet, const TDrawingOptions& options, const TProfil& profile,
                 double angle);

/// Covers an outline with the middle of a plate's picture, if the order has one under that name.
/// `box` is that of the outline.
void DeseneazaImaginePlaca(const TSheet& sheet, const QString& name, const TContour& outline,
                           const TBounds& box);
