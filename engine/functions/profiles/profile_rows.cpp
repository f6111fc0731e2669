/*
 * Fills a profile record from the current rows of the tables of profiles, colours, claddings and
 * steels, one group of fields at a time. ExtrageProfilDinTabel sets the order, and later groups
 * rely on earlier ones: the cladding on the colour category, the ends on the type and on the steel
 * dimension of the section. The record may hold an earlier profile, and some of its values are
 * kept on purpose. A drip bar first gets a colour of its own and then takes the same path. The
 * other functions answer from the current row about widths, visibility and cutting allowances.
 */
#include "engine/functions/profiles/profile_rows.h"

#include "engine/core/engine_base.h"
#include "engine/core/settings/settings.h"
#include "engine/functions/profiles/profile_lists.h"
#include "engine/functions/series.h"
#include "engine/functions/tables.h"
#include "engine/vocabulary/profile_types.h"
#include "foundation/data/field_values.h"
#include "foundation/text/conversions.h"
#include "foundation/text/lists.h"

namespace {

void ReadProfileNames(TProfil& profile, const TCurrentRow& row) {
    profile.Cod = row.Text("Cod_Mag");
    profile.Varianta = row.Text("Varianta");
    profile.SufixCod = row.Text("SufixCod");
    profile.Denumire = row.Text("Denumire");
}

void ReadProfileColours(const TOVEngineBase& engine, TProfil& profile, const TTabeleProfil& tables,
                        const TCuloareSimplu& wanted, const TApelant& caller) {
    const TCurrentRow row(tables.Profile);
    profile.PermiteCulAplInt = profile.PermiteCulAplExt = profile.PermiteCulAplFlt = false;
    profile.PermiteCulAplIntCaProfil = row.IsMarked("PermiteCulAplInt");
    profile.PermiteCulAplExtCaProfil = row.IsMarked("PermiteCulAplExt");
    profile.PermiteCulAplFltCaProfil = row.IsMarked("PermiteCulAplFlt");
    profile.CulBaza.CategorieCuloare = row.Text("CategorieCuloare");
    profile.VariantaCodCuloare = row.Whole("VariantaCodCuloare");
    // A profile without a colour category has no colours, so those of an earlier profile are
    // cleared. With a category but no colour table, the foils stay as they were.
    if (profile.CulBaza.CategorieCuloare.isEmpty()) {
        profile.CulBaza.Clear();
        profile.CulAplInt = profile.CulAplExt = profile.CulAplFlt = {};
    } else if (tables.Culori) {
        ExtrageCuloriPrDinTabel(engine, tables, wanted, profile, caller);
    }
}

// Needs the colour category that ReadProfileColours has just set. LocateColour comes last in the
// condition, so the cladding table is searched only when a cladding is possible, and it leaves the
// cursor on the row that is then read. In all other cases the old cladding and its note are
// cleared.
void ReadProfileCladding(TProfil& profile, TDataSet* claddings, const TProfilCerut& wanted) {
    if (claddings && !profile.CulBaza.CategorieCuloare.isEmpty() && !wanted.CuloarePlc.isEmpty() &&
        LocateColour(*claddings, wanted.CuloarePlc)) {
        ExtrageCuloarePlcDinTabel(*claddings, 0, profile.CulPlcExt);
        profile.CuloarePlcObs = wanted.CuloarePlcObs;
    } else {
        profile.CulPlcExt.Clear();
        profile.CuloarePlcObs.clear();
    }
}

void ReadProfileType(TProfil& profile, const TDataSet& table) {
    const TCurrentRow row(table);
    const QString face = row.Text("IntExt");
    // Only the first character is kept; an empty column gives a null character.
    profile.IntExt = face.isEmpty() ? QChar() : face.front();
    profile.TipProfil = row.Text("Tip_Profil");
    profile.TipProfilConsDeb = row.Text("TipProfilConsDeb");
    // An empty type for this column means the same as the profile's own type.
    if (profile.TipProfilConsDeb.isEmpty())
        profile.TipProfilConsDeb = profile.TipProfil;
    profile.BaghetaPeExterior = CitesteCampBoolean(table, "BaghetaPeExterior");
    profile.InversareIntExtBlocata = CitesteCampBoolean(table, "InversareIntExtBlocata");
}

void ReadProfileSection(TProfil& profile, const TDataSet& table, TPozitieProfilSDSJ side) {
    const TCurrentRow row(table);
    // The old width goes in before it is overwritten, so one chosen from the profile's list
    // survives a new reading.
    profile.C_Total = C_TotalDinListaCotaTotal(profile.C_Total, table);
    profile.C_Latime = row.Real("C_Latime");
    profile.C_Int = row.Real("C_Int");
    profile.C_Otel = row.Real("C_Otel");
    profile.C_GarnBuza = row.Real("C_GarnBuza");
    profile.C_GarnGeam = row.Real("C_GarnGeam");
    profile.C_Prag = row.Real("C_Prag");
    profile.C_Geam = profile.C_GeamBaza = row.Real("C_Geam");
    profile.C_Buza = profile.C_BuzaBaza = row.Real("C_Buza");
    // With C_LuftJos 5 and C_Luft 3, a profile at the bottom gets 5 and the others 3. A C_LuftJos
    // of 0 counts as not given, so the bottom gets 3 too.
    const double bottomGap = side == ppJos ? row.Real("C_LuftJos") : 0;
    profile.C_Luft = bottomGap != 0 ? bottomGap : row.Real("C_Luft");
    profile.C_LuftSpreToc = CitesteCampFloat(table, "C_LuftSpreToc");
    profile.Armatura45gr = row.IsMarked("Armatura45gr");
}

void ReadProfileSteel(TProfil& profile, const TDataSet& steels) {
    const TCurrentRow row(steels);
    profile.CodOtel = row.Text("Cod_Mag");
    profile.DenOtel = row.Text("Denumire");
    profile.FuncDXFOtel = row.Text("FunctieDXF");
    profile.swIx = steels.FieldByName("swIx").AsBoolean();
    // Reset so that no figures remain from the steel that was there before.
    profile.WNecesar = profile.WCalculat = 0;
}

/// An addition to a frame keeps these: there they hold what was set for its ends.
void ReadProfileEnds(TProfil& profile, const TDataSet& table) {
    // A table without the column takes the C_Bandou value instead, so C_Bandou1 must be set before
    // this is called. A column that exists counts even when it is 0.
    const auto orMullions = [&](const char* column) {
        const TField* field = table.FindField(column);
        return field ? field->AsFloat() : profile.C_Bandou1;
    };
    profile.C_Bandou1 = profile.C_Bandou2 = TCurrentRow(table).Real("C_Bandou");
    profile.C_ActivStulp = orMullions("C_ActivStulp");
    profile.C_InactivStulp = orMullions("C_InactivStulp");
    // C_Otel comes from ReadProfileSection, which therefore has to run first.
    profile.C_Otel1 = profile.C_Otel2 = profile.C_Otel;
}

void ReadProfileCutting(TProfil& profile, const TDataSet& table) {
    const TCurrentRow row(table);
    profile.TipPrindere1 = profile.TipPrindere2 = 0;
    profile.PrindereBndProfileEx = row.Text("PrindereBndProfileEx").trimmed();
    profile.RazaCurburaMin = row.Whole("RazaCurburaMin");
    profile.Material = row.Text("Material");
    profile.ExDebitare = CitesteCampBoolean(table, "ExDebitare");
    profile.CodDinFunctii.clear();
    // Both ends get the same mark, and only when the smallest cutting angle is exactly 90.
    profile.UnghiIntregSt = profile.UnghiIntregDr =
        CitesteCampFloat(table, "UnghiDebitareMin") == 90;
}

// Prefers the outer colour named by the carrier's colour, provided the table lists it. Next comes
// the carrier's own colour, when the drip bar has no category or shares the carrier's. Otherwise
// an outer colour counts even though the table lacks it, and at last the first colour of the drip
// bar's category, or the carrier's if there is none. The row is read after each search, at the
// cursor's new place.
QString DripBarColour(TDataSet& colours, const QString& carrierColour, const QString& category,
                      const QString& carrierCategory) {
    const TCurrentRow row(colours);
    const QString outer = colours.Locate("Culoare", carrierColour) ? row.Text("CuloareExt") : "";
    if (!outer.isEmpty() && colours.Locate("Culoare", outer))
        return outer;
    if (category.isEmpty() || category == carrierCategory)
        return carrierColour;
    if (!outer.isEmpty())
        return outer;
    return colours.Locate("CategorieCuloare", category) ? row.Text("Culoare") : carrierColour;
}

} // namespace

void ExtrageProfilDinTabel(const TOVEngineBase& engine, TProfil& profile,
                           const TTabeleProfil& tables, const TProfilCerut& wanted,
                           const TApelant& caller) {
    profile.Serie = wanted.Serie;
    profile.Marca = MarcaProfile(engine, wanted.Serie);
    ReadProfileNames(profile, TCurrentRow(tables.Profile));
    ReadProfileColours(engine, profile, tables, wanted.Culoare, caller);
    ReadProfileCladding(profile, tables.CuloriPlc, wanted);
    ReadProfileType(profile, tables.Profile);
    ReadProfileSection(profile, tables.Profile, wanted.Pozitie);
    // Without a steel table the profile keeps the steel that it had.
    if (tables.Otel)
        ReadProfileSteel(profile, *tables.Otel);
    // Depends on the type, so ReadProfileType must have run.
    if (!RO_ProfilAdausToc(profile.TipProfil))
        ReadProfileEnds(profile, tables.Profile);
    ReadProfileCutting(profile, tables.Profile);
}

void ExtrageProfilLacrimarDinTabel(const TOVEngineBase& engine, TProfil& profile,
                                   const TTabeleProfil& tables, const TProfilCerut& wanted,
                                   const QString& carrierCategory) {
    const QString category = TCurrentRow(tables.Profile).Text("CategorieCuloare");
    // The request is built anew from series and colour, so the position and cladding of the
    // original request are not passed on.
    TProfilCerut dripBar{wanted.Serie, wanted.Culoare};
    if (tables.Culori)
        dripBar.Culoare.Baza =
            DripBarColour(*tables.Culori, wanted.Culoare.Baza, category, carrierCategory);
    ExtrageProfilDinTabel(engine, profile, {tables.Profile, tables.Culori, tables.CuloriApl},
                          dripBar);
}

// The right end of the first profile meets the left end of the second, so only those two ends are
// reset. Their drawn dimensions are saved before and put back after, whatever the resets do to
// them.
void ReseteazaImbinareColtP1P2(TProfil& first, TProfil& second) {
    const double drawnOfFirst = first.CotaImbDrDesen, drawnOfSecond = second.CotaImbStDesen;
    first.ReseteazaImbColtDr();
    second.ReseteazaImbColtSt();
    first.CotaImbDrDesen = drawnOfFirst;
    second.CotaImbStDesen = drawnOfSecond;
}

QString ListaCotaTotal(const TDataSet& profiles) {
    QString widths = CitesteCampString(profiles, "ListaC_Total").trimmed();
    // One width per line is the form that the search in C_TotalDinListaCotaTotal needs: "58, 70"
    // becomes 58 and 70 on two lines. An empty list is replaced by the single C_Total.
    widths.replace(',', "\r\n").remove(' ');
    return widths.isEmpty() ? RealInTextCuPunct(TCurrentRow(profiles).Real("C_Total")) : widths;
}

// With the list "58, 70", an old width of 70 stays, while 60 gives way to the row's C_Total. The
// comparison rounds to two decimals, but the old width is returned unrounded. A row without a list
// of its own always gives its C_Total.
double C_TotalDinListaCotaTotal(double oldWidth, const TDataSet& profiles) {
    const bool isListed = !CitesteCampString(profiles, "ListaC_Total").isEmpty() &&
                          TextInListaText(RealInTextCuPunct(std::round(oldWidth * 100) / 100),
                                          ListaCotaTotal(profiles));
    return isListed ? oldWidth : TCurrentRow(profiles).Real("C_Total");
}

// Answers for the current row what FiltruProfileExVizualizare expresses as a filter: one general
// mark, one mark for the type of item or a zone that isn't offered is enough to hide the profile.
bool ProfileExVizualizare(const TOVEngineBase& engine, const TDataSet& profiles,
                          const QString& itemType) {
    const QString ownColumn = CampExVizualizare(itemType);
    return CitesteCampBoolean(profiles, "ExVizualizare") ||
           (!ownColumn.isEmpty() && CitesteCampBoolean(profiles, ownColumn)) ||
           !engine.SetariOV().ZoneOfertareOK(CitesteCampString(profiles, "ZoneOf"));
}

void AdaugaDeviatiiDebitare(double& length, const TDataSet& profiles, bool half) {
    const TCurrentRow row(profiles);
    AdaugaDeviatiiDebitare(length, row.Real("DeviatieDebitareMMperM"), row.Real("DeviatieDebitare"),
                           half);
}

void AdaugaDeviatiiDebitare(double& length, double mmPerMetre, double fixed, bool half) {
    const double allowance = length / 1000 * mmPerMetre + fixed;
    length += half ? allowance / 2 : allowance;
}
