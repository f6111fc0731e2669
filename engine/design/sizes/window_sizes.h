#pragma once

#include "engine/model/window.h"

// False when a sash's hardware doesn't fit any more. Only a rectangular window takes it: a shaped
// one is built anew, and a panel's size follows what it holds.
bool SetWidth(TObjComanda& item, double value);
bool SetHeight(TObjComanda& item, double value);

// The size with the additional profiles. A shaped window is built anew and replaced in its panel or
// order, so use the window that is answered; one that has neither stays as it is.
TFereastraUsa& SetTotalWidth(TFereastraUsa& window, double value);
TFereastraUsa& SetTotalHeight(TFereastraUsa& window, double value);
TFereastraUsa& SetTotalWidthAndHeight(TFereastraUsa& window, double width, double height);

void RecalculeazaMargini(TFereastraUsa& window); ///< the sizes of a shaped one, from its outline
/// The same, and the contours, glazing bars, hardware and additional profiles of an undivided one.
void FollowChangedOutline(TFereastraUsa& window);

// Move the selected corner of the outline.
void SetXPunctLaturaSelectata(TFereastraUsa& window, double value);
void SetYPunctLaturaSelectata(TFereastraUsa& window, double value);

/// Moves the selected mullion of a rectangular window to a point, whose X is as the viewer sees it.
/// False when a sash gets no hardware then.
bool SeteazaPozitieBandouSelectat(TFereastraUsa& window, const TPointD& point);

// The place of piece `nr` (places.h), or of the selected one. These four mark the window, and its
// panel as arranged by hand.
void SetLeft(TFereastraUsa& window, int nr, double value);
void SetTop(TFereastraUsa& window, int nr, double value);
void SetLeftSel(TFereastraUsa& window, double value);
void SetTopSel(TFereastraUsa& window, double value);

// The two sections through FPunctSectiune
void CalculeazaSectiuni(TFereastraUsa& window);
void CalculeazaSectiuniDacaSuntVide(TFereastraUsa& window);
