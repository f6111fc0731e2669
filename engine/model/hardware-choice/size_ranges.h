#pragma once

class TCatalogueSet;
class TSashToEquip;

// The sizes that a set is made for. Both tell the user what is wrong.

/// Those of the whole sash. Where the settings allow it, a sash outside them counts as the nearest
/// one inside.
bool FitsOverallRange(TSashToEquip& sash, TCatalogueSet& set);

/// Those of single sides, with the sash's true sizes.
bool FitsSideRanges(const TSashToEquip& sash, const TCatalogueSet& set);
