/*
 * Prices an accessory of the catalogue and adds its rows. Add takes fixed steps that build up one
 * article: its description, its cost by the way its unit tells, its formed price, and then its own
 * row with those for material and installation. The catalogue table's current row is shared with
 * scripts and link rules, which may move it, so the code goes back to the accessory's row before
 * it reads on.
 */
#include "engine/calc/consumption/accessories/accessory_in_hand.h"
#include "engine/core/variables.h"
#include "engine/functions/series.h"
#include "engine/model/item.h"
#include "engine/vocabulary/calls.h"
#include "engine/vocabulary/units.h"
#include "foundation/data/packets.h"
#include "foundation/formulas/formulas.h"
#include "foundation/text/conversions.h"

namespace {

// Made for one accessory and one call of Add: the steps leave their results in the fields, and
// nothing resets them.
class TCatalogueAccessory {
public:
    explicit TCatalogueAccessory(const TAccessoryInHand& hand)
        : FHand(hand), FRun(hand.Run), FLinks(FRun.Links), FTable(*FRun.Tab.cdsAccesorii),
          FColours(*FRun.Tab.cdsAccesoriiCulori), FRow(FTable) {}

    void Add() {
        if (!FindOwnRow()) {
            return FRun.Engine.ShowMessage(
                FormatText(FRun.RS.rsInListaDeAccNuExistaX, {Accessory().Denumire}));
        }
        Describe();
        FindCost();
        FormPrice();
        AddRows();
        // A list without a parent object marks the order alone.
        if (TObjComanda* owner = FHand.List.FParinteObj)
            owner->SetswModificat(true);
        FRun.Order.FswModificat = true;
    }

private:
    TAccesoriu& Accessory() const { return FHand.Accessory(); }
    // Sought by name, not by code, so a code changed in the catalogue reaches the accessory
    // through Describe. Called again wherever the table may have moved.
    bool FindOwnRow() const { return FindRow(FTable, "Denumire", {Accessory().Denumire}); }

    void Describe() {
        TAccesoriu& accessory = Accessory();
        accessory.CodInitial = accessory.CodOrig = FRow.Text("Cod_Mag");
        accessory.CodFormarePret = FRow.Text("CodFormarePret");
        accessory.PozitieIntExt = FRow.Text("PozitieIntExt");
        // Must come before the solar factors and the test below, since it opens the table of
        // colours that both depend on.
        FHand.CompleteazaCuloriAccesoriu();
        CitesteFactoriSolari();
        FArticle.Denumire = accessory.Denumire;
        if (FColours.Active()) {
            FArticle.Culoare = accessory.Culoare;
            FArticle.Denumire = FRun.NameWithColour(accessory.Denumire, accessory.Culoare);
            accessory.CodInitial = CodProfilCuSeparatie(FRun.Engine, accessory.CodOrig,
                                                        accessory.CodCuloare, &FTable, {});
        }
        if (accessory.PretLocal > 0)
            FArticle.Denumire += ", " + accessory.CodObj;
        // Built once CodInitial has its final form, with the colour where there is one.
        FArticle.Cod = FHand.TextCuID(accessory.CodInitial);
        FArticle.CodSimplu = accessory.CodOrig;
        FArticle.CodInitial = accessory.CodInitial;
        FArticle.Cantitate = accessory.Cantitate;
        FArticle.Valuta = FRow.Text("Valuta");
        FArticle.TabelOrigine = &FTable;
        FArticle.TabelCulOrigine = &FColours;
        // In lower case, so that the comparisons with unit names ignore how the catalogue writes
        // them.
        FUnit = FRow.Text("UM").toLower();
    }

    // Its cost

    void FindCost() {
        // Switched on before any link list runs, because CostOfParts reads the total that this
        // starts.
        FLinks.SetswSeCalculezaPretTotal(true);
        const auto stopTotal = qScopeGuard([&] { FLinks.SetswSeCalculezaPretTotal(false); });
        const QString shownUnit = CitesteCampString(FTable, "UMAfisata");
        const bool isMeasured = FUnit == "ml" || FUnit == "km" || FUnit == "mp";
        const bool isPlain = isMeasured || IsPieceUnit(FUnit);
        // Units such as "ex" or "tabel" tell a way of pricing and mean nothing on a row, so "buc"
        // is shown for them unless the catalogue names a unit to show.
        const QString unit = !shownUnit.isEmpty() ? shownUnit : isPlain ? FRow.Text("UM") : "buc";
        // A plain unit takes the catalogue price as it stands. Where no way of pricing is known,
        // the price stays 0, and the unit and pieces keep their defaults.
        if (const std::optional<double> price = isPlain ? FRow.Real("Pret") : WorkedOutPrice()) {
            FindOwnRow();
            FListPrice = *price;
            FArticle.PretCuTaxe = PretCuTaxe(FTable, *price);
            FArticle.UM = unit;
            // 2.5 metres count as one piece, 4 pieces as 4.
            FArticle.NrBuc = isMeasured ? 1 : FArticle.Cantitate;
        }
        // With the unit "functii" the list has already run to find the price, and running it again
        // would add its parts twice.
        if (FRun.Settings.SetariAccesorii_ExecutaToateFunctiile && FUnit != "functii" &&
            FRow.IsMarked("Functii"))
            AddCostOfParts();
    }

    /// None for a unit that tells no way.
    std::optional<double> WorkedOutPrice() {
        if (FUnit == "ex")
            return PriceByFormula();
        if (FUnit == "tabel" || FUnit == "tab")
            return PriceByTable();
        if (FUnit == "functii") {
            TellSizesUsedBy(FRow.Text("Functii"));
            // The parts are totalled in the main currency, so the catalogue row's currency no
            // longer applies.
            FArticle.Valuta = FRun.MainCurrency();
            return CostOfParts();
        }
        if (FUnit != "script")
            return {};
        const double price = AdaugaComponenteAccesoriuDinScript(FHand);
        // Read after the script has run, so that they hold what it may have set.
        FArticle.CantStr = Accessory().ScriptParamAsString("Dimensions");
        FArticle.CantStrEngleza = Accessory().ScriptParamAsString("DimensionsImperial");
        return price;
    }

    /// "(1200x800mm)" and the same in inches; "(0mm)" for no size at all.
    void TextDimensiuniAccesoriu(const QList<double>& sizes, const QString& metricUnit = "mm") {
        QStringList metric, inches;
        for (const double size : sizes.isEmpty() ? QList{0.0} : sizes) {
            metric << RealInTextCuSeparator(size,
                                            FRun.Engine.VarOV().AFormatSettings.decimalPoint()[0]);
            inches << MmInInchText(size) + '"';
        }
        FArticle.CantStr = "(" + metric.join('x') + metricUnit + ")";
        FArticle.CantStrEngleza = "(" + inches.join('x') + ")";
    }

    // Shows only the sizes that the formula uses: with X = 1200 and no Y in it, the text is
    // "(1200mm)".
    void TellSizesUsedBy(const QString& formula) {
        QList<double> sizes;
        if (GasitXYPtAcc(formula, 'X'))
            sizes << Accessory().X;
        if (GasitXYPtAcc(formula, 'Y'))
            sizes << Accessory().Y;
        TextDimensiuniAccesoriu(sizes);
    }

    double PriceByFormula() {
        const TAccesoriu& accessory = Accessory();
        const QString formula = FRow.Text("Expresie");
        TellSizesUsedBy(formula);
        // With X = 1200, Y = 800 and a catalogue price of 50, the formula X*Y/1000000*Price gives
        // 48.
        const std::optional<double> price = EvalueazaFormulaCuVariabile(
            formula, {{"X", accessory.X}, {"Y", accessory.Y}, {"Price", FRow.Real("Pret")}});
        if (!price) {
            FRun.Engine.ShowMessage(
                FormatText(FRun.RS.rsExpresieEronataLaAccesorii, {accessory.Denumire, formula}));
        }
        // A failed formula answers 0 and not none, so the row still gets its unit and pieces and
        // is added without a price.
        return price.value_or(0);
    }

    double PriceByTable() {
        const TAccesoriu& accessory = Accessory();
        // Written before the search, because the message about a failure quotes it.
        TextDimensiuniAccesoriu({accessory.X, accessory.Y}, {});
        const auto prices = CDSDinCampBlob(FTable.FieldByName("Tabel"), true);
        // An unreadable table and a size outside it end alike, with the message and a price of 0.
        const std::optional<double> price =
            prices ? PriceFromTable(*prices, accessory.X, accessory.Y) : std::nullopt;
        if (!price) {
            const QString what = accessory.Denumire + " " + FArticle.CantStr + " " +
                                 RealInTextCuPunct(accessory.Cantitate);
            FRun.Engine.ShowMessage(FormatText(FRun.RS.rsEroareLaAccesoriuInTabel, {what}));
        }
        return price.value_or(0);
    }

    // Both become 0 without an open table of colours, so that no factor stays from an earlier
    // colour.
    void CitesteFactoriSolari() const {
        const auto factor = [&](const char* column) {
            return FColours.Active() ? CitesteCampFloat(FColours, column) : 0;
        };
        Accessory().rho_FactorReflexieExt = factor("rho_FactorReflexieExt");
        Accessory().tau_FactorTransmisieExt = factor("tau_FactorTransmisieExt");
    }

    /// Adds what its link list names, and answers the cost for one, in the main currency.
    double CostOfParts() {
        TAccesoriu& accessory = Accessory();
        // Only what this list adds is counted: a total that goes from 100 to 160 for a quantity of
        // 4 gives 15 for one.
        const double before = FLinks.PretTotal;
        FLinks.PrelucreazaLegaturiAccesorii(
            FRow.Text("Functii"), FRun.Caller(accessory.CodOrig + " " + accessory.Denumire),
            {.Table = &FTable,
             .Table2 = FRun.Tab.cdsAccesoriiComp,
             .TableCulori = &FColours,
             .Accesorii = &FHand.List,
             .IndexAcc = FHand.Index,
             .PAcc = &accessory,
             .Cant = accessory.Cantitate,
             .NrBuc = accessory.NrBucDinCantitate(),
             .CodApelant = accessory.CodOrig});
        FindOwnRow();
        return PriceForEach(FLinks.PretTotal - before, FArticle.Cantitate);
    }

    void AddCostOfParts() {
        // Brought to the main currency first, to be added to the parts' cost: 20 of its own and 15
        // of parts make 35.
        const double own = FRun.InMainCurrency(FArticle.PretCuTaxe, FArticle.Valuta);
        const double parts = CostOfParts();
        FArticle.Valuta = FRun.MainCurrency();
        FArticle.PretCuTaxe = FArticle.Cantitate == 0 ? 0 : parts + own;
    }

    // Its price and its rows

    void FormPrice() {
        // A local price replaces the cost found so far, and where additions apply, the formation
        // starts from it.
        if (Accessory().PretLocal > 0)
            FArticle.PretCuTaxe = Accessory().PretLocal;
        if (!Accessory().ArePretCalculatDinAdausuri())
            return;
        FCost = FArticle.PretCuTaxe;
        // 3 pieces are priced as 3. For a unit whose quantity is a dimension, 2.5 metres give 1 x
        // 2.5, because NrBuc is 1 there.
        FPricedAmount =
            FArticle.NrBuc * (RO_UM_CantCaDimensiune(FUnit, tsaAccesorii) ? FArticle.Cantitate : 1);
        const TPretInValuta total =
            FRun.ConvertesteInValutaBaza({*FCost * FPricedAmount, FArticle.Valuta});
        FHand.FormPrice(total.Pret, FRow.Real("ProcentPierdere"));
        FArticle.PretCuTaxe = PriceForEach(Accessory().PretDinAdausuri(), FPricedAmount);
        // The formed price is in the base currency, and the installation row takes its currency
        // from here as well.
        FArticle.Valuta = total.Valuta;
    }

    void AddRows() {
        {
            // The list price is given to the link rules for the accessory's own row and its
            // material only, not for the installation.
            const QScopedValueRollback listPrice(FLinks.PretSimplu, std::optional(FListPrice));
            FHand.AddOwnRow(FArticle, FCost);
            if (FindOwnRow())
                AddMaterialRow(CitesteCampString(FTable, "CatConsumCaMaterial"));
        }
        Accessory().PretBaza = FListPrice;
        // Cleared first, so that no code of an earlier run stays when no installation row is
        // added.
        Accessory().CodMontaj.clear();
        if (Accessory().Montaj)
            AddInstallationRow();
    }

    /// What is bought for it, at the list price and with its loss.
    void AddMaterialRow(const QString& category) {
        if (category.isEmpty())
            return;
        const QScopedValueRollback booked(FLinks.CategorieConsumExtern, category);
        const QScopedValueRollback delivery(FLinks.swLivrarePeFer,
                                            std::optional(Accessory().LivrarePeFer));
        // Works on a copy, since the installation row still needs the sold price and quantity in
        // FArticle.
        TArticolConsum material = FArticle;
        material.Cod = FArticle.CodSimplu;
        material.CodInitial.clear();
        material.Pierdere = FRow.Real("ProcentPierdere");
        // 10 pieces with a loss of 5 percent are bought as 10.5.
        material.Cantitate *= 1 + material.Pierdere / 100;
        material.PretCuTaxe = FRow.Real("Pret");
        material.Valuta = FRow.Text("Valuta");
        FRun.Add(material);
    }

    void AddInstallationRow() {
        // Without additions it is a percentage of the accessory's price: 10 percent of 200 gives
        // 20. With them, the installation's share is divided by the amount that was priced.
        const double price = Accessory().ArePretCalculatDinAdausuri()
                                 ? PriceForEach(Accessory().PretMontajDinAdausuri(), FPricedAmount)
                                 : FArticle.PretCuTaxe * FRow.Real("ProcentMontaj") / 100;
        // Without a price above 0 there is no row, and the accessory keeps an empty CodMontaj.
        if (price <= 0)
            return;
        const QString code = FRow.Text("CodMagMontaj");
        const QScopedValueRollback booked(FLinks.CategorieConsumExtern, FRow.Text("CatConsMontaj"));
        const QScopedValueRollback isAccessory(FLinks.EsteAccesoriu, true);
        // The "M" keeps this row's code apart from one built in the same way on an equal code.
        Accessory().CodMontaj = FHand.TextCuID(code) + "M";
        FRun.Add({.Cod = Accessory().CodMontaj,
                  .Denumire = FArticle.Denumire,
                  .Cantitate = FArticle.Cantitate,
                  .NrBuc = FArticle.NrBuc,
                  .PretCuTaxe = price,
                  .Valuta = FArticle.Valuta,
                  .CantStr = FArticle.CantStr,
                  .CantStrEngleza = FArticle.CantStrEngleza,
                  .CodSimplu = code,
                  .CodInitial = code});
    }

    // The order of these fields matters: FLinks, FTable and FColours are initialised through FRun,
    // and FRow through FTable.
    const TAccessoryInHand& FHand;
    TConsumptionRun& FRun;
    TLegaturi& FLinks;
    TZDClientDataSet& FTable;
    TZDClientDataSet& FColours;
    const TCurrentRow FRow;
    QString FUnit; ///< tells how it is priced
    TArticolConsum FArticle;
    double FListPrice = 0;       ///< before discounts and duties
    std::optional<double> FCost; ///< of one, where its price is formed
    double FPricedAmount = 0;    ///< for which it is
};

} // namespace

void ConsumAccesoriuCatalog(const TAccessoryInHand& hand) {
    TCatalogueAccessory(hand).Add();
}
