#include "engine/reports/tables/accessory_rows.h"

#include "engine/catalogue/catalogue_tables.h"
#include "engine/core/engine_base.h"
#include "engine/core/report_definitions.h"
#include "engine/core/settings/settings.h"
#include "engine/design/accessories/accessory_functions.h"
#include "engine/design/accessories/accessory_list.h"
#include "engine/design/accessories/order_accessories.h"
#include "engine/design/names/display_names.h"
#include "engine/design/totals/item_prices.h"
#include "engine/functions/tables.h"
#include "engine/model/accessories.h"
#include "engine/model/order.h"
#include "engine/model/window.h"
#include "engine/reports/tables/element_weights.h"
#include "engine/reports/tables/rows.h"
#include "engine/vocabulary/sides.h"
#include "foundation/cache/folder_cache.h"
#include "foundation/data/field_values.h"
#include "foundation/text/texts.h"
#include "foundation/translation/messages.h"

namespace {

constexpr char PictureFolder[] = "Images\\";
constexpr char AccessoryListColumns[] =
    "Acc_NrOchi Acc_Latime Acc_Inaltime Acc_x Acc_Denumire Acc_Cantitate Acc_Obs";

QString TranslatedAccessoryName(const TOVEngineBase& engine, const TAccesoriu& accessory) {
    static constexpr TCategorieTraducereBazaDate BySource[] = {
        ttAccesori, ttTabelProfile, ttDenArtFeronerie, ttMontaj, ttAccesoriComp};
    const auto source = size_t(accessory.Sursa);
    return source < std::size(BySource)
               ? TCatalogueWords(engine)(BySource[source], accessory.Denumire)
               : QString();
}

QString RemarkWithDiscount(const TOVEngineBase& engine, const TAccesoriu& accessory) {
    if (accessory.ProcentRabat <= 0)
        return accessory.Obs;
    return accessory.Obs + (accessory.Obs.isEmpty() ? "(-" : "\r\n(-") +
           NumberText(engine, accessory.ProcentRabat) + "%)";
}

void WriteAccessory(TDataSet& table, const TAccesorii& accessories, int index) {
    const TOVEngineBase& engine = accessories.FOVEng;
    const TAccesoriu& accessory = *accessories.PAccesoriu(index);
    SetCells(table, {{"IndexAcc", index},
                     {"CodObiect", accessory.CodObj},
                     {"Amplasare", accessories.Amplasare(index)},
                     {"FisierComanda", DoarFisierComanda(*accessories.Comanda())},
                     {"Cod", accessory.CodOrig},
                     {"Denumire", TranslatedAccessoryName(engine, accessory)},
                     {"Culoare", TCatalogueWords(engine).Colour(accessory.Culoare)},
                     {"CodCuloare", accessory.CodCuloare},
                     {"Obs", RemarkWithDiscount(engine, accessory)},
                     {"DimX", accessory.X},
                     {"DimY", accessory.Y},
                     {"GrupaAcc", accessory.Grupa},
                     {"CodUnicElement", accessory.CodUnicElement},
                     {"NrOchi", OchiDeCareApartineStr(accessories, index)},
                     {"PozitieFataDeFer",
                      PozitieProfilTradusLarg(engine.RS(), accessory.PozitieFataDeFer)},
                     {"LivrarePeFer", MarkOf(accessory.LivrarePeFer)},
                     {"ListaAccScriptIndex", -1},
                     {"PretBaza", accessory.PretBaza},
                     {"Furnizor", accessory.Furnizor}});
    for (const TVariabila& variable : accessory.VariabileAdausuri)
        WriteVariable(table, variable, variable.Val);
}

void WriteConsumedQuantity(TDataSet& table, const TComandaCFU& order) {
    const TCurrentRow row(order.FConsum);
    const QString quantity = ' ' + NumberText(order.FOVEng, row.Real("Cantitate"));
    SetCells(table, {{"UM", order.FOVEng.RS().TraduceUM_DinRO(row.Text("UM"))},
                     {"Cantitate", QString(row.Text("CantitateStr") + quantity)},
                     {"Dimensiuni", row.Text("CantitateStr")},
                     {"CantitateEngleza", QString(row.Text("CantitateStrEngleza") + quantity)},
                     {"DimensiuniEngleza", row.Text("CantitateStrEngleza")},
                     {"CantitateNum", row.Real("Cantitate")},
                     {"CategorieConsum", row.Text("Categorie")}});
}

QString DefaultProfilePicture(const TOVEngineBase& engine, const TAccesoriu& accessory) {
    QString folder = engine.SetariOV().Read_DefaultPrImgFolder(accessory.SerieProfile);
    if (!folder.isEmpty() && !folder.endsWith('\\'))
        folder += '\\';
    const QString file = folder + accessory.CodOrig + ".png";
    return engine.DateCache().FileExists(PictureFolder + file) ? file : QString();
}

void WriteAccessoryPicture(TDataSet& table, TAccesorii& accessories, int index) {
    const TAccesoriu& accessory = *accessories.PAccesoriu(index);
    QString picture = accessory.Sursa == tsaAccesorii ? QString() : accessory.DbImageAcc;
    if (accessory.Sursa == tsaProfile && picture.isEmpty())
        picture = DefaultProfilePicture(accessories.FOVEng, accessory);

    if (const TDataSet* row = CatalogueRowOfAccessory(accessories, index)) {
        picture = CitesteCampString(*row, "DbImage");
        if (IsScriptAccessory(*row)) {
            const bool isDrawn =
                accessory.CacheDesen.CacheHeight > 0 || accessory.CacheDesenVExt.CacheHeight > 0;
            SetCells(table, {{"ListaAccScriptIndex", AdaugaAccCuScript(accessories, index, *row)},
                             {"ListaAccScriptImage", isDrawn},
                             {"DescriereDinScript",
                              DescriereAccesoriuDinScript(*row, accessories, index)}});
        }
    }
    if (!picture.isEmpty())
        SetCells(table, {{"DbImage", QString(PictureFolder + picture)}});
}

QStringList AccessoryLine(const TAccesorii& accessories, int index, const QString& name) {
    const TAccesoriu& accessory = *accessories.PAccesoriu(index);
    return {OchiDeCareApartineStr(accessories, index),
            WholeText(accessory.X),
            WholeText(accessory.Y),
            "x",
            name,
            NumberText(accessories.FOVEng, accessory.Cantitate),
            InlocuiesteSfarsitRand(accessory.Obs, ", ")};
}

} // namespace

void AdaugaRanduriAccesorii(TDataSet& table, TAccesorii& accessories, const QString& produs,
                            const TAccessoryRows& options) {
    if (accessories.Count() > 0)
        RefreshCacheDesenAccDinScriptDacaEsteCazul(accessories);
    const TOVEngineBase& engine = accessories.FOVEng;
    for (int index = 0; index < accessories.Count(); ++index) {
        const TAccesoriu& accessory = *accessories.PAccesoriu(index);
        const bool isInOrder = accessories.InclusInComandaV12(index);
        if (accessories.ExclusLaListare(index) || (!isInOrder && !options.IncludesNotInOrder) ||
            (accessory.LivrarePeFer && options.SkipsDeliveredOnWindow))
            continue;

        const TPretAccesoriu price = PretAccDinConsum(accessories, index);
        if (!price.Gasit) {
            engine.ShowMessage(FormatText(engine.RS().rsAccXCuDenXNuEsteGasitInConsum,
                                          {accessory.Cod, accessory.Denumire}));
            continue;
        }

        TComandaCFU& order = *accessories.Comanda();
        table.Append();
        SetCells(table, {{"Produs", produs}});
        WriteConsumedQuantity(table, order);
        WriteAccessory(table, accessories, index);
        if (isInOrder && !options.WithoutPrices)
            SetCells(table, {{"Pret", price.Pret},
                             {"PretMontaj", price.PretMontaj},
                             {"ProcentRabat", accessory.ProcentRabat}});
        options.Weights.Write(table, accessories, index);
        WriteAccessoryPicture(table, accessories, index);
        table.Post();
    }
}

TDataSet* CatalogueRowOfAccessory(const TAccesorii& accessories, int index) {
    const TAccesoriu* accessory = accessories.PAccesoriu(index);
    TDataSet* catalogue = accessories.FOVEng.TabConsDeb().cdsAccesorii;
    return accessory && accessory->Sursa == tsaAccesorii && catalogue->Active() &&
                   catalogue->Locate("Denumire", accessory->Denumire)
               ? catalogue
               : nullptr;
}

bool IsScriptAccessory(const TDataSet& catalogueRow) {
    return TCurrentRow(catalogueRow).Text("UM").compare("script", Qt::CaseInsensitive) == 0;
}

int AdaugaAccCuScript(TAccesorii& accessories, int index, const TDataSet& catalogueRow) {
    const TAccesoriu& accessory = *accessories.PAccesoriu(index);
    std::vector<TAccCuScript>& entries = accessories.FOVEng.DefRapoarte().ListaAccScript;
    entries.push_back(
        {.SubPozitie = {},
         .Denumire = accessory.Denumire,
         .Culoare = accessory.Culoare,
         .CodCuloare = accessory.CodCuloare,
         .LivrarePeFer = accessory.LivrarePeFer,
         .Obs = accessory.Obs,
         .Cantitate = accessory.Cantitate,
         .ScriptParamW = accessory.X,
         .ScriptParamH = accessory.Y,
         .ScriptParams = accessory.ScriptParams,
         .ScriptDesen = CitesteCampString(catalogueRow, "ScriptDesen"),
         .ScriptCommonUnit = CitesteCampString(catalogueRow, "ScriptCommonUnit"),
         .DataModifScript = CitesteCampVariant(catalogueRow, "DataModifScript").toDateTime(),
         .Accesorii = &accessories,
         .IndexAcc = index});
    return int(entries.size()) - 1;
}

void WriteVariable(TDataSet& table, const TVariabila& variable, double value) {
    TField* valueField = table.FindField("Var_" + variable.Den);
    TField* nameField = table.FindField("Den_" + variable.Den);
    if (variable.EsteVariabila && valueField && nameField) {
        valueField->SetValue(value);
        nameField->SetValue(variable.DenLung);
    }
}

void CompleteazaColoaneAccesorii(TDataSet& table, const TObjComanda& item) {
    const TAccesorii& accessories = item.Accesorii();
    TListCells cells(AccessoryListColumns);
    for (int index = 0; index < accessories.Count(); ++index)
        cells.AddLine(AccessoryLine(accessories, index, accessories.PAccesoriu(index)->Denumire));
    cells.WriteTo(table);
}

void CompleteazaColoaneAccLista(TDataSet& table, const TFereastraUsa& window) {
    const TAccesorii& accessories = AccesoriiFerUsaSauPanou(window);
    TListCells cells(AccessoryListColumns);
    for (int index = 0; index < accessories.Count(); ++index) {
        if (accessories.FereastraDeCareApartine(index) == &window)
            cells.AddLine(AccessoryLine(
                accessories, index,
                TranslatedAccessoryName(window.FOVEng, *accessories.PAccesoriu(index))));
    }
    cells.WriteTo(table);
}
