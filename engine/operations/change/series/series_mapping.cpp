/*
 * Translates the parts of an item into the target series: colours, glass, profiles, steels and
 * sash hardware. A TSeriesMapping opens the target's tables when made; DeschideTabeleSchimbare
 * then adds the change tables for one pair of series and must answer true before profiles, glass
 * or hardware are mapped through them. The methods hand results on through the current rows of
 * these shared tables: a Locate in one is what the next reads, so their order matters. Lacks are
 * mostly reported as messages or warnings while the old value is kept, and it is for the caller to
 * refuse the result.
 */
#include "engine/operations/change/series/series_mapping.h"

#include "engine/core/engine_base.h"
#include "engine/core/settings/settings.h"
#include "engine/design/hardware-choice/hardware_groups.h"
#include "engine/design/structure/copies.h"
#include "engine/functions/hardware/hardware_catalogue.h"
#include "engine/functions/profiles/steel.h"
#include "engine/functions/tables.h"
#include "engine/model/order.h"
#include "engine/operations/change/change_messages.h"
#include "engine/vocabulary/opening_codes.h"
#include "engine/vocabulary/profile_types.h"
#include "foundation/data/field_values.h"
#include "foundation/translation/messages.h"

namespace {

using TFoils = std::array<QString TCuloareSimplu::*, 3>;
// Pointers to members, so that the same loop can test, clear and compare the three foils of a
// colour.
constexpr TFoils Foils{&TCuloareSimplu::AplInt, &TCuloareSimplu::AplExt, &TCuloareSimplu::AplFlt};

QString LackOfFoil(const TOVEngineBase& engine, const QString& series, const QString& foil) {
    return FormatText(engine.RS().rsInSeriaXNuExistaCuloareaAplicataX, {series, foil});
}

} // namespace

TCuloareSimplu ColourInSeries(const TOVEngineBase& engine, TCuloareSimplu colour,
                              const QString& oldSeries, const QString& newSeries) {
    // Two sets of tables, because the colours of both series have to be open at once. If either
    // series can't be selected, the colour comes back as it was.
    TBazaDateCDS old({tabCulori}, engine.DateCache());
    TBazaDateCDS tables({tabCulori, tabCuloriApl}, engine.DateCache());
    if (oldSeries == newSeries || !old.SeteazaSerie(oldSeries) || !tables.SeteazaSerie(newSeries))
        return colour;
    // The tests run in this order and leave both tables on the rows read next. If the old series
    // has colour A in category K and the new one lacks A, the first colour of K in the new series
    // is taken. Without any colour in K, the name A stays.
    if (LocateColour(*old.cdsCulori, colour.Baza) &&
        !LocateColour(*tables.cdsCulori, colour.Baza) &&
        LocateIfOpen(*tables.cdsCulori, "CategorieCuloare",
                     {TCurrentRow(*old.cdsCulori).Text("CategorieCuloare")}))
        colour.Baza = TCurrentRow(*tables.cdsCulori).Text("Culoare");
    // A lacking foil is only emptied here; whether that is an error is for the caller to decide.
    for (const auto foil : Foils)
        if (!(colour.*foil).isEmpty() && !LocateColour(*tables.cdsCuloriApl, colour.*foil))
            (colour.*foil).clear();
    return colour;
}

TCuloareSimplu ColourInSeries(const TObjComanda& item, const QString& newSeries) {
    const TCuloareSimplu colour =
        ColourInSeries(item.FOVEng, item.FCuloare, item.FSerieProfile, newSeries);
    // A foil that differs now can only have been cleared, so the difference itself shows the lack.
    // The first one found raises, named as the item had it.
    for (const auto foil : Foils)
        if (colour.*foil != item.FCuloare.*foil)
            throw Exception(LackOfFoil(item.FOVEng, newSeries, item.FCuloare.*foil));
    return colour;
}

TSeriesMapping::TSeriesMapping(TOVEngineBase& engine, TSerieSiSubSerie target)
    : Target(std::move(target)),
      FTab(engine, {tabSeriiProfile, tabSetariFeronerieImplicita, tabTipuriUmplutura,
                    tabListaSeturi, tabMontaj, tabScurgere, tabImbinariColt, tabOptiuniSel,
                    tabSchimbareProfile, tabSchimbareTermopan, tabSchimbareFeronerie}),
      FOVEng(engine) {
    FTab.DeschideTabeleSerie(Target.Serie);
    FTab.LocateSettings(Target.SubSerie);
    // More than a check: it leaves the table of default hardware on a row of the target series,
    // from which FeronerieInSerieNoua reads the group.
    if (!LocateIfOpen(*FTab.cdsSetariFeronerieImplicita, "SERIEPROFILE", {Target.Serie}))
        throw Exception(FormatText(engine.RS().rsNuEsteDefinitaSeriaX, {Target.Serie}));
}

QString TSeriesMapping::CodeOfSeries(const QString& series) const {
    TDataSet& all = *FTab.cdsSeriiProfile;
    // An unknown series gives an empty code.
    return all.Locate("DENUMIRE", series) ? TCurrentRow(all).Text("COD") : QString();
}

bool TSeriesMapping::DeschideTabeleSchimbare(const TSerieSiSubSerie& from, const TComandaCFU* order,
                                             TStringTreeNode& messages) {
    if (from == Target)
        return false;
    const TOVTrsStringsV2& rs = FOVEng.RS();
    const QString oldCode = CodeOfSeries(from.Serie);
    // For series with the codes 12 and 15 and the sub-series B this is 12_15B, and the profiles
    // are looked for in 12_15B_Profile.cds. The old sub-series plays no part in the name.
    const QString prefix = oldCode + '_' + CodeOfSeries(Target.Serie) + Target.SubSerie;
    const auto open = [&](TZDClientDataSet* table, const char* suffix, const QString& lack) {
        // An old series without a code has no tables, whatever name the prefix would form.
        if (!oldCode.isEmpty() && FTab.TableExists(prefix + suffix)) {
            FTab.Cache().OpenTable(*table, prefix + suffix + ".cds");
            return true;
        }
        // A lack is an error only where nothing can replace the table and there are items to
        // change. Otherwise the caller learns of it from the answer alone.
        if (!FOVEng.SetariOV().SetariDiverse_cbxPermiteSchimbareSerieDupaModel && order &&
            order->UltimaPozitie() > 0)
            messages.AddChild(
                FormatText(lack, {order->FSerieProfile, Target.Serie + "  " + Target.SubSerie}));
        return false;
    };
    // Stops at the first table that is lacking, so at most one message is added. A false answer
    // may leave one or two tables open already, so it must not be followed by a mapping through
    // them.
    return open(FTab.cdsSchimbareProfile, "_Profile",
                rs.rsNuEsteDefinitaSchimbareaProfilelorDinXinX) &&
           open(FTab.cdsSchimbareTermopan, "_Termopan",
                rs.rsNuEsteDefinitaSchimbareaGeamuluiDinXinX) &&
           open(FTab.cdsSchimbareFeronerie, "_Feronerie",
                rs.rsNuEsteDefinitaSchimbareaFeronerieiDinXinX);
}

// A mounting type that the target also lists is kept, as is an empty one; others give way to the
// one in the settings of the sub-series.
QString TSeriesMapping::TipMontaj(const QString& old) const {
    return old.isEmpty() || LocateIfOpen(*FTab.cdsMontaj, "TIPMONTAJ", {old})
               ? old
               : FTab.Setting("TIPMONTAJ");
}

// Glass

TTermopan TSeriesMapping::GlassNamed(const QString& name, const TTermopan& orElse) const {
    TDataSet& all = *FTab.cdsTipuriUmplutura;
    return LocateIfOpen(all, "Denumire", {name}) ? TTermopan::CreateFromDataSet(all) : orElse;
}

TTermopan TSeriesMapping::DefaultGlass(const TTermopan& orElse) const {
    return GlassNamed(FTab.Setting("DenumireTermopan"), orElse);
}

TTermopan TSeriesMapping::TermopanInSerieNoua(const TTermopan& old) {
    TDataSet& changes = *FTab.cdsSchimbareTermopan;
    // The old glass stays both when no row names it and when the new name isn't among the target's
    // fillings; neither gives a message.
    return changes.Locate("Denumire", old.Denumire)
               ? GlassNamed(TCurrentRow(changes).Text("NDenumire"), old)
               : old;
}

// Finding a profile

TProfil TSeriesMapping::ProfilInSerieNoua(const TProfil& old, const TProfilePlace& place,
                                          TStringTreeNode& messages) {
    if (old.IsEmpty())
        return old;
    // On success the table of profiles stands on the counterpart, and CompleteazaProfilSerieNoua
    // reads that row. Nothing may move the table in between.
    if (const TLack lack = LocateCounterpart(old, place.Ochi)) {
        messages.AddChild(*lack);
        return old;
    }
    return CompleteazaProfilSerieNoua(old, place.Pozitie, messages);
}

TSeriesMapping::TLack TSeriesMapping::LocateCounterpart(const TProfil& old, const TOchi* opening) {
    TDataSet& changes = *FTab.cdsSchimbareProfile;
    TDataSet& profiles = *FTab.cdsProfile;
    const bool namesVariant = LocateChangeOfVariant(old);
    // A change that names the new variant is binding: if the catalogue lacks it, that is reported,
    // and none of the looser searches below is tried.
    if (const QString variant = CitesteCampString(changes, "NVarianta");
        namesVariant && !variant.isEmpty()) {
        const QString code = TCurrentRow(changes).Text("NCOD_MAG");
        return profiles.Locate("COD_MAG;Varianta", {code, variant}) ? TLack()
                                                                    : NotInCatalogue(code, variant);
    }
    // Mullions depend on whether their opening lies in the frame or in a sash, so this needs the
    // opening. Without one, they are looked up like other profiles.
    if (opening && RO_ProfilBandou(old.TipProfil))
        return LocateMullion(old, opening->EOchiInToc());

    const QString& category = old.CulBaza.CategorieCuloare;
    // The row of the profile's own category goes before the one for ALL. Whichever test succeeds
    // leaves the change table on the row that LocateByChangeRow reads.
    if (namesVariant || changes.Locate("COD_MAG;CATEGORIECULOARE", {old.Cod, category}) ||
        changes.Locate("COD_MAG;CATEGORIECULOARE", {old.Cod, "ALL"}))
        return LocateByChangeRow(old);
    // Without a change row, the profile may still be one that both series have under the same
    // code. Then its variant must agree, or else both its category and its type.
    const bool isShared =
        (!old.Varianta.isEmpty() && profiles.Locate("COD_MAG;Varianta", {old.Cod, old.Varianta})) ||
        LocateProfile(old.Cod, category, old.TipProfil);
    return isShared ? TLack() : NotInChangeTable(old);
}

/// A series may have one kind of mullion for its frames and another for its sashes. Of several
/// changes, the last one that can be made holds.
TSeriesMapping::TLack TSeriesMapping::LocateMullion(const TProfil& old, bool isInOuterFrame) {
    const QStringList types = isInOuterFrame ? QStringList{"BandouT", "Bandou"}
                                             : QStringList{"BandouC", "BandouFaraBg", "Bandou"};
    TDataSet& changes = *FTab.cdsSchimbareProfile;
    const TCurrentRow change(changes);
    std::optional<std::pair<QString, QString>> last;
    bool isFound = false;
    for (changes.First(); !changes.Eof(); changes.Next()) {
        if (change.Text("COD_MAG") != old.Cod ||
            change.Text("CategorieCuloare") != old.CulBaza.CategorieCuloare)
            continue;
        // Remembered even if no profile fits, for the last attempt and for the message after the
        // loop.
        last = {change.Text("NCOD_MAG"), NewCategory(old)};
        // The types are tried in order, the specific ones before plain Bandou. The operator
        // doesn't cut short, so later rows are searched even after a find: if changes to A and to
        // B both fit, the table ends on B.
        isFound |= std::ranges::any_of(types, [&](const QString& type) {
            return LocateProfile(last->first, last->second, type);
        });
    }
    if (!last)
        return LocateProfile(old.Cod, old.CulBaza.CategorieCuloare, old.TipProfil)
                   ? TLack()
                   : NotInChangeTable(old);
    // When no change fits by type, the last one is tried once more with code and category only.
    return isFound || LocateProfile(last->first, last->second)
               ? TLack()
               : NotInCatalogue(last->first, last->second);
}

// Expects the change table on the right row. It goes from strict to loose: the named variant, then
// category with the old type, then category with any type.
TSeriesMapping::TLack TSeriesMapping::LocateByChangeRow(const TProfil& old) {
    const TDataSet& changes = *FTab.cdsSchimbareProfile;
    const QString code = TCurrentRow(changes).Text("NCOD_MAG");
    const QString variant = CitesteCampString(changes, "NVarianta");
    const QString category = NewCategory(old);
    const bool isFound =
        (!variant.isEmpty() && FTab.cdsProfile->Locate("COD_MAG;Varianta", {code, variant})) ||
        LocateProfile(code, category, old.TipProfil) || LocateProfile(code, category);
    return isFound ? TLack() : NotInCatalogue(code, category);
}

bool TSeriesMapping::LocateChangeOfVariant(const TProfil& old) const {
    TDataSet& changes = *FTab.cdsSchimbareProfile;
    // A change table may come without this column, so the field is asked for before it is used in
    // a search.
    return changes.FindField("Varianta") && !old.Varianta.isEmpty() &&
           changes.Locate("COD_MAG;Varianta", {old.Cod, old.Varianta});
}

bool TSeriesMapping::LocateProfile(const QString& code, const QString& category,
                                   const QString& type) const {
    return FTab.cdsProfile->Locate("COD_MAG;CATEGORIECULOARE;Tip_Profil", {code, category, type});
}

bool TSeriesMapping::LocateProfile(const QString& code, const QString& category) const {
    return FTab.cdsProfile->Locate("COD_MAG;CATEGORIECULOARE", {code, category});
}

QString TSeriesMapping::NewCategory(const TProfil& old) const {
    const QString category = TCurrentRow(*FTab.cdsSchimbareProfile).Text("NCATEGORIECULOARE");
    // ALL in the new category means that the profile keeps its own: from category K it stays K.
    return category == u"ALL" ? old.CulBaza.CategorieCuloare : category;
}

QString TSeriesMapping::NotInCatalogue(const QString& code, const QString& which) const {
    return FormatText(FOVEng.RS().rsNuExistaInBazaDeDate, {code, which, QString()});
}

QString TSeriesMapping::NotInChangeTable(const TProfil& old) const {
    return FormatText(FOVEng.RS().rsNuEsteDefinitInTabelulDeSchimbari,
                      {old.Cod, old.CulBaza.CategorieCuloare, QString()});
}

// Filling it

/// Its foils, joints and remark stay; a lip or a width that was set by hand doesn't.
TProfil TSeriesMapping::CompleteazaProfilSerieNoua(const TProfil& old, TPozitieProfilSDSJ side,
                                                   TStringTreeNode& messages) {
    using P = TProfil;
    const TCurrentRow row(*FTab.cdsProfile);
    // Starts as a copy, so whatever the catalogue row doesn't set remains that of the old profile.
    P profile = old;
    ExtrageProfilDinTabel(FOVEng, profile, {*FTab.cdsProfile},
                          {.Serie = Target.Serie, .Pozitie = side});
    // Put back after the extraction, which may have overwritten them.
    CopyFields(profile, old, &P::CulAplInt, &P::CulAplExt, &P::CulAplFlt, &P::PermiteCulAplInt,
               &P::PermiteCulAplExt, &P::PermiteCulAplFlt, &P::UnghiIntregSt, &P::UnghiIntregDr);
    profile.C_Total = row.Real("C_TOTAL");
    profile.C_Bandou1 = profile.C_Bandou2 = row.Real("C_BANDOU");
    profile.C_Otel1 = profile.C_Otel2 = profile.C_Otel;
    profile.SufixCodCuloareApl = FOVEng.SetariOV().Read_SufixCodCuloriApl(Target.Serie);
    // The steel comes last: it is chosen by the colours set here, and the search for it moves the
    // table of profiles, from whose row TakeColours still reads the category.
    TakeColours(profile, old, messages);
    CheckFoils(profile, messages);
    TakeSteel(profile, old);
    return profile;
}

/// The base colour of the same name if its category has it, else that category's first.
void TSeriesMapping::TakeColours(TProfil& profile, const TProfil& old, TStringTreeNode& messages) {
    TDataSet& colours = *FTab.cdsCulori;
    const QString category = TCurrentRow(*FTab.cdsProfile).Text("CATEGORIECULOARE");
    // The second search runs only when the first fails, and either leaves the row that is
    // extracted. If none is found, the colour is cleared, since the copied one belongs to the old
    // series.
    if (!old.CulBaza.Culoare.isEmpty() &&
        (LocateIfOpen(colours, "CategorieCuloare;CULOARE", {category, old.CulBaza.Culoare}) ||
         LocateIfOpen(colours, "CategorieCuloare", {category})))
        ExtrageCuloareBazaPrDinTabel(*FTab.cdsProfile, colours, profile.CulBaza,
                                     {&messages, profile.Cod + ", " + profile.Varianta});
    else
        profile.CulBaza.Clear();

    // External cladding is taken over by the name of its colour, with its remark, and only where
    // the series allows cladding and knows that colour.
    if (!FTab.IsSet("ExcludePlacarea") && !old.CulBaza.CategorieCuloare.isEmpty() &&
        old.ArePlacareExt() && LocateColour(*FTab.cdsCuloriPlc, old.CulPlcExt.Culoare)) {
        ExtrageCuloarePlcDinTabel(*FTab.cdsCuloriPlc, 0, profile.CulPlcExt);
        profile.CuloarePlcObs = old.CuloarePlcObs;
    }
}

/// A profile has no price in a foil that its series lacks.
void TSeriesMapping::CheckFoils(const TProfil& profile, TStringTreeNode& messages) const {
    // Each foil is checked by itself, so one that is lacking both inside and outside gives two
    // messages. The foils stay on the profile.
    for (const TCuloare* foil : {&profile.CulAplInt, &profile.CulAplExt, &profile.CulAplFlt})
        if (!foil->Culoare.isEmpty() && !LocateColour(*FTab.cdsCuloriApl, foil->Culoare))
            messages.AddChild(LackOfFoil(FOVEng, Target.Serie, foil->Culoare));
}

/// The old one if it fits, else the first that does. This moves the table of profiles.
void TSeriesMapping::TakeSteel(TProfil& profile, const TProfil& old) {
    TDataSet& profiles = *FTab.cdsProfile;
    // Must run while the table still stands on the new profile, because the list is made for that
    // row and the new colours.
    const TStringList steels = SelProfil_CompleteazaOtelInLista(
        FOVEng, {profiles, profiles, profile.GetCulori(), {}}, false);
    // Done before the early return, so that a profile for which no steel fits doesn't keep the old
    // one.
    RemoveSteel(profile);
    profile.WNecesar = profile.WCalculat = 0;
    if (steels.IsEmpty())
        return;
    const auto same =
        std::ranges::find_if(steels, [&](const QString& entry) { return IsSteelOf(old, entry); });
    // An old profile without steel never counts as a match and gets the first of the list. Testing
    // the iterator here also keeps it from being read at the end.
    const bool stays = !old.CodOtel.isEmpty() && same != steels.end();
    CompleteazaCodOtelSiExtrageFunctieDXFSiIx(FOVEng, stays ? *same : steels[0], profile);
    if (profiles.Locate("Cod_Mag", profile.CodOtel))
        profile.DenOtel = TCurrentRow(profiles).Text("Denumire");
}

// Hardware

void TSeriesMapping::FeronerieInSerieNoua(TNewSash& sash, const TOchi& old,
                                          const QString& tipProfil, TStringTreeNode& warnings) {
    const auto& [code, kind, brand, set] = old.FFeronerie;
    const QString columns = "Deschidere;FU;Marca;SetF";
    const QVariantList key{DeschidereStDrX_RO(code), kind, brand, set};
    // Three cases: a change row names the new hardware; or the target has the same set, and the
    // sash keeps what it was given; or neither, and the defaults are taken with a warning.
    if (TDataSet& changes = *FTab.cdsSchimbareFeronerie; changes.Locate(columns, key)) {
        const TCurrentRow change(changes);
        // The table is searched without regard to left and right, so the side is put back from the
        // old code, by whether it ends in S.
        sash.Feronerie = {DeschidereRO(change.Text("NDeschidere"), !code.endsWith('S')),
                          change.Text("NFU"), change.Text("NMarca"), change.Text("NSetF")};
        const TModDeschidere mode = ModDeschidere_RO(sash.Feronerie[0]);
        // The mode is worked out from the new code and reversed for an opening that didn't open
        // inwards.
        sash.TipDeschidere = old.FDeschidereInterior ? mode : DeschidereOpusa_StDr(mode);
    } else if (!LocateIfOpen(*FTab.cdsListaSeturi, columns, key)) {
        sash.Feronerie = DefaultHardware(old, warnings);
    }
    sash.DeschidereInt = RO_ProfilCcvInterior(tipProfil);
    // Applies to all three cases. If the old sash profile was an inward one and the new one isn't,
    // or the other way round, the code changes sides.
    if (sash.DeschidereInt != RO_ProfilCcvInterior(old.Rama()->ProfilSus().TipProfil))
        sash.Feronerie[0] = DeschidereOpusaStDr_RO(sash.Feronerie[0]);
    // Read from the row on which the defaults stand at this moment, and DefaultHardware above may
    // have moved it.
    sash.GrupaFeronerie = TCurrentRow(*FTab.cdsSetariFeronerieImplicita).Text("Grupa");
}

TFeronerie TSeriesMapping::DefaultHardware(const TOchi& old, TStringTreeNode& warnings) {
    const TOVTrsStringsV2& rs = FOVEng.RS();
    const TFereastraUsa& window = *old.FParinteFereastraUsa;
    const auto& [code, kind, brand, set] = old.FFeronerie;
    // Given on every call, so a window that needs this fallback always has a warning, and
    // TWindowInNewSeries refuses it.
    warnings.AddChild(FormatText(rs.rsPtXXXXNuEsteDefinitaSchimbarea, {code, kind, brand, set}));

    TDataSet& defaults = *FTab.cdsSetariFeronerieImplicita;
    if (!cdsSetariFeronerieImplicita_Locate(defaults, window.FSerieProfile, window.FSubSerieProfile,
                                            old.FGrupaFeronerie, false))
        warnings.AddChild(FormatText(
            rs.rsNuEsteDefinitaGrupaDeFerXLaSeriaXFolosesteGrupaX,
            {old.FGrupaFeronerie, window.FSerieProfile, TCurrentRow(defaults).Text("Grupa")}));
    // The stem names a pair of fields: for a stem D, the brand is read from D_M and the set from
    // D_T. The opening code and the kind stay the old ones.
    const QString stem =
        DeterminaCampDinSetariFeronerieImplicita(code, kind, old, old.FActiv, defaults);
    return {code, kind, CitesteCampString(defaults, stem + "_M"),
            CitesteCampString(defaults, stem + "_T")};
}
