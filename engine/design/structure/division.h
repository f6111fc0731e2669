#pragma once

#include "engine/model/opening.h"

// Emptying and dividing an opening without its window: structure.h is what divides the openings of
// a window, whose lists and numbers it keeps in step. A division empties the opening first, and
// leaves it empty when it refuses.

/// Drops its children, sash, glazing bars and hardware. The first is for a rectangular opening, the
/// second for a shaped one.
void GolesteOchi(TOchi& opening);
void GolesteOchiNereg(TOchi& opening);

/// A rectangular opening, into one child more than there are mullions. The last child takes what
/// the others leave, whatever its size says. They are numbered from `primulNr` on.
bool ImparteOchi(TOchi& opening, TImpartire direction, std::vector<TProfil> mullions,
                 std::vector<double> sizes, int primulNr);

/// A shaped opening, by lines that don't cross. Child k lies to the right of line k on the way from
/// its end 1 to its end 2, has that line as its first side, and is numbered `nrBaza` + k + 1.
bool ImparteOchiNereg(TOchi& opening, TTipImpNereg kind, TDimImpartLat lines, int nrBaza);

/// Finds anew where the faces of its mullions meet its sides at the levels, and rebuilds its
/// children's contours. When a mullion no longer fits, the window empties it: then false.
bool RecalculeazaIntersectiiBandouri(TOchi& opening);

/// Where a mullion stands between the frame and the threshold, it takes part in their joints.
void RefaceImbinariBandouriNereg(TOchi& opening);

// Grouped lines are kept by an opening, and run through the openings below it.

/// Adds the lines to its grouped ones or replaces those of the same group, and gives them their
/// ends. When one of them misses the opening nothing changes: then false.
bool RecalculeazaLiniiGrupate(TOchi& opening, TTipImpNereg kind, TDimImpartLat& lines);
bool RecalculeazaImpartireNeregGrupata(TOchi& opening); ///< all of them, from their equations
void Copiaza_DimImpartLatGrupa(TOchi& opening, const TFormaNereg& source); ///< and computes them

void Seteaza_DimImpartLatGrupa_DreaptaImp(TFereastraUsa& window, int idGrupa, TEcuatieDreapta line);
