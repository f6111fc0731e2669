/*
 * Checks the sorting, numbering, mullion look-ups and picking on small windows that each test
 * builds by dividing openings and putting sashes in. Places are in millimetres with Y growing
 * downwards, and the expected numbers follow from the order and place of the divisions. Tests on
 * WindowInBothForms run once for each form of window, and only the numbering of fillings expects
 * different results from the two.
 */
#include "engine/design/parts/budgeted_sort.h"
#include "engine/design/parts/reading_order.h"
#include "engine/design/parts/window_mullions.h"
#include "engine/design/tests/window_builder.h"
#include "engine/model/mullions_by_id.h"

#include <numeric>
#include <random>

namespace {

// A comparison that contradicts itself must neither hang the sort nor lose items. The last sort
// uses a real order, so getting 0 to size − 1 back also shows that the three before it dropped and
// doubled nothing.
TEST(BudgetedSort, SortsAndSurvivesAnyComparison) {
    std::mt19937 random(7);
    for (size_t size = 0; size < 40; ++size) {
        std::vector<int> sorted(size);
        std::iota(sorted.begin(), sorted.end(), 0);
        std::vector<int> items = sorted;
        BudgetedSort(items, [](int, int) { return -1; });
        BudgetedSort(items, [](int, int) { return 1; });
        BudgetedSort(items, [&](int, int) { return int(random() % 3) - 1; });
        BudgetedSort(items, [](int a, int b) { return a - b; });
        EXPECT_EQ(items, sorted);
    }
}

// This pins the exact order in which ties are left. A stable sort put in its place would give a,
// b, c, d and fail here.
TEST(BudgetedSort, PlacesEqualItemsAsLabelsHaveThem) {
    // a and d change places around the pivot b, then b and c; both pairs that remain are equal.
    std::vector<char> items = {'a', 'b', 'c', 'd'};
    BudgetedSort(items, [](char, char) { return 0; });
    EXPECT_THAT(items, testing::ElementsAre('d', 'c', 'b', 'a'));
}

TEST_P(WindowInBothForms, FillingsAreNumberedAsTheyAreReadUnlessTheWindowIsAnOldOne) {
    Divide(Opening(1), imORIZONTAL, 500);
    Divide(At(600, 1000), imVERTICAL, 400);
    // With only the lower half divided both forms agree: the lower right filling is the third of
    // three.
    EXPECT_EQ(NrUmplutura(*Window, At(900, 1000)), 3);
    Divide(At(600, 200), imVERTICAL, 800);

    std::vector<int> numbers;
    for (const TPointD point : {TPointD{200, 200}, {1000, 200}, {200, 1000}, {1000, 1000}})
        numbers.push_back(NrUmplutura(*Window, At(point.X, point.Y)));
    // The points run upper left, upper right, lower left, lower right. With the parameter set the
    // numbers follow them; without it the upper pair, divided last, gets 3 and 4.
    EXPECT_EQ(numbers, (GetParam() ? std::vector{1, 2, 3, 4} : std::vector{3, 4, 1, 2}));
    // Opening 1 has been divided, so it has no filling of its own to number.
    EXPECT_EQ(NrUmplutura(*Window, Opening(1)), -1);
    EXPECT_EQ(NrPrimeiUmpluturi(*Window, &Opening(1), ppJos), numbers[2]);

    // The version string picks the numbering: under 12.4.1 the upper left filling comes after the
    // first two in both forms, under 13.0 it has the number that NrUmplutura() gives.
    Window->FDateCalcConsum.VersiuneOV = "12.4.1";
    EXPECT_GT(NrUmpluturaConfConsum(*Window, At(200, 200)), 2);
    Window->FDateCalcConsum.VersiuneOV = "13.0";
    EXPECT_EQ(NrUmpluturaConfConsum(*Window, At(200, 200)), numbers[0]);
}

// The right sash is put in first, so the order of creation would fail here. The inner sash follows
// its holder directly, before the sash on the right.
TEST_F(WindowBuilder, ASashComesAfterTheOneThatItIsIn) {
    Divide(Opening(1), imVERTICAL, 600);
    TRama* right = PutSash(At(900, 700));
    TRama* left = PutSash(At(300, 700));
    TRama* inner = PutSash(*left->Ochi());
    EXPECT_THAT(RameSort(*Window), testing::ElementsAre(Window->Toc(), left, inner, right));
}

TEST_F(WindowBuilder, RoundingRenumbersNoMullion) {
    std::set<int> numbers;
    for (const double noise : {-1e-9, 0.0, 1e-9}) {
        Make(RectangleOutline(1200, 1500));
        Divide(Opening(1), imVERTICAL, 600);
        Divide(At(300, 700), imORIZONTAL, 750 + noise); // its edge is the other's centre
        numbers.insert(NrBandouDupaSortare(*Window, Opening(1), 0));
    }
    EXPECT_EQ(numbers.size(), 1u);
}

TEST_P(WindowInBothForms, TheNeighbourAcrossAMullionIsTheSmallestOpeningThere) {
    Divide(Opening(1), imVERTICAL, 400);
    // Taken while there is a single mullion, so index 0 can only be the line at 400.
    const int mullion = Window->Bandouri().at(0).Profil().IDUnicProfil;
    Divide(At(800, 700), imVERTICAL, 900);
    EXPECT_EQ(OchiStBandou(*Window, mullion), &At(200, 700));
    // The opening right of 400 has itself been divided at 900. The answer is its part between the
    // two lines, not the parent.
    EXPECT_EQ(OchiDrBandou(*Window, mullion), &At(600, 700));
    EXPECT_FALSE(OchiSusBandou(*Window, mullion));
    EXPECT_NEAR(LungimeAxBandouDupaID(*Window, mullion), 1500, 0.01);
    EXPECT_FALSE(OchiDrBandou(*Window, Window->Toc()->ProfilSt().IDUnicProfil));
}

TEST_F(WindowBuilder, MullionsOnASideAreListedFromItsStart) {
    using enum TProfileListaPrinderi;
    Divide(Opening(1), imVERTICAL, 300);
    Divide(At(800, 700), imVERTICAL, 700, BarOfType("Stulp", 30, 10));
    TImpartLat slanted = LineAt(imVERTICAL, 0);
    slanted.DreaptaImp = EcuatieDreapta({900, 0}, {1000, 1500});
    ImparteOchiNeregDupaNr(*Window, At(900, 700).FNrOchi, {slanted}, tinDreapta);

    const TLatura* bottom = Window->FormaNereg()->LaturaJos();
    const auto are = [](std::vector<double> places) {
        return testing::Pointwise(testing::DoubleNear(0.01), places);
    };
    // The bottom side starts at the right corner, x = 1200, so the mullion at 300 is 900 away, the
    // one at 700 is 500 away, and the slanted one, which lands at 1000, is 200 away.
    EXPECT_THAT(GetMullionPositions(*Window, *bottom, {Bandou}, false), are({900}));
    EXPECT_THAT(GetMullionPositions(*Window, *bottom, {Bandou, Stulp}, true), are({200, 500, 900}));
    EXPECT_TRUE(ProfilDupaIDAreBandouPeEl(*Window, bottom->FProfil.IDUnicProfil));
    EXPECT_FALSE(ProfilDupaIDAreBandouPeEl(*Window, Window->Toc()->ProfilSt().IDUnicProfil));
}

TEST_P(WindowInBothForms, AClickPicksAMullionBeforeAnOpening) {
    Divide(Opening(1), imVERTICAL, 600, BarOfType("Stulp", 30, 10));
    TOchi& left = At(300, 700);
    TOchi& right = At(900, 700);
    const TRama& sash = *PutSash(left);

    // A click 25 mm from the mullion's line still hits it, one at 35 mm reaches the opening
    // behind. Either pick clears the other kind.
    ASSERT_TRUE(Selecteaza(*Window, {625, 700}, false));
    EXPECT_FALSE(Window->OchiSelectat());
    EXPECT_EQ(OchiDrBandouSelectat(*Window), &right);
    ASSERT_TRUE(Selecteaza(*Window, {635, 700}, false));
    EXPECT_EQ(Window->OchiSelectat(), &right);
    EXPECT_FALSE(BandouSelectatValid(*Window));
    EXPECT_FALSE(Selecteaza(*Window, {1300, 700}, false));

    EXPECT_FALSE(SelecteazaCercevea(*Window, {900, 700}));
    ASSERT_TRUE(SelecteazaCercevea(*Window, {300, 700}));
    EXPECT_EQ(Window->OchiSelectat(), sash.Ochi());
    EXPECT_EQ(SelecteazaOchiParinte(*Window), &left);
    ASSERT_TRUE(SelecteazaToculCompletSauOchiNeimpartitPeToculDeJos(*Window, {300, 700}));
    EXPECT_EQ(Window->OchiSelectat(), &left);
    // The click was in the left opening; the right one comes along as the other leaf.
    EXPECT_EQ(OchiuriSel(*Window, 0), right.FNrOchi);

    Selecteaza(*Window, {600, 700}, false);
    GolesteOchiulDupaNr(*Window, 1);
    EXPECT_TRUE(ProfilBandouSelectat(*Window).IsEmpty());
}

} // namespace
