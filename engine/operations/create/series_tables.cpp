/*
 * Opens the catalogue tables of one profile series and answers questions about them for the
 * operations that create something. A series has to be opened first; LocateSettings then picks the
 * settings row that Setting, SaveSettings and ChoiceFor work with. The tables are shared and much
 * is read from the row on which they stand, so moving a cursor changes what later calls return.
 * The two free helpers at the end treat a closed table as one without rows.
 */
#include "engine/operations/create/series_tables.h"

#include "engine/core/engine_base.h"
#include "engine/core/settings/settings.h"
#include "engine/design/features/window_features.h"
#include "engine/functions/profiles/steel.h"
#include "engine/functions/tables.h"
#include "foundation/data/field_values.h"
#include "foundation/translation/messages.h"

TSeriesTables::TSeriesTables(TOVEngineBase& engine, TTabeleBazaDate further)
    : TBazaDateCDS(further | TTabeleBazaDate{tabSetariSeriiProfile, tabProfile, tabCulori,
                                             tabCuloriApl, tabCuloriPlc},
                   engine.DateCache()),
      FOVEng(engine) {}

void TSeriesTables::DeschideTabeleSerie(const QString& series) {
    // The check comes before SeteazaSerie, because the throw must happen while nothing has been
    // switched yet.
    if (!DenumiriiSeriiProfile().contains(series))
        throw Exception(FormatText(FOVEng.RS().rsNuExistaSeriaDeProfile, {series}));
    SeteazaSerie(series);
    cdsProfile->SetIndexFieldNames("Cod_Mag;Varianta");
}

bool TSeriesTables::LocateSettings(const QString& subSeries) {
    TDataSet& settings = *cdsSetariSeriiProfile;
    // An earlier miss may have left the filter "0=1" on, which would hide the rows from the search
    // below.
    settings.SetFiltered(false);
    if (settings.Locate("SERIEPROFILE;SubSerie", {SerieProfile(), subSeries}) ||
        settings.Locate("SERIEPROFILE", SerieProfile()))
        return true;
    settings.SetFilter("0=1"); // so that no other series' row is read
    settings.SetFiltered(true);
    return false;
}

QString TSeriesTables::Setting(const QString& column) const {
    return CitesteCampString(*cdsSetariSeriiProfile, column);
}

void TSeriesTables::SaveSettings(const QMap<QString, QString>& values) {
    TZDClientDataSet& settings = *cdsSetariSeriiProfile;
    if (settings.IsEmpty())
        return;
    // Reopening the table loses its place, so the sub-series is noted first and its row sought
    // again afterwards.
    const QString subSeries = Setting("SubSerie");
    RedeschideTabele(true, {tabSetariSeriiProfile}); // with what others have saved meanwhile
    if (!LocateSettings(subSeries))
        return;
    settings.Edit();
    for (auto value = values.begin(); value != values.end(); ++value)
        settings.FieldByName(value.key()).SetValue(value.value());
    settings.Post();
    SaveTable(settings);
}

void TSeriesTables::OpenList(TClientDataSet& list, const QString& order) const {
    // Cloning and sorting can move the cursor, which would fire the handler on a half prepared
    // list. The guard puts it back even when one of the calls throws.
    const TDataSet::TEvent reaction = std::exchange(list.AfterScroll, {});
    const auto attach = qScopeGuard([&] { list.AfterScroll = reaction; });
    list.CloneCursor(*cdsProfile, true);
    list.SetIndexFieldNames(order);
    list.SetFiltered(true);
}

QString TSeriesTables::PreferredOrder(const QString& byCode) const {
    return FOVEng.SetariOV().MediuDeLucru_TipSortareProfileLaCreare != 0 ? "Denumire" : byCode;
}

void TSeriesTables::FillSteels(TClientDataSet& steels, const TDataSet& list,
                               const TCuloareSimplu& colour, const QString& itemType) const {
    SelProfil_CompleteazaTabelOtel(FOVEng, steels, {*cdsProfile, list, colour, itemType});
}

TAlegereProfil TSeriesTables::ChoiceFor(const TFereastraUsa& window, const TCuloareSimplu& colour,
                                        bool inSetariInitiale) const {
    // Building the choice moves the colour table, since CategoryOf looks the base colour up there.
    return {.Profile = *cdsProfile,
            .SetariSeriiPr = *cdsSetariSeriiProfile,
            .TipFerUsa = window.FTip,
            .CatCul = CategoryOf(colour.Baza),
            .DeschidereExt = EsteCuDeshidereExt(window),
            .CoduriProfileAcceptate = Setting("CoduriProfileAcceptate").trimmed(),
            .InSetariInitiale = inSetariInitiale};
}

QString TSeriesTables::CategoryOf(const QString& baseColour) const {
    // A colour that isn't found gives an empty category, not that of the row on which the table
    // happens to stand.
    return cdsCulori->Locate("CULOARE", baseColour)
               ? TCurrentRow(*cdsCulori).Text("CATEGORIECULOARE")
               : QString();
}

TTabeleProfil TSeriesTables::ForProfile(TDataSet& list, TDataSet* steels) const {
    // These two tables are handed on as null while closed, whereas cdsCulori is passed as it is.
    const auto ifOpen = [](TDataSet* table) { return table->Active() ? table : nullptr; };
    return {list, cdsCulori, ifOpen(cdsCuloriApl), ifOpen(cdsCuloriPlc), steels};
}

TProfil TSeriesTables::ProfileFrom(TDataSet& list, TDataSet* steels,
                                   const TProfilCerut& wanted) const {
    TProfil profile;
    ExtrageProfilDinTabel(FOVEng, profile, ForProfile(list, steels), wanted);
    return profile;
}

bool LocateIfOpen(TDataSet& table, const QString& fieldNames, const QVariantList& values) {
    return table.Active() && table.Locate(fieldNames, values);
}

TStringList NamesOfSets(TDataSet& sets, bool withEmptyLine) {
    TStringList names;
    // The empty line comes first, so with it the name of row 0 has index 1. A closed table gives
    // that line alone, or an empty list.
    if (withEmptyLine)
        names.Add({});
    for (int row = 0; sets.Active() && row < sets.RowCount(); ++row)
        names.Add(sets.RowAt(row).AsString(sets.FieldByName("Denumire").Index()));
    return names;
}
