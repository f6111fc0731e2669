#pragma once

#include "engine/drawing/view.h"
#include "engine/model/fwd.h"
#include "foundation/drawing/dxf.h"

// A window or a panel on a canvas. The view's corner is that of all that is drawn: sections and
// additional profiles included. Dimension lines stand to the right and below, in the room that
// CoteWidthMM and CoteHeightMM tell.
//
// A drawing lays the hardware out and chooses the mullions' fixings if that is due, and notes in
// the engine from which side it was seen. So those of one engine run one after another.

void Deseneaza(TFereastraUsa& window, const TDrawingView& view, const TDrawingOptions& options);
void DeseneazaPanou(TPanou& panel, const TDrawingView& view, const TDrawingOptions& options);
/// Whichever of the two it is.
void DrawItem(TObjComanda& item, const TDrawingView& view, const TDrawingOptions& options);

/// In millimetres, from its top left corner, with texts that suit a print at 1:10. Sashes that lie
/// behind the frame show only their light.
TOVDXF DrawItemAsDxf(TObjComanda& item, const TDrawingOptions& options = {.Color = false});

// The room that a window needs: in its own millimetres with its sections,
double TotalWidthPlusDxf(const TFereastraUsa& window);
double TotalHeightPlusDxf(const TFereastraUsa& window);
// and that of any item in pixels with its dimension lines.
double TotalWidthPlusCote(const TObjComanda& item, double dpi, double scara);
double TotalHeightPlusCote(const TObjComanda& item, double dpi, double scara);
// Millimetres on paper that a window's edits take besides.
int CoteEditWidthMM(const TFereastraUsa& window);
inline constexpr int CoteEditHeightMM = 9;

/// Whether a mullion can be dimensioned as in a rectangle: by one level or upright distance.
bool DesenCoteBandouDreptunghiular(const TOchi& opening, int indexBnd);

// What of a panel a placed order leaves out, and so fades: its own profiles, or anything at all.
bool DesenareTransparentaPrLegAdausTocAcc(const TPanou& panel);
bool DesenareTransparentaCote(const TPanou& panel);

// Glazing bars in an editor

/// The window faded, and over it the bars of its selected opening with the selected one's edits.
void DeseneazaOchiCuSprosuri(TFereastraUsa& window, const TDrawingView& view,
                             TListaEditCote* edits);
/// Marks the two that are picked for alignment on the item's drawing.
void DeseneazaSprosuriSelPtAliniere(const TFereastraUsa& window, const TDrawingView& view);
void DeseneazaSprosuriSelPtAliniere(const TPanou& panel, const TDrawingView& view);
