/*
 * Builds the lists from which the user chooses, out of fixed texts and catalogue tables.
 * RefaceToateListele runs the builders one after another over a single table object that is
 * reopened for each kind, and ends with the lists and tables of the series. The builders walk the
 * cursor and change the order or filter of the table they are given, so they set these back where
 * a later user depends on them. A builder that can't read its table leaves its list of names as it
 * was.
 */
#include "engine/core/lookup_lists.h"

#include "engine/catalogue/table_kinds.h"
#include "engine/core/engine_base.h"
#include "engine/core/settings/settings.h"
#include "engine/core/variables.h"
#include "foundation/cache/folder_cache.h"
#include "foundation/translation/messages.h"

#include <QScopeGuard>

namespace {

// Lists made here tell upper from lower case, which also counts when they are searched with
// Contains.
TStringList ExactList(const QStringList& lines = {}) {
    TStringList list(lines);
    list.SetCaseSensitive(true);
    return list;
}

TStringList SortedList(const QStringList& lines) {
    // The list is made case-sensitive before it is sorted, so the order follows the same rule as
    // the searches.
    TStringList list = ExactList(lines);
    list.Sort();
    return list;
}

TStringList ProfileTypesByLabel(const TOVTrsStringsV2& rs) {
    QStringList types{""};
    // The labels are sorted in the user's language and only then translated back. The entries
    // therefore stand in the order of their labels, with the empty one first.
    for (const QString& label : SortedList({rs.vtpAccesoriu,
                                            rs.vtpToc,
                                            rs.vtpCercevea,
                                            rs.vtpCerceveaExt,
                                            rs.vtpCerceveaBandou,
                                            rs.vtpCerceveaFaraBg,
                                            rs.vtpCerceveaExtFaraBg,
                                            rs.vtpCerceveaInversor,
                                            rs.vtpStulp,
                                            rs.vtpTipStulp,
                                            rs.vtpBandou,
                                            rs.vtpBandouC,
                                            rs.vtpBandouT,
                                            rs.vtpBandouCFaraBg,
                                            rs.vtpTipBandou,
                                            rs.vtpSprosT,
                                            rs.vtpSprosT_C,
                                            rs.vtpImbinare,
                                            rs.vtpImbinare90,
                                            rs.vtpImbinare135,
                                            rs.vtpImbinareVar,
                                            rs.vtpElementImbinare,
                                            rs.vtpTipImbinare,
                                            rs.vtpPrag,
                                            rs.vtpPragAuto,
                                            rs.vtpPragNul,
                                            rs.vtpOtel,
                                            rs.vtpSipca,
                                            rs.vtpPrSupSipca,
                                            rs.vtpLacrimar,
                                            rs.vtpAdausToc,
                                            rs.vtpTipAdausToc,
                                            rs.vtpProfilAuxiliar,
                                            rs.vtpProfilPlacare,
                                            rs.vtpSpros}))
        types << rs.TraduceTipProfilInRO(label);
    // Not sorted again, since that would lose the order of the labels.
    return ExactList(types);
}

/// A column's texts in the rows for which `takes` holds; it reads the current row.
QStringList TextsOf(TDataSet& table, const QString& column,
                    const std::function<bool()>& takes = {}) {
    // The field is fetched once and gives the value of whichever row the cursor is on, and so do
    // the fields that `takes` reads. Afterwards the cursor stands past the last row.
    const TField& field = table.FieldByName(column);
    QStringList texts;
    for (table.First(); !table.Eof(); table.Next())
        if (!takes || takes())
            texts << field.AsString();
    return texts;
}

QStringList EachOnce(QStringList texts) {
    // The first occurrence keeps its place: B, A, B becomes B, A. An order set on the table thus
    // survives.
    texts.removeDuplicates();
    return texts;
}

QStringList EachFilledOnce(QStringList texts) {
    texts.removeAll(QString());
    return EachOnce(texts);
}

bool IsMarked(const TField& mark) {
    // Any text at all is a mark, whatever it says.
    return !mark.AsString().isEmpty();
}

void ShowOnly(TDataSet& table, const QString& filter) {
    table.SetFilter(filter);
    // An empty filter switches filtering off, so an installation without zones sees all rows.
    table.SetFiltered(!filter.isEmpty());
}

/// Errors then name its file.
void OpenNamed(TFolderCache& cache, TZDClientDataSet& table, const QString& fileName,
               TFisierLipsa missing = TFisierLipsa::Eroare) {
    table.SetName(fileName);
    cache.OpenTable(table, fileName, missing);
}

/// A list stays as it is while its table can't be read.
bool Opens(const TOVEngineBase& engine, TDataSet& table) {
    try {
        table.Open();
    } catch (const Exception& error) {
        engine.AddToLog(error.Message());
    }
    // The table itself is asked, so an error that was logged above answers false unless the table
    // is open all the same.
    return table.Active();
}

void ReadNames(const TOVEngineBase& engine, TDataSet& table, TStringList& list) {
    if (Opens(engine, table))
        list = ExactList(TextsOf(table, "Denumire"));
}

TListaCodDen& NewCodeList(TNameListaCodDenList& lists, const QString& name) {
    // The object lives on the heap and belongs to `lists`; the constructor binds its members to
    // the reference.
    return lists.Add(name, std::make_unique<TListaCodDen>());
}

} // namespace

TStringLists::TStringLists(TOVEngineBase& engine)
    : ListaCodDen_DepozitZonal(NewCodeList(ListeCodDen, "DZ_COD")),
      ListaCodDen_CentruProductie(NewCodeList(ListeCodDen, "CP_COD")),
      ListaCodDen_FurnizorTermopan(NewCodeList(ListeCodDen, "FT_COD")),
      ListaCodDen_ListaDiverse1(NewCodeList(ListeCodDen, "DIV1_COD")),
      ListaCodDen_LabelType(NewCodeList(ListeCodDen, "LABEL_COD")), FEngine(engine) {
    // This list works with other columns than the usual ones, so they are set before
    // RefaceToateListele first fills it. Rows are chosen by the filter text, and the column for
    // visibility is left empty.
    ListaCodDen_StraturiTermV.CampCod = "Cod_Mag";
    ListaCodDen_StraturiTermV.CampVizibil.clear();
    ListaCodDen_StraturiTermV.FiltruVizibil = "Vizibil='V'";
}

void TStringLists::RefaceListeleFixe() {
    // The types of profile and the ways of opening come from the translated texts, so these lists
    // have to be made anew after a change of language.
    ListaTipProfile = ProfileTypesByLabel(FEngine.RS());
    ListaTipArtFero = SortedList({"", "Maner", "Cremon", "CasetaManer", "MecanismStulp", "Broasca",
                                  "BalamaUsa", "Blocator", "Butuc", "TijaCremon", "PinPeTija"});
    ListaUM = SortedList({"", "ml", "mp", "mc", "buc", "per", "set", "ex", "tabel", "functii",
                          "script", "km", "kg", "g"});
    // Keeps the order written here, unlike the two lists before it.
    ListaMateriale = ExactList({"", "Otel", "Aluminiu", "Lemn", "PVC"});
    ListaDeschideri = CreeazaListaDeschideri(FEngine.RS());
    ListaDeschideriStDrX = CreeazaListaDeschideriStDrX(FEngine.RS());
}

void TStringLists::RefaceToateListele() {
    RefaceListeleFixe();

    TFolderCache& cache = FEngine.DateCache();
    TZDClientDataSet table;
    // Answers the same table object each time, with new contents. A list must be finished before
    // the next call, because the rows it reads are gone after that.
    const auto opened = [&](TTabelBazaDate kind) -> TDataSet& {
        OpenNamed(cache, table, TableFileName(kind));
        return table;
    };
    table.SetName(TableFileName(tabValuta));
    cache.OpenTableValuta(table, table.Name());
    // If OpenTableValuta leaves the table closed, the currencies are read from the ordinary file
    // of the catalogue.
    RefaceListaValute(table.Active() ? table : opened(tabValuta));
    RefaceListaTermopane(opened(tabTipuriUmplutura));
    ListaCodDen_StraturiTermV.RefaceListaCodDen(opened(tabUmpluturi));
    // RefaceListaCodDen works with a filter and an order of its own. Both are cleared before the
    // table is opened for another kind, which may lack those columns.
    ShowOnly(table, {});
    table.SetIndexFieldNames({});
    RefaceListaSetAdausuri(opened(tabAdausuri));
    RefaceListaFurnizoriFer(opened(tabFurnizorFeronerie));
    RefaceListaGrupeAccesorii(opened(tabAccesorii));
    RefaceToateListeleSeriilor();
}

void TStringLists::RefaceListaValute(TDataSet& currencies) {
    ListaValoriValute.clear();
    if (!Opens(FEngine, currencies))
        return;
    // Takes down the caller's order before it is changed and sets it again on leaving, also after
    // an error.
    const auto restore = qScopeGuard(
        [&, order = currencies.IndexFieldNames()] { currencies.SetIndexFieldNames(order); });
    // Names and rates are read in two passes. Both need this order, so that the rate at an index
    // belongs to the currency at the same index.
    currencies.SetIndexFieldNames("Ordine");
    const TField& rate = currencies.FieldByName("Valoare");
    ListaValute = ExactList(TextsOf(currencies, "Denumire"));
    for (currencies.First(); !currencies.Eof(); currencies.Next())
        ListaValoriValute.push_back(rate.AsFloat());
}

void TStringLists::RefaceListaTermopane(TDataSet& fillings) {
    if (!Opens(FEngine, fillings))
        return;
    const TField& hidden = fillings.FieldByName("Ascuns");
    // Fillings marked as hidden are left out. Names that occur twice stay twice.
    ListaTermopane = ExactList(TextsOf(fillings, "Denumire", [&] { return !IsMarked(hidden); }));
}

void TStringLists::RefaceListaFurnizoriFer(TDataSet& suppliers) {
    if (!Opens(FEngine, suppliers))
        return;
    const auto restore = qScopeGuard(
        [&, order = suppliers.IndexFieldNames()] { suppliers.SetIndexFieldNames(order); });
    // Not every table has this column. Without it the brands stand in the order that the table
    // already has.
    if (suppliers.FindField("Ordine"))
        suppliers.SetIndexFieldNames("Ordine");
    const TField& visible = suppliers.FieldByName("Vizibil");
    // A brand appears once, at the place of its first visible row, and empty brands are dropped.
    ListaFurnizoriFer =
        ExactList(EachFilledOnce(TextsOf(suppliers, "Marca", [&] { return IsMarked(visible); })));
}

void TStringLists::RefaceListaGrupeAccesorii(TDataSet& accessories) {
    if (!Opens(FEngine, accessories))
        return;
    const TField& visible = accessories.FieldByName("Vizibil");
    const TField& zones = accessories.FieldByName("ZoneOf");
    // A group is offered as soon as one of its rows is both visible and meant for the zone in the
    // settings.
    const auto isOffered = [&] {
        return IsMarked(visible) && FEngine.SetariOV().ZoneOfertareOK(zones.AsString());
    };
    ListaGrupeAcc = ExactList(EachFilledOnce(TextsOf(accessories, "GRUPA", isOffered)));
    // Sorted by text, where the suppliers keep the order of their table.
    ListaGrupeAcc.SetSorted(true);
}

void TStringLists::RefaceListaSetAdausuri(TDataSet& additions) {
    // Unlike the other builders, this one doesn't try to open the table: a closed one leaves both
    // lists unchanged.
    if (!additions.Active())
        return;
    // The first list needs the rows of all zones, so a filter left by the caller is switched off
    // before it is read.
    additions.SetFiltered(false);
    ListaSetAdausuri = ExactList(EachOnce(TextsOf(additions, "DenumireSet")));
    const auto restore = qScopeGuard([&] { additions.SetFiltered(false); });
    // The second list sees only the rows of the zone. If the settings give no filter, both lists
    // come out the same.
    ShowOnly(additions, FEngine.SetariOV().FiltruZoneOfertare());
    ListaSetAdausuriOfertare = ExactList(EachOnce(TextsOf(additions, "DenumireSet")));
}

void TStringLists::RefaceListaLogo(TDataSet& logos) {
    ReadNames(FEngine, logos, ListaLogo);
}

void TStringLists::RefaceListaIntInc(TDataSet& texts) {
    ReadNames(FEngine, texts, ListaIntInc);
}

// ---- series

void TStringLists::RefaceToateListeleSeriilor() {
    TZDClientDataSet series, seriesSettings;
    OpenNamed(FEngine.DateCache(), series, TableFileName(tabSeriiProfile));
    OpenNamed(FEngine.DateCache(), seriesSettings, TableFileName(tabSetariSeriiProfile));
    // Gives the lists of series their order, as they are filled by walking this table.
    series.SetIndexFieldNames("Ordine");
    // Decides what can be offered: a series whose settings all belong to other zones isn't found
    // in this table, and so it is missing from the offered list.
    ShowOnly(seriesSettings, FEngine.SetariOV().FiltruZoneOfertare());
    RefaceListaDenSeriiProfile(series, seriesSettings);

    const TField& name = series.FieldByName("Denumire");
    const TField& code = series.FieldByName("Cod");
    // Runs for hidden series too, so their tables can be reached although they aren't offered.
    // First is needed because the lists before it have left the cursor at the end.
    for (series.First(); !series.Eof(); series.Next())
        OpenSeriesTables(name.AsString(), code.AsString());
}

void TStringLists::RefaceListaDenSeriiProfile(TDataSet& series, TDataSet& seriesSettings) {
    const TField& name = series.FieldByName("Denumire");
    const TField& hidden = series.FieldByName("Ascuns");
    const TField& onTrial = series.FieldByName("AscunsLaTEST");
    const TStringList& permitted = FEngine.VarOV().SL_UserName_SeriiPermise;
    // A series is offered if it carries neither mark, has a row of settings and is permitted to
    // the user. An empty list of permitted series means no restriction. Locate moves the cursor of
    // the settings, so this can't be used while that table is being walked.
    const auto isOffered = [&] {
        return !IsMarked(onTrial) && !IsMarked(hidden) &&
               seriesSettings.Locate("SerieProfile", name.AsString()) &&
               (permitted.IsEmpty() || permitted.Contains(name.AsString()));
    };
    // Only series on trial are left out here. With A unmarked, B hidden and C on trial, this list
    // has A and B, while the offered one can have only A.
    ListaDenSeriiProfile =
        ExactList(TextsOf(series, "Denumire", [&] { return !IsMarked(onTrial); }));
    ListaDenSeriiProfileOfertare = ExactList(TextsOf(series, "Denumire", isOffered));

    const TField& owner = seriesSettings.FieldByName("SerieProfile");
    const auto isOfOffered = [&] {
        // Relies on the offered list being complete, so it has to be used after the assignment
        // above.
        return ListaDenSeriiProfileOfertare.Contains(owner.AsString());
    };
    ListaFiltru1SeriiProfileOfertare =
        ExactList(EachFilledOnce(TextsOf(seriesSettings, "Filtru1", isOfOffered)));
}

void TStringLists::OpenSeriesTables(const QString& name, const QString& code) {
    // Creates the entry at the first call and reopens the same tables at later ones, so a repeated
    // refresh adds no second set for a name.
    TListeSerii& tables = FSerii[name];
    const auto open = [&](TZDClientDataSet& table, TTabelBazaDate kind) {
        // The filter of an earlier call is switched off before reopening, because the new file may
        // lack the column that it names.
        table.SetFiltered(false);
        OpenNamed(FEngine.DateCache(), table, TableFileName(kind, code),
                  TFisierLipsa::InchideTabelul);
    };
    // A series needn't have all of these files. A table may therefore stay closed, and those who
    // use it have to ask Active first.
    open(tables.cdsMontaj, tabMontaj);
    open(tables.cdsCulori, tabCulori);
    open(tables.cdsCuloriPlc, tabCuloriPlc);
    open(tables.cdsCuloriApl, tabCuloriApl);
    open(tables.cdsSipciG, tabSipciSiGarnituri);
    open(tables.cdsTipGarnituriCcv, tabTipGarnituri);
    open(tables.cdsScurgere, tabScurgere);

    tables.cdsMontaj.SetIndexFieldNames("TipMontaj");
    // Files without the column for zones show all their kinds of mounting, as a filter on it
    // couldn't be applied.
    if (tables.cdsMontaj.Active() && tables.cdsMontaj.FindField("ZoneOf"))
        ShowOnly(tables.cdsMontaj, FEngine.SetariOV().FiltruZoneOfertare());
}

TStringList TStringLists::ListaDenSeriiProfileOfertareCuFiltru1(TDataSet& seriesSettings,
                                                                const QString& filter1) const {
    TStringList names = ExactList();
    // Asks once for each offered series, so the result keeps their order and a series with several
    // matching rows appears once. It sees only the rows that the caller's filter on the settings
    // lets through.
    for (const QString& series : ListaDenSeriiProfileOfertare)
        if (seriesSettings.Locate("SerieProfile;Filtru1", QVariantList{series, filter1}))
            names.Add(series);
    return names;
}

bool TStringLists::cdsMontajSerii_TipMontajExistent(const QString& series, const QString& kind) {
    TDataSet& kinds = cdsMontajSerii(series);
    // When the answer is true, the cursor is on the row of that kind. A series without an open
    // table answers false.
    return kinds.Active() && kinds.Locate("TipMontaj", kind);
}

QString TStringLists::cdsMontajSerii_TipMontaj_ImplicitPtZonaOf(const QString& series,
                                                                const QString& ofSubSeries) {
    const TSetariOV& settings = FEngine.SetariOV();
    // Without a zone the sub-series decides alone, and its kind is answered without a look at
    // whether the table has it.
    if (settings.ZoneOfertare().isEmpty())
        return ofSubSeries;
    TDataSet& kinds = cdsMontajSerii(series);
    if (!kinds.Active())
        return {};

    const TField& zones = kinds.FieldByName("ImplicitPtZoneOf");
    // A default for the zone goes before the wish of the sub-series. Of the kinds M1, M2 and M3
    // with M2 marked for the zone, M2 is answered even if the sub-series names M3.
    const QStringList ofZones = TextsOf(kinds, "TipMontaj", [&] {
        return IsMarked(zones) && settings.ZoneOfertareOK(zones.AsString());
    });
    if (!ofZones.isEmpty())
        return ofZones.first();
    const QStringList all = TextsOf(kinds, "TipMontaj");
    // With no default for the zone, M3 is answered if the table has it. An unknown M9 gives way to
    // the first kind, M1, and a table without rows gives an empty text.
    return all.contains(ofSubSeries) ? ofSubSeries : all.value(0);
}
