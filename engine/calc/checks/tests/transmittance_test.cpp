/*
 * Checks the heat, sunshine, sound and declared classes that Transmitanta works out for windows
 * and panels of the sample catalogue. The tests change catalogue rows between calls and expect the
 * next call to use the new values, so each result follows the state of the tables at that moment.
 * Expected numbers are mostly written as the sums they come from.
 */
#include "engine/calc/checks/transmittance.h"
#include "engine/calc/cutlist/tests/workshop.h"
#include "engine/design/items/panel_parts.h"
#include "engine/model/accessories.h"

namespace {

using Transmittance = TWorkshopTest;

// The sample's frame has Uf 1.3, and its glass Ug 1.1 and ψ 0.06.
TEST_F(Transmittance, WeighsFrameGlassAndEdgeOfTheReferenceWindow) {
    // A frame 120 wide leaves glass of 0.99 by 1.24 m: 1.2276 m² with an edge of 4.46 m, and
    // 0.5928 m² of frame. Uw is (0.5928 × 1.3 + 1.2276 × 1.1 + 4.46 × 0.06) / 1.8204 = 1.3121.
    ChangeProfile("B70.101", {{"C_Total", 120}});
    TFereastraUsa& window = AddWindow(*Order, {1230, 1480});
    const TPerformanta result = Transmitanta(window);
    EXPECT_NEAR(result.Uw, 1.3121, 0.00005);
    EXPECT_EQ(window.FTransmitanta_Uw, result.Uw);
    EXPECT_NEAR(result.DetaliiUwSw.Af, 0.5928, 1e-9);
    EXPECT_NEAR(result.DetaliiUwSw.Lg, 4.46, 1e-9);
    EXPECT_NEAR(result.DetaliiUwSw.Sw_FactorSolar,
                (0.3 * 1.3 / 25 * 0.5928 + 0.62 * 1.2276) / 1.8204, 1e-9);
    EXPECT_FLOAT_EQ(result.DetaliiPropRad.TransLuminoasa, 0.8f);

    // The value from the script replaces the frame's 1.3, so Uw falls by the frame's share of the
    // difference of 0.3.
    window.FTransmitantaSuprafataUf_DinScript = 1;
    EXPECT_NEAR(Transmitanta(window).Uw, 1.3121 - 0.3 * 0.5928 / 1.8204, 0.0001);
}

// The value for frame and sash together, 1.7, wins over the sash's own 2, which is used when the
// combined one is 0. Once the series no longer ignores zeros, that 0 counts as unknown and so does
// Uw.
TEST_F(Transmittance, TakesASashWithItsFrameAndElseAlone) {
    TFereastraUsa& window = AddGalleryWindow(*Order, "tilt-and-turn");
    ChangeProfile("B70.201", {{"TransmitantaSuprafata", 2}});
    ChangeRows("B70TransmitPrComb.cds", "CodPrOchi = 'B70.101'", {{"TransmitantaSuprafata", 1.7}});
    EXPECT_NEAR(Transmitanta(window).DetaliiUwSw.Uf_mediu, 1.7, 1e-9);
    ChangeRows("B70TransmitPrComb.cds", "CodPrOchi = 'B70.101'", {{"TransmitantaSuprafata", 0}});
    EXPECT_NEAR(Transmitanta(window).DetaliiUwSw.Uf_mediu, 2, 1e-9);
    Settings.Write_TransmitantaDetaliataIgnora0(SamplePvcSeries, false);
    EXPECT_EQ(Transmitanta(window).Uw, 0);
}

TEST_F(Transmittance, CountsAShadeOutside) {
    TFereastraUsa& window = AddWindow(*Order, {1000, 1000});
    TAccesoriu roller;
    roller.PozitieIntExt = "Exterior";
    roller.tau_FactorTransmisieExt = 0.1;
    roller.rho_FactorReflexieExt = 0.2;
    window.Accesorii().AddSimple(roller);
    // Added after the roller, but without values for sunshine, so the search from the end has to
    // pass over it.
    TAccesoriu sill;
    sill.PozitieIntExt = "Exterior";
    window.Accesorii().AddSimple(sill);
    const TDetaliiUwSw heat = Transmitanta(window).DetaliiUwSw;
    const double g = heat.Sw_FactorSolar;
    // The absorbed share is 1 - 0.1 - 0.2 = 0.7. With Ug 1.1, G is 1.1 / (1 + 1.1 × 0.3) = 0.8271,
    // and the two constants are G / 10 and G / 5.
    EXPECT_NEAR(heat.g_FactorSolarTotal, 0.1 * g + 0.7 * 0.08271 + 0.1 * (1 - g) * 0.16542,
                0.00001);
}

// The glass has Rw 31 and Ctr −4; the tables go from 30 to 33, and from 27 to 29.
TEST_F(Transmittance, LargerWindowsInsulateLessFromSound) {
    // Areas of 2.7, 3.0 and 4.8 m² lose 0, 1 and 3 dB from 33. Ctr stays at 29 - 33 = -4, since it
    // is formed before the area counts.
    for (const auto& [width, rw] : {std::pair(1800, 33), {2000, 32}, {3200, 30}}) {
        const TDetaliiFonic sound =
            Transmitanta(AddWindow(*Order, {double(width), 1500})).DetaliiFonic;
        EXPECT_EQ(std::tuple(sound.Rw, sound.C, sound.Ctr, sound.Term_Rw),
                  std::tuple(rw, -1, -4, 31));
    }
    ChangeRows("TipuriUmplutura.cds", "Fonic_Rw = 31", {{"Fonic_Rw", 0}});
    EXPECT_EQ(Transmitanta(AddWindow(*Order, {1000, 1000})).DetaliiFonic.Rw, 0)
        << "an unmeasured glass promises nothing";
}

// Glass of 31 lies below the first sliding row, so that row's 30 is taken. For traffic, 31 - 4 =
// 27 falls between the rows 26 and 28, and the lower one gives 24.
TEST_F(Transmittance, ASlidingSashHasTablesOfItsOwn) {
    AddRows("B70FonicFerCulisantaRw.cds",
            "| RwTermopan | RwFereastra |\n| 33 | 30 |\n| 35 | 31 |\n");
    TFereastraUsa& window = AddGalleryWindow(*Order, "tilt-and-turn");
    const auto sound = [&] {
        const TDetaliiFonic details = Transmitanta(window).DetaliiFonic;
        return std::pair(details.Rw, details.Ctr);
    };
    EXPECT_EQ(sound(), std::pair(33, -4));
    RootOf(window).FFeronerie[0] = "CD";
    EXPECT_EQ(sound(), std::pair(30, 0)); // without a table for traffic nothing is declared
    AddRows("B70FonicFerCulisantaRwCtr.cds",
            "| RwPlusCtrTermopan | RwPlusCtrFereastra |\n| 26 | 24 |\n| 28 | 25 |\n");
    EXPECT_EQ(sound(), std::pair(30, 24 - 30));
}

// Both panes have the same edge length, so the panel's value is the plain mean of the two.
TEST_F(Transmittance, EachPaneOfAPanelHasTheEdgeOfItsOwnFrame) {
    TPanou& panel = AddPanel(*Order);
    AddWindow(panel, {1000, 1000});
    TFereastraUsa& second = AddWindow(panel, {1000, 1000});
    const double ofPlastic = Transmitanta(panel).DetaliiUwSw.PSIg_mediu;
    for (TLatura* side : second.FormaNereg()->Laturi())
        side->FProfil.Material = "Aluminiu";
    const double ofMetal = Transmitanta(second).DetaliiUwSw.PSIg_mediu;
    EXPECT_GT(ofMetal, ofPlastic);
    EXPECT_NEAR(Transmitanta(panel).DetaliiUwSw.PSIg_mediu, (ofPlastic + ofMetal) / 2, 1e-9);
}

TEST_F(Transmittance, DeclaresTheClassesOfEachKindOnceEvenWithoutUw) {
    auto& panel = dynamic_cast<TPanou&>(AddGalleryItem(*Order, "panel"));
    EXPECT_GT(Transmitanta(panel).Uw, 1.1);
    // A glass that the catalogue lacks makes Uw 0 for the whole panel, while the classes of its
    // windows are still collected.
    AddWindow(panel, {500, 500}).Toc()->Ochi()->FTermopan.Denumire = "Unknown";
    AddSash(*AddFrenchMullion(RootOf(AddWindow(panel, {1400, 1400})), 700)[1], mdOBD);
    StergeFereastra(panel, 1001);
    const TPerformanta result = Transmitanta(panel);
    EXPECT_EQ(result.Uw, 0);
    EXPECT_EQ(result.ParamPerformanta.P_AsString(0), "C4, C3");
    EXPECT_EQ(result.ParamPerformanta.P_AsString(2), "4");
    EXPECT_EQ(Transmitanta(AddGalleryWindow(*Order, "door")).ParamPerformanta.Tipologie_AsString(),
              "Usa intrare cu prag");
}

} // namespace
