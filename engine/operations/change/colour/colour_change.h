#pragma once

#include "engine/model/fwd.h"
#include "engine/records/enumerations.h"
#include "foundation/records/colours.h"

#include <memory>

class TStringTreeNode;

// An item is built anew, and the operation tells what becomes of its profiles:
//   opSchimbCul      they take the new colour, and so do hardware and accessories
//   opSchimbProfil   they stay as the caller has changed them, and the sashes are fitted to them
//   opActualizCote   they take the names and dimensions that the catalogue has now
//   opInvCuloareToc  they stay, and the catalogue isn't asked
// The colour counts only for opSchimbCul. Without a node for `messages`, the user is shown why an
// item was refused, and lesser messages are dropped.

// These leave the old item and its order as they are, and answer the new one. None when it is
// refused, or has that colour already. A profile that has no twin in the colour stays, with a
// message: a caller that wants all or nothing looks whether there is one.

std::unique_ptr<TFereastraUsa> SchimbaCuloareFerUsa(const TFereastraUsa& window,
                                                    const TCuloareSimplu& colour,
                                                    TOperatieSchimbCuloare operatie,
                                                    TStringTreeNode* messages);
std::unique_ptr<TPanou> SchimbaCuloarePanou(const TPanou& panel, const TCuloareSimplu& colour,
                                            TOperatieSchimbCuloare operatie,
                                            TStringTreeNode* messages);
std::unique_ptr<TObjComanda> SchimbaCuloareObj(const TObjComanda& item,
                                               const TCuloareSimplu& colour,
                                               TOperatieSchimbCuloare operatie,
                                               TStringTreeNode* messages);
std::unique_ptr<TFereastraUsa> ActualizeazaCote(const TFereastraUsa& window,
                                                TStringTreeNode* messages);

// These replace items in their order.

/// Puts in what one of the above has answered for the item at that position; nothing changes for
/// none. What is mounted on a panel's window belongs to the panel, and takes the colour only now.
void CommitColour(TComandaCFU& order, int position, std::unique_ptr<TObjComanda> item);

/// An item that draws a message stays as it was, and is reported under its name.
void SchimbaCuloareComanda(TComandaCFU& order, TCuloareSimplu colour,
                           TOperatieSchimbCuloare operatie, TStringTreeNode* messages);
void ActualizeazaCoteComanda(TComandaCFU& order, TStringTreeNode* messages);

/// After the caller has changed profiles of the window. Answers the one that stands in its place;
/// none, with the reason under its name, when it stays.
TFereastraUsa* SchimbareProfilFerUsa(TFereastraUsa& window, TStringTreeNode* messages);

/// For a window that is being built aside. Hardware may need other air gaps than its sashes were
/// given; then it is built once more.
std::unique_ptr<TFereastraUsa> WithAirGapsThatHardwareAsks(std::unique_ptr<TFereastraUsa> window);
