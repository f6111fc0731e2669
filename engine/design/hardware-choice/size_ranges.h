#pragma once

class TCatalogueSet;
class TOchi;
class TSashToEquip;

// The sizes that a set is made for. The first three tell the user what is wrong.

/// Those of the whole sash. Where the settings allow it, a sash outside them counts as the nearest
/// one inside.
bool FitsOverallRange(TSashToEquip& sash, TCatalogueSet& set);

/// Those of single sides, with the sash's true sizes.
bool FitsSideRanges(const TSashToEquip& sash, const TCatalogueSet& set);

/// For a sash that has just got its articles. On a sloped one the handle may be on a side that no
/// espagnolette fits, although the sash as a whole is in range; it can be had without.
void TellOfMissingEspagnolette(const TSashToEquip& sash, TCatalogueSet& set);

/// A sash that has its set, as it counted when that was chosen.
TSashToEquip SashOfSet(TOchi& opening);
