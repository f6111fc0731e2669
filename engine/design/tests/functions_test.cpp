/*
 * Tests functions that work on whole order items: names, glass weights, glazing bars, accessories
 * and their prices, hardware groups, steel and predefined shapes. The fixture holds a model engine
 * and an order; a test adds windows or panels to the order, puts the catalogue rows it needs into
 * the engine's tables or replaces its rules, and then calls the function. The expected figures
 * follow from the sample bar, which is 70 deep and leaves the glass 55 inside the window's edge.
 */
#include "engine/design/accessories/accessory_functions.h"
#include "engine/design/glass/opening_glass.h"
#include "engine/design/hardware-choice/hardware_groups.h"
#include "engine/design/items/new_windows.h"
#include "engine/design/items/order_items.h"
#include "engine/design/items/panel_parts.h"
#include "engine/design/names/short_names.h"
#include "engine/design/openings/bars.h"
#include "engine/design/openings/glazing.h"
#include "engine/design/orders/predefined_orders.h"
#include "engine/design/structure/sashes.h"
#include "engine/design/structure/structure.h"
#include "engine/design/tests/window_of_outline.h"
#include "engine/design/totals/item_prices.h"
#include "engine/model/accessories.h"
#include "engine/model/glazing_bars.h"
#include "engine/model/order.h"
#include "engine/testing/model_engine.h"
#include "engine/testing/neutral_rules.h"
#include "foundation/cache/folder_cache.h"
#include "foundation/data/tests/data_for_tests.h"
#include "foundation/messages/string_tree.h"

namespace {

// Gives each test an order of its own, with helpers that go through the same calls as the program:
// build a window, add it, divide it, put a sash in. A window from NewWindow belongs to the caller
// until it is added to the order or to a panel.
class GeneralFunctions : public testing::Test {
protected:
    /// Of TestBar all round.
    std::unique_ptr<TFereastraUsa> NewWindow(double width, double height) {
        TNewWindow window;
        window.Tip = "Fereastra";
        window.Width = width;
        window.Height = height;
        window.SerieProfile = SamplePvcSeries;
        window.SubSerieProfile = "Standard";
        return BuildWindow(Engine, window,
                           TSideProfiles{TestBar(), TestBar(), TestBar(), TestBar()});
    }
    TFereastraUsa& AddWindow(double width, double height) {
        // Adding returns the position, not the window, so the window is looked up by it. The order
        // owns it from then on.
        return *Order.FereastraUsaDupaPozitie(AdaugaFereastraUsa(Order, NewWindow(width, height)));
    }
    /// With a mullion whose glass stands 20 from its axis.
    static void Divide(TFereastraUsa& window, double left) {
        TProfil mullion = TestBar();
        mullion.TipProfil = "Bandou";
        mullion.C_Geam = mullion.C_GeamBaza = 20;
        // Opening 1 is the undivided root, so this works once for each window. The two widths add
        // up to the window's own.
        ImparteOchiDupaNr(window, 1, {imVERTICAL, {left, window.FWidth - left}, {mullion}});
    }
    static void GiveSash(TOchi& opening, TModDeschidere mode, const TFeronerie& hardware) {
        TFereastraUsa& window = *opening.FParinteFereastraUsa;
        // IntroduceRama puts the sash into the selected opening, so the selection has to be set
        // before.
        window.FSelection.OchiSel = opening.FNrOchi;
        TProfil bar = TestBar();
        bar.TipProfil = "Cercevea";
        IntroduceRama(window, {.TipDeschidere = mode, .Feronerie = hardware}, {bar, bar, bar, bar});
        // ASSERT leaves only this helper; the test that called it goes on.
        ASSERT_TRUE(opening.EOchiCuCcv());
    }

    // The order is built on the engine, so the engine is declared first and destroyed last.
    TModelEngine Engine;
    TComandaCFU Order{Engine};
};

} // namespace

TEST_F(GeneralFunctions, ItemsGoByPositionsOrCodes) {
    AddWindow(500, 500);
    TPanou& panel = *Order.PanouDupaPozitie(AdaugaPanou(Order, TNewPanel()));
    TFereastraUsa& door =
        *panel.FereastraUsaDupaPozitie(AdaugaFereastraUsa(panel, NewWindow(1000, 900)));
    door.FTip = "Usa";
    Divide(door, 400);
    // Dividing gave openings 1, 2 and 3, and this is number 3. Its name still ends in O2, as the
    // divided root isn't counted there.
    const TOchi& second = *door.FOchiuri.back();
    const auto names = [&] {
        return QStringList{ObiectCom(panel), ProdusPrescurtat(door), CodTermopanInObj(second),
                           Accesoriu_ApartineDe(&door, second.FNrOchi)}
            .join(' ')
            .toStdString();
    };
    panel.FCodObj = "Hall";
    door.FCodObj = "D";
    // The codes are there already but have no effect until the order says that they are used. P2
    // is the panel's place after the first window, U2.1 the door's place in that panel.
    EXPECT_EQ(names(), "P2 U2.1 P2-U1-O2 P2-U1-O2");
    Order.FswSeFolosesteCodifElemente = true;
    EXPECT_EQ(names(), "Hall D Hall-U1-O2 D-U1-O2");
}

TEST_F(GeneralFunctions, GlassIsWeighedByTheCatalogueItsLayersOrItsRecord) {
    Engine.AddRows("Umpluturi.cds", "| Cod_Mag | Consum | Gramaj |\n"
                                    "| Pane    | S      | 12500  |\n"
                                    "| Spacer  | P      | 900    |");
    Engine.AddRows("TipuriUmplutura.cds", "Denumire: Layered\nCodUmplutura1: Pane\n"
                                          "CodUmplutura2: Spacer\nCodUmplutura3: Pane");
    TOchi& pane = *AddWindow(1110, 2110).FOchiuri.front(); // 2 m² of glass
    pane.FTermopan.Gramaj = 7000;
    // For 2 m² the catalogue's own weight gives 40000. An unknown name falls back on the record, 2
    // × 7000. The layers give 2 × (12500 + 12500); the spacer, with another kind of consumption,
    // adds nothing.
    for (const auto& [name, grams] :
         {std::pair{"4-16-4 LowE", 40000}, {"Unknown", 14000}, {"Layered", 50000}}) {
        pane.FTermopan.Denumire = name;
        EXPECT_EQ(GreutateTermopane(pane).GreutateTotalGrame, grams) << name;
    }
    EXPECT_EQ(GrosimeMaxSticla(pane), 10);
    // A thickness in the record goes before the 10 that is found without one.
    pane.FTermopan.GrosimeSticla = 8;
    EXPECT_EQ(GrosimeMaxSticla(pane), 8);
}

TEST_F(GeneralFunctions, CopiedGlazingBarsKeepTheirOwnMargins) {
    const auto wide = WindowOfOutline(Engine, RectangleOutline(1140, 1140));  // lights of 1000
    const auto narrow = WindowOfOutline(Engine, RectangleOutline(640, 1140)); // and of 500
    TSprosuri& bars = AddSprosuri(*wide->FOchiuri[0], {"S", "Bar", {}, {}, tsAPLICAT});
    bars.SetC_Total(13);
    bars.FItem = {{.Oriz = true, .CotaT = 1500, .Marg1 = 999}, // lies outside, and is refused
                  {.Oriz = true, .CotaT = 300, .Marg1 = 100},
                  {.Oriz = false, .CotaT = 400, .Marg1 = 60},
                  {.Oriz = false, .CotaT = 986}};
    CopiazaSprosuri(*narrow->FOchiuri[0], *wide->FOchiuri[0]);
    QList<std::pair<double, double>> copies;
    for (const TSpros& bar : narrow->FOchiuri[0]->FSprosuri->FItem)
        copies.append({bar.CotaT, bar.Marg1});
    // Only the width is halved. The horizontal bar keeps its 300 and its margin goes from 100 to
    // 50; the upright one goes from 400 to 200 and keeps its 60. The last would come to 493 but
    // has to stay 13 from the edge, at 487. The 999 of the refused bar must not slip to the one
    // after it.
    EXPECT_EQ(copies, (QList<std::pair<double, double>>{{300, 50}, {200, 60}, {487, 0}}));
}

TEST_F(GeneralFunctions, AccessoriesAreMeasuredOnOpenings) {
    TFereastraUsa& window = AddWindow(1500, 1000);
    Divide(window, 600);
    TOchi *left = window.FOchiuri[1], *right = window.FOchiuri[2];
    const struct {
        const char *Span, *Measure;
        TOchiuriAccesoriu Openings;
        // Axes give 1500 − 10, with CotaCalcX taken off the width alone. Glass takes another 55
        // off at each end: 1380 by 890. The left light alone has 55 at the frame and 20 at the
        // mullion: 600 − 75 − 10 = 515. Between the bars, 2 × 70 go: 1350 by 860. An unknown
        // measure gives 0, not −10.
        double X, Y;
    } cases[] = {
        {"Oricare", "De la axul profilelor", {right, left}, 1490, 1000},
        {"Oricare", "De la cota de geam", {right, left}, 1380, 890},
        {"Oricare", "De la cota de geam", {left, right}, 1380, 890},
        {"Oricare", "De la cota de geam", {left}, 515, 890},
        {"Dimensiunea totala a ferestrei", "De la cota de lumina", {left}, 1350, 860},
        {"Oricare", "Altfel", {left}, 0, 0},
    };
    for (const auto& c : cases) {
        TAccesoriu accessory;
        accessory.TipSelectieOchi = c.Span;
        accessory.TipCalcCote = c.Measure;
        accessory.CotaCalcX = 10;
        // The openings may be given in either order. The result tells which were really used, and
        // the accessory keeps the number of the first.
        const TOchiuriAccesoriu taken = CalculeazaSiSeteazaCoteAcc(accessory, &window, c.Openings);
        EXPECT_THAT((TPointD{accessory.X, accessory.Y}), IsAt(c.X, c.Y)) << c.Measure;
        EXPECT_EQ(accessory.NrOchi1, taken.Ochi->FNrOchi);
        // Sizes entered by hand are left alone, which shows in a result without an opening.
        accessory.CoteManual = true;
        EXPECT_FALSE(CalculeazaSiSeteazaCoteAcc(accessory, &window, c.Openings).Ochi);
    }
}

TEST_F(GeneralFunctions, AccessoriesAreMeasuredAcrossAPanel) {
    TPanou& panel = *Order.PanouDupaPozitie(AdaugaPanou(Order, TNewPanel()));
    AdaugaFereastraUsa(panel, NewWindow(1000, 900));
    AdaugaFereastraUsa(panel, NewWindow(600, 2000));
    // The places are set by hand so that the outer size is known: 1020 + 600 = 1620 wide and, by
    // the taller window, 2000 high. Less 2 × 70 each, that makes 1480 by 1860.
    panel.FereastraUsa(0)->FLeft = panel.FereastraUsa(0)->FTop = {0};
    panel.FereastraUsa(1)->FLeft = {1020};
    panel.FereastraUsa(1)->FTop = {0};
    TAccesoriu accessory;
    accessory.TipSelectieOchi = "Tocul ferestrei (inclusiv panou)";
    accessory.TipCalcCote = "De la cota de lumina";
    CalculeazaSiSeteazaCoteAcc(accessory, &panel, {});
    EXPECT_THAT((TPointD{accessory.X, accessory.Y}), IsAt(1480, 1860));
}

TEST_F(GeneralFunctions, AnAccessorysPricesAreRoundedOneByOne) {
    using enum TFieldKind;
    TAccesorii& list = AddWindow(500, 500).Accesorii();
    // The first row has the right code but another position, so its 99 must never be found. Two
    // rows share code and position and differ in OrdineCat.
    Order.FConsum.LoadFromBytes(
        TableForTests(
            {{"Cod_Mag", WideString, 9},
             {"Pozitie", Int32},
             {"OrdineCat", Int32},
             {"Cantitate", Float},
             {"PretCuTaxe", Float}},
            {{"A", 2, 0, 1, 99}, {"A", 1, 5, 2, 1.25}, {"A", 1, 6, 1, 40}, {"M", 1, 0, 1, 3.5}})
            ->SaveToBytes());
    TAccesoriu& accessory = list.FAccesorii.emplace_back();
    accessory.Cod = "A";
    accessory.CodMontaj = "M";
    accessory.Montaj = true;
    // 2 × 1.25 = 2.5 and the fitting's 3.5 are rounded separately, halves to the even number: 2
    // and 4. With no OrdineCat set, the first row of this position is taken, not the one with 40.
    EXPECT_EQ(CautaPretAcc(list, 0), 2 + 4);

    accessory.OrdineCat = 6;
    accessory.ProcentRabat = 50;
    Order.FAdausSuplimentar = 10;
    Order.FAdausSuplimentarSiLaAcc = true;
    // OrdineCat 6 picks the row with 40. Half of it goes as a discount and 10 percent are added:
    // 40 × 0.5 × 1.1 = 22.
    EXPECT_DOUBLE_EQ(PretAccDinConsum(list, 0).Pret, 22);
    accessory.CodFormarePret = "Own";
    accessory.VariabileAdausuri = {{true, "prettotal", {}, {}, {}, 200}};
    // The accessory's own total of 200 replaces the price in the table, but discount and addition
    // still apply: 200 × 0.5 × 1.1 = 110.
    EXPECT_DOUBLE_EQ(CautaPretAccesoriu(list, 0, -2), 110);
    accessory.Cod = "Gone";
    // Without a row for its code there is no price, even though the total of its own is still set.
    EXPECT_EQ(CautaPretAccesoriu(list, 0, -2), 0);
}

TEST_F(GeneralFunctions, AnAccessoryTakesItsWindowsColour) {
    TFereastraUsa& window = AddWindow(500, 500);
    TAccesoriu& sill = window.Accesorii().FAccesorii.emplace_back();
    // Only the original code is given. The name and the colour are then taken from the catalogue's
    // row for the window's new colour.
    sill.CodOrig = "GLI.250";
    sill.Culoare = "White";
    window.FCuloare.Baza = "Anthracite";
    EXPECT_TRUE(RefaceCuloareAcc(window.Accesorii(), 0));
    EXPECT_EQ(sill.Denumire + ' ' + sill.Culoare, "Inner sill 250, foiled Anthracite");
}

TEST_F(GeneralFunctions, OnlyOutdatedScriptsRunAndTheirErrorsAreShown) {
    // Says that each kind of script but Desen is out of date, notes what is run, and leaves an
    // error in the accessory's cache as a failing script would.
    struct TScripts : TNeutralRules {
        QList<TTipScriptAcc> Run;
        bool TrebuieRecalculatScriptul(TAccesorii&, int, const TAccessoryScript& script) override {
            return script.Kind != TTipScriptAcc::Desen;
        }
        void RunAccessoryScript(TAccesorii& list, int index,
                                const TAccessoryScript& script) override {
            Run.append(script.Kind);
            list.PAccesoriu(index)->Cache(script.Kind).OutErrorMsg = "Oops";
        }
    } scripts;
    // The engine gets a pointer, so the rules have to live as long as the calls below.
    Engine.Rules.Set(&scripts);
    TAccesorii& list = AddWindow(500, 500).Accesorii();
    list.FAccesorii.resize(2);
    list.FAccesorii[0].Denumire = list.FAccesorii[1].Denumire = "Venetian blind";
    list.FAccesorii[1].UM = "Script";
    EXPECT_TRUE(RefreshCacheDesenAccDinScriptDacaEsteCazul(list));
    // Desen was reported as up to date and so isn't among them.
    EXPECT_EQ(scripts.Run, (QList{TTipScriptAcc::DesenVExt, TTipScriptAcc::Descriere}));
    EXPECT_EQ(Engine.Log().last(), ", Venetian blind\r\nOops (at  in '')");
    // In an order opened for a preview no script runs, whatever the rules say.
    Order.FTipDeschidereCFU = tdcfuPtPreview;
    EXPECT_FALSE(RefreshCacheDesenAccDinScriptDacaEsteCazul(list));
}

TEST_F(GeneralFunctions, AHardwareGroupChangesTheSashesThatItKnows) {
    // The group has entries for the sash with mdOBS but none for the one with mdOD, which
    // therefore can't follow the change.
    Engine.AddRows("SetariFeronerieImplicita.cds",
                   "SerieProfile: Brădet 70\nSubSerie: *\n"
                   "Grupa: Other\nOBX_FS_M: Zavora\nOBX_FS_T: French");
    TFereastraUsa& window = AddWindow(2400, 1200);
    Divide(window, 1200);
    GiveSash(*window.FOchiuri[1], mdOBS, {"OBS", "Fereastra", "Zavora", "Standard"});
    GiveSash(*window.FOchiuri[2], mdOD, {"OD", "Fereastra", "Zavora", "Standard"});
    window.FGrupaFeronerieImplicita = "Standard";
    EXPECT_TRUE(ToateCerceveleleSuntPeGrupaFero(window));
    EXPECT_EQ(DenFeronerieFereastra(window), "Standard");
    EXPECT_FALSE(CerceveaPeGrupaFero("Other", *window.FOchiuri[1]->Rama()));

    TStringTreeNode messages("");
    SchimbaGrupaFeronerie(window, "Other", &messages);
    // Opening 2 now has the group's type and opening 3 its old one, so both are listed. The make
    // is the same for both and is named once.
    EXPECT_EQ(DenFeronerieFereastra(window), "French, Standard");
    EXPECT_EQ(MarcaFeronerieFereastra(window), "Zavora");
    ASSERT_EQ(messages.Count(), 1);
    // The sash that was left as it was is reported by the number of its opening.
    EXPECT_THAT(messages.Child(0)->Text().toStdString(), testing::HasSubstr("la ochiul 3. "));
    SchimbaGrupaFeronerie(window, "Gone", &messages);
    // A group that isn't in the table changes nothing, not even the name kept in the window.
    EXPECT_EQ(window.FGrupaFeronerieImplicita, "Other");
}

TEST_F(GeneralFunctions, SteelComesFromTheCutListBeforeTheRules) {
    // Reads the steel from the current row of the profiles, so the result also shows that the
    // bar's row was found before the rules were asked.
    struct TRules : TNeutralRules {
        TArrayOfTCodOtelDXF CoduriOtelDinProfil(TDataSet& profiles, TDataSet&, const TProfil&,
                                                const TLocProfil&) override {
            TArrayOfTCodOtelDXF steels(1);
            steels[0].Cod = profiles.FieldByName("Armaturi").AsString();
            return steels;
        }
    } rules;
    Engine.Rules.Set(&rules);
    TFereastraUsa& window = AddWindow(500, 500);
    window.FCodUnicElement = 7;
    TProfil bar;
    bar.Serie = SamplePvcSeries;
    bar.Cod = "B70.101";
    bar.Varianta = "White";
    bar.IDUnicProfil = 3;
    // The cut list is still empty, so the rules decide.
    EXPECT_EQ(ArmaturiProfil(bar, {.Ochi = window.FOchiuri[0]}).at(0).Cod, "OZ.30x28");

    TDataSet& cutList = Order.FcdsDimDebGen;
    cutList.Append();
    // The row is found by the window's code 7 and the bar's number 3. Its steels stand in columns
    // numbered from 0.
    for (const auto& [column, value] :
         std::initializer_list<std::pair<const char*, QVariant>>{{"PrimulCodUnicElement", 7},
                                                                 {"IDUnicProfil", 3},
                                                                 {"CodO0", "S0"},
                                                                 {"CodO1", "S1"},
                                                                 {"LungBaraO1", 6500}})
        cutList.FieldByName(column).SetValue(value);
    cutList.Post();
    const TArrayOfTCodOtelDXF steels = ArmaturiProfil(bar, {.Ochi = window.FOchiuri[0]});
    // The rules would give a single steel, so two can only come from the cut list. Lengths are
    // divided by 1000 on the way: 6500 becomes 6.5.
    ASSERT_EQ(steels.size(), 2u);
    EXPECT_EQ(steels[1].LungBara, 6.5);
}

TEST_F(GeneralFunctions, APredefinedShapeIsReadOnceUnderEitherName) {
    // The file has to be in the cache, since X without an ending is found as X.cfu there. Y has no
    // such file and is passed on as it is.
    Engine.DateCache().SaveFile("FormePredef\\X.cfu", "x");
    QStringList read;
    const auto open = [&](const QString& file) {
        read.append(file);
        return file == "X.cfu" ? std::make_unique<TComandaCFU>(Engine) : nullptr;
    };
    const auto order = GetCFUFormePredef(Engine, "X", open);
    // The same order comes back under the full name, and the list of files read shows that it
    // wasn't opened a second time.
    EXPECT_EQ(GetCFUFormePredef(Engine, "X.cfu", open), order);
    EXPECT_FALSE(GetCFUFormePredef(Engine, "Y", open));
    EXPECT_EQ(read, (QStringList{"X.cfu", "Y"}));
}
