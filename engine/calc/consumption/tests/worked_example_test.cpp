/*
 * Checks the calculation from end to end on two sample items, a window and a door, against figures
 * worked out by hand. Each test adds its item to the fixture's order, calculates, and expects no
 * message at all. It then compares quantities per article, costs per category and at last the
 * price, each step resting on the one before. The checks don't stop a test when they fail, so one
 * wrong quantity can show up again in the costs and the price.
 */
#include "engine/calc/consumption/tests/pricing.h"
#include "engine/design/totals/item_prices.h"

// The figures are those of docs/worked-example.md, which were worked out by hand.

using WorkedExample = TPricing;

TEST_F(WorkedExample, AWindowWithAMullionAndASashCostsWhatTheCatalogueAddsUpTo) {
    const TFereastraUsa& window = AddGalleryWindow(*Order, "mullion-and-sash");
    // Empty text means no error, no warning and no line in the engine's log.
    EXPECT_EQ(Calculate(), "");

    // Net quantities for one window, times the allowance where the article has one. B70.101 is
    // 5.824 * 1.08 = 6.28992, so the order must show 12.57984 for its two windows. M13 is four
    // times the glass area of T24.LE: 4 * 1.562512 = 6.250048.
    const std::pair<const char*, double> ofOneWindow[] = {{"B70.101", 5.824 * 1.08},
                                                          {"B70.201", 3.968 * 1.08},
                                                          {"B70.301", 1.314 * 1.08},
                                                          {"B70.401", 7.560 * 1.08},
                                                          {"OZ.30x28", 8.984 * 1.05},
                                                          {"OZ.40x28", 1.294 * 1.05},
                                                          {"B70.GS", 3.880 * 1.03},
                                                          {"B70.GF", 3.880 * 1.03},
                                                          {"B70.GG", 7.560 * 1.03},
                                                          {"B70.TC", 2},
                                                          {"PK.24", 16},
                                                          {"DC.W", 4},
                                                          {"SR.4x16", 39},
                                                          {"ZG.1600", 1},
                                                          {"ZC.130", 1},
                                                          {"ZS.0800", 1},
                                                          {"ZM.400", 1},
                                                          {"ZB.TOP", 1},
                                                          {"ZB.080", 1},
                                                          {"ZK.S", 4},
                                                          {"ZK.T", 1},
                                                          {"ZH.W", 1},
                                                          {"ZP.W", 1},
                                                          {"ZV.430", 33},
                                                          {"T24.LE", 1.562512},
                                                          {"M01", 6.4},
                                                          {"M01E", 1.4},
                                                          {"M04", 10},
                                                          {"M08", 10.8},
                                                          {"M09", 1.8},
                                                          {"M11", 4},
                                                          {"M12", 4.8},
                                                          {"M13", 6.250048},
                                                          {"M14", 3.83},
                                                          {"M18", 13.5},
                                                          {"M30", 2}};
    for (const auto& [code, quantity] : ofOneWindow)
        EXPECT_NEAR(Used(code), 2 * quantity, 1e-6) << code;
    // Catches articles that nobody expected, and also an article split over several rows, which
    // the sums above would hide. Used has switched its filter off by now, so the whole table is
    // counted.
    EXPECT_EQ(Order->FConsum.RecordCount(), int(std::size(ofOneWindow)));

    // These are for both windows together, unlike the quantities. The first seven add up to
    // 351.502, and Overhead is 12 % of that, 42.180.
    const std::pair<const char*, double> ofBoth[] = {
        {"Profiles", 111.823}, {"Steel", 33.606},  {"Gaskets", 6.476}, {"Parts", 8.416},
        {"Hardware", 52.312},  {"Glass", 100.001}, {"Labour", 38.868}, {"Overhead", 42.180}};
    for (const auto& [variable, value] : ofBoth)
        EXPECT_NEAR(ValVariabilaAdausuri(window, variable), value, 1e-9) << variable;
    // The costs above come to 393.682, and 1.35 times that is 531.4707. With 21 % tax it is
    // 643.0795. The tolerance is half of the last decimal shown.
    EXPECT_NEAR(PretFaraTVA(window), 531.47, 0.005);
    EXPECT_NEAR(PretCuTVA(window), 643.08, 0.005);
}

// Worked out by hand in the same way. The door's frame stands square on a threshold of 20, which
// takes neither a weld nor the outer gasket.
TEST_F(WorkedExample, ADoorWithATransomCostsWhatTheCatalogueAddsUpTo) {
    const TFereastraUsa& door = AddGalleryWindow(*Order, "door");
    EXPECT_EQ(Calculate(), "");

    // The frame takes 0.056 off both sides but only off the top, as the threshold takes 0.020 at
    // the bottom. That leaves 0.888 by 2.024.
    const double rebate = 1.000 - 2 * 0.056, rebateHeight = 2.100 - 0.056 - 0.020;
    // Two panes, one above the other, each with two beads across and two upright: 2.944 + 3.700 =
    // 6.644. The glass below is 10 mm smaller than the beads each way.
    const double sash = 0.904, sashHeight = 2.042, beads = 4 * 0.736 + 2 * (1.154 + 0.696);
    // There is one door, so nothing is doubled. A welded end adds 0.003: the frame's top bar has
    // two such ends and is 1.006, while each upright has one and stops 0.020 short, 2.083. B70.GS
    // runs round all four sides of the rebate, but B70.GF leaves out the bottom one.
    const std::pair<const char*, double> quantities[] = {
        {"B70.105", (1.006 + 2 * (2.100 - 0.020 + 0.003)) * 1.08},
        {"B70.901", 1.000 * 1.05},
        {"B70.205", 2 * (sash + sashHeight + 0.012) * 1.08},
        {"B70.305", (sash - 2 * 0.084 + 2 * 0.003) * 1.08},
        {"B70.401", beads * 1.08},
        {"OZ.30x38", (0.880 + 2 * (2.080 - 0.060 - 0.001)) * 1.05},
        {"OZ.40x50", 2 * (sash + sashHeight - 4 * 0.070) * 1.05},
        {"B70.GS", 2 * (rebate + rebateHeight) * 1.03},
        {"B70.GF", (rebate + 2 * rebateHeight) * 1.03},
        {"T24.LE", 0.726 * (1.144 + 0.686)},
        {"M06", 2 * 2}, // the frame's two welded corners
        {"M16", 2 * 6},
        {"M18", 12 + 3 * 0.5 + 1 + 4 + 3 * 6}};
    // The rows aren't counted in this test, so the list need not name every article.
    for (const auto& [code, quantity] : quantities)
        EXPECT_NEAR(Used(code), quantity, 1e-9) << code;

    const std::pair<const char*, double> costs[] = {
        {"Profiles", 89.833}, {"Steel", 31.926}, {"Gaskets", 3.738}, {"Parts", 16.280},
        {"Hardware", 93.896}, {"Glass", 42.515}, {"Labour", 29.000}};
    for (const auto& [category, cost] : costs)
        EXPECT_NEAR(ValVariabilaAdausuri(door, category), cost, 1e-9) << category;
    // The costs above add up to 307.188. With the same 12 % and factor of 1.35 as for the window,
    // that gives 464.468.
    EXPECT_NEAR(PretFaraTVA(door), 464.47, 0.005);
}
