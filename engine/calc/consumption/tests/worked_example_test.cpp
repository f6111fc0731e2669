#include "engine/calc/consumption/tests/pricing.h"

// The figures are those of docs/worked-example.md, which were worked out by hand.

using WorkedExample = TPricing;

TEST_F(WorkedExample, AWindowWithAMullionAndASashCostsWhatTheCatalogueAddsUpTo) {
    const TFereastraUsa& window = AddGalleryWindow(*Order, "mullion-and-sash");
    EXPECT_EQ(Calculate(), "");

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
    EXPECT_EQ(Order->FConsum.RecordCount(), int(std::size(ofOneWindow)));

    const std::pair<const char*, double> ofBoth[] = {
        {"Profiles", 111.823}, {"Steel", 33.606},  {"Gaskets", 6.476}, {"Parts", 8.416},
        {"Hardware", 52.312},  {"Glass", 100.001}, {"Labour", 38.868}, {"Overhead", 42.180}};
    for (const auto& [variable, value] : ofBoth)
        EXPECT_NEAR(window.ValVariabilaAdausuri(variable), value, 1e-9) << variable;
    EXPECT_NEAR(window.PretFaraTVA(), 531.47, 0.005);
    EXPECT_NEAR(window.PretCuTVA(), 643.08, 0.005);
}
