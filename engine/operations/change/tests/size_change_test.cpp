/*
 * Tests rebuilding windows after their size, the place of a mullion or an arch has been changed,
 * alone and within panels. SchimbaDimFerUsa and the ModificaDim functions hand back a rebuilt
 * window, or null on refusal, while the SetTotal helpers and the Direct functions put the result
 * into the order. A refused change has to leave the old window in place, which is checked by its
 * address or its DesignOf text. Mullion edits work on the selected mullion, so a test selects it
 * first.
 */
#include "engine/core/settings/settings.h"
#include "engine/core/variables.h"
#include "engine/design/items/new_windows.h"
#include "engine/design/openings/opening_measures.h"
#include "engine/design/parts/panel_selection.h"
#include "engine/design/parts/places.h"
#include "engine/design/parts/selection.h"
#include "engine/design/parts/window_lookups.h"
#include "engine/design/sizes/window_sizes.h"
#include "engine/design/structure/structure.h"
#include "engine/model/model_state.h"
#include "engine/model/panel.h"
#include "engine/model/shape_queries.h"
#include "engine/operations/change/colour/colour_change.h"
#include "engine/operations/change/size/common_arch.h"
#include "engine/operations/change/size/direct_edits.h"
#include "engine/operations/change/tests/changing.h"
#include "engine/operations/create/opening_division.h"
#include "engine/operations/create/panel_creation.h"
#include "engine/operations/create/sash_creation.h"
#include "engine/operations/rebuild/equalising.h"
#include "engine/operations/rebuild/window_rebuild.h"

namespace {

class SizeChange : public TChangeTest {
protected:
    // The tests expect a sash that finds no hardware for its size to refuse the change, so forcing
    // the hardware's range is switched off for them.
    SizeChange() { Engine.SetariOV().SetariDiverse_cbxFortareDomeniuFeronerie = false; }

    // The selection is made of positions within this window: the divided opening, its first
    // mullion and the frame around it. It has to be made again for a window that was put in
    // instead.
    static void SelectMullion(TFereastraUsa& window, const TOchi& divided) {
        SetBandouSelectat(
            window, {window.IndexOchi(&divided), 0, window.IndexRama(divided.RamaInCareEste())});
    }

    /// 1200 × 1400, with an upright mullion at 500 that is selected.
    TFereastraUsa& WithMullion() {
        // Each call adds another window to the order, so every case that calls this starts from an
        // unchanged one.
        TFereastraUsa& window = AddWindow(*Order, {1200, 1400});
        AddMullions(RootOf(window), {500});
        SelectMullion(window, RootOf(window));
        return window;
    }

    // Selects by a point, as a click would, and leaves the opening selected. The point has to lie
    // in an opening, because the result is dereferenced unchecked.
    static TOchi& OpeningAt(TFereastraUsa& window, const TPointD& point) {
        Selecteaza(window, point, true);
        return *window.OchiSelectat();
    }
};

TEST_F(SizeChange, WithoutAChangeEveryWindowComesOutTheSame) {
    Order = GalleryOrder(Engine);
    for (const TFereastraUsa* window : Order->ToateFerestrele()) {
        // An empty change only rebuilds. The result isn't put into the order, so the loop can go
        // on over the original windows.
        const auto rebuilt = SchimbaDimFerUsa(*window, {}, &Messages);
        ASSERT_TRUE(rebuilt) << DesignOf(*window);
        EXPECT_EQ(DesignOf(*rebuilt), DesignOf(*window));
        // Openings are paired by number, so this also requires that rebuilding keeps their
        // numbers.
        for (const TOchi* opening : window->FOchiuri)
            EXPECT_NEAR(rebuilt->OchiDupaNr(opening->FNrOchi)->FWidth, opening->FWidth, 1e-6);
    }
    EXPECT_EQ(TextOf(Messages), "");
    EXPECT_EQ(Engine.Log(), QStringList());
}

TEST_F(SizeChange, GivesWhatADesignerWouldMakeAtThatSize) {
    // The transom stands at a quarter of the height and the mullion at half the width. From 1200 ×
    // 1200 to 1800 × 2000 they go from 300 to 500 and from 600 to 900, just where a stretch in
    // proportion puts them.
    const auto pair = [&](double width, double height) -> TFereastraUsa& {
        TFereastraUsa& window = AddWindow(*Order, {width, height});
        TOchi& lower = *AddTransoms(RootOf(window), {height / 4})[1];
        AddSash(*AddFrenchMullion(lower, width / 2)[1], mdOBD);
        return window;
    };
    EXPECT_EQ(DesignOf(SetTotalWidthAndHeight(pair(1200, 1200), 1800, 2000)),
              DesignOf(pair(1800, 2000)));
}

TEST_F(SizeChange, TheTotalSizeCountsTheExtensions) {
    // The extensions take 60 of the width and 60 of the height, so a total of 1260 × 960 leaves
    // 1200 × 900 for the frame.
    const TFereastraUsa& window = SetTotalWidthAndHeight(Add("extensions"), 1260, 960);
    EXPECT_EQ(SizesIn(RootOf(window)), "1200x900");
    EXPECT_EQ(window.PrSup().NrTotalProfile(), 3);
    // A width of 60 leaves nothing for the frame and 60.05 next to nothing. NaN and infinity have
    // to be refused as well instead of reaching the geometry.
    for (const double width : {60.0, 60.05, -5.0, std::nan(""), HUGE_VAL})
        EXPECT_FALSE(ModificaDimFerUsaNereg(window, width, 960)) << width;
}

TEST_F(SizeChange, ASashThatGetsNoHardwareRefusesIt) {
    const TFereastraUsa& window = Add("tilt-and-turn");
    const std::string before = DesignOf(*Order);
    int shown = 0;
    // Counts how often the messages are shown: a refusal may bother the user just once.
    Engine.VarDefO().FAfiseazaMesajeTree = [&](bool) { ++shown; };
    // On refusal the helper returns the window that was there, so the address must be the old one.
    ASSERT_EQ(&SetTotalWidth(At(1), 3500), &window);
    EXPECT_EQ(DesignOf(*Order), before);
    EXPECT_EQ(shown, 1);
    EXPECT_EQ(TextOf(Engine.VarOV().Mesaje.Base()),
              "Fereastră01: [Fereastră01: Cerceveaua nu poate fi pusă]");
}

TEST_F(SizeChange, AnInactiveLeafInsideASashIsKept) {
    TFereastraUsa& window = AddWindow(*Order, {1300, 1400});
    TOchi& inner = *AddMullions(AddSash(RootOf(window), mdOD), {612})[1];
    AddSash(inner, mdOD);
    // An inactive leaf is still a frame of its own. With the outer frame and the outer sash that
    // makes the three frames expected after the rebuild.
    inner.FActiv = false;
    EXPECT_EQ(SetTotalHeight(window, 1500).FRame.size(), 3u);
    // A refused change would also leave three frames, so the height has to show that the window
    // really was rebuilt.
    EXPECT_EQ(At(1).Height(), 1500);
}

TEST_F(SizeChange, AnOpeningGrowsAtTheCostOfItsNeighbourOrWithItsWindow) {
    // The point picks the opening and the growth is added to its size. In the first row the left
    // part gains 100 from its right neighbour; the last part has none there and takes it from the
    // left. An opening as wide as the window makes the window grow, 1800 to 2700, and the parts
    // below go from 600 to 900. No growth, or 700 more than a neighbour of 600 can give, yields no
    // window.
    const struct {
        const char* Window;
        TPointD Opening, Growth;
        const char* Sizes;
    } cases[] = {{"divided", {100, 1000}, {100, 0}, "1800x400 700x1100 500x1100 600x1100"},
                 {"divided", {1700, 1000}, {100, 0}, "1800x400 600x1100 500x1100 700x1100"},
                 {"divided", {900, 1000}, {-100, 50}, "1800x350 600x1150 500x1150 700x1150"},
                 {"divided", {900, 200}, {900, 0}, "2700x400 900x1100 900x1100 900x1100"},
                 {"mullion-and-sash", {300, 700}, {100, 0}, "800x1400 700x1400"},
                 {"tilt-and-turn", {500, 600}, {0, 100}, "1000x1300"},
                 {"divided", {100, 1000}, {0, 0}, nullptr},
                 {"divided", {100, 1000}, {700, 0}, nullptr}};
    for (const auto& [name, point, growth, sizes] : cases) {
        const TOchi& opening = OpeningAt(Add(name), point);
        const auto rebuilt = ModificaDimOchiFerUsaNereg(opening, opening.FWidth + growth.X,
                                                        opening.FHeight + growth.Y);
        // A refused change is turned into a null string, which equals the null that such a row has
        // for its sizes.
        EXPECT_EQ(rebuilt ? SizesIn(RootOf(*rebuilt)) : QString(), sizes);
        // The opening stays selected after the rebuild, recognised by its number.
        EXPECT_TRUE(!rebuilt || rebuilt->FSelection.OchiSel == opening.FNrOchi);
    }
}

TEST_F(SizeChange, AGroupedMullionStretchesAndMovesAsOne) {
    TFereastraUsa* window = &WithMullion();
    SelecteazaRadacina(*window);
    // The transom runs across both halves of the root, so it ends up as one group with a piece in
    // each half.
    ImparteOchiSel(*window, {{.Cota = 400}}, false);
    ASSERT_EQ(SizesIn(RootOf(*window)), "500x400 700x400 500x1000 700x1000");

    // The height grows by half, from 1400 to 2100, so the transom goes from 400 to 600.
    window = &SetTotalHeight(*window, 2100);
    EXPECT_EQ(SizesIn(RootOf(*window)), "500x600 700x600 500x1500 700x1500");
    EXPECT_EQ(
        SizesIn(RootOf(*ModificaDimOchiFerUsaNereg(OpeningAt(*window, {200, 200}), 500, 700))),
        "500x700 700x700 500x1400 700x1400");
    // Selects only the piece in the left half. Dragging it to 900 has to take the right half's
    // piece along, which leaves 1200 of the 2100 below both.
    SelectMullion(*window, *RootOf(*window).Ochiuri()[0]);
    ASSERT_TRUE(ModificaFormaNeregDirect(*window, {.MiscaBandouLa = TPointD{100, 900}}));
    EXPECT_EQ(SizesIn(RootOf(At(1))), "500x900 700x900 500x1200 700x1200");
}

TEST_F(SizeChange, AMullionGoesWhereItIsDraggedFromEitherSide) {
    TFereastraUsa* window =
        ModificaFormaNeregDirect(WithMullion(), {.MiscaBandouLa = TPointD{800, 50}});
    EXPECT_EQ(SizesIn(RootOf(*window)), "800x1400 400x1400");

    // Seen from outside the drawing is mirrored, so a drag to 900 means 1200 − 900 = 300 in the
    // window's own measure.
    Engine.VarDefO().swDesenVedereDinInterior = false;
    window = ModificaFormaNeregDirect(*window, {.MiscaBandouLa = TPointD{900, 50}});
    EXPECT_EQ(SizesIn(RootOf(*window)), "300x1400 900x1400");
    // A place beyond the window is refused, and the window from the previous drag stays in the
    // order.
    EXPECT_FALSE(ModificaFormaNeregDirect(*window, {.MiscaBandouLa = TPointD{5000, 50}}));
    EXPECT_EQ(&At(1), window);
}

TEST_F(SizeChange, AThresholdEndsWhereItsMullionStands) {
    // The corners run clockwise with y pointing down. The flag on the corner at 900 marks the side
    // from there to the left corner as the threshold, which is 900 long at first and ends under
    // the mullion.
    TFereastraUsa& door = AddWindow(
        *Order, {1600,
                 2100,
                 "Usa",
                 {{{0, 0}}, {{1600, 0}}, {{1600, 2100}}, {{900, 2100}, 0, 0, true}, {{0, 2100}}}});
    AddSash(*AddMullions(RootOf(door), {900})[0], mdOD);
    SelectMullion(door, RootOf(door));
    const auto thresholdOf = [](const TFereastraUsa& window) {
        return window.FormaNereg()->LaturaPrag()->Length();
    };
    const TFereastraUsa* moved =
        ModificaFormaNeregDirect(door, {.MiscaBandouLa = TPointD{1000, 50}});
    ASSERT_TRUE(moved);
    EXPECT_EQ(thresholdOf(*moved), 1000);
    // Here the mullion moves because the opening beside it is widened, not because it is dragged.
    // The threshold has to follow on this way too.
    const auto wider = ModificaDimOchiFerUsaNereg(*RootOf(*moved).Ochiuri()[0], 1050, 2100);
    EXPECT_EQ(thresholdOf(*wider), 1050);
    EXPECT_EQ(SizesIn(RootOf(*wider)), "1050x2100 550x2100");
}

TEST_F(SizeChange, ACouplingProfileCanTakeItsRoomFromTheWindow) {
    for (const auto& [along, size] :
         {std::pair(ppORIZONTAL, "1000x1490"), {ppVERTICAL, "990x1500"}}) {
        TPanou& panel = AddPanel(*Order);
        // Keeps the position and not a reference, since making the coupling puts a resized window
        // in place of this one.
        const int window = AddWindow(panel, {1000, 1500}).FPozitie;
        SetPozFereastraUsaSel(panel, window);
        TCreareProfilLeg creation(Engine);
        creation.Initializeaza(panel, along);
        // Has to be set before CreazaProfil. The coupling's 10 then come off the selected window,
        // from the height for a horizontal one and from the width for an upright one, and the
        // panel keeps its 1000 × 1500.
        creation.FScadeDinFerUsaSel = true;
        ASSERT_TRUE(creation.CreazaProfil());
        EXPECT_EQ(SizesIn(RootOf(At(window))), size);
        EXPECT_EQ(panel.TotalWidth(), 1000);
        EXPECT_EQ(panel.TotalHeight(), 1500);
    }
}

TEST_F(SizeChange, TheMullionsOfASashMoveWithIt) {
    TFereastraUsa& window = AddWindow(*Order, {2100, 1200});
    // The measures run from one mullion to the next: 500, 800 and the 800 that remain. The sash
    // goes into the middle part and is itself divided at 300.
    const std::vector<TOchi*> parts = AddMullions(RootOf(window), {500, 800});
    const int inSash = AddMullions(AddSash(*parts[1], mdOD), {300})[0]->FNrOchi;
    // Moves only the lines in the outer frame, both by 150, so the sash keeps its width and just
    // shifts. The mullion inside must follow, or the part to its left would no longer be 300 wide.
    for (const TBandouSort& mullion : window.Bandouri())
        if (mullion.Ochi->EOchiInToc())
            mullion.PImpLat()->DreaptaImp =
                MutaIntersectiaCuAxaX(mullion.PImpLat()->DreaptaImp, 150);
    EXPECT_NEAR(ModificaFerUsaNeregDirect(window, nullptr)->OchiDupaNr(inSash)->FWidth, 300, 1e-6);
}

// The mullion's end 1 is on the top side, which runs to the right.
TEST_F(SizeChange, AnEndOfAMullionIsSetAlongItsSide) {
    // The mullion stands at 500 in a window of 1200 × 1400. The top side starts on the left and
    // the bottom side on the right, so 400 from the end of the top or from the start of the bottom
    // both mean x = 800. An angle of 80 turns the line about its middle, which moves each end by
    // 700 × tan 10° = 123.43. The kind ending in T measures from inside the frame: 434 + 66 = 500,
    // so nothing moves.
    const struct {
        TCotaBandouSelectat Kind;
        float Value;
        double Top, Bottom;
    } cases[] = {{tcbsLatBaza1P1, 700, 700, 500}, {tcbsLatBaza1P2, 400, 800, 500},
                 {tcbsLatBaza2P1, 400, 500, 800}, {tcbsLatBaza2P2, 300, 500, 300},
                 {tcbsUnghi, 80, 623.43, 376.57}, {tcbsLatBaza1P1T, 434, 500, 500}};
    for (const auto& [kind, value, top, bottom] : cases) {
        const TFereastraUsa* window = ModificaValoareBandouSelNereg(WithMullion(), value, kind);
        ASSERT_TRUE(window) << int(kind);
        EXPECT_NEAR(ImpLatSelectat(*window)->P1.X, top, 0.01) << int(kind);
        EXPECT_NEAR(ImpLatSelectat(*window)->P2.X, bottom, 0.01) << int(kind);
    }
    EXPECT_FALSE(ModificaValoareBandouSelNereg(WithMullion(), 300, tcbsLatBaza2P1T));
}

TEST_F(SizeChange, ARefusedValuePutsTheLineBack) {
    TFereastraUsa& window = AddWindow(*Order, {2400, 1400});
    AddSash(*AddMullions(RootOf(window), {1200})[0], mdOBS);
    SelectMullion(window, RootOf(window));
    // A copy of the line, to compare with after the attempt.
    const TEcuatieDreapta before = ImpLatSelectat(window)->DreaptaImp;
    // The sash to the left would get far too wide with the upper end at 2000. As the window itself
    // stays, its line has to be the old one again.
    ASSERT_FALSE(ModificaValoareBandouSelNereg(window, 2000, tcbsLatBaza1P1));
    EXPECT_GT(Engine.VarOV().Mesaje.Count(), 0);
    EXPECT_EQ(ImpLatSelectat(window)->DreaptaImp, before);
}

TEST_F(SizeChange, WhatIsBesideAMullionStaysThereWhenItsEndPassesACorner) {
    TFereastraUsa& window = AddWindow(*Order, {1200, 1400});
    AddTransoms(RootOf(window), {500})[0]->FObsOchi = "above";
    SelectMullion(window, RootOf(window));
    // Turned about its middle at (600, 500), the line no longer meets the left side but the top,
    // at x = 100. The part above now has other corners, yet it has to keep its note.
    TFereastraUsa* turned = ModificaValoareBandouSelNereg(window, -45, tcbsUnghi);
    ASSERT_TRUE(turned);
    EXPECT_EQ(OpeningAt(*turned, {1000, 150}).FObsOchi, "above");
}

TEST_F(SizeChange, LinesOfOlderFilesGoByTheirDistances) {
    TFereastraUsa& window = WithMullion();
    TFormaNereg& shape = *window.FormaNereg();
    // Describes the line by a distance and an angle from a side instead of by its own equation.
    shape.FTipImpNereg = tinLaturaUnghi;
    shape.FDimImpartLat[0].Dim = 500;
    shape.FDimImpartLat[0].Unghi1 = 90;
    // No side is set yet from which the distance could be measured, so the window can't be
    // rebuilt.
    EXPECT_FALSE(SchimbaDimFerUsa(window, {}, &Messages));
    EXPECT_EQ(TextOf(Messages), "Probabil a fost creată într-o versiune mai veche de 2.3");

    // With the top side as the base, the 500 can be placed. It grows in proportion to the width,
    // from 500 of 1200 to 1000 of 2400.
    shape.FLaturaImp = shape.LaturaSus();
    EXPECT_EQ(SizesIn(RootOf(*ModificaDimFerUsaNereg(window, 2400, 1400))), "1000x1400 1400x1400");
    for (const auto& [x, sizes] :
         {std::pair(650, "650x1400 550x1400"), std::pair(300, "300x1400 900x1400")})
        EXPECT_EQ(SizesIn(RootOf(*SchimbaDimFerUsa(window, {.MiscaBandouLa = TPointD{double(x), 9}},
                                                   nullptr))),
                  sizes);
}

TEST_F(SizeChange, ARectangleOfAnOlderFileIsRebuiltOnlyWithoutSashes) {
    const TFereastraUsa& shaped = WithMullion();
    const TProfil& frame = shaped.ProfilToc();
    // Builds the window directly from a description and four frame profiles, outside the order.
    const auto built =
        BuildWindow(Engine, DescriptionOf(shaped), TSideProfiles{frame, frame, frame, frame});
    TFereastraUsa& window = *built;
    // The two measures are the widths of both parts, 500 + 700 = 1200, so one mullion profile is
    // enough.
    ImparteOchiDupaNr(window, 1, {imVERTICAL, {500, 700}, {shaped.Bandouri()[0].Profil()}});
    EXPECT_EQ(DesignOf(*SchimbaDimFerUsa(window, {}, &Messages)), DesignOf(window));
    EXPECT_FALSE(ActualizeazaCote(window, &Messages));

    // TCreareCercevea puts its sash into the selected opening, so the left part is selected first.
    SetOchiSel(window, RootOf(window).Ochiuri()[0]->FNrOchi);
    ASSERT_TRUE(TCreareCercevea(window, mdOBS).PuneCerceveaua());
    EXPECT_FALSE(SchimbaDimFerUsa(window, {}, &Messages));
    // Messages isn't cleared in this test, so the text gathers what the calls above have added.
    EXPECT_EQ(TextOf(Messages), "Nu sa putut face actualizarea | Cerceveaua nu poate fi pusă");
}

TEST_F(SizeChange, TheWindowThatIsPutInIsTheEqualisedOne) {
    TFereastraUsa& window = AddWindow(*Order, {1800, 1200});
    // The parts start at 700, 400 and 700, so equal glass widths can't come from stretching alone.
    AddSash(*AddMullions(RootOf(window), {700, 400})[0], mdOBS);
    SetEgalizareToateOriz(window, true);
    Engine.VarDefO().swDesenVedereDinInterior = false; // which makes no difference
    const TFereastraUsa& wider = SetTotalWidth(window, 2400);
    // SetTotalWidth has to hand back the very window in the order, after equalising and not
    // before.
    EXPECT_EQ(&wider, &At(1));
    for (const TOchi* opening : OchiuriCuGeam(wider)) // (2400 − 101 − 77 − 3 × 27 − 51) / 3
        EXPECT_NEAR(GlassWidth(*opening), 696.67, 0.1);
}

// The circle through the ends of a chord of 2010 and 300 above it has a radius of 1833.375.
TEST_F(SizeChange, TheWindowsOfAPanelGetOneArch) {
    TPanou& panel = AddPanel(*Order);
    AddWindow(panel, {1000, 1500});
    const TProfilLegatura& coupling = AddCoupling(panel, ppVERTICAL);
    AddWindow(panel, {1000, 1500});
    // The arch goes to the selected windows, so they are selected before SeteazaHBolta.
    SelecteazaToateFerUsi(panel);

    SeteazaHBolta(panel, -300);
    for (const TFereastraUsa* window : panel.FerestreUsi()) {
        const TLatura& top =
            *FirstThat(window->FormaNereg()->Laturi(), std::mem_fn(&TLatura::AreBolta));
        EXPECT_NEAR(top.RazaCerc(), 1833.375, 0.001);
        // Each window's centre is turned into panel measures by adding its left edge. Both must
        // give 1005, half of 1000 + 10 + 1000, or the two arcs wouldn't lie on one circle.
        EXPECT_NEAR(Left(*window, 0) + top.PCentruCerc().X, 1005, 0.001);
        EXPECT_NEAR(Top(*window, 0) + top.PCentruCerc().Y, 1833.375, 0.01);
    }
    // The coupling stands at the crown, where the arch adds its whole 300 to the 1500.
    EXPECT_NEAR(coupling.FLungime, 1800, 0.01);

    // An arch of 3 counts as none: the windows are rectangles again and the coupling shrinks back
    // to 1500.
    SeteazaHBolta(panel, 3);
    for (const TFereastraUsa* window : panel.FerestreUsi())
        EXPECT_EQ(SizesIn(RootOf(*window)), "1000x1500");
    EXPECT_NEAR(coupling.FLungime, 1500, 0.001);
}

TEST_F(SizeChange, ACouplingReachesFromTheArchToWhatIsAddedBelowTheWindows) {
    TPanou& panel = AddPanel(*Order);
    AddExtension(AddWindow(panel, {1000, 1500}), ppJos, "B70.602");
    const TProfilLegatura& coupling = AddCoupling(panel, ppVERTICAL);
    AddExtension(AddWindow(panel, {1000, 1500}), ppJos, "B70.602");
    SelecteazaToateFerUsi(panel);
    SeteazaHBolta(panel, 300);
    // The coupling has to reach past the window to the lower edge of the 60 extension, besides
    // following the arch at the top.
    EXPECT_NEAR(coupling.FLungime, 300 + 1500 + 60, 0.01);
    EXPECT_NEAR(panel.TotalHeight(), 1860, 0.01);
}

TEST_F(SizeChange, OnlyTheTopmostWindowsOfAPanelGetTheArch) {
    TPanou& panel = AddPanel(*Order);
    AddWindow(panel, {1000, 1500});
    // Makes two columns: the second window goes below the first, the third beside them and the
    // fourth below the third. Indices 1 and 3 are therefore the lower ones.
    for (const TPozitieProfil direction : {ppORIZONTAL, ppVERTICAL, ppORIZONTAL}) {
        AddCoupling(panel, direction);
        AddWindow(panel, {1000, 1500});
    }
    SelecteazaToateFerUsi(panel);
    SeteazaHBolta(panel, 3);
    // Two windows of 1500 and the coupling of 10 between them.
    EXPECT_EQ(panel.TotalHeight(), 3010);
    SeteazaHBolta(panel, 300);
    for (const int lower : {1, 3}) {
        const TFereastraUsa &above = *panel.FereastraUsa(lower - 1),
                            &below = *panel.FereastraUsa(lower);
        EXPECT_TRUE(AreBolte(*above.FormaNereg()));
        EXPECT_FALSE(AreBolte(*below.FormaNereg()));
        // The upper window has grown by the arch, so the lower one has to move down and keep the
        // 10 for the coupling.
        EXPECT_NEAR(Top(below, 0), Bottom(above, 0) + 10, 0.01);
    }
    EXPECT_NEAR(panel.TotalHeight(), 3310, 0.01);
}

TEST_F(SizeChange, AFrameHasToLeaveRoom) {
    for (const char* name : {"fixed", "trapezoid", "triangle", "tilt-and-turn"}) {
        TFereastraUsa& window = Add(name);
        const std::string before = DesignOf(window);
        // A height of 1 can't hold the frame's profiles. The window has to stay the same object
        // for plain, slanted and sashed shapes alike.
        EXPECT_EQ(&SetTotalHeight(window, 1), &window) << name;
        EXPECT_EQ(&SetTotalWidthAndHeight(window, 1, 1), &window) << name;
        EXPECT_EQ(DesignOf(window), before);
    }
    // Takes the two frame profiles off the height: 150 − 2 × 66 = 18 are left, which is enough.
    EXPECT_EQ(SetTotalHeight(At(1), 150).TotalHeight(), 150); // 66 mm on each side
}

TEST_F(SizeChange, APanelWhoseWindowsAreChangedEqualsOneMadeSo) {
    // Returns the panel's position times 1000, so adding 1, 2 or 3 gives the number of one of its
    // windows.
    const auto makePanel = [](TComandaCFU& order, const TPointD& first, const TPointD& second) {
        TPanou& panel = AddPanel(order);
        AddSash(RootOf(AddWindow(panel, {first.X, first.Y, "UsaBalcon"})), mdOBS);
        AddCoupling(panel, ppVERTICAL);
        AddWindow(panel, {second.X, second.Y});
        AddCoupling(panel, ppORIZONTAL);
        AddWindow(panel, {second.X, 500});
        AddExtension(panel, ppJos, "B70.602");
        return panel.FPozitie * 1000;
    };
    // The second column is as high as the door beside it: 1590 + 10 + 500 = 2100. The changes
    // below keep that true, with 1390 + 10 + 500 = 1900.
    const int panel = makePanel(*Order, {850, 2100}, {1200, 1590});
    // Windows are looked up by number for each change, because a change puts another object in
    // their place.
    SetTotalWidthAndHeight(At(panel + 1), 950, 1900);
    SetTotalHeight(At(panel + 2), 1390);
    // The two windows stand one above the other, so both get the same width.
    for (const int window : {2, 3})
        SetTotalWidth(At(panel + window), 1100);
    const auto made = NewOrder(Engine);
    makePanel(*made, {950, 1900}, {1100, 1390});
    // Compares whole orders, so the couplings and the extension must have followed the windows'
    // new sizes as well.
    EXPECT_EQ(DesignOf(*Order), DesignOf(*made));
}

} // namespace
