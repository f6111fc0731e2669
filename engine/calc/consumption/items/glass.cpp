/*
 * Enters the glass of an opening in the consumption: first the layers of its unit, then the unit
 * itself, priced by a script, by the piece or by area. One object serves one opening and carries
 * weight and cost of materials from the layers to the price, so the layers must go first. Rows are
 * reached through shared dataset cursors, so the unit is looked up again after steps that can move
 * them. A script is also told the thickness that CalculeazaGrosimiTermopane stores, so that must
 * have run before.
 */
#include "engine/calc/consumption/items/glass.h"

#include "engine/calc/consumption/order/run.h"
#include "engine/design/glass/opening_glass.h"
#include "engine/design/names/display_names.h"
#include "engine/design/openings/glazing.h"
#include "engine/design/openings/opening_measures.h"
#include "engine/design/parts/reading_order.h"
#include "engine/model/window.h"
#include "engine/rules/script-hosts/glass_script.h"
#include "engine/vocabulary/names.h"
#include "foundation/numbers/rounding.h"

namespace {

// An unknown unit gives 0, and a layer missing from the catalogue adds nothing. A layer used twice
// counts twice, and rounding comes after the sum: 4 + 15.6 + 4 gives 24.
int ThicknessOfLayers(TBazaDateCDS& catalogue, const QString& unit) {
    if (!FindRow(*catalogue.cdsTipuriUmplutura, "Denumire", {unit}))
        return 0;
    double thickness = 0;
    for (const QString& code : CodesOfLayers(*catalogue.cdsTipuriUmplutura))
        if (FindRow(*catalogue.cdsUmpluturi, "Cod_Mag", {code}))
            thickness += TCurrentRow(*catalogue.cdsUmpluturi).Real("Grosime");
    return int(RotunjesteLaIntreg(thickness));
}

/// What a pane pays for.
struct TPanePrice {
    double Quantity = 1; ///< of one piece
    QString UM;
    double Pierdere = 0;
    TPretInValuta Price;
    int Weight = 0; ///< grams in one unit, where that is not the catalogue's
};

// Add fills FGramaj, FPriceOfMaterials, FCode and FName in turn, and later steps read them. Price
// and weight use the area of the rounded FWidth and FHeight, while a layer measured by surface
// uses the unrounded FSize.
class TPaneInConsumption {
public:
    TPaneInConsumption(TConsumptionRun& run, TOchi& opening)
        : FRun(run), FUnits(*run.Tab.cdsTipuriUmplutura), FLayers(*run.Tab.cdsUmpluturi),
          FUnit(FUnits), FOpening(opening), FWindow(*opening.FParinteFereastraUsa),
          FPieces(FWindow.NrBucatiTotal()), FSize(DeterminaDimensiuniCotaGeam(opening)),
          FWidth(int(RotunjesteLaIntreg(FSize.X))), FHeight(int(RotunjesteLaIntreg(FSize.Y))) {}

    void Add() {
        if (!FindUnit())
            return FRun.Tell(FRun.RS.rsNuExistaTermopanul, {FOpening.DenTermopan()});
        // Later steps divide by the area, so a pane without one stops here with a message.
        if (Area() <= 0)
            return FRun.Tell(AboutPane(SizeText()));
        // Grams per square metre. Where the catalogue gives 0, AddLayers derives it for a unit
        // with a script.
        FGramaj = FUnit.Whole("Gramaj");
        if (LayersAreConsumed(FUnits))
            AddLayers();
        SetGramajTermopan(FOpening, FGramaj);

        // The link lists of the layers have run in between, so the row is found again before FUnit
        // is read.
        FindUnit();
        FCode = FUnit.IsMarked("Cod_Mag") ? FUnit.Text("Cod_Mag") : FRun.RS.rsGeam;
        FName = FRun.Links.TraduceTextConsum(FUnit.Text("Denumire"));
        // A script goes before a price by the piece, and that before the area. A script that is
        // missing or fails gives no price: the unit is then not added and its link list does not
        // run, though its layers stay.
        const std::optional<TPanePrice> price = FUnit.IsMarked("CodScriptPret")  ? PriceByScript()
                                                : FUnit.IsMarked("ArePretLaBuc") ? PriceByPiece()
                                                                                 : PriceByArea();
        if (price)
            AddUnit(*price);
    }

private:
    bool FindUnit() const { return FindRow(FUnits, "Denumire", {FOpening.DenTermopan()}); }
    double Area() const { return double(FWidth) * FHeight / 1'000'000; }
    QString SizeText() const { return QString("%1x%2").arg(FWidth).arg(FHeight); }
    QString AboutPane(const QString& text) const {
        return FormatText(FRun.RS.rsGeamXX, {NrUmpluturaStr(FWindow, FOpening, true), text});
    }

    void RunList(const QString& list, const QString& name, const QString& code) const {
        FRun.Links.PrelucreazaLegaturiGeam(list, FRun.Caller(name),
                                           {&FLayers, &FOpening, FPieces, FPieces, code});
    }

    // Layers

    void AddLayers() {
        TLegaturi& links = FRun.Links;
        const bool isPricedWhole = FUnit.IsMarked("SwPretLaMP");
        const bool scriptNeedsCost = FUnit.IsMarked("CodScriptPret");
        // A unit priced whole keeps its layers out of the price. AddUnit sets the same flag the
        // other way round, so that layers and unit are not both charged.
        const QScopedValueRollback unpriced(links.swExcludeMaterialeDinPret, isPricedWhole);
        const QScopedValueRollback unweighed(links.swExcludeGramajInConsum,
                                             isPricedWhole && FGramaj != 0);
        // The total is gathered just for a script, and the guard switches it off on the early
        // return too.
        links.SetswSeCalculezaPretTotal(scriptNeedsCost);
        const auto stopTotal = qScopeGuard([&] { links.SetswSeCalculezaPretTotal(false); });

        QStringList codes = CodesOfLayers(FUnits);
        if (FUnit.IsMarked("Gaz"))
            codes << FUnit.Text("Gaz");
        for (const QString& code : codes)
            ConsumStratGeam(code, 0);
        if (!scriptNeedsCost || FPieces == 0)
            return;
        // The total covers all pieces, and zero pieces have returned above. A total of 240 for 4
        // pieces tells the script 60.
        FPriceOfMaterials = links.PretTotal / FPieces;
        // With 80 kg for 4 pieces of 2 square metres, this gives 80 * 1000 / 4 / 2 = 10000 grams
        // per square metre.
        if (FGramaj == 0)
            FGramaj = int(RotunjesteLaIntreg(links.GreutateTotalaKg * 1000 / FPieces / Area()));
    }

    /// A layer that is measured around the pane counts thousands of metres: catalogues are priced
    /// for that.
    double QuantityOfLayer(const QString& measure, double loss) const {
        // A loss of 4 per cent gives 1.04. A pane of 1000 by 1500 then takes 1.04 * 1.5 = 1.56 by
        // S, and with sides of 5000 together 1.04 * 5000 / 1000000 = 0.0052 by P. By the piece no
        // loss is added, and an unknown measure gives 0.
        const double withLoss = 1 + loss / 100;
        if (measure == "S")
            return withLoss * (FSize.X * FSize.Y / 1'000'000);
        if (measure == "P")
            return withLoss * SumOver(FOpening.FFormaNereg->Laturi(), &TLatura::Length_Int) /
                   1'000'000;
        return measure == "buc" ? 1 : 0;
    }

    /// Without a quantity, that of the pane. Answers what the layer costs for one piece.
    double ConsumStratGeam(const QString& code, double quantity) {
        // AddLayers passes a quantity of 0, while a script names its own, which is taken without
        // adding the loss. An unknown code is reported and costs 0, so the other layers still go
        // in.
        if (!FindRow(FLayers, "Cod_Mag", {code})) {
            FRun.Tell(FRun.RS.rsNuExistaInStraturi, {code});
            return 0;
        }
        const TCurrentRow layer(FLayers);
        const QString list = layer.Text("Functii");
        double price = 0;
        // A layer of type TipDist is not entered and costs 0, but its link list still runs.
        if (layer.Text("Tip_Profil") != "TipDist") {
            const double loss = layer.Real("ProcentPierdere");
            if (quantity == 0)
                quantity = QuantityOfLayer(layer.Text("Consum"), loss);
            price = PretCuTaxe(FLayers);
            FRun.Add({.Cod = code,
                      .Denumire = layer.Text("Denumire"),
                      .UM = layer.Text("UM"),
                      .Cantitate = FPieces * quantity,
                      .NrBuc = FPieces,
                      .Pierdere = loss,
                      .PretCuTaxe = price,
                      .Valuta = layer.Text("Valuta"),
                      .TabelOrigine = &FLayers});
        }
        RunList(list, code, code);
        return quantity * price;
    }

    // The unit

    /// What a small pane pays beyond its area, in per cent.
    double LossToLeastArea() const {
        // With a least area of 0.5, a pane of 0.4 has a loss of 0.1 / 0.4 * 100 = 25.
        const double least = FUnit.Real("SuprafataMinima");
        return least > Area() ? (least - Area()) / Area() * 100 : 0;
    }

    int GramsOfPane() const { return int(RotunjesteLaIntreg(FGramaj * Area())); }

    TPanePrice PriceByPiece() const {
        return {.UM = "buc",
                .Price = {FUnit.Real("Pret"), FUnit.Text("Valuta")},
                .Weight = GramsOfPane()};
    }

    /// Of one piece, where it is laid on sheets for the price: with their waste instead of its own.
    double PaidArea(double areaWithLoss) const {
        // The answer only spreads the fixed surcharge in PriceByArea; the quantity there keeps the
        // unit's own loss.
        TDataSet& sheets = FRun.Links.cdsPierderiG;
        if (FRun.Settings.OptiPtConsumInCategorieSeparata || !FindRow(sheets, "CodSimplu", {FCode}))
            return areaWithLoss;
        return Area() * (1 + TCurrentRow(sheets).Real("Pierdere") / 100);
    }

    TPanePrice PriceByArea() const {
        // The losses are summed before use: 25 for the least area and 5 of the unit turn 0.4 into
        // 130 * 0.4 / 100 = 0.52.
        const double loss = LossToLeastArea() + FUnit.Real("ProcentPierdere");
        const double area = (loss + 100) * Area() / 100;
        double price = FUnit.Real("Pret");
        if (!FormaGeamEsteDreptunghi(FOpening)) {
            // The percentage comes first, then the fixed sum is divided by the paid area so that
            // the quantity brings it back. A price of 100 with 10 per cent and 26 fixed on 0.52
            // becomes 110 + 50 = 160, and 160 * 0.52 = 83.2 is 57.2 + 26.
            price += price * FUnit.Real("AdausProcentFormaNereg") / 100;
            if (std::abs(area) > 1e-10)
                price += FUnit.Real("AdausFixFormaNereg") / PaidArea(area);
        }
        return {area, "mp", loss, {price, FUnit.Text("Valuta")}};
    }

    // Price is in the main currency, Weight in kilograms, and Shape is true for a rectangle.
    // PriceOfMaterials stays 0 when the layers were not consumed.
    TGlassScriptInput ScriptInput() const {
        return {.GlazingCode = FCode,
                .GlazingName = FName,
                .GlazingThickness = FOpening.FGrosimeTermopanDinConsum,
                .Price = FRun.InMainCurrency(FUnit.Real("Pret"), FUnit.Text("Valuta")),
                .PriceOfMaterials = FPriceOfMaterials,
                .LossPercent = FUnit.Real("ProcentPierdere"),
                .Width = FWidth,
                .Height = FHeight,
                .Shape = FormaGeamEsteDreptunghi(FOpening),
                .HasArc = FormaGeamEsteCuBolta(FOpening),
                .MinSurface = FUnit.Real("SuprafataMinima"),
                .Weight = Area() * FGramaj / 1000,
                .CanSpin = FUnit.IsMarked("SePoateRoti"),
                .LeftPrCode = FOpening.LeftPrCode(),
                .RightPrCode = FOpening.RightPrCode(),
                .TopPrCode = FOpening.TopPrCode(),
                .BottomPrCode = FOpening.BottomPrCode(),
                .ProfileSeries = FWindow.FSerieProfile,
                .SalesAreas = FRun.Settings.ZoneOfertare(),
                .PriceFormattingSet = FRun.Order.FDenSetAdausuri,
                .HasInternalSashBars = AreSprosuriTip(FOpening, tsINTERIOR),
                .HasAppliedSashBars = AreSprosuriTip(FOpening, tsAPLICAT),
                .SquareRemark = FOpening.FObsOchi};
    }

    /// What the script asks for one piece; none when it is missing or fails, which is reported.
    std::optional<double> RunScript(const QString& code) {
        TDataSet& scripts = *FRun.Tab.cdsScriptPretTermopan;
        if (!FindRow(scripts, "Cod", {code})) {
            FRun.Tell(FRun.RS.rsNuExistaScriptulX, {code});
            return {};
        }
        // The script can enter layers through ConsumStratGeam and gets back their cost for one
        // piece. By then AddLayers has put its flags back.
        const TGlassScriptResult result = FRun.Engine.ScriptTerm().TryExecute(
            scripts, &FUnits, ScriptInput(),
            {.AddItem = [&](const TScriptPlace&, const QString& layer,
                            double quantity) { return ConsumStratGeam(layer, quantity); },
             .ConvertToBaseCurrency = std::bind_front(&TConsumptionRun::InMainCurrency, &FRun)});
        if (!result.ErrorMsg.isEmpty()) {
            FRun.Tell(FRun.RS.rsEroareInScriptulXX,
                      {code, result.ErrorMsg + " (" + result.ErrorPos + ")"});
            return {};
        }
        if (!result.WarningMsg.isEmpty()) {
            FRun.NodTreeWarnGeneral->AddChild(FormateazaDenumire(FWindow) + " - " +
                                              AboutPane(result.WarningMsg));
        }
        FWindow.MsgBlockReportsAdd(result.BlockReportsMsg);
        FWindow.MsgBlockSaveAdd(result.BlockSaveMsg);
        FWindow.ReportsMsgAdd(result.ReportsMsg);
        FOpening.FObsOchi = result.SquareRemark;
        return result.FinalPrice;
    }

    std::optional<TPanePrice> PriceByScript() {
        TPanePrice price;
        price.UM = FUnit.Text("UMScript");
        // By area, a small pane is sold as the least area. By another unit one piece is sold, with
        // its own weight and with its size in the name, which is set before the script reads it.
        if (price.UM == "mp") {
            price.Pierdere = LossToLeastArea();
            price.Quantity = std::max(Area(), FUnit.Real("SuprafataMinima"));
        } else {
            price.Weight = GramsOfPane();
            FName += " (" + SizeText() + ")";
        }
        const std::optional<double> ofPiece = RunScript(FUnit.Text("CodScriptPret"));
        if (!ofPiece)
            return {};
        // The script answers for a whole piece: 60 for a pane sold as 0.5 becomes 120 per unit,
        // and AddUnit multiplies by 0.5 again.
        price.Price = {*ofPiece / price.Quantity, FRun.MainCurrency()};
        return price;
    }

    void AddUnit(const TPanePrice& pane) {
        // A script may have moved the cursor. The list is copied now because it runs after the
        // unit is entered.
        FindUnit();
        const QString list = CitesteCampString(FUnits, "Functii");
        const double price = FUnits.FindField("ProcentRabat") ? PretCuTaxe(FUnits, pane.Price.Pret)
                                                              : pane.Price.Pret;
        FOpening.FPretUnitarDinConsum = FPieces == 0 ? 0 : pane.Quantity * price;
        FOpening.FPretUnitarDinConsum_Valuta = pane.Price.Valuta;
        {
            // The unit counts in the price when SwPretLaMP is marked, the reverse of its layers.
            // The braces end this before the unit's link list runs.
            const QScopedValueRollback pricedByLayers(FRun.Links.swExcludeMaterialeDinPret,
                                                      !FUnit.IsMarked("SwPretLaMP"));
            FRun.Add({.Cod = FCode,
                      .Denumire = FName,
                      .UM = pane.UM,
                      .Cantitate = pane.Quantity * FPieces,
                      .NrBuc = FPieces,
                      .Pierdere = pane.Pierdere,
                      .PretCuTaxe = price,
                      .Valuta = pane.Price.Valuta,
                      .TabelOrigine = &FUnits,
                      .DubleazaArticol = true,
                      .GramajPrestabilit = pane.Weight});
        }
        RunList(list, FName, FCode);
    }

    TConsumptionRun& FRun;
    TZDClientDataSet& FUnits;
    TZDClientDataSet& FLayers;
    // Follows the cursor of FUnits, so it can be made before FindUnit but must be read after it.
    const TCurrentRow FUnit;
    TOchi& FOpening;
    TFereastraUsa& FWindow;
    const double FPieces;
    const TPointD FSize;
    const int FWidth, FHeight;
    int FGramaj = 0;
    double FPriceOfMaterials = 0;
    QString FCode, FName;
};

} // namespace

// Empty columns drop out, while order and repeated codes are kept, as two equal panes must count
// twice.
QStringList CodesOfLayers(const TDataSet& units) {
    QStringList codes;
    for (int layer = 1; layer <= 5; ++layer)
        codes << CitesteCampString(units, "CodUmplutura" + QString::number(layer));
    codes.removeAll(QString());
    return codes;
}

// With both fields marked, the layers are consumed but AddLayers keeps them out of the price.
bool LayersAreConsumed(const TDataSet& units) {
    return !CitesteCampBoolean(units, "SwPretLaMP") || CitesteCampBoolean(units, "swConsum");
}

void CalculeazaGrosimiTermopane(TConsumptionRun& run) {
    for (const TFereastraUsa* window : run.Order.ToateFerestrele()) {
        for (TOchi* opening : AllThat(window->FOchiuri, EOchiCuGeamDimPeste0mm)) {
            const TTermopan& glass = opening->FTermopan;
            opening->FGrosimeTermopanDinConsum =
                glass.Grosime > 0 ? glass.Grosime : ThicknessOfLayers(run.Tab, glass.Denumire);
        }
    }
}

void ConsumGeamOchi(TConsumptionRun& run, TOchi& opening) {
    const int number = NrUmplutura(*opening.FParinteFereastraUsa, opening);
    // Label and pane number must outlive Add, so that they are in force for what it enters.
    const TSubElement labelled(run.Links, "T" + WithDigits(number, 3));
    const QScopedValueRollback pane(run.Links.NrTermopan, QVariant(number));
    opening.FTermopan.SubPozitie = run.Links.sSubPozitie;
    opening.FTermopan.SubPozitie2 = run.Links.sSubPozitie2;
    TPaneInConsumption(run, opening).Add();
}
