/*
 * Lays out the tables an order keeps and then finds, reads and changes their rows by key.
 * CreazaTabeleComanda has to run first, because the other functions rely on the columns it makes.
 * Most readers go through one lookup that moves the table's own cursor and turn a missing row into
 * zero or an empty value. Gasket kinds are copied from the catalogue into the order once for each
 * series and sub-series, and are read from that copy afterwards.
 */
#include "engine/model/order_tables.h"

#include "engine/catalogue/catalogue_tables.h"
#include "engine/core/engine_base.h"
#include "engine/core/tables/columns.h"
#include "engine/core/tables/working_tables.h"
#include "engine/model/order.h"
#include "foundation/data/field_values.h"
#include "foundation/data/packets.h"
#include "platform/data/rows/field_value.h"

namespace {

// The sort order is set last because it names columns that exist only once the table is created.
void CreateOrderedTable(TClientDataSet& table, const TFieldDefs& columns, const QString& order,
                        bool logsChanges = false) {
    CreateTable(table, columns, logsChanges);
    table.SetIndexFieldNames(order);
}

TFieldDefs MiscellaneousColumns() {
    TFieldDefs columns = ColumnsFrom({"Variabila W100, ValFloat F, ValStr W200"});
    columns.Add("ValBlob", TFieldKind::Blob);
    return columns;
}

/// A column of the row that has this key; none without such a row.
const TField* FieldOfRow(TDataSet& table, const QString& keyColumn, const QString& key,
                         const QString& column) {
    // The field belongs to the table and shows its current row, so its value must be read before
    // anything moves the cursor again.
    return table.Locate(keyColumn, key) ? &table.FieldByName(column) : nullptr;
}

const TField* MiscellaneousValue(TComandaCFU& order, const QString& variabila,
                                 const QString& column) {
    return FieldOfRow(order.FcdsDiverse, "Variabila", variabila, column);
}

QString GasketsOfOwnSeries(TComandaCFU& order, const QString& column) {
    TDataSet& settings = order.FcdsSetariSeriiLoc;
    // A sub-series without a row of its own gets the gaskets of the first row found for its
    // series. The result is empty only if the series has no row at all or the column holds
    // nothing.
    return LocateSerieSauSubSerie(settings, order.FSerieProfile, order.FSubSerieProfile)
               ? settings.FieldByName(column).AsString()
               : QString();
}

/// The catalogue's settings of all series, with a cursor of their own; closed without any.
void OpenSettingsOfSeries(const TOVEngineBase& engine, TClientDataSet& settings) {
    if (!engine.HasTabConsDeb())
        return;
    TBazaDateCDS& catalogue = engine.TabConsDeb();
    catalogue.RedeschideTabele(true, {tabSetariSeriiProfile});
    // If the catalogue's table did not open, the settings stay closed, and the caller must test
    // for that before searching them.
    if (catalogue.cdsSetariSeriiProfile->Active())
        settings.OpenCopyOf(*catalogue.cdsSetariSeriiProfile);
}

} // namespace

void CreazaTabeleComanda(TComandaCFU& order) {
    CreazaTabelConsum(order.FConsum);
    CreazaTabelConsumElement(order.FConsumElement);
    CreazaTabelDimDebGen(order.FcdsDimDebGen);
    cdsDimDebGen_Initializeaza(order.FcdsDimDebGen);
    CreazaTabelAccCompPanlux(order.FcdsAccCompPanlux);
    CreazaTabel_TabelValute(order.FTabelValute);
    CreazaTabel_ValoriGlobale(order.FValoriGlobale);

    order.FNecesarProfile.SetName("cdsNecesarProfile");
    CreateOrderedTable(order.FNecesarProfile,
                       ColumnsFrom({"Cod W30, Culoare W200, SufixCod W10, NecesarMAX F"}),
                       "Cod;Culoare;SufixCod");
    // This table logs its changes, which is why deleting a row from it is followed by merging the
    // log.
    CreateOrderedTable(order.FcdsDiverse, MiscellaneousColumns(), "Variabila", true);
    CreateOrderedTable(order.FcdsSetariSeriiLoc,
                       ColumnsFrom({"SerieProfile W30, SubSerie W150",
                                    "TipGarnituriFereastra W30, TipGarnituriUsa W30"}),
                       "SerieProfile;SubSerie");
    CreateOrderedTable(
        order.FImgTermopan,
        ColumnsFrom({"Denumire W150, ImaginePlaca G", "LatimeMinPlaca I, LatimeMaxPlaca I",
                     "InaltimeMinPlaca I, InaltimeMaxPlaca I"}),
        "Denumire");
    CreateOrderedTable(order.FDbImage, ColumnsFrom({"DbImage W150, Vertical B, Imagine G"}),
                       "DbImage;Vertical");
    CreateOrderedTable(order.FDetaliiBlocatori,
                       ColumnsFrom({"Cod W30, Desen M", NumberedColumns("TipDesen# S1", 1, 4),
                                    "AfisCotaInDeb S1"}),
                       "Cod");
}

void CreazaTabel_TabelValute(TClientDataSet& table) {
    table.SetName("cdsValutaOferta");
    CreateOrderedTable(table, ColumnsFrom({"Denumire W3, Valoare F, Ordine I"}), "Ordine", true);
}

void CreazaTabel_ValoriGlobale(TClientDataSet& table) {
    table.SetName("FValoriGlobale");
    CreateTable(table, ColumnsFrom({"Cod W50, Denumire W100, Valoare F, Observatii W100",
                                    "ListaObservatii WM, VizibilLaOfertare S1"}));
}

void cdsDimDebGen_Initializeaza(TClientDataSet& cutList) {
    cutList.SetIndexFieldNames("PrimulCodUnicElement;IDUnicProfil;NrTermopanBagheta");
    cutList.SetLogChanges(false);
}

void TakeOffPosition(TComandaCFU& order, const TDataSet& element) {
    if (!order.FConsumulAFostModificat) // all of them are made anew
        return;
    TClientDataSet rows;
    // The clone works on the same rows as the consumption but has its own cursor, so the
    // subtraction reaches the order's table without moving the place where its user stands.
    rows.CloneCursor(order.FConsum, true);
    const auto ofElement = [&](const char* column) { return element.FieldByName(column).Value(); };
    // The three columns together identify the position's row. Without such a row there is nothing
    // to reduce.
    if (!rows.Locate("Pozitie;OrdineCat;Cod_Mag",
                     {ofElement("Pozitie"), ofElement("OrdineCat"), ofElement("Cod_Mag")}))
        return;
    rows.Edit();
    // An empty quantity stays empty instead of turning into a negative number. Otherwise a row
    // with 12.5 that loses an element of 2.5 keeps 10, and the row remains even when it reaches 0.
    for (const char* column : {"Cantitate", "CantitateInit"})
        if (TField& field = rows.FieldByName(column); !field.IsNull())
            field.SetValue(field.AsFloat() - element.FieldByName(column).AsFloat());
    rows.Post();
}

// The series in use

bool LocateSerieSauSubSerie(TDataSet& settings, const QString& serie, const QString& subSerie) {
    // The second search runs only if the exact pair is missing. A true result therefore doesn't
    // tell whether the row is that of the sub-series asked for.
    return settings.Locate("SerieProfile;SubSerie", QVariantList{serie, subSerie}) ||
           settings.Locate("SerieProfile", serie);
}

void IntroduceSerieIn_cdsSetariSeriiLoc(TComandaCFU& order, const QString& serie,
                                        const QString& subSerie) {
    TDataSet& own = order.FcdsSetariSeriiLoc;
    // Only the exact pair counts here. The looser search would accept a row of another sub-series,
    // and this one would then not be added.
    if (own.Locate("SerieProfile;SubSerie", QVariantList{serie, subSerie}))
        return;
    TClientDataSet settings;
    OpenSettingsOfSeries(order.FOVEng, settings);
    // The settings may still be closed here, so that is tested before they are searched.
    const bool isKnown = settings.Active() && LocateSerieSauSubSerie(settings, serie, subSerie);

    own.Append();
    own.FieldByName("SerieProfile").SetValue(serie);
    own.FieldByName("SubSerie").SetValue(subSerie);
    // A series the catalogue doesn't know still gets its row, with the gaskets left unset, so the
    // next call finds the pair and stops early.
    if (isKnown)
        for (const char* column : {"TipGarnituriFereastra", "TipGarnituriUsa"})
            own.FieldByName(column).SetValue(CitesteCampString(settings, column));
    own.Post();
}

QString TipGarnituriFer(TComandaCFU& order) {
    return GasketsOfOwnSeries(order, "TipGarnituriFereastra");
}

QString TipGarnituriUsa(TComandaCFU& order) {
    return GasketsOfOwnSeries(order, "TipGarnituriUsa");
}

// Global values

double ValoriGlobale_Valoare(TComandaCFU& order, const QString& cod) {
    const TField* value = FieldOfRow(order.FValoriGlobale, "Cod", cod, "Valoare");
    // A code with a stored 0 and an unknown code look the same to the caller.
    return value ? value->AsFloat() : 0;
}

QString ValoriGlobale_Observatii(TComandaCFU& order, const QString& cod) {
    const TField* remark = FieldOfRow(order.FValoriGlobale, "Cod", cod, "Observatii");
    return remark ? remark->AsString() : QString();
}

// Miscellaneous values

QString ExtrageDinCdsDiverse_String(TComandaCFU& order, const QString& variabila) {
    const TField* value = MiscellaneousValue(order, variabila, "ValStr");
    return value ? value->AsString() : QString();
}

double ExtrageDinCdsDiverse_Float(TComandaCFU& order, const QString& variabila) {
    const TField* value = MiscellaneousValue(order, variabila, "ValFloat");
    return value ? value->AsFloat() : 0;
}

QDateTime ExtrageDinCdsDiverse_DateTime(TComandaCFU& order, const QString& variabila) {
    const double days = ExtrageDinCdsDiverse_Float(order, variabila);
    // Dates are kept as day numbers in the column for numbers. Since 0 also stands for a missing
    // row, it gives an invalid date and is not converted.
    return days == 0 ? QDateTime() : DayNumberToDateTime(days);
}

bool ExtrageDinCdsDiverse_Bool(TComandaCFU& order, const QString& variabila) {
    // Any text counts as true, even "0"; only an empty or missing one is false.
    return !ExtrageDinCdsDiverse_String(order, variabila).isEmpty();
}

void ExtrageDinCdsDiverse_CDS(TComandaCFU& order, const QString& variabila, TClientDataSet& table) {
    const TField* blob = MiscellaneousValue(order, variabila, "ValBlob");
    // A row whose blob is empty is treated like a missing row, so no empty packet is ever loaded.
    if (const QByteArray packet = blob ? blob->AsBytes() : QByteArray(); !packet.isEmpty())
        IncarcaCDSDinStreamCompatibil(table, packet);
}

void StergeDinCdsDiverse(TComandaCFU& order, const QString& variabila) {
    if (!order.FcdsDiverse.Locate("Variabila", variabila))
        return;
    order.FcdsDiverse.Delete();
    // Merging makes the deletion final, so it can't be undone from the log. It does the same for
    // every other change still pending in this table.
    order.FcdsDiverse.MergeChangeLog();
}
