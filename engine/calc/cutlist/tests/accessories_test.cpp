#include "engine/calc/cutlist/tests/cut_list_fixture.h"
#include "engine/core/report_definitions.h"
#include "engine/design/hardware-sets/table_walks.h"
#include "engine/model/accessories.h"

namespace {

TAccesoriu& AddSizedAccessory(TAccesorii& list, const QString& name, double quantity, double x = 0,
                              double y = 0) {
    TAccesoriu accessory;
    accessory.Denumire = name;
    accessory.Cod = "ACC";
    accessory.Cantitate = quantity;
    accessory.X = x;
    accessory.Y = y;
    list.AddSimple(accessory);
    return list.FAccesorii.back();
}

TEST_F(CutList, CutsAccessoriesThatAreSoldByLength) {
    ChangeRows("Accesorii.cds", "Cod_Mag = 'GLI.250'", {{"DimDebitare", "X"}});
    TAccesorii& list = *Order->FAccesorii;
    AddSizedAccessory(list, "Trickle vent", 1);
    AddSizedAccessory(list, "Inner sill 250", 2.5);
    AddSizedAccessory(list, "Inner sill 250", 2.5, 600);
    for (const char* colour : {"White", "Pink"}) {
        TAccesoriu& sill = AddSizedAccessory(list, "Inner sill 250", 3, 600);
        sill.TabelCulori = "Sills";
        sill.Culoare = colour;
    }
    MakeList();
    EXPECT_EQ(Rows({}, "CodP LungP NrBucati ID_Sertar IndexAccesoriu PozFerUsa CatCuloareP"),
              "GLI.250 2500 1 1 1 -1 -; GLI.250 600 3 2 3 -1 Alb; GLI.250 600 3 5 4 -1 -");
    EXPECT_EQ(Reported(), "Nu există culoarea \"Pink\"!");
}

TEST_F(CutList, CutsAProfileThatIsAnAccessory) {
    TAccesoriu& bar = AddSizedAccessory(*Order->FAccesorii, "Extension 30", 2, 750);
    bar.Sursa = tsaProfile;
    bar.UM = "ML";
    bar.SerieProfile = SamplePvcSeries;
    bar.CodOrig = bar.Profil.Cod = "B70.601";
    bar.Profil.CulBaza.CategorieCuloare = "Alb";
    MakeList();
    EXPECT_EQ(Rows({}, "CodP LungP NrBucati TipProfil LungBara"), "B70.601 750 2 AdausToc 6500");
    ChangeProfile("B70.601", {{"UnghiManualCaAcc", "X"}});
    bar.U1 = 45;
    bar.U2 = 60;
    MakeList();
    EXPECT_EQ(Rows({}, "CodP UnghiA UnghiB"), "B70.601 45 60");
    bar.Profil.Cod = "X";
    MakeList();
    EXPECT_EQ(Reported(), "X Alb  nu există în baza de date !");
}

TEST_F(CutList, TakesAnAccessoryApartAndStopsAtACycle) {
    AddSizedAccessory(AddWindow(*Order, {1000, 1200}).Accesorii(), "Outer sill 180", 2, 1000);
    MakeList();
    EXPECT_EQ(Rows("Ordine = 11", "CodP LungP NrBucati PozFerUsa DenAccesoriu"),
              "GLE.P180 1040 2 1 Outer sill 180,  (1000mm)");

    ChangeRows("Accesorii.cds", "Cod_Mag = 'VENT'",
               {{"DimDebitare", "X"}, {"Functii", "AccExp(GLE.P180, 0.5, 3)"}});
    ChangeRows("Accesorii.cds", "Cod_Mag = 'GLE.180'", {{"Functii", "AccExp(VENT, 0.8, 5)"}});
    MakeList();
    EXPECT_EQ(Rows("Ordine = 11", "CodP LungP NrBucati"), "VENT 800 10; GLE.P180 500 30");

    ChangeRows("Accesorii.cds", "Cod_Mag = 'VENT'",
               {{"UM", "ml"}, {"DimDebitare", "X"}, {"Functii", "AccExp(VENT, X / 1000)"}});
    ChangeRows("Accesorii.cds", "Cod_Mag = 'GLE.180'", {{"Functii", "AccExp(VENT, X / 1000)"}});
    MakeList();
    EXPECT_TRUE(Reported().endsWith("se apelează el pe el (apel recursiv)"))
        << Reported().toStdString();
}

TEST_F(CutList, TakesAScriptsItemsOnce) {
    ChangeRows(
        "Accesorii.cds", "Cod_Mag = 'JAL'",
        {{"ScriptConsDeb", "begin OV_AddCutItem('JAL.RAIL', Width - 10, 2); "
                           "OV_AddWeldingFrame(Width, Height, 'P', 'Alb', 'White', 1); end."}});
    TAccesoriu& blind = AddSizedAccessory(*Order->FAccesorii, "Venetian blind", 3, 800, 1000);
    blind.UM = "script";
    blind.ScriptParams = {{"Old", 5}, {"slatpitch", 25}};
    MakeList();
    EXPECT_EQ(Reported(), "");
    EXPECT_EQ(Rows({}, "CodP DenP LungP NrBucati LungBara ListaAccScriptIndex"),
              "JAL.RAIL Blind rail 25 790 6 4000 0");
    EXPECT_EQ(Welded("CodP DimX DimY NrBucati"), "P 800 1000 3");
    EXPECT_EQ(blind.ScriptParams, (QList<TOVNameValuePair>{{"SlatPitch", 25}}));
    EXPECT_TRUE(blind.CacheConsumDeb.swReScript);
    EXPECT_EQ(Engine.DefRapoarte().ListaAccScript.size(), 1u);

    ChangeRows("Accesorii.cds", "Cod_Mag = 'JAL'",
               {{"ScriptConsDeb",
                 "begin OV_AddCutItem('JAL.RAIL', 500, 1, 1, '', 90, 90, 'parent'); end."}});
    MakeList();
    EXPECT_EQ(Rows({}, "CodP"), "");
    EXPECT_TRUE(blind.EroriLaCalculareConsDeb);
    EXPECT_THAT(Reported().toStdString(), testing::HasSubstr("cere culoare"));
}

TEST_F(CutList, AComponentHasItsVariantOfTheColoursCode) {
    ChangeRows("AccesoriiComp.cds", "Cod_Mag = 'JAL.RAIL'",
               {{"CategorieCuloare", "Alb"}, {"VariantaCodCuloare", 2}});
    ChangeRows("AccesoriiCuloriSills.cds", "Culoare = 'White'", {{"CodCuloare2", "W2"}});
    ChangeRows("Accesorii.cds", "Cod_Mag = 'JAL'",
               {{"TabelCulori", "Sills"},
                {"ScriptConsDeb",
                 "begin OV_AddCutItem('JAL.RAIL', 500, 1, 1, '', 90, 90, 'parent'); end."}});
    TAccesoriu& blind = AddSizedAccessory(*Order->FAccesorii, "Venetian blind", 1, 800, 1000);
    blind.UM = "script";
    blind.TabelCulori = "Sills";
    blind.Culoare = "White";
    MakeList();
    EXPECT_EQ(Reported(), "");
    EXPECT_EQ(Rows({}, "CodP CodCuloareAfisata CatCuloareP"), "JAL.RAIL W2 Alb");
}

TEST_F(CutList, ListsHardwareThatIsCutToSize) {
    AddRows("ArticoleFeronerie.cds",
            "Variabil: X\n"
            "| Cod_Mag | Denumire | Utilizare | Functii | GrupaCcvInt | CerceveleAcceptate |\n"
            "| G | Group | !GROUP | A, Q | B | |\n"
            "| A | Rod   |        |      |   | B70.205 |\n"
            "| B | Cover |        |      |   | |\n");
    TDataSet& set = *RootOf(AddGalleryWindow(*Order, "tilt-and-turn")).FcdsSetFer;
    while (!set.IsEmpty())
        set.Delete();
    const auto add = [&](TColumnValues values) {
        set.Append();
        SetColumns(set, values);
        set.Post();
    };
    add({{"Cod", "G"}, {"Cantitate", 2.5}, {"CantitateInit", 2.5}});
    add({{"Cod", "Z"}, {"Cantitate", 4}, {"CoduriBlocatori", "B"}});
    MakeList({.swFeronerie = true});
    EXPECT_EQ(Rows("Ordine = 100", "Feronerie NrBucati"), "1  A Rod 3; 1  B Cover 3; 1  B Cover 4");
    EXPECT_EQ(
        Reported(),
        "Articolul de Feronerie 'A  Rod' nu este definit pentru cerceveaua 'B70.201  Sash 78'");
}

} // namespace
