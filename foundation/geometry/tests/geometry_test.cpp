/*
 * Checks the geometry functions against hand-worked cases and against each other on random input.
 * The random tests draw points from a generator with a fixed seed and assert relations that must
 * hold for each draw, such as a crossing lying on both lines. The fixed cases cover what random
 * points hardly ever hit: tangents, coinciding points, half circles and points on edges.
 */
#include "foundation/geometry/arcs.h"
#include "foundation/geometry/outlines.h"
#include "foundation/geometry/polygons.h"

#include <gtest/gtest.h>
#include <numbers>
#include <random>

namespace {

constexpr double pi = std::numbers::pi;

// Each test makes its own generator, so its numbers don't depend on which tests ran before it.
class TRandom {
public:
    double Number(double min, double max) {
        return std::uniform_real_distribution(min, max)(FEngine);
    }
    TPointD Point() { return {Number(-3000, 3000), Number(-3000, 3000)}; }

private:
    // The seed is fixed, so a failing round fails again in the next run.
    std::mt19937 FEngine{11};
};

// Prints both points on a failure, which a bare check of SimilarTo would not. The tolerance
// applies to X and to Y separately.
testing::AssertionResult IsAt(const TPointD& point, const TPointD& expected, double within = 1e-6) {
    if (point.SimilarTo(expected, within))
        return testing::AssertionSuccess();
    return testing::AssertionFailure() << "(" << point.X << ", " << point.Y << ") instead of ("
                                       << expected.X << ", " << expected.Y << ")";
}

} // namespace

TEST(Points, CornersOfAClockwiseOutline) {
    const struct {
        TPointD Before;
        TPointD Corner;
        TPointD After;
        double Inside;
    } cases[] = {
        {{0, 100}, {0, 0}, {100, 0}, 90},     // the top left corner of a rectangle
        {{100, 0}, {100, 100}, {0, 100}, 90}, // its bottom right one
        {{0, 0}, {50, 0}, {100, 0}, 180},     // a bar split in two
        {{0, 0}, {50, 0}, {20, 0}, 0},
        {{50, 0}, {50, 50}, {100, 50}, 270}, // the notch of an L
        {{0, 100}, {0, 0}, {100, 100}, 45},
    };
    // The notch shows why the order of the points matters: from (50, 50) the point before lies at
    // 270 degrees and the one after at 0, so the angle is 270 and not 90.
    for (const auto& c : cases)
        EXPECT_NEAR(UnghiTreiPuncte(c.Corner, c.Before, c.After), c.Inside, 1e-9);
}

TEST(Points, AnglesRunClockwiseOnTheScreen) {
    EXPECT_EQ(UnghiSegmentCuAxaX({0, 0}, {5, 0}), 0);
    EXPECT_EQ(UnghiSegmentCuAxaX({0, 0}, {0, 5}), 90);
    EXPECT_EQ(UnghiSegmentCuAxaX({0, 0}, {-1, -1}), 225);
    // The offsets are 1 and 2 once their signs are dropped, so this is the arc tangent of 2 and
    // the next line that of 1/2. Together they make 90.
    EXPECT_NEAR(UnghiAscutitCuAxaX({0, 0}, {-1, -2}), 63.4349488, 1e-6);
    EXPECT_NEAR(UnghiAscutitCuAxaY({0, 0}, {-1, -2}), 26.5650512, 1e-6);
    EXPECT_TRUE(IsAt(RotestePunctPlus90({10, 0}, {0, 0}), {0, 10}));
    EXPECT_TRUE(IsAt(RotestePunctMinus90({10, 0}, {0, 0}), {0, -10}));
    EXPECT_TRUE(IsAt(PunctPeDreaptaLaDistanta({1, 1}, {1, 9}, 3), {1, 4}));
    // Coinciding points have no direction to go in, so the distance of 3 is ignored.
    EXPECT_TRUE(IsAt(PunctPeDreaptaLaDistanta({1, 1}, {1, 1}, 3), {1, 1}));
}

TEST(Points, TurningKeepsDistancesAndAngles) {
    TRandom random;
    for (int i = 0; i < 1000; ++i) {
        const TPointD centre = random.Point(), a = random.Point(), b = random.Point();
        // In radians, so this covers more than one full turn both ways.
        const double angle = random.Number(-10, 10);
        const TPointD turnedA = RotestePunct(a, centre, angle);
        const TPointD turnedB = RotestePunct(b, centre, angle);
        ASSERT_NEAR(Distanta(turnedA, turnedB), Distanta(a, b), 1e-8);
        ASSERT_NEAR(UnghiTreiPuncte(centre, turnedA, turnedB), UnghiTreiPuncte(centre, a, b), 1e-6);
        // The cosine of the difference is 1 for equal angles and also for angles a full turn
        // apart. Comparing the degrees directly would fail when one direction passes 360 and
        // starts again at 0.
        ASSERT_NEAR(
            std::cos((UnghiSegmentCuAxaX(turnedA, turnedB) - UnghiSegmentCuAxaX(a, b)) * pi / 180 -
                     angle),
            1, 1e-9);
    }
}

TEST(Lines, MeetWhereBothPass) {
    TRandom random;
    for (int i = 0; i < 1000; ++i) {
        const TPointD a = random.Point(), b = random.Point(), c = random.Point(),
                      d = random.Point();
        const TEcuatieDreapta ab = EcuatieDreapta(a, b), cd = EcuatieDreapta(c, d);
        const auto crossing = IntersectieDrepteABC(ab, cd);
        // Random lines are practically never parallel, so a missing crossing is an error.
        ASSERT_TRUE(crossing);
        // Nearly parallel lines meet far away, where the coordinates carry larger rounding errors,
        // so the tolerance grows with the distance from the origin.
        const double tolerance = 1e-9 * (1000 + Distanta(*crossing, {0, 0}));
        ASSERT_LT(DistantaPunctDreapta(*crossing, a, b), tolerance);
        ASSERT_LT(DistantaPunctDreapta(*crossing, cd), tolerance);

        const TPointD foot = ProiectiePunctPeDreapta(c, ab).value();
        // The foot of the perpendicular is the nearest point of the line, so its distance from c
        // must be the distance of c from the line.
        ASSERT_NEAR(Distanta(c, foot), DistantaPunctDreapta(c, ab), 1e-6);
        ASSERT_TRUE(PunctPeSegment(MijlocSegment(a, b), a, b, 1e-6));

        const auto [e, f] = ParalelaLaDistanta(a, b, 70);
        // A positive sign means the right side of the way from a to b, which is where the parallel
        // must lie.
        ASSERT_NEAR(DistantaCuSemnPunctDreapta(e, a, b), 70, 1e-6);
        ASSERT_TRUE(DrepteParalele(ab, EcuatieDreapta(e, f)));
        // Parallel lines give no crossing, even though this one was built from the coefficients of
        // the other.
        ASSERT_FALSE(IntersectieDrepteABC(ab, ParalelaPrinPunct(ab, e)));
        // The perpendicular through a meets the parallel on the right of the way to b. With b at 0
        // degrees that point lies at 90, and 0 - 90 becomes 270.
        ASSERT_NEAR(
            UnghiTreiPuncte(
                a, b,
                IntersectieDrepteABC(PerpendicularaInPunct(a, b), EcuatieDreapta(e, f)).value()),
            270, 1e-6);
    }
}

TEST(Lines, InsideOfAnOutlineIsToTheRight) {
    // Going right with Y downward, the right-hand side is below, so Y grows by 50.
    const auto [p1, p2] = ParalelaLaDistanta({0, 0}, {1000, 0}, 50);
    EXPECT_TRUE(IsAt(p1, {0, 50}));
    EXPECT_TRUE(IsAt(p2, {1000, 50}));
    EXPECT_TRUE(IsAt(ParalelaLaDistantaInvers({0, 0}, {1000, 0}, 50).first, {0, -50}));
    // A segment without length has no side to move to, so the point stays where it is.
    EXPECT_EQ(ParalelaLaDistanta({5, 5}, {5, 5}, 50).first, TPointD(5, 5));

    EXPECT_TRUE(DeAceeasiParteADreptei({1, 1}, {9, 5}, {0, 0}, {1000, 0}));
    EXPECT_FALSE(DeAceeasiParteADreptei({1, 1}, {9, -5}, {0, 0}, {1000, 0}));
    // A point on the line itself counts as being on the same side.
    EXPECT_TRUE(DeAceeasiParteADreptei({1, 1}, {9, 0}, {0, 0}, {1000, 0}));
    EXPECT_FALSE(PunctPeSegment({1001, 0}, {0, 0}, {1000, 0}, 0.001));
}

TEST(Lines, EquationsHaveTheirScale) {
    // The equation is scaled so that its constant is 1: -0.5 * 2 - 0.25 * 0 + 1 = 0 for the point
    // (2, 0).
    EXPECT_EQ(EcuatieDreapta({0, 4}, {2, 0}), TEcuatieDreapta(-0.5, -0.25, 1));
    // Through the origin the constant is 0 and can't be scaled to 1, so the plain differences of
    // the coordinates remain.
    EXPECT_EQ(EcuatieDreapta({0, 0}, {2, 4}), TEcuatieDreapta(-4, 2, 0));
    const TEcuatieDreapta line = EcuatieDreapta({0, 4}, {2, 0});
    // The line crosses the X axis at 2, so moving that crossing by 3 puts it at 5. In the next
    // line the crossing with the Y axis goes from 4 to 7.
    EXPECT_NEAR(MutaIntersectiaCuAxaX(line, 3).X(0), 5, 1e-12);
    EXPECT_NEAR(MutaIntersectiaCuAxaY(line, 3).X(7), 0, 1e-12);
    // A slanting, a vertical and a horizontal line: the last two each miss one axis, so points
    // can't be taken from the crossings with both.
    for (const TEcuatieDreapta& l :
         {line, EcuatieDreapta({7, 0}, {7, 1}), EcuatieDreapta({0, 7}, {1, 7})}) {
        const auto [a, b] = PuncteDinEcuatieDreapta(l);
        EXPECT_GE(Distanta(a, b), 1000);
        EXPECT_NEAR(DistantaPunctDreapta(a, l) + DistantaPunctDreapta(b, l), 0, 1e-9);
    }
}

TEST(Circles, MeetWhereBothPass) {
    TRandom random;
    // Counts the pairs that do meet. Without the check after the loop the test would pass even if
    // none ever did.
    int met = 0;
    for (int i = 0; i < 1000; ++i) {
        const TPointD a = random.Point(), b = random.Point();
        const TCerc circle1{a.X, a.Y, random.Number(10, 3000)};
        const TCerc circle2{b.X, b.Y, random.Number(10, 3000)};
        const double distance = Distanta(a, b);
        const TTwoPoints points = IntersectieCercuri(circle1, circle2);
        // Circles cross when the distance of their centres lies between the difference and the sum
        // of the radii. Closer, one lies within the other; farther, they lie apart.
        ASSERT_EQ(points.has_value(),
                  distance < circle1.r + circle2.r && distance > std::abs(circle1.r - circle2.r));
        if (!points)
            continue;
        ++met;
        for (const TPointD& point : {points->first, points->second}) {
            // Wider than elsewhere, because rounding errors grow when the circles barely touch.
            ASSERT_NEAR(Distanta(point, a), circle1.r, 1e-3);
            ASSERT_NEAR(Distanta(point, b), circle2.r, 1e-3);
        }
    }
    EXPECT_GT(met, 100);
}

TEST(Circles, LinesAndCirclesAsSidesOfAnOutline) {
    const TDreaptaSauCerc line{{0, 3}, {1, 3}, {}, 0, {}, {}, 0};
    const TDreaptaSauCerc circle{{}, {}, {10, 0}, 5, {}, {}, 0};
    EXPECT_EQ(IntersectieDreaptaSauCerc(line, circle).size(), 2u);
    // At a height of 3 a circle of radius 5 about (10, 0) is 4 wide to each side, which gives X =
    // 6 and X = 14. The reference point picks one of them, whichever order the two sides are
    // passed in.
    EXPECT_TRUE(IsAt(IntersectiaCeaMaiApropiata(line, circle, {0, 0}).value(), {6, 3}));
    EXPECT_TRUE(IsAt(IntersectiaCeaMaiApropiata(circle, line, {99, 0}).value(), {14, 3}));

    // At a height of 5 the line only touches the circle, so one point is expected and not the same
    // one twice.
    const TDreaptaSauCerc tangent{{0, 5}, {1, 5}, {}, 0, {}, {}, 0};
    ASSERT_EQ(IntersectieDreaptaSauCerc(tangent, circle).size(), 1u);
    EXPECT_TRUE(IsAt(IntersectieDreaptaSauCerc(tangent, circle)[0], {10, 5}));
    EXPECT_FALSE(IntersectiaCeaMaiApropiata(line, tangent, {0, 0}));
    // Equal circles share all their points, so there is no pair to return.
    EXPECT_FALSE(IntersectieCercuri({0, 0, 5}, {0, 0, 5}));
}

TEST(Arcs, HalfCircleOverATopSide) {
    const TPointD left{0, 0}, right{1000, 0};
    EXPECT_EQ(RazaDinHBolta(500, 1000), 500);
    EXPECT_TRUE(IsAt(CentruArcDinHBolta(left, right, 500, 1), {500, 0}));
    // With a height of 100 the radius is (500 * 500 + 100 * 100) / (2 * 100) = 1300, so the centre
    // lies 1300 - 100 = 1200 below the chord. The opposite direction mirrors it.
    EXPECT_TRUE(IsAt(CentruArcDinHBolta(left, right, 100, 1), {500, 1200}));
    EXPECT_TRUE(IsAt(CentruArcDinHBolta(left, right, 100, -1), {500, -1200}));
    EXPECT_NEAR(LungimeArc(500, 1000), 500 * pi, 1e-9);
    EXPECT_NEAR(ArieSegmentCerc(500, 1000), 500 * 500 * pi / 2, 1e-6);
    // Direction 1 bulges up from a side that runs to the right, to Y = -500, and -1 bulges down.
    EXPECT_EQ(LimiteArc(left, right, {500, 0, 500}, 1), TBounds(0, 1000, -500, 0));
    EXPECT_EQ(LimiteArc(left, right, {500, 0, 500}, -1), TBounds(0, 1000, 0, 500));
    // An empty circle stands for a straight side, so the bounds are those of the chord.
    EXPECT_EQ(LimiteArc(left, right, {}, 1), TBounds(0, 1000, 0, 0));
}

TEST(Arcs, WithoutHeightOrTooLong) {
    EXPECT_EQ(RazaDinHBolta(0, 1000), 0);
    EXPECT_EQ(LungimeArc(0, 1000), 1000);
    EXPECT_EQ(ArieSegmentCerc(0, 1000), 0);
    // A chord longer than the diameter by 0.005 still counts as a half circle; one longer by 1 has
    // no arch.
    EXPECT_EQ(HBoltaDinRaza(500, 1000.005), 500);
    EXPECT_EQ(HBoltaDinRaza(500, 1001), 0);
    EXPECT_NEAR(ArcSinSigur(1.2), 1.2 * pi / 2, 1e-12);
}

TEST(Arcs, AboutAHalfCircleTheCentreTellsTheHeight) {
    // Half the chord of a circle of radius 500 at 2 from its centre. The same chord fits heights
    // of 502 and 498, and only the position of the centre tells which one is meant.
    const double halfChord = std::sqrt(500 * 500 - 2 * 2);
    for (const double belowCentre : {2.0, -2.0}) {
        const TPointD left{-halfChord, belowCentre}, right{halfChord, belowCentre};
        EXPECT_NEAR(HBoltaDinRazaSiCentru(left, right, {}, 1, 500), 500 + belowCentre, 1e-9);
    }
    // A centre that only names the side
    EXPECT_EQ(HBoltaDinRazaSiCentru({0, 0}, {1000, 0}, {500, 300}, 1, 500), 500);
}

// All that is told of an arch agrees, whatever its height, direction and place.
TEST(Arcs, AgreeWithEachOther) {
    TRandom random;
    for (int i = 0; i < 1000; ++i) {
        const TPointD p1 = random.Point(), p2 = random.Point();
        const double chord = Distanta(p1, p2);
        // Runs from flat arches to ones well beyond a half circle, which has half the chord as its
        // height.
        const double height = chord * random.Number(0.05, 3);
        const int direction = i % 2 == 0 ? 1 : -1;
        const double radius = RazaDinHBolta(height, chord);
        const TPointD centre = CentruArcDinHBolta(p1, p2, height, direction);
        ASSERT_NEAR(Distanta(centre, p1), radius, 1e-6);
        ASSERT_NEAR(Distanta(centre, p2), radius, 1e-6);
        ASSERT_NEAR(HBoltaDinRazaSiCentru(p1, p2, centre, direction, radius), height, 1e-3);
        const TCerc circle{centre.X, centre.Y, radius};
        ASSERT_NEAR(HBoltaPanaLaCerc(p1, p2, circle, direction), height, 1e-6);

        const double length = LungimeArc(height, chord);
        // The sign of the length sets the direction of travel, so the whole arc from p1 must end
        // at p2.
        ASSERT_TRUE(IsAt(PunctPeArcLaDistanta(p1, centre, length * direction), p2));
        const TPointD top = PunctPeArcLaDistanta(p1, centre, length * direction / 2);
        // Half the length leads to the top. An arch of direction 1 rises to the left of the way
        // from p1 to p2, where signed distances are negative.
        ASSERT_NEAR(DistantaCuSemnPunctDreapta(top, p1, p2), -height * direction, 1e-6);
        ASSERT_TRUE(PunctPeArc(p1, top, p2, direction, centre));
        ASSERT_TRUE(PunctPeArc(p1, p1, p2, direction, centre));
        // The opposite direction takes the other part of the same circle, which doesn't hold the
        // top.
        ASSERT_FALSE(PunctPeArc(p1, top, p2, -direction, centre));

        // The arc as a polygon: within its bounds, as long and as large as told.
        QList<QPoint> points;
        AdaugaPuncteArc(points, p1, p2, centre, direction > 0);
        const TBounds limits = LimiteArc(p1, p2, {centre.X, centre.Y, radius}, direction);
        std::vector<TPointD> polygon;
        double polygonLength = 0;
        for (const QPoint& point : points) {
            const TPointD corner{double(point.x()), double(point.y())};
            // QPoint holds whole numbers, so a corner may lie slightly outside the exact bounds.
            ASSERT_TRUE(corner.X >= limits.XMin - 1 && corner.X <= limits.XMax + 1);
            ASSERT_TRUE(corner.Y >= limits.YMin - 1 && corner.Y <= limits.YMax + 1);
            polygonLength += polygon.empty() ? 0 : Distanta(polygon.back(), corner);
            polygon.push_back(corner);
        }
        // Rounding moves each coordinate by up to 0.5.
        ASSERT_TRUE(IsAt(polygon.front(), p1, 0.51) && IsAt(polygon.back(), p2, 0.51));
        ASSERT_NEAR(polygonLength, length, 0.01 * length + 10);
        // The polygon closes along the chord, so its area is that of the circle segment. The first
        // part of the tolerance grows with the length, as rounding errors do, the second with the
        // square of the radius, as the loss from straight pieces does.
        ASSERT_NEAR(AriePoligon(polygon) * 1'000'000, ArieSegmentCerc(height, chord),
                    2 * length + 0.001 * radius * radius);
    }
}

TEST(Polygons, AreaAndInside) {
    // An L whose notch is at the top right.
    const std::vector<TPointD> outline = {{0, 0},       {1000, 0},    {1000, 1000},
                                          {2000, 1000}, {2000, 2000}, {0, 2000}};
    // A square of 2000 by 2000 without one of 1000 by 1000: 4 - 1 square metres.
    EXPECT_DOUBLE_EQ(AriePoligon(outline), 3);
    const struct {
        TPointD Point;
        bool IsInside;
    } cases[] = {
        {{500, 500}, true},    {{1500, 500}, false},  {{1500, 1500}, true}, {{1000, 500}, true},
        {{500, 1000}, true},   {{-1, 1000}, false},   {{2000, 2000}, true}, {{2000.1, 1500}, false},
        {{1500, 2001}, false}, {{3000, 1000}, false},
    };
    // Points at Y = 1000 are the delicate ones, as the ray to the right runs along an edge there.
    // From (500, 1000) only the edge at X = 2000 is counted, so the point is inside; from (-1,
    // 1000) the one at X = 0 counts as well.
    for (const auto& c : cases)
        EXPECT_EQ(PunctInPoligon(c.Point, outline), c.IsInside) << c.Point.X << ", " << c.Point.Y;
    // A lone corner holds nothing, not even itself.
    EXPECT_FALSE(PunctInPoligon({0, 0}, {{0, 0}}));
}

TEST(Outlines, APointLiesInsideArchesAndOutsideHollows) {
    const TPointD left{0, 500}, right{1000, 500}, below{1000, 1500}, belowLeft{0, 1500};
    const TCerc circle{500, 500, 500};
    // A square with a half circle on top. The lower half of the circle lies in the square, so the
    // arch adds the whole circle to it; with the direction reversed the same circle is cut out.
    TOutlineEdges arched{
        {left, right, circle, 1}, {right, below}, {below, belowLeft}, {belowLeft, left}};
    TOutlineEdges hollow = arched;
    hollow[0].DirBolta = -1;
    TRandom random;
    for (int i = 0; i < 1000; ++i) {
        const TPointD point{random.Number(-100, 1100), random.Number(-100, 1600)};
        const bool isInSquare = point.X > 0 && point.X < 1000 && point.Y > 500 && point.Y < 1500;
        const bool isInCircle = Distanta(point, circle.Centru()) < circle.r;
        EXPECT_EQ(DepthWithin(arched, point) > 0, isInSquare || isInCircle);
        EXPECT_EQ(DepthWithin(hollow, point) > 0, isInSquare && !isInCircle);
    }
    // Also on the chord, where both halves of a circle meet.
    const TOutlineEdges round{{left, right, circle, 1}, {right, left, circle, 1}};
    // (400, 500) is 100 from the centre, hence 400 within the circle. (500, -100) is 600 from it,
    // hence 100 outside, which is negative.
    EXPECT_NEAR(DepthWithin(round, {400, 500}), 400, 1e-9);
    EXPECT_NEAR(DepthWithin(round, {500, -100}), -100, 1e-9);
    EXPECT_TRUE(EnclosesArea(round) && EnclosesArea(arched) && EnclosesArea(hollow));
}

TEST(Outlines, WhatCrossesItselfOrRunsBackwardsEnclosesNothing) {
    const TPointD a{0, 0}, b{100, 0}, c{100, 100}, d{0, 100};
    EXPECT_TRUE(EnclosesArea({{a, b}, {b, c}, {c, d}, {d, a}}));
    // The edges from b to d and from c to a cross at (50, 50). The outline after it is a proper
    // square, but runs counter-clockwise.
    EXPECT_FALSE(EnclosesArea({{a, b}, {b, d}, {d, c}, {c, a}}));
    EXPECT_FALSE(EnclosesArea({{a, d}, {d, c}, {c, b}, {b, a}}));
}
