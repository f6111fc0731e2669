/*
 * Checks the operations that give openings equal sizes, measured between axes or by their glass,
 * for picked openings or for all of them. They answer the window that stands in the order
 * afterwards: a new one when something had to change, the given one otherwise, so tests go on with
 * the answer and not with the window they passed in. Many cases run both on shaped windows and on
 * plain rectangles. The fixture puts its own operations into the engine to count rebuilds and to
 * make them fail on demand.
 */
#include "engine/design/openings/opening_measures.h"
#include "engine/design/parts/selection.h"
#include "engine/design/parts/window_lookups.h"
#include "engine/operations/change/operations.h"
#include "engine/operations/rebuild/equalising.h"
#include "engine/operations/rebuild/tests/rectangles.h"

namespace {

// Rebuilds as TOperations does, but keeps count and can be told to answer null, which is how a
// rebuild that didn't succeed looks to its caller.
class TCountedOperations : public TOperations {
public:
    using TOperations::TOperations;

    int Rebuilds = 0;
    bool Refuses = false;

    std::unique_ptr<TFereastraUsa> ModificaFerUsaNeregDirect(TFereastraUsa& old,
                                                             TStringTreeNode* messages) override {
        // Counted before the refusal, so refused attempts are included.
        ++Rebuilds;
        return Refuses ? nullptr : TOperations::ModificaFerUsaNeregDirect(old, messages);
    }
};

class Equalising : public TRectanglesTest {
protected:
    // The members are complete when the constructor's body runs, so the engine receives operations
    // that are ready for use. Engine itself comes from the base class and exists even earlier.
    Equalising() { Engine.Operations.Set(&Operations); }

    /// Of 1000 by 1500, with parts that are 300, 500 and 700 high.
    TFereastraUsa& Column(bool shaped) {
        TFereastraUsa& window =
            shaped ? AddWindow(*Order, {1000, 1500}) : AddRectangle({1000, 1500});
        shaped ? AddTransoms(RootOf(window), {300, 500})
               : Split(RootOf(window), imORIZONTAL, {300, 500});
        return window;
    }

    // The first opening is selected in the ordinary way and the others are added to it, so the
    // order of the calls matters. The function returns void because ASSERT_TRUE leaves it with a
    // plain return.
    static void Pick(TFereastraUsa& window, const TPointD& first,
                     const std::vector<TPointD>& others) {
        ASSERT_TRUE(Selecteaza(window, first, true));
        for (const TPointD& point : others)
            SelecteazaOchiuriPtEgalizare(window, point);
    }

    // Takes Lumina_Width or Lumina_Height as the measure and holds every pane against the first,
    // within a tenth.
    static void ExpectEqualLights(const TFereastraUsa& window, double (*size)(const TOchi&)) {
        const std::vector<TOchi*> panes = OchiuriCuGeam(window);
        for (const TOchi* pane : panes)
            EXPECT_NEAR(size(*pane), size(*panes[0]), 0.1) << SizesIn(RootOf(window)).toStdString();
    }

    TCountedOperations Operations{Engine};
};

TEST_F(Equalising, OnlyThePickedOnesChange) {
    struct TCase {
        double First;
        std::vector<TPointD> Others;
        const char* Sizes;
    };
    // The picked parts share the room they had together: 300 + 500 gives 400 each, 500 + 700 gives
    // 600 each, and all three give 1500 / 3 = 500. It makes no difference which is picked first,
    // picking the same one twice doesn't drop it, and one alone changes nothing.
    const TCase cases[] = {
        {150, {{500, 550}, {500, 1100}}, "1000x500 1000x500 1000x500"},
        {1100, {{500, 550}, {500, 150}}, "1000x500 1000x500 1000x500"},
        {150, {{500, 550}}, "1000x400 1000x400 1000x700"},
        {150, {{500, 550}, {500, 1100}, {500, 550}}, "1000x500 1000x500 1000x500"},
        {550, {{500, 1100}}, "1000x300 1000x600 1000x600"},
        {150, {}, "1000x300 1000x500 1000x700"}};
    for (const bool shaped : {false, true}) {
        for (const TCase& each : cases) {
            TFereastraUsa& window = Column(shaped);
            Pick(window, {500, each.First}, each.Others);
            const TFereastraUsa& current = EgalizeazaOchiurileSelectateDupaAx(window, nullptr);
            EXPECT_EQ(SizesIn(RootOf(current)), each.Sizes) << shaped << ' ' << each.First;
            // Every round adds a window to the same order, so the current one is at the last
            // position.
            EXPECT_EQ(&current, Order->FereastraUsaDupaPozitie(Order->UltimaPozitie()));
        }
    }
}

TEST_F(Equalising, AnOpeningBetweenTwoPickedOnesKeepsItsSize) {
    TFereastraUsa& window = AddWindow(*Order, {2000, 1000});
    // The widths are 400, 450 and the remaining 1150. The outer two share 400 + 1150 = 1550, which
    // is 775 each, and the middle one moves without changing its width.
    AddMullions(RootOf(window), {400, 450});
    Pick(window, {200, 500}, {{1500, 500}});
    EXPECT_EQ(SizesIn(RootOf(EgalizeazaOchiurileSelectateDupaAx(window, nullptr))),
              "775x1000 450x1000 775x1000");
}

TEST_F(Equalising, ASashGetsMoreRoomForTheSameGlass) {
    for (const bool shaped : {false, true}) {
        TFereastraUsa& window =
            shaped ? AddWindow(*Order, {1600, 1200}) : AddRectangle({1600, 1200});
        AddSash(*(shaped ? AddMullions(RootOf(window), {700})
                         : Split(RootOf(window), imVERTICAL, {700}))[0],
                mdOBS);
        // That is 178 for the sash and 78 for the fixed pane. The glass shares 1600 - 178 - 78 =
        // 1344, or 672 each, and the openings become 672 + 178 = 850 and 672 + 78 = 750.
        Pick(window, {350, 600}, {{1200, 600}});
        // The sash takes 38 + 14 + 2 × 63 of its opening, a fixed pane 51 + 27.
        EXPECT_EQ(SizesIn(RootOf(EgalizeazaOchiurileSelectateDupaGeam(window, nullptr))),
                  "850x1200 750x1200");
    }
}

TEST_F(Equalising, AllOfAWindowThatAsksForIt) {
    TFereastraUsa& window = AddWindow(*Order, {2400, 2000});
    // The upper row gets widths of 500, 700 and 1200, the lower one 900, 700 and 800, so each row
    // needs its own equalising.
    for (TOchi* row : AddTransoms(RootOf(window), {600}))
        AddMullions(*row, {row->Top() < 1 ? 500. : 900., 700});
    // Neither option is set yet, so the window must come back untouched. The count of rebuilds
    // further down includes this call.
    EXPECT_EQ(&EgalizeazaToateOchiurileDacaSaBifat(window, nullptr), &window);

    SetEgalizareToateOriz(window, true);
    SetEgalizareToateVert(window, true);
    TFereastraUsa& current = EgalizeazaToateOchiurileDacaSaBifat(window, nullptr);
    ExpectEqualLights(current, Lumina_Width);
    ExpectEqualLights(current, Lumina_Height);
    EXPECT_TRUE(current.FEgalizareToateOriz && current.FEgalizareToateVert);
    EXPECT_EQ(Operations.Rebuilds, 3) << "two rows and a column, and none from within a rebuild";
    // Sizes that are equal already give no reason to rebuild, even with both options still set.
    EXPECT_EQ(&EgalizeazaToateOchiurileDacaSaBifat(current, nullptr), &current);
}

TEST_F(Equalising, AlsoInsideASashAndInARectangle) {
    TFereastraUsa& window = AddWindow(*Order, {900, 1800});
    AddTransoms(AddSash(RootOf(window), mdOBD), {300, 400});
    // With ppORIZONTAL it is the heights that become equal. This call works without picked
    // openings and without the window's options.
    ExpectEqualLights(EgalizeazaToateOchiurile(window, ppORIZONTAL, nullptr), Lumina_Height);
    ExpectEqualLights(EgalizeazaToateOchiurile(Column(false), ppORIZONTAL, nullptr), Lumina_Height);
}

TEST_F(Equalising, AWindowThatIsBuiltAsideLeavesTheOrderAlone) {
    TFereastraUsa& old = Column(true);
    SetEgalizareToateVert(old, true);
    // The rebuild itself obeys the window's option, yet it only hands over the result: the window
    // in the order keeps its address and its sizes.
    const auto window = Operations.ModificaFerUsaNeregDirect(old, nullptr);
    ExpectEqualLights(*window, Lumina_Height);
    ASSERT_EQ(Order->FereastraUsaDupaPozitie(1), &old);
    EXPECT_EQ(SizesIn(RootOf(old)), "1000x300 1000x500 1000x700");

    Operations.Refuses = true;
    // When the rebuild answers null, the old window is returned and stays as it was.
    EXPECT_EQ(&EgalizeazaToateOchiurile(old, ppORIZONTAL, nullptr), &old);
    EXPECT_EQ(SizesIn(RootOf(old)), "1000x300 1000x500 1000x700");
}

} // namespace
