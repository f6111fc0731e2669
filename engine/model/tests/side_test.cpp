/*
 * Checks corners, lengths and drawn ends of sides against figures worked by hand. Most tests build
 * an outline with MakeOutline, which computes the corners once; those that change a bar afterwards
 * compute them again before they compare. Y grows downwards, so the outlines run clockwise on the
 * drawing and the bottom side goes from right to left.
 */
#include "engine/model/side_corners.h"
#include "engine/model/tests/outlines.h"
#include "engine/testing/model_engine.h"

#include <numbers>

using std::numbers::pi;

class Side : public testing::Test {
protected:
    TModelEngine FEngine;
};

TEST_F(Side, TheContoursOfATriangleShrinkTowardsItsIncentre) {
    const auto shape = MakeOutline(FEngine, TriangleOutline());
    for (const auto& [level, depth] :
         {std::pair{cpInt, 50.0}, {cpGeam, 55}, {cpFalt, 62}, {cpTotal, 70}})
        for (const TLatura* side : shape->Laturi()) {
            // Moving all sides inwards by the same depth keeps the incentre and shrinks the
            // inscribed radius of 300: at 50 the scale is 250 / 300, so the side of 1500 becomes
            // 1250. The rebate's 62 is the inner edge at 50 plus the clearance of 12.
            const double scale = (300 - depth) / 300;
            EXPECT_THAT(side->P1C(level),
                        IsAt(300 + (side->FX - 300) * scale, 600 + (side->FY - 600) * scale));
            EXPECT_NEAR(side->LengthC(level), side->Length() * scale, 0.01);
        }
    EXPECT_EQ(shape->Latura()->Angle(), 53.1);
    EXPECT_EQ(shape->Latura()->Angle2(), 36.9);
}

TEST_F(Side, AReentrantCornerMovesAwayFromTheNotch) {
    const auto shape = MakeOutline(FEngine, LOutline());
    const TLatura& shelf = *shape->LaturaDupaNr(2);
    EXPECT_NEAR(shelf.FUnghi, 270, 1e-9);
    // The notch lies outside the outline, so the bar's edges move away from it: x from 600 to 530
    // and y from 400 to 470.
    EXPECT_THAT(shelf.P1C(cpTotal), IsAt(530, 470));
    EXPECT_THAT(shelf.P2C(cpTotal), IsAt(930, 470));
}

TEST_F(Side, AHalfCircleIsCutByTheBarOnItsDiameter) {
    const auto shape = MakeOutline(FEngine, HalfCircleOutline());
    const TLatura& arch = *shape->Latura();
    // At 70 the arch has the radius 430, and the bar on the diameter has its edge 70 above the
    // centre, which cuts the circle at 424.3 to either side.
    const double halfChord = std::sqrt(430 * 430 - 70 * 70);
    EXPECT_NEAR(arch.LengthProfile(), 500 * pi, 0.01);
    EXPECT_NEAR(arch.FUnghi, 90, 1e-9);
    EXPECT_THAT(arch.PMijlocPeBolta(), IsAt(500, 0));
    // A third of the arc is 60°, so the point is 500 × cos 60° = 250 left of the centre and 433
    // above it.
    EXPECT_THAT(arch.PLaDistDeP1PeBolta(500 * pi / 3), IsAt(250, 500 - 250 * std::sqrt(3)));
    EXPECT_THAT(arch.P1C(cpTotal), IsAt(500 - halfChord, 430));
    EXPECT_THAT(arch.P2C(cpTotal), IsAt(500 + halfChord, 430));
    EXPECT_NEAR(arch.HBoltaC(cpTotal), 360, 0.01);
    EXPECT_NEAR(arch.LengthProfileC(cpTotal), 2 * 430 * std::acos(70.0 / 430), 0.01);
    EXPECT_NEAR(arch.Margini(cpTotal).YMin, 70, 0.01);
}

TEST_F(Side, AnArchIsTheLongerArcAtTheLevelsWhereItExceedsAHalfCircle) {
    // A circle of radius 500, cut off 60 below its centre.
    const double halfChord = std::sqrt(500 * 500 - 60 * 60);
    const auto shape =
        MakeOutline(FEngine, {{{500 - halfChord, 560}, 560, 1}, {{500 + halfChord, 560}}});
    const TLatura& arch = *shape->Latura();
    EXPECT_NEAR(arch.LengthProfile(), 2 * 500 * std::acos(-60.0 / 500), 0.01);
    // The chord moves up with the depth while the centre stays: 10 below it at cpInt, still more
    // than a half circle, and 10 above it at cpTotal, already less.
    EXPECT_NEAR(arch.LengthProfileC(cpInt), 2 * 450 * std::acos(-10.0 / 450), 0.01);
    EXPECT_NEAR(arch.LengthProfileC(cpTotal), 2 * 430 * std::acos(10.0 / 430), 0.01);
}

TEST_F(Side, AnArchThatRunsIntoItsNeighboursHasLikeCornersAtBothEnds) {
    // The neighbours stay 70 deep. An arch of 70 just touches their edges, one of 90 misses them
    // and is placed as if it were 70, and one of 50 crosses each of them twice.
    for (const double archDepth : {70, 90, 50}) {
        const auto shape = MakeOutline(FEngine, RoundTopOutline());
        TLatura& arch = *shape->Latura();
        arch.FProfil.C_Total = archDepth;
        shape->CalculeazaPuncteInterioare();
        const double y = archDepth < 70 ? 500 - std::sqrt(450 * 450 - 430 * 430) : 500;
        EXPECT_THAT(arch.P1C(cpTotal), IsAt(70, y)) << archDepth;
        EXPECT_THAT(arch.P2C(cpTotal), IsAt(930, y)) << archDepth;
        EXPECT_EQ(arch.FUnghi, 180);
    }
}

TEST_F(Side, WhereNoEdgesMeetTheCornerIsTheStartMovedInwards) {
    // The outline turns back on itself at (1000, 0).
    const auto shape =
        MakeOutline(FEngine, {{{0, 0}}, {{1000, 0}}, {{600, 0}}, {{600, 500}}, {{0, 500}}});
    // Moved inwards, the two edges lie at y = 70 and y = −70 and never cross.
    EXPECT_THAT(shape->LaturaDupaNr(1)->P1C(cpTotal), IsAt(1000, -70));
}

TEST_F(Side, BarsOfAStraightRunAreCutAcrossAtTheirJoints) {
    const auto shape = MakeOutline(
        FEngine, {{{0, 0}}, {{1000, 0}}, {{1000, 800}}, {{400, 800}}, {{400, 800}}, {{0, 800}}});
    TLatura& first = *shape->LaturaDupaNr(2);
    TLatura& last = *shape->LaturaDupaNr(4); // after a side without length
    first.FProfil.CotaImbDr = 30;
    last.FProfil.CotaImbSt = 10;
    last.FProfil.C_Int = 20;
    shape->CalculeazaPuncteInterioare();
    EXPECT_EQ(last.LStColiniarPrima(), &first);
    // The cut is 30 back from the end at x = 400 and 50 in from y = 800. The other bar uses its
    // own values, 10 and 20, so the two ends need not meet.
    EXPECT_THAT(first.P2C(cpInt), IsAt(430, 750));
    EXPECT_THAT(last.P1C(cpInt), IsAt(390, 780));
}

TEST_F(Side, ASquareCutEndIsDrawnAgainstItsNeighbour) {
    const auto shape = MakeOutline(FEngine, RectangleOutline(1000, 800));
    TLatura& bottom = *shape->LaturaJos();
    bottom.FProfil.UnghiIntregSt = bottom.FProfil.UnghiIntregDr = true;
    bottom.FProfil.CotaImbStDesen = 70;
    bottom.FProfil.CotaImbDrDesen = 40;
    shape->CalculeazaPuncteInterioare();
    // The bottom starts at the right, so its start stops 70 short of x = 1000 and its end 40 short
    // of x = 0, at both depths alike.
    EXPECT_THAT(bottom.FP1Dsn, IsAt(930, 800));
    EXPECT_THAT(bottom.FP1DsnC_Total, IsAt(930, 730));
    EXPECT_THAT(bottom.FP2Dsn, IsAt(40, 800));
    EXPECT_THAT(bottom.FP2DsnC_Total, IsAt(40, 730));
    EXPECT_THAT(shape->LaturaSus()->FP2DsnC_Total, IsAt(930, 70));
}

TEST_F(Side, TheRebateTakesTheClearanceOfTheSashSideThatLiesOnIt) {
    // The bottom is two bars, so the rings differ in length.
    const auto frame =
        MakeOutline(FEngine, {{{0, 0}}, {{1000, 0}}, {{1000, 800}}, {{400, 800}}, {{0, 800}}});
    const auto sash = MakeOutline(FEngine, RectangleOutline(1000, 800));
    sash->LaturaSt()->FProfil.C_LuftSupCcv = 3;
    sash->LaturaSus()->FProfil.C_LuftSupCcv = 5;
    frame->CalculeazaPuncteInterioare(sash.get());
    // The left rebate lies at 62 + 3 = 65 and the top one at 62 + 5 = 67; the right and bottom
    // ones stay at 62, hence 938 and 738.
    EXPECT_THAT(frame->LaturaSt()->P1C(cpFalt), IsAt(65, 738));
    EXPECT_THAT(frame->LaturaSt()->P2C(cpFalt), IsAt(65, 67));
    EXPECT_THAT(frame->LaturaSus()->P2C(cpFalt), IsAt(938, 67));
}

TEST_F(Side, ASashLapsOverTheInnerContourAndKeepsItsCentre) {
    const auto inner = MakeOutline(FEngine, RoundTopOutline());
    const auto sash = MakeOutline(FEngine, RoundTopOutline());
    for (TLatura* side : sash->Laturi())
        side->FProfil.C_Buza = 20; // 8 more than the clearance
    inner->CalculeazaPuncteInterioareCcv_DeLaCotaInt(*sash);
    // The sash takes over its new corners first, because the height of its arch is measured from
    // them below.
    for (TLatura* side : sash->Laturi())
        side->SetP1(inner->LaturaPereche(*side)->FP1Ccv);
    EXPECT_THAT(sash->Latura()->P1(), IsAt(-8, 500));
    EXPECT_THAT(sash->LaturaDupaNr(2)->P1(), IsAt(1008, 1508));
    // The radius grows from 500 to 508 around the same centre, and the ends stay level with it, so
    // the height is the whole radius.
    EXPECT_NEAR(HBoltaCcv_DeLaCotaInt(*inner->Latura(), *sash->Latura()), 508, 0.01);
}
