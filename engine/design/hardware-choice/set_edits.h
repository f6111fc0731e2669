#pragma once

#include "engine/model/opening.h"

// A user's changes to a hardware set, and how they come into the set that takes its place.

/// Puts another handle, lock, cylinder or door hinge in place of one, and answers how many; hinges
/// don't count. With `inclusivCoduriLaSchimbCuloare` it takes that article's twin in the sash's
/// colour.
double SchimbaArticolFeronerie(TOchi& opening, QString codV, QString codN,
                               bool inclusivCoduriLaSchimbCuloare);

/// The quantity of a handle that the set came with was changed.
bool ExistaManereOriginaleModificate(TDataSet& set);

/// Whether a set came with the same articles as another. With `reference`, that is compared in the
/// second one's place, and all its rows must stand in the second one under their IDs.
bool SeturiFeronerieEgale(TClientDataSet* first, TClientDataSet* second,
                          TClientDataSet* reference = nullptr);

/// All changes, between two sets of the same articles: what differs between the old set and its
/// original is done to the new one.
void PreiaModificariDinSetFeronerieVechi(TClientDataSet& newSet, TClientDataSet& oldSet,
                                         TClientDataSet& oldOriginal);

// Into the opening's set, from one of other articles.

/// False when the old handles don't go with the new espagnolette.
bool PreiaModificariManere(TOchi& opening, TClientDataSet& oldSet);
void PreiaModificari_BalamaUsa_Butuc_Broasca(TOchi& opening, TClientDataSet& oldSet);
/// The height of another sash's handle, or its handles.
void PreiaModificariSetFer(TOchi& opening, const TOchi& ochiCuFero);
