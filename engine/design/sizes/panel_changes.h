#pragma once

#include "engine/model/glazing_bars.h"
#include "engine/model/panel.h"

// Changes that reach all windows of a panel, and what is on it.

void SchimbaTipSprosuri(TPanou& panel, const TArticolSpros& article, double cTotal,
                        TCuloriSpros colours);
void RefaceAccAsociateCuTermopaneDacaTrebuie(TPanou& panel);

// The accessories that are on the panel itself
void RefaceDimensiuniAccPePanou(const TPanou& panel);
std::vector<int> RefaceCuloriAccesorii(TPanou& panel); ///< answers those that can't follow

/// The variables of its price become its own ones, with what its windows have of each.
void InsumeazaVariabileAdausuri(TPanou& panel);
