/*
 * Tests how a window's tree of frames and openings is edited: openings are divided, get sashes,
 * are emptied and copied. A case usually sets the series' air gaps or the outline first, then
 * places a sash and compares its edges with sizes worked out by hand, because the sash is measured
 * when it is placed. Openings and frames carry running numbers by which the checks find them
 * again. Some cases run on a rectangular and on a shaped window. The last two make random edits
 * and, after each one, compare the window's flat lists with a tree walked afresh from the outer
 * frame.
 */
#include "engine/design/glass/window_glass.h"
#include "engine/design/joints/sash_fit.h"
#include "engine/design/openings/opening_measures.h"
#include "engine/design/parts/reading_order.h"
#include "engine/design/parts/window_lookups.h"
#include "engine/design/parts/window_mullions.h"
#include "engine/design/sizes/window_sizes.h"
#include "engine/design/structure/copies.h"
#include "engine/design/tests/window_builder.h"
#include "engine/design/totals/item_areas.h"
#include "engine/design/totals/window_counts.h"

#include <random>
#include <set>

namespace {

using testing::ElementsAre;
using testing::UnorderedElementsAreArray;

INSTANTIATE_TEST_SUITE_P(, WindowInBothForms, testing::Bool(),
                         [](const auto& test) { return test.param ? "Shaped" : "Rectangular"; });

TEST_P(WindowInBothForms, NumbersAreNeverUsedAgain) {
    ASSERT_TRUE(Divide(Opening(1), imVERTICAL, 600));
    // Opening 1 was split into 2 and 3. The sash in 2 brings opening 4, and dividing that gives 5
    // and 6.
    ASSERT_TRUE(Divide(*PutSash(Opening(2))->Ochi(), imORIZONTAL, 700));
    EXPECT_THAT(NumbersOf(Window->FOchiuri), ElementsAre(1, 2, 3, 4, 5, 6));
    // The recursive walk stays in the outer frame, so 4, 5 and 6, which lie in the sash, are left
    // out.
    EXPECT_THAT(NumbersOf(OchiuriPrinParcurgereRecursiva(*Window)), ElementsAre(1, 2, 3));

    GolesteOchiulDupaNr(*Window, 2);
    // Sash 2 and openings 4 to 6 are gone, yet both counters go on: the new sash is frame 3 and
    // its opening is 7.
    EXPECT_EQ(PutSash(Opening(3))->FNrRama, 3);
    EXPECT_THAT(NumbersOf(Window->FOchiuri), ElementsAre(1, 2, 3, 7));

    // A line at 5000 misses the window and is refused, but by then opening 1 has been emptied: its
    // parts and the sash in them don't come back.
    EXPECT_FALSE(Divide(Opening(1), imVERTICAL, 5000));
    EXPECT_THAT(NumbersOf(Window->FOchiuri), ElementsAre(1));
    EXPECT_THAT(Window->FRame, ElementsAre(Window->Toc()));
}

TEST_P(WindowInBothForms, ASashLiesOnTheBarsAroundItWithItsAirGaps) {
    // It turns across 600 − 50 − 20 = 530, and its edge swings out by √(70² + 530²) − 530 = 4.60.
    // Of the 12 of air, 7.40 stay; 10 are wanted, so the handle's side gets 2.60 more.
    ChangeSeriesSettings({{"LuftAuto_LuftFixSuplimentar", 1},
                          {"LuftAuto_AdancimeProfil", 70},
                          {"LuftAuto_CotaLuftMin", 10}});
    Divide(Opening(1), imVERTICAL, 600);
    const TRama& sash = *PutSash(At(300, 700));
    // The sash begins 42 inside the outer edge of the frame but 12 from the axis of the mullion at
    // 600. The fixed extra of 1 narrows it on all four sides, the 2.60 for the swing on the left
    // alone.
    EXPECT_THAT((TPointD{sash.Left(), sash.Top()}), IsAt(42 + 1 + 2.6, 42 + 1));
    EXPECT_THAT((TPointD{sash.Right(), sash.Bottom()}), IsAt(600 - 12 - 1, 1500 - 42 - 1));
}

TEST_F(WindowBuilder, EachWayOfOpeningWidensItsOwnGaps) {
    // Across the width of 1100 the edge swings out by 2.23, across the height of 1400 by 1.75.
    ChangeSeriesSettings({{"LuftAuto_AdancimeProfil", 70}, {"LuftAuto_CotaLuftMin", 12}});
    const struct {
        TModDeschidere Mode;
        std::array<double, 4> Gaps;
    } cases[] = {{mdOBS, {0, 1.75, 2.23, 0}},
                 {mdOD, {2.23, 0, 0, 0}},
                 {mdBSUS, {0, 0, 0, 1.75}},
                 {mdPVT, {0, 0.875, 0, 0.875}},
                 {mdCS, {0, 0, 0, 0}}};
    // The bars refer to these four profiles, so the results are read from here. The same four
    // serve every case, which also shows that gaps are set back: mdOD has to clear the top and
    // right ones that mdOBS left.
    TSideProfiles sash;
    const TSashBars bars{sash.St, sash.Sus, sash.Dr, sash.Jos};
    for (const auto& test : cases) {
        ModificaC_LuftSupCcv(Opening(1), test.Mode, true, bars);
        const std::array gaps{sash.St.C_LuftSupCcv, sash.Sus.C_LuftSupCcv, sash.Dr.C_LuftSupCcv,
                              sash.Jos.C_LuftSupCcv};
        // So small a tolerance holds because the swing is rounded to hundredths before use: 1.749
        // becomes 1.75, and mdPVT shares that out as 0.875 at the top and 0.875 at the bottom.
        EXPECT_THAT(gaps, testing::Pointwise(testing::DoubleNear(1e-9), test.Gaps));
    }

    // For a series that isn't known the gap keeps its value, here 7, and isn't cleared.
    Window->FSerieProfile = "Unknown";
    sash.St.C_LuftSupCcv = 7;
    ModificaC_LuftSupCcv(Opening(1), mdOD, true, bars);
    EXPECT_EQ(sash.St.C_LuftSupCcv, 7);
}

TEST_F(WindowBuilder, ASashWithoutRoomIsRefusedInWords) {
    // It begins 42 inside the frame, from bars that are 80 deep. The floor of the frame's rebate
    // lies 50 inside, and 12 of air are left there.
    const auto lWithArm = [](double width) {
        return TOutline{{{0, 0}},      {{width, 0}},   {{width, 700}},
                        {{1400, 700}}, {{1400, 1400}}, {{0, 1400}}};
    };
    // Its sash has no room for a bar at the cut; the two beside it meet in a corner.
    const auto cutOff = [](double corner) {
        // With 12 of air from the floors on both sides, the sash reaches to the point (62, 62) in
        // the rebate. That lies (124 − 54) / √2 = 49.5 from a cut of 54, short of the cut's own
        // floor at 50, but 50.9 from a cut of 52.
        return TOutline{{{corner, 0}}, {{1200, 0}}, {{1200, 1500}}, {{0, 1500}}, {{0, corner}}};
    };
    // Two bars take 2 × 80 = 160 and the frame's edges 2 × 42 = 84, so at 244 nothing is left
    // between the bars and at 246 there are 2. The same holds for the arm of the L. The last
    // outline is only 461 − 347 = 114 high at its left end.
    const std::pair<TOutline, bool> cases[] = {
        {RectangleOutline(244, 1000), false},
        {RectangleOutline(246, 1000), true},
        {RectangleOutline(1000, 244), false},
        {lWithArm(244), false},
        {lWithArm(246), true},
        {cutOff(54), false},
        {cutOff(52), true},
        {{{{0, 347}}, {{2190, 0}}, {{2190, 461}}, {{0, 461}}}, false}};
    for (int number = 0; const auto& [outline, hasRoom] : cases) {
        SCOPED_TRACE(number++);
        Make(outline);
        Engine.SetLogShowMessage(true);
        EXPECT_EQ(PutSash(Opening(1)) != nullptr, hasRoom);
        // Joining the log checks two things at once: a refusal gives exactly one message, and a
        // sash that fits gives none.
        EXPECT_EQ(Engine.Log().join('|'),
                  hasRoom ? "" : "Fereastră01: Cerceveaua nu poate fi pusă");
        EXPECT_EQ(Window->FRame.size(), hasRoom ? 2u : 1u);
    }
}

TEST_F(WindowBuilder, ASashFollowsAnArch) {
    Make(RoundTopOutline());
    const TLatura& arch = *PutSash(Opening(1))->FormaNereg()->Latura();
    // The sash's arch is the frame's, moved inwards by 42: the radius shrinks to 458 and the
    // centre stays where it was.
    EXPECT_NEAR(arch.RazaCerc(), 500 - 42, 0.01);
    EXPECT_THAT(arch.PCentruCerc(), IsAt(500, 500));
}

TEST_F(WindowBuilder, ASashWithMoreAirAtTheTopKeepsItsArch) {
    // Its upper edge swings out by 1.75 across the height of 1400, and by 2.72 across that of 900.
    ChangeSeriesSettings({{"LuftAuto_AdancimeProfil", 70}, {"LuftAuto_CotaLuftMin", 12}});
    Make(RoundTopOutline());
    const TRama& underArch = *PutSash(Opening(1), {.TipDeschidere = mdBJOS});
    // Only the top edge moves. There are 12 of air and 12 are wanted, so the whole swing of 1.75
    // is added there.
    EXPECT_THAT((TPointD{underArch.Left(), underArch.Top()}), IsAt(42, 42 + 1.75));
    EXPECT_THAT((TPointD{underArch.Right(), underArch.Bottom()}), IsAt(958, 1458));

    // Two half circles make a round window 1000 across, with 1000 − 2 × 50 = 900 between the
    // floors of its rebate. The top gets the extra air and the bottom stays at 1000 − 42.
    Make({{{0, 500}, 500, 1}, {{1000, 500}, 500, 1}});
    const TRama& round = *PutSash(Opening(1), {.TipDeschidere = mdBJOS});
    EXPECT_NEAR(round.Top(), 42 + 2.72, 0.01);
    EXPECT_NEAR(round.Bottom(), 958, 0.01);
}

TEST_F(WindowBuilder, ASashWithMoreAirAtItsSideMeetsAHalfCircleAboveItsCentre) {
    ChangeSeriesSettings({{"LuftAuto_LuftFixSuplimentar", 0},
                          {"LuftAuto_AdancimeProfil", 70},
                          {"LuftAuto_CotaLuftMin", 12}});
    for (double radius = 500; radius < 1000; radius += 20) {
        Make({{{0, radius}, radius, 1}, {{2 * radius, radius}}, {{2 * radius, 2000}}, {{0, 2000}}});
        const TLatura& leg =
            *PutSash(Opening(1), {.TipDeschidere = mdOS})->FormaNereg()->LaturaDr();
        // A small shift of the leg moves its upper end a long way, since the arc is almost upright
        // there. For a radius of 500 the swing is 2.72, so the leg stands 455.28 from the centre
        // of an arc of 458 and meets it √(458² − 455.28²) ≈ 50 above the centre. Larger radii give
        // nearly the same height, hence the limit of 40.
        EXPECT_LT(leg.FY, radius - 40) << radius;
    }
}

TEST_F(WindowBuilder, ASashWithoutLightIsRefusedInAnyCorner) {
    for (const auto& [outline, mullion] :
         {std::pair{HalfCircleOutline(), 840}, {TriangleOutline(), 900}}) {
        Make(outline);
        ASSERT_TRUE(Divide(Opening(1), imVERTICAL, mullion));
        // The second part is the one to the right of the mullion. A refusal is a null pointer
        // here, not an exception.
        EXPECT_EQ(PutSash(*Opening(1).Ochiuri()[1]), nullptr);
    }
}

TEST_F(WindowBuilder, ASashMayHaveLessThanNoAirIfItsSeriesSaysSo) {
    TOchi& opening = Opening(1);
    // PutSash takes the air from the bars of the opening's own contour, so it is changed there,
    // side by side.
    for (TLatura* side : opening.FFormaNereg->Laturi())
        side->FProfil.C_Luft = -40;
    ASSERT_TRUE(PutSash(opening));
    // The sash's edge lies at the floor of the rebate, plus the air, less an overlap of 20. The
    // usual 12 give 50 + 12 − 20 = 42; with −40 it comes to −10, outside the window's edge, and is
    // still accepted.
    EXPECT_EQ(opening.Rama()->Left(), 50 - 40 - 20);
}

TEST_F(WindowBuilder, ASideTooShortForTheSashPassesItsHingesOn) {
    Make({{{0, 50}}, {{50, 0}}, {{1200, 0}}, {{1200, 1500}}, {{0, 1500}}});
    const TFormaNereg& sash = *PutSash(Opening(1), {.TipDeschidere = mdOD}, 0)->FormaNereg();
    // The hinges were asked for on side 0, the cut from (0, 50) to (50, 0). The sash has no bar
    // there, so its first side is the one along the top, and the hinges go to that.
    ASSERT_EQ(sash.NrLaturi(), 4);
    EXPECT_THAT(sash.Latura()->P1(), IsAt(42, 42));
    EXPECT_EQ(sash.FLaturaBalamaleCcv, sash.Latura());
    // Without the cut, the numbers of the sash's sides no longer match those of the frame. Equal
    // directions show that each side still points to the frame side on which it lies.
    for (const TLatura* side : sash.Laturi())
        EXPECT_NEAR(side->FLTocPeCareSta->UnghiInSensulAcelorDeLaAxaX(),
                    side->UnghiInSensulAcelorDeLaAxaX(), 0.01);
}

TEST_P(WindowInBothForms, ASashWithoutHardwareIsTakenOutAgain) {
    Opening(1).FTermopan = GlassNamed("other");
    EXPECT_FALSE(PutSash(
        Opening(1), {.TipDeschidere = mdOD, .Feronerie = {"OD", "Fereastra", "Zavora", "None"}}));
    EXPECT_THAT(NumbersOf(Window->FOchiuri), ElementsAre(1));
    // The sash had already been counted when its hardware turned out to be missing, so number 2
    // stays used although the frame is gone.
    EXPECT_EQ(Window->FNrUltimeiRame, 2);
    EXPECT_EQ(Opening(1).FModDeschidere, mdFIX);
    // Taking the sash out doesn't bring back the glass that was set on the opening before.
    EXPECT_EQ(Opening(1).DenTermopan(), "24 plain");
}

TEST_P(WindowInBothForms, AnEmptiedOpeningKeepsTheFirstGlassThatWasInIt) {
    // Without offsets the glass of the first light counts, though it lies in a sash. With an
    // offset for fixed lights, the glass in the sash is passed over for that of the fixed one.
    for (const auto& [offsets, glass] : {std::pair{"", "in sash"}, {"4", "fixed"}}) {
        ChangeSeriesSettings({{"DecalajeGeamToc", offsets}});
        Divide(Opening(1), imVERTICAL, 600);
        PutSash(*Opening(1).Ochiuri()[0])->Ochi()->FTermopan = GlassNamed("in sash");
        Opening(1).Ochiuri()[1]->FTermopan = GlassNamed("fixed");
        // GolesteOchiulSelectat empties what is selected, so the root has to be selected first.
        SelecteazaRadacina(*Window);
        GolesteOchiulSelectat(*Window);
        EXPECT_EQ(Opening(1).DenTermopan(), glass);
    }
}

TEST_F(WindowBuilder, AMarkedLineGoesAsNearToTheCornerAsItCan) {
    TImpartLat line;
    line.Profil = MullionBar();
    line.Unghi1 = 90;
    for (const auto& [mark, x] :
         {std::pair{DimLaInceputulLaturii, 70 + 40}, {DimLaSfarsitulLaturii, 1200 - 70 - 40}}) {
        // The mark takes the place of a distance: the line goes to that end of the side, but its
        // axis stops 70 + 40 = 110 before it, at 110 or at 1090 on the width of 1200.
        line.Dim = mark;
        ASSERT_TRUE(ImparteOchiNeregSelectat(*Window, {line}, tinLaturaUnghi));
        EXPECT_NEAR(Window->Bandouri().at(0).PImpLat()->P1.X, x, 0.01);
    }
}

TEST_F(WindowBuilder, AGroupedLineRunsThroughFixedLightsAndSashes) {
    Divide(Opening(1), imVERTICAL, 600);
    PutSash(At(300, 700));
    TImpartLat line = LineAt(imORIZONTAL, 500);
    // The group number ties the pieces in the fixed light and in the sash together as one line.
    line.IDGrupa = GenereazaIDGrupaBandou(*Window);
    for (const double place : {500, 900}) { // the second time it moves
        line.DreaptaImp = LineAt(imORIZONTAL, place).DreaptaImp;
        // Opening 1 is already divided, yet a grouped line doesn't empty it: it goes through the
        // panes below. When the group exists already its line moves, so there are four panes after
        // the second call too.
        ASSERT_TRUE(ImparteOchiNeregDupaNr(*Window, 1, {line}, tinDreapta, true));
        EXPECT_EQ(OchiuriCuGeam(*Window).size(), 4u);
        EXPECT_NEAR(At(300, 1300).Top(), place, 0.01);
        EXPECT_NEAR(At(900, 1300).Top(), place, 0.01);
    }
    // Removing the group joins the panes again, while the upright mullion and the sash stay.
    StergeBandouGrupatLaOchiNr(*Window, 1, {line});
    EXPECT_EQ(OchiuriCuGeam(*Window).size(), 2u);
    EXPECT_EQ(Window->FRame.size(), 2u);
    EXPECT_FALSE(ImpartLatGrupa(*Window, line.IDGrupa));
}

TEST_F(WindowBuilder, TheGlassOfFixedLightsIsTheFirstThickerOneInTheCatalogue) {
    Engine.AddRows("TipuriUmplutura.cds", "Denumire: 28 plain");
    ChangeSeriesSettings({{"DecalajeGeamToc", "2, ,4,x"}});
    // The offsets are tried in their order, and the blank and the x are passed over. 24 + 2 = 26
    // finds no glass, 24 + 4 = 28 finds the row added above.
    EXPECT_EQ(TermopanImplicitDecalatPtToc(*Window).Denumire, "28 plain");
    EXPECT_EQ(TermopanImplicitDecalatPtToc(*Window, "panel").Denumire, "24 plain");
    EXPECT_THROW(TermopanImplicitDecalatPtToc(*Window, "40 thick"), EDoNotSendException);
}

// Collects openings and frames by following the tree itself and never the window's lists, so that
// the two can be compared. The two Walk methods call each other: a frame leads to its opening, an
// opening to its parts and to the sash in it, if there is one.
struct TWalkedTree {
    std::vector<TOchi*> Openings;
    std::vector<TRama*> Frames;

    void Walk(TRama& frame) {
        Frames.push_back(&frame);
        Walk(*frame.Ochi());
    }
    void Walk(TOchi& opening) {
        Openings.push_back(&opening);
        for (TOchi* child : opening.Ochiuri())
            Walk(*child);
        if (opening.FRama)
            Walk(*opening.FRama);
    }
};

void ExpectListsEqualTree(const TFereastraUsa& window) {
    TWalkedTree tree;
    tree.Walk(*window.Toc());
    // Pointers are compared, not numbers, so an entry that has left the tree is noticed. The order
    // is free. ASSERT ends this function before the later checks follow such an entry.
    ASSERT_THAT(window.FOchiuri, UnorderedElementsAreArray(tree.Openings));
    ASSERT_THAT(window.FRame, UnorderedElementsAreArray(tree.Frames));
    ASSERT_THAT(RameSort(window), UnorderedElementsAreArray(tree.Frames));
    ASSERT_THAT(OchiuriCuGeamSort(window), UnorderedElementsAreArray(OchiuriCuGeam(window)));

    const std::vector<int> numbers = NumbersOf(window.FOchiuri);
    EXPECT_EQ(std::set(numbers.begin(), numbers.end()).size(), numbers.size());
    // The counter may be ahead of the highest number in use, since numbers of removed openings
    // aren't given out again, but it must never be behind.
    EXPECT_LE(CautaNrUltimuluiOchi(window), window.FNrUltimuluiOchi);
    for (const TOchi* opening : window.FOchiuri) {
        // A rectangular window's openings may have no contour; the empty list then skips the
        // checks of the sides.
        for (const TLatura* side :
             opening->FFormaNereg ? opening->FFormaNereg->Laturi() : TPointers<TLatura>()) {
            // The sides form a ring: the left neighbour of the right neighbour is the side itself.
            EXPECT_EQ(side->LDr()->LSt(), side);
            // In a copy, this finds a side whose base still belongs to the window it was copied
            // from.
            EXPECT_EQ(side->FLBaza->ParinteFereastraUsa(), &window);
            EXPECT_EQ(side->FLBaza->FProfil.IDUnicProfil, side->FProfil.IDUnicProfil);
        }
    }
}

void ExpectChildrenFillTheirParents(const TFereastraUsa& window) {
    // Only divided openings are compared with their parts. A sash's opening isn't such a part, as
    // it is smaller than the opening around the sash.
    for (const TOchi* parent : AllThat(window.FOchiuri, &TOchi::EOchiImpartit)) {
        double area = 0;
        for (const TOchi* child : parent->Ochiuri())
            area += SuprafataMP(*child);
        EXPECT_NEAR(area, SuprafataMP(*parent), 1e-6);
    }
}

void ExpectSameParts(const TFereastraUsa& copy, const TFereastraUsa& source) {
    // ASSERT, because the copy's openings are looked up by these numbers below and the result is
    // dereferenced.
    ASSERT_EQ(NumbersOf(copy.FOchiuri), NumbersOf(source.FOchiuri));
    EXPECT_EQ(NumbersOf(OchiuriCuGeamSort(copy)), NumbersOf(OchiuriCuGeamSort(source)));
    EXPECT_EQ(NumbersOf(OchiuriCuCcvSort(copy)), NumbersOf(OchiuriCuCcvSort(source)));
    for (const TOchi* glazed : OchiuriCuGeam(source)) {
        const TPointD size = DeterminaDimensiuniCotaGeam(*glazed);
        EXPECT_THAT(DeterminaDimensiuniCotaGeam(*copy.OchiDupaNr(glazed->FNrOchi)),
                    IsAt(size.X, size.Y));
    }
}

TEST_P(WindowInBothForms, RandomEditsKeepTheListsEqualToTheTree) {
    // A fixed seed gives the same edits in each run, and the loop ends at the first failure, so
    // the traced step can be reached again.
    std::mt19937 random(20261226);
    for (int step = 0; step < 400 && !HasFailure(); ++step) {
        SCOPED_TRACE(step);
        // This may be a divided opening or one with a sash. The reference isn't used after the
        // edit, which can remove the opening or replace the whole window.
        TOchi& opening = *Window->FOchiuri[random() % Window->FOchiuri.size()];
        const double share = 0.3 + double(random() % 40) / 100;
        // With at least 450 and a share from 0.3 to 0.69, a part is never narrower than 135.
        // Without room, the edits 0 to 6 do nothing.
        const bool hasRoom = std::min(opening.FWidth, opening.FHeight) > 450;
        const auto edit = random() % 10;
        if (edit < 3 && hasRoom) {
            Divide(opening, imVERTICAL, opening.Left() + share * opening.FWidth);
        } else if (edit < 6 && hasRoom) {
            Divide(opening, imORIZONTAL, opening.Top() + share * opening.FHeight);
        } else if (edit == 6 && hasRoom) {
            EXPECT_TRUE(PutSash(opening));
        } else if (edit == 7) {
            SelecteazaOchi(*Window, opening.FNrOchi);
            GolesteOchiulSelectat(*Window);
        } else if (edit == 8) {
            SetWidth(*Window, 900 + 2000 * share);
        } else if (edit == 9) {
            std::unique_ptr<TFereastraUsa> copy = CopiazaFereastraUsa(*Window);
            // Compared before the move, which deletes the window that was copied.
            ExpectSameParts(*copy, *Window);
            Window = std::move(copy);
        }
        ExpectListsEqualTree(*Window);
        ExpectChildrenFillTheirParents(*Window);
    }
}

TEST_F(WindowBuilder, OddOutlinesTakeAnyLineAndAnySash) {
    // The last four are extreme: a full circle, a half circle only 60 wide, a side of no length,
    // and an edge that runs back over itself.
    const TOutline outlines[] = {TriangleOutline(),
                                 LOutline(),
                                 HalfCircleOutline(),
                                 RoundTopOutline(),
                                 {{{0, 500}, 500, 1}, {{1000, 500}, 500, 1}},
                                 {{{0, 30}, 30, 1}, {{60, 30}}},
                                 {{{0, 0}}, {{0, 0}}, {{900, 0}}, {{900, 900}}},
                                 {{{0, 0}}, {{900, 0}}, {{400, 0}}, {{400, 900}}}};
    std::mt19937 random(12);
    // Values in braces are computed from left to right, so x and y take their random numbers in
    // the same order with any compiler.
    const auto anyPoint = [&] { return TPointD{double(random() % 1000), double(random() % 1000)}; };
    for (int step = 0; step < 960 && !HasFailure(); ++step) {
        SCOPED_TRACE(step);
        // Each outline gets 12 edits before the next one is made, so the 960 steps go through the
        // eight outlines ten times.
        if (step % 12 == 0)
            Make(outlines[step / 12 % std::ssize(outlines)]);
        TOchi& opening = *Window->FOchiuri[random() % Window->FOchiuri.size()];
        TImpartLat line = LineAt(imVERTICAL, 0);
        line.DreaptaImp = EcuatieDreapta(CentruDeGreutate(opening), anyPoint());
        // The results aren't looked at: a line or a sash may well be refused here, but the window
        // must stay consistent either way.
        if (const auto edit = random() % 6; edit < 3)
            ImparteOchiNeregDupaNr(*Window, opening.FNrOchi, {line}, tinDreapta);
        else if (edit < 5)
            PutSash(opening);
        else
            Window = CopiazaFereastraUsa(*Window);
        ExpectListsEqualTree(*Window);
        EXPECT_EQ(BandouriSort(*Window).size(), Window->Bandouri().size());
        // One check is enough for the three totals, since a sum with an infinite or undefined term
        // isn't finite either.
        EXPECT_TRUE(std::isfinite(SuprafataProfilVizibilMPTotal(*Window) +
                                  SuprafataGeamMP(*Window) + LatimeGolTrecere(*Window)));
        // The point may lie outside the outline or on a bar; selecting there just has to leave a
        // window that the next step can edit.
        Selecteaza(*Window, anyPoint(), false);
    }
}

} // namespace
