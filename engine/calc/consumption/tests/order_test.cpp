#include "engine/calc/consumption/order/parts.h"
#include "engine/calc/consumption/tests/pricing.h"
#include "engine/calc/cutlist/cut_list.h"
#include "engine/core/seams/calculation.h"
#include "engine/core/tables/listing_tables.h"
#include "engine/design/hardware-sets/table_walks.h"
#include "engine/design/items/item_consumption.h"
#include "engine/design/items/order_items.h"
#include "engine/design/layout/additions_layout.h"
#include "engine/design/orders/order_changes.h"
#include "engine/design/sizes/pieces.h"
#include "engine/design/sizes/window_sizes.h"
#include "engine/design/totals/item_prices.h"
#include "engine/design/totals/order_totals.h"
#include "engine/designdb/testing/test_design_database.h"
#include "engine/designdb/workshop/stock.h"
#include "engine/model/additions.h"
#include "engine/model/side_additions.h"
#include "engine/operations/change/colour/colour_change.h"
#include "engine/operations/change/series/series_change.h"
#include "engine/plans/glass/saved_glass_plan.h"
#include "engine/rules/links/link_rules.h"

namespace {

class Calculation : public TPricing {
protected:
    /// Fixed, 1000 by 1200: its frame takes 4.424 m and 8 % more.
    TFereastraUsa& Window = AddGalleryWindow(*Order, "fixed");
    static constexpr double FrameMetres = 4.424 * 1.08;

    TDataSet& Summed(const TArrayOfTComandaCFU& orders, const TConsumptionSumming& summing = {}) {
        Calculator.CalculatieConsumInsumat(orders, summing);
        return Engine.DateList().cdsConsum;
    }
};

void SetInRow(TDataSet& rows, const QString& code, const QString& column, const QVariant& value) {
    ASSERT_TRUE(rows.Locate("CodSimplu", code));
    rows.Edit();
    rows.FieldByName(column).SetValue(value);
    rows.Post();
}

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

TEST_F(Calculation, KeepsWhatTheUserCorrected) {
    Calculate();
    SetInRow(Order->FConsum, "B70.101", "Cantitate", FrameMetres + 2);
    SetInRow(Order->FConsum, "PK.24", "Cantitate", 11);
    Order->SetConsumulAFostModificat(true);
    SetNrBucati(Window, 2);
    Change("B70SipciSiGarnituri.cds", "Grosime = 24", {{"CodClot", ""}});
    CalculateAgain();
    EXPECT_NEAR(Used("B70.101"), 2 * FrameMetres + 2, 1e-9);
    EXPECT_EQ(Used("PK.24"), 11);
    EXPECT_EQ(Used("PK.24", "CantitateInit"), 0);
    Change("B70SipciSiGarnituri.cds", "Grosime = 24", {{"CodClot", "PK.24"}}); // made again
    for (int i = 0; i < 2; ++i) {
        CalculateAgain();
        EXPECT_EQ(Used("PK.24"), 11);
    }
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

TEST_F(Calculation, WhatTheUserTookOutIsNotCut) {
    AddGalleryWindow(*Order, "glazing-bars");
    Calculate();
    Order->SetConsumulAFostModificat(true);
    const auto isCut = [&](int position, const QString& code) {
        TCalculareDimDebGen::CalculareDimDebGenPtNecesar(
            *Order, CreazaListaFerLegCompletaComenzi({Order.get()}));
        TDataSet& cuts = Engine.DateList().cdsDimDebGen;
        return cuts.Locate("PozObiect;CodP", {position, code}) ||
               cuts.Locate("PozObiect;CodO0", {position, code});
    };
    TDataSet& rows = Order->FConsumElement;
    for (const char* code : {"B70.401", "SI.18", "OZ.30x28"}) { // a bead, a glazing bar and steel
        EXPECT_TRUE(isCut(2, code)) << code;
        for (rows.First(); !rows.Eof(); rows.Next())
            if (TCurrentRow(rows).Text("CodSimplu") == code &&
                TCurrentRow(rows).Whole("Pozitie") == 2)
                ChangeCurrentRow(rows, {{"Cantitate", 0}});
        EXPECT_FALSE(isCut(2, code)) << code;
    }
    EXPECT_TRUE(isCut(1, "B70.401"));
    EXPECT_TRUE(isCut(2, "B70.101"));
}

TEST_F(Calculation, WhatTheUserTookOutIsNotCutWhereItBelongsToNoBarEither) {
    AddRows("ArticoleMontaj.cds", "Cod_Mag: TRIM\nUM: ml\nTipProfil: AdausToc\n");
    Change("V65Montaj.cds", "TipMontaj = 'New building'",
           {{"FunctiiFereastra", "ProfilExp(TRIM, , 0.9)"}});
    Change("ArticoleFeronerie.cds", "Cod_Mag = 'ZL.2400'",
           {{"UM", "ml"}, {"Desen", "SetLength(850)"}});
    Order = NewOrder(Engine, {.Series = SampleAluminiumSeries});
    for (int i = 0; i < 2; ++i) {
        TFereastraUsa& door = AddGalleryWindow(*Order, "door");
        door.SetTipMontaj("New building");
        AddAccessory(door.Accesorii(), "Outer sill 180", 1, {1000, 0});
    }
    AddAccessory(*Order->FAccesorii, "Outer sill 180", 1, {1000, 0});
    Calculate();
    Order->SetConsumulAFostModificat(true);
    const auto cut = [&](const QString& code) {
        TCalculareDimDebGen::CalculareDimDebGenCuIDPtTest({Order.get()});
        return SumOf(Engine.DateList().cdsDimDebGen, "CodP = '" + code + "'", "NrBucati");
    };
    TDataSet& rows = Order->FConsumElement;
    for (const char* code : {"V65.801", "TRIM", "ZL.2400", "GLE.P180"}) {
        double left = cut(code);
        EXPECT_GE(left, 2) << code;
        for (int row = 1; row <= rows.RecordCount(); ++row) {
            rows.SetRecNo(row);
            if (TCurrentRow(rows).Text("CodSimplu") == code) {
                ChangeCurrentRow(rows, {{"Cantitate", 0}});
                EXPECT_EQ(cut(code), --left) << code;
            }
        }
        EXPECT_EQ(left, 0) << code;
    }
}

TEST_F(Calculation, APaneLosesItsOwnBeadsAndNoOther) {
    for (const int removed : {4, 8}) { // those of the upper pane, or of both
        SCOPED_TRACE(removed);
        Order = NewOrder(Engine);
        AddTransoms(RootOf(AddWindow(*Order, {1000, 1500})), {500});
        Calculate();
        TDataSet& rows = Order->FConsumElement;
        rows.First();
        for (int count = 0; count < removed; rows.Next()) {
            if (TCurrentRow(rows).Text("CodSimplu") == "B70.401") {
                ChangeCurrentRow(rows, {{"Cantitate", 0}});
                ++count;
            }
        }
        Order->SetConsumulAFostModificat(true);
        for (int i = 0; i < 2; ++i) {
            const auto cut = [&](int pane) {
                return SumOf(
                    Engine.DateList().cdsDimDebGen,
                    QString("CodP='B70.401' AND PozObiect=1 AND NrTermopanBagheta=%1").arg(pane),
                    "NrBucati");
            };
            TCalculareDimDebGen::CalculareDimDebGenCuIDPtTest({Order.get()});
            EXPECT_EQ(std::pair(cut(1), cut(2)), std::pair(0.0, 8.0 - removed));
            EXPECT_EQ(SumOf(rows, "CodSimplu='B70.401' AND Pozitie=1 AND Cantitate<>0", "NrBuc"),
                      8 - removed);
            AddGalleryWindow(*Order, "fixed");
            CalculateAgain();
        }
    }
}

TEST_F(Calculation, ABarThatTheUserTookOutStaysOutOfALargerOrder) {
    Calculate();
    TDataSet &rows = Order->FConsumElement, &sums = Order->FConsum;
    ASSERT_TRUE(rows.Locate("CodSimplu", "B70.101"));
    const double removed = TCurrentRow(rows).Real("Cantitate");
    ChangeCurrentRow(rows, {{"Cantitate", 0}});
    SetInRow(sums, "B70.101", "Cantitate", FrameMetres - removed);
    Order->SetConsumulAFostModificat(true);
    for (const int pieces : {2, 1, 3}) {
        SetNrBucati(Window, pieces);
        CalculateAgain();
        EXPECT_EQ(SumOf(rows, "CodSimplu = 'B70.101' AND Cantitate = 0", "NrBuc"), pieces);
        for (TClientDataSet* table : ConsumptionOf(*Order))
            EXPECT_NEAR(SumOf(*table, "CodSimplu = 'B70.101'"), pieces * (FrameMetres - removed),
                        1e-9);
    }
}

TEST_F(Calculation, ACorrectionFollowsItsBarThroughChangesOfTheWindow) {
    Order = NewOrder(Engine);
    const int position = AddGalleryWindow(*Order, "divided").FPozitie;
    const auto window = [&]() -> TFereastraUsa& {
        return *Order->FereastraUsaDupaPozitie(position);
    };
    Calculate();
    const double calculated = Used("B70.301");
    for (TClientDataSet* table : ConsumptionOf(*Order)) {
        ASSERT_TRUE(table->Locate("CodSimplu", "B70.301"));
        table->Edit();
        AddToColumn(*table, "Cantitate", 1);
        table->Post();
    }
    Order->SetConsumulAFostModificat(true);
    const auto expectUsed = [&](const QString& article, double metres) {
        CalculateAgain();
        for (TClientDataSet* table : ConsumptionOf(*Order))
            EXPECT_NEAR(SumOf(*table, article), metres, 1e-6) << article.toStdString();
    };
    for (const double growth : {1, -1})
        SetTotalWidth(window(), window().TotalWidth() + growth);
    expectUsed("CodSimplu = 'B70.301'", calculated + 1);

    TStringTreeNode messages("");
    SchimbaCuloareComanda(*Order, {"Anthracite", "", "", ""}, opSchimbCul, &messages);
    expectUsed("CodSimplu = 'B70.301' AND Culoare = 'Anthracite'", calculated + 1);
    expectUsed("CodSimplu = 'B70.301' AND Culoare = 'White'", 0);
    SchimbaSerieComanda(*Order, {SampleAluminiumSeries, "Standard"}, messages, messages);
    expectUsed("CodSimplu = 'B70.301'", 1);
}

TEST_F(Calculation, APositionTakesWhatItsElementsDoWhereSomeAreRemoved) {
    Change("B70Culori.cds", "Culoare = 'White'", {{"OptiPtConsum", "B"}});
    SetNrBucati(Window, 3);
    const auto expectBeads = [&](double metres) {
        CalculateAgain();
        for (TClientDataSet* table : ConsumptionOf(*Order))
            EXPECT_NEAR(SumOf(*table, "CodSimplu = 'B70.401'"), metres, 1e-9);
    };
    expectBeads(3 * 6.5); // 13.1 m of 908 and 1108 mm each, with 8 % for waste

    TDataSet& elements = Order->FConsumElement;
    ASSERT_TRUE(elements.Locate("CodSimplu", "B70.401"));
    const double left = 3 * 6.5 - TCurrentRow(elements).Real("Cantitate");
    ChangeCurrentRow(elements, {{"Cantitate", 0}});
    SetInRow(Order->FConsum, "B70.401", "Cantitate", left);
    Order->SetConsumulAFostModificat(true);
    expectBeads(2 * 6.5); // 10.1 m

    for (TClientDataSet* table : ConsumptionOf(*Order))
        for (table->First(); !table->Eof(); table->Next())
            if (TCurrentRow(*table).Text("CodSimplu") == "B70.401")
                ChangeCurrentRow(*table, {{"Cantitate", 0}});
    expectBeads(0);
    AddMullions(RootOf(Window), {500});
    expectBeads(2 * 6.5); // the new pane's, some 10 m
}

TEST_F(Calculation, ARemovedBeadLeavesItsBarToTheOthers) {
    Change("B70Culori.cds", "Culoare = 'White'", {{"OptiPtConsum", "B"}});
    Calculate();
    TDataSet& elements = Order->FConsumElement;
    ASSERT_TRUE(elements.Locate("CodSimplu", "B70.401"));
    const double left = 6.5 - TCurrentRow(elements).Real("Cantitate");
    ChangeCurrentRow(elements, {{"Cantitate", 0}});
    SetInRow(Order->FConsum, "B70.401", "Cantitate", left);
    Order->SetConsumulAFostModificat(true);
    CalculateAgain(); // a whole bar for three
    SchimbaTermopan(*Order, NewOrder(Engine, {.Glass = "4-12-4-12-4 LowE"})->FTermopanImplicit, {});
    CalculateAgain();
    for (TClientDataSet* table : ConsumptionOf(*Order)) // that glass has other beads
        EXPECT_NEAR(SumOf(*table, "CodSimplu = 'B70.401'"), 0, 1e-9);
}

TEST_F(Calculation, ABarThatTheUserTookOutSavesTheWholeOneThatItNeeded) {
    Change("B70Culori.cds", "Culoare = 'White'", {{"OptiPtConsum", "B"}});
    const struct {
        double Side;
        std::array<double, 2> Left; // without one bar of its frame, then without two
    } cases[] = {{1700, {6.5, 6.5}}, {2300, {13, 6.5}}}; // four of 1.84 or 2.49 m with the waste
    for (const auto& [side, left] : cases) {
        SCOPED_TRACE(side);
        Order = NewOrder(Engine);
        AddWindow(*Order, {side, side});
        Calculate();
        EXPECT_NEAR(Used("B70.101"), 13, 1e-9);
        const auto change = [&](bool takesOut, double metres) {
            TDataSet& elements = Order->FConsumElement;
            const TCurrentRow row(elements);
            elements.First();
            while (row.Text("CodSimplu") != "B70.101" || (row.Real("Cantitate") != 0) != takesOut)
                elements.Next();
            const double quantity = takesOut ? 0 : row.Real("CantitateInit");
            SetInRow(Order->FConsum, "B70.101", "Cantitate",
                     Used("B70.101") + quantity - row.Real("Cantitate"));
            ChangeCurrentRow(elements, {{"Cantitate", quantity}});
            Order->SetConsumulAFostModificat(true);
            CalculateAgain();
            for (TClientDataSet* table : ConsumptionOf(*Order))
                EXPECT_NEAR(SumOf(*table, "CodSimplu = 'B70.101'"), metres, 1e-9);
        };
        change(true, left[0]);
        change(true, left[1]);
        change(false, left[0]);
    }
}

TEST_F(Calculation, APositionTakesWhatItsElementsDoInAnotherSeriesToo) {
    Calculate();
    TDataSet& elements = Order->FConsumElement;
    ASSERT_TRUE(elements.Locate("CodSimplu", "B70.401"));
    const double left = Used("B70.401") - TCurrentRow(elements).Real("Cantitate");
    ChangeCurrentRow(elements, {{"Cantitate", 0}});
    SetInRow(Order->FConsum, "B70.401", "Cantitate", left);
    Order->SetConsumulAFostModificat(true);
    SetTotalWidthAndHeight(Window, 1100, 1300);
    TStringTreeNode messages("");
    SchimbaSerieComanda(*Order, {SampleAluminiumSeries, "Standard"}, messages, messages);
    CalculateAgain();
    for (TClientDataSet* table : ConsumptionOf(*Order)) // a level bead is missing
        EXPECT_NEAR(SumOf(*table, "CodSimplu = 'V65.401'"), (1.008 + 2 * 1.208) * 1.08, 1e-9);
}

TEST_F(Calculation, APositionKeepsWhatOnlyItsOwnRowsWereGiven) {
    for (int i = 0; i < 2; ++i)
        AddAccessory(*Order->FAccesorii, "Trickle vent", 4);
    Calculate();
    const std::pair<const char*, int> given[] = {{"VENT#ID0", 3}, {"VENT#ID1", 5}}; // 8 as before
    for (const auto& [code, quantity] : given) {
        ASSERT_TRUE(Order->FConsum.Locate("Cod_Mag", code));
        ChangeCurrentRow(Order->FConsum, {{"Cantitate", quantity}});
    }
    Order->SetConsumulAFostModificat(true);
    CalculateAgain();
    for (const auto& [code, quantity] : given)
        EXPECT_EQ(SumOf(Order->FConsum, QString("Cod_Mag = '%1'").arg(code)), quantity);
}

TEST_F(Calculation, ACorrectionStaysWithTheColourThatChanges) {
    Order = NewOrder(Engine, {.Series = SampleAluminiumSeries});
    AddGalleryWindow(*Order, "mullion-and-sash"); // the beads of its sash are silver
    Calculate();
    for (TClientDataSet* table : ConsumptionOf(*Order)) {
        ASSERT_TRUE(table->Locate("CodSimplu;Culoare", {"V65.401", "White"}));
        table->Edit();
        AddToColumn(*table, "Cantitate", 1);
        table->Post();
    }
    Order->SetConsumulAFostModificat(true);
    const double corrected = SumOf(Order->FConsum, "CodSimplu = 'V65.401' AND Culoare = 'White'");
    TStringTreeNode messages("");
    SchimbaCuloareComanda(*Order, {"Anthracite", "", "", ""}, opSchimbCul, &messages);
    CalculateAgain();
    for (TClientDataSet* table : ConsumptionOf(*Order))
        EXPECT_NEAR(SumOf(*table, "CodSimplu = 'V65.401' AND Culoare = 'Anthracite'"), corrected,
                    1e-9);
}

TEST_F(Calculation, ACorrectionStaysWithTheWindowOfAPanelThatChangesColour) {
    const int panel = AddGalleryItem(*Order, "panel").FPozitie;
    const auto recolour = [&](const QString& colour) {
        const int position = panel * 1000 + 2;
        CommitColour(*Order, position,
                     SchimbaCuloareFerUsa(*Order->FereastraUsaDupaPozitie(position),
                                          {colour, "", "", ""}, opSchimbCul, nullptr));
    };
    recolour("Anthracite"); // the others are white
    Calculate();
    const double calculated = SumOf(Order->FConsum, "Cod_Mag = 'B70.101-25'");
    for (TClientDataSet* table : ConsumptionOf(*Order)) {
        ASSERT_TRUE(table->Locate("Cod_Mag", "B70.101-25"));
        table->Edit();
        AddToColumn(*table, "Cantitate", 1);
        table->Post();
    }
    Order->SetConsumulAFostModificat(true);
    recolour("Golden oak");
    CalculateAgain();
    for (TClientDataSet* table : ConsumptionOf(*Order))
        EXPECT_NEAR(SumOf(*table, "Cod_Mag = 'B70.101-22'"), calculated + 1, 1e-9);
}

TEST_F(Calculation, ACorrectionStaysWithItsWindowWhenAnotherIsDeleted) {
    for (int i = 0; i < 2; ++i)
        AddGalleryWindow(*Order, "fixed");
    Calculate();
    const auto packers = [&](int position) {
        return SumOf(Order->FConsum, QString("CodSimplu='PK.24' AND Pozitie=%1").arg(position));
    };
    const double calculated = packers(1);
    ASSERT_TRUE(Order->FConsum.Locate("Pozitie;CodSimplu", {2, "PK.24"}));
    Order->FConsum.Edit();
    Order->FConsum.FieldByName("Cantitate").SetValue(calculated + 100);
    Order->FConsum.Post();
    Order->SetConsumulAFostModificat(true);
    for (const double corrected : {calculated + 100, calculated}) {
        StergeObiect(*Order, 1);
        Calculate();
        EXPECT_EQ(packers(1), corrected);
        EXPECT_EQ(Used("PK.24"), packers(1) + packers(2));
    }
    StergeObiect(*Order, 1);
    Calculate();
    EXPECT_EQ(Order->FConsum.RecordCount(), 0);
}

TEST_F(Calculation, ACorrectionStaysWithItsCouplingWhenWindowsChangePlaces) {
    Order = NewOrder(Engine);
    TPanou& panel = AddPanel(*Order);
    AddWindow(panel, {700, 1200});
    for (const double width : {800, 900}) {
        AddCoupling(panel, ppVERTICAL);
        AddWindow(panel, {width, 1200});
    }
    Calculate();
    const double ofEach = Used("B70.501") / 2;
    ASSERT_TRUE(Order->FConsum.Locate("CodSimplu", "B70.501"));
    ASSERT_TRUE(Order->FConsumElement.Locate("SubPozitie;CodSimplu", {"L001", "B70.501"}));
    for (TClientDataSet* table : ConsumptionOf(*Order)) {
        table->Edit();
        AddToColumn(*table, "Cantitate", 1);
        table->Post();
    }
    Order->SetConsumulAFostModificat(true);
    InterschimbaPozitiaObj(*Order, 1001, 1003);
    CalculateAgain();
    EXPECT_NEAR(SumOf(Order->FConsumElement, "SubPozitie = 'L000' AND CodSimplu = 'B70.501'"),
                ofEach + 1, 1e-9);
    EXPECT_NEAR(Used("B70.501"), 2 * ofEach + 1, 1e-9);
}

TEST_F(Calculation, ACorrectionStaysWithItsAccessoryWhenOthersAreDeleted) {
    for (const int position : {TComandaCFU::PozitieAccesorii, 1}) {
        TAccesorii& list = position == 1 ? Window.Accesorii() : *Order->FAccesorii;
        const QString vents = QString("CodSimplu = 'VENT' AND Pozitie = %1").arg(position);
        for (const int corrected : {0, 2}) {
            SCOPED_TRACE(corrected);
            while (list.Count() > 0)
                list.Delete(0);
            for (int i = 0; i < 3; ++i)
                AddAccessory(list, "Trickle vent", 4);
            CalculateAgain();
            for (TClientDataSet* table : ConsumptionOf(*Order)) {
                EXPECT_EQ(SumOf(*table, vents), 12);
                ASSERT_TRUE(table->Locate("Pozitie;Cod_Mag",
                                          {position, QString("VENT#ID%1").arg(corrected)}));
                ChangeCurrentRow(*table, {{"Cantitate", 7}});
            }
            Order->SetConsumulAFostModificat(true);
            list.Delete(0);
            list.Delete(0);
            CalculateAgain();
            for (TClientDataSet* table : ConsumptionOf(*Order))
                EXPECT_EQ(SumOf(*table, vents), corrected == 2 ? 7 : 4);
        }
    }
}

TEST_F(Calculation, WhatIsDeletedTakesAlongWhatWasCorrectedOfItsParts) {
    const auto addSill = [&] { AddAccessory(*Order->FAccesorii, "Outer sill 180", 1, {960, 0}); };
    const struct {
        int Position, OfWindow;
        const char* Article;
        double Left;
    } corrected[] = {{TComandaCFU::PozitieAccesorii, TComandaCFU::PozitieAccesorii, "GLE.CAP", 2},
                     {1, 1002, "PK.24", 8},
                     {1, 1000, "B70.501", 0}};
    for (const bool allAccessories : {false, true}) {
        SCOPED_TRACE(allAccessories);
        Order = NewOrder(Engine);
        TPanou& panel = AddPanel(*Order);
        AddWindow(panel, {1000, 1200});
        AddCoupling(panel, ppVERTICAL);
        AddWindow(panel, {1000, 1200});
        addSill();
        addSill();
        Calculate();
        for (const auto& row : corrected) {
            ASSERT_TRUE(Order->FConsum.Locate("Pozitie;CodSimplu", {row.Position, row.Article}));
            ASSERT_TRUE(Order->FConsumElement.Locate("PozitieFerUsa;CodSimplu",
                                                     {row.OfWindow, row.Article}));
            for (TClientDataSet* table : ConsumptionOf(*Order)) {
                table->Edit();
                AddToColumn(*table, "Cantitate", 5);
                table->Post();
            }
        }
        Order->SetConsumulAFostModificat(true);
        StergeFereastra(*Order, 1002);
        if (allAccessories) {
            StergeObiect(*Order, TComandaCFU::PozitieAccesorii);
            addSill();
        } else {
            Order->FAccesorii->Delete(0);
        }
        CalculateAgain();
        for (const auto& row : corrected)
            for (TClientDataSet* table : ConsumptionOf(*Order))
                EXPECT_EQ(SumOf(*table, QString("CodSimplu = '%1'").arg(row.Article)), row.Left)
                    << row.Article;
    }
}

TEST_F(Calculation, ADeletedWindowLeavesNoneOfItsSharedBars) {
    Change("B70Culori.cds", "Culoare = 'White'", {{"OptiPtConsum", "B"}});
    AddWindow(*Order, {500, 500}); // just too much for one bar, so two were bought
    Calculate();
    EXPECT_NEAR(Used("B70.101"), 13, 1e-9);
    Order->SetConsumulAFostModificat(true);
    StergeObiect(*Order, 2);
    Calculate();
    EXPECT_NEAR(Used("B70.101"), 6.5, 1e-9);
}

TEST_F(Calculation, ACorrectionOutlivesACalculationWithoutItsCurrency) {
    AddGalleryWindow(*Order, "fixed");
    Calculate();
    SetInRow(Order->FConsum, "PK.24", "Cantitate", 108);
    Order->SetConsumulAFostModificat(true);
    StergeObiect(*Order, 2);
    for (const char* currency : {"XYZ", "EUR"}) {
        Order->SetValutaBaza(currency);
        Calculate();
    }
    EXPECT_EQ(Used("PK.24"), 108);
    EXPECT_NEAR(Used("B70.101"), FrameMetres, 1e-9);
}

TEST_F(Calculation, ACorrectionComesBackWithItsArticle) {
    const TTermopan thin = Order->FTermopanImplicit;
    const TTermopan thick =
        NewOrder(Engine, {.Glass = "4-12-4-12-4 LowE"})->FTermopanImplicit; // has other packers
    Calculate();
    for (const int corrected : {9, 7, 0}) { // of 8
        for (TClientDataSet* table : ConsumptionOf(*Order))
            SetInRow(*table, "PK.24", "Cantitate", corrected);
        Order->SetConsumulAFostModificat(true);
        for (const TTermopan& glass : {thick, thin, thick, thin}) {
            SchimbaTermopan(*Order, glass, {});
            CalculateAgain();
        }
        for (TClientDataSet* table : ConsumptionOf(*Order))
            EXPECT_EQ(SumOf(*table, "CodSimplu = 'PK.24'"), corrected);
    }
}

TEST_F(Calculation, AnElementKeepsOfACorrectionWhatItsPositionKeeps) {
    Calculate();
    for (TClientDataSet* table : ConsumptionOf(*Order)) {
        ASSERT_TRUE(table->Locate("CodSimplu", "M08")); // for steel, which aluminium lacks
        table->Edit();
        AddToColumn(*table, "Cantitate", 1);
        table->Post();
    }
    Order->SetConsumulAFostModificat(true);
    TStringTreeNode messages("");
    SchimbaSerieComanda(*Order, {SampleAluminiumSeries, "Standard"}, messages, messages);
    CalculateAgain();
    for (TClientDataSet* table : ConsumptionOf(*Order))
        EXPECT_NEAR(SumOf(*table, "CodSimplu = 'M08'"), 1, 1e-9);
}

TEST_F(Calculation, WhatOnlyTheUserKeepsIsPaidInTheOrdersNewCurrency) {
    Order->FOptiuniSel = {"WRAP"};
    Calculate();
    for (TClientDataSet* table : ConsumptionOf(*Order))
        SetInRow(*table, "FILM", "Cantitate", 50);
    Order->SetConsumulAFostModificat(true);
    Order->FOptiuniSel.Clear();
    Order->SetValutaBaza("RON");
    Calculate();
    for (TClientDataSet* table : ConsumptionOf(*Order)) {
        EXPECT_EQ(SumOf(*table, "CodSimplu = 'FILM'"), 50);
        EXPECT_NEAR(SumOf(*table, "CodSimplu = 'FILM'", "PretCuTaxe"), 5 * 0.4, 1e-9);
    }
}

TEST_F(Calculation, ACorrectedOptionOfAPanelStays) {
    Change("B70OptiuniSel.cds", "Cod = 'WRAP'",
           {{"Functii", ""}, {"FunctiiFinal", "Obiect(perimeter, FILM, 0.5)"}});
    Order->FOptiuniSel = {"WRAP"};
    StergeObiect(*Order, 1);
    AddGalleryItem(*Order, "panel"); // each of its windows adds to the row
    Calculate();
    const double corrected = Used("FILM") + 10;
    SetInRow(Order->FConsum, "FILM", "Cantitate", corrected);
    Order->SetConsumulAFostModificat(true);
    for (int i = 0; i < 3; ++i) {
        CalculateAgain();
        EXPECT_NEAR(Used("FILM"), corrected, 1e-9);
    }
}

TEST_F(Calculation, ACorrectedOptionStaysWithAnotherGlass) {
    Change("B70OptiuniSel.cds", "Cod = 'WRAP'",
           {{"Functii", ""}, {"FunctiiFinal", "Obiect(perimeter, FILM, 0.5)"}});
    Order->FOptiuniSel = {"WRAP"};
    Calculate();
    for (TClientDataSet* table : ConsumptionOf(*Order))
        SetInRow(*table, "FILM", "Cantitate", 3); // of 2.2
    Order->SetConsumulAFostModificat(true);
    SchimbaTermopan(*Order, NewOrder(Engine, {.Glass = "4-12-4-12-4 LowE"})->FTermopanImplicit, {});
    for (int i = 0; i < 3; ++i) {
        CalculateAgain();
        for (TClientDataSet* table : ConsumptionOf(*Order))
            EXPECT_NEAR(SumOf(*table, "CodSimplu = 'FILM'"), 3, 1e-9);
    }
}

TEST_F(Calculation, BuysNoBarOrPackAgainBecauseOfACorrection) {
    Change("B70Culori.cds", "Culoare = 'White'", {{"OptiPtConsum", "B"}});
    Change("B70Profile.cds", "Cod_Mag = 'PK.24'",
           {{"Impachetare", 50}, {"RotunjesteLaImpachetare", "X"}});
    Calculate();
    SetInRow(Order->FConsum, "DC.W", "Cantitate", 10);
    Order->SetConsumulAFostModificat(true);
    for (const int pieces : {1, 3, 1}) {
        SetNrBucati(Window, pieces);
        CalculateAgain();
        EXPECT_NEAR(Used("B70.101"), pieces == 1 ? 6.5 : 19.5, 1e-9); // 4.8 m each
        EXPECT_NEAR(Used("PK.24"), 50, 1e-9);
        EXPECT_NEAR(Used("DC.W"), 3 * pieces + 7, 1e-9);
    }
    SetInRow(Order->FConsum, "PK.24", "Cantitate", 100); // a pack more
    CalculateAgain();
    EXPECT_NEAR(Used("PK.24"), 100, 1e-9);
    SetInRow(Order->FConsum, "PK.24", "Cantitate", 8); // packs are never opened
    CalculateAgain();
    EXPECT_NEAR(Used("PK.24"), 50, 1e-9);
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
