#pragma once

#include "engine/model/fwd.h"

#include <vector>

// Sizes and places of rectangular openings, with all that is inside them. A shaped window changes
// by being built anew. No opening becomes smaller than its profiles are deep.

void SeteazaWidth(TOchi& opening, double value);
void SeteazaHeight(TOchi& opening, double value);

/// As a user asks for it: the neighbour gives or takes the difference, or else the window does.
/// What the neighbour can't give is left undone. False when a sash's hardware no longer fits.
bool ChangeWidth(TOchi& opening, double value);
bool ChangeHeight(TOchi& opening, double value);

void ChangeLeft(TOchi& opening, double difference);
void ChangeTop(TOchi& opening, double difference);
void SetLeft(TOchi& opening, double value); ///< these two don't mark the window
void SetTop(TOchi& opening, double value);

/// Gives each child its size along the division.
void ModificaDimensiunile(TOchi& opening, std::vector<double> sizes);
// The children share the size as they did, in whole millimetres.
void SeteazaLeftWidth(TOchi& opening, double left, double width);
void SeteazaTopHeight(TOchi& opening, double top, double height);

void RefaceDimImpartire(TOchi& opening);     ///< from the children's sizes
void RecalculeazaSprosurile(TOchi& opening); ///< all glazing bars below it follow their lights
