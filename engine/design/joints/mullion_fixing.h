#pragma once

#include "engine/model/fwd.h"

class IGenericProgressBar;
class TDataSet;

// How each end of a mullion is fixed to the bar that it meets. The profile's rule in the catalogue
// ("RegulaPrindereBandou") chooses a kind of fixing for the end, and the profile's own table
// ("PrindereBandou") gives that kind its article and its allowances. They go into the mullion's
// record, for the cut list and the consumption.

/// `profiles` are those of the window's series; the welder's settings are the engine's current
/// ones.
void AplicaLogica_PrindereBandou(TFereastraUsa& window, TDataSet& profiles,
                                 IGenericProgressBar* progress = nullptr);

/// With the welder's settings for the window's series, which are reset afterwards. Without
/// `profiles`, that series becomes the current one of the consumption's tables. Does nothing
/// without a catalogue.
void AplicaLogica_PrindereBandouCuSetariDinBazaDate(TFereastraUsa& window,
                                                    TDataSet* profiles = nullptr,
                                                    IGenericProgressBar* progress = nullptr);

/// In all of the window's records of that bar. It marks nothing, and computes nothing again.
void SchimbaSuperficialCodProfilPesteTot(TFereastraUsa& window, int idProfil, QString codPr,
                                         QString codOtel, QString functieDXF);
