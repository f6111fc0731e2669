/*
 * Checks where glazing bars end up in a window's opening: their positions, ends, joints, scaling
 * and selection by click. Each test gets its bars from BarsIn, which keeps the window in the
 * fixture while the test works on a reference into it. The rectangle of 1000 by 800 has a light of
 * 860 by 660, 70 in from each side, and CotaT is measured from that.
 */
#include "engine/design/glass/opening_glass.h"
#include "engine/design/tests/window_of_outline.h"
#include "engine/model/glazing_bars.h"
#include "engine/testing/model_engine.h"

class GlazingBars : public testing::Test {
protected:
    /// Bars that are 20 wide, in a new window.
    TSprosuri& BarsIn(const TOutline& outline, TTipSpros kind = tsAPLICAT) {
        FWindow = WindowOfOutline(FEngine, outline);
        TSprosuri& bars = AddSprosuri(*FWindow->Toc()->Ochi(), {"SP", "Spros", "", "", kind});
        // This is half the width: a bar at 400 covers 390 to 410.
        bars.SetC_Total(10);
        return bars;
    }

    // Declared before the window that is made with it, so that it is destroyed after it.
    TModelEngine FEngine;
    std::unique_ptr<TFereastraUsa> FWindow;
};

TEST_F(GlazingBars, BarsInsideTheGlassAreMeasuredFromItsEdge) {
    TSprosuri& bars = BarsIn(RectangleOutline(1000, 800), tsINTERIOR);
    ASSERT_TRUE(bars.AddSpros(400, true));
    const TSpros& bar = bars.FItem[0];
    EXPECT_NEAR(bar.CotaT, 330, 1e-9);
    // The glass reaches 15 behind the edge of the light: 400 - 55 = 345, and 1000 - 2 * 55 = 890.
    EXPECT_NEAR(bar.Cota, 345, 1e-9);
    EXPECT_NEAR(bar.Int2 - bar.Int1, 890, 1e-9);
    EXPECT_NEAR(bar.Int2T - bar.Int1T, 860, 1e-9);
}

TEST_F(GlazingBars, EachEdgeOfABarEndsOnTheArch) {
    TSprosuri& bars = BarsIn(RoundTopOutline());
    bars.AddSpros(700, false);
    // How far an arch of radius 430 has dropped at x from its middle: 49.3 at the bar's axis, 54.8
    // and 44.3 at its edges.
    const auto belowApex = [](double x) { return 430 - std::sqrt(430 * 430 - x * x); };
    EXPECT_NEAR(bars.FItem[0].Int1, belowApex(200), 0.01);
    EXPECT_NEAR(bars.FItem[0].Int1St, belowApex(210), 0.01);
    EXPECT_NEAR(bars.FItem[0].Int1Dr, belowApex(190), 0.01);
    EXPECT_NEAR(bars.FItem[0].Int2, 1360, 0.01);
}

TEST_F(GlazingBars, ABarThatNoLongerFitsGoesAndTheNextIsStillLaid) {
    TSprosuri& bars = BarsIn(RectangleOutline(1000, 800));
    // The light ends at 730, so 720 plus half the width just fits. With a half width of 20, both
    // 720 and 715 pass that edge.
    EXPECT_FALSE(bars.AddSpros(720.01, true));
    EXPECT_TRUE(bars.AddSpros(720, true));
    EXPECT_TRUE(bars.AddSpros(715, true));
    EXPECT_TRUE(bars.AddSpros(400, true));
    bars.SchimbaTipSprosuri({"SP", "Spros", "", "", tsINTERIOR}, 20, {});
    ASSERT_EQ(bars.Count(), 1);
    EXPECT_NEAR(bars.FItem[0].Cota, 345, 1e-9);
}

TEST_F(GlazingBars, JointsAndEndsAreCountedWithinAMillimetre) {
    TSprosuri& bars = BarsIn(RectangleOutline(1000, 800));
    bars.AddSpros(400, true);
    bars.AddSpros(500, false);
    // By how much the upright bar is shortened; pieces, crosses, tees, ends at the edge, free ends
    const std::pair<double, std::array<int, 5>> cases[] = {{0, {4, 1, 0, 4, 0}},
                                                           {100, {4, 1, 0, 3, 1}},
                                                           {330.8, {2, 0, 1, 3, 0}},
                                                           {331.5, {2, 0, 0, 3, 1}}};
    for (const auto& [margin, expected] : cases) {
        // The other bar's axis is at 330 of 660. Shortened by 330.8, the upright one stops 0.8
        // before it and makes a tee; by 331.5, it stops 1.5 before it, in the air.
        bars.SetMarg2(1, margin);
        EXPECT_EQ(
            (std::array{NrBucatiSprosuri(bars), NrIntersectiiCruce(bars), NrIntersectiiTeu(bars),
                        NrCapetiLaMargine(bars), NrCapetiInAer(bars)}),
            expected)
            << margin;
    }
}

TEST_F(GlazingBars, ScalingKeepsBarsThatLieAgainstAnEdge) {
    TSprosuri& bars = BarsIn(RectangleOutline(1000, 800)); // its light was 430 by 330
    for (const double place : {11.5, 12.5, 319.0})
        bars.FItem.push_back({.Oriz = true, .CotaT = place, .Marg1 = 100});
    bars.ScaleazaSprosuri({3, 2}, {430, 330});
    // At 11.5 the bar is 1.5 from the edge and is put against it, while 12.5 is simply doubled. At
    // 319 of 330 it is 1 from the far edge: 660 - 10 = 650, not 638.
    EXPECT_EQ(bars.FItem[0].CotaT, 10);
    EXPECT_EQ(bars.FItem[1].CotaT, 25);
    EXPECT_NEAR(bars.FItem[2].CotaT, 650, 1e-9);
    EXPECT_EQ(bars.FItem[2].Marg1, 300);
}

TEST_F(GlazingBars, AClickHalvesAGapOrSelectsTheNearestBar) {
    TSprosuri& bars = BarsIn(RectangleOutline(1000, 800));
    bars.AddSprosVertIntre(100);
    bars.AddSprosVertIntre(900);
    bars.AddSprosOrizIntre(100);
    // The first click halves 860 at 430, the second halves the rest: (430 + 860) / 2 = 645.
    EXPECT_NEAR(bars.FItem[1].CotaT, 645, 1e-9);
    EXPECT_TRUE(bars.SelecteazaSpros({700, 390}, true, false, true));
    EXPECT_EQ(bars.FNrSprosSel, 1);
    EXPECT_TRUE(bars.SelecteazaSpros({700, 100}, true));
    EXPECT_EQ(bars.FNrSprosSel, -1);
    EXPECT_FALSE(bars.SelecteazaSpros({30, 400}, true));
}
