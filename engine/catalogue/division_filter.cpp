/*
 * Builds the filter text that offers only profiles able to divide a given opening. The place
 * decides the list of types, which is joined with "or" and then narrowed by the caller's own
 * filter.
 */
#include "engine/catalogue/division_filter.h"

#include <QStringList>

namespace {

QStringList DividingTypes(const TDivisionPlace& place) {
    if (!place.OchiInToc) {
        const QStringList withoutBead{"CerceveaFaraBg", "CerceveaExtFaraBg", "BandouFaraBg"};
        // A sash without bead takes only the matching bar: CerceveaFaraBg gives (TIP_PROFIL =
        // 'BandouFaraBg').
        if (withoutBead.contains(place.TipPrOchi))
            return {"BandouFaraBg"};
        return {"Bandou", "BandouC", "SprosT", "SprosT_C"};
    }
    QStringList types{"Bandou"};
    if (!place.swImpartireGrupataInTocCuCcv)
        types << "BandouT";
    if (!place.swFaraStulp)
        types << "Stulp"
              << "TipStulp";
    types << "TipBandou";
    if (!place.swImpartireGrupataInTocCuCcv)
        types << "SprosT";
    return types;
}

} // namespace

// The inner brackets are needed because AND binds tighter than OR. The caller's filter must not be
// empty, and needs brackets of its own if it has an outer OR.
QString Impartire_FiltruTipProfil(const TDivisionPlace& place, const QString& visibleProfiles) {
    return "((TIP_PROFIL = '" + DividingTypes(place).join("' or TIP_PROFIL = '") + "') AND " +
           visibleProfiles + ")";
}
