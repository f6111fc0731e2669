/*
 * Checks the measures, side positions, changes, crossings and predefined shapes of outlines,
 * including degenerate ones. A test lists corners with an optional arch height and direction, has
 * MakeOutline build the shape on the fixture's engine, changes or queries it, and compares points
 * or numbers worked out by hand. Corners run clockwise with y growing downwards, so the top side
 * has the smallest y. Lengths are in millimetres, while areas and perimeters are expected in
 * metres.
 */
#include "engine/design/joints/side_cutting.h"
#include "engine/design/shapes/predefined_shapes.h"
#include "engine/design/shapes/shape_changes.h"
#include "engine/model/shape_queries.h"
#include "engine/model/tests/outlines.h"
#include "engine/testing/model_engine.h"
#include "foundation/cache/folder_cache.h"

#include <numbers>

class Shape : public testing::Test {
protected:
    // Two points give the direction of a straight line; the crossing tests expect hits far beyond
    // them.
    static TDreaptaSauCerc Line(TPointD from, TPointD to) {
        TDreaptaSauCerc line;
        line.P1 = from;
        line.P2 = to;
        return line;
    }

    TModelEngine FEngine;
};

TEST_F(Shape, AreasAndPerimeters) {
    // The area of a disc 1 m across. Its circumference is four times this number, so a half circle
    // adds 2 * disc to a perimeter and disc / 2 to an area.
    const double disc = std::numbers::pi / 4;
    TOutline hollowTop = RoundTopOutline();
    // Turned inwards, the same arch takes the half disc away from the square metre, while the
    // perimeter stays the same.
    hollowTop[0].DirBolta = -1;
    const std::tuple<TOutline, double, double> cases[] = {
        {TriangleOutline(), 0.54, 3.6},
        {LOutline(), 0.84, 4},
        {HalfCircleOutline(), disc / 2, 1 + 2 * disc},
        {RoundTopOutline(), 1 + disc / 2, 3 + 2 * disc},
        {hollowTop, 1 - disc / 2, 3 + 2 * disc}};
    for (const auto& [sides, area, perimeter] : cases) {
        const auto shape = MakeOutline(FEngine, sides);
        EXPECT_NEAR(SuprafataAproxMP(*shape), area, 1e-8);
        EXPECT_NEAR(PerimetruML(*shape), perimeter, 1e-8);
    }
}

TEST_F(Shape, EachSideHasItsPosition) {
    const TOutline gable{{{0, 400}}, {{500, 0}}, {{1000, 400}}, {{1000, 1000}}, {{0, 1000}}};
    // The steepness of a slanted side decides its position. From (0, 0) to (900, 1200) it is
    // steeper than 45 degrees and counts as right, while the gable's slopes, 500 across and 400 in
    // height, both count as top. Positions may repeat, as the L shows, or be missing, as in the
    // half circle.
    const std::pair<TOutline, std::vector<TPozitieProfilSDSJ>> cases[] = {
        {RectangleOutline(1000, 800), {ppSus, ppDr, ppJos, ppSt}},
        {TriangleOutline(), {ppSus, ppJos, ppSt}},
        {{{{0, 0}}, {{900, 1200}}, {{0, 1200}}}, {ppDr, ppJos, ppSt}},
        {LOutline(), {ppSus, ppDr, ppSus, ppDr, ppJos, ppSt}},
        {gable, {ppSus, ppSus, ppDr, ppJos, ppSt}},
        {HalfCircleOutline(), {ppSus, ppJos}},
        {{{{500, 0}, 500, 1}, {{500, 1000}, 500, 1}}, {ppDr, ppSt}}};
    for (const auto& [sides, expected] : cases) {
        const auto shape = MakeOutline(FEngine, sides);
        std::vector<TPozitieProfilSDSJ> positions;
        for (const TLatura* side : shape->Laturi())
            positions.push_back(side->PozObligatorieProfil());
        EXPECT_EQ(positions, expected);
    }
}

TEST_F(Shape, TheBottomIsTheThresholdOrElseTheLongerBar) {
    // The bottom is in two bars: side 2 is 400 long and side 3 is 600, so the longer one is
    // answered although both belong to the bottom.
    const auto shape =
        MakeOutline(FEngine, {{{0, 0}}, {{1000, 0}}, {{1000, 800}}, {{600, 800}}, {{0, 800}}});
    EXPECT_EQ(shape->LaturaJos()->NrLatura(), 3);
    EXPECT_EQ(LaturiTocJos(*shape).size(), 2u);
    // Both bars are now 500 long, so the length cannot decide and the threshold profile has to.
    shape->LaturaDupaNr(3)->SetP1({500, 800});
    shape->LaturaDupaNr(3)->FProfil.TipProfilConsDeb = "Prag";
    EXPECT_EQ(shape->LaturaJos()->NrLatura(), 3);
    // Swapping the profiles moves the threshold to side 2, and the answer has to follow it.
    std::swap(shape->LaturaDupaNr(2)->FProfil, shape->LaturaDupaNr(3)->FProfil);
    EXPECT_EQ(shape->LaturaJos()->NrLatura(), 2);
}

TEST_F(Shape, RectanglesAndPlainFourSidedShapesAreToldFromOthers) {
    // The first outline leans by 0.9 mm and starts with its right side, and still passes as a
    // rectangle. A sloping or arched top rules out a rectangle but keeps four clear positions. The
    // diamond has four sides too, but all at 45 degrees, so none is clearly a top or a side.
    const std::tuple<TOutline, bool, bool> cases[] = {
        {{{{1000, 0}}, {{1000.9, 800}}, {{0, 800}}, {{0, 0}}}, true, true},
        {{{{0, 300}}, {{1000, 0}}, {{1000, 1000}}, {{0, 1000}}}, false, true},
        {RoundTopOutline(), false, true},
        {{{{500, 0}}, {{1000, 500}}, {{500, 1000}}, {{0, 500}}}, false, false},
        {TriangleOutline(), false, false}};
    for (const auto& [sides, isRectangle, isPlain] : cases) {
        const auto shape = MakeOutline(FEngine, sides);
        EXPECT_EQ(EsteDreptunghi(*shape), isRectangle);
        EXPECT_EQ(AreSusJosStDrClare(*shape), isPlain);
    }
}

TEST_F(Shape, ASideThatIsTakenOutLeavesItsRolesToTheNext) {
    const auto shape = MakeOutline(FEngine, LOutline());
    TLatura* next = shape->LaturaDupaNr(1);
    // The first side is given several roles, among them that of base for its neighbour, so that
    // its removal leaves pointers to redirect.
    shape->FLaturaBalamaleCcv = next->FLBaza = shape->Latura();
    shape->FDimImpartLat.emplace_back().DrG.LatInt2 = shape->Latura();
    shape->StergeLatura(*shape->Latura());
    EXPECT_EQ(shape->Latura(), next);
    EXPECT_EQ(shape->FLaturaSelectata, next);
    EXPECT_EQ(shape->FLaturaBalamaleCcv, next);
    EXPECT_EQ(shape->FDimImpartLat[0].DrG.LatInt2, next);
    // The neighbour pointed to the removed side as its base, and so ends up as its own base.
    EXPECT_EQ(next->FLBaza, next);
    // The L had six sides, so number 4 is now the last one, and the ring must be closed in both
    // directions.
    EXPECT_EQ(next->LSt(), shape->LaturaDupaNr(4));
    EXPECT_EQ(next->LSt()->LDr(), next);
}

TEST_F(Shape, NeighboursMeetInThePlaceOfAnExcludedSideIfTheyCan) {
    const auto shape =
        MakeOutline(FEngine, {{{0, 0}}, {{700, 0}}, {{1000, 300}}, {{1000, 800}}, {{0, 800}}});
    // Side 1 is the cut corner from (700, 0) to (1000, 300). Without it the top runs on to the
    // right side at x = 1000.
    EXPECT_TRUE(ExcludeLatura(*shape->LaturaDupaNr(1)));
    EXPECT_THAT(shape->Latura()->P2(), IsAt(1000, 0));
    // The neighbours of the top are now the two upright sides, which are parallel. The refusal
    // must leave the shape whole, as the rectangle test afterwards shows.
    EXPECT_FALSE(ExcludeLatura(*shape->Latura()));
    EXPECT_TRUE(EsteDreptunghi(*shape));
}

TEST_F(Shape, BothPiecesOfASplitArchStayOnItsCircle) {
    // A chord of 800 with an arch of 800 has the radius (400 * 400 + 800 * 800) / 1600 = 500,
    // which puts the centre at (500, 500).
    const auto shape = MakeOutline(FEngine, {{{100, 800}, 800, 1}, {{900, 800}}});
    TLatura& first = *shape->Latura();
    const double length = first.LengthProfile();
    // The whole arch is about 2214 long. The second piece keeps about 2014, well over the 1571 of
    // a half circle, so fitting it must not stop at that limit.
    const TLatura& second = *ImparteInDoua(first, 200); // which leaves more than a half circle
    EXPECT_THAT(first.PCentruCerc(), IsAt(500, 500));
    EXPECT_THAT(second.PCentruCerc(), IsAt(500, 500));
    EXPECT_NEAR(first.LengthProfile(), 200, 0.01);
    EXPECT_NEAR(second.LengthProfile(), length - 200, 0.01);
    EXPECT_TRUE(first.FProfil.PrindereMecDr && second.FProfil.PrindereMecSt);
}

TEST_F(Shape, ScalingStretchesArchesAcrossTheirChordsUpToAHalfCircle) {
    TOutline sides = RectangleOutline(1000, 1000);
    sides[0].HBolta = sides[1].HBolta = 100;
    const auto shape = MakeOutline(FEngine, sides);
    // Doubling the width leaves the height of the top arch alone but doubles that of the right
    // one, which points sideways. The first corner lies at y = 100 because the bounding box
    // includes the arch above it.
    Scaleaza(*shape, 2, 1);
    EXPECT_EQ(shape->Latura()->FHBolta, 100);
    EXPECT_EQ(shape->LaturaDupaNr(1)->FHBolta, 200);
    EXPECT_THAT(shape->Latura()->P1(), IsAt(0, 100));
    // The right chord shrinks from 1000 to 250, so its arch of 200 is cut to 125.
    Scaleaza(*shape, 1, 0.25);
    EXPECT_NEAR(shape->LaturaDupaNr(1)->FHBolta, 125, 0.01);
}

TEST_F(Shape, GlassShrinksOnAllSidesAndMoreAtTheTop) {
    const auto square = MakeOutline(FEngine, RectangleOutline(1000, 1000));
    ScaleazaLaturileCuCota(*square, 10, 5);
    // The left side moves by 10 and the top by 10 + 5. The shape is not moved back to the origin,
    // so the corner shows both offsets.
    EXPECT_THAT(square->Latura()->P1(), IsAt(10, 15));
    EXPECT_THAT(square->LaturaJos()->P1(), IsAt(990, 990));

    const auto roundTop = MakeOutline(FEngine, RoundTopOutline());
    ScaleazaLaturileCuCota(*roundTop, 10, 0);
    EXPECT_THAT(roundTop->DeterminaDimensiuni(), IsAt(980, 1480));
    // Now the top alone moves. Its radius falls from 490 to 460, so its circle no longer reaches
    // the upright sides, 490 from the centre. The corners stay, and the arch is fitted with a
    // height of 460 instead of 490.
    ScaleazaLaturileCuCota(*roundTop, 0, 30);
    EXPECT_THAT(roundTop->DeterminaDimensiuni(), IsAt(980, 1450));

    // Two halves of one circle have no single crossing after the shift, so this takes the branch
    // for concentric courses.
    const auto round = MakeOutline(FEngine, {{{0, 500}, 500, 1}, {{1000, 500}, 500, 1}});
    ScaleazaLaturileCuCota(*round, 10, 0);
    EXPECT_THAT(round->DeterminaDimensiuni(), IsAt(980, 980));
    const auto halfRound = MakeOutline(FEngine, HalfCircleOutline());
    ScaleazaLaturileCuCota(*halfRound, 10, 0);
    // The chord now runs 10 above the centre of a circle of radius 490, so its half is the root of
    // 490 * 490 - 10 * 10, about 489.9.
    EXPECT_THAT(halfRound->DeterminaDimensiuni(), IsAt(979.8, 480)); // 10 above the centre of 490

    TOutline sides = RectangleOutline(800, 1000);
    // A hollow arch has its centre outside the shape, so moving inwards enlarges its radius from
    // 500 to 510 and takes its middle from y = 200 to 210.
    sides[0] = {{0, 0}, 200, -1};
    const auto hollowTop = MakeOutline(FEngine, sides);
    ScaleazaLaturileCuCota(*hollowTop, 10, 0);
    EXPECT_THAT(hollowTop->Latura()->PMijlocPeBolta(), IsAt(400, 210));
}

TEST_F(Shape, AMirroredOrTurnedCopyKeepsEachArchOnItsSide) {
    TOutline sides = RectangleOutline(1000, 600);
    sides[1].HBolta = 100; // on the right
    const auto shape = MakeOutline(FEngine, sides);
    // With an angle of 0 this is a mere mirror image, moved back to the origin. The arch that
    // reached x = 1100 on the right now touches x = 0.
    const auto mirrored = FormaRotita(*shape, 0, true);
    EXPECT_THAT(mirrored->LaturaSt()->PMijlocPeBolta(), IsAt(0, 300));
    EXPECT_NEAR(SuprafataAproxMP(*mirrored), SuprafataAproxMP(*shape), 1e-9);
    // A quarter turn brings the right side to the bottom. The old height of 600 becomes the width,
    // and the arch reaches down to 1100.
    EXPECT_THAT(FormaRotita(*shape, 90)->LaturaJos()->PMijlocPeBolta(), IsAt(300, 1100));
}

TEST_F(Shape, ALineCrossesItTwiceAndACornerCountsOnce) {
    const auto shape = MakeOutline(FEngine, RectangleOutline(1000, 800));
    TLatura& top = *shape->Latura();
    // At cpTotal the bars are 70 wide, so the crossings lie 70 in from each side. The search
    // starts at the top and goes clockwise, which finds the right side first.
    const auto level =
        IntersecteazaDreaptaCuLaturile(top, cpTotal, Line({0, 300}, {1, 300})).value();
    EXPECT_THAT(level.P1, IsAt(930, 300));
    EXPECT_THAT(level.P2, IsAt(70, 300));
    EXPECT_EQ(level.LatInt2, shape->LaturaSt());
    // This diagonal passes through (0, 0) and (1000, 800). Each corner belongs to two sides, and
    // still two crossings are expected, not four.
    EXPECT_EQ(IntersectiiCuLaturile(top, top, cp0, Line({0, 0}, {5, 4})).size(), 2u);
    // The line touches the outline in one corner, which is not enough for a pair of ends.
    EXPECT_FALSE(IntersecteazaDreaptaCuLaturile(top, cp0, Line({1000, 0}, {1001, 1})));
    // A line at y = 60 runs within the top bar, above the level that begins at 70.
    EXPECT_FALSE(IntersecteazaDreaptaCuLaturile(top, cpTotal, Line({0, 60}, {1, 60})));
}

TEST_F(Shape, ALineMayCrossOneArchTwiceAlsoFromItsEnd) {
    const auto shape = MakeOutline(FEngine, HalfCircleOutline());
    TLatura& arch = *shape->Latura();
    // At y = 200, 300 above the centre, the half circle of radius 500 is 400 wide to either side.
    // Turning the line round must not swap the ends.
    for (const TDreaptaSauCerc& line : {Line({0, 200}, {1, 200}), Line({1, 200}, {0, 200})}) {
        const auto ends = IntersecteazaDreaptaCuLaturile(arch, cp0, line).value();
        EXPECT_THAT(ends.P1, IsAt(100, 200));
        EXPECT_THAT(ends.P2, IsAt(900, 200));
    }
    // The line starts in the corner shared by arch and chord, and its other crossing is the crown
    // of the arch.
    const auto ends = IntersecteazaDreaptaCuLaturile(*arch.LDr(), cp0, Line({0, 500}, {500, 0}));
    EXPECT_THAT(ends.value().P2, IsAt(500, 0));
}

TEST_F(Shape, OpeningSymbolsPointAwayFromTheHinges) {
    const auto shape = MakeOutline(FEngine, RoundTopOutline());
    // With the hinges on the left, the first tip is the middle of the right side, and the other
    // two are the middles of the arch and of the bottom. The imperial points start from the handle
    // side, so their first tip is on the left.
    shape->FLaturaBalamaleCcv = shape->LaturaSt();
    CalculeazaPuncteOsciloBatant(*shape);
    EXPECT_EQ(shape->FLaturaManerCcv, shape->LaturaDr());
    EXPECT_THAT(shape->FPuncte.Oscilant, IsAt(1000, 1000));
    EXPECT_THAT(shape->FPuncte.BatantSt, IsAt(500, 0));
    EXPECT_THAT(shape->FPuncte.BatantDr, IsAt(500, 1500));
    EXPECT_THAT(shape->FPuncteImperial.Oscilant, IsAt(0, 1000));

    const auto triangle = MakeOutline(FEngine, TriangleOutline());
    triangle->FLaturaBalamaleCcv = triangle->LaturaSt();
    CalculeazaPuncteOsciloBatant(*triangle);
    // No side lies opposite the hinges of a triangle, so the tip is the far corner.
    EXPECT_THAT(triangle->FPuncte.Oscilant, IsAt(1200, 900));
}

TEST_F(Shape, APointUnderAnArchIsInsideUnlessTheArchIsHollow) {
    const auto shape = MakeOutline(FEngine, RoundTopOutline());
    EXPECT_TRUE(PunctInterior(*shape, {500, 10}));
    EXPECT_TRUE(PunctInterior(*shape, {500, 900}));
    // The point lies within the bounding box but about 636 from the centre of the arch, whose
    // radius is 500. The next one lies on the left side itself, and the edge does not count as
    // inside.
    EXPECT_FALSE(PunctInterior(*shape, {50, 50}));
    EXPECT_FALSE(PunctInterior(*shape, {0, 900}));
    // The arch now dips from y = 500 to y = 1000 in the middle, so 900 falls outside the shape and
    // 1100 inside.
    shape->Latura()->FDirBolta = -1;
    EXPECT_FALSE(PunctInterior(*shape, {500, 900}));
    EXPECT_TRUE(PunctInterior(*shape, {500, 1100}));
}

TEST_F(Shape, BothArmsOfAnLAreInside) {
    const auto shape = MakeOutline(FEngine, LOutline());
    EXPECT_TRUE(PunctInterior(*shape, {300, 100}));
    EXPECT_TRUE(PunctInterior(*shape, {900, 900}));
    // This point is in the notch of the L, within its bounding box but outside both arms.
    EXPECT_FALSE(PunctInterior(*shape, {900, 100}));
}

TEST_F(Shape, PredefinedDoorsStandOnTheirThresholds) {
    const auto windows = CreeazaFormeNeregPredefinite(FEngine, false);
    ASSERT_EQ(windows.size(), 16u);
    EXPECT_THAT(windows[1]->DeterminaDimensiuni(), IsAt(400, 200));
    const auto doors = CreeazaFormeNeregPredefinite(FEngine, true);
    ASSERT_EQ(doors.size(), 8u);
    // Each door needs exactly one threshold, and it has to be at the bottom.
    for (const auto& door : doors) {
        const auto thresholds = AllThat(door->Laturi(), &TLatura::FswPrag);
        ASSERT_EQ(thresholds.size(), 1u);
        EXPECT_EQ(thresholds[0]->PozitieProfil(), ppJos);
    }
}

TEST_F(Shape, TheCatalogueAddsShapesInItsOrder) {
    TZDClientDataSet table;
    for (const char* column :
         {"NrCrt", "NRLATURI", "LATURAPRAG", "X0", "Y0", "X1", "Y1", "X2", "Y2"})
        table.FieldDefs().Add(column, TFieldKind::Int32);
    table.CreateDataSet();
    // The rows are added against their NrCrt order to show that the number decides the order. The
    // one with two billion sides has no corners and must be refused without building them.
    for (const QVariantList& row :
         {QVariantList{2, 2'000'000'000, -1}, {1, 3, 1, 60, 10, 110, 90, 10, 90}}) {
        table.Append();
        for (int column = 0; column < row.size(); ++column)
            table.Field(column).SetValue(row[column]);
        table.Post();
    }
    FEngine.DateCache().SaveTable(table, "FormeNeregSuplimentar.cds");

    const auto windows = CreeazaFormeNeregPredefinite(FEngine, false);
    ASSERT_EQ(windows.size(), 18u);
    // The triangle's bounding box starts at (10, 10), so its first corner (60, 10) moves to (50,
    // 0).
    EXPECT_THAT(windows[16]->Latura()->P1(), IsAt(50, 0));
    // The refused row keeps its place in the list as a null entry.
    EXPECT_EQ(windows[17], nullptr);
    // Side 1 of the triangle runs from (110, 90) to (10, 90), so the threshold named by the row is
    // the bottom.
    EXPECT_TRUE(CreeazaFormeNeregPredefinite(FEngine, true).back()->LaturaJos()->FswPrag);
}

TEST_F(Shape, DegenerateOnesGiveFiniteNumbers) {
    // Among these are single corners, sides without length, corners on one line, sides that run
    // back over themselves and arches over a chord of zero.
    const TOutline cases[] = {
        {{{5, 5}}},
        {{{5, 5}, 100, 1}},
        {{{0, 0}}, {{1000, 0}}},
        {{{0, 0}}, {{0, 0}}, {{0, 0}}},
        {{{0, 0}}, {{500, 0}}, {{1000, 0}}},
        {{{0, 0}}, {{1000, 0}, 80, -1}, {{1000, 0}}, {{1000, 800}}, {{0, 800}}},
        {{{0, 0}}, {{1000, 0}}, {{600, 0}}, {{600, 500}}, {{0, 500}}},
        {{{0, 30}, 30, 1}, {{60, 30}, 30, 1}},
        {{{0, 30}, 30, 1}, {{60, 30}}},
        {{{0, 0}, 100, 1}, {{400, 0}, 100, -1}}};
    for (const TOutline& sides : cases) {
        const auto shape = MakeOutline(FEngine, sides);
        const auto expectFinite = [&] {
            // Set afresh on each call, because the changes in between may take a side out. Without
            // a hinge side the opening points would not be computed at all.
            shape->FLaturaBalamaleCcv = shape->LaturaSt();
            CalculeazaPuncteOsciloBatant(*shape);
            // All results go into one sum. A NaN or an infinity in one of them carries through to
            // the end and fails the comparison, since a NaN is not less than anything.
            double sum = SuprafataAproxMP(*shape) + PerimetruML(*shape) +
                         Distanta(CentruDeGreutate(*shape), CentruDeGreutateGeam(*shape)) +
                         Distanta(shape->FPuncte.Oscilant, shape->FPuncteImperial.BatantSt);
            for (const TLatura* side : shape->Laturi()) {
                for (const TTipCotaProfil level : {cp0, cpInt, cpGeam, cpFalt, cpTotal, cpBuza})
                    sum += side->LengthProfileC(level) + side->HBoltaC(level) +
                           Distanta(side->P1CDesen(level), shape->DeterminaDimensiuni(level));
                sum += side->LStColiniarPrima()->Angle() + CuttingLengths(*side, true, 3)->LungT;
            }
            EXPECT_LT(std::abs(sum), 1e8) << "case " << &sides - cases;
        };
        expectFinite();
        // An offset of 200 is more than some of these shapes are wide, so their sides pass each
        // other.
        ScaleazaLaturileCuCota(*shape, 200, 10);
        ImparteInDoua(*shape->Latura());
        ExcludeLatura(*shape->LaturaJos());
        Scaleaza(*shape, 2, 0.5);
        // The changes move the outline alone, so the levels have to be computed before they are
        // measured again.
        shape->CalculeazaPuncteInterioare();
        expectFinite();
    }
}

TEST_F(Shape, PiecesOfOneArchMeetStraightInwardsWhicheverWayItBulges) {
    for (const int direction : {1, -1}) {
        TOutline sides = RectangleOutline(1000, 1000);
        sides[0] = {{0, 0}, 123, direction};
        const auto shape = MakeOutline(FEngine, sides);
        const TLatura* second = ImparteInDoua(*shape->Latura());
        shape->CalculeazaPuncteInterioare();
        // The joint is in the middle of the arch, at y = -123 or 123, and the level lies 70
        // further in. That gives -53 for the raised arch and 193 for the hollow one.
        EXPECT_THAT(second->P1C(cpTotal), IsAt(500, 70 - 123 * direction));
    }
}
