#pragma once

#include "engine/model/fwd.h"

#include <QStringList>

class TStringTree;

/// What doesn't close in a finished window, each with its place: an outline that crosses itself, a
/// bar that doesn't end on its neighbour, a sash that doesn't lie in its opening with its air,
/// beads that don't meet around their pane, a piece without length. Allowances of the catalogue are
/// no gap. Of a panel, it is what lies around and between its windows.
QStringList FindGaps(const TObjComanda& item);

/// Files them as warnings, in place of those that the item had there. Those of a panel's windows,
/// too.
void WarnOfGaps(const TObjComanda& item, TStringTree& warnings);
/// Among the engine's, once an item of an order has been made or changed. One that is still being
/// built aside may be refused yet, and no warning is to do that.
void WarnOfGaps(const TObjComanda& item);
