/*
 * Checks the gallery's windows in two ways. The fixed tests make items by name and compare glass
 * sizes, handle heights, joints and warnings with values worked out from the profiles. The random
 * test starts from a gallery item, applies a seeded series of edits, and after each one checks
 * that every window still closes and that its tree agrees with its lists. Edits may replace or
 * delete a window, so the tests look windows up again by position or from the order.
 */
#include "engine/core/variables.h"
#include "engine/design/hardware-sets/handle.h"
#include "engine/design/items/order_items.h"
#include "engine/design/joints/closing.h"
#include "engine/design/openings/opening_measures.h"
#include "engine/design/parts/selection.h"
#include "engine/design/parts/window_lookups.h"
#include "engine/design/shapes/division_cutting.h"
#include "engine/design/sizes/window_sizes.h"
#include "engine/design/structure/copies.h"
#include "engine/operations/change/size/direct_edits.h"
#include "engine/operations/change/tests/changing.h"
#include "engine/operations/create/opening_division.h"
#include "engine/operations/create/sash_creation.h"

#include <random>
#include <set>

namespace {

using Gallery = TChangeTest;

/// Of each pane, in the order of creation.
QString GlassOf(const TFereastraUsa& window) {
    QStringList panes;
    for (const TOchi* opening : OchiuriCuGeam(window)) {
        const TPointD size = DeterminaDimensiuniCotaGeam(*opening);
        panes += Millimetres(size.X) + 'x' + Millimetres(size.Y);
    }
    // Sorted as text, so the result doesn't depend on how the window was put together. "1698x322"
    // comes before "522x1022", because 1 sorts before 5.
    panes.sort();
    return panes.join(' ');
}

TEST_F(Gallery, IsMadeInEverySeriesAndColourWithoutAMessage) {
    // The sample's defaults, one colour, a second colour with another sub-series, and another
    // series.
    const TOrderDefaults variants[] = {
        {},
        {.Colour = {"Golden oak", "", "", ""}},
        {.SubSeries = "Thermo", .Colour = {"White", "", "Anthracite", ""}},
        {.Series = SampleAluminiumSeries}};
    for (const TOrderDefaults& defaults : variants) {
        const auto order = GalleryOrder(Engine, defaults);
        // Each item takes one position, so the last position equals the number of names.
        EXPECT_EQ(order->UltimaPozitie(), GalleryNames().size());
        // The engine is shared by all variants, so its log must still be empty after each of them.
        EXPECT_EQ(Engine.Log(), QStringList());
        for (const TPanou* panel : order->Panouri())
            EXPECT_EQ(FindGaps(*panel), QStringList());
        for (const TFereastraUsa* window : order->ToateFerestrele()) {
            SCOPED_TRACE(window->FAmplasare.toStdString());
            EXPECT_EQ(FindGaps(*window), QStringList());
            EXPECT_EQ(window->FCuloare, order->FCuloare);
            // AddGalleryItem has already made the rebuilds that the hardware asked for, so none
            // may be pending.
            EXPECT_FALSE(window->FEsteNecesaraRecreareaFerestrei);
            for (const TRama* frame : window->FRame)
                for (const TProfil* bar : frame->Ochi()->ProfileLaturi())
                    EXPECT_TRUE(bar->AreImbinariColt()) << bar->Cod.toStdString();
            for (const TOchi* opening : OchiuriCuCercevea(*window))
                EXPECT_TRUE(opening->Inactiv() || opening->FFerAreManer);
        }
    }
}

// Glass begins 51 inside a frame and 27 from a mullion's axis. A sash begins 46 + 12 − 20 = 38
// inside a frame, 14 from a mullion's axis and 4 from a French mullion's, and its glass 63 further
// in.
TEST_F(Gallery, HasTheGlassThatItsProfilesLeave) {
    // For "fixed", 1000 − 2 × 51 = 898. In "divided" the outer panes are 600 − 51 − 27 = 522 wide
    // and the middle one 600 − 2 × 27 = 546. The sash in "mullion-and-sash" leaves 700 − (38 + 63)
    // − (14 + 63) = 522, and each leaf of "double-sash" 700 − (38 + 63) − (4 + 63) = 532.
    const std::pair<const char*, const char*> cases[] = {
        {"fixed", "898x1098"},
        {"divided", "1698x322 522x1022 522x1022 546x1022"},
        {"tilt-and-turn", "798x998"},
        {"mullion-and-sash", "522x1198 722x1298"},
        {"double-sash", "532x1198 532x1198"},
        {"round", "898x898"}};
    for (const auto& [name, glass] : cases)
        EXPECT_EQ(GlassOf(AddGalleryWindow(*Order, name)), glass) << name;

    const TObjComanda& extended = AddGalleryItem(*Order, "extensions");
    // The extensions add 30 on the left, 30 on the right and 60 below to a window of 1000 by 1200.
    EXPECT_EQ(std::pair(extended.TotalWidth(), extended.TotalHeight()), std::pair(1060.0, 1260.0));
    // The 10 is the coupling between the two windows.
    EXPECT_EQ(AddGalleryItem(*Order, "panel").TotalWidth(), 850 + 10 + 1200);
}

TEST_F(Gallery, AHandlesHeightCountsAnExtensionBelowItButNoneAboveIt) {
    TFereastraUsa& window = AddGalleryWindow(*Order, "tilt-and-turn");
    const TRama& sash = *window.Cercevele()[0];
    const double height = InaltimeManer(sash, cmDeJos);
    AddExtension(window, ppSus, "B70.602");
    EXPECT_EQ(InaltimeManer(sash, cmDeJos), height);
    AddExtension(window, ppJos, "B70.602");
    // The height is measured from below, so the 60 mm added under the window count in full.
    EXPECT_EQ(InaltimeManer(sash, cmDeJos), height + 60);
}

TEST_F(Gallery, AFrenchMullionIsShorterByTheAirAtEachEndOfItsLeaf) {
    TFereastraUsa& window = AddGalleryWindow(*Order, "double-sash");
    const TImpartLat& line = RootOf(window).FormaNereg()->FDimImpartLat[0];
    TOchi* leaf = RootOf(window).Ochiuri()[0];
    // Different values at the top and at the bottom, so that exchanged ends would show.
    leaf->OchiInactivOricare()->Rama()->Ochi()->PProfilSus()->C_LuftSupCcv = 3;
    leaf->OchiInactivOricare()->Rama()->Ochi()->PProfilJos()->C_LuftSupCcv = 1;
    const double end1 = C_LuftSupCcvTotal_PePartea1(line, leaf);
    const double end2 = C_LuftSupCcvTotal_PePartea2(line, leaf);
    // The mullion's line may run either way. If P1 is the upper end, the first value is that of
    // the top, 3; otherwise it is that of the bottom, 1.
    EXPECT_EQ(std::pair(end1, end2), line.P1.Y < line.P2.Y ? std::pair(3., 1.) : std::pair(1., 3.));
}

TEST_F(Gallery, ADoorWithASideLightClosesAtItsThreshold) {
    for (const char* series : {SamplePvcSeries, SampleAluminiumSeries}) {
        Order = NewOrder(Engine, {.Series = series});
        // The bottom is made of two sides that meet at 900, just where the mullion stands. Only
        // the side under the door leaf, from 900 to 0, has the last flag set.
        TFereastraUsa& door = AddWindow(
            *Order,
            {.Width = 1500,
             .Height = 2100,
             .Kind = "Usa",
             .Outline = {
                 {{0, 0}}, {{1500, 0}}, {{1500, 2100}}, {{900, 2100}, 0, 0, true}, {{0, 2100}}}});
        AddSash(*AddMullions(RootOf(door), {900})[0], mdOD);
        EXPECT_EQ(FindGaps(door), QStringList());
    }
}

TEST_F(Gallery, WhatDoesNotCloseIsAWarningForAsLongAsItDoesNot) {
    const auto warnings = [&] { return TextOf(Engine.VarOV().MesajeWarn.Base()); };
    TFereastraUsa& window = AddGalleryWindow(*Order, "fixed");
    window.FormaNereg()->SetLaturaSelectata(window.FormaNereg()->Latura());
    // A corner at 3000 lies far below the window's 1200, so the outline crosses itself. Moving it
    // back to 0 must clear the warning.
    SetYPunctLaturaSelectata(window, 3000);
    EXPECT_EQ(warnings(), "Fereastră01 - 1 buc. nu se închide: [Conturul ramei 1 se întretaie]");
    SetYPunctLaturaSelectata(window, 0);
    EXPECT_EQ(warnings(), "");
}

/// A user who does anything to the windows of the gallery.
class RandomDesigns : public TChangeTest {
protected:
    // From 0 to count − 1; count must not be zero. The numbers come straight from the generator,
    // so a seed always draws the same sequence.
    int Below(size_t count) { return int(FRandom() % count); }

    void Edit(TFereastraUsa& window) {
        // The edits below work on the selected opening, so a random one is selected first.
        SetOchiSel(window, window.FOchiuri[size_t(Below(window.FOchiuri.size()))]->FNrOchi);
        // Of 14 equal chances, three edits have one each, a sash has three, resizing four and
        // dividing four.
        switch (Below(14)) {
        case 0:
            return ImparteOchiSel(window, {}, true);
        case 1:
            // The copy takes the window's place, so anything that copying loses shows up in the
            // checks.
            SetFereastraUsaDupaPozitie(*Order, window.FPozitie, CopiazaFereastraUsa(window));
            return;
        case 2:
            AdaugaFereastraUsa(*Order, CopiazaFereastraUsa(window));
            // This deletes the window that was passed in, so nothing may use the reference
            // afterwards.
            return StergeFereastra(*Order, window.FPozitie);
        case 3:
        case 4:
        case 5:
            // Modes 1 to 5 are tried, never 0. The answer is ignored: whether or not the sash is
            // placed, the window must stay whole.
            TCreareCercevea(window, TModDeschidere(1 + Below(5))).PuneCerceveaua();
            return;
        case 6:
        case 7:
        case 8:
        case 9:
            return Resize(window);
        default:
            return Divide(window);
        }
    }

    /// As a whole, by the selected opening, or by a mullion. All that was in it stays.
    void Resize(TFereastraUsa& window) {
        // Noted at the start, because the window itself may be replaced below.
        const int position = window.FPozitie;
        const auto parts = std::pair(window.FOchiuri.size(), window.FRame.size());
        const TOchi& opening = *window.OchiSelectat();
        // Each from −400 to 399, so the window can shrink as well as grow.
        const TPointD growth{Below(800) - 400.0, Below(800) - 400.0};
        if (Below(2) == 0) {
            SetTotalWidthAndHeight(window, window.TotalWidth() + growth.X,
                                   window.TotalHeight() + growth.Y);
        } else if (opening.EOchiImpartit()) {
            // A divided opening is changed by moving its bar: the line's first point goes to the
            // new place.
            const TPointD point = opening.FormaNereg()->FDimImpartLat[0].P1 + growth;
            SetBandouSelectat(window, {window.IndexOchi(&opening), 0,
                                       window.IndexRama(opening.RamaInCareEste())});
            ModificaFormaNeregDirect(window, {.MiscaBandouLa = point});
        } else {
            SetFereastraUsaDupaPozitie(
                *Order, position,
                ModificaDimOchiFerUsaNereg(opening, opening.FWidth + growth.X, opening.FHeight));
        }
        // Fetched again by position, as the old reference may no longer be the order's window. A
        // resize must neither add nor lose openings and frames.
        const TFereastraUsa& current = *Order->FereastraUsaDupaPozitie(position);
        EXPECT_EQ(std::pair(current.FOchiuri.size(), current.FRame.size()), parts);
    }

    /// Now and then with a French mullion, a slanted or an arched one, or only half way.
    void Divide(TFereastraUsa& window) {
        // Into two or three parts, in either direction.
        TImpartNereg division(window, 2 + Below(2), TPozitieProfil(Below(2)));
        if (Below(4) == 0)
            division.SeteazaFiltruProfil(TTipPrImplicitImpartire::Stulp);
        // Stops when the division is complete or no bar is on offer, and otherwise by one chance
        // in eight before each bar, which leaves it half way.
        while (!division.ImpartireFinalizata() && !division.cdsBandou().IsEmpty() &&
               Below(8) != 0) {
            if (Below(2) == 0)
                division.SetEditDim(Below(1200));
            if (Below(6) == 0)
                division.SetEditUnghi(Below(180));
            if (Below(10) == 0)
                division.SetEditHBolta(Below(200) - 100);
            division.ButtonOKClick();
        }
    }

    static void Check(const TFereastraUsa& window) {
        // Compares the area in square millimetres with 300 times the longer side, so an opening is
        // narrow if it is less than 300 wide on average. One of 1000 by 250 is: 250000 < 300000. A
        // single narrow opening spares the whole window the check for gaps.
        const auto isNarrow = [](const TOchi& opening) { // so that its bars may fill it
            return SuprafataMP(opening) * 1e6 < 300 * std::max(opening.FWidth, opening.FHeight);
        };
        if (!FirstThat(window.FOchiuri, isNarrow)) {
            EXPECT_EQ(FindGaps(window), QStringList());
        }
        std::vector<TOchi*> openings{&RootOf(window)};
        std::vector<TRama*> frames{window.Toc()};
        std::set<int> numbers;
        // The list grows while it is walked, so the loop goes by index and reads the size anew
        // each time. It reaches the parts of divisions and the openings inside sashes.
        for (size_t i = 0; i < openings.size(); ++i) {
            const TOchi& opening = *openings[i];
            EXPECT_TRUE(numbers.insert(opening.FNrOchi).second);
            // A sum is finite only if both measures are, so one test covers the two.
            EXPECT_TRUE(std::isfinite(SuprafataMP_Geam(opening) + FaltWidth(opening)));
            for (const TLatura* side : opening.FormaNereg()->Laturi())
                EXPECT_EQ(side->LDr()->LSt(), side);
            std::ranges::copy(opening.Ochiuri(), std::back_inserter(openings));
            if (opening.Rama()) {
                frames.push_back(opening.Rama());
                openings.push_back(opening.Rama()->Ochi());
            }
        }
        // The walk from the root must find exactly what the window lists. An opening or frame that
        // is left over, missing or listed twice fails here.
        EXPECT_THAT(window.FOchiuri, testing::UnorderedElementsAreArray(openings));
        EXPECT_THAT(window.FRame, testing::UnorderedElementsAreArray(frames));
    }

    std::mt19937 FRandom;
};

TEST_F(RandomDesigns, LeaveEveryWindowWhole) {
    // PLANT_SEEDS sets how many designs are tried. Qt reads text that isn't a number as 0, and
    // then none is.
    const unsigned seeds =
        qEnvironmentVariableIsSet("PLANT_SEEDS") ? qEnvironmentVariableIntValue("PLANT_SEEDS") : 30;
    for (unsigned seed = 0; seed < seeds && !HasFailure(); ++seed) {
        // Seeded anew for each design, so a failing seed can be repeated without those before it.
        FRandom.seed(seed);
        Order = NewOrder(Engine);
        // The seeds go round the 16 names, so 30 seeds start from each item at least once.
        AddGalleryItem(*Order, GalleryNames()[seed % GalleryNames().size()]);
        for (int step = 0; step < 20 && !HasFailure(); ++step) {
            SCOPED_TRACE(testing::Message() << "seed " << seed << ", edit " << step);
            // Listed again at every step, because the edit before may have replaced or deleted
            // windows.
            const std::vector<TFereastraUsa*> windows = Order->ToateFerestrele();
            try {
                Edit(*windows[size_t(Below(windows.size()))]);
            } catch (const Exception& refusal) { // a sash has lost its hardware
                // This is the only refusal that is accepted; an Exception with another message
                // fails the test.
                EXPECT_THAT(refusal.Message().toStdString(),
                            testing::HasSubstr("Cerceveaua nu poate fi"));
            }
            // All windows are checked, even after a refused edit, which must not leave one half
            // changed.
            for (const TFereastraUsa* window : Order->ToateFerestrele())
                Check(*window);
        }
        for (const TFereastraUsa* window : Order->ToateFerestrele()) {
            // Rebuilding a window without any change has to give the same design. If no twin is
            // made, "refused" appears in the comparison.
            const auto twin = SchimbaDimFerUsa(*window, {}, &Messages);
            EXPECT_EQ(twin ? DesignOf(*twin) : "refused", DesignOf(*window)) << "seed " << seed;
        }
    }
}

} // namespace
