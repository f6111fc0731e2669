/*
 * Tries divisions at random and checks rules that must hold whatever was drawn. The first test
 * makes chains of mixed edits and after each one walks the tree from the root, comparing it with
 * the window's lists, numbers and areas. The second divides one convex outline over and over and
 * compares the glass with a separate calculation that clips a polygon by each bar. Edits may be
 * refused, which counts as a valid outcome; what matters is the state they leave.
 */
#include "engine/design/openings/glazing.h"
#include "engine/design/openings/opening_measures.h"
#include "engine/design/openings/opening_queries.h"
#include "engine/design/shapes/region.h"
#include "engine/design/sizes/opening_resizing.h"
#include "engine/design/structure/copies.h"
#include "engine/design/tests/opening_fixture.h"
#include "foundation/geometry/polygons.h"

#include <numbers>
#include <random>

namespace {

class RandomEdits : public TOpeningTest {
protected:
    // The generator gives 32 bits, so divided by 2³² the share is at least 0 and below 1.
    double Between(double min, double max) {
        return min + (max - min) * (FRandom() / 4294967296.0);
    }
    // `count` must not be 0.
    size_t Below(size_t count) { return FRandom() % count; }

    /// Upright, level or slanted; some are arched, and some come in pairs.
    TDimImpartLat LinesAcross(const TOchi& opening, bool mayBeArched) {
        // Drawn from the surrounding rectangle, so the point may miss a slanted or round outline
        // and the division may then be refused.
        const auto inside = [&] {
            return TPointD{Between(opening.Left(), opening.Right()),
                           Between(opening.Top(), opening.Bottom())};
        };
        const double angle =
            Below(2) ? double(Below(2)) * std::numbers::pi / 2 : Between(0, std::numbers::pi);
        const TPointD direction = RotestePunct({1000, 0}, {}, angle);
        TDimImpartLat lines;
        // One time in four there are two lines. They share the direction and so are parallel, and
        // only single ones are arched, so a pair cannot cross.
        for (size_t count = Below(4) == 0 ? 2 : 1; lines.size() < count;) {
            const TPointD point = inside();
            lines.push_back(
                Line(point, point + direction,
                     mayBeArched && count == 1 && Below(5) == 0 ? Between(-60, 60) : 0));
        }
        return lines;
    }

    // Half of the draws, 4 to 7, divide; the rest hang a sash, empty, copy or resize. Results are
    // not looked at, as a refusal is allowed.
    void Edit() {
        TOchi& opening = *Window->FOchiuri[Below(Window->FOchiuri.size())];
        switch (Below(8)) {
        case 0:
            Hang(opening, Below(2) ? mdOBS : mdOD);
            break;
        case 1:
            GolesteOchiulDupaNr(*Window, opening.FNrOchi);
            break;
        case 2:
            // The old window goes with this, and `opening` with it, so nothing may use that
            // reference afterwards.
            Window = CopiazaFereastraUsa(*Window);
            break;
        case 3:
            (Below(2) ? ChangeWidth : ChangeHeight)(opening, Between(0, 2000));
            break;
        default:
            if (opening.FFormaNereg)
                Divide(opening, LinesAcross(opening, true));
            else
                Divide(opening, Below(2) ? imVERTICAL : imORIZONTAL, {Between(150, 900)});
        }
    }

    void CheckTree() {
        std::vector<TOchi*> openings;
        // The outer frame belongs to no opening, so the walk would not find it.
        std::vector<TRama*> frames{Window->Toc()};
        Check(Root(), openings, frames);
        // Compared in any order, but with counts: an opening left behind, missing or listed twice
        // fails. The lookup below fails when two share a number.
        EXPECT_THAT(Window->FOchiuri, testing::UnorderedElementsAreArray(openings));
        EXPECT_THAT(Window->FRame, testing::UnorderedElementsAreArray(frames));
        for (const TOchi* opening : openings)
            EXPECT_EQ(Window->OchiDupaNr(opening->FNrOchi), opening);
    }

    // Seeded anew for each chain in the first test; the second starts from the default seed and so
    // repeats its draws.
    std::mt19937 FRandom;

private:
    void Check(TOchi& opening, std::vector<TOchi*>& openings, std::vector<TRama*>& frames) {
        openings.push_back(&opening);
        // One value that is not finite spoils the sum, so a single check covers them.
        EXPECT_TRUE(std::isfinite(SuprafataMP_Geam(opening) + PerimetruML_GeamVizibil(opening) +
                                  GlassWidth(opening) + FaltHeight(opening) +
                                  CentruDeGreutateLumina(opening).X));
        double area = 0;
        bool lostASide = false;
        for (TOchi* child : opening.Ochiuri()) {
            EXPECT_EQ(child->FParinteOchi, &opening);
            Check(*child, openings, frames);
            area += SuprafataMP(*child);
            // When a mullion hides a short side, the child's outline runs on beyond its parent,
            // and the areas no longer add up. Fewer sides than its plain share of the parent show
            // this.
            lostASide |=
                opening.FFormaNereg &&
                int(RegionOfChild(*opening.FFormaNereg, child->IndexInOchiParinte(), cp0).size()) !=
                    NumarLaturi(*child);
        }
        if (opening.EOchiImpartit() && !lostASide) {
            EXPECT_NEAR(area, SuprafataMP(opening), 1e-3)
                << "opening " << opening.FNrOchi; // flat arches count as straight
        }
        if (opening.FRama) {
            frames.push_back(opening.Rama());
            // A sash holds an opening of its own, which may be divided further.
            Check(*opening.FRama->FOchi, openings, frames);
        }
    }
};

/// The part of a convex polygon that lies further than `depth` to the right of a line.
std::vector<TPointD> Clipped(const std::vector<TPointD>& polygon, const TPointD& from,
                             const TPointD& to, double depth) {
    std::vector<TPointD> rest;
    for (size_t i = 0; i < polygon.size(); ++i) {
        const TPointD& a = polygon[i];
        const TPointD& b = polygon[(i + 1) % polygon.size()];
        const double depthOfA = DistantaCuSemnPunctDreapta(a, from, to) - depth;
        const double depthOfB = DistantaCuSemnPunctDreapta(b, from, to) - depth;
        // A corner exactly on the line is kept here and not added again below, where the product
        // is then 0 and not negative.
        if (depthOfA >= 0)
            rest.push_back(a);
        // With depths of 30 and −10 the edge is cut at 30 / 40, three quarters of the way to `b`.
        if (depthOfA * depthOfB < 0)
            rest.push_back(
                PunctPeDreaptaLaDistanta(a, b, Distanta(a, b) * depthOfA / (depthOfA - depthOfB)));
    }
    return rest;
}

/// What the bars around an opening leave at the glass.
std::vector<TPointD> PaneOf(const TOchi& opening) {
    if (!opening.FParinteOchi) {
        // The rectangle around the house outline of the second test; a larger outline would be cut
        // off by it.
        std::vector<TPointD> pane{{0, 0}, {1400, 0}, {1400, 1500}, {0, 1500}};
        for (const TLatura* side : opening.FFormaNereg->Laturi())
            pane = Clipped(pane, side->P1(), side->P2(), 55);
        return pane;
    }
    std::vector<TPointD> pane = PaneOf(*opening.FParinteOchi);
    for (int child = 0; const TImpartLat& line : opening.FParinteOchi->FFormaNereg->FDimImpartLat)
        pane = child++ < opening.IndexInOchiParinte() ? Clipped(pane, line.P2, line.P1, 25)
                                                      : Clipped(pane, line.P1, line.P2, 25);
    return pane;
}

} // namespace

TEST_F(RandomEdits, KeepTheTreeWhole) {
    const TOutline outlines[] = {RectangleOutline(2400, 1800),
                                 TriangleOutline(),
                                 RoundTopOutline(),
                                 LOutline(),
                                 {{{0, 700}, 700, 1}, {{1400, 700}, 700, 1}},
                                 {}};
    // Ten chains for each of the six outlines, the empty one standing for the rectangular form. It
    // stops at the first failure, whose trace names the seed and the edit.
    for (unsigned seed = 0; seed < 60 && !HasFailure(); ++seed) {
        FRandom.seed(seed);
        const TOutline& outline = outlines[seed % std::size(outlines)];
        outline.empty() ? Make(2400, 1800, false) : Make(outline);
        for (int step = 0; step < 25 && !HasFailure(); ++step) {
            SCOPED_TRACE(testing::Message() << "seed " << seed << ", edit " << step);
            Edit();
            CheckTree();
        }
    }
}

TEST_F(RandomEdits, GiveEachPaneTheRoomThatItsBarsLeave) {
    const TOutline house{{{0, 500}}, {{700, 0}}, {{1400, 500}}, {{1400, 1500}}, {{0, 1500}}};
    int panes = 0;
    Make(house);
    for (int i = 0; i < 600; ++i) {
        // A new division empties the root first, so the window need not be made again; after a
        // refusal there are no children to draw from.
        if (!Divide(Root(), LinesAcross(Root(), false)))
            continue;
        TOchi& child = Child(int(Below(Root().FOchiuri.size())));
        Divide(child, LinesAcross(child, false));
        for (const TOchi* opening : Window->FOchiuri) {
            if (!EOchiCuGeamDimPeste0mm(*opening))
                continue;
            const std::vector<TPointD> pane = PaneOf(*opening);
            if (pane.empty()) // a strip that is narrower than a mullion
                ASSERT_LT(SuprafataMP_Geam(*opening), 0.05 * 2.1) << "division " << i;
            else
                ASSERT_NEAR(SuprafataMP_Geam(*opening), AriePoligon(pane), 1e-6)
                    << "division " << i;
            ++panes;
        }
    }
    // Guards against a run in which refusals leave hardly any panes to compare.
    EXPECT_GT(panes, 600);
}
