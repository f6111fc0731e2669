#pragma once

#include "engine/core/seams/rules.h"
#include "engine/rules/links/link_requests.h"

struct TBandouSort;

// Where the bars of a window or panel stand, for their link lists: the consumption and the cut list
// ask the same of them. The tables, lengths and pieces are the caller's.

TProfileLinks PlaceOfSide(TLatura& side); ///< of a frame or sash
TProfileLinks PlaceOfDripBar(const TRama& sash);
TProfileLinks PlaceOfMullion(const TBandouSort& mullion);
TProfileLinks PlaceOfAddition(const TProfileSupLatura& list, int number);
TProfileLinks PlaceOfCoupling(TProfilLegatura& coupling);
TLocProfil PlaceOfSteel(const TProfileLinks& bar, double length);

/// The link list of a bar, on whose row the table stands: for a mullion with those of the fixings
/// at its two ends.
QString LinkListOfBar(const TDataSet& profiles, const TProfileLinks& bar,
                      TStringTreeNode* messages);

/// What a bar's steel counts as where none is cut for it.
double LengthForSteel(const TDataSet& profiles, const TProfil& profile, double length);
