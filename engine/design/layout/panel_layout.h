#pragma once

#include "engine/design/parts/view.h"
#include "engine/model/panel.h"

/// The one step after a window, a coupling profile or an additional profile has come, gone or
/// changed, once that is whole. The parts stand side by side again, unless they were arranged by
/// hand; a coupling profile stays as long as a window or column beside it, if it was so; and the
/// outline, the additional profiles and the accessories follow.
void FollowChangedParts(TPanou& panel);
void FollowInPanel(const TFereastraUsa& window); ///< the same, if it stands in a panel

/// Lines up the pieces of its windows and its coupling profiles, which take turns: after an upright
/// profile a new column begins, after a level one the column goes on. It is as wide as its widest
/// window. What was arranged by hand moves only if it is `obligatoriu`. The outline follows, with
/// what is around it.
void ExecutaAliniereFerestre(TPanou& panel, bool obligatoriu);
/// The places of its pieces, without laying out.
void AssignLeftTop(TFereastraUsa& window, const TFereastraUsa& source);
/// For one that was made after another: the places of its parts, and whether they were arranged by
/// hand.
void TakePlacesOfParts(TPanou& panel, const TPanou& source);
TPointD InnerCorner(const TPanou& panel); ///< where its parts begin
/// Moves the parts to where the additional profiles end, and measures the accessories across it.
void PlaceParts(TPanou& panel);

// Its outline
void AjusteazaFormaNereg(TPanou& panel); ///< to what it holds
/// The same with all that follows, if it doesn't fit: after a file was read, or once a panel is no
/// longer held at its size.
void FitOutline(TPanou& panel);
bool FormaNeregEsteLaMinim(const TPanou& panel); ///< still 1 by 1

// With the sections beside it
inline double TotalWidthPlusDxf(const TPanou& panel) {
    return panel.TotalWidth() + DxfWidth(panel);
}
inline double TotalHeightPlusDxf(const TPanou& panel) {
    return panel.TotalHeight() + DxfHeight(panel);
}
