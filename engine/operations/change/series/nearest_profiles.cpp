/*
 * Picks, from the target series' catalogue, the profile that comes closest to an old one. The
 * constructor opens that series' tables once and collects its steels, and every later lookup
 * shares them. For filters the catalogue by type and colour category, lets LocateNearest leave the
 * list on the best row, and fills a copy of the old profile from there. Replace does this for a
 * whole set of additional profiles.
 */
#include "engine/operations/change/series/nearest_profiles.h"

#include "engine/core/engine_base.h"
#include "engine/core/settings/settings.h"
#include "engine/functions/profiles/steel.h"
#include "engine/functions/tables.h"
#include "engine/model/additions.h"
#include "engine/operations/change/series/series_mapping.h"
#include "foundation/sql/text.h"
#include "foundation/translation/messages.h"

TNearestProfiles::TNearestProfiles(const TObjComanda& item, const TSerieSiSubSerie& target)
    : FOVEng(item.FOVEng), FTab(FOVEng), FWanted{target.Serie, ColourInSeries(item, target.Serie),
                                                 item.FCuloarePlc, item.FCuloarePlcObs} {
    FTab.DeschideTabeleSerie(target.Serie);
    FTab.LocateSettings(target.SubSerie);
    SelProfil_CreazaTabelOtel(FSteels);
}

TProfil TNearestProfiles::For(const TProfil& old) {
    if (old.IsEmpty())
        return old;
    QString filter = "ExVizualizare='' AND Tip_Profil=" + TextPentruFiltru(old.TipProfil);
    const QString category = TextPentruFiltru(FTab.CategoryOf(FWanted.Culoare.Baza));
    // A row with an empty colour category fits a profile of any colour.
    AdaugaConditieAND(filter, "CategorieCuloare=" + category + " OR CategorieCuloare=''");
    AdaugaConditieAND(filter, FOVEng.SetariOV().FiltruZoneOfertare());
    TZDClientDataSet list;
    FTab.OpenList(list, "Cod_Mag");
    list.SetFilter(filter);
    KeepAcceptedProfiles(list, FTab.Setting("CoduriProfileAcceptate").trimmed());
    if (!LocateNearest(list, old))
        throw Exception(
            FormatText(FOVEng.RS().rsNuExistaInBazaDeDate, {old.Cod, old.Denumire, FWanted.Serie}));

    FTab.FillSteels(FSteels, list, FWanted.Culoare, {});
    TProfil profile = old;
    ExtrageProfilDinTabel(FOVEng, profile, FTab.ForProfile(list, &FSteels), FWanted);
    return profile;
}

/// An extension has no inner thickness, so its total one decides.
bool TNearestProfiles::LocateNearest(TDataSet& list, const TProfil& old) const {
    const TCurrentRow row(list);
    // Tuples compare from left to right and false sorts before true, so a row with the old code
    // beats all others. Otherwise C_Int decides: for an old 40, rows of 42 and 37 lie 2 and 3
    // away, and 42 wins.
    const auto distance = [&] {
        return std::tuple(row.Text("Cod_Mag") != old.Cod, std::abs(row.Real("C_Int") - old.C_Int),
                          std::abs(row.Real("C_Total") - old.C_Total));
    };
    list.First();
    if (list.Eof())
        return false;
    TBookmark nearest = list.Bookmark();
    auto least = distance();
    for (list.Next(); !list.Eof(); list.Next()) {
        // Only a strictly smaller distance replaces the find, so the first of equal rows holds.
        if (const auto here = distance(); here < least) {
            least = here;
            nearest = list.Bookmark();
        }
    }
    list.GotoBookmark(nearest);
    return true;
}

void TNearestProfiles::Replace(TProfileSupPeLaturi& additions) {
    // For may raise, so the new profiles are gathered first and no bar changes unless all have
    // one.
    std::vector<std::pair<TProfilSupLatura*, TProfil>> replaced;
    for (TProfilSupLatura* bar : additions.ProfileSupLaturi())
        if (bar->EsteProfil() && bar->FProfil.Serie != FWanted.Serie)
            replaced.emplace_back(bar, For(bar->FProfil));
    for (auto& [bar, profile] : replaced)
        bar->FProfil = std::move(profile);
}
