/*
 * Looks up, for one profile at a time, the catalogue row that an operation asks for, and builds
 * the profile anew from it. DeschideTabele opens the series first; then ProfilInCuloareNoua sets
 * the filter for the item and goes on to InNewColour or Refreshed, and both end by choosing the
 * steel. All of these steps share the filter and the cursor of cdsProfile: a search leaves the
 * cursor on the row that the next step reads, so their order matters.
 */
#include "engine/operations/change/colour/colour_tables.h"

#include "engine/core/engine_base.h"
#include "engine/core/settings/settings.h"
#include "engine/design/structure/copies.h"
#include "engine/functions/profiles/steel.h"
#include "engine/functions/tables.h"
#include "engine/model/item.h"
#include "engine/operations/change/change_messages.h"
#include "engine/vocabulary/profile_types.h"
#include "foundation/data/field_values.h"
#include "foundation/text/lists.h"
#include "foundation/translation/messages.h"

namespace {

/// A lip that was set by hand stays; any other follows the catalogue.
void KeepChosenLip(TProfil& profile, const TProfil& old) {
    // C_BuzaBaza of the new profile must be filled in before this. An old lip of 20.05 over a base
    // of 20 counts as untouched and becomes the new base, say 22; an old lip of 25 over that base
    // stays 25.
    profile.C_Buza = std::abs(old.C_Buza - old.C_BuzaBaza) <= 0.1 ? profile.C_BuzaBaza : old.C_Buza;
}

} // namespace

void TColourTables::DeschideTabele(const QString& series, const QString& subSeries,
                                   const TCuloareSimplu& colour) {
    // Cleared first, so that Tables() answers none after an early return, and also when opening
    // the series raises.
    FIsOpen = false;
    if (FOperatie == opInvCuloareToc || (FOperatie == opSchimbProfil && series.isEmpty()))
        return;
    if (!FTab)
        FTab = std::make_unique<TSeriesTables>(FOVEng, TTabeleBazaDate{tabImbinariColt});
    // Items of the same series in a row share the opened tables. The sub-series is located each
    // time, since it may differ between them.
    if (series.isEmpty() || series != FTab->SerieProfile())
        FTab->DeschideTabeleSerie(series);
    FTab->LocateSettings(subSeries);
    // Set before the colour is checked: a colour that raises still leaves Tables() answering the
    // opened series.
    FIsOpen = true;
    if (FOperatie == opSchimbCul)
        CheckColour(colour);
}

void TColourTables::CheckColour(const TCuloareSimplu& colour) const {
    const QString& series = FTab->SerieProfile();
    if (!LocateColour(*FTab->cdsCulori, colour.Baza))
        throw Exception(FormatText(FOVEng.RS().rsInSeriaXNuExistaCuloareaX, {series, colour.Baza}));
    // An empty foil name passes; the first named one that the series lacks raises.
    for (const QString& foil : {colour.AplInt, colour.AplExt, colour.AplFlt})
        if (!foil.isEmpty() && !LocateColour(*FTab->cdsCuloriApl, foil))
            throw Exception(
                FormatText(FOVEng.RS().rsInSeriaXNuExistaCuloareaAplicataX, {series, foil}));
}

QString TColourTables::HardwareColour(const TCuloareSimplu& colour, bool opensInward) const {
    return CuloareFeronerieImplicita(colour, *FTab->cdsCuloriApl, *FTab->cdsCulori, opensInward);
}

// Profiles

TProfil TColourTables::ProfilInCuloareNoua(const TProfil& old, const TCulCeruta& wanted) {
    // Answered before the tables are touched, so this also works while the operation goes without
    // the catalogue.
    if (old.IsEmpty() || (FOperatie != opSchimbCul && FOperatie != opActualizCote))
        return old;
    ShowProfilesFor(wanted.ObjVechi);
    return FOperatie == opSchimbCul ? InNewColour(old, wanted) : Refreshed(old, wanted);
}

void TColourTables::ShowProfilesFor(const TObjComanda& item) {
    TDataSet& profiles = *FTab->cdsProfile;
    const QString filter = FOVEng.SetariOV().Read_SchimbCulCuProfileAscunse(item.FSerieProfile)
                               ? QString()
                               : FiltruProfileExVizualizare(FOVEng, item.FTip);
    // Set only when it differs, as many profiles of one item are looked up under the same filter.
    if (profiles.Filter() != filter)
        profiles.SetFilter(filter);
    // Refreshed switches filtering off for the steel, so it has to come on again for the next
    // profile.
    if (!profiles.Filtered())
        profiles.SetFiltered(true);
}

bool TColourTables::LocateOwnRow(const TProfil& profile) const {
    return FTab->cdsProfile->Locate("COD_MAG;Varianta", {profile.Cod, profile.Varianta});
}

/// Its own variant, else a similar profile that is named with a variant, else another variant of
/// its own, else a similar one by its code.
bool TColourTables::LocateInCategory(const TProfil& old, const QString& category) const {
    TDataSet& profiles = *FTab->cdsProfile;
    const auto byCode = [&](const QString& code) {
        return profiles.Locate("COD_MAG;CATEGORIECULOARE;Tip_Profil",
                               {code, category, old.TipProfil});
    };
    const auto byVariant = [&](const QString& code, const QString& variant) {
        return profiles.Locate("COD_MAG;CATEGORIECULOARE;Tip_Profil;Varianta",
                               {code, category, old.TipProfil, variant});
    };
    if (byVariant(old.Cod, old.Varianta))
        return true;
    // Has to be read before byCode moves the cursor off the profile's own row. A profile without a
    // row has no similar ones.
    const QString similar = LocateOwnRow(old) ? CitesteCampString(profiles, "CoduriSimilare") : "";
    const bool hasOtherVariant = byCode(old.Cod);
    // A line is a code, or a code and a variant after the first comma. If the category has another
    // variant of the profile's own code, a line "B1" is skipped but "B2, V3" is still tried;
    // without one, "B1" may match too.
    for (const QString& line : CreeazaListaDinText(similar)) {
        const QString code = line.section(',', 0, 0).trimmed();
        const QString variant = line.section(',', 1).trimmed();
        if (!code.isEmpty() &&
            (variant.isEmpty() ? !hasOtherVariant && byCode(code) : byVariant(code, variant)))
            return true;
    }
    return hasOtherVariant; // a search without a match leaves the cursor on it
}

TProfil TColourTables::InNewColour(const TProfil& old, const TCulCeruta& wanted) {
    // A profile without a base colour, in an item that has one, isn't coloured, and no message is
    // given.
    if (old.CulBaza.Culoare.isEmpty() && !wanted.ObjVechi.FCuloare.Baza.isEmpty())
        return old;
    TDataSet& profiles = *FTab->cdsProfile;
    TCuloareSimplu colour = wanted.Culoare;
    const QString category = FTab->CategoryOf(colour.Baza);
    if (!LocateInCategory(old, category)) {
        // LocateOwnRow comes first because the flag is read from the row it finds, and the
        // extraction below then reads that row too.
        if (!LocateOwnRow(old) || !CitesteCampBoolean(profiles, "IgnoraCulBazaDacaNuExista")) {
            if (wanted.ReportsMissing && !RO_ProfilPrag(old.TipProfil))
                AddMessage(wanted.Nod, FormatText(FOVEng.RS().rsProfilulXNuAreCategorieCuloare,
                                                  {old.Cod, old.TipProfil, category}));
            return old;
        }
        // Only the base goes back to the old colour; the foils are still the wanted ones.
        colour.Baza = old.CulBaza.Culoare;
    }
    TProfil profile = old;
    ExtrageProfilDinTabel(
        FOVEng, profile, FTab->ForProfile(profiles),
        {old.Serie, colour, old.CulPlcExt.Culoare, old.CuloarePlcObs, wanted.Pozitie},
        {wanted.Nod});
    // The old steel must go first: when the new row offers none, CompleteazaOtelProfil returns
    // early and would leave it in place.
    RemoveSteel(profile);
    CompleteazaOtelProfil(profile, old, wanted.TipFerUsa);
    KeepChosenLip(profile, old);
    return profile;
}

TProfil TColourTables::Refreshed(const TProfil& old, const TCulCeruta& wanted) {
    TDataSet& profiles = *FTab->cdsProfile;
    if (!LocateOwnRow(old))
        return old;
    // A scratch copy takes all that the extraction writes. Only the fields listed below go over to
    // the answer, so whatever else the old profile holds is kept.
    TProfil fresh = old;
    ExtrageProfilDinTabel(FOVEng, fresh, {profiles},
                          {.Serie = old.Serie, .Pozitie = wanted.Pozitie});

    using P = TProfil;
    P profile = old;
    CopyFields(profile, fresh, &P::Denumire, &P::Marca, &P::TipProfil, &P::TipProfilConsDeb,
               &P::IntExt, &P::BaghetaPeExterior, &P::InversareIntExtBlocata, &P::Armatura45gr,
               &P::Material, &P::ExDebitare, &P::CodDinFunctii, &P::PrindereBndProfileEx,
               &P::RazaCurburaMin);
    CopyFields(profile, fresh, &P::C_Total, &P::C_Latime, &P::C_Int, &P::C_Geam, &P::C_GeamBaza,
               &P::C_BuzaBaza, &P::C_GarnBuza, &P::C_GarnGeam, &P::C_Luft, &P::C_LuftSpreToc,
               &P::C_Otel, &P::C_Prag, &P::C_Bandou1, &P::C_Bandou2, &P::C_ActivStulp,
               &P::C_InactivStulp, &P::C_Otel1, &P::C_Otel2);
    // Needs the C_BuzaBaza that has just been copied.
    KeepChosenLip(profile, old);
    profile.SufixCodCuloareApl = FOVEng.SetariOV().Read_SufixCodCuloriApl(old.Serie);
    if (!old.CulBaza.Culoare.isEmpty())
        ExtrageCuloriPrDinTabel(FOVEng, FTab->ForProfile(profiles), old.GetCulori(), profile,
                                {wanted.Nod});

    profiles.SetFiltered(false); // its steel may be hidden
    // The steels are listed from the current row, so the cursor must be on the profile again once
    // the filter is off.
    LocateOwnRow(old);
    CompleteazaOtelProfil(profile, old, wanted.TipFerUsa);
    return profile;
}

/// The first steel of the table's current profile, unless the user had chosen another that fits it.
void TColourTables::CompleteazaOtelProfil(TProfil& profile, const TProfil& old,
                                          const QString& itemType) const {
    TDataSet& profiles = *FTab->cdsProfile;
    const auto steelsOf = [&](const TProfil& bar) {
        return SelProfil_CompleteazaOtelInLista(
            FOVEng, {profiles, profiles, bar.GetCulori(), itemType}, false);
    };
    const TStringList steels = steelsOf(profile);
    if (steels.IsEmpty())
        return;
    const auto isOld = [&](const QString& entry) { return IsSteelOf(old, entry); };
    // An old steel that is first in the new list needs no further check, as the first one is taken
    // anyway.
    const bool fits = std::ranges::any_of(steels, isOld) && !isOld(steels[0]);
    // The old row's list tells a choice from a default. With S2 as the old steel and S1, S2 as the
    // new list: if the old list was S1, S2, the user chose S2 and it stays; if it was S2, S1, then
    // S2 was only the default and S1 is taken.
    const TStringList before = fits && LocateOwnRow(old) ? steelsOf(old) : TStringList();
    const bool wasChosen = !before.IsEmpty() && !isOld(before[0]);
    CompleteazaCodOtelSiExtrageFunctieDXFSiIx(
        FOVEng, wasChosen ? old.CodOtelCuFunctieDXF() : steels[0].trimmed(), profile);
    if (wasChosen)
        profile.swIx = old.swIx;
    // This leaves the cursor on the steel's row, so callers can't read the profile's row
    // afterwards. Without such a row DenOtel stays as it is.
    if (profiles.Locate("Cod_Mag", profile.CodOtel))
        profile.DenOtel = TCurrentRow(profiles).Text("Denumire");
}
