#pragma once

#include <QString>

/// Where a dividing bar is to stand.
struct TDivisionPlace {
    bool OchiInToc = true; ///< directly in the outer frame; otherwise in a sash
    // In the outer frame
    bool swImpartireGrupataInTocCuCcv = false; ///< it also runs through the sashes there
    bool swFaraStulp = false;                  ///< no French mullion
    // In a sash
    QString TipPrOchi = {}; ///< the type of the profile around the opening
};

/// The filter text for the profiles whose type can divide an opening, among those that the other
/// filter (FiltruProfileExVizualizare) lets through.
QString Impartire_FiltruTipProfil(const TDivisionPlace& place, const QString& visibleProfiles);
