#pragma once

#include "engine/model/frame.h"

class TClientDataSet;
class TDataSet;
struct TCatalogueTables;
enum class TLacrimarPrescris;

// Of a rectangular frame, with all that is in it
void SetWidth(TRama& frame, double value);
void SetHeight(TRama& frame, double value);

void SetPlanCcv(TRama& sash, int value);

// The drip profile. It keeps its identifiers; one without a code takes it away.
void SetProfilLacrimar(TRama& sash, TProfil profile);
void SchimbaLacrimarPeImplicit(TRama& sash); ///< what the catalogue says for the bottom profile
/// Makes `dripBars` a cursor over those that fit a sash.
TLacrimarPrescris ListDripBarsFor(const TRama& sash, const TCatalogueTables& ofSeries,
                                  TClientDataSet& dripBars);
/// That of the current row, in the colour that goes with the sash.
TProfil DripBarFrom(const TRama& sash, const TCatalogueTables& ofSeries, TDataSet& row);

/// Tells each side of a shaped sash which side of the opening it rests on.
void Seteaza_TLatura_LTocPeCareSta(TRama& sash);
