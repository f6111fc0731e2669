/*
 * Checks that a panel keeps its windows, coupling profiles, extensions and accessories in step
 * while parts are added, replaced, exchanged, deleted, copied or selected. Tests build up a panel
 * part by part, and it lays pieces and couplings out in turn: a level coupling continues the
 * column below, an upright one opens the next. A coupling is 70 wide and an extension 50 unless a
 * test sets another width. A window's position is the panel's number times 1000 plus its own
 * number from 1, whereas FereastraUsa counts from 0.
 */
#include "engine/design/accessories/window_accessories.h"
#include "engine/design/articles/item_articles.h"
#include "engine/design/articles/panel_articles.h"
#include "engine/design/glass/opening_glass.h"
#include "engine/design/glass/window_glass.h"
#include "engine/design/items/panel_parts.h"
#include "engine/design/layout/additions_layout.h"
#include "engine/design/layout/couplings.h"
#include "engine/design/layout/panel_layout.h"
#include "engine/design/parts/panel_selection.h"
#include "engine/design/parts/places.h"
#include "engine/design/parts/reading_order.h"
#include "engine/design/sizes/window_sizes.h"
#include "engine/design/structure/copies.h"
#include "engine/design/structure/structure.h"
#include "engine/design/tests/order_fixture.h"
#include "engine/design/totals/item_areas.h"
#include "engine/design/totals/item_prices.h"
#include "engine/design/totals/panel_totals.h"
#include "engine/model/panel.h"

namespace {

using testing::ElementsAre;

class Panel : public TOrderTest {
protected:
    TPanou& P = AddPanel();

    /// 1000 and 800 wide and 1400 high, with an upright coupling profile from 1000 to 1070.
    void CoupleTwoWindows() {
        AddWindow(P, 1000, 1400);
        AddWindow(P, 800, 1400);
        AddCoupling(P, ppVERTICAL, 1400);
    }

    /// Two columns, 1000 and 900 wide, each with a window of 1200 above one of 800.
    void CoupleFourWindows() {
        AddWindow(P, 1000, 1200);
        AddCoupling(P, ppORIZONTAL, 1000);
        AddWindow(P, 1000, 800);
        // As long as the whole column beside it: 1200 + 70 + 800.
        AddCoupling(P, ppVERTICAL, 2070);
        AddWindow(P, 900, 1200);
        AddCoupling(P, ppORIZONTAL, 900);
        AddWindow(P, 900, 800);
    }

    /// Where the pieces and the couplings begin, from the left.
    std::string PartsAndTotal() const {
        // A window in several pieces gives one number for each piece. Couplings come in the order
        // in which the panel holds them, so a change of that order shows as well.
        QStringList windows, couplings;
        for (const TFereastraUsa* window : P.FerestreUsi())
            for (const double left : window->FLeft)
                windows << QString::number(left);
        for (const TProfilLegatura* bar : P.ProfileLegatura())
            couplings << QString::number(bar->FLeft);
        return QString("%1 | %2 | %3x%4")
            .arg(windows.join(' '), couplings.join(' '))
            .arg(P.TotalWidth())
            .arg(P.TotalHeight())
            .toStdString();
    }
};

TEST_F(Panel, PiecesAndCouplingProfilesTakeTurns) {
    const TFereastraUsa& twice = AddWindow(P, 1000, 1400, 2);
    const TFereastraUsa& last = AddWindow(P, 800, 500);
    // Both couplings are added after the last window, yet the level one goes between the two
    // pieces of the first, at 1400, and the upright one after them. Its length is 1400 + 70 +
    // 1400.
    const TProfilLegatura& level = AddCoupling(P, ppORIZONTAL);
    const TProfilLegatura& upright = AddCoupling(P, ppVERTICAL, 2870);

    EXPECT_THAT(level.LeftTop(), IsAt(0, 1400));
    EXPECT_THAT(LeftTop(twice, 1), IsAt(0, 1470));
    EXPECT_THAT(upright.LeftTop(), IsAt(1000, 0));
    EXPECT_THAT(LeftTop(last, 0), IsAt(1070, 0));
    EXPECT_THAT((TPointD{P.TotalWidth(), P.TotalHeight()}), IsAt(1870, 2870));
    EXPECT_FALSE(P.FSaAranjatManual);
}

TEST_F(Panel, AColumnIsAsWideAsItsWidestWindow) {
    AddWindow(P, 1050, 1100);
    AddCoupling(P, ppORIZONTAL);
    AddWindow(P, 1000, 1100);
    AddCoupling(P, ppVERTICAL);
    AddWindow(P, 900, 1100);
    AddCoupling(P, ppVERTICAL);
    AddWindow(P, 900, 1100);
    // The first upright coupling stands at 1050 although the lower window ends at 1000. The next
    // column begins at 1050 + 70 = 1120 and ends at 2020.
    EXPECT_EQ(PartsAndTotal(), "0 0 1120 2090 | 0 1050 2020 | 2990x2270");
}

TEST_F(Panel, ItsPartsStandTogetherWhateverComesOrGoes) {
    AddWindow(P, 1000, 1400);
    AddExtension(P, ppSt);
    AddCoupling(P, ppVERTICAL, 1400);
    AddWindow(P, 800, 1400);
    EXPECT_EQ(PartsAndTotal(), "50 1120 | 1050 | 1920x1400");
    AddCoupling(P, ppVERTICAL, 1400);
    AddWindow(P, 600, 1400);
    EXPECT_EQ(PartsAndTotal(), "50 1120 1990 | 1050 1920 | 2590x1400");

    // One coupling goes with the window, which leaves 50 + 1000 + 70 + 600 = 1720.
    StergeFereastra(P, 1002);
    EXPECT_EQ(PartsAndTotal(), "50 1120 | 1050 | 1720x1400");
    // Without the extension everything moves 50 to the left.
    Delete(*P.PrSup().St(), 1, true);
    EXPECT_EQ(PartsAndTotal(), "0 1070 | 1000 | 1670x1400");
    StergeFereastra(P, 1002);
    EXPECT_EQ(PartsAndTotal(), "0 |  | 1000x1400");
}

TEST_F(Panel, ADeletedWindowTakesOneCouplingAlongUnlessArrangedByHand) {
    const struct {
        int Deleted;
        bool IsByHand;
        const char* Left;
    } cases[] = {{1001, false, "vertical level"},
                 {1002, false, "vertical level"},
                 {1003, false, "level vertical"},
                 {1004, false, "level vertical"},
                 {1002, true, "level vertical level"}};
    for (const auto& [deleted, isByHand, left] : cases) {
        TPanou& grid = AddPanel(1);
        // Makes two columns of two windows. A deleted window takes the level coupling of its own
        // column along; the upright one is still needed between the columns, so the width stays
        // 1000 + 70 + 1000.
        for (const TPozitieProfil direction : {ppORIZONTAL, ppVERTICAL, ppORIZONTAL}) {
            AddCoupling(grid, direction);
            AddWindow(grid);
        }
        ASSERT_EQ(grid.TotalWidth(), 2070);
        grid.FSaAranjatManual = isByHand;
        // The cases name windows of panel 1, but each round adds a panel of its own, so only the
        // window's number is taken from them.
        StergeFereastra(grid, grid.FPozitie * 1000 + deleted % 1000);
        QStringList couplings;
        for (const TProfilLegatura* bar : grid.ProfileLegatura())
            couplings << (bar->FPozitie == ppVERTICAL ? "vertical" : "level");
        EXPECT_EQ(couplings.join(' '), left) << deleted;
        EXPECT_EQ(grid.TotalWidth(), 2070) << deleted;
    }
}

TEST_F(Panel, CouplingsStandInTheOrderOfTheirWindowsAndStayAsLong) {
    AddWindow(P, 500, 2000);
    AddWindow(P, 500, 1200);
    AddWindow(P, 500, 1200);
    TProfil bar = TestBar();
    bar.C_Int = 10;
    // Made before the first coupling but for the later place, so the list has to be ordered by
    // place and not by time. The references are used to the end of the test and rely on the
    // couplings staying where they are in memory.
    const TProfilLegatura& second = *AdaugaProfilLegatura(P, 1200, ppVERTICAL, bar, 1);
    TProfilLegatura& first = *AdaugaProfilLegatura(P, 2000, ppVERTICAL, bar, 0);
    EXPECT_EQ(PartsAndTotal(), "0 510 1020 | 500 1010 | 1520x2000");
    EXPECT_EQ(P.ProfileLegatura()[0], &first);

    bar.C_Int = 30;
    SetProfil(first, bar);
    EXPECT_EQ(PartsAndTotal(), "0 530 1040 | 500 1030 | 1540x2000");
    // The first coupling was as long as the window replaced and follows it from 2000 to 1800. The
    // second matches the two windows of 1200 beside it and stays.
    SetFereastraUsaDupaPozitie(P, 1001, LooseWindow(700, 1800));
    EXPECT_EQ(first.FLungime, 1800);
    EXPECT_EQ(second.FLungime, 1200);
    EXPECT_EQ(PartsAndTotal(), "0 730 1240 | 700 1230 | 1740x1800");
    // The couplings change their order too: the one of 10 now comes first, at 500, and the one of
    // 30 follows the window of 700, at 510 + 700 = 1210.
    ASSERT_TRUE(InterschimbaFerestre(P, 1001, 1002));
    EXPECT_EQ(PartsAndTotal(), "0 510 1240 | 500 1210 | 1740x1800");
    ASSERT_TRUE(InterschimbaFerestre(P, 1001, 1002));
    // 1700 matches no window beside the coupling, so replacing the window of 1800 no longer
    // changes it.
    SetLungime(first, 1700);
    SetFereastraUsaDupaPozitie(P, 1001, LooseWindow(700, 1900));
    EXPECT_EQ(first.FLungime, 1700) << "it has a length of its own";
}

TEST_F(Panel, ACouplingFollowsEachWindowBesideItThatIsAsLong) {
    AddWindow(P, 1000, 800);
    AddCoupling(P, ppVERTICAL, 1400);
    AddWindow(P, 800, 1400);
    const TProfilLegatura& bar = *P.ProfileLegatura()[0];
    // The window replaced is handed back to the caller, who owns it and can put it in again later.
    std::unique_ptr<TFereastraUsa> kept =
        SetFereastraUsaDupaPozitie(P, 1002, LooseWindow(800, 1500));
    EXPECT_EQ(bar.FLungime, 1500);
    // Changes only the width. The height of 800 was never the coupling's length, so the 1500 must
    // stay until the other window is put back.
    SetFereastraUsaDupaPozitie(P, 1001, LooseWindow(900, 800));
    SetFereastraUsaDupaPozitie(P, 1002, std::move(kept)); // as an undo does
    EXPECT_EQ(bar.FLungime, 1400);
}

TEST_F(Panel, ACouplingPlacedByHandKeepsItsLengthWhenAWindowLeavesIt) {
    CoupleTwoWindows();
    P.FSaAranjatManual = true;
    auto kept = SetFereastraUsaDupaPozitie(P, 1001, LooseWindow(700, 1200));
    // The length is read only after this second exchange: the left window has gone from 1400 to
    // 1200 and back, while the right one stayed at 1400.
    SetFereastraUsaDupaPozitie(P, 1001, std::move(kept));
    EXPECT_EQ(P.ProfileLegatura()[0]->FLungime, 1400);
}

TEST_F(Panel, WindowsOfAGridChangePlacesAndItsCouplingsStay) {
    CoupleFourWindows();
    ASSERT_TRUE(InterschimbaFerestre(P, 1001, 1004));
    // The first column now holds 900 x 800 above 1000 x 800 and is still 1000 wide. The second
    // holds 900 x 1200 above 1000 x 1200, which gives the height of 1200 + 70 + 1200 = 2470.
    EXPECT_EQ(PartsAndTotal(), "0 0 1070 1070 | 0 1000 1070 | 2070x2470");
    EXPECT_EQ(P.ProfileLegatura()[0]->FLungime, 900);
}

TEST_F(Panel, TheCouplingOfTwoWindowsThatChangePlacesStaysAsItIs) {
    AddWindow(P, 900, 2100);
    AddCoupling(P, ppVERTICAL, 2100);
    AddWindow(P, 1000, 1400);
    // The window of 2100 is still beside the coupling, only on its other side, so there is no
    // reason to shorten it.
    ASSERT_TRUE(InterschimbaFerestre(P, 1001, 1002));
    EXPECT_EQ(P.ProfileLegatura()[0]->FLungime, 2100);
}

TEST_F(Panel, ACouplingStaysBesideItsColumnWhenWindowsChangePlaces) {
    AddWindow(P, 500, 1200);
    AddCoupling(P, ppVERTICAL, 1200);
    AddWindow(P, 500, 1000);
    AddCoupling(P, ppORIZONTAL, 500);
    AddWindow(P, 500, 800);
    AddCoupling(P, ppVERTICAL, 1000 + 70 + 800);
    AddWindow(P, 500, 800);
    // Heights of 1200 and 800 trade places. The first coupling follows the window before it down
    // to 800, the last one follows the sum of the column before it.
    ASSERT_TRUE(InterschimbaFerestre(P, 1001, 1003));
    EXPECT_EQ(P.ProfileLegatura()[0]->FLungime, 800);
    EXPECT_EQ(P.ProfileLegatura()[2]->FLungime, 1000 + 70 + 1200);
}

TEST_F(Panel, ACouplingBesideAColumnStaysAsLong) {
    CoupleFourWindows();
    SetFereastraUsaDupaPozitie(P, 1001, LooseWindow(1000, 1300));
    // The coupling matched the column and not a single window, so it follows the new sum, 2170.
    EXPECT_EQ(P.ProfileLegatura()[1]->FLungime, 1300 + 70 + 800);
    // The level coupling goes with the lower window, so the upright one moves up to index 0 and is
    // now as long as the one window left.
    StergeFereastra(P, 1002);
    EXPECT_EQ(P.ProfileLegatura()[0]->FLungime, 1300);
}

TEST_F(Panel, ACouplingStaysAsLongWhenAnotherIsDeleted) {
    AddWindow(P, 1000, 1200);
    AddCoupling(P, ppORIZONTAL, 1000);
    AddWindow(P, 1000, 800);
    for (int i = 0; i < 2; ++i) {
        AddCoupling(P, ppVERTICAL, 2070);
        AddWindow(P, 900, 2070);
    }
    // Index 0 is the level coupling in the first column. Index 1 afterwards is the last upright
    // one, which stood between two windows of 2070.
    StergeProfilLegatura(P, 0);
    EXPECT_EQ(P.ProfileLegatura()[1]->FLungime, 2070);
}

TEST_F(Panel, ACopyKeepsTheLengthsOfItsCouplings) {
    AddWindow(P, 1000, 1200);
    AddCoupling(P, ppVERTICAL, 1200);
    AddWindow(P, 1000, 1400, 2);
    AddCoupling(P, ppORIZONTAL);
    AddCoupling(P, ppVERTICAL, 1400);
    // The third coupling is as long as one piece of the second window, not as both with a coupling
    // between them, 2870. The copy must take the 1400 over as it is.
    EXPECT_EQ(CopiazaPanou(P, false)->ProfileLegatura()[2]->FLungime, 1400);
}

TEST_F(Panel, AnAccessoryAcrossItGrowsWithIt) {
    AddWindow(P, 1000, 1400);
    TAccesoriu& sill = AddAccessory(P.Accesorii(), "SILL");
    sill.TipSelectieOchi = "Dimensiunea totala a ferestrei (inclusiv panou)";
    sill.TipCalcCote = "De la axul profilelor";
    // Leaves the size to the panel, which works it out again as 1000 + 800 when the second window
    // comes.
    sill.CoteManual = false;
    AddWindow(P, 800, 1400);
    EXPECT_EQ(P.Accesorii().FAccesorii[0].X, 1800);
}

TEST_F(Panel, WhatWasPlacedByHandMovesOnlyWhenForced) {
    CoupleTwoWindows();
    TProfilLegatura& bar = *P.ProfileLegatura()[0];
    // The bar is already at 1000, and a move that changes nothing does not count as arranging by
    // hand. The move to 0 does, and from then on an unforced alignment leaves the bar there.
    SetLeft(bar, 1000);
    EXPECT_FALSE(P.FSaAranjatManual);
    SetLeft(bar, 0);
    ExecutaAliniereFerestre(P, false);
    EXPECT_EQ(bar.FLeft, 0);
    SetTop(*P.FereastraUsa(0), 0, 700);
    SetLungime(bar, 2100); // down to the window's lower edge
    // Forcing puts the bar back beside its window, but neither undoes the length set by hand nor
    // clears the mark that the panel was arranged by hand.
    ExecutaAliniereFerestre(P, true);
    EXPECT_EQ(bar.FLeft, 1000);
    EXPECT_EQ(bar.FLungime, 2100);
    EXPECT_TRUE(P.FSaAranjatManual);
}

TEST_F(Panel, ItsOutlineAndItsPartsFollowTheAdditionalProfiles) {
    EXPECT_EQ(P.TotalWidth(), 0);
    EXPECT_TRUE(FormaNeregEsteLaMinim(P));
    CoupleTwoWindows();
    EXPECT_EQ(P.FN()->Width(), 1870);
    AddExtension(P, ppSt);
    // The total takes in the extension of 50, while the outline FN leaves it out; the same 50 lie
    // between 2020.1 and 1970.1 below.
    EXPECT_EQ(P.TotalWidth(), 1920);
    EXPECT_EQ(Left(*P.FereastraUsa(1), 0), 1120);

    SetLeft(*P.FereastraUsa(1), 0, 1220.1);
    EXPECT_NEAR(P.TotalWidth(), 2020.1, 1e-9);
    EXPECT_NEAR(P.FN()->Width(), 1970.1, 1e-9);
    // Cleared so that only the measuring on the next line could raise a flag.
    ClearFlags();
    P.TotalWidth();
    EXPECT_FALSE(P.swReConsum()) << "measuring again is no change";
}

TEST_F(Panel, WhatGoesWithADeletedWindowIsDeletedOrLetGo) {
    for (int i = 0; i < 3; ++i) {
        AddWindow(P);
        AddAccessory(P.Accesorii(), QString::number(i), 1001 + i);
    }
    // These indices count from 0: 1 is window 1002, which is deleted below, and 2 is the last one.
    for (const auto& [isDelivered, index] :
         {std::pair{true, 1}, {true, 1}, {false, 1}, {true, 2}}) {
        TProfilLegatura& bar = AddCoupling(P);
        bar.FLivrarePeFer = isDelivered;
        bar.FIndexFerPtLivrare = index;
    }
    ExecutaAliniereFerestre(P, true);
    TProfilSupLatura& onDeleted = AddExtension(P, ppSus);
    TProfilSupLatura& onLast = AddExtension(P, ppDr);
    onDeleted.FIndexFerPtLivrare = 1;
    onLast.FIndexFerPtLivrare = 2;
    const TFereastraUsa* last = P.FereastraUsa(2);

    StergeFereastra(P, 1002);
    EXPECT_EQ(last->FPozitie, 1002);
    // Of the three couplings tied to the deleted window, the two delivered with it are gone and
    // the third is kept. What belonged to the last window follows it from index 2 to 1, while the
    // extension of the deleted one stays on the panel with -1, for no window.
    ASSERT_EQ(P.ProfileLegatura().size(), 2);
    EXPECT_FALSE(P.ProfileLegatura()[0]->FLivrarePeFer);
    EXPECT_EQ(P.ProfileLegatura()[1]->FereastraDeCareAparinte(), last);
    EXPECT_EQ(onDeleted.FIndexFerPtLivrare, -1);
    EXPECT_EQ(onLast.FIndexFerPtLivrare, 1);
    ASSERT_EQ(P.Accesorii().Count(), 2);
    EXPECT_EQ(P.Accesorii().FereastraDeCareApartine(1), last);

    StergeFereastra(P, 1002);
    StergeFereastra(P, 1001);
    EXPECT_TRUE(P.PrSup().AreProfile()) << "a coupling profile is left";
    // The extensions outlive the windows as long as a coupling is left, and go with the last
    // coupling.
    StergeProfilLegatura(P, 0);
    EXPECT_FALSE(P.PrSup().AreProfile());
}

TEST_F(Panel, EachWindowKnowsTheAccessoriesThatItsOwnBarsStandFor) {
    CoupleTwoWindows();
    TFereastraUsa &first = *P.FereastraUsa(0), &second = *P.FereastraUsa(1);
    for (TFereastraUsa* window : {&first, &second}) {
        TProfileSupLatura& top = *window->PrSup().Sus();
        const int bar = top.Add(top.NewBar(TTipProfilSupLatura::Acc), true)->FProfil.IDUnicProfil;
        AddAccessory(P.Accesorii(), "BLIND", window->FPozitie).IDUnicProfilAdausToc = bar;
    }
    // Bars are numbered within their own window, so both have the same identifier, and only
    // together with the window's position does it point to one bar.
    ASSERT_EQ(P.Accesorii().FAccesorii[0].IDUnicProfilAdausToc,
              P.Accesorii().FAccesorii[1].IDUnicProfilAdausToc);
    EXPECT_FALSE(Delete(*second.PrSup().Sus(), 1, false));
    // Removes the second window's accessory. A search by identifier alone would still find the
    // first one's and keep both bars.
    P.Accesorii().Delete(1);
    for (TFereastraUsa* window : {&first, &second})
        StergePrSupCaAccDacaAccNuMaiExista(*window);
    EXPECT_EQ(first.PrSup().NrTotalProfile(), 1);
    EXPECT_EQ(second.PrSup().NrTotalProfile(), 0);
}

TEST_F(Panel, ACopiedWindowLeavesItsOriginalTheAccessoryOfTheGlass) {
    const TFereastraUsa& original = AddWindow(P);
    TOchi& opening = *original.Toc()->Ochi();
    TAccesoriu& blind = AddAccessory(P.Accesorii(), "BLIND", original.FPozitie);
    blind.CodOrig = opening.FTermopan.CodAcc = "BLIND";
    blind.IDAccLegatDeTermopan = opening.FIDAccLegatDeTermopan = "1";
    blind.NrOchi1 = opening.FNrOchi;
    AdaugaFereastraUsa(P, CopiazaFereastraUsa(original, {.AdaugaAccesoriiDinComanda = true}));
    // Original and copy come from the same glass and the same link, so the renewal has to tell
    // them apart: each must end up with one accessory, not one with two and the other with none.
    RefaceAccAsociateCuTermopaneDacaTrebuie(P);
    EXPECT_EQ(PAccesoriiLegate(original).size(), 1u);
    EXPECT_EQ(PAccesoriiLegate(*P.FereastraUsa(1)).size(), 1u);
}

TEST_F(Panel, AClickPrefersACouplingProfileWithinTwoPixels) {
    CoupleTwoWindows();
    AddExtension(P, ppDr);
    // At a scale of 0.1 two pixels are 20 units, so the coupling from 1000 to 1070 is hit from 980
    // to 1090. From outside, the panel of 1920, extension included, is mirrored: 940 stands for
    // 980, still the coupling, and 1000 for 920, in the first window.
    const struct {
        int X;
        bool FromInside;
        int Selected;
    } cases[] = {{500, true, 1001},     {979, true, 1001},  {980, true, 1000001},
                 {1090, true, 1000001}, {1091, true, 1002}, {500, false, 1002},
                 {940, false, 1000001}, {1000, false, 1001}};
    for (const auto& [x, fromInside, selected] : cases) {
        Engine.VarDefO().swDesenVedereDinInterior = fromInside;
        Selecteaza(P, {x, 700}, 0.1);
        EXPECT_EQ(Order.FSelection.PozObjSelUnic, selected) << x;
        // Just one of the two may be set, so selecting a window has to clear the coupling, and the
        // other way round.
        EXPECT_NE(bool(P.FereastraUsaSelectata()), bool(P.FSelection.ProfilLegaturaSel));
    }
    // The view is still from outside, so 840 stands for 1920 - 840 = 1080. A plain click there
    // would take the coupling; this search goes for the window's glass.
    EXPECT_TRUE(SelecteazaOchiCuTermopanInFer(P, {840, 700})) << "10 from the window's edge";
}

TEST_F(Panel, SeveralPiecesAreSelectedOneByOne) {
    CoupleTwoWindows();
    Selecteaza(P, {500, 700}, 1);
    // Joins the window selected before; a second call on the same window takes it out again. Each
    // entry holds the position and the piece, counted from 0. With two entries there is no single
    // selected window to return.
    SelecteazaFerUsi(P, {1500, 700});
    EXPECT_THAT(P.FSelection.FerUsiSel,
                ElementsAre(TFerUsaSelectata{1001, 0}, TFerUsaSelectata{1002, 0}));
    EXPECT_EQ(P.FereastraUsaSelectata(), nullptr);
    SelecteazaFerUsi(P, {500, 700});
    EXPECT_THAT(P.FSelection.FerUsiSel, ElementsAre(TFerUsaSelectata{1002, 0}));
}

TEST_F(Panel, AGlazingBarLinesUpWithOneOfAnotherWindow) {
    CoupleTwoWindows();
    // Together with the extension of 50 on top, this puts the second window's frame at 150, so its
    // bar at 500 lies at 650 in the panel.
    SetTop(*P.FereastraUsa(1), 0, 100);
    AddExtension(*P.FereastraUsa(1), ppSus);
    TSprosuri& moved = AddSprosuri(*P.FereastraUsa(0)->Toc()->Ochi(), {});
    TSprosuri& model = AddSprosuri(*P.FereastraUsa(1)->Toc()->Ochi(), {});
    for (TSprosuri* bars : {&moved, &model}) {
        bars->SetC_Total(10);
        bars->AddSpros(500, true);
    }
    EXPECT_TRUE(SelecteazaSprosuriPtAliniere(P, {500, 500}));
    // The bars chosen first are the ones to move, the next are the model. Choosing the same ones
    // twice is refused, and the model can still be chosen afterwards.
    EXPECT_FALSE(SelecteazaSprosuriPtAliniere(P, {500, 500}));
    EXPECT_TRUE(SelecteazaSprosuriPtAliniere(P, {1500, 650}));
    AliniazaSprosuri(P);
    EXPECT_NEAR(moved.FMarginiT.YMin + moved.FItem.at(0).CotaT, 650, 1e-6);

    EXPECT_TRUE(SelecteazaOchiCuTermopanInFer(P, {1500, 800}));
    EXPECT_EQ(P.FereastraUsaSelectata(), P.FereastraUsa(1));
    EXPECT_EQ(P.FereastraUsa(0)->OchiSelectat(), nullptr);
}

TEST_F(Panel, ItAddsUpItsWindowsAndItsOwnProfiles) {
    P.FNrBucati = 2;
    AddWindow(P);
    TFereastraUsa& doors = AddWindow(P, 1000, 2000, 3);
    doors.FTip = "Usa";
    TImpartLat mullion;
    // A level line at 900 divides each door into two lights, which makes two panes for each piece.
    mullion.DreaptaImp = EcuatieDreapta({0, 900}, {1, 900});
    mullion.Profil = TestBar();
    ASSERT_TRUE(ImparteOchiNeregDupaNr(doors, 1, {mullion}, tinDreapta));
    AddCoupling(P);

    // Windows and doors are counted over both panels, 2 x (1 + 3) and 2 x 3. Panes and area are
    // those of one panel, though with all three doors.
    EXPECT_EQ(NrTotalFerestreUsi(P), 8);
    EXPECT_EQ(NrTotalUsi(P), 6);
    EXPECT_EQ(NrGeamuri(P), 1 + 3 * 2) << "a divided opening is no glass";
    EXPECT_NEAR(SuprafataTamplarieMP(P), 1 + 3 * 2 + 0.07, 1e-9);
    EXPECT_EQ(SquaresWithGlass(P, 1), SquaresWithGlass(doors, 0));
    EXPECT_EQ(SquaresWithGlass(P, 3), nullptr);

    P.FVariabileAdausuriFaraFer.emplace_back().Den = "Labour";
    // Copied before the values are filled in, so panel and doors share the name but hold different
    // amounts. The sum takes each once, 5 + 30, whatever the numbers of pieces.
    doors.FVariabileAdausuri = P.FVariabileAdausuriFaraFer;
    P.FVariabileAdausuriFaraFer[0].Val = 5;
    doors.FVariabileAdausuri[0].Val = 30;
    InsumeazaVariabileAdausuri(P);
    EXPECT_EQ(ValVariabilaAdausuri(P, "Labour"), 35);
}

TEST_F(Panel, ItIsDescribedByWhatItsWindowsHave) {
    EXPECT_EQ(CodCulAplIntToc(P), "");
    P.FTermopanImplicit.Denumire = "Double";
    // The same letter in both cases shows how each list treats repeats: frame codes ignore case
    // and keep the order of the windows, whereas the window types are sorted and tell b from B.
    for (const char* code : {"b", "A", "B"}) {
        TFereastraUsa& window = AddWindow(P);
        for (TLatura* side : window.FormaNereg()->Laturi())
            side->FProfil.Cod = code;
        window.FTipFereastra = code;
        TTermopan glass;
        glass.Denumire = QString("Glass ") + code;
        SchimbaTermopan(window, glass, {});
    }
    P.FereastraUsa(1)->SetObservatii(1, "Frosted");
    EXPECT_EQ(CodToc(P), "b, A");
    EXPECT_EQ(TipFereastra(P), "A\r\nB\r\nb");
    EXPECT_EQ(ObservatiiInclusivFer(P, 1), "F2: Frosted");
    EXPECT_EQ(DenTermopan(P), "Glass b");
    SchimbaTermopan(P, P.FTermopanImplicit, "Glass B");
    EXPECT_EQ(DenTermopan(P), "Double");
}

} // namespace
