/*
 * Divides openings of known outline and compares the places, sides, glass and light of the parts
 * with values worked out by hand. Most tests divide a fresh opening and read `Root()` and
 * `Child(n)`, which are looked up again after each division because the earlier children are gone.
 * Several run once for the rectangular and once for the shaped form, which must agree. The numbers
 * rest on the fixture's bars: the frame reaches 70 into the light and 55 to the glass, a mullion
 * 40 and 25 to each side of its axis.
 */
#include "engine/design/openings/opening_queries.h"
#include "engine/design/parts/mullions.h"
#include "engine/design/parts/window_mullions.h"
#include "engine/design/structure/division.h"
#include "engine/design/tests/opening_fixture.h"
#include "engine/model/mullions_by_id.h"

#include <numbers>

using Division = TOpeningTest;

TEST_F(Division, TheLastChildTakesWhatIsLeft) {
    for (const bool shaped : {false, true}) {
        ASSERT_TRUE(Divide(Make(1000, 1200, shaped), imVERTICAL, {300, 600}));
        // Places are measured from the opening's start, so 300 and 600 give two parts of 300 and
        // leave 1000 − 600 = 400.
        EXPECT_EQ(PlacesOfChildren(Root()), "0,0 300x1200;300,0 300x1200;600,0 400x1200");
        EXPECT_EQ(Child(2).FNrOchi, 4);
        // A child's bar carries the id of the mullion it is a copy of, which is how a child's side
        // leads back to the parent's mullion.
        EXPECT_EQ(Child(1).ProfilSt().IDUnicProfil, ProfilBandou(Root(), 0).IDUnicProfil);
        EXPECT_EQ(IndexBandou(Root(), Child(1).ProfilDr().IDUnicProfil), 1);
        EXPECT_EQ(Child(1).OchiStanga(), &Child(0));
        EXPECT_EQ(Child(2).OchiDreapta(), nullptr);
        EXPECT_NEAR(LungAproxBandou(Root(), 0), 1100, 1e-6);
        EXPECT_EQ(PozitieBandouOV90Grade(Root(), 1), ppVERTICAL);
    }
}

TEST_F(Division, ARefusedOneLeavesTheOpeningEmpty) {
    for (const bool shaped : {false, true}) {
        ASSERT_TRUE(Divide(Make(1000, 1200, shaped), imORIZONTAL, {400}));
        // At 1000 the mullion would lie on the outer edge. The earlier division is emptied before
        // this is found out, so neither the old parts nor new ones remain.
        EXPECT_FALSE(Divide(Root(), imVERTICAL, {1000}));
        // One less than the number of parts, hence −1 and not 0 for an opening without parts.
        EXPECT_EQ(NumarBandouri(Root()), -1);
        EXPECT_EQ(Window->FOchiuri.size(), 1u);
        EXPECT_THAT(DeterminaDimensiuniCotaGeam(Root()), IsAt(890, 1090));
    }
    EXPECT_EQ(Messages(), "");
}

TEST_F(Division, NoMullionRestsOnAFrenchOneOrOnWhatItRulesOut) {
    for (const bool shaped : {false, true}) {
        Mullion.TipProfil = "Stulp";
        Divide(Make(1000, 1200, shaped), imVERTICAL, {500});
        Mullion.TipProfil = "Bandou";
        // A level mullion would end on the French one at the left. The upright one below runs from
        // frame to frame beside it and is allowed.
        EXPECT_FALSE(Divide(Child(1), imORIZONTAL, {600}));
        EXPECT_TRUE(Divide(Child(1), imVERTICAL, {250}));
    }
    // A list of profile codes, one to a line; the frame's must be found although it is not the
    // first.
    Mullion.PrindereBndProfileEx = "Other\r\nToc";
    EXPECT_FALSE(Divide(Root(), imVERTICAL, {500}));
    EXPECT_EQ(Messages(),
              "Împărțirea nu se poate face pe ștulp!\nÎmpărțirea nu se poate face pe ștulp!\n"
              "Împărțirea cu bandoul Bandou nu se poate face pe profilul Toc!");
}

TEST_F(Division, ParallelLinesAreOrderedAndCrossingOnesRefused) {
    ASSERT_TRUE(Divide(Make(1000, 1200), imORIZONTAL, {800, 300}));
    EXPECT_EQ(PlacesOfChildren(Root()), "0,0 1000x300;0,300 1000x500;0,800 1000x400");

    // The first of these lies before the start of the first side.
    ASSERT_TRUE(
        Divide(Make({{{400, 0}}, {{800, 0}}, {{1200, 900}}, {{0, 900}}}), imVERTICAL, {600, 300}));
    // The left side falls from 400,0 to 0,900, so at 300 it is at 900 − 900 × 300 / 400 = 225,
    // where the first part begins. Positions count from the outline's left edge and not from the
    // top side's start.
    EXPECT_EQ(PlacesOfChildren(Root()), "0,225 300x675;300,0 300x900;600,0 600x900");

    // They would meet at 500,600, inside the opening, and so have no order in which they could
    // bound the parts.
    EXPECT_FALSE(
        Divide(Make(1000, 1200), {Line({300, 0}, {700, 1200}), Line({700, 0}, {300, 1200})}));
}

TEST_F(Division, LinesByDistanceAndAngleStandOnTheSelectedSide) {
    Make(1000, 1200).FFormaNereg->SelecteazaLaturaUrmatoare(); // the right one, from the top down
    // The points are only a filling: with this kind of division the line is placed by its distance
    // along the selected side and its angle to it.
    TImpartLat line = Line({}, {1, 1});
    line.Dim = 200;
    line.Unghi1 = 45;
    ASSERT_TRUE(ImparteOchiNeregDupaNr(*Window, 1, {line}, TTipImpNereg::tinLaturaUnghi));
    const TImpartLat& placed = *PImpartLatNereg(Root(), 0);
    EXPECT_THAT(placed.P1, IsAt(1000, 200));
    // From 1000,200 at 45 degrees the line drops as far as it runs, 1000, which takes it to the
    // corner at 0,1200.
    EXPECT_THAT(placed.P2, IsAt(0, 1200));
    EXPECT_NEAR(placed.Unghi1, 45, 1e-6);
    // It ends in a corner, which leaves no side without length.
    EXPECT_EQ(NumarLaturi(Child(0)), 4);
    EXPECT_EQ(NumarLaturi(Child(1)), 3);

    line.Unghi1 = 90;
    line.Dim = DimLaInceputulLaturii;
    ASSERT_TRUE(ImparteOchiNeregDupaNr(*Window, 1, {line}, TTipImpNereg::tinLaturaUnghi));
    // The nearest place is 70 for the frame and 40 for half the mullion, 110 in all, and leaves
    // the first part no light.
    EXPECT_EQ(PlacesOfChildren(Root()), "0,0 1000x110;0,110 1000x1090");
    EXPECT_FALSE(EOchiCuLuminaPeste0mm(Child(0)));

    EXPECT_FALSE(ImparteOchiNeregDupaNr(*Window, 1, {line}, TTipImpNereg::tinNu));
}

TEST_F(Division, AMullionAcrossACornerHidesTheSideBesideIt) {
    ASSERT_TRUE(Divide(Make(1000, 1000), {Line({30, 0}, {1000, 970})}));
    // Below it the 30 at the top and at the right are gone: the line runs on to the next sides.
    ASSERT_EQ(NumarLaturi(Child(0)), 3);
    EXPECT_THAT(Child(0).FFormaNereg->Latura()->P1(), IsAt(0, -30));
    EXPECT_THAT(Child(0).FFormaNereg->Latura()->P2(), IsAt(1030, 1000));
    // Its light lies between x = 70, y = 930 and y = x − 30 + 40 √2.
    const double leg = 930 - (40 + 40 * std::numbers::sqrt2);
    EXPECT_NEAR(SuprafataMP_GeamVizibil(Child(0)), leg * leg / 2e6, 1e-8);
}

TEST_F(Division, ASideThatShowsOnlyAtTheGlassCutsACornerOffThePanesBelow) {
    // Beside a gable's top: the mullion's face lies beyond it at the glass, and before it in the
    // light.
    Make({{{0, 600}}, {{600, 0}}, {{1200, 600}}, {{1200, 1600}}, {{0, 1600}}});
    ASSERT_TRUE(Divide(Root(), {Line({630, 0}, {630, 1})}));
    const double top = 55 * std::numbers::sqrt2;
    // Both slopes of the gable are at 45 degrees, so a frame of 55 lowers the top of the glass by
    // 55√2. The mullion's glass edge is at 630 − 25 = 605, just beyond the top at 600.
    EXPECT_THAT(DeterminaDimensiuniCotaGeam(Child(0)), IsAt(605 - 55, 1545 - top));
    // Dividing again must keep that cut corner: the upper pane now ends at 900 − 25 = 875 and has
    // the same top and width as before.
    ASSERT_TRUE(Divide(Child(0), {Line({0, 900}, {1, 900})}));
    EXPECT_THAT(DeterminaDimensiuniCotaGeam(*Child(0).OchiChildPozitie(ppSus)),
                IsAt(605 - 55, 875 - top));
}

TEST_F(Division, AMullionAtTheStepOfAnLRunsWithinItsOutline) {
    // The bar beside the step reaches from 530 to 600, and the mullion 40 to each side.
    const struct {
        double Place;
        const char* Children; ///< none where one face lies in that bar, and the other beside it
    } cases[] = {{490, "0,0 490x1000;490,0 510x1000"},
                 {500, ""},
                 {560, ""},
                 {580, "0,0 580x1000;580,0 420x1000"},
                 {600, "0,0 600x1000;600,400 400x600"},
                 {620, "0,0 620x1000;620,400 380x600"}};
    for (const auto& [place, children] : cases) {
        SCOPED_TRACE(place);
        Make(LOutline());
        // An empty text stands for a refusal. At 490 the right face just touches the bar, 490 + 40
        // = 530, and passes; at 500 it lies inside while the left one is still outside.
        EXPECT_EQ(Divide(Root(), {Line({place, 0}, {place, 1})}), *children != 0);
        EXPECT_EQ(PlacesOfChildren(Root()), children);
    }
    ASSERT_TRUE(Divide(Make(LOutline()), {Line({600, 0}, {600, 1})}));
    EXPECT_THAT(DeterminaDimensiuniCotaGeam(Child(0)), IsAt(600 - 55 - 25, 1000 - 2 * 55));
    EXPECT_THAT(DeterminaDimensiuniCotaGeam(Child(1)), IsAt(400 - 55 - 25, 600 - 2 * 55));
}

TEST_F(Division, AMullionThatFitsTheLightButNotTheInnerEdgeIsRefused) {
    // Only this width is changed, so the refusal hangs on it.
    Mullion.C_Int = 480;
    EXPECT_FALSE(ImparteOchiNereg(Make(1000, 1200), TTipImpNereg::tinDreapta,
                                  {Line({500, 0}, {500, 1})}, 1));
    EXPECT_FALSE(Root().EOchiImpartit());
}

TEST_F(Division, AHalfCircleIsCutIntoQuarters) {
    ASSERT_TRUE(Divide(Make(HalfCircleOutline()), imVERTICAL, {500}));
    // The glass: within the radius 445, 55 above the diameter and 25 beside the axis.
    const auto under = [](double x) {
        return (x * std::sqrt(445 * 445 - x * x) + 445 * 445 * std::asin(x / 445)) / 2;
    };
    const double reach = std::sqrt(445.0 * 445 - 55 * 55);
    for (const TOchi* quarter : Root().Ochiuri()) {
        EXPECT_NEAR(SuprafataMP(*quarter), std::numbers::pi / 16, 1e-8);
        EXPECT_NEAR(SuprafataMP_Geam(*quarter) * 1e6, under(reach) - under(25) - 55 * (reach - 25),
                    0.01);
        EXPECT_THAT(DeterminaDimensiuniCotaGeam(*quarter),
                    IsAt(reach - 25, std::sqrt(445.0 * 445 - 25 * 25) - 55));
    }
    // One end stands on the arch and the other on the straight diameter, so exactly one of the two
    // holds.
    EXPECT_NE(Capat1BandouPeBolta(Root(), 0), Capat2BandouPeBolta(Root(), 0));
}

TEST_F(Division, AnArchedTransomBulgesIntoOneChild) {
    // From right to left, so −1 is upwards. Its radius is 1300.
    ASSERT_TRUE(Divide(Make(1000, 1200), {Line({0, 400}, {1, 400}, -100)}));
    // The rise of 100 over a width of 1000 gives (500² + 100²) / 200 = 1300, and the centre is
    // 1200 below the chord. The upper part loses the segment that the lower one gains.
    const double segment = 1300 * 1300 * std::asin(5.0 / 13) - 500 * 1200;
    EXPECT_NEAR(SuprafataMP(Child(0)) * 1e6, 400'000 - segment, 0.01);
    EXPECT_NEAR(SuprafataMP(Child(1)) * 1e6, 800'000 + segment, 0.01);
    // The lower glass runs from the arch's top, 300 + 25, to 1145. The upper one is highest at its
    // sides, 445 from the centre line, where the mullion's upper face has the radius 1325.
    EXPECT_THAT(DeterminaDimensiuniCotaGeam(Child(1)), IsAt(890, 1145 - 325));
    EXPECT_THAT(DeterminaDimensiuniCotaGeam(Child(0)),
                IsAt(890, 1600 - std::sqrt(1325.0 * 1325 - 445 * 445) - 55));
}

TEST_F(Division, AGroupedArchRunsThroughTheOpeningsOnOneCircle) {
    Divide(Make(1000, 1200), imVERTICAL, {500});
    TImpartLat line = Line({0, 400}, {1, 400}, -100);
    line.IDGrupa = GenereazaIDGrupaBandou(*Window);
    ASSERT_TRUE(Divide(Root(), {line}, true));
    for (const TOchi* half : Root().Ochiuri()) {
        ASSERT_TRUE(half->EOchiImpartit());
        // Each half holds only a piece of the arch, yet both must keep the whole one's centre: 400
        // − 100 + 1300 = 1600.
        EXPECT_THAT(PImpartLatNereg(*half, 0)->PCentruCerc(), IsAt(500, 1600));
    }
    EXPECT_EQ(NumberOfMullions(Root()), 3);

    // No group with this id was made, and the line is not put in as a grouped one.
    line.IDGrupa = 99;
    EXPECT_FALSE(Divide(Child(0), {line}));
}

TEST_F(Division, AMullionOnTheJointOfFrameAndThresholdGivesEachChildItsOwn) {
    Make({{{0, 0}}, {{1500, 0}}, {{1500, 2000}}, {{600, 2000}, 0, 0, true}, {{0, 2000}}});
    // The mullion must not rest on the threshold. At 600 it stands exactly where threshold and
    // frame meet, and is accepted there.
    Mullion.PrindereBndProfileEx = "Prag";
    Root().FFormaNereg->LaturaDupaNr(3)->FProfil.Cod = "Prag";
    ASSERT_TRUE(Divide(Root(), imVERTICAL, {600}));
    EXPECT_EQ(NumarLaturi(Child(0)) + NumarLaturi(Child(1)), 8);
    EXPECT_EQ(Child(0).BottomPrCode() + " " + Child(1).BottomPrCode(), "Prag Toc");

    // Beside the joint one child has both bars, and glass of four sides all the same.
    ASSERT_TRUE(Divide(Root(), imVERTICAL, {1000}));
    EXPECT_EQ(PrLatColiniare_IDUnicProfil(Child(0), ppJos).size(), 2u);
    EXPECT_TRUE(FormaGeamEsteDreptunghi(Child(0)));
}

TEST_F(Division, AMullionsSteelReachesBothItsChildrenAndNoOtherBar) {
    for (const bool shaped : {false, true}) {
        Divide(Make(1000, 1200, shaped), imORIZONTAL, {400, 800});
        TCodOtelDXF steel;
        steel.Cod = "S1";
        SeteazaCodOtelLaBandou(Root(), 0, steel, true);
        // There are only mullions 0 and 1, so this must do nothing; the code of mullion 1 stays
        // empty, as the third check shows.
        SeteazaCodOtelLaBandou(Root(), 2, steel, true);
        EXPECT_EQ(Child(0).ProfilJos().CodOtel + Child(1).ProfilSus().CodOtel, "S1S1");
        EXPECT_EQ(Child(1).ProfilJos().CodOtel + Child(1).ProfilJos().Cod, "Bandou");
        EXPECT_EQ(Child(1).ProfilJos().IDUnicProfil, ProfilBandou(Root(), 1).IDUnicProfil);

        Window->FswModificat = false;
        // The same steel again, and a pressure too small to count, are no change and must not mark
        // the window.
        SeteazaCodOtelLaBandou(Root(), 0, steel, true);
        SeteazaPresiuneVantLaBandou(Root(), 0, 1e-7, 0);
        EXPECT_FALSE(Window->FswModificat);
        SeteazaPresiuneVantLaBandou(Root(), 0, 1e-5, 0);
        // A pressure that does count marks only the shaped window.
        EXPECT_EQ(Window->FswModificat, shaped);
    }
}
