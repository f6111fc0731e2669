#pragma once

#include "engine/model/window.h"

// Dividing and emptying openings, with the window's lists and numbers kept in step. An opening is
// named by its number, or is the selected one; without it nothing happens. All that was in it goes,
// also when it then refuses the division, which is what false means.

void GolesteOchiulDupaNr(TFereastraUsa& window, int nrOchi);
/// It is glazed again with the first glass that was in it.
void GolesteOchiulSelectat(TFereastraUsa& window);

/// Of a rectangular opening: a size for each part, the last of which takes the rest, and a mullion
/// between each two.
struct TRectangularDivision {
    TImpartire TipImpartire = imVERTICAL;
    std::vector<double> DimImp;
    std::vector<TProfil> ProfilTeuri;
};
bool ImparteOchiDupaNr(TFereastraUsa& window, int nrOchi, TRectangularDivision division);
bool ImparteOchiSelectat(TFereastraUsa& window, TRectangularDivision division);

// As the `Dim` of the first line: as near to the start, or to the end, of the selected side as the
// bars allow.
inline constexpr double DimLaInceputulLaturii = -1'000'000;
inline constexpr double DimLaSfarsitulLaturii = 1'000'000;

/// Of a shaped opening. Grouped lines keep what is in it, and run through all its glazed openings.
bool ImparteOchiNeregDupaNr(TFereastraUsa& window, int nrOchi, TDimImpartLat lines,
                            TTipImpNereg tipImpartire, bool impartireGrupata = false);
bool ImparteOchiNeregSelectat(TFereastraUsa& window, TDimImpartLat lines, TTipImpNereg tipImpartire,
                              bool impartireGrupata = false);
bool ImparteOchiNeregGrupat(TOchi& ochiBaza, TDimImpartLat lines, TTipImpNereg tipImpartire);

/// Takes the groups of these lines out of the opening that keeps them, and empties all that they
/// divide.
void StergeBandouGrupatLaOchiNr(TFereastraUsa& window, int nrOchi, TDimImpartLat lines);
void StergeBandouGrupatLaOchiSelectat(TFereastraUsa& window, TDimImpartLat lines);

// What follows from the shapes, after they were read, copied or moved.
void CalculeazaPuncteInterioareFormeNereg(TFereastraUsa& window);
/// Links each side to the side that it is a piece of, and a sash's to the one that it rests on.
void Seteaza_TLatura_LBaza_si_LTocPeCareSta(TFereastraUsa& window);
