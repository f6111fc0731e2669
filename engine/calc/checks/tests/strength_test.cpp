/*
 * Runs the strength check on small orders and compares its warnings, its verdict and what it
 * writes back into profiles and windows. A test edits rows of the sample catalogue or switches a
 * check on for a series, adds windows to the order and then runs the check, mostly through
 * Warnings(), which empties the engine's message list first. One test calls the wind formula by
 * itself and fixes the numbers that the mullion tests build on.
 */
#include "engine/calc/checks/strength_check.h"
#include "engine/calc/checks/wind_load.h"
#include "engine/calc/cutlist/tests/workshop.h"
#include "engine/core/variables.h"
#include "engine/design/hardware-sets/table_walks.h"
#include "engine/design/layout/panel_layout.h"
#include "engine/design/sizes/arches.h"
#include "engine/model/tests/outlines.h"

namespace {

class StrengthCheck : public TWorkshopTest {
protected:
    // Messages are compared as text, and the C locale writes their numbers with a decimal point,
    // as in "0.96 kN/m2".
    StrengthCheck() { Engine.VarOV().AFormatSettings = QLocale::c(); }

    // Emptying the list first leaves only the messages of this run. The verdict has to agree with
    // them: true exactly when there is no text.
    QString Warnings() {
        Engine.VarOV().MesajeWarn.Clear();
        const bool passes = VerificaRezistentaCom(*Order);
        const QString warnings = MessagesIn(Engine.VarOV().MesajeWarn.Base());
        EXPECT_EQ(passes, warnings.isEmpty());
        return warnings;
    }

    /// Only the steels bear anything: with fields of 800 and a length of 1500, 1.7909 kN/m² for
    /// each 2 cm⁴.
    TProfil& AddMullionWithSteels(double first, double second) {
        Settings.Write_VerifRezistStatica(SamplePvcSeries, true);
        ChangeProfile("B70.301", {{"Iy", 0}});
        ChangeProfile("OZ.40x28", {{"Iy", first}});
        ChangeProfile("OZ.40x28S", {{"Iy", second}});
        // A mullion at 800 in a width of 1600 leaves two fields of 800, so each half width is 400,
        // as in the WindLoad test. To bear 0.6 kN/m² a steel then needs 2 × 0.6 / 1.7909, or about
        // 0.67 cm⁴.
        TFereastraUsa& window = AddWindow(*Order, {1600, 1500});
        AddMullions(RootOf(window), {800});
        // Returned by reference, so that a test can read what a later run of the check writes into
        // the profile.
        return window.Bandouri().front().Profil();
    }
};

// Each field adds a term of its own, so a second width of 0 leaves half of 1.7909. A length of 0
// gives 0, not a division by zero.
TEST(WindLoad, AddsWhatEachFieldMayBear) {
    EXPECT_NEAR(PresiuneAdmisibila({1500, 400, 400}, 210'000, 2), 1.7909, 0.00005);
    EXPECT_NEAR(PresiuneAdmisibila({1500, 400, 0}, 210'000, 2), 0.8954, 0.00005);
    EXPECT_EQ(PresiuneAdmisibila({0, 400, 400}, 210'000, 2), 0);
}

// The first steel bears 1.7909 where 0.6 is required, so it stays although a stronger one is
// listed.
TEST_F(StrengthCheck, KeepsASteelThatIsStrongEnough) {
    const TProfil& mullion = AddMullionWithSteels(2, 4);
    EXPECT_TRUE(TrebuieCalculatDimDebGenCom(*Order));
    EXPECT_EQ(Warnings(), "");
    EXPECT_EQ(mullion.CodOtel, "OZ.40x28");
    EXPECT_NEAR(mullion.WCalculat, 1.7909, 0.00005);
    EXPECT_EQ(mullion.WNecesar, 0.6);
}

TEST_F(StrengthCheck, TakesTheStrongerSteelAndWarnsWhenEvenThatIsTooWeak) {
    const TProfil& mullion = AddMullionWithSteels(0.5, 1);
    EXPECT_EQ(Warnings(), "");
    EXPECT_EQ(mullion.CodOtel, "OZ.40x28S");

    Order->SetInaltimeMontaj(inm8_20m);
    EXPECT_EQ(Warnings(), "Rezistența statică în locul cel mai slab este 93% din necesar! "
                          "Necesar: 0.96 kN/m2  Calculat: 0.90 kN/m2");
    Order->FDateOferta.EsteAprobataT = true;
    Settings.MediuDeLucru_cbxIgnoraMesajeDacaEAprobatTehnic = true;
    EXPECT_EQ(Warnings(), "");
}

// Calls the check directly, because Warnings() would empty the list and hide whether a message
// outlives a second run. The last steel of 4 cm⁴ bears about 3.58, which removes the cause, and
// the message has to leave the list with it.
TEST_F(StrengthCheck, AMessageStandsAsLongAsItsCause) {
    AddMullionWithSteels(0.1, 0.1);
    EXPECT_FALSE(VerificaRezistentaCom(*Order));
    EXPECT_FALSE(VerificaRezistentaCom(*Order)); // nothing is due, and nothing has changed
    EXPECT_TRUE(VerificaRezistentaCom(*NewOrder(Engine))); // of the same name
    ChangeProfile("OZ.40x28S", {{"Iy", 4}});
    Order->SetswReConsum(true);
    EXPECT_TRUE(VerificaRezistentaCom(*Order));
    EXPECT_EQ(Engine.VarOV().MesajeWarn.Count(), 0);
}

// By Iy both steels bear only 0.09. The mark "ix" makes the second count with its Ix of 2 cm⁴,
// hence 1.7909. The second run starts from the steel that the first one chose and must not lose
// the turn.
TEST_F(StrengthCheck, TurnsASteelThatIsMarkedSoAndKeepsItTurned) {
    const TProfil& mullion = AddMullionWithSteels(0.1, 0.1);
    ChangeProfile("OZ.40x28S", {{"Ix", 2}});
    ChangeProfile("B70.301", {{"Armaturi", "OZ.40x28\r\nOZ.40x28S, ix"}});
    for (int run = 0; run < 2; ++run) {
        EXPECT_EQ(Warnings(), "");
        EXPECT_TRUE(mullion.swIx);
        EXPECT_NEAR(mullion.WCalculat, 1.7909, 0.00005);
    }
}

// Steels of 0.1 cm⁴ would raise a warning here, so the silence shows that the bar was passed over.
TEST_F(StrengthCheck, SkipsAMullionThatTheCatalogueLacks) {
    AddMullionWithSteels(0.1, 0.1).Cod = "Gone";
    EXPECT_EQ(Warnings(), "");
}

// The coupling has neither inertia nor steel of its own. The two frames beside it bring 0.25 cm⁴
// each, together 0.5, and 1.7909 × 0.5 / 2 is 0.45; a single frame would give 0.22.
TEST_F(StrengthCheck, ACouplingBearsTogetherWithBothFrames) {
    Settings.Write_VerifRezistStatica(SamplePvcSeries, true);
    for (const char* code : {"B70.101", "B70.501", "B70.505"})
        ChangeProfile(code,
                      {{"Iy", 0}, {"Armaturi", code == QString("B70.101") ? "OZ.30x28" : ""}});
    ChangeProfile("OZ.30x28", {{"Iy", 0.25}});
    TPanou& panel = AddPanel(*Order);
    AddWindow(panel, {800, 1500});
    AddCoupling(panel, ppVERTICAL);
    AddWindow(panel, {800, 1500});
    ExecutaAliniereFerestre(panel, true);
    EXPECT_TRUE(Warnings().endsWith("Calculat: 0.45 kN/m2")) << Warnings().toStdString();
}

// The limits are exceeded from the start but stay silent until the series asks for this check. The
// triangle has 0.54 m², half of 1.2 by 0.9, and 18.4° is half of 36.87°, the angle whose tangent
// is 900 / 1200. The messages may come in any order.
TEST_F(StrengthCheck, WarnsOfProfilesBeyondTheirLimits) {
    ChangeProfile("B70.101",
                  {{"LatimeMax", 1100}, {"UnghiDebitareMin", 20}, {"SuprafataMaxMP", 0.5}});
    AddGalleryWindow(*Order, "triangle"); // 1200 by 900
    EXPECT_EQ(Warnings(), "");
    Settings.Write_VerifLimiteDimensionale(SamplePvcSeries, true);
    EXPECT_THAT(Warnings().split('\n'),
                testing::UnorderedElementsAre(
                    "B70.101 Alb Frame 66: Lățime maximă 1100",
                    "B70.101 Alb Frame 66: Suprafață maximă 0.5",
                    "B70.101 Alb Frame 66: Unghi debitare minim 20° (actual 18.4°)"));
}

TEST_F(StrengthCheck, WarnsOfASliverOnEitherEdgeButNotWhereBarsNearlyRunOn) {
    Settings.Write_VerifLimiteDimensionale(SampleAluminiumSeries, true);
    Order = NewOrder(Engine, {.Series = SampleAluminiumSeries});
    AddWindow(*Order, {.Width = 1000, .Height = 1000, .Outline = LOutline()});
    // Takes the upper corners from left to right and closes the outline with the two lower ones; y
    // grows downwards. Each call adds a further window to the same order, so the last expectation
    // also covers the earlier windows, which still raise nothing.
    const auto addWithTop = [&](std::vector<TSideStart> outline) {
        outline.insert(outline.end(), {{{2000, 1300}}, {{0, 1300}}});
        AddWindow(*Order, {.Width = 2000, .Height = 1300, .Outline = outline});
    };
    addWithTop({{{0, 100}}, {{1000, 0}}, {{2000, 100}}}); // a ridge of 168.6°
    addWithTop({{{0, 980}, 980, 1}, {{2000, 980}}});      // an arch, at 177.7° to the uprights
    EXPECT_EQ(Warnings(), "");
    // A notch whose sides turn by 1 in 10 from the upright, or 5.71°
    addWithTop({{{0, 0}}, {{950, 0}}, {{1000, 500}}, {{1050, 0}}, {{2000, 0}}});
    EXPECT_EQ(Warnings(), "V65.101 Alb Frame 52: Unghi debitare minim 15° (actual 11.4°)");
}

// The rise of 480 over a half width of 500 puts the arch at 2·atan(0.96) = 87.7° to its chord, so
// it misses a straight run into the upright by 2.3°, less than the 5 set here. The first
// expectation proves that there is a warning for the bending to remove.
TEST_F(StrengthCheck, AnArchThatIsBentWithItsNeighboursHasNoCutsThere) {
    ChangeRows("V65Profile.cds", "Cod_Mag = 'V65.101'", {{"UnghiDebitareMin", 90}});
    Settings.Write_VerifLimiteDimensionale(SampleAluminiumSeries, true);
    Settings.SetariDiverse_UnghiMaxCuplareBoltaCuLaterale = 5;
    Order = NewOrder(Engine, {.Series = SampleAluminiumSeries});
    TFereastraUsa& window = AddWindow( // its arch meets the uprights at 177.7°
        *Order, {.Width = 1000,
                 .Height = 1500,
                 .Outline = {{{0, 480}, 480, 1}, {{1000, 480}}, {{1000, 1500}}, {{0, 1500}}}});
    EXPECT_NE(Warnings(), "");
    SetBoltaCuplataCuProfileleAlaturate(window, true);
    EXPECT_EQ(Warnings(), "");
}

// The test switches no check on for the series. A length of 120 - 1e-9 passes, so rounding errors
// in a computed length don't count as too short.
TEST_F(StrengthCheck, WarnsOfHardwareThatIsCutTooShort) {
    TDataSet& set = *AddGalleryWindow(*Order, "tilt-and-turn").Toc()->Ochi()->FcdsSetFer;
    ChangeCurrentRow(set, {{"Cod", "ROD"}, {"LungTaiere2", 90}, {"Lungime2Min", 120}});
    EXPECT_EQ(Warnings(), "Lungimea de tăiere 90 la piesa de feronerie ROD este mai mică decăt "
                          "lungimea minimă 120");
    for (const double fits : {0.0, 120 - 1e-9}) { // the first isn't cut
        ChangeCurrentRow(set, {{"LungTaiere2", fits}});
        EXPECT_EQ(Warnings(), "");
    }
}

TEST_F(StrengthCheck, JudgesASashByTheRuleForItsColour) {
    Settings.Write_VerifRezistCcv(SamplePvcSeries, true);
    // The colour is given when an order is made, so each verdict needs a new order. The window has
    // to keep the same text that went to the engine's list.
    const auto verdictIn = [&](const QString& colour) {
        Order = NewOrder(Engine, {.Colour = {colour, {}, {}, {}}});
        TFereastraUsa& window = AddWindow(*Order, {1376, 1276}); // a sash of 1300 by 1200
        AddSash(RootOf(window), mdOBD);
        const QString warnings = Warnings();
        EXPECT_EQ(window.FMsgErr_Rezistenta.Lines().join('\n'), warnings);
        return std::pair(window.Cercevele()[0]->FRezultatVerifCCV, warnings);
    };
    EXPECT_EQ(verdictIn("White"), std::pair(rscOK, QString()));
    EXPECT_EQ(
        verdictIn("Anthracite"),
        std::pair(rscNuSeIncadreaza, QString("Rezistență cercevea: în afara domeniului general")));
    // Only rows with Culoare = 1 get the lower weight limit, and White is judged by them.
    ChangeRows("B70RezistentaCcv.cds", "Culoare = 1", {{"GreutateKgMaxGeam", 20}});
    EXPECT_EQ(verdictIn("White").second, "Rezistență cercevea: termopanul este prea greu");
}

// The old rows for this steel are renamed, so only the two new diagrams can match. Class 1 takes
// the row for 2, whose triangle holds the sash of 924 by 1124, since 924 + 1124 is below 4000.
// Class 3 takes the row for 4, where 924 exceeds 900, and class 5 has no row at or above it. The
// rows stand in falling order, so the first one that fits isn't enough.
TEST_F(StrengthCheck, TakesTheDiagramOfTheNextWindClass) {
    Settings.Write_VerifRezistCcv(SamplePvcSeries, true);
    ChangeRows("B70RezistentaCcv.cds", "OtelCcv = 'OZ.30x28'", {{"OtelCcv", "Other"}});
    AddRows("B70RezistentaCcv.cds", "OtelCcv: OZ.30x28\n"
                                    "ClasaVant:\n"
                                    "    | ClasaVant | X0 | Y0 | X1   | Y1 | X2 | Y2   |\n"
                                    "    | 4         | 0  | 0  | 900  | 0  | 0  | 900  |\n"
                                    "    | 2         | 0  | 0  | 4000 | 0  | 0  | 4000 |\n");
    AddGalleryWindow(*Order, "tilt-and-turn");
    for (const auto& [windClass, ending] :
         {std::pair(1, ""), {3, "din cauza clasei de vânt"}, {5, "clasă de vânt nedefinită"}}) {
        Order->SetClasaVant(windClass);
        const QString warnings = Warnings();
        EXPECT_TRUE(windClass == 1 ? warnings.isEmpty() : warnings.endsWith(ending)) << windClass;
    }
}

TEST_F(StrengthCheck, TakesTheDiagramOfTheNextThicknessOfGlass) {
    Settings.Write_VerifRezistCcv(SamplePvcSeries, true);
    AddGalleryWindow(*Order, "tilt-and-turn"); // a sash of 924 by 1124, with 8 mm of glass
    const QString file = "B70RezistentaCcv.cds",
                  head = "| GrosimeGeam | X0 | Y0 | X1 | Y1 | X2 | Y2 |\n";
    // Renames the rows of the previous call before it adds new ones, so diagrams don't pile up
    // between calls.
    const auto warningsWith = [&](const QString& diagrams) {
        ChangeRows(file, "OtelCcv = 'OZ.30x28'", {{"OtelCcv", "Other"}});
        AddRows(file, "OtelCcv: OZ.30x28\nGrosimeGeam:\n    " + head + diagrams);
        return Warnings();
    };
    // For 8 mm an equal thickness wins over 10. Without it the next greater one counts, here the
    // small triangle, and the roomy diagram for 7 is not used. With 7 alone there is nothing to
    // take.
    const QString small = "    | 10 | 0 | 0 | 900 | 0 | 0 | 900 |\n";
    EXPECT_EQ(warningsWith(small + "    | 8 | 0 | 0 | 4000 | 0 | 0 | 4000 |\n"), "");
    EXPECT_EQ(warningsWith(small + "    | 7 | 0 | 0 | 4000 | 0 | 0 | 4000 |\n"),
              "Rezistență cercevea: în afara domeniului pentru grosimea de 8 mm a geamului");
    EXPECT_EQ(warningsWith("    | 7 | 0 | 0 | 4000 | 0 | 0 | 4000 |\n"),
              "Rezistență cercevea: grosime geam nedefinită");
}

} // namespace
