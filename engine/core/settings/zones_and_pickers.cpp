/*
 * Keeps the zone filter and feeds it, with the folder cache, labels and colour sorting, to
 * whichever pickers the host has set. SetZoneOfertare turns the zone letters into a filter text
 * once and stores it; UpdatePickers copies that text to the pickers. Each picker setter stores its
 * pointer first and ends in UpdatePickers, so a picker that arrives after the zones still gets the
 * filter.
 */
#include "engine/core/engine_base.h"
#include "engine/core/settings/settings.h"
#include "engine/core/variables.h"
#include "engine/selection/colour_selection.h"
#include "engine/selection/glass_selection.h"
#include "engine/selection/system_selection.h"
#include "foundation/sql/text.h"
#include "foundation/translation/messages.h"

#include <algorithm>

void TSetariOV::SetZoneOfertare(const QString& zones) {
    FZoneOfertare = zones;
    FFiltruZoneOfertare = FiltruZoneOfertareDupaZone(zones);
    UpdatePickers();
}

bool TSetariOV::ZoneOfertareOK(const QString& zones) const {
    // One shared letter is enough: with "AB" set, a row for "BC" fits and one for "CD" doesn't. An
    // empty text on either side fits everything.
    return zones.isEmpty() || FZoneOfertare.isEmpty() ||
           std::ranges::any_of(FZoneOfertare, [&](QChar zone) { return zones.contains(zone); });
}

QString TSetariOV::FiltruZoneOfertareDupaZone(const QString& zones) {
    // No zones means no filter at all, so rows that name zones pass too, as in ZoneOfertareOK.
    if (zones.isEmpty())
        return {};
    // "AB" gives these two tests and a LIKE for A and for B, all joined by OR. There are no outer
    // brackets, so whoever adds an AND must bracket the text.
    QString filter = "ZoneOf IS NULL OR ZoneOf=''";
    for (QChar zone : zones)
        filter += " OR ZoneOf LIKE " + TextPentruFiltru('%' + QString(zone) + '%');
    return filter;
}

void TSetariOV::SetSelCulBaza(TSelectieCuloriBaza* picker) {
    // The field is set before the call because UpdatePickers, at its end, reaches the picker
    // through the field. Null just clears it.
    PrepareColourPicker(FSelCulBaza = picker);
}

void TSetariOV::SetSelCulPlcBaza(TSelectieCuloriBaza* picker) {
    PrepareColourPicker(FSelCulPlcBaza = picker);
}

void TSetariOV::SetSelSistemBaza(TSelectieSistemBaza* picker) {
    FSelSistemBaza = picker;
    if (!picker)
        return;
    picker->SeteazaDateCache(FEngine.VarOV().FccDateCache.get());
    // Labels and filter are set after the reset, so it can't undo them.
    picker->Reseteaza();
    LabelPicker(*picker);
}

void TSetariOV::SetSelTermBaza(TSelectieTermopanBaza* picker) {
    FSelTermBaza = picker;
    if (!picker)
        return;
    picker->SeteazaDateCache(FEngine.VarOV().FccDateCache.get());
    picker->Reseteaza();
    LabelPicker(*picker);
}

// Reaches the pickers already set; later ones take the cache from VarOV() when they are set.
void TSetariOV::SeteazaDateCache(TFolderCache* cache) {
    const auto hand = [cache](auto* picker) {
        if (picker)
            picker->SeteazaDateCache(cache);
    };
    hand(FSelCulBaza);
    hand(FSelCulPlcBaza);
    hand(FSelSistemBaza);
    hand(FSelTermBaza);
}

void TSetariOV::PrepareColourPicker(TSelectieCuloriBaza* picker) const {
    if (!picker)
        return;
    const TOVTrsStringsV2& rs = FEngine.RS();
    picker->SeteazaDateCache(FEngine.VarOV().FccDateCache.get());
    picker->LOCAL_rsInterior = rs.rsInterior;
    picker->LOCAL_rsExterior = rs.rsExterior;
    picker->LOCAL_rsFalt = rs.rsFalt;
    picker->LOCAL_rsBaza = rs.rsBaza;
    UpdatePickers();
}

void TSetariOV::LabelPicker(TSelectieCuValori& picker) const {
    picker.LOCAL_rsToate = FEngine.RS().rsToate.toUpper();
    picker.LOCAL_rsFara = FEngine.RS().rsFara.toUpper();
    UpdatePickers();
}

void TSetariOV::UpdatePickers() const {
    for (TSelectieCuloriBaza* picker : {FSelCulBaza, FSelCulPlcBaza}) {
        if (!picker)
            continue;
        picker->TipSortareCulori = TTipSortareCulori(MediuDeLucru_TipSortareCulori);
        picker->SetLOCAL_FiltruZoneOfertare(FFiltruZoneOfertare);
    }
    if (FSelSistemBaza)
        FSelSistemBaza->LOCAL_FiltruZoneOfertare = FFiltruZoneOfertare;
    if (FSelTermBaza)
        FSelTermBaza->LOCAL_FiltruZoneOfertare = FFiltruZoneOfertare;
}

void TSetariOV::UpdateGlassPicker() const {
    if (!FSelTermBaza)
        return;
    // Stored before the call below, which thus already finds the new choice. UpdatePickers doesn't
    // pass this setting on.
    FSelTermBaza->FiltreazaTermopaneDupaFurnizorTermopan =
        Liste_cbxFiltreazaTermopaneDupaFurnizorTermopan;
    FSelTermBaza->SetFiltrareGrupeFiltru(true);
}
