/*
 * Measures a set of cut sheets and decides whether it replaces the glass's current plan. More
 * panes win outright; on a tie fewer sheets, then better offcuts, fewer cuts and shorter cuts
 * decide, each only when all before it are equal. The winner's measures are stored with the plan,
 * and the next candidate is compared with those stored numbers. Marking the offcuts is a separate
 * step on the plan that was kept.
 */
#include "engine/calc/optimisers/search/internal/glass_results.h"

#include "foundation/numbers/rounding.h"

#include <compare>
#include <numeric>

namespace {

struct TGlassMeasures {
    double Area = 0;
    double UsedArea = 0;
    int Sheets = 0;
    int Cuts = 0;
    double CutLength = 0;
    std::vector<qint64> Offcuts; ///< largest first
};

// The first cut crosses the whole rectangle, and a second one is needed only when the pane is
// shorter than that cut. For an upright cut in 1000 × 800 with a 600 × 500 pane that is 800, plus
// the 600 width of the second rest: two cuts, 1400 long.
void AddCuts(TGlassMeasures& measures, const PanluxBaza::TPasTaiere& step,
             const PanluxBaza::TPasTaiere& second) {
    const bool isUpright = step.PrimaTaiere == dtVERT;
    ++measures.Cuts;
    measures.CutLength += isUpright ? step.Y : step.X;
    // By the pane's own sides, also when it is turned, as the design program counts them.
    if (isUpright ? step.Geam->Y < step.Y : step.Geam->X < step.X) {
        ++measures.Cuts;
        measures.CutLength += isUpright ? second.X : second.Y;
    }
}

TGlassMeasures MeasuresOf(const TListaOptimizata& sheets,
                          const PanluxBaza::TSetariProfile& setari) {
    TGlassMeasures measures;
    for (const PanluxBaza::TOptimizat& sheet : sheets) {
        measures.Area += double(sheet.X) * sheet.Y;
        // Adds 1 for a whole sheet and 0 for an offcut taken from stock.
        measures.Sheets += sheet.Coala;
        for (const PanluxBaza::TPasTaiere& step : sheet.PasTaiere) {
            if (step.Geam) {
                measures.UsedArea += double(step.Geam->X) * step.Geam->Y;
                AddCuts(measures, step, sheet.PasTaiere[step.Rest2]);
            } else if (setari.IsOffcut(step.X, step.Y)) {
                measures.Offcuts.push_back(qint64(step.X) * step.Y);
            }
        }
    }
    // CompareOffcuts relies on this order when it sums the first few.
    std::ranges::sort(measures.Offcuts, std::greater());
    return measures;
}

// The count must not exceed the number of areas.
double SumOfFirst(const std::vector<qint64>& areas, size_t count) {
    return std::accumulate(areas.begin(), areas.begin() + count, 0.0);
}

/// Greater is better: the largest offcuts count, unless the others have much more in further ones.
std::weak_ordering CompareOffcuts(const std::vector<qint64>& a, const std::vector<qint64>& b) {
    // Only as many offcuts as both have are compared at first. With {50, 45, 30} against {52, 46}
    // that is 95 to 98, yet the first wins: it has more offcuts, 125 is over 1.1 · 98, and 95 is
    // over 0.9 · 98.
    const size_t common = std::min(a.size(), b.size());
    const double largestOfA = SumOfFirst(a, common), largestOfB = SumOfFirst(b, common);
    if (largestOfA == largestOfB)
        return a.size() <=> b.size();
    // Swaps the sides and inverts the answer. The swapped call has the smaller sum first, so it
    // can't recurse again.
    if (largestOfA > largestOfB)
        return 0 <=> CompareOffcuts(b, a);
    const bool makesUpForIt = a.size() > b.size() &&
                              10 * SumOfFirst(a, a.size()) > 11 * SumOfFirst(b, b.size()) &&
                              10 * largestOfA > 9 * largestOfB;
    return makesUpForIt ? std::weak_ordering::greater : std::weak_ordering::less;
}

int PanesOn(const TListaOptimizata& sheets) {
    int panes = 0;
    for (const PanluxBaza::TOptimizat& sheet : sheets)
        panes += int(std::ranges::count_if(
            sheet.PasTaiere, [](const PanluxBaza::TPasTaiere& step) { return !!step.Geam; }));
    return panes;
}

bool IsBetterPlan(const TGlassMeasures& plan, const TGeamOpti& best) {
    if (plan.Sheets != best.vNrColiIn)
        return plan.Sheets < best.vNrColiIn;
    if (const auto verdict = CompareOffcuts(plan.Offcuts, best.vListaSupCapeti); verdict != 0)
        return verdict > 0;
    return plan.Cuts != best.vNrTai ? plan.Cuts < best.vNrTai : plan.CutLength < best.vLungTai;
}

} // namespace

bool PastreazaSolutiaMaiBuna(TGeamOpti& geam, TListaOptimizata sheets) {
    // An empty result never replaces a plan.
    if (sheets.empty())
        return geam.Opti.empty();
    const TGlassMeasures plan = MeasuresOf(sheets, geam.Setari);
    // A full tie keeps the old plan.
    if (const int panes = PanesOn(sheets), before = PanesOn(geam.Opti);
        panes < before || (panes == before && !IsBetterPlan(plan, geam)))
        return false;
    geam.Opti = std::move(sheets);
    geam.vListaSupCapeti = plan.Offcuts;
    geam.vSupCapeti = SumOfFirst(plan.Offcuts, plan.Offcuts.size());
    // With an area of 1000, 800 used and 150 in offcuts, the loss is 5% and the offcuts are 15%.
    geam.vPierdere = (plan.Area - plan.UsedArea - geam.vSupCapeti) / plan.Area * 100;
    geam.vCapeti = geam.vSupCapeti / plan.Area * 100;
    geam.vNrColiIn = plan.Sheets;
    geam.vNrCapetiIn = int(geam.Opti.size()) - plan.Sheets;
    geam.vNrCapetiOut = int(plan.Offcuts.size());
    geam.vNrTai = plan.Cuts;
    geam.vLungTai = ClampedInt(plan.CutLength);
    return true;
}

void MarcheazaResturi(TGeamOpti& geam) {
    for (PanluxBaza::TOptimizat& sheet : geam.Opti) {
        for (PanluxBaza::TPasTaiere& step : sheet.PasTaiere) {
            // The same test as in MeasuresOf, so the marked steps are those counted as offcuts
            // there.
            if (!step.Geam && geam.Setari.IsOffcut(step.X, step.Y))
                step.CodRest = -1;
        }
    }
}
