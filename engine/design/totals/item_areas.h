#pragma once

#include "engine/model/panel.h"

// Areas in m² and lengths in m of one piece of an item. A panel's are those of its windows, times
// their pieces in it.

// Of what is joined: by its outline, and `Brut` by its bounding box. The total ones count the
// additional profiles; a panel's all count its own coupling and additional profiles.
double SuprafataTamplarieMP(const TObjComanda& item);
double SuprafataTamplarieMPTotal(const TObjComanda& item);
double SuprafataTamplarieMPBrut(const TObjComanda& item);
double SuprafataTamplarieMPBrutTotal(const TObjComanda& item);

// What of it is seen as bars, and as glass
double SuprafataProfilVizibilMP(const TObjComanda& item);
double SuprafataProfilVizibilMPTotal(const TObjComanda& item);
double SuprafataGeamVizibilMP(const TObjComanda& item);
double PerimetruGeamVizibilML(const TObjComanda& item);

/// Adds the seen glass of so many pieces of a window, or of one piece of a panel, to the lines of
/// the list.
void CompleteazaSuprafataSiPerimetruGeam(const TObjComanda& item,
                                         std::vector<TSuprafataTermopan>& list, int nrBuc);

// Of a panel's own bars
double SuprafataImbinariMP(const TPanou& panel); ///< the coupling profiles
double SuprafataAdausTocMP(const TPanou& panel); ///< the additional ones
