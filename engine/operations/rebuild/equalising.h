#pragma once

#include "engine/model/window.h"

class TStringTreeNode;

// Making openings of one row or column equal, between their axes or in their glass. A shaped window
// is built anew for that, with the reasons of a refusal under `messages`.

// The selected opening takes part, and those that are picked with it. Points are in the window's
// own millimetres.

/// Picks the opening at the point, or lets it go. Answers whether one was added; in a shaped
/// window, whether two or more are picked then.
bool SelecteazaOchiuriPtEgalizare(TFereastraUsa& window, const TPointD& point);
/// Answers the number of the opening that is picked or let go, or −1.
int SelecteazaOchiPtEgalizareFormaN(TFereastraUsa& window, const TPointD& point);

// For a window of an order. Each answers the one that stands in its place then.

TFereastraUsa& EgalizeazaOchiurileSelectateDupaAx(TFereastraUsa& window, TStringTreeNode* messages);
TFereastraUsa& EgalizeazaOchiurileSelectateDupaGeam(TFereastraUsa& window,
                                                    TStringTreeNode* messages);
/// The glass between all level mullions (ppORIZONTAL), or between all upright ones.
TFereastraUsa& EgalizeazaToateOchiurile(TFereastraUsa& window, TPozitieProfil pozBandou,
                                        TStringTreeNode* messages);
/// In the directions that it asks for.
TFereastraUsa& EgalizeazaToateOchiurileDacaSaBifat(TFereastraUsa& window,
                                                   TStringTreeNode* messages);

/// The same for a window that is being built aside: its order is left alone.
std::unique_ptr<TFereastraUsa>
EgalizeazaToateOchiurileDacaSaBifat(std::unique_ptr<TFereastraUsa> window,
                                    TStringTreeNode* messages);

// Whether it asks for equal widths, and for equal heights, after each change
void SetEgalizareToateOriz(TFereastraUsa& window, bool value);
void SetEgalizareToateVert(TFereastraUsa& window, bool value);
