#pragma once

#include "engine/records/enumerations.h"

class TCatalogueSet;
class TDataSet;
class TSashToEquip;
struct TCatalogueSetRow;

/// The handle's height decides which espagnolette of a set is taken.
struct THandleChoice {
    int Height = 0;       ///< 0 leaves it to the espagnolette
    int RebateHeight = 0; ///< by which that one is found in the set; 0 for the sash's own
    int Required = 0;     ///< what the user asked for, now or before
    int AskedBefore = 0;  ///< only before, and so also without an espagnolette for that height
};

/// From the height that is asked for now, or 0, and that in the sash's present set.
THandleChoice ChooseHandleHeight(TSashToEquip& sash, TCatalogueSet& set, int cotaManer);

/// For a sash that has got no espagnolette otherwise. Nobody asks for this height.
THandleChoice HandleHalfWayUp(TSashToEquip& sash, TCatalogueSet& set, const THandleChoice& before);

/// How much is missing at an end of a mechanism, with the mechanism at its longest and its
/// shortest.
struct TExtensionNeed {
    int Least = 0;
    int Most = 0;
};

struct TExtensionNeeds {
    TExtensionNeed Top, Bottom;
};

/// A mechanism's side of the sash.
struct TMechanismPlace {
    TPozitieProfilSDSJ Side = ppNu;
    int SideLength = 0;
    int HandleHeight = 0;
};

TExtensionNeeds NecesarPrelungiri(const TDataSet& article, const TCatalogueSetRow& row,
                                  const TMechanismPlace& place);
