#pragma once

#include "engine/operations/change/size/size_change.h"

// Edits of a shaped window that build it anew. What goes wrong stands under the window's name in
// the engine's tree of messages, which a host with the hook FAfiseazaMesajeTree is asked to show.

// These put the new window in the place of the old one, and answer it. None when the edit is
// refused or draws a message; then the old one stays as it was.

/// The point's X is as the viewer sees it. An undivided window without a sash is refused: its
/// outline is edited in place. Without `swClearTreeView` the messages are only added to the tree.
TFereastraUsa* ModificaFormaNeregDirect(TFereastraUsa& window, TSizeChange change,
                                        bool swClearTreeView = true);
/// Moves an end of the selected mullion along the side that it rests on, or turns it about its
/// middle.
TFereastraUsa* ModificaValoareBandouSelNereg(TFereastraUsa& window, float value,
                                             TCotaBandouSelectat tipCota);

// These leave the order alone, and answer the new window; none when it is refused.

/// The size with the additional profiles.
std::unique_ptr<TFereastraUsa> ModificaDimFerUsaNereg(const TFereastraUsa& window,
                                                      double totalWidth, double totalHeight);
/// A mullion beside the opening moves; where the opening spans the window, that changes its size.
std::unique_ptr<TFereastraUsa> ModificaDimOchiFerUsaNereg(const TOchi& opening, double width,
                                                          double height);
/// After its division lines were moved. With a node, the messages go there.
std::unique_ptr<TFereastraUsa> ModificaFerUsaNeregDirect(const TFereastraUsa& window,
                                                         TStringTreeNode* messages);
