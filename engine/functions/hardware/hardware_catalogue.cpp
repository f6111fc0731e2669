/*
 * Answers questions about hardware from the catalogue's tables: what an article is, which brands,
 * groups, colours and sets can be chosen, and which default settings suit a sash. Several
 * functions move the current row, filter or index of a shared table, so what a row says has to be
 * read before the next lookup. For the defaults, cdsSetariFeronerieImplicita_Locate goes to the
 * row, and DeterminaCampDinSetariFeronerieImplicita picks the column for the sash's opening, kind
 * and shape.
 */
#include "engine/functions/hardware/hardware_catalogue.h"

#include "engine/catalogue/catalogue_tables.h"
#include "engine/catalogue/filtered_dataset.h"
#include "engine/core/engine_base.h"
#include "engine/core/functions_state.h"
#include "engine/core/lookup_lists.h"
#include "engine/core/settings/settings.h"
#include "engine/functions/series.h"
#include "engine/functions/tables.h"
#include "engine/vocabulary/opening_codes.h"
#include "foundation/data/editing.h"
#include "foundation/data/field_values.h"
#include "foundation/sql/text.h"
#include "foundation/text/lists.h"

#include <QScopeGuard>

namespace {

QString KindLetters(const TFelCercevea& sash) {
    // Without a kind, the threshold decides: a sash with one gets the letter of a door.
    if (sash.FU.isEmpty())
        return sash.ArePrag ? "U" : "F";
    if (sash.FU == u"Fereastra" && sash.TipFerUsa == u"UsaBalcon")
        return "UBalcon";
    return sash.FU == u"Usa" ? "U" : "F";
}

QString ShapePrefix(const TFelCercevea& sash) {
    if (sash.Deschidere != u"OBD" && sash.Deschidere != u"OBS")
        return {};
    // The position in the list is the number of the Forma value; one beyond the list gives no
    // prefix.
    return QStringList{"", "Bolta_", "BoltaInc_", "Trapez_"}.value(int(sash.Forma));
}

} // namespace

// Articles

const TDataSet* HardwareArticleRow(const TOVEngineBase& engine, const QString& code) {
    TBazaDateCDS& tables = engine.FunctiiOV().Tab();
    tables.RedeschideTabele(true, {tabArticoleFeronerie});
    TDataSet& articles = *tables.cdsArticoleFeronerie;
    // The answer is the shared table itself, standing on the article, so another lookup changes
    // what the pointer shows.
    return articles.Active() && articles.Locate("Cod_Mag", code) ? &articles : nullptr;
}

QString FunctiiArticoleFero(const TDataSet& articles) {
    const TCurrentRow row(articles);
    return row.Text("Utilizare") == u"!GROUP" ? QString() : row.Text("Functii");
}

QString DenumireArtFero(const TOVEngineBase& engine, const QString& code) {
    const TDataSet* article = HardwareArticleRow(engine, code);
    return article ? TCurrentRow(*article).Text("Denumire") : QString();
}

bool AreInaltimeManerFixa(const TDataSet& articles, int& height) {
    // The height is filled in even when the answer is false.
    height = TCurrentRow(articles).Whole("InaltimeManer");
    return TCurrentRow(articles).IsMarked("InaltimeManerFixa");
}

bool AreInaltimeManerFixa(const TOVEngineBase& engine, const QString& code, int& height) {
    // Stays -1 when the article isn't found; a found one overwrites it, fixed or not.
    height = -1;
    const TDataSet* article = HardwareArticleRow(engine, code);
    return article && AreInaltimeManerFixa(*article, height);
}

// Lists to choose from

TStringList FurnizoriFeronerieLaSeria(const TOVEngineBase& engine, const QString& series,
                                      const QString& subSeries) {
    // The empty entry comes first, and is the whole list when the sub-series has no row.
    TStringList brands{QString()};
    const TDataSet* settings = SubSeriesRow(engine, series, subSeries);
    if (!settings)
        return brands;
    const QString accepted = TCurrentRow(*settings).Text("MarciFeroAcceptate");
    for (const QString& brand : engine.StrLists().ListaFurnizoriFer) {
        if (TextAcceptatDeListaText(brand, accepted))
            brands.Add(brand);
    }
    return brands;
}

TStringList GrupeFeronerieLaSeria(const TOVEngineBase& engine, const QString& series,
                                  const QString& subSeries, bool onlyAccepted) {
    const TDataSet* settings = onlyAccepted ? SubSeriesRow(engine, series, subSeries) : nullptr;
    const QString accepted = settings ? CitesteCampString(*settings, "GrupeFeroAcceptate") : "";
    engine.FunctiiOV().Tab().RedeschideTabele(false, {tabSetariFeronerieImplicita});
    TDataSet& defaults = *engine.FunctiiOV().Tab().cdsSetariFeronerieImplicita;
    const TCurrentRow row(defaults);
    TStringList groups;
    for (defaults.First(); !defaults.Eof(); defaults.Next()) {
        const QString group = row.Text("Grupa"), ownSubSeries = row.Text("SubSerie");
        // A group can have both a row for "*" and one for the sub-series; the Contains test lists
        // it once.
        if (row.Text("SerieProfile") == series &&
            (ownSubSeries == u"*" || ownSubSeries == subSeries) && !groups.Contains(group) &&
            engine.SetariOV().ZoneOfertareOK(row.Text("ZoneOf")) &&
            TextAcceptatDeListaText(group, accepted))
            groups.Add(group);
    }
    return groups;
}

TStringList CompleteazaCuloriFeronerie(TDataSet& colours) {
    // The guard notes the order before it is changed and puts it back on leaving, also when
    // reading raises.
    const auto restore = qScopeGuard(
        [&colours, order = colours.IndexFieldNames()] { colours.SetIndexFieldNames(order); });
    colours.SetIndexFieldNames("CuloareFeronerie");
    QStringList names = IncarcaValoriDistincte(colours, "CuloareFeronerie").Lines();
    names.removeAll(QString());
    return TStringList(names);
}

TStringList RefaceComboBoxSet(const TOVEngineBase& engine, TCNCClientDataSet& sets,
                              const TAlegereSet& sash) {
    sets.ResetezaToateFiltrele();
    QString filter =
        "DESCHIDERE=" + TextPentruFiltru(DeschidereStDrX_RO(CodDeschidere_RO(sash.ModDesc))) +
        " AND FU=" + TextPentruFiltru(sash.FU) + " AND MARCA=" + TextPentruFiltru(sash.Marca);
    // The kind becomes part of a column name, so just the three known ones get through: "Usa" asks
    // for VizibilLaUsa to be filled.
    if (QStringList{"Fereastra", "Usa", "UsaBalcon"}.contains(sash.TipFerUsa))
        filter += " AND VizibilLa" + sash.TipFerUsa + " <> ''";
    AdaugaConditieAND(filter, engine.SetariOV().FiltruZoneOfertare());
    if (!sash.SubSerie.isEmpty())
        sets.AdaugaLaFiltruListaCRLF({.Field = "VizibilLaSubSerie",
                                      .Value = sash.SubSerie,
                                      .IncludeRecordsWithEmptyValue = true});
    // The filter fixes the first three fields, so the rows come in order of SetF.
    sets.SetIndexFieldNames("Deschidere;FU;Marca;SetF");
    sets.SetFilter(filter);
    sets.SetFiltered(true);

    TStringList names{QString()};
    AdaugaElementeLipsa(names, IncarcaValoriDistincte(sets, "SetF"));
    return names;
}

// Default hardware

bool cdsSetariFeronerieImplicita_Locate(TDataSet& defaults, const QString& series,
                                        const QString& subSeries, const QString& group,
                                        bool strict) {
    const QString key = "SerieProfile;SubSerie;Grupa";
    // The sub-series' own row goes before the one for "*", which strict leaves out.
    return defaults.Locate(key, {series, subSeries, group}) ||
           (!strict && defaults.Locate(key, {series, "*", group}));
}

QString DeterminaCampDinSetariFeronerieImplicita(const TFelCercevea& sash,
                                                 const TDataSet& defaults) {
    const char* meeting = !sash.LangaStulp ? "S" : sash.Activa ? "StulpA" : "StulpI";
    const QString plain = DeschidereStDrX_RO(sash.Deschidere) + '_' + KindLetters(sash) + meeting;
    // An active window sash with LangaStulp set, opening OBD and Forma 1 gives "Bolta_", the
    // converted opening and "_FStulpA".
    const QString shaped = ShapePrefix(sash) + plain;
    // The shaped name is used only where its "_M" column is filled in. The name answered lacks
    // "_M", which the caller has to allow for.
    return CitesteCampString(defaults, shaped + "_M").isEmpty() ? plain : shaped;
}
