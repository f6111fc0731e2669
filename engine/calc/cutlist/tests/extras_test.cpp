// The pieces that go with a window's frames.

#include "engine/calc/cutlist/tests/cut_list_fixture.h"
#include "engine/design/hardware-sets/table_walks.h"
#include "engine/design/layout/additions_layout.h"
#include "engine/model/additions.h"
#include "engine/model/glazing_bars.h"
#include "engine/model/side_additions.h"

namespace {

TEST_F(CutList, CutsADripBarToTheLightLessItsSetBacks) {
    TProfil& drip = AddGalleryWindow(*Order, "tilt-and-turn").Cercevele()[0]->FProfilLacrimar;
    drip.Cod = "B70.801";
    drip.C_Bandou1 = 20;
    MakeList();
    EXPECT_EQ(Rows("CodP = 'B70.801'", "Ordine LungP UnghiA NrRama"),
              "5 828 90 1"); // 1000 - 2 × 86
}

TEST_F(CutList, CutsAppliedBarsForEachFaceThatDiffers) {
    TOchi& opening = RootOf(AddWindow(*Order, {1132, 1332})); // a light of 1000 by 1200
    AddGlazingBars(opening, 1, 1);
    TSprosuri& bars = *opening.FSprosuri;
    bars.FTip = tsAPLICAT;
    bars.FCod = bars.FCodExt = "SA.26";
    bars.FItem = {{.Oriz = true, .CotaT = 600, .Cota = 600, .Int2 = 1000},
                  {.CotaT = 500, .Cota = 500, .Int2 = 1200}};
    MakeList();
    EXPECT_EQ(Rows("Ordine = 14", "PozProfil LungP NrBucati LungBara"),
              "1O 970 2 6000; 1V 574 2 6000; 1V 574 2 6000");

    bars.FCuloareExt.Culoare = "Golden oak";
    bars.FCuloareExt.CategorieCuloare = "Color";
    MakeList();
    EXPECT_EQ(Rows("PozProfil = '1O'", "CuloareP NrBucati"), "White 1; Golden oak 1");
}

TEST_F(CutList, CutsWhatAnInstallationAsksFor) {
    AddRows("ArticoleMontaj.cds", "Cod_Mag: TRIM\nUM: ml\nTipProfil: AdausToc\n");
    ChangeRows("B70Montaj.cds", "TipMontaj = 'New building'",
               {{"FunctiiFereastra", "ProfilExp(TRIM, , 0.9, 2, , 45)"},
                {"FunctiiPanou", "ProfilExp(TRIM, , 2.5)"}});
    AddWindow(*Order, {.Width = 1000, .Height = 1200, .Pieces = 3}).FTipMontaj = "New building";
    AddGalleryItem(*Order, "panel").FTipMontaj = "New building";
    MakeList();
    EXPECT_EQ(
        Rows("Ordine = 10", "PozFerUsa PozProfil CodP LungP UnghiA UnghiB NrBucati ID_Sertar"),
        "1 - TRIM 900 45 90 6 1; 2000 - TRIM 2500 90 90 1 4");
}

TEST_F(CutList, CutsWhatAFillingAsksForInEachOfItsOpenings) {
    AddRows("Umpluturi.cds", "Denumire: Slat\nCod_Mag: SLAT\nTip_Profil: Spros\n");
    ChangeRows("TipuriUmplutura.cds", "Denumire = '4-16-4 LowE'",
               {{"Functii", "ProfilExp(SLAT, , 0.6, 3, , 45)"}});
    AddGalleryWindow(*Order, "mullion-and-sash"); // two of them
    MakeList();
    EXPECT_EQ(Rows("Ordine = 15", "PozProfil NrRama CodP LungP UnghiA UnghiB NrBucati"),
              "1 1 SLAT 600 45 90 6; 2 0 SLAT 600 45 90 6");
}

TEST_F(CutList, CutsRodsToTheLengthOfTheirDrawing) {
    TDataSet& set = *RootOf(AddGalleryWindow(*Order, "tilt-and-turn")).FcdsSetFer;
    ASSERT_TRUE(set.Locate("TipArticol", "Cremon"));
    set.Edit();
    SetColumns(set, {{"UM", "ml"}, {"Desen", "SetLength(850)"}});
    set.Post();
    MakeList();
    EXPECT_EQ(Rows("Ordine = 12", "PozProfil LungP C_TotalP GrupaInSertar"), "1St 850 20 21");
}

TEST_F(CutList, CutsTheRodsOfBothLeaves) {
    TFereastraUsa& window = AddGalleryWindow(*Order, "double-sash");
    TDataSet& set = *window.Cercevele()[0]->FParinteOchi->OchiActivOricare()->FcdsSetFer;
    for (const char* type : {"Cremon", "MecanismStulp"}) {
        ASSERT_TRUE(set.Locate("TipArticol", type));
        ChangeCurrentRow(set, {{"UM", "ml"}, {"Desen", "SetLength(850)"}});
    }
    MakeList();
    EXPECT_EQ(Rows("Ordine = 12", "LungP"), "850; 850");
}

TEST_F(CutList, TellsWhereThePinsStandOnTheirRod) {
    TDataSet& set = *RootOf(AddGalleryWindow(*Order, "tilt-and-turn")).FcdsSetFer;
    ASSERT_TRUE(set.Locate("TipArticol", "Cremon"));
    ChangeCurrentRow(set,
                     {{"UM", "ml"}, {"TipArticol", "TijaCremon"}, {"Desen", "SetLength(850)"}});
    for (const int place : {300, 850}) { // from the rod's start; it ends at 850
        set.Append();
        SetColumns(set, {{"Cod", "PIN"},
                         {"Denumire", "Mushroom"},
                         {"TipArticol", "PinPeTija"},
                         {"Cantitate", 1},
                         {"Latura", "Maner"},
                         {"Referinta", "JosDr"},
                         {"Cota", place}});
        set.Post();
    }
    MakeList();
    EXPECT_EQ(Rows("Ordine = 12", "CotePeProfil PiesePeProfil"), "300.0 PIN, Mushroom");
}

TEST_F(CutList, TurnsTheFrameOfAWindowThatOpensOutwards) {
    Order = NewOrder(Engine, {.Colour = {"White", {}, "Golden oak", {}}});
    AddSash(RootOf(AddWindow(*Order, {1000, 1200})), mdOS, false);
    const auto foils = [&] {
        MakeList();
        return Rows("Ordine = 1 AND PozProfil = 'Sus'", "CulAplInt CulAplExt DeschidereExt");
    };
    EXPECT_EQ(foils(), "Golden oak - X");
    ChangeRows("SetariSeriiProfile.cds", "", {{"TipInversareTocIntExt", 2}}); // of no kind
    EXPECT_EQ(foils(), "- Golden oak X");
}

TEST_F(CutList, CutsAnExtensionAlongAWholePanel) {
    TFereastraUsa& model = AddWindow(*Order, {1000, 1000});
    AddExtension(model, ppJos, "B70.602");
    TPanou& panel = dynamic_cast<TPanou&>(AddGalleryItem(*Order, "panel"));
    TProfileSupLatura& list = *panel.PrSup().ProfilSupDupaPozitie(ppSt);
    std::unique_ptr<TProfilSupLatura> bar = list.NewBar(TTipProfilSupLatura::Profil);
    bar->FProfil = model.PrSup().ProfilSupDupaPozitie(ppJos)->GetProfile(1)->FProfil;
    list.Add(std::move(bar), true);
    Recalculeaza(panel.PrSup());
    MakeList();
    EXPECT_EQ(Rows("Ordine = 7 AND PozObiect = 2", "PozProfil LungP PozFerUsa ID_Sertar ID_FerUsa"),
              "St 2100 2000 2 2");

    // What melts is 3 / √2 in the panel's series, whatever the order's last window is made of.
    list.GetProfile(1)->FSuduraSt = true;
    AddWindow(*Order, {500, 500}).FSerieProfile = SampleAluminiumSeries;
    MakeList();
    EXPECT_EQ(Rows("Ordine = 7 AND PozObiect = 2", "LungP"), "2102.12");
}

TEST_F(CutList, MarksKeepsOnTheFrameFromTheEndOfTheirBar) {
    ChangeRows("ArticoleFeronerie.cds", "TipArticol = 'Blocator'", {{"AfisCotaInDeb", "X"}});
    AddGalleryWindow(*Order, "tilt-and-turn");
    MakeList();
    // That of the corner drive is 80 from the rebate's corner at 58, and 3 melt: 1000 - 138 + 3.
    EXPECT_THAT(Rows("Ordine = 1 AND PozProfil = 'Sus'", "LegT1").toStdString(),
                testing::EndsWith("865,865,90,ZK.S;"));
}

} // namespace
