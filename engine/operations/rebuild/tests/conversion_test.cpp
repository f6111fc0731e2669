/*
 * Builds windows without a shape, turns each into a shaped one with SchimbaInFormaNereg and
 * compares the two. A successful conversion puts the new window in the old one's place in the
 * order, so whatever a test wants to compare is noted beforehand, as text, number or measure, and
 * openings are found again by number instead of by pointer. MeasuresOf supplies the broadest
 * comparison; the other tests look at single things such as prices, remarks or the selection. A
 * conversion that fails answers null and leaves the order as it was.
 */
#include "engine/design/glass/opening_glass.h"
#include "engine/design/hardware-sets/handle.h"
#include "engine/design/openings/contours.h"
#include "engine/design/openings/glazing.h"
#include "engine/design/openings/opening_measures.h"
#include "engine/design/parts/selection.h"
#include "engine/design/totals/item_prices.h"
#include "engine/model/old_additions.h"
#include "engine/operations/rebuild/conversion.h"
#include "engine/operations/rebuild/tests/rectangles.h"

#include <map>

namespace {

using Conversion = TRectanglesTest;

/// What production makes of each opening, by its number.
std::map<int, QString> MeasuresOf(const TFereastraUsa& window) {
    // Rounding to thousandths lets the texts be compared for equality although the two windows
    // reach their measures by different calculations.
    const auto size = [](double width, double height) {
        return QString::asprintf("%.3fx%.3f", width, height);
    };
    // Keyed by number, so the comparison doesn't depend on the order in which a window lists its
    // openings.
    std::map<int, QString> measures;
    for (TOchi* opening : window.FOchiuri) {
        QString& text = measures[opening->FNrOchi];
        text =
            size(opening->Left(), opening->Top()) + ' ' + size(opening->FWidth, opening->FHeight);
        // Divided openings and inactive leaves match neither case and are compared by place and
        // size alone.
        if (EOchiCuGeam(*opening)) {
            const TPointD glass = DeterminaDimensiuniCotaGeam(*opening);
            text += ' ' + opening->FTermopan.Cod + ' ' + size(glass.X, glass.Y) + " light " +
                    size(Lumina_Width(*opening), Lumina_Height(*opening));
        } else if (opening->EOchiCuCcv() && opening->FActiv) {
            text += " rebate " + size(FaltWidth(*opening), FaltHeight(*opening)) + ' ' +
                    HardwareOf(*opening) + " handle " +
                    QString::number(InaltimeManer(*opening->Rama(), cmDeJos));
        }
    }
    return measures;
}

TEST_F(Conversion, KeepsEveryOpeningsNumberAndMeasures) {
    TFereastraUsa& old = AddRectangle({3000, 2200});
    Split(RootOf(old), imVERTICAL, {500}); // numbers that are never used again
    // The rows are 400, 1300 and the remaining 500 high. The middle one gets columns of 500, 1400,
    // 700 and the remaining 400.
    const std::vector<TOchi*> rows = Split(RootOf(old), imORIZONTAL, {400, 1300});
    const std::vector<TOchi*> columns = Split(*rows[1], imVERTICAL, {500, 1400, 700});
    // The French mullion parts the column of 1400 into 650 and 750. The right leaf is the active
    // one, and its inside is divided once more, so the conversion has to go through a sash to
    // reach the last openings.
    Split(AddSash(*Split(*columns[1], imVERTICAL, {650}, true)[1], mdOBD), imORIZONTAL, {500});
    AddSash(*columns[2], mdOS);
    SetDifC_Geam(*columns[0], 2);
    SeteazaC_GeamConformGrosimeTermopanDinConsum(*columns[0]);
    SetOchiSel(old, columns[3]->FNrOchi);
    const int selected = columns[3]->FNrOchi;
    const std::map<int, QString> before = MeasuresOf(old);

    TFereastraUsa* window = SchimbaInFormaNereg(old);
    ASSERT_NE(window, nullptr) << Engine.Log().join('\n').toStdString();
    EXPECT_EQ(window, Order->FereastraUsaDupaPozitie(1));
    ASSERT_NE(window->FormaNereg(), nullptr);
    EXPECT_THAT(MeasuresOf(*window), testing::ContainerEq(before));
    EXPECT_EQ(window->FSelection.OchiSel, selected);
    // The new sashes must be finished when the conversion returns, with none still marked for its
    // hardware.
    for (const TRama* sash : window->Cercevele())
        EXPECT_FALSE(sash->FSetFeroTrebuieRefacut);
    // A window that already has a shape isn't converted again; null is the expected answer here.
    EXPECT_EQ(SchimbaInFormaNereg(*window), nullptr);
}

TEST_F(Conversion, KeepsAPairOfLeavesInsideASash) {
    TFereastraUsa& old = AddRectangle({1300, 1400});
    AddSash(*Split(AddSash(RootOf(old), mdOS), imVERTICAL, {650}, true)[1], mdOBD);
    // The outer frame, the sash around everything and two leaves: dividing by a French mullion
    // gives the left part its leaf too, though AddSash is called for the right one alone.
    ASSERT_EQ(old.FRame.size(), 4u);
    const std::map<int, QString> before = MeasuresOf(old);
    const TFereastraUsa* window = SchimbaInFormaNereg(old);
    ASSERT_NE(window, nullptr);
    EXPECT_THAT(MeasuresOf(*window), testing::ContainerEq(before));
}

TEST_F(Conversion, ADoorKeepsWhatIsOnIt) {
    TFereastraUsa& old = AddRectangle({1000, 2100, "Usa"});
    old.SetObservatii(2, "Keys to the neighbour");
    // The extension adds 30 on the left, so the door's total width must come to 1000 + 30 = 1030
    // after the conversion.
    TProfilSup extension{old.ProfilToc(), true};
    extension.Profil.C_Total = 30;
    old.FProfileSupOLD->FSt.Add(extension, true);
    const TFereastraUsa* door = SchimbaInFormaNereg(old, true);
    ASSERT_NE(door, nullptr);
    EXPECT_TRUE(door->FormaNereg()->LaturaJos()->FswPrag);
    EXPECT_EQ(LaturaSelectata(*door), door->FormaNereg()->LaturaSus());
    EXPECT_EQ(door->ObservatiiNr(2), "Keys to the neighbour");
    EXPECT_EQ(door->TotalWidth(), 1030);
}

TEST_F(Conversion, KeepsWhatTheCalculationAndTheProductionStored) {
    TFereastraUsa& old = AddRectangle({1400, 1400});
    AddSash(*Split(RootOf(old), imVERTICAL, {700}, true)[1], mdOBD);
    // The two stored amounts must come back as one price, 101 + 20 = 121.
    old.FVariabileAdausuri = {{true, "PretTamplarie", {}, {}, {}, 101},
                              {true, "PretMontaj", {}, {}, {}, 20}};
    for (TRama* frame : old.FRame) {
        // Each text is made from the opening's own number, for example "4" and "Bead 4", so values
        // that end up on the wrong frame show in the checks below.
        frame->FSertarV2Rama = QString::number(frame->Ochi()->FNrOchi);
        frame->Ochi()->FCodBaghetaDinConsum = "Bead " + frame->FSertarV2Rama;
    }
    const TFereastraUsa* window = SchimbaInFormaNereg(old);
    ASSERT_NE(window, nullptr);
    EXPECT_EQ(PretFaraTVA(*window), 121);
    ASSERT_EQ(window->FRame.size(), 3u);
    for (const TRama* frame : window->FRame) {
        EXPECT_EQ(frame->FSertarV2Rama, QString::number(frame->Ochi()->FNrOchi));
        EXPECT_EQ(frame->Ochi()->FCodBaghetaDinConsum, "Bead " + frame->FSertarV2Rama);
    }
}

TEST_F(Conversion, KeepsTheRebateThatAPassiveLeafHasUnderTheFrenchMullion) {
    TFereastraUsa& old = AddRectangle({1400, 1400});
    const std::vector<TOchi*> leaves = Split(RootOf(old), imVERTICAL, {700}, true);
    AddSash(*leaves[1], mdOBD);
    // MeasuresOf gives no rebate for an inactive leaf, so this one is measured directly. The flag
    // has to be set before the measure is taken.
    leaves[0]->Rama()->FAreFaltSubStulp = true;
    const double rebate = FaltWidth(*leaves[0]);
    const int number = leaves[0]->FNrOchi;
    EXPECT_NEAR(FaltWidth(*SchimbaInFormaNereg(old)->OchiDupaNr(number)), rebate, 1e-6);
}

TEST_F(Conversion, TheSelectedMullionStaysSelected) {
    for (const TImpartire direction : {imVERTICAL, imORIZONTAL}) {
        TFereastraUsa& old = AddRectangle({2000, 2000});
        Split(RootOf(old), direction, {400, 500, 600});
        SetBandouSelectat(old, {0, 2, 0});
        const TImpartLat* line = ImpLatSelectat(*SchimbaInFormaNereg(old, true));
        ASSERT_NE(line, nullptr);
        EXPECT_NEAR(direction == imVERTICAL ? line->P1.X : line->P1.Y, 1500, 0.001);
    }
}

TEST_F(Conversion, AFailureKeepsTheOldWindowAndTellsWhy) {
    TFereastraUsa& old = AddRectangle({1000, 1000});
    Split(RootOf(old), imVERTICAL, {500});
    // A bar of 600 in a window of 1000 that is divided at 500 makes the conversion fail.
    RootOf(old).FProfilTeuri[0].C_Total = RootOf(old).FProfilTeuri[0].C_Int = 600;
    EXPECT_EQ(SchimbaInFormaNereg(old), nullptr);
    // Compared by address: the very same window must still stand in the order, not an equal copy.
    EXPECT_EQ(Order->FereastraUsaDupaPozitie(1), &old);
    EXPECT_THAT(Engine.Log(), testing::SizeIs(testing::Ge(1)));
}

} // namespace
