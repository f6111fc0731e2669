/*
 * Offers the host one line per visible system and five lists of the values found in the columns
 * Filtru1 to Filtru5. UpdateTables opens the tables from the cache and makes all the lists under
 * the zone filter alone; RefaceFiltrul then adds the ticked values and remakes only the list of
 * systems. Both work by filtering the same table, so its filter is shared state. SeteazaDateCache
 * has to come first, since without a cache nothing opens and the lists stay as they are.
 */
#include "engine/selection/system_selection.h"

#include "foundation/cache/folder_cache.h"
#include "foundation/data/field_values.h"
#include "foundation/sql/text.h"

TSelectieSistemBaza::TSelectieSistemBaza() {
    for (size_t i = 0; i < NrFiltre; ++i)
        FValori[i] = {"Filtru" + QString::number(i + 1), ttFiltreOfertarePeSisteme};
    // SistemVizibil looks a series up by this index; the next one puts the systems in order of
    // series, then sub-series.
    cdsSeriiProfile.SetIndexFieldNames("Denumire");
    cdsSetariSeriiProfile.SetIndexFieldNames("SerieProfile;SubSerie");
}

void TSelectieSistemBaza::Initializeaza(TStringList* systems,
                                        const std::array<TStringList*, NrFiltre>& values,
                                        bool translated) {
    FSistem = systems;
    for (size_t i = 0; i < NrFiltre; ++i)
        FValori[i].Afisate = values[i];
    FTexteTraduse = translated;
}

void TSelectieSistemBaza::SeteazaDateCache(TFolderCache* cache) {
    DateCache = cache;
    cdsSeriiProfile.Close();
    cdsSetariSeriiProfile.Close();
    // With no file remembered, the next UpdateTables makes the lists again.
    FFisierSisteme = {};
}

void TSelectieSistemBaza::Reseteaza() {
    SerieProfile.clear();
    FUltimulFiltru.reset();
}

void TSelectieSistemBaza::SetSerieSiSubSerie(const QString& series, const QString& subSeries) {
    SerieProfile = series;
    SubSerieProfile = subSeries;
}

QString TSelectieSistemBaza::Sistem(const QString& series, const QString& subSeries) {
    return series + ", " + subSeries;
}

bool TSelectieSistemBaza::UpdateTables() {
    if (!DateCache || !DateCache->FileExists("SetariSeriiProfile.cds"))
        return false;
    DateCache->OpenTable(cdsSetariSeriiProfile, "SetariSeriiProfile.cds");
    DateCache->OpenTable(cdsSeriiProfile, "SeriiProfile.cds");
    // Makes the next RefaceFiltrul list the systems again, even if its expression is the same as
    // before.
    FUltimulFiltru.reset();
    if (FFisierSisteme == cdsSetariSeriiProfile.CachedFile)
        return true;
    FFisierSisteme = cdsSetariSeriiProfile.CachedFile;
    // The ticks are left out here, so the lists of values show everything the zone has.
    Filtreaza(LOCAL_FiltruZoneOfertare);
    RefaceListaSisteme();
    for (const TListaValori& list : FValori)
        RefaceListaValori(list);
    AnuntaListeNoi();
    return true;
}

void TSelectieSistemBaza::InitBeforeShow(bool forceRebuild) {
    if (forceRebuild)
        RefaceFiltrul();
}

void TSelectieSistemBaza::RefaceFiltrul() {
    if (!cdsSetariSeriiProfile.Active() && !UpdateTables())
        return;
    QString expression;
    for (const TListaValori& list : FValori)
        AdaugaConditieAND(expression, Conditie(list));
    AdaugaConditieAND(expression, LOCAL_FiltruZoneOfertare);
    Filtreaza(expression);
    // An unset FUltimulFiltru differs from any expression, even an empty one, so the first call
    // after a reset rebuilds the list.
    if (std::exchange(FUltimulFiltru, expression) != expression)
        RefaceListaSisteme();
}

void TSelectieSistemBaza::Filtreaza(const QString& expression) {
    cdsSetariSeriiProfile.SetFilter(expression);
    cdsSetariSeriiProfile.SetFiltered(true);
}

bool TSelectieSistemBaza::SistemVizibil() {
    // FindKey also moves cdsSeriiProfile to the row whose Ascuns is read next, so the order
    // matters. A system whose series isn't found is hidden.
    return !CitesteCampBoolean(cdsSetariSeriiProfile, "ExVizualizare") &&
           cdsSeriiProfile.FindKey({cdsSetariSeriiProfile.FieldByName("SerieProfile").Value()}) &&
           !CitesteCampBoolean(cdsSeriiProfile, "Ascuns");
}

void TSelectieSistemBaza::RefaceListaSisteme() {
    if (!FSistem)
        return;
    FSistem->Clear();
    TDataSet& rows = cdsSetariSeriiProfile;
    for (rows.First(); !rows.Eof(); rows.Next()) {
        if (SistemVizibil())
            FSistem->Add(Sistem(rows.FieldByName("SerieProfile").AsString(),
                                rows.FieldByName("SubSerie").AsString()));
    }
}

void TSelectieSistemBaza::RefaceListaValori(const TListaValori& list) {
    QStringList lines;
    TDataSet& rows = cdsSetariSeriiProfile;
    for (rows.First(); !rows.Eof(); rows.Next()) {
        const QString value = CitesteCampString(rows, list.Camp);
        if (!value.isEmpty() && SistemVizibil())
            lines.append(LinieAfisata(list, value));
    }
    // Done on the finished lines, so two values that are shown alike give one line.
    lines.removeDuplicates();
    Afiseaza(list, lines);
}
