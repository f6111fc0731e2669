/*
 * Checks measuring, changing, labelling and limiting of glass on small windows built by the
 * fixture. Expected sizes are worked out by hand from the fixture's profiles: from the outer edge
 * of a frame the glass begins 55 in and the visible light 70 in. Rectangles, shapes and arches are
 * all held to these two distances. The later tests use the same window for accessories, barcodes,
 * a replacement that has to be undone, and the catalogue's limits with a stand-by script.
 */
#include "engine/design/glass/opening_glass.h"
#include "engine/design/hardware-sets/sash_set.h"
#include "engine/design/openings/contours.h"
#include "engine/design/openings/glazing.h"
#include "engine/design/openings/opening_measures.h"
#include "engine/design/tests/opening_fixture.h"
#include "engine/model/accessories.h"
#include "engine/testing/neutral_rules.h"

#include <numbers>

using OpeningGlass = TOpeningTest;

// Each size is expected twice, from a plain rectangle and from the same outline held as a shape,
// because the two keep the glass difference in different places.
TEST_F(OpeningGlass, ARectangleMeasuresTheSameInBothForms) {
    for (const bool shaped : {false, true}) {
        SCOPED_TRACE(shaped);
        Divide(Make(1654, 1484, shaped), imVERTICAL, {600});
        TOchi& inSash = *Hang(Child(1))->Ochi();
        EXPECT_THAT(TopLeft(inSash), IsAt(612, 42));
        EXPECT_NEAR(FaltWidth(Child(1)), 960, 0.001);
        EXPECT_NEAR(FaltHeight(Child(1)), 1360, 0.001);
        EXPECT_NEAR(Lumina_Width(Child(1)), 844, 0.001);
        EXPECT_NEAR(Lumina_Width(Child(0)), 490, 0.001);
        EXPECT_EQ(CalculeazaDimFalt(Child(1)).Propriu, (TDimFalt{960, 960, 1360, 1360}));
        EXPECT_EQ(CalculeazaDimFaltMin(Child(1)).FFH, 1360);

        // The difference counts on both sides: 3 takes 6 off, 520 to 514, and -1.5 adds 3. Zero
        // comes last, as the areas below expect the plain sizes again.
        for (const double difference : {3.0, -1.5, 0.0}) {
            for (TOchi* glazed : {&Child(0), &inSash}) {
                glazed->FDifC_Geam = difference;
                SeteazaC_GeamConformGrosimeTermopanDinConsum(*glazed);
            }
            const double less = 2 * difference;
            EXPECT_TRUE(
                DeterminaDimensiuniCotaGeam(Child(0)).SimilarTo({520 - less, 1374 - less}, 0.001));
            EXPECT_TRUE(
                DeterminaDimensiuniCotaGeam(inSash).SimilarTo({874 - less, 1274 - less}, 0.001));
        }
        EXPECT_NEAR(SuprafataMP_Geam(inSash), 0.874 * 1.274, 1e-9);
        EXPECT_NEAR(PerimetruML_GeamVizibil(Child(0)), 2 * (0.49 + 1.344), 1e-9);
        // Neither has glass of its own: one holds a sash and the other is divided.
        EXPECT_EQ(SuprafataMP_Geam(Child(1)) + SuprafataMP_Geam(Root()), 0);
    }
}

TEST_F(OpeningGlass, ContoursAgreeWithClosedForms) {
    // A triangle shrinks about the centre of its inscribed circle.
    Make(TriangleOutline());
    // The sides 900, 1200 and 1500 have an inscribed circle of radius 300. Glass 55 in leaves 245
    // of it, so the pane is 980 by 735; the light, 70 in, keeps 230/300 of the perimeter of 3.6 m.
    EXPECT_THAT(DeterminaDimensiuniCotaGeam(Root()), IsAt(1200 * 245 / 300.0, 900 * 245 / 300.0));
    EXPECT_NEAR(PerimetruML_GeamVizibil(Root()), 3.6 * 230 / 300, 1e-8);

    Make(LOutline());
    // The notch keeps its 400 by 400, since its sides and the outer ones move the same 55 in the
    // same direction.
    EXPECT_NEAR(SuprafataMP_Geam(Root()), 0.89 * 0.89 - 0.16, 1e-8);

    SetDifC_Geam(Make(RoundTopOutline()), 5);
    // With the difference of 5 the glass begins 60 in: the width is 1000 - 120 = 880, the radius
    // 500 - 60 = 440, and 940 remains of the straight part.
    EXPECT_NEAR(SuprafataMP_Geam(Root()), 0.88 * 0.94 + std::numbers::pi * 0.44 * 0.44 / 2, 1e-6);
    EXPECT_THAT(DeterminaDimensiuniCotaGeam(Root()), IsAt(880, 1380));
    EXPECT_TRUE(FormaGeamEsteCuBolta(Root()));
    EXPECT_NEAR(GlassWidth(Root()), 890, 0.01); // the level, not the pane
}

TEST_F(OpeningGlass, ASideThatIsShorterThanItsBarIsDeepHasNoEdgeAtThePane) {
    // A gable's end: 60 high on the left, and rising by 3 in 4.
    Make({{{0, 900}}, {{1200, 0}}, {{1200, 960}}, {{0, 960}}});
    const double top = 900 + 55 * 1.25; // of the slope's glass line at X = 0
    // The slope's glass line starts at 968.75 and is still at 927.5 where the left one stands, X =
    // 55, below the bottom line at 905. The left edge thus vanishes, and slope and bottom meet at
    // X = 85: the pane is 1060 by 795.
    EXPECT_THAT(DeterminaDimensiuniCotaGeam(Root()),
                IsAt(1145 - (top - 905) / 0.75, 905 - (top - 1145 * 0.75)));

    // An arch of the radius 1300 on sides of 50
    Make({{{0, 100}, 100, 1}, {{1000, 100}}, {{1000, 150}}, {{0, 150}}});
    // The centre lies 1300 below the crown. The glass has the radius 1245 and its bottom line is
    // 1205 from the centre, so the arc meets the bottom before it reaches the sides, and the
    // height is 1245 - 1205 = 40.
    const double halfWidth = std::sqrt(1245.0 * 1245 - 1205 * 1205);
    EXPECT_THAT(DeterminaDimensiuniCotaGeam(Root()), IsAt(2 * halfWidth, 40));
    EXPECT_NEAR(GlassWidth(Root()), 2 * halfWidth, 0.01);
    EXPECT_NEAR(Lumina_Width(Root()), 2 * std::sqrt(1230.0 * 1230 - 1220 * 1220), 0.01);
}

TEST_F(OpeningGlass, AnAccessoryShortensItAtTheTopForAsLongAsItIsThere) {
    TAccesoriu vent;
    vent.NrOchi1 = Make(1000, 1200).FNrOchi;
    vent.PozitieFerUsa = 1;
    vent.TipAccesoriu = TTipAccesoriu::GrilaVentSusTerm;
    vent.DifC_GeamAccSus = 80;
    Window->Accesorii().AddSimple(vent);
    SeteazaC_GeamConformGrosimeTermopanDinConsum(Root());
    // The height of 1200 less 110 is 1090, and the accessory takes another 80. The width stays.
    EXPECT_THAT(DeterminaDimensiuniCotaGeam(Root()), IsAt(890, 1010));
    EXPECT_TRUE(
        TipuriAccesoriiCuDesenGenericDirectPeAcestOchi(Root()).Tipuri.Contains(vent.TipAccesoriu));

    Window->Accesorii().DeleteSimpleTheLast();
    // Needed after the removal as well: the size follows the list of accessories when this is
    // called.
    SeteazaC_GeamConformGrosimeTermopanDinConsum(Root());
    EXPECT_THAT(DeterminaDimensiuniCotaGeam(Root()), IsAt(890, 1090));
}

TEST_F(OpeningGlass, DegenerateOutlinesEndWithFiniteSizes) {
    // In turn: a repeated corner, a side that doubles back, a circle 80 across that is narrower
    // than its two bars, a line, and a point.
    const TOutline outlines[] = {{{{0, 0}}, {{900, 0}}, {{900, 0}}, {{900, 900}}, {{0, 900}}},
                                 {{{0, 0}}, {{900, 0}}, {{400, 0}}, {{400, 900}}, {{0, 900}}},
                                 {{{0, 40}, 40, 1}, {{80, 40}, 40, 1}},
                                 {{{0, 0}}, {{900, 0}}},
                                 {{{5, 5}}}};
    for (const TOutline& outline : outlines) {
        Make(outline);
        Divide(Root(), imVERTICAL, {Root().FWidth / 3});
        Hang(*Window->FOchiuri.back());
        // One sum is enough, because an infinite or undefined term can't be cancelled by the
        // others.
        for (const TOchi* opening : Window->FOchiuri)
            EXPECT_TRUE(std::isfinite(SuprafataMP_Geam(*opening) +
                                      DeterminaDimensiuniCotaGeam(*opening).X +
                                      FaltWidth(*opening) + CentruDeGreutateGeam(*opening).Y));
    }
}

TEST_F(OpeningGlass, ItsBarcodeNamesOfferPieceAndFilling) {
    Divide(Make(1200, 1000), imVERTICAL, {400, 800});
    Window->FCodUnicElement = 7;
    EXPECT_EQ(CodBareUmplutura(Child(2), 1234, 1, false), "T000123400703");
    // The offer has ten digits and loses its first. The piece is 1228 + 7 - 1 = 1234, which takes
    // four places instead of three.
    EXPECT_EQ(CodBareUmplutura(Child(0), 1234567890, 1228, true), "234567890123401");
    EXPECT_EQ(CodBareUmplutura(Child(0), 1234567890, 1, false), "T456789000701");
}

TEST_F(OpeningGlass, AChangeThatNoHardwareCarriesGivesEachItsOwnBack) {
    Divide(Make(1654, 1484), imVERTICAL, {600});
    TOchi& inSash = *Hang(Child(1))->Ochi();
    SchimbaSimpluTermopan(Child(0), Glass("Frosted"));
    const auto names = [&] { return Child(0).DenTermopan() + " " + inSash.DenTermopan(); };

    // Only the glass named Plain is replaced, so the frosted light beside the sash stays.
    SchimbaTermopan(Root(), Glass("Triple", 30), "Plain");
    EXPECT_EQ(names(), "Frosted Triple");
    EXPECT_EQ(ListaTermopaneDimPeste0mm(Root(), tctInCcv).size(), 1u);

    // No name is given here, so the frosted light is replaced too before the sash fails. Both
    // glasses and the sash's set must come back.
    EXPECT_THROW(SchimbaTermopan(Root(), Glass("Armoured", 150)), Exception);
    EXPECT_EQ(names(), "Frosted Triple");
    EXPECT_EQ(Child(1).OpeningSet(), "Standard");
    EXPECT_EQ(CantitateArtFeroInSet(Child(1), "ZB.080"), 1);
}

TEST_F(OpeningGlass, ThePaneIsCheckedAgainstTheCataloguesLimits) {
    // From 150 by 150 to 2200 by 3200.
    const auto verdict = [&](double width, double height) {
        // Adds 55 for each side, so that the pane has exactly the size asked for.
        Make(width + 110, height + 110).FTermopan.Denumire = "4-16-4 LowE";
        return VerificaDimensiunileTermopanului(Root());
    };
    EXPECT_EQ(verdict(2200, 150), "");
    EXPECT_EQ(verdict(3200, 2200), "");
    EXPECT_EQ(verdict(2300, 2300), "Ochiul 1 are înălțimea prea mare pentru \"4-16-4 LowE\"");
    Engine.ChangeRows("TipuriUmplutura.cds", "Cod_Mag = 'T24.LE'", {{"SePoateRoti", ""}});
    // Turned, 2201 by 1000 would fit; with the mark removed, one over the width is enough to fail.
    EXPECT_EQ(verdict(2201, 1000), "Ochiul 1 are lățimea prea mare pentru \"4-16-4 LowE\"");

    Engine.ChangeRows("TipuriUmplutura.cds", "Cod_Mag = 'T24.LE'", {{"CodScriptVerif", "CHECK"}});
    // The same pane is still too wide, but the script's message takes precedence.
    EXPECT_EQ(verdict(2201, 1000), "Nu există scriptul: CHECK");

    struct : TNeutralRules {
        TGlassScriptResult ExecuteGlassScript(TDataSet&, TDataSet&,
                                              const TGlassScriptInput& pane) override {
            // With no error set, the weight is the warning and becomes the verdict: 2 square
            // metres at 20 kg each.
            return {0, "seen", "", "", QString::number(pane.Weight) + " kg", "heavy", "", ""};
        }
    } rules;
    Engine.Rules.Set(&rules);
    Engine.AddRows("ScriptPretTermopan.cds", "Cod: CHECK");
    EXPECT_EQ(verdict(2000, 1000), "Geam 1: 40 kg");
    EXPECT_EQ(Root().FObsOchi, "seen");
    EXPECT_TRUE(Window->FMsgBlockSave_Rezistenta.Contains("heavy"));
}
