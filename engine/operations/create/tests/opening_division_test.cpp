/*
 * Divides openings by mullions and transoms and reads back the sizes of the parts as width x
 * height. Some tests divide in one call, into equal parts or by a list of distances; others go
 * step by step through TImpartNereg, where each OK accepts one line and destroying the object
 * cancels the rest. The sizes add up to the whole opening, so no width is lost to the mullions.
 */
#include "engine/design/parts/selection.h"
#include "engine/operations/create/division_preview.h"
#include "engine/operations/create/opening_division.h"
#include "foundation/drawing/canvas.h"
#include "samples/gallery/tests/designing.h"

#include <QPainter>

namespace {

class OpeningDivision : public TDesignTest {
protected:
    // The dividing calls are given the window and work on its selected opening, so the root is
    // selected here.
    TFereastraUsa& Window(const TFrameDesign& frame) {
        TFereastraUsa& window = AddWindow(*Order, frame);
        SelecteazaRadacina(window);
        return window;
    }
};

TEST_F(OpeningDivision, EvenPartsAreWholeMillimetres) {
    // 3001 = 4 x 750 + 1, and the odd millimetre goes to the first part. Zero parts are refused
    // and change nothing that the next call needs.
    TFereastraUsa& wide = Window({3001, 1000});
    EXPECT_FALSE(ImparteOchiSelSimplu(wide, 0, true));
    EXPECT_TRUE(ImparteOchiSelSimplu(wide, 4, true));
    EXPECT_EQ(SizesIn(RootOf(wide)), "751x1000 750x1000 750x1000 750x1000");
    EXPECT_EQ(ProfilBandouSelectat(wide).CodOtel, "OZ.40x28");
    EXPECT_GT(ProfilBandouSelectat(wide).TipPrindere1, 0) << "its ends are fixed";

    TFereastraUsa& high = Window({1000, 2100});
    ImparteOchiSelSimplu(high, 3, false);
    EXPECT_EQ(SizesIn(RootOf(high)), "1000x700 1000x700 1000x700");
    // The root is selected anew so that the whole opening is meant. Dividing it into one part
    // takes the transoms out.
    SelecteazaRadacina(high);
    ImparteOchiSelSimplu(high, 1, false);
    EXPECT_EQ(SizesIn(RootOf(high)), "1000x2100");
}

TEST_F(OpeningDivision, TheRestIsSharedAfterEachEdit) {
    TFereastraUsa& window = Window({1500, 1000});
    // Two lines make three parts. The first is offered at 1500 / 3 = 500, and the remaining 1000
    // stays in one piece until it is accepted.
    TImpartNereg division(window, 3, ppORIZONTAL);
    EXPECT_EQ(SizesIn(RootOf(window)), "500x1000 1000x1000");
    division.SetEditDim(400);
    // Only the side from which it is measured changes: the mullion at 400 is 1500 - 400 = 1100
    // from the right.
    division.SetTipCota(tcJosAx);
    EXPECT_EQ(division.EditDim(), 1100);
    division.ButtonOKClick();
    // The 1100 left over is shared by two parts. The measure still counts from the right, so the
    // 300 entered next becomes the last part and 1500 - 400 - 300 = 800 the middle one.
    EXPECT_EQ(division.EditDim(), 550);
    division.SetEditDim(300);
    division.ButtonOKClick();
    EXPECT_TRUE(division.ImpartireFinalizata());
    EXPECT_EQ(SizesIn(RootOf(window)), "400x1000 800x1000 300x1000");
}

TEST_F(OpeningDivision, AMullionNeverRunsAlongItsSide) {
    TImpartNereg division(Window({1500, 1000}), 2, ppORIZONTAL);
    // Pairs of the angle asked for and the one taken. Too close to the side's direction, be it 9
    // or 175, it becomes 10, while 169 and 190 are far enough away. The pair with 80 must stay
    // last, as the length below is worked out for it.
    for (const auto& [asked, taken] :
         {std::pair{175, 10}, {9, 10}, {169, 169}, {190, 190}, {80, 80}}) {
        division.SetEditUnghi(asked);
        EXPECT_EQ(division.EditUnghi(), taken);
    }
    // A mullion that crosses 1000 mm at 80 degrees is 1000 / sin 80 = 1015.43 mm long.
    EXPECT_NEAR(division.FerUsa()->Bandouri().at(0).PImpLat()->LungAx(),
                1000 / std::sin(M_PI * 80 / 180), 0.01);
}

TEST_F(OpeningDivision, CancellingKeepsWhatWasAccepted) {
    TFereastraUsa& window = Window({2000, 1000});
    {
        // Four parts need three lines. Two are accepted at 500 each, and the end of the block
        // cancels the third, which leaves 2000 - 2 x 500 = 1000 undivided.
        TImpartNereg division(window, 4, ppORIZONTAL);
        division.ButtonOKClick();
        division.ButtonOKClick();
    }
    EXPECT_EQ(SizesIn(RootOf(window)), "500x1000 500x1000 1000x1000");
}

TEST_F(OpeningDivision, CancellingLeavesTheHardwareAsItIs) {
    TFereastraUsa& window = Window({1000, 1200});
    TOchi& inside = AddSash(RootOf(window), mdOBD);
    const QString hardware = HardwareOf(RootOf(window));
    // The sash already has its hardware. Were it worked out anew, the changed code would show in
    // the comparison at the end.
    Engine.ChangeRows("B70Feronerie.cds", "Cod_Mag = 'ZB.TOP'", {{"Cod_Mag", "ZB.130"}});
    SelecteazaOchi(window, inside.FNrOchi);
    // The temporary is destroyed at the end of this statement without an OK, and so cancels.
    TImpartNereg(window, 2, ppVERTICAL);
    EXPECT_FALSE(inside.EOchiImpartit());
    EXPECT_EQ(HardwareOf(RootOf(window)), hardware);
}

TEST_F(OpeningDivision, GroupedMullionsRunThroughWhatIsThere) {
    TFereastraUsa& window = Window({1200, 1800});
    AddMullions(RootOf(window), {500});
    SelecteazaRadacina(window);
    // Three parts need two transoms, but the object is gone after the first OK. Across an existing
    // mullion even the accepted one is taken back, unlike in an undivided opening.
    TImpartNereg(window, 3, ppVERTICAL).ButtonOKClick();
    EXPECT_EQ(SizesIn(RootOf(window)), "500x1800 700x1800") << "cancelled as a whole";

    // The second distance counts from the first transom, not from the top: 400, then 900, and 1800
    // - 400 - 900 = 500 remain. Each transom crosses both fields, which gives six parts.
    ImparteOchiSel(window, {{400}, {900}}, false);
    EXPECT_EQ(SizesIn(RootOf(window)), "500x400 700x400 500x900 700x900 500x500 700x500");
}

TEST_F(OpeningDivision, LinesMayComeInAnyOrder) {
    TFereastraUsa& window = Window({1500, 1000});
    for (const auto& places : {std::array{400., 900.}, std::array{900., 400.}}) {
        SelecteazaRadacina(window);
        // An empty list clears the opening of the mullions from the round before.
        ImparteOchiSel(window, {}, true);
        TImpartNereg division(window, 3, ppORIZONTAL);
        division.SetTipImpartire(tinDreapta);
        for (const double x : places) {
            // The lines have fixed places in the window. Either order therefore gives 400, 900 -
            // 400 = 500 and 1500 - 900 = 600.
            division.SetEditDreaptaImp(EcuatieDreapta({x, 0}, {x, 1000}));
            division.ButtonOKClick();
        }
        EXPECT_EQ(SizesIn(RootOf(window)), "400x1000 500x1000 600x1000");
    }
}

TEST_F(OpeningDivision, MullionsStandWhereAThresholdEnds) {
    // The bottom side is split at 1500 and 500, and the stretch between them is marked as the
    // threshold. Even parts would put mullions at 600, 1200 and 1800; instead two go to the
    // threshold's ends, and the 2400 - 1500 = 900 beside it is halved.
    TFereastraUsa& door = Window({.Width = 2400,
                                  .Height = 2100,
                                  .Kind = "Usa",
                                  .Outline = {{{0, 0}},
                                              {{2400, 0}},
                                              {{2400, 2100}},
                                              {{1500, 2100}, 0, 0, true},
                                              {{500, 2100}},
                                              {{0, 2100}}}});
    ImparteOchiSelSimplu(door, 4, true);
    EXPECT_EQ(SizesIn(RootOf(door)), "500x2100 1000x2100 450x2100 450x2100");
    EXPECT_THAT(PunctLiberPragColiniarCuToc(RootOf(door)), testing::IsEmpty());
}

TEST_F(OpeningDivision, TheProfileIsTheDefaultOfThePlaceOrTheOneNamed) {
    // The default is changed so that it differs from the reinforcement named below; otherwise the
    // two cases would look the same.
    Engine.ChangeRows("SetariSeriiProfile.cds", "SubSerie = 'Standard'",
                      {{"CodBandou_Otel", "OZ.40x28S"}});
    TFereastraUsa& window = Window({2100, 1400});
    // The first mullion names no reinforcement and gets the default. The second is measured 600
    // from the right, which leaves 2100 - 700 - 600 = 800 between them.
    ImparteOchiSel(window,
                   {{.Cota = 700}, {.Cota = 600, .TipCota = tcJosAx, .CodOtel = "OZ.40x28"}}, true);
    EXPECT_EQ(SizesIn(RootOf(window)), "700x1400 800x1400 600x1400");
    EXPECT_EQ(window.Bandouri().at(0).Profil().CodOtel, "OZ.40x28S");
    EXPECT_EQ(window.Bandouri().at(1).Profil().CodOtel, "OZ.40x28");

    // Inside a sash another profile is the default than between the sides of a frame.
    TOchi& sash = AddSash(RootOf(Window({900, 1400})), mdOBD);
    EXPECT_EQ(AddTransoms(sash, {500})[0]->ProfilJos().Cod, "B70.305");
}

TEST_F(OpeningDivision, ThePreviewMarksTheDistanceThatIsEdited) {
    TImpartNereg division(Window({2000, 1000}), 2, ppORIZONTAL);
    division.SetEditDim(500);
    const auto picture = [&] {
        QImage image(410, 410, QImage::Format_RGB32);
        image.fill(Qt::white);
        QPainter painter(&image);
        TVCLCanvasEml canvas(painter);
        // At a fifth of its size the window begins at (5, 105).
        DeseneazaFerUsa(division, canvas, image.size(), [&](const TPreviewPlace& place) {
            DeseneazaCote(division, canvas, place);
        });
        return image;
    };
    // Pixel 20 lies (20 - 5) x 5 = 75 mm from the left end, within the 500 that is being edited,
    // and pixel 390 lies beyond it. The mullion is at 5 + 500 / 5 = 105 and the bottom edge at 105
    // + 1000 / 5 = 305.
    EXPECT_EQ(picture().pixelColor(20, 105), Qt::green);
    EXPECT_EQ(picture().pixelColor(390, 105), Qt::white);
    EXPECT_EQ(picture().pixelColor(105, 305), Qt::red);
    division.SetTipCota(tcJosAx);
    // Measured from the right, the distance runs from the mullion to the other end, so the two
    // colours change places.
    EXPECT_EQ(picture().pixelColor(20, 105), Qt::white);
    EXPECT_EQ(picture().pixelColor(390, 105), Qt::green);
}

TEST_F(OpeningDivision, NoFrenchMullionFollowsAnother) {
    TFereastraUsa& window = Window({2100, 1400});
    // The same profile is asked for twice, but the second mullion falls back to B70.301.
    ImparteOchiSel(window, {{.CodBandou = "B70.351"}, {.CodBandou = "B70.351"}}, true);
    EXPECT_EQ(window.Bandouri().at(0).Profil().Cod, "B70.351");
    EXPECT_EQ(window.Bandouri().at(1).Profil().Cod, "B70.301");
}

} // namespace
