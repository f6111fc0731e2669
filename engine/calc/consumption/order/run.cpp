/*
 * Holds what the steps of one order's calculation share: the position in hand, the message nodes,
 * the current profile series and the cut list. The constructor points the engine's link rules at
 * this order and at emptied part tables, and the destructor lets go of them again, so a run must
 * live as long as the calculation. Steps pass articles through Add, which stamps them with the
 * run's position and node. General nodes must exist before messages go under a name or into the
 * general warnings, and the cut list must be read before lengths are asked of it.
 */
#include "engine/calc/consumption/order/run.h"

#include "engine/calc/consumption/order/bought_amounts.h"
#include "engine/core/lookup_lists.h"
#include "engine/core/tables/listing_tables.h"
#include "engine/design/items/item_consumption.h"
#include "engine/design/totals/item_prices.h"
#include "engine/functions/prices/currencies.h"
#include "engine/model/item.h"
#include "engine/model/order_tables.h"
#include "foundation/data/copying.h"

namespace {

// Leaves a table alone that is closed or already sorted this way, which spares sorting it again.
void OrderBy(TDataSet* table, const QString& columns) {
    if (table->Active() && table->IndexFieldNames() != columns)
        table->SetIndexFieldNames(columns);
}

// Gives a second cursor on the same rows with its own order, so a search there doesn't move the
// source. It is closed first, so with a closed source it stays closed and shows no rows of an
// earlier one.
void CloneOrderedBy(TClientDataSet& clone, TClientDataSet& source, const QString& columns) {
    clone.Close();
    if (!source.Active())
        return;
    clone.CloneCursor(source, true);
    clone.SetIndexFieldNames(columns);
}

} // namespace

// The rate and its currency are taken from the same place: the labour row if it has a rate above
// 0, else the general settings. An hour at 90 gives 1.5 a minute.
TPretInValuta PriceOfMinute(const TLegaturi& links, const TDataSet& labour) {
    const TCurrentRow row(labour);
    if (const double hour = row.Real("CostOraMunca"); hour > 0)
        return {hour / 60, row.Text("ValutaOraMunca")};
    return {links.CostOraMunca() / 60, links.ValutaOraMunca()};
}

// A closed table counts as having no such row. On success the cursor stays on the row found, and
// callers read from there.
bool FindRow(TDataSet& table, const QString& columns, const QVariantList& values) {
    return table.Active() && table.Locate(columns, values);
}

// Members are initialised in the order of their declaration, so Order and Engine have to stay
// declared ahead of those that are taken from them. The part tables belong to the engine and are
// emptied of what an earlier run may have left.
TConsumptionRun::TConsumptionRun(TComandaCFU& order, TStringTree& tree, TStringTree& treeWarn)
    : Order(order), Engine(order.FOVEng), RS(Engine.RS()), Settings(Engine.SetariOV()),
      Links(Engine.Legaturi()), Tab(Engine.TabConsDeb()), Part(Engine.DateList().cdsConsumPart),
      ElementPart(Engine.DateList().cdsConsumElmPart), FTree(tree), FTreeWarn(treeWarn) {
    Tab.RedeschideToateTabele();
    ReimprospateazaTabeleConsum();
    Part.EmptyDataSet();
    ElementPart.EmptyDataSet();

    Links.RefreshTabeleBD();
    Links.Reset_ID_ConsumElement();
    Links.cdsCnsPart = &Part;
    Links.cdsCnsElmPart = &ElementPart;
    Links.cdsValute = &Order.FTabelValute;
    Links.PozitieFerUsa = 0;
    Links.swExcludeGramajInConsum = Links.swExcludeMaterialeDinPret = false;

    // Remembers whether the rates were only lent, so that the destructor empties the table in that
    // case alone and an order's own rates stay.
    FLendsCurrencies = Order.FTabelValute.IsEmpty();
    if (FLendsCurrencies)
        CopiazaDinCDS(*Tab.cdsValutaEx, Order.FTabelValute);
}

// The copies are made before the rows of deleted items are dealt with. MovePartIntoOrder later
// takes the user's corrections from them, and skips that while they are closed.
void TConsumptionRun::PutEarlierRowsAside() {
    if (Order.FConsumulAFostModificat) {
        CopiazaCDS(ConsVechi, Order.FConsum);
        CopiazaCDS(ConsElmVechi, Order.FConsumElement);
        CountRoundingAsCalculated({&ConsVechi, &ConsElmVechi}, Order.FcdsDimDebGen);
        // They may be in the currency that the order had before.
        for (TClientDataSet* earlier : {&ConsVechi, &ConsElmVechi})
            TransformaInValutaPrincipala(Engine, *earlier, Order.FTabelValute, Order.FValutaBaza);
    }
    DeleteConsumptionOfDeletedItems(Order);
}

// The link rules outlive the run, so they must not keep pointers to this order's nodes and
// currencies, nor its losses, which would otherwise count for the next order.
TConsumptionRun::~TConsumptionRun() {
    SeteazaNodTree(nullptr, nullptr);
    Links.ReseteazaVariabileI();
    Links.cdsPretPerCatPart = nullptr;
    Links.cdsValute = nullptr;
    Links.cdsPierderiP.EmptyDataSet();
    Links.cdsPierderiG.EmptyDataSet();
    if (FLendsCurrencies)
        Order.FTabelValute.EmptyDataSet();
}

// Where both settings are on, the price by the metre wins over the one by the field.
TTipCalculSprosuriInt TConsumptionRun::TipPretSpInt() const {
    using enum TTipCalculSprosuriInt;
    if (Settings.SprosuriInterioareLaML)
        return LaML;
    return Settings.SprosuriInterioareLaCamp ? LaCamp : Materiale;
}

// Position, product and node are overwritten with the run's, so a caller needn't set them. The
// sub-positions aren't part of this: they stay in the links as SetSubPositions last left them.
TResultAdaugaArticol TConsumptionRun::Add(TArticolConsum article) {
    article.Pozitie = Pozitie;
    article.Produs = Produs;
    article.Nod = NodTree;
    return Links.AdaugaArticol(article);
}

void TConsumptionRun::SetSubPositions(const QString& subPozitie, const QString& subPozitie2) {
    Links.sSubPozitie = subPozitie;
    Links.sSubPozitie2 = subPozitie2;
}

// Messages

void TConsumptionRun::SeteazaNodTree(TStringTreeNode* node, TStringTreeNode* warnings) {
    // The links' node is kept the same as the run's, so both write messages in the same place.
    Links.Context.INod = NodTree = node;
    NodTreeWarn = warnings;
}

void TConsumptionRun::AddGeneralNodes() {
    NodTreeGeneral = FTree.AddChild("-");
    NodTreeWarnGeneral = FTreeWarn.AddChild("-");
    SeteazaNodTree(NodTreeGeneral, NodTreeWarnGeneral);
}

// Not to be nested: leaving returns to the general nodes, not to those of an outer call, which
// would then clear away the wrong ones. The guard does its work on an exception too, and drops a
// node under which nothing was written.
void TConsumptionRun::Under(const QString& name, const std::function<void()>& work) {
    SeteazaNodTree(FTree.AddChild(name), FTreeWarn.AddChild(name));
    const auto leave = qScopeGuard([&] {
        TStringTreeNode::DeleteAndNilIfEmpty(NodTree);
        TStringTreeNode::DeleteAndNilIfEmpty(NodTreeWarn);
        SeteazaNodTree(NodTreeGeneral, NodTreeWarnGeneral);
    });
    work();
}

void TConsumptionRun::Tell(const QString& text, const QStringList& values) const {
    Tell(FormatText(text, values));
}

void TConsumptionRun::WarnInGeneral(const QString& text, const QStringList& values) const {
    NodTreeWarnGeneral->AddChild(FormatText(text, values));
}

// The catalogue

void TConsumptionRun::ReimprospateazaTabeleConsum() {
    // The tables are opened anew below, so the series must not be taken as still open.
    FSeriePrecedenta.clear();
    Tab.RedeschideTabele(false);
    // A filter left on would hide rows from the searches.
    for (TDataSet* table :
         {Tab.cdsProfile, Tab.cdsCulori, Tab.cdsCuloriPlc, Tab.cdsArticoleFeronerie,
          Tab.cdsListaSeturi, Tab.cdsUmpluturi, Tab.cdsTipGarnituri, Tab.cdsScurgere, Tab.cdsMontaj,
          Tab.cdsArticoleMontaj, Tab.cdsSipciSiGarnituri, Tab.cdsManopera, Tab.cdsManoperaMontaj,
          Tab.cdsSprAplPr, Tab.cdsSprAplCul, Tab.cdsSprIntPr, Tab.cdsSprIntCul})
        table->SetFiltered(false);
    for (TDataSet* table : {Tab.cdsUmpluturi, Tab.cdsManopera, Tab.cdsManoperaMontaj,
                            Tab.cdsArticoleMontaj, Tab.cdsArticoleFeronerie})
        OrderBy(table, "Cod_Mag");
    OrderBy(Tab.cdsTipuriUmplutura, "Denumire");
    OrderBy(Tab.cdsAccesorii, "Denumire");
    OrderBy(Tab.cdsValutaEx, "Ordine");
    // Filled by place, so the sequence here has to match the fields of TabLeg.
    Links.TabLeg = {Tab.cdsProfilePreturi, Tab.cdsCulori,   Tab.cdsCuloriPlc,
                    Tab.cdsCuloriApl,      Tab.cdsManopera, Tab.cdsManoperaMontaj,
                    Tab.cdsCatAdausuri};
}

// The shortcut also asks the tables which series they hold, as it may have been changed there
// without this method.
bool TConsumptionRun::OpenSeries(const QString& series) {
    if (!series.isEmpty() && series == FSeriePrecedenta && series == Tab.SerieProfile())
        return true;
    C_Sudura = Settings.Read_CotaSudura(series);
    ImbColtObligatorii = Settings.Read_ImbColtObligatorii(series);
    const bool exists = Tab.SeteazaSerie(series);
    // A missing series isn't remembered, so the next request tries it again.
    FSeriePrecedenta = exists ? series : QString();
    // A failed sort is reported, and the series is still opened with the remaining tables.
    try {
        OrderBy(Tab.cdsProfile, "Cod_Mag;Varianta");
    } catch (const Exception&) {
        Engine.ShowMessage("Eroare la: cdsProfile.IndexFieldNames := 'Cod_Mag;Varianta'");
    }
    OrderBy(Tab.cdsCulori, "Culoare");
    OrderBy(Tab.cdsCuloriPlc, "Culoare");
    OrderBy(Tab.cdsScurgere, "TipScurgere");
    OrderBy(Tab.cdsSipciSiGarnituri, "CategorieCuloareProfil;TipSG;Grosime");
    OrderBy(Tab.cdsImbinariColt, "CodProfil1;CodProfil2;IDUnicImbinare");
    // Made last, once the profiles are those of the new series. They allow searches by code, or by
    // code and colour category, without moving cdsProfile.
    CloneOrderedBy(Profile_Cod, *Tab.cdsProfile, "Cod_Mag");
    CloneOrderedBy(Profile_Cod_CCul, *Tab.cdsProfile, "Cod_Mag;CategorieCuloare;Tip_Profil");
    return exists;
}

bool TConsumptionRun::SeteazaSerieCurenta(const QString& series) {
    const bool exists = OpenSeries(series);
    if (!exists)
        Engine.ShowMessage(FormatText(RS.rsNuExistaSeriaDeProfile, {series}));
    return exists;
}

// Answers the shared table itself, standing on the series' row, or on the first where there is
// none. Another search in it changes what the caller reads.
const TDataSet& TConsumptionRun::SeriesSettings(const TObjComanda& item) const {
    TDataSet& settings = *Tab.cdsSetariSeriiProfile;
    if (!LocateSerieSauSubSerie(settings, item.FSerieProfile, item.FSubSerieProfile))
        settings.First();
    return settings;
}

// Leaves the colours on the row found, which CategorieCuloare then reads. An empty colour is no
// error and gives no message.
bool TConsumptionRun::CuloareExista(const QString& colour) const {
    if (colour.isEmpty())
        return false;
    const bool exists = FindRow(*Tab.cdsCulori, "Culoare", {colour});
    if (!exists)
        Tell(RS.rsNuExistaCuloareaX, {colour});
    return exists;
}

QString TConsumptionRun::CategorieCuloare(const QString& colour) const {
    return CuloareExista(colour) ? TCurrentRow(*Tab.cdsCulori).Text("CategorieCuloare") : QString();
}

QString TConsumptionRun::NameWithColour(const QString& name, const QString& colour) const {
    const QString translated = Links.TraduceTextConsum(name);
    return colour.isEmpty() ? translated : translated + ", " + Links.TraduceTextConsum(colour);
}

// Currencies

QString TConsumptionRun::MainCurrency() const {
    return Engine.StrLists().ListaValute.Lines().value(0);
}

double TConsumptionRun::InMainCurrency(double amount, const QString& currency) const {
    ConversieValuta(Order, currency, amount, MainCurrency());
    return amount;
}

// A price that can't be converted comes back unchanged in its own currency, so callers must go by
// the currency in the answer. The message is given only if the price's currency is among the
// rates, as the fault then lies with the base currency.
TPretInValuta TConsumptionRun::ConvertesteInValutaBaza(TPretInValuta price) const {
    TDataSet& rates = Links.RatesFor(price.Valuta);
    if (ConversieValuta(rates, price.Valuta, price.Pret, Order.FValutaBaza))
        return {price.Pret, Order.FValutaBaza};
    if (rates.Locate("Denumire", price.Valuta))
        Tell(RS.rsValutaDeBazaXAreValoarea0, {Order.FValutaBaza});
    return price;
}

// The cut list

void TConsumptionRun::ReadCutList() {
    // Copies the lengths into a map, so that later searches don't depend on the table's cursor.
    // The table itself stays unfiltered and in this order.
    TDataSet& list = Order.FcdsDimDebGen;
    list.SetFiltered(false);
    list.SetIndexFieldNames("PrimulCodUnicElement;IDUnicProfil;NrTermopanBagheta");
    const auto column = [&](const char* name) -> const TField& { return list.FieldByName(name); };
    const TField &element = column("PrimulCodUnicElement"), &bar = column("IDUnicProfil"),
                 &glass = column("NrTermopanBagheta"), &total = column("LungPTotal"),
                 &initial = column("LungPInitial"), &steel = column("LungO"),
                 &base = column("LungProfilBaza"), &parts = column("NrBucImpInDeb");
    FCutList.clear();
    for (list.First(); !list.Eof(); list.Next()) {
        // Of several rows with the same element, bar and glass, the first is kept.
        FCutList.try_emplace({element.AsInteger(), bar.AsInteger(), glass.AsInteger()},
                             TCutLengths{total.AsFloat(), initial.AsFloat(), steel.AsFloat(),
                                         base.AsFloat(), parts.AsInteger() == 1});
    }
}

// A glass number of 0 or less means any glass. The search then starts below all numbers and lands
// on the lowest: with glasses 1 and 2 stored for element 7, bar 3, asking for 0 gives glass 1. The
// answer points into the map and is no longer valid once the list is read again.
const TCutLengths* TConsumptionRun::CutLengths(int element, int idUnicProfil,
                                               int nrTermopan) const {
    const bool ofAnyGlass = nrTermopan <= 0;
    const auto found =
        FCutList.lower_bound({element, idUnicProfil, ofAnyGlass ? INT_MIN : nrTermopan});
    if (found == FCutList.end())
        return nullptr;
    const auto& [foundElement, foundBar, foundGlass] = found->first;
    // The search gives the next higher key where the wanted one is lacking, such as bar 4 for bar
    // 3, so the key has to be compared.
    const bool isIt = foundElement == element && foundBar == idUnicProfil &&
                      (ofAnyGlass || foundGlass == nrTermopan);
    return isIt ? &found->second : nullptr;
}
