#pragma once

#include "engine/operations/change/series/series_change.h"
#include "engine/operations/create/series_tables.h"

/// Where no change table names them: what the couplings and the additional profiles of an item
/// become in another series. Each gets the one of its type that is nearest in thickness.
class TNearestProfiles {
public:
    /// In the item's colours. Raises Exception when the series lacks one of its foils.
    TNearestProfiles(const TObjComanda& item, const TSerieSiSubSerie& target);

    // The identifiers stay. These raise Exception when the series has none.
    TProfil For(const TProfil& old);
    void Replace(TProfileSupPeLaturi& additions); ///< those of other series, without their layout

private:
    bool LocateNearest(TDataSet& list, const TProfil& old) const;

    TOVEngineBase& FOVEng;
    TSeriesTables FTab;
    TZDClientDataSet FSteels;
    TProfilCerut FWanted;
};
