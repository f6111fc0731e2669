/*
 * Tests how accessories are priced and entered in the consumption, both those of the order itself
 * and those of its windows. The tests put accessories in a sample order, often after changing
 * catalogue rows, calculate, and read messages, prices and quantities back. Expected prices are
 * mostly written as arithmetic on catalogue values, so that each factor can be followed. Before a
 * second calculation a test either marks the accessories with SetswReConsum or calls
 * CalculateAgain.
 */
#include "engine/calc/consumption/tests/pricing.h"
#include "engine/core/lookup_lists.h"
#include "engine/core/tables/listing_tables.h"
#include "engine/design/accessories/accessory_list.h"
#include "engine/design/hardware-sets/table_walks.h"
#include "engine/design/items/item_consumption.h"
#include "engine/design/totals/item_prices.h"
#include "engine/design/totals/order_totals.h"

namespace {

// The Add methods fill the order's own list. A test for a window's accessories copies them from
// there or builds them itself, so the same accessory may stand in both lists.
class Accessories : public TPricing {
protected:
    /// To the order's own.
    TAccesoriu& Add(const QString& name, double quantity, double width = 0, double height = 0) {
        TAccesoriu accessory;
        accessory.Denumire = name;
        accessory.Cantitate = quantity;
        accessory.X = width;
        accessory.Y = height;
        Order->FAccesorii->AddSimple(accessory);
        PostAddAll(*Order->FAccesorii);
        // This is the element inside the order's list, so what a test sets through it afterwards
        // still reaches the calculation.
        return Order->FAccesorii->FAccesorii.back();
    }

    // The code serves as the name too; the source tells which kind of article it is.
    TAccesoriu& AddArticle(TTipSursaAccesoriu source, const QString& code, double quantity) {
        TAccesoriu& accessory = Add(code, quantity);
        accessory.Sursa = source;
        accessory.Cod = accessory.CodOrig = accessory.CodInitial = code;
        return accessory;
    }

    // A missing row answers "?", so it can't pass for a row whose text is empty, which some tests
    // expect.
    QString TextOf(const QString& code, const QString& column) {
        return Order->FConsum.Locate("Cod_Mag", code) ? TCurrentRow(Order->FConsum).Text(column)
                                                      : "?";
    }
};

} // namespace

TEST_F(Accessories, ArePricedByTheirUnit) {
    // Prices are for one piece. The screen has 0.5 m² at 18, and 6 more: 15. The shutter takes the
    // mean of four prices, 132.5, times 1.3: 172.25. The sill adds two caps of 0.9 to its length:
    // 12.06. The blind's 20 slats are its height of 400 at a pitch of 20.
    const struct {
        const char *Name, *Code;
        double Width, Height, Price;
        const char* Sizes;
    } cases[] = {
        {"Trickle vent", "VENT", 0, 0, 24, ""},
        {"Insect screen", "PLS", 1000, 500, 18 * 0.5 + 6, "(1000x500mm)"},
        {"Roller shutter", "RUL", 900, 1500, (100 + 140 + 120 + 170) / 4.0 * 1.3, "(900x1500)"},
        {"Outer sill 180", "GLE.180", 960, 0, 9.5 * 1.08 + 2 * 0.9, "(960mm)"},
        {"Venetian blind", "JAL", 1010, 400, 2 * 3.2 * 1.08 + 20 * 0.25 * 1.03, ""},
    };
    for (const auto& sold : cases) {
        SCOPED_TRACE(sold.Name);
        Order = NewOrder(Engine);
        Add(sold.Name, 3, sold.Width, sold.Height).ScriptParams = {{"SlatPitch", 20}};
        EXPECT_EQ(Calculate(), "");
        EXPECT_NEAR(PriceOf(sold.Code), sold.Price, 1e-9);
        EXPECT_EQ(Used(sold.Code), 3);
        // The row's code ends in #ID and the accessory's index in its list, here 0 as each case
        // has a new order.
        EXPECT_EQ(TextOf(sold.Code + QString("#ID0"), "CantitateStr"), sold.Sizes);
        // The consumption holds the price of one, while this function answers for all 3.
        EXPECT_NEAR(PretAccDinConsum(*Order->FAccesorii, 0).Pret, 3 * sold.Price, 1e-9);
    }
    EXPECT_NEAR(Used("JAL.RAIL"), 3 * 2 * 1.08, 1e-9); // once, though the script is played again
}

TEST_F(Accessories, AreInstalledForAShareOrAFormedPrice) {
    TAccesoriu& sill = Add("Inner sill 250", 2.5);
    sill.Montaj = true;
    sill.TabelCulori = "Sills";
    sill.Culoare = "White";
    Add("Roller shutter", 2, 600, 600).Montaj = true;
    Add("Trickle vent", 1).PretLocal = 7;
    EXPECT_EQ(Calculate(), "");
    EXPECT_EQ(TextOf("GLI.250-01#ID0", "Denumire"), "Inner sill 250, White");
    // The 2.5 is a length, and counts as one piece.
    EXPECT_EQ(std::pair(Used("GLI.250"), Used("GLI.250", "NrBuc")), std::pair(2.5, 1.0));
    EXPECT_NEAR(PriceOf("GLI.250.M"), 11 * 0.3, 1e-9);
    // The share is taken of the 80 before the factor of 1.3 that the selling price gets: 16, not
    // 20.8.
    EXPECT_NEAR(PriceOf("RUL.M"), 80 * 0.2, 1e-9);
    EXPECT_EQ(TextOf("VENT#ID2", "PretCuTaxe"), "7");

    Change("Accesorii.cds", "Cod_Mag = 'GLI.250'", {{"CodFormarePret", "Shading"}});
    CalculateAgain();
    // With the other price formation the sill's share falls from 0.3 to 0.2, so from 3.3 to 2.2.
    EXPECT_NEAR(PriceOf("GLI.250.M"), 11 * 0.2, 1e-9); // by the metre, as the sill
}

// A typed 0 means that nothing was typed. Two shutters cost 1000 at a typed 500, 208 by the formed
// price and 600 at a typed 300; installing them costs 200, 32 and 120. The 0 stands in the middle
// to show that the formed price comes back and can be replaced again.
TEST_F(Accessories, ATypedPriceWinsOverAFormedOne) {
    TAccesoriu& shutter = Add("Roller shutter", 2, 600, 600);
    shutter.Montaj = true;
    for (const double typed : {500, 0, 300}) {
        shutter.PretLocal = typed;
        Order->FAccesorii->SetswReConsum(true);
        EXPECT_EQ(Calculate(), "");
        const TPretAccesoriu paid = PretAccDinConsum(*Order->FAccesorii, 0);
        EXPECT_NEAR(paid.Pret, 2 * (typed > 0 ? typed : 80 * 1.3), 1e-9);
        EXPECT_NEAR(paid.PretMontaj, 2 * (typed > 0 ? typed : 80) * 0.2, 1e-9);
        // The order holds nothing else, so its value of accessories must be both parts together.
        EXPECT_NEAR(DeterminaValoareComanda(*Order, -2), paid.Pret + paid.PretMontaj, 1e-9);
    }
}

TEST_F(Accessories, TheirItemIsNotChargedForThem) {
    TFereastraUsa& window = AddGalleryWindow(*Order, "tilt-and-turn");
    window.FTipMontaj = "New building";
    Calculate();
    const double price = PretFaraTVA(window);
    TAccesorii& accessories = window.Accesorii();
    // A copy, so installation is set for the window's screen and not for the one in the order's
    // list.
    TAccesoriu screen = Add("Insect screen", 1, 500, 500);
    screen.Montaj = true;
    accessories.AddSimple(screen);
    accessories.AddSimple(AddArticle(tsaFeronerie, "ZM.400", 1));
    accessories.AddSimple(AddArticle(tsaMontaj, "MT.TAPE", 1));
    EXPECT_EQ(CalculateAgain(), "");
    // Compared exactly: the window's price must be the very same number, not merely close. What
    // the accessories cost is asked for separately below.
    EXPECT_EQ(PretFaraTVA(window), price);
    EXPECT_GT(CautaPretAccObjCom(window, -2), 0);
}

// Five accessories fail in five ways: a division by a height of 0, a width beyond the price table,
// a script that can't be run, an unknown name and an unknown code. All five messages must come
// from one calculation, so no failure may end it early.
TEST_F(Accessories, WhatCannotBePricedIsTold) {
    Change("Accesorii.cds", "Cod_Mag = 'PLS'", {{"Expresie", "Price / Y"}});
    Change("Accesorii.cds", "Cod_Mag = 'JAL'", {{"ScriptConsDeb", "begin Nonsense; end."}});
    Add("Insect screen", 1, 500, 0);
    Add("Roller shutter", 1, 2500, 600);
    Add("Venetian blind", 1, 500, 500);
    Add("Awning", 1);
    AddArticle(tsaFeronerie, "GONE", 1);
    const std::string said = Calculate();
    for (const char* part : {R"(Expresie eronată la "Insect screen" : Price / Y)",
                             "Eroare în tabel la Roller shutter (2500x600) 1",
                             "Venetian blind: ", R"(În lista de accesorii nu există "Awning" !)",
                             "Nu există articolul: GONE, GONE!"})
        EXPECT_SAYS(said, part);
    // A failed formula or script leaves no price at all, and the order stays marked as needing a
    // calculation.
    EXPECT_EQ(PriceOf("PLS") + PriceOf("JAL"), 0);
    EXPECT_TRUE(swReConsumNecesarInConsum(*Order));
}

// The price grows by the pitch until it reaches the height of 600: 30 rounds at 20, and 20 rounds
// at 30. At a pitch of 0 it never grows, so the limit on steps ends the script, and that blind
// alone costs 0.
TEST_F(Accessories, AScriptThatDoesntEndForOneStillPricesTheOthers) {
    Settings.Scripts_MaxSteps = 1'000'000;
    Change("Accesorii.cds", "Cod_Mag = 'JAL'",
           {{"ScriptConsDeb", "begin\n"
                              "  while FinalPrice < Height do\n"
                              "    FinalPrice := FinalPrice + SlatPitch\n"
                              "end."}});
    for (const int pitch : {20, 0, 30})
        Add("Venetian blind", 1, 500, 600).ScriptParams = {{"SlatPitch", pitch}};
    const std::string said = Calculate();
    // The message gives the place in the script, and the loop is on its second line.
    EXPECT_SAYS(said, "took too many steps (at 2:");
    for (const auto& [index, price] : {std::pair(0, 600), {1, 0}, {2, 600}})
        EXPECT_EQ(PretAccDinConsum(*Order->FAccesorii, index).Pret, price);
}

// The accessory asks for the old code and is moved to KIT, which has it in Cod_MagVechi. A kit
// costs 10 RON, which is 2 EUR, and its part 1.5: 3.5 in all. PART without a quantity means one to
// a kit, so 4 kits use 4.
TEST_F(Accessories, AnArticleCostsWhatComesWithItToo) {
    AddRows("ArticoleFeronerie.cds", R"(
Cod_Mag: KIT
Cod_MagVechi: OLDKIT
Utilizare: !GROUP
FunctiiCaAcc: PART
CatConsumCaAcc: Accessories
UM: set
Pret: 10
Valuta: RON

Cod_Mag: PART
UM: buc
Pret: 1.5
Valuta: EUR)");
    AddArticle(tsaFeronerie, "OLDKIT", 4);
    AddArticle(tsaMontaj, "MT.TAPE", 12);
    Calculate();
    EXPECT_EQ(Order->FAccesorii->PAccesoriu(0)->Cod, "KIT#ID0");
    EXPECT_NEAR(PriceOf("KIT"), 2 + 1.5, 1e-9);
    EXPECT_EQ(Used("PART"), 4);
    EXPECT_EQ(std::pair(Used("MT.TAPE"), Used("MT.TAPE", "NrBuc")), std::pair(12.0, 1.0));
}

// The order keeps its own rates. The shutter's 104 EUR stay 520 RON at 0.2, though the catalogue's
// later 0.16 would make them 650. The latch and its part are in RON already, so 10 + 5 needs no
// rate.
TEST_F(Accessories, KeepTheirPricesWhenTheCataloguesRatesChange) {
    AddRows("ArticoleFeronerie.cds", "Cod_Mag: LATCH\nUM: buc\nPret: 10\nValuta: RON\n"
                                     "FunctiiCaAcc: BucPerArt(PART, 1)\n\n"
                                     "Cod_Mag: PART\nUM: buc\nPret: 5\nValuta: RON");
    Order->SetValutaBaza("RON");
    Add("Roller shutter", 1, 600, 600);
    AddArticle(tsaFeronerie, "LATCH", 1);
    for (const double rate : {0.2, 0.16}) {
        Change("Valuta.cds", "Denumire = 'RON'", {{"Valoare", rate}});
        // The lists are made again after the table changes, so that the new rate is really what
        // the calculation could meet.
        Engine.StrLists().RefaceToateListele();
        Order->FAccesorii->SetswReConsum(true);
        Calculate();
        EXPECT_NEAR(PriceOf("RUL"), 80 * 1.3 / 0.2, 1e-9);
        EXPECT_NEAR(PriceOf("LATCH"), 10 + 5, 1e-9);
    }
    ASSERT_TRUE(Order->FTabelValute.Locate("Denumire", "RON"));
    // Now the rate changes in the order's own table, which does count, and a base currency worth 0
    // is reported.
    ChangeCurrentRow(Order->FTabelValute, {{"Valoare", 0}});
    Order->FAccesorii->SetswReConsum(true);
    EXPECT_SAYS(Calculate(), "Comandă (): Valută de bază \"RON\" are valoarea 0 !");
}

// The currency is added to the catalogue after the order was made. The shutter comes to 156; in
// the sill only the caps are in GBP, so 1.5 multiplies their 1.8 and not the 10.26 of the sill.
TEST_F(Accessories, MayBePricedInACurrencyThatIsNewerThanTheOrder) {
    AddRows("Valuta.cds", "Denumire: GBP\nValoare: 1.5\nOrdine: 9");
    Change("Accesorii.cds", "Cod_Mag = 'RUL'", {{"Valuta", "GBP"}});
    Change("AccesoriiComp.cds", "Cod_Mag = 'GLE.CAP'", {{"Valuta", "GBP"}});
    Add("Roller shutter", 1, 600, 600);
    Add("Outer sill 180", 1, 960);
    Calculate();
    EXPECT_NEAR(PriceOf("RUL"), 80 * 1.5 * 1.3, 1e-9);
    EXPECT_NEAR(PriceOf("GLE.180"), 9.5 * 1.08 + 2 * 0.9 * 1.5, 1e-9);
}

TEST_F(Accessories, AListOfPartsRunsForEachKindOfArticle) {
    AddRows("AccesoriiComp.cds", "Cod_Mag: COVER\nUM: buc\nPret: 10\nValuta: RON\n"
                                 "FunctiiCaAcc: BucPerArt(GLE.CAP, 3)");
    AddRows("ArticoleFeronerie.cds", "Cod_Mag: LATCH\nUM: buc\nPret: 2\nValuta: EUR\n"
                                     "FunctiiCaAcc: BucPerArt(ZV.430, 2)");
    AddRows("ArticoleMontaj.cds", "Cod_Mag: SEAL\nUM: buc\nPret: 5\nValuta: EUR\n"
                                  "FunctiiCaAcc: VolumPerPFer(MT.TAPE, 1000)");
    TAccesorii& ofWindow = AddGalleryWindow(*Order, "fixed").Accesorii(); // 4.4 m around
    // AddArticle also leaves each article in the order's list, which is why both positions are
    // checked below.
    ofWindow.AddSimple(AddArticle(tsaAccesoriiComp, "COVER", 4));
    ofWindow.AddSimple(AddArticle(tsaFeronerie, "LATCH", 3));
    ofWindow.AddSimple(AddArticle(tsaMontaj, "SEAL", 2));
    Calculate();
    const auto priceOf = [&](const QString& code, int position) {
        return SumOf(Order->FConsum,
                     QString("CodSimplu = '%1' AND Pozitie = %2").arg(code).arg(position),
                     "PretCuTaxe");
    };
    for (const int position : {1, TComandaCFU::PozitieAccesorii}) {
        // The 10 RON are 2 EUR, and three caps of 0.9 bring the cover to 4.7.
        EXPECT_NEAR(priceOf("COVER", position), 10 / 5.0 + 3 * 0.9, 1e-9);
        EXPECT_NEAR(priceOf("LATCH", position), 2 + 2 * 0.015 * 0.8, 1e-9);
    }
    // The tape goes once around the window and is shared by the 2 seals: 4.4 × 0.85 / 2 = 1.87 on
    // top of 5.
    EXPECT_NEAR(priceOf("SEAL", 1), 5 + 4.4 * 0.85 / 2, 1e-9);
    EXPECT_EQ(priceOf("SEAL", TComandaCFU::PozitieAccesorii), 5); // there is nothing to seal
}

TEST_F(Accessories, AProfileIsSoldInPiecesOfALength) {
    // The frame comes from a window in another order, so that no bars of a window add to the
    // quantities checked here.
    const auto other = NewOrder(Engine);
    const TProfil frame = AddGalleryWindow(*other, "fixed").ProfilToc();
    TAccesoriu& bars = AddArticle(tsaProfile, frame.Cod, 2);
    bars.Profil = frame;
    bars.SerieProfile = SamplePvcSeries;
    bars.CodCuloare = "01";
    bars.X = 1500;
    EXPECT_EQ(Calculate(), "");
    // Two pieces of 1500 mm make 3 m, and the price is for a metre.
    EXPECT_EQ(Used("B70.101"), 3);
    EXPECT_NEAR(PriceOf("B70.101"), 4.2 * 0.9, 1e-9);
    EXPECT_EQ(TextOf("B70.101-01#ID0", "CantitateStr"), "(2x1500mm)");

    Change("B70ProfilePreturi.cds", "Cod_Mag = 'B70.101'", {{"ProcentPierdInCatSeparat", 5}});
    Order->FAccesorii->SetswReConsum(true);
    EXPECT_EQ(Calculate(), "");
    // A loss of 5% raises the quantity to 3.15 m, but the customer still pays for 3 m.
    EXPECT_NEAR(Used("B70.101"), 3 * 1.05, 1e-9);
    EXPECT_NEAR(PretAccDinConsum(*Order->FAccesorii, 0).Pret, 3 * 4.2 * 0.9, 1e-9);
}

TEST_F(Accessories, ThoseOfAWindowStandBelowIt) {
    TFereastraUsa& window = AddGalleryWindow(*Order, "fixed");
    TAccesoriu& vent = Add("Trickle vent", 1);
    vent.TipSelectieOchi = "Cercevea";
    window.Accesorii().AddSimple(vent);
    // The vent needs a pane and none was selected: this is reported, yet the accessory still gets
    // its label below the window.
    EXPECT_EQ(Calculate(), R"(Fereastră01: Accesoriul "Trickle vent" nu are selectat un ochi)");
    EXPECT_EQ(window.Accesorii().PAccesoriu(0)->SubPozitie, "F000A000");

    Order->FAccesorii->SetswReConsum(true);
    Calculator.CalculareConsumPtOPozitieFaraDimDebGen = true;
    Calculate();
    // One vent is the order's own and the other is the window's copy.
    EXPECT_EQ(Used("VENT"), 2);
}

// The accessory's row carries its price with two caps, 25.8. The material row has the quantity
// with 10% loss, 3 × 1.1 = 3.3, and the bare price of 24, so the caps aren't counted there.
TEST_F(Accessories, MayBringAMaterialRowAndTheCostOfTheirParts) {
    Change("Accesorii.cds", "Cod_Mag = 'VENT'",
           {{"CatConsumCaMaterial", "Parts"},
            {"ProcentPierdere", 10},
            {"Functii", "AccExp(GLE.CAP, 2)"}});
    Settings.SetariAccesorii_ExecutaToateFunctiile = true;
    Add("Trickle vent", 3);
    EXPECT_EQ(Calculate(), "");
    EXPECT_NEAR(SumOf(Order->FConsum, "Cod_Mag = 'VENT#ID0'", "PretCuTaxe"), 24 + 2 * 0.9, 1e-9);
    const QString material = "Cod_Mag = 'VENT' AND Categorie = 'Parts'";
    EXPECT_NEAR(SumOf(Order->FConsum, material), 3.3, 1e-9);
    EXPECT_EQ(SumOf(Order->FConsum, material, "PretCuTaxe"), 24);
}

// The script's 'Parent' gives the rail the blind's colour, and with it the code ending -25. Each
// blind takes 2, so three take 6, while the price that the script returns is for one: 2 × 5.
TEST_F(Accessories, AScriptsPartMayTakeTheirColour) {
    AddRows("AccesoriiComp.cds", "Cod_Mag: JAL.RAIL\nCategorieCuloare: Color\nUM: ml\nPret: 5\n"
                                 "Valuta: EUR\nGramaj: 210\nCategorieConsum: Accessories");
    Change("Accesorii.cds", "Cod_Mag = 'JAL'",
           {{"ScriptConsDeb", "begin FinalPrice := OV_AddItem('JAL.RAIL', 2, 'Parent'); end."}});
    TAccesoriu& blind = Add("Venetian blind", 3, 1000, 1000);
    blind.TabelCulori = "Sills";
    blind.Culoare = "Anthracite";
    EXPECT_EQ(Calculate(), "");
    EXPECT_EQ(SumOf(Order->FConsum, "Cod_Mag = 'JAL.RAIL-25' AND Culoare = 'Anthracite'"), 6);
    EXPECT_NEAR(PriceOf("JAL"), 2 * 5, 1e-9);
}

TEST_F(Accessories, TheirSizesAreListedInASum) {
    for (const double width : {1000, 500}) { // of one area, and so of one price
        TFereastraUsa& window = AddGalleryWindow(*Order, "fixed");
        TAccesoriu screen;
        screen.Denumire = "Insect screen";
        screen.Cantitate = 1;
        screen.X = width;
        // The height makes up for the width: 1000 × 500 and 500 × 1000. Equal area gives equal
        // prices, without which the two screens would go into separate sums.
        screen.Y = 500000 / width;
        screen.TipSelectieOchi = "FARA";
        window.Accesorii().AddSimple(screen);
    }
    Calculator.CalculatieConsumInsumat({Order.get()}, {});
    TDataSet& sums = Engine.DateList().cdsConsum;
    ASSERT_TRUE(sums.Locate("Cod_Mag", "PLS#ID0"));
    EXPECT_EQ(TCurrentRow(sums).Text("CantitateStr"), "(1000x500mm, 500x1000mm)");
}
