#include "engine/calc/consumption/tests/pricing.h"
#include "engine/calc/cutlist/cut_list.h"
#include "engine/core/seams/calculation.h"
#include "engine/core/tables/listing_tables.h"
#include "engine/design/items/item_consumption.h"
#include "engine/design/items/order_items.h"
#include "engine/design/layout/additions_layout.h"
#include "engine/design/sizes/pieces.h"
#include "engine/design/totals/item_prices.h"
#include "engine/design/totals/order_totals.h"
#include "engine/designdb/testing/test_design_database.h"
#include "engine/designdb/workshop/stock.h"
#include "engine/model/additions.h"
#include "engine/model/side_additions.h"
#include "engine/operations/change/colour/colour_change.h"
#include "engine/plans/glass/saved_glass_plan.h"
#include "engine/rules/links/link_rules.h"

namespace {

class Calculation : public TPricingOfWindow {
protected:
    TDataSet& Summed(const TArrayOfTComandaCFU& orders, const TConsumptionSumming& summing = {}) {
        Calculator.CalculatieConsumInsumat(orders, summing);
        return Engine.DateList().cdsConsum;
    }
};

} // namespace

TEST_F(Calculation, ABlockedOrderStaysAsItIs) {
    Order->FBlocareCalculareConsum = true;
    EXPECT_EQ(Calculate(), "");
    EXPECT_TRUE(Order->FConsum.IsEmpty());
}

TEST_F(Calculation, NeedsTheOrdersCurrency) {
    Order->SetValutaBaza("XYZ");
    EXPECT_EQ(Calculate(), "Nu Există XYZ în tabelul de valută!");
    EXPECT_TRUE(Order->FConsum.IsEmpty());
}

TEST_F(Calculation, PricesInTheOrdersCurrencyByBorrowedRates) {
    Calculate();
    const double euros = PretTamplarie(Window);
    Order->FTabelValute.EmptyDataSet();
    Order->SetValutaBaza("RON");
    EXPECT_EQ(Calculate(), "");
    EXPECT_NEAR(PretTamplarie(Window), 5 * euros, 0.02);
    EXPECT_TRUE(Order->FTabelValute.IsEmpty());
}

TEST_F(Calculation, TellsWhatTheCatalogueLacksUnlessTheOfferIsApproved) {
    Change("B70SipciSiGarnituri.cds", "Grosime = 24", {{"Garnitura", "GONE"}});
    Order->FOptiuniSel = {"wrap", "NOSUCH"};
    Order->SetswSeFolosesteCodifElemente(true);
    const std::string said = Calculate();
    EXPECT_SAYS(said, "Fereastră01: Nu Există Garnitură: GONE");
    EXPECT_SAYS(said, "Fereastră01: Nu are codificare!");
    EXPECT_SAYS(said, "Opțiune selectabilă negăsită: NOSUCH");
    EXPECT_EQ(said.find("wrap"), std::string::npos);
    EXPECT_GT(Used("FILM"), 0);

    Order->FDateOferta.EsteAprobataT = true;
    Settings.MediuDeLucru_cbxIgnoraMesajeDacaEAprobatTehnic = true;
    EXPECT_EQ(CalculateAgain(), "");
}

TEST_F(Calculation, TellsWhatWouldMakeAWindowCheap) {
    EXPECT_EQ(Calculate(), "");
    Change("Manopera.cds", "Cod_Mag = 'M01'", {{"Minute", -2}});
    Change("B70SipciSiGarnituri.cds", "Grosime = 24", {{"Bagheta", ""}});
    Change("TipuriUmplutura.cds", "Cod_Mag = 'T24.LE'", {{"Pret", -32}});
    Order->FAdausuri = "PretTamplaria = 2";
    const std::string said = CalculateAgain();
    for (const char* cheap : {"M01, ", "T24.LE, "})
        EXPECT_SAYS(said, cheap);
    EXPECT_SAYS(said, " lowers the price: its quantity or price is negative");
    EXPECT_SAYS(said, R"(B70.101: Nu Există Șipci și Garnituri tip "Standard", grosime geam 24mm)");
    EXPECT_SAYS(said, R"(Variabilă "PretTamplarie" inexistentă sau necalculată!)");

    Change("TipuriUmplutura.cds", "Cod_Mag = 'T24.LE'", {{"Pret", 160}, {"Valuta", "RON"}});
    ASSERT_TRUE(Order->FTabelValute.Locate("Denumire", "RON"));
    ChangeRow(Order->FTabelValute, {{"Valoare", 0}});
    EXPECT_SAYS(CalculateAgain(), "T24.LE, 4-16-4 LowE are prețul 0 !");
}

TEST_F(Calculation, AFunctionThatDoesntEndForSomeBarsServesTheOthers) {
    Settings.Scripts_MaxSteps = 1'000'000;
    Change("B70Profile.cds", "Cod_Mag = 'B70.101'", {{"Functii", "Pack"}});
    Engine.DateCache().SaveFile("ScriptFunctii.txt", "procedure Pack; begin\n"
                                                     "  while Val.PrLength > 1100 do;\n"
                                                     "  OV_AddItem('FILM', 1) end; begin end.");
    ASSERT_EQ(Engine.Legaturi().ScriptFunc().Compile().ErrorMsg, "");
    EXPECT_SAYS(Calculate(), "The script took too many steps\nScriptFunctii.txt (2:");
    EXPECT_EQ(Used("FILM"), 2);
}

TEST_F(Calculation, ScriptFunctionsStartAfreshForEachCalculationAndCutList) {
    AddRows("B70Profile.cds", "CategorieConsum: Parts\n"
                              "| Cod_Mag | Denumire | UM  | Tip_Profil     |\n"
                              "| PART    | Part     | buc | Accesoriu      |\n"
                              "| STRIP   | Strip    | ml  | ProfilAuxiliar |");
    Engine.DateCache().SaveFile("ScriptFunctii_Debitare.txt", "Strip");
    Engine.DateCache().SaveFile("ScriptFunctii.txt", R"(
var Count, Less: Integer; Bars: TStringList; IsSold: Boolean;
procedure Frame; begin
  Inc(Count); Less := 15;
  if Bars = nil then Bars := TStringList.Create;
  if Bars.Add('') = 2 then OV_AddItem('PART', 100);
  if not IsSold then OV_AddItem('PART', 10 * Count);
  IsSold := True end;
procedure Strip; begin OV_AddCutItem('STRIP', 1000 - Less, 1, 1) end;
begin end.)");
    ASSERT_EQ(Engine.Legaturi().ScriptFunc().Compile().ErrorMsg, "");
    Change("B70Profile.cds", "Cod_Mag = 'B70.101'", {{"Functii", "Frame"}});
    Change("B70Profile.cds", "Cod_Mag = 'B70.201'", {{"Functii", "Strip"}});
    AddGalleryWindow(*Order, "tilt-and-turn");
    const auto cut = [&] { return SumOf(Order->FcdsDimDebGen, "CodP = 'STRIP'", "LungPTotal"); };
    TCalculareDimDebGen::CalculareDimDebGenPtConsum({Order.get()});
    EXPECT_EQ(cut(), 4 * 985);
    for (int i = 0; i < 2; ++i) {
        CalculateAgain();
        EXPECT_EQ(Used("PART"), 110);
        EXPECT_NEAR(Used("STRIP"), 4 * 0.985, 1e-9);
        EXPECT_EQ(cut(), 4 * 985);
    }
    Calculate(); // nothing is due
    EXPECT_EQ(Engine.Legaturi().ScriptFunc().ScriptVarDouble("Count"), 8);
}

TEST_F(Calculation, WhatWasPrintedLastIsItsValueUntilSomethingChanges) {
    Calculate();
    const double value = ValoareComanda(*Order, -2);
    const auto print = [&] { Order->FDateOferta.TotalPret = 1; };
    print();
    Calculate(); // nothing is due
    EXPECT_EQ(ValoareComanda(*Order, -2), 1);

    Window.SetPretTamplarieFixat(500);
    EXPECT_EQ(ValoareComanda(*Order, -2), 500);
    EXPECT_NEAR(CautaPretObjCom(Window), value, 0.005) << "as it was computed";
    print();
    Window.SetPretTamplarieFixat({});
    EXPECT_EQ(ValoareComanda(*Order, -2), value);
    print();
    AddGalleryWindow(*Order, "fixed");
    Calculate();
    EXPECT_NEAR(ValoareComanda(*Order, -2), 2 * value, 1e-9);

    AddAccessory(*Order->FAccesorii, "Trickle vent", 1); // for 24
    Order->SetAdausSuplimentar(10);
    Calculate();
    const double withoutMarkup = ValoareComanda(*Order, -2);
    print();
    Order->SetAdausSuplimentarSiLaAcc(true);
    EXPECT_NEAR(ValoareComanda(*Order, -2), withoutMarkup + 2.4, 1e-9);

    print();
    for (const int position : {2, 1, TComandaCFU::PozitieAccesorii})
        StergeObiect(*Order, position);
    EXPECT_EQ(ValoareComanda(*Order, -2), 0);
}

TEST_F(Calculation, WarnsOfAPieceThatIsLongerThanItsBar) {
    Change("B70Profile.cds", "Cod_Mag = 'OZ.30x28'", {{"LungBara", 1}});
    EXPECT_SAYS(Calculate(), "Profil mai lung decăt bara (>1000): OZ.30x28, Steel 30 x 28 x 1.5");
}

TEST_F(Calculation, WhatIsPaidForIsCutAndNothingElse) {
    const struct {
        const char *Item, *Owner, *List;
        bool Holds;
    } cases[] = {
        {"fixed", "B70.101", "mlPerml(B70.601, C_OTEL)", true},
        {"fixed", "B70.101", "IfSalesAreas(X, mlPerml, B70.601, 0)", true},
        {"fixed", "B70.101", "+ifCCV(B70.201)\nmlPerml(B70.601, 0)", false},
        {"tilt-and-turn", "B70.101", "+ifCCV(B70.201)\nmlPerml(B70.601, 0)", true},
        {"mullion-and-sash", "B70.301", "ProfilExp(B70.601, , LightL/1000)", false},
        {"extensions", "B70.602", "IfCcv(B70.201, mlPerml, B70.601, 0)", false},
        {"extensions", "B70.602", "IfNotStulp(mlPerml, B70.601, 0)", true},
        {"panel", "B70.501", "IfNotPosition(H, mlPerml, B70.601, 0)", false},
        {"panel", "B70.501", "IfWithInstallation(mlPerml, B70.601, 0)", false},
        {"panel", "B70.501", "mlPerml(B70.601, C_OTEL)", true},
    };
    for (const auto& [item, owner, list, holds] : cases) {
        SCOPED_TRACE(std::string(item) + ": " + list);
        Order = NewOrder(Engine);
        AddGalleryItem(*Order, item);
        Calculate();
        TDataSet& cuts = Order->FcdsDimDebGen;
        const double paid = Used("B70.601"), cut = SumOf(cuts, "CodP = 'B70.601'", "LungP");
        const QString article = QString("Cod_Mag = '%1'").arg(owner);
        Change("B70Profile.cds", article, {{"Functii", list}});
        EXPECT_EQ(CalculateAgain(), "");
        EXPECT_EQ(Used("B70.601") > paid, holds);
        EXPECT_EQ(SumOf(cuts, "CodP = 'B70.601'", "LungP") > cut, holds);
        Change("B70Profile.cds", article, {{"Functii", ""}});
    }
}

TEST_F(Calculation, WhatADoubledBarBringsIsCutTwice) {
    Change("B70Profile.cds", "Cod_Mag = 'B70.101'", {{"Functii", "ProfilExp(B70.601, , 1, 2)"}});
    Change("B70Profile.cds", "Cod_Mag = 'B70.601'", {{"Functii", "mlPerml(B70.602, 100)"}});
    Change("B70Profile.cds", "Cod_Mag = 'B70.602'", {{"Functii", ""}});
    EXPECT_EQ(Calculate(), "");
    EXPECT_EQ(Used("B70.602", "NrBuc"), 8);
    EXPECT_EQ(SumOf(Order->FcdsDimDebGen, "CodP = 'B70.602'", "NrBucati"), 8);
}

TEST_F(Calculation, OnePositionAloneLeavesTheOthersAndNeedsNoCutList) {
    TFereastraUsa& other = AddGalleryWindow(*Order, "fixed");
    Calculate();
    Change("B70ProfilePreturi.cds", "Cod_Mag = 'B70.101'", {{"ProcentPierdere", 0}});
    other.SetswReConsum(true);
    Calculator.CalculareConsumPtOPozitieFaraDimDebGen = true;
    EXPECT_EQ(Calculate(), "");
    EXPECT_NEAR(Used("B70.101"), FrameMetres + 4.424, 1e-9);
    EXPECT_LT(PretTamplarie(other), PretTamplarie(Window));
    EXPECT_TRUE(Order->FcdsDimDebGen.IsEmpty());
}

TEST_F(Calculation, TheOrderPaysForWholeBarsPacksAndLeastQuantities) {
    AddGalleryWindow(*Order, "fixed");
    Change("B70Culori.cds", "Culoare = 'White'", {{"OptiPtConsum", "B"}});
    Change("B70Profile.cds", "Cod_Mag = 'PK.24'",
           {{"Impachetare", 50}, {"RotunjesteLaImpachetare", "X"}});
    EXPECT_EQ(Calculate(), "");
    EXPECT_NEAR(Used("B70.101"), 2 * 6.5, 1e-9);
    EXPECT_NEAR(Used("PK.24"), 50, 1e-9);

    Change("B70Culori.cds", "Culoare = 'White'", {{"MinOrderQty", 20}});
    CalculateAgain();
    EXPECT_NEAR(Used("B70.101"), 20, 1e-9);
    EXPECT_NEAR(SumOf(Order->FConsumElement, "CodSimplu = 'B70.101'"), 20, 1e-9);
}

TEST_F(Calculation, TheOrderPaysForTheBarsThatItsPiecesAreLaidOn) {
    TTestDesignDatabase database(Engine);
    Order = NewOrder(Engine); // 13.6 m of frame in eight pieces, of which a bar takes no four
    AddWindow(*Order, {.Width = 1700, .Height = 1700, .Pieces = 2});
    Change("B70Culori.cds", "Culoare = 'White'", {{"OptiPtConsum", "X"}});
    EXPECT_EQ(Calculate(), "");
    EXPECT_NEAR(Used("B70.101"), 3 * 6.5, 1e-9);
    EXPECT_NEAR(Used("B70.101", "ProcentPierdere"), (19.5 / (8 * 1.706) - 1) * 100, 1e-4);
    EXPECT_NEAR(SumOf(Order->FConsumElement, "CodSimplu = 'B70.101'"), 3 * 6.5, 1e-9);
}

TEST_F(Calculation, ColoursThatAreStockedAsOnePayForTheSameBars) {
    TTestDesignDatabase database(Engine);
    AddRows("B70Culori.cds", "Culoare: Ivory, sold as white\nCuloareBaza: White\n"
                             "CategorieCuloare: Alb\nCategoriePretBaza: Alb\nTipCuloriApl: 1\n");
    for (const char* mark : {"X", "B"}) {
        SCOPED_TRACE(mark);
        Change("B70Culori.cds", "Culoare <> ''", {{"OptiPtConsum", mark}});
        Order = NewOrder(Engine);
        for (const char* colour : {"White", "Ivory, sold as white"}) {
            const int position = AddWindow(*Order, {1500, 1800}).FPozitie;
            CommitColour(*Order, position,
                         SchimbaCuloareFerUsa(*Order->FereastraUsaDupaPozitie(position),
                                              {colour, "Golden oak", "Golden oak", "Golden oak"},
                                              opSchimbCul, nullptr));
        }
        EXPECT_EQ(Calculate(), "");
        for (TClientDataSet* table : ConsumptionOf(*Order)) // four pieces of 1506 and of 1806 mm
            for (const int position : {1, 2})
                EXPECT_NEAR(
                    SumOf(*table, QString("CodSimplu = 'B70.101' AND Pozitie = %1").arg(position)),
                    3 * 6.5 / 2, 1e-5);
    }
}

TEST_F(Calculation, FindsTheBarsThatTheOrderNeeds) {
    TTestDesignDatabase database(Engine);
    SeteazaTabel_StocProfile(database, 1);
    const TProfil extension = AddGalleryWindow(*NewOrder(Engine), "extensions")
                                  .PrSup()
                                  .ProfilSupDupaPozitie(ppJos)
                                  ->GetProfile(1)
                                  ->FProfil;
    Order = NewOrder(Engine);
    for (const int pieces : {1, 3}) { // four couplings of 2100 and extensions of 2060
        TObjComanda& panel = AddGalleryItem(*Order, "panel");
        TProfileSupLatura& below = *panel.PrSup().ProfilSupDupaPozitie(ppJos);
        std::unique_ptr<TProfilSupLatura> bar = below.NewBar(TTipProfilSupLatura::Profil);
        bar->FProfil = extension;
        below.Add(std::move(bar), true);
        Recalculeaza(panel.PrSup());
        SetNrBucati(panel, pieces);
    }
    Settings.FolosesteOptimizareaPtNecesar = true;
    Calculator.OptiPtNecesarObligatoriu = true;
    Calculator.OnEditSetariProfilOpti = [](auto&&...) {};
    Calculate();
    for (const char* code : {"B70.501", "B70.602"})
        EXPECT_NEAR(SumOf(Order->FNecesarProfile, QString("Cod = '%1'").arg(code), "NecesarMAX"),
                    2 * 6.5, 1e-9);
}

TEST_F(Calculation, TheOrderPaysForWholeSheets) {
    SetNrBucati(Window, 3); // panes of 898 by 1098
    Change("TipuriUmplutura.cds", "Cod_Mag = 'T24.LE'",
           {{"OptiPtConsum", "X"}, {"Opti_DimColi", "2000x1200"}, {"Opti_CoduriColi", "SHEET"}});
    EXPECT_EQ(Calculate(), "");
    EXPECT_NEAR(Used("SHEET"), 2 * 2.4, 1e-9);
    EXPECT_EQ(Used("T24.LE"), 0);
    ASSERT_EQ(Order->FGeamOpti.size(), 1u);
    EXPECT_EQ(ReadOptimizare(Order->FGeamOpti[0])->Opti.size(), 2u);

    SetInRow(Order->FConsum, "SHEET", "Cantitate", 5.8); // a square metre more
    Order->SetConsumulAFostModificat(true);
    CalculateAgain();
    EXPECT_NEAR(Used("SHEET"), 5.8, 1e-4);

    Order->SetConsumulAFostModificat(false);
    Change("TipuriUmplutura.cds", "Cod_Mag = 'T24.LE'", {{"Opti_DimColi", "500x500"}});
    CalculateAgain(); // no sheet takes a pane
    EXPECT_NEAR(Used("T24.LE"), 3 * 0.898 * 1.098, 1e-9);
}

TEST_F(Calculation, TheSurchargeForAShapeIsPaidOnceAlsoWhereSheetsArePaid) {
    Order = NewOrder(Engine);
    AddGalleryWindow(*Order, "triangle");
    Change("TipuriUmplutura.cds", "Cod_Mag = 'T24.LE'",
           {{"OptiPtConsum", "X"}, {"Opti_DimColi", "3000x2000"}});
    const auto costWith = [&](double surcharge) {
        Change("TipuriUmplutura.cds", "Cod_Mag = 'T24.LE'", {{"AdausFixFormaNereg", surcharge}});
        EXPECT_EQ(CalculateAgain(), "");
        return Used("T24.LE") * PriceOf("T24.LE");
    };
    EXPECT_NEAR(costWith(15) - costWith(0), 15, 0.001);
    EXPECT_NEAR(Used("T24.LE"), 6, 0.001);
}

TEST_F(Calculation, ALayerOfGlassIsCutFromSheetsOfItsOwn) {
    Change("TipuriUmplutura.cds", "Cod_Mag = 'T24.LE'", {{"swConsum", "X"}});
    Change("Umpluturi.cds", "Cod_Mag = 'F4'",
           {{"OptiPtConsum", "X"}, {"Opti_DimColi", "2000x1200"}, {"Opti_CoduriColi", "SHEET"}});
    EXPECT_EQ(Calculate(), "");
    EXPECT_NEAR(Used("SHEET"), 2.4, 1e-9);
    EXPECT_EQ(Used("F4"), 0);
    EXPECT_GT(Used("LE4"), 0);
}

TEST_F(Calculation, LabelsTheElementsOfAPanel) {
    auto& panel = static_cast<TPanou&>(AddGalleryItem(*Order, "panel"));
    SetNrBucati(panel, 3);
    EXPECT_EQ(Calculate(), "");
    TDataSet& rows = Order->FConsumElement;
    EXPECT_EQ(SumOf(rows, "Pozitie = 2 AND SubPozitie = 'L000' AND CodSimplu = 'B70.501'", "NrBuc"),
              3);
    EXPECT_EQ(SumOf(rows,
                    "PozitieFerUsa = 2002 AND SubPozitie2 = 'F002R00T002' AND "
                    "CodSimplu = 'T24.LE'",
                    "NrBuc"),
              3);
    const double ofWindows = SumOver(panel.FerestreUsi(), PretTamplarie);
    EXPECT_GT(PretTamplarie(panel), ofWindows);
    EXPECT_LT(PretTamplarie(panel), ofWindows + 3 * 15);
}

TEST_F(Calculation, SumsOrdersAndKeepsOtherPricesApart) {
    std::vector<std::unique_ptr<TComandaCFU>> others;
    TArrayOfTComandaCFU orders{Order.get()};
    Calculate();
    for (const double price : {0.0508, 0.052, 0.052, 0.06}) { // the first is at 0.05
        Change("B70ProfilePreturi.cds", "Cod_Mag = 'PK.24'", {{"Pret", price}});
        orders.push_back(others.emplace_back(NewOrder(Engine)).get());
        AddGalleryWindow(*orders.back(), "fixed");
        Calculator.CalculatieConsum(*orders.back());
    }
    TDataSet& sums = Summed(orders);
    EXPECT_NEAR(SumOf(sums, "Cod_Mag = 'B70.101-01' AND Produs = 'Total'"), 5 * FrameMetres, 1e-9);
    EXPECT_EQ(SumOf(sums, "Cod_Mag = 'PK.24'"), 16);
    EXPECT_EQ(SumOf(sums, "Cod_Mag = 'PK.24_1' AND Cod_Mag_Initial = 'PK.24'"), 16);
    EXPECT_EQ(SumOf(sums, "Cod_Mag = 'PK.24_2'"), 8);

    Window.SetExclusLaListare(true);
    EXPECT_EQ(SumOf(Summed(orders, {2, true}), "Cod_Mag = 'PK.24'"), 2 * 32);
    EXPECT_TRUE(Summed({}).IsEmpty());
}

TEST_F(Calculation, AnOrderThatCouldNotBeCheckedIsNotSaved) {
    ICalculation& calculation = Engine.Calculation();
    Settings.ConsumSiOferta_cbxVerifBlocareSalvare = true;
    EXPECT_TRUE(calculation.CalculeazaConsumDacaEsteNecesar(*Order, false, false));
    EXPECT_GT(PretTamplarie(Window), 0);

    Engine.Legaturi.Set(nullptr);
    EXPECT_FALSE(calculation.CalculeazaConsumDacaEsteNecesar(*Order, false, false));
    EXPECT_SAYS(Engine.Log().join('\n').toStdString(), "Fișierul nu poate fi salvat!");
    Settings.ConsumSiOferta_cbxVerifBlocareSalvare = false;
    EXPECT_TRUE(calculation.CalculeazaConsumDacaEsteNecesar(*Order, false, false));
}

TEST_F(Calculation, ArticlesWithoutWeightAreNamedIfAsked) {
    Change("B70Profile.cds", "Cod_Mag = 'B70.101'", {{"Gramaj", 0}});
    EXPECT_EQ(Calculate(), "");
    Settings.ConsumSiOferta_cbxMesajDacaGreutateaEste0 = true;
    EXPECT_EQ(CalculateAgain(), "-: B70.101-01, Frame 66, White are greutatea 0!");
}

TEST_F(Calculation, OddItemsGetFinitePricesOrNone) {
    SetNrBucati(AddGalleryWindow(*Order, "tilt-and-turn"), 0);
    AddGalleryWindow(*Order, "door").FSerieProfile = "Gone";
    RootOf(AddGalleryWindow(*Order, "round")).FTermopan = {};
    AddPanel(*Order);
    const std::string said = Calculate();
    EXPECT_SAYS(said, "Nu Există seria de profile Gone");
    EXPECT_SAYS(said, "Fereastră04: Nu există termopanul: ");
    EXPECT_NEAR(SumOf(Order->FConsum, "Pozitie = 1 AND CodSimplu = 'B70.101'"), FrameMetres, 1e-9);
    for (const int position : {2, 3, 5})
        EXPECT_EQ(PretFaraTVA(*Order->ObiectDupaPozitie(position)), 0) << position;
}

TEST_F(Calculation, HiddenWindowsNeedNothing) {
    AddGalleryItem(*Order, "panel");
    Order->FAscundeFerUsi = true;
    EXPECT_EQ(Calculate(), "");
    EXPECT_TRUE(Order->FConsumElement.IsEmpty());
}
