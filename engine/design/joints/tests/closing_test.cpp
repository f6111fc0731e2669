/*
 * FindGaps gives one text for each place where a window's bars or panes don't meet. The tests make
 * a window through the fixture, disturb a measure by hand and compare the joined texts. An empty
 * string means that nothing is open.
 */
#include "engine/design/joints/closing.h"
#include "engine/design/tests/opening_fixture.h"
#include "engine/model/glazing_bars.h"

namespace {

class Closing : public TOpeningTest {
protected:
    std::string Gaps() const { return FindGaps(*Window).join('|').toStdString(); }

    /// Two panes, the right one in a sash.
    void MakeSound() {
        ASSERT_TRUE(Divide(Make(1500, 1400), imVERTICAL, {700}));
        ASSERT_TRUE(Hang(Child(1)));
        ASSERT_EQ(Gaps(), "");
    }
};

TEST_F(Closing, NamesThePlaceOfWhatNoLongerMeets) {
    MakeSound();
    TFormaNereg& sash = *Child(1).Rama()->FormaNereg();
    // The moves add up: 2.9 is within the hinges' 3, and 0.2 more makes 3.1.
    for (const auto& [further, gaps] : // hinges adjust 3
         {std::pair(2.9, ""), {0.2, "Cerceveaua 2 nu stă în ochiul ei"}}) {
        Deplaseaza(sash, {further, 0});
        sash.CalculeazaPuncteInterioare();
        EXPECT_EQ(Gaps(), gaps);
    }

    MakeSound();
    Root().FFormaNereg->FDimImpartLat[0].P1.Y += 5;
    EXPECT_EQ(Gaps(), "Bandou: bara nu se termină pe bara vecină");

    MakeSound();
    // With bars 70 wide, the inner corner would lie at (1430, 1330).
    Root().FFormaNereg->LaturaJos()->SetP1C(cpTotal, {1400, 1300});
    EXPECT_EQ(Gaps(), "Toc Jos: bara nu se termină pe bara vecină");
}

TEST_F(Closing, ABarOnAJointNeedsOneOfItsOwnThere) {
    // The mullion at X = 600 comes down just where the two bottom bars meet.
    Make({{{0, 0}}, {{1500, 0}}, {{1500, 2000}}, {{600, 2000}, 0, 0, true}, {{0, 2000}}});
    ASSERT_TRUE(Divide(Root(), imVERTICAL, {600}));
    EXPECT_EQ(Gaps(), "Bandou: bara nu se termină pe bara vecină");
}

TEST_F(Closing, ASquareBarMayRunOnAtAStepAsFarAsTheNextOneReaches) {
    // The top sinks by 1 in 2, so the bar runs on by 140 along the next one.
    for (const auto& [next, gaps] :
         {std::pair(139., "Toc Sus: bara nu se termină pe bara vecină"), {141., ""}}) {
        // The outer edge of the top bar needs 70 / (1/2) = 140 along X to cross the 70 of the next
        // bar, so 139 is too short and 141 is enough.
        Make({{{0, 0}}, {{800, 400}}, {{800 + next, 400}}, {{800 + next, 1400}}, {{0, 1400}}});
        TProfil& top = Root().FFormaNereg->Latura()->FProfil;
        top.UnghiIntregDr = true;
        top.CotaImbDr = 70;
        EXPECT_EQ(Gaps(), gaps);
    }
}

TEST_F(Closing, OfTwoBarsInLineOneMayTakeFromTheOther) {
    Make({{{0, 0}}, {{1000, 0}}, {{1000, 1400}}, {{400, 1400}}, {{0, 1400}}});
    TLatura& second = *Root().FFormaNereg->Laturi()[3];
    // The joint only moves by 30: what one bar gives up, the other gains.
    second.FProfil.CotaImbSt = 30;
    second.LSt()->FProfil.CotaImbDr = -30;
    Root().FFormaNereg->CalculeazaPuncteInterioare();
    EXPECT_EQ(Gaps(), "");
}

TEST_F(Closing, BarsMayTouchButNotOverlap) {
    // The axis at 110 leaves 40 beside the 70 of the frame, which is half of the bar.
    ASSERT_TRUE(Divide(Make(1000, 1200), imORIZONTAL, {110}));
    EXPECT_EQ(Gaps(), "");
    const std::vector<TSideStart> sloped = {{{0, 400}}, {{900, 0}}, {{900, 1500}}, {{0, 1500}}};
    ASSERT_TRUE(Divide(Make(sloped), imORIZONTAL, {800}));
    ASSERT_TRUE(Divide(Child(0), imORIZONTAL, {720}));
    EXPECT_EQ(Gaps(), "");
    // Two uprights of 70 leave 1 between them here, and overlap by 1 at 139.
    Make(141, 1000);
    EXPECT_EQ(Gaps(), "");
    Make(139, 1000);
    EXPECT_THAT(Gaps(), testing::HasSubstr("Baghetele nu închid ochiul (0, 0)"));
}

} // namespace
