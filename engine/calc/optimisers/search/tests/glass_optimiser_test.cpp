/*
 * Runs the glass optimiser on small jobs and checks the sheets taken, the offcuts left, the
 * messages and whether the layouts can be cut. Optimise builds a plan from the fixture's settings
 * and the panes, prepares the optimiser and runs it, while callbacks supply the stock. Tests
 * therefore change the fixture's members before they call it. CheckSheet examines the geometry of
 * one finished sheet and returns the numbers of its panes, from which the callers see whether a
 * pane was lost or laid twice.
 */
#include "engine/calc/optimisers/search/glass_optimiser.h"
#include "engine/plans/glass/glass_plans.h"
#include "foundation/translation/messages.h"
#include "platform/testing/print.h"

#include <QRandomGenerator>
#include <QRect>

#include <gmock/gmock.h>
#include <set>

namespace {

class GlassOptimiser : public testing::Test {
protected:
    GlassOptimiser() {
        // The callbacks read the members when they are called, so assigning Sheets or Offcuts
        // before a run is enough to change the stock.
        Optimiser.OnGetListaColi = [this](auto&&...) { return Sheets; };
        Optimiser.OnGetListaResturi = [this](auto&&) { return Offcuts; };
        Optimiser.DoShowMessage = [this](const QString& message) { Messages << message; };
        Effort.TimpPerCoala = 5;
    }

    const TGeamOpti& Optimise(const std::vector<QSize>& panes) {
        // Starts from a fresh plan, so a test can call this repeatedly. The reference returned
        // shows the new result after the next call, not the old one.
        Plans.ListaGeamuri.assign(1, {});
        TGeamOpti& glass = Plans.ListaGeamuri[0];
        glass.Setari = Setari;
        glass.StocColi = 1;
        // The length of the list before each addition is the pane's number, so numbers follow the
        // order of the argument from 0.
        for (const QSize& pane : panes)
            glass.AdaugaGeamLaListaInit({}, {}, int(glass.ListaInit.size()), pane.width(),
                                        pane.height());
        Messages.clear();
        Optimiser.Initializari(Plans, Levels, nullptr, false);
        Optimiser.OptimizeazaGeamDupaIndex(0, Effort);
        return glass;
    }

    TOVTrsStringsV2 Texts;
    TPanluxBaza Plans{Texts};
    TPanlux Optimiser;
    PanluxBaza::TSetariProfile Setari{.AruncaXsauY = 100, .AruncaXsiY = 400};
    TPanlux::TEffort Effort;
    int Levels = 100;
    TArrayOfTCoala Sheets{{3000, 2000, 100, "C"}};
    TArrayOfTRest Offcuts;
    QStringList Messages;
};

TEST_F(GlassOptimiser, FillsASheetThatThePanesCoverExactly) {
    Setari.Rotire = true;
    // The areas add up to 6,000,000, the whole sheet. It works only with turned panes: 1200x2000
    // at one side, and 1800x700 beside it with two of 900x1300.
    const TGeamOpti& glass = Optimise({{2000, 1200}, {1800, 700}, {1300, 900}, {900, 1300}});
    EXPECT_EQ(glass.vNrColiIn, 1);
    EXPECT_EQ(glass.vPierdere, 0);
    EXPECT_EQ(glass.Opti.at(0).CodCoala, "C");
}

TEST_F(GlassOptimiser, APaneFitsExactlyOrLeavesAStripThatCanBeBrokenOff) {
    Setari.LatMinTaiere = 5;
    // A pane 2999 wide leaves a strip of 1, less than LatMinTaiere, and is refused; 2995 leaves
    // exactly 5 and is accepted. The last pane would fit only turned, so two sheets remain.
    const TGeamOpti& glass = Optimise({{3000, 2000}, {2999, 2000}, {2995, 2000}, {2000, 3000}});
    EXPECT_EQ(glass.Opti.size(), 2u);
    EXPECT_THAT(Messages, testing::Contains("Geam 2999x2000 depaseste dimensiunea colilor si este "
                                            "eliminat din optimizare!"));
}

TEST_F(GlassOptimiser, LeavesTheLargestOffcutAndMarksIt) {
    const TGeamOpti& glass = Optimise({{1000, 1000}});
    // An upright first cut leaves 2000x2000 and 1000x1000, with cuts of 2000 + 1000. A level one,
    // forced below, leaves 3000x1000 and 2000x1000.
    EXPECT_THAT(glass.vListaSupCapeti, testing::ElementsAre(4'000'000, 1'000'000));
    EXPECT_EQ(glass.Opti.at(0).PasTaiere.at(1).CodRest, -1);
    EXPECT_EQ(glass.vLungTai, 3000);
    Setari.DirPrimaTaietura = ptOrizontal;
    EXPECT_THAT(Optimise({{1000, 1000}}).vListaSupCapeti,
                testing::ElementsAre(3'000'000, 2'000'000));
}

TEST_F(GlassOptimiser, UsesOffcutsAsReadilyAsItIsTold) {
    Offcuts = {{1200, 1000, 77, 0, 1}};
    Effort.MaxRefolosireResturi = 10;
    // The wide pane fills about 96 per cent of the offcut, the small one about 21. Level 5 accepts
    // only the first, level 10 even the second, and level 0 neither.
    const struct {
        int Level;
        QSize Pane;
        int OffcutsUsed;
    } cases[] = {
        {0, {1150, 1000}, 0}, {5, {1150, 1000}, 1}, {5, {500, 500}, 0}, {10, {500, 500}, 1}};
    for (const auto& [level, pane, used] : cases) {
        Setari.RefolosireResturi = level;
        EXPECT_EQ(Optimise({pane}).vNrCapetiIn, used) << level << ' ' << pane.width();
    }
}

/// Answers the numbers of the sheet's panes.
std::vector<int> CheckSheet(const PanluxBaza::TOptimizat& sheet,
                            const PanluxBaza::TSetariProfile& setari) {
    std::vector<int> numbers;
    std::vector<QRect> taken;
    for (const auto& [step, left, bottom] : PlacesOfSteps(sheet, setari.Kerf())) {
        // An offcut without width or height covers nothing, so there is no place to check.
        if (!step->Geam && (step->X <= 0 || step->Y <= 0))
            continue;
        const QRect place(left, bottom, step->Geam ? step->XGeam() : step->X,
                          step->Geam ? step->YGeam() : step->Y);
        EXPECT_TRUE(QRect(0, 0, sheet.X, sheet.Y).contains(place));
        // Each place is widened by the kerf on two sides, so neighbours must keep that distance
        // whichever comes first. With a kerf of 2, a pane of 100 at 0 lets the next start at 102
        // at the earliest. Offcuts are held to this too.
        const QRect withKerf = place.adjusted(0, 0, setari.Kerf(), setari.Kerf());
        for (const QRect& other : taken)
            EXPECT_FALSE(other.intersects(withKerf));
        taken.push_back(withKerf);
        if (!step->Geam)
            continue;
        numbers.push_back(step->Geam->NrCrt);
        EXPECT_TRUE(setari.Rotire || !step->Rotit);
        // The pane either fills its step in a direction or leaves a strip wide enough to break
        // off.
        for (const int strip : {step->X - step->XGeam(), step->Y - step->YGeam()})
            EXPECT_TRUE(strip == 0 || strip >= setari.LatMinTaiere);
    }
    // The direction of the first cut is checked on new sheets only, not on offcuts from stock.
    if (sheet.Coala && setari.DirPrimaTaietura != ptIndiferent) {
        EXPECT_EQ(sheet.PasTaiere[0].PrimaTaiere == dtVERT, setari.DirPrimaTaietura == ptVertical);
    }
    return numbers;
}

// Two of the panes fit only the large sheet. An order in which it is gone too early takes fewer
// sheets, and lacks one of them.
TEST_F(GlassOptimiser, APlanWithAllPanesIsBetterThanOneWithFewerSheets) {
    Setari.Rotire = true;
    // There is a single large sheet, and the panes 1600 and 1700 long don't fit the small ones, so
    // both have to share it.
    Sheets = {{3000, 2000, 1, "Large"}, {1500, 1500, 100, "Small"}};
    std::vector<QSize> panes{{800, 800},   {1300, 800}, {600, 500}, {1600, 400},
                             {1700, 1000}, {1200, 900}, {800, 900}};
    const auto laid = [&] {
        int count = 0;
        for (const PanluxBaza::TOptimizat& sheet : Optimise(panes).Opti)
            count += int(CheckSheet(sheet, Setari).size());
        return count;
    };
    EXPECT_EQ(laid(), 7);
    EXPECT_TRUE(Messages.isEmpty());

    // Each of the first two panes needs the large sheet and together they don't fit, so one is
    // laid. The third is longer than any sheet, which gets a different message.
    panes = {{2500, 1500}, {2500, 1500}, {3500, 400}};
    EXPECT_EQ(laid(), 1);
    const QString end = " si este eliminat din optimizare!";
    EXPECT_THAT(Messages,
                testing::ElementsAre("Geam 2500x1500 nu mai incape pe colile din stoc" + end,
                                     "Geam 3500x400 depaseste dimensiunea colilor" + end));
}

TEST_F(GlassOptimiser, HasNoPlanWhenTheSheetsRunOut) {
    // Either pane fits alone, but together they need 7,500,000 of 6,000,000, and no other sheet is
    // left. The result is no plan at all, not a partial one.
    Sheets[0].NrBuc = 1;
    EXPECT_TRUE(Optimise({{2500, 1500}, {2500, 1500}}).Opti.empty());
    EXPECT_TRUE(Optimiser.swNuMaiExistaColiInStoc());
}

TEST_F(GlassOptimiser, AStoppedSearchKeepsWhatItHasAndCanGoOn) {
    Optimiser.OnRefreshInformatiiAfis = [this](int) { Optimiser.swStopOptiComplet = true; };
    // Four of these panes fill a sheet, so seven need two. On the sheet of 6000x2000 set below
    // there is room for eight.
    const std::vector<QSize> panes(7, {1500, 1000});
    EXPECT_EQ(Optimise(panes).Opti.size(), 2u);
    EXPECT_EQ(Plans.ListaGeamuri[0].vNrColiIn, 2);
    Sheets[0] = {6000, 2000, 100, "C"};
    // Runs again without Initializari and with the stop flag still set by the first run; the new
    // stock must be used all the same.
    Optimiser.OptimizeazaGeamDupaIndex(0, Effort);
    EXPECT_EQ(Plans.ListaGeamuri[0].Opti.size(), 1u);
}

TEST_F(GlassOptimiser, EveryPlanCanBeCut) {
    for (quint32 seed = 0; seed < 60; ++seed) {
        SCOPED_TRACE(seed);
        QRandomGenerator random(seed);
        Setari.Rotire = random.bounded(2);
        Setari.GrosimeDisc = random.bounded(3) * 1.6;
        Setari.LatMinTaiere = random.bounded(30);
        Setari.DirPrimaTaietura = TDirPrimaTaietura(random.bounded(3));
        Setari.RefolosireResturi = random.bounded(11);
        Effort = {int(random.bounded(3)), 2, 10, int(random.bounded(30)), false};
        Levels = random.bounded(2) ? 100 : random.bounded(4, 7);
        Sheets = {{3210, 2250, 100, "A"}, {2550, 1605, int(random.bounded(3)), "B"}};
        Offcuts = {{1500, 1200, 1, 20, 2}, {2400, 1900, 2, 90, 1}};
        // At 4000 this pane is longer than any sheet, so each job also has one that must be left
        // out. The panes added below all fit the 3210x2250 sheet unturned.
        std::vector<QSize> panes{{4000, 500}};
        for (int kinds = random.bounded(1, 15); kinds > 0; --kinds) {
            panes.insert(panes.end(), random.bounded(1, 4),
                         QSize(random.bounded(200, 1600), random.bounded(200, 2000)));
        }

        std::multiset<int> laid{0}; // the first pane fits nowhere
        // The widths of all sheets and offcuts differ, so the width alone tells which row a sheet
        // came from.
        std::map<int, int> stock{{3210, 100}, {2550, Sheets[1].NrBuc}, {1500, 2}, {2400, 1}};
        for (const PanluxBaza::TOptimizat& sheet : Optimise(panes).Opti) {
            for (const int number : CheckSheet(sheet, Setari))
                laid.insert(number);
            ASSERT_GE(--stock[sheet.X], 0);
        }
        // The right count together with no repeated number means that each pane that fits was laid
        // exactly once.
        ASSERT_EQ(laid.size(), panes.size());
        ASSERT_EQ(std::set(laid.begin(), laid.end()).size(), panes.size());
    }
}

} // namespace
