/*
 * Checks the lengths and angles at which bars are cut, against values worked out from plain
 * geometry. The sides of an outline go through CuttingLengths, and mullions through LungimeBruta,
 * UnghiuriDebitare and the C_Dif functions. The tests change joints, lips and widths directly on
 * the profiles of a shape before they ask for the cut. Frame bars are 70 wide unless a test sets
 * another C_Total. Y grows downwards, and the sides follow each other clockwise from the first
 * point.
 */
#include "engine/core/settings/settings.h"
#include "engine/design/joints/side_cutting.h"
#include "engine/design/shapes/division_cutting.h"
#include "engine/model/shape_queries.h"
#include "engine/model/tests/outlines.h"
#include "engine/testing/model_engine.h"

#include <numbers>

/// With corners of 225° and 135° at the ends of its slope.
static TOutline SlantedStepOutline() {
    return {{{0, 0}}, {{600, 0}}, {{600, 400}}, {{1000, 800}}, {{1000, 1400}}, {{0, 1400}}};
}

class Cutting : public testing::Test {
protected:
    /// A mullion that is 80 wide, laid across a shape.
    static TImpartLat Mullion(const TFormaNereg& shape, TPointD from, TPointD to, double arch = 0) {
        TImpartLat line;
        line.P1 = from;
        line.P2 = to;
        line.SetHBolta(arch);
        // C_Total counts from the axis to one face, so 40 makes the bar 80 wide.
        line.Profil.C_Total = 40;
        // Cuts one face, or the axis, with the sides of the shape: cp0 takes their outer edge and
        // cpTotal their inner one. The line has to meet the outline, as value() throws if there is
        // no result.
        const auto ends = [&](TDirBandou face, TTipCotaProfil onOutline) {
            return IntersecteazaDreaptaCuLaturile(*shape.Latura(), onOutline,
                                                  DreaptaSauCercDinImpartire(line, face, cpTotal))
                .value();
        };
        line.Ax() = ends(dbndAx, cp0);
        line.St = line.St0 = ends(dbndSt, cp0);
        line.Dr = line.Dr0 = ends(dbndDr, cp0);
        // These two end on the inner edges of the frame, so they bound the light. The lines above
        // run to the outline.
        line.StT = ends(dbndSt, cpTotal);
        line.DrT = ends(dbndDr, cpTotal);
        return line;
    }

    TModelEngine FEngine;
};

TEST_F(Cutting, ATrianglesBarsAreMitredAtHalfItsAngles) {
    const auto shape = MakeOutline(FEngine, TriangleOutline());
    const TCuttingLengths cut = CuttingLengths(*shape->Latura(), false, 3).value();
    // The halves of its angles have the tangents 1/2 and 1/3.
    EXPECT_NEAR(cut.Unghi1, 26.565, 0.001);
    EXPECT_NEAR(cut.Unghi2, 18.435, 0.001);
    // The 3 for welding is measured square to the cut, so along the bar it is 3 / sin of the half
    // angle. With the tangents 1/2 and 1/3 the sines are 1/√5 and 1/√10.
    EXPECT_NEAR(cut.Lung, 1500 + 3 * std::sqrt(5) + 3 * std::sqrt(10), 0.01);
    EXPECT_NEAR(cut.LungT, cut.Lung, 0.01);
    // On the inner edge each end loses 70 / tan of its half angle, which is 2 * 70 and 3 * 70.
    EXPECT_NEAR(cut.LungInterior, cut.Lung - 2 * 70 - 3 * 70, 0.01);
}

TEST_F(Cutting, AtAReentrantCornerTheTipIsOnTheInside) {
    const auto shape = MakeOutline(FEngine, LOutline());
    const TCuttingLengths cut = CuttingLengths(*shape->LaturaDupaNr(2), false, 0).value();
    // Half of the inside angle of 270°.
    EXPECT_NEAR(cut.Unghi1, 135, 1e-9);
    EXPECT_NEAR(cut.Lung, 400, 0.01);
    EXPECT_NEAR(cut.LungUnCap, 470, 0.01);
    // The inner edge begins 70 before the outer one at the re-entrant corner and ends 70 before it
    // at the other corner. Both edges are therefore 400 long, but from tip to tip the bar needs
    // 470.
    EXPECT_NEAR(cut.LungT, 470, 0.01);
    EXPECT_NEAR(cut.LungInterior, 400, 0.01);

    shape->LaturaDupaNr(2)->FProfil.C_BuzaBaza = 20;
    const TCuttingLengths withLip = CuttingLengths(*shape->LaturaDupaNr(2), false, 0).value();
    // The same lip makes the bar shorter at the re-entrant corner and longer at the ordinary one.
    EXPECT_NEAR(withLip.C_DifSt, -20, 0.01);
    EXPECT_NEAR(withLip.C_DifDr, 20, 0.01);
}

TEST_F(Cutting, BarsOfTwoDepthsShareTheirCut) {
    const auto shape = MakeOutline(FEngine, SlantedStepOutline());
    shape->LaturaDupaNr(1)->FProfil.C_Total = shape->LaturaDupaNr(3)->FProfil.C_Total = 80;
    // The cut keeps its angle but shifts to pass through the inner corner. Along the bar that is
    // 10 / sin 45°. What one bar gains the other loses, and the sign turns between a corner of
    // 225° and one of 135°.
    const double share = 10 * std::numbers::sqrt2; // of the 10 that one is deeper
    const TCuttingLengths slope = CuttingLengths(*shape->LaturaDupaNr(2), false, 0).value();
    EXPECT_NEAR(CuttingLengths(*shape->LaturaDupaNr(1), false, 0)->C_DifDr, -share, 0.01);
    EXPECT_NEAR(slope.C_DifSt, share, 0.01);
    EXPECT_NEAR(slope.C_DifDr, -share, 0.01);
    EXPECT_NEAR(CuttingLengths(*shape->LaturaDupaNr(3), false, 0)->C_DifSt, share, 0.01);

    // Beside an arch the cut runs from corner to corner.
    const auto halfCircle = MakeOutline(FEngine, HalfCircleOutline());
    halfCircle->LaturaDupaNr(1)->FProfil.C_Total = 80;
    halfCircle->CalculeazaPuncteInterioare();
    EXPECT_NEAR(CuttingLengths(*halfCircle->LaturaDupaNr(1), false, 0)->Lung, 1000, 0.01);
}

// The same CotaImbDr of 70 makes a bar longer where it ends at a re-entrant corner and shorter
// where it ends at an ordinary one. In the L, side 1 therefore becomes 470 and side 2 becomes 330.
// At a corner of 45° off the straight line the 70 counts as 70 / sin 45°.
TEST_F(Cutting, ASquareBarThatEndsOnTheNextOneRunsOnPastAStep) {
    const double root2 = std::numbers::sqrt2;
    struct {
        TOutline Outline;
        int Side;
        double Lung, LungInterior, LungT;
    } const cases[] = {
        {LOutline(), 1, 400 + 70, 400 + 70, 400 + 70},
        {LOutline(), 2, 400 - 70, 400 - 70, 400 - 70},
        // Its end lies along the slope, at 45°.
        {SlantedStepOutline(), 1, 400 + 70 * root2, 400 + 70 * root2 - 70, 400 + 70 * root2},
        // This one begins along the upright, and ends on the next upright.
        {SlantedStepOutline(), 2, 330 * root2, 330 * root2, 330 * root2 + 70}};
    for (const auto& each : cases) {
        const auto shape = MakeOutline(FEngine, each.Outline);
        for (TLatura* side : shape->Laturi()) {
            side->FProfil.UnghiIntregSt = side->FProfil.UnghiIntregDr = true;
            side->FProfil.CotaImbDr = 70;
        }
        const TCuttingLengths cut =
            CuttingLengths(*shape->LaturaDupaNr(each.Side), false, 0).value();
        EXPECT_NEAR(cut.Lung, each.Lung, 0.01);
        EXPECT_NEAR(cut.LungInterior, each.LungInterior, 0.01);
        EXPECT_NEAR(cut.LungT, each.LungT, 0.01);
    }
}

TEST_F(Cutting, JointsAndLipsChangeTheLength) {
    const auto shape = MakeOutline(FEngine, RectangleOutline(1000, 800));
    TLatura& top = *shape->Latura();
    top.FProfil.C_BuzaBaza = 20;
    top.FProfil.UnghiIntregSt = top.FProfil.PrindereMecSt = true;
    top.FProfil.CotaImbSt = 45;
    top.LDr()->FProfil.C_Total = 60;
    const TCuttingLengths cut = CuttingLengths(top, false, 3).value();
    EXPECT_NEAR(cut.Unghi1, 90, 1e-9);
    EXPECT_NEAR(cut.C_DifSt, -45, 0.01);
    // The start is fixed mechanically, so the 3 for welding isn't added there.
    EXPECT_EQ(cut.C_SuduraSt, 0);
    // The lip gives 20, and the neighbour, 60 against 70, gives the other 10.
    EXPECT_NEAR(cut.C_DifDr, 20 + 10, 0.01);
    EXPECT_NEAR(cut.Lung, 1000 - 45 + 30 + 3 * std::sqrt(2), 0.01);
}

TEST_F(Cutting, ASquareCutOrAFoldAddsNothingForADeeperNeighbour) {
    // The sine of 0°, 180° and 360° is zero, so a share found as 10 / sin would have no finite
    // value there. Only CotaImb counts in these four cases, not the lip of 20 or the difference of
    // 10.
    for (const double corner : {0.0, 90.0, 180.0, 360.0}) {
        const TEndCorrection end = CorectieCapat(
            {.UnghiIntreg = corner, .Unghi = 90, .CotaImb = 5, .C_BuzaBaza = 20, .DifC_Total = 10});
        EXPECT_NEAR(end.C_Dif, -5, 1e-9) << corner;
    }
}

TEST_F(Cutting, AnArchIsCutSquareAndLongerOrAtItsMitre) {
    FEngine.SetariOV().SetariDiverse_edtAdausLaBolte = 250;
    const auto shape = MakeOutline(FEngine, HalfCircleOutline());
    const TLatura& arch = *shape->Latura();
    const TCuttingLengths toBend = CuttingLengths(arch, false, 3).value();
    EXPECT_EQ(toBend.Unghi1, 90);
    // Half a circle of radius 500, with the allowance for bending and the 3 for welding at both
    // ends. The cut is square, so the 3 counts as it is.
    EXPECT_NEAR(toBend.Lung, 500 * std::numbers::pi + 2 * 250 + 2 * 3, 0.01);

    // The inner edges meet 70 above the base, where the inner arc of radius 430 is about 424.3
    // from the centre. From the outer corner at 500 the cut goes 75.7 in and 70 up, or about
    // 42.75°.
    const double mitre =
        std::atan2(70, 500 - std::sqrt(430 * 430 - 70 * 70)) * 180 / std::numbers::pi;
    EXPECT_NEAR(UnghiDebitareSt(*arch.LDr(), false), mitre, 0.001);
    EXPECT_NEAR(UnghiDebitareDr(*arch.LDr(), false), mitre, 0.001);
    // The arch starts upright from the base, so its share is what remains of the 90°.
    EXPECT_NEAR(UnghiDebitareSt(arch, true), 90 - mitre, 0.001);
    EXPECT_NEAR(UnghiDebitareDr(arch, true), 90 - mitre, 0.001);
}

// The 70 from CotaImbDr is taken off only where a bar really ends on another. At the first ridge
// the bars enclose 180° - 2 * 5.711°, and half of that is 90 - 5.711. The flat slopes turn by only
// about 0.57°, so their ends stay square. At the start of a slope the cut follows the upright
// beside it, which gives 95.711° at the first ridge.
TEST_F(Cutting, SquareBarsThatNearlyRunOnIntoEachOtherAreMitred) {
    struct {
        TOutline Outline;
        int Side;
        double Lung, Unghi1, Unghi2;
    } const cases[] = {{RoundTopOutline(), 1, 1000 - 70, 90, 90},
                       {RoundTopOutline(), 3, 1000, 90, 90},
                       // A ridge between slopes of 1 in 10, or 5.711°
                       {{{{0, 100}}, {{1000, 0}}, {{2000, 100}}, {{2000, 1300}}, {{0, 1300}}},
                        0,
                        std::hypot(1000, 100),
                        95.711,
                        90 - 5.711},
                       // Slopes of 1 in 200, or 0.286°, count as one line.
                       {{{{0, 5}}, {{1000, 0}}, {{2000, 5}}, {{2000, 1300}}, {{0, 1300}}},
                        0,
                        std::hypot(1000, 5),
                        90.286,
                        90},
                       // The first ridge upside down, as a step
                       {{{{0, 0}}, {{1000, 100}}, {{2000, 0}}, {{2000, 1300}}, {{0, 1300}}},
                        0,
                        std::hypot(1000, 100),
                        90 - 5.711,
                        90 + 5.711}};
    for (const auto& each : cases) {
        const auto shape = MakeOutline(FEngine, each.Outline);
        for (TLatura* side : shape->Laturi()) { // each ends on the one after it
            side->FProfil.UnghiIntregSt = side->FProfil.UnghiIntregDr = true;
            side->FProfil.CotaImbDr = 70;
        }
        const TCuttingLengths cut =
            CuttingLengths(*shape->LaturaDupaNr(each.Side), false, 0).value();
        EXPECT_NEAR(cut.Lung, each.Lung, 0.01);
        EXPECT_NEAR(cut.Unghi1, each.Unghi1, 0.001);
        EXPECT_NEAR(cut.Unghi2, each.Unghi2, 0.001);
    }
}

TEST_F(Cutting, AMullionAcrossASlopeIsCutOnItsLongerFace) {
    const auto shape = MakeOutline(FEngine, TriangleOutline());
    const TImpartLat line = Mullion(*shape, {400, 300}, {400, 900});
    // The light is 742.5 high at X = 0 and loses 3 in 4.
    EXPECT_NEAR(LungimeBruta(line, true, 100), 742.5 - 0.75 * 440, 0.01);
    EXPECT_NEAR(LungimeBruta(line, false, 100), 742.5 - 0.75 * 360, 0.01);
    const TUnghiuriDebBandou angles = UnghiuriDebitare(line);
    // The slope of 3 in 4 is 36.87°, which one face adds to its 90°. The other face has 180 -
    // 126.87 = 53.13.
    EXPECT_NEAR(angles.Unghi1St, 126.87, 0.01);
    EXPECT_FALSE(angles.UnghiuriSt);
    EXPECT_NEAR(angles.Unghi1, 53.13, 0.01);
    EXPECT_NEAR(angles.Unghi2, 90, 0.01);
    EXPECT_FALSE(Unghi1TaiereEste45sau90(line, 0.1));
    EXPECT_TRUE(Unghi2TaiereEste90sau270(line, 0.1));
    // The 20 lies square to the cut, and the sine of 53.13° is 0.8, so it takes 25 along the bar.
    EXPECT_NEAR(Dif1_LungimeBruta_LungDebitare(line, angles.Unghi1), 20 / 0.8, 0.01);
}

TEST_F(Cutting, ADiagonalIsPointedAtBothCorners) {
    const auto shape = MakeOutline(FEngine, RectangleOutline(1000, 1000));
    const TUnghiuriDebBandou angles = UnghiuriDebitare(Mullion(*shape, {0, 0}, {1000, 1000}));
    for (const double angle : {angles.Unghi1St, angles.Unghi1Dr, angles.Unghi2St, angles.Unghi2Dr})
        EXPECT_NEAR(angle, 135, 0.01);
}

TEST_F(Cutting, AMullionOnTheJointOfTwoBarsRunsThroughToTheOutline) {
    const auto shape =
        MakeOutline(FEngine, {{{0, 0}}, {{1000, 0}}, {{1000, 800}}, {{400, 800}}, {{0, 800}}});
    const TImpartLat down = Mullion(*shape, {400, 0}, {400, 800});
    const TImpartLat up = Mullion(*shape, {400, 800}, {400, 0});
    for (const TImpartLat& line : {down, up}) {
        EXPECT_TRUE(line.IntJosSt2PeProfileColiniare());
        EXPECT_FALSE(line.IntSusDr1PeProfileColiniare());
        // The bar loses 70 only at the top. Below it runs through the joint to the outline,
        // whichever way its line was drawn.
        EXPECT_NEAR(LungimeBruta(line, true, 0), 730, 0.01);
        EXPECT_NEAR(UnghiuriDebitare(line).Unghi1, 90, 0.01);
        EXPECT_NEAR(UnghiuriDebitare(line).Unghi2, 90, 0.01);
    }
    EXPECT_EQ(C_DifSt(down), -50);
    EXPECT_EQ(C_DifDr(down), 0);
}

TEST_F(Cutting, AnEndKeepsItsFixingWhereverTheLineBegins) {
    const auto shape = MakeOutline(FEngine, RectangleOutline(1000, 800));
    const std::pair<TPointD, TPointD> places[] = {{{400, 0}, {400, 800}}, {{1000, 300}, {0, 300}}};
    for (const auto& [topOrRight, other] : places) {
        TImpartLat line = Mullion(*shape, topOrRight, other);
        TImpartLat back = Mullion(*shape, other, topOrRight);
        // C_Bandou1 belongs to the top or right end and C_Bandou2 to the other, wherever P1 lies.
        // The usual -50 becomes -47 or -40, and changes sides when the line is turned round.
        line.Profil.C_Bandou1 = back.Profil.C_Bandou1 = -3;
        line.Profil.C_Bandou2 = back.Profil.C_Bandou2 = -10;
        EXPECT_EQ(std::pair(C_DifSt(line), C_DifDr(line)), std::pair(-47.0, -40.0));
        EXPECT_EQ(std::pair(C_DifSt(back), C_DifDr(back)), std::pair(-40.0, -47.0));
        // The line back begins at the end with -10, so the usual 20 grows to 30.
        EXPECT_EQ(Dif1_LungimeBruta_LungDebitare(back, 90), 30);
    }
}

TEST_F(Cutting, TheFacesOfAnArchedTransomShareItsCentre) {
    const auto shape = MakeOutline(FEngine, RectangleOutline(800, 1000));
    // A chord of 800 with a rise of 200 has the radius (400² + 200²) / (2 * 200) = 500. The faces
    // then have 540 and 460, and meet the frame's inner edges 330 beside the centre.
    const TImpartLat line = Mullion(*shape, {0, 400}, {800, 400}, 200); // about (400, 700)
    EXPECT_THAT(line.StT.P1, IsAt(70, 700 - std::sqrt(540 * 540 - 330 * 330)));
    EXPECT_THAT(line.DrT.P2, IsAt(730, 700 - std::sqrt(460 * 460 - 330 * 330)));
    // The axis is measured up to the outline, as 2 * 500 * asin(400 / 500), and the 100 is added
    // at both ends.
    EXPECT_NEAR(LungimeBruta(line, true, 100), 1000 * std::asin(0.8) + 200, 0.01);
}
