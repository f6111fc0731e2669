/*
 * Prepares bit sets of the panes whose width, or height, is at most a given length, so that a
 * search for a free pane that is small enough only has to AND three sets. Panes are added in
 * ascending order of side, each set containing the one before.
 */
#include "engine/calc/optimisers/search/internal/pane_index.h"

#include <numeric>

namespace {

/// Panes that may be turned count as lying on their longer side.
std::vector<int> SidesOf(const std::vector<QSize>& panes, bool mayTurn,
                         int (QSize::*side)() const) {
    std::vector<int> sides;
    for (const QSize& pane : panes) {
        const QSize lying = mayTurn && pane.width() < pane.height() ? pane.transposed() : pane;
        // A negative side would match no step below and hold up all panes sorted after it.
        sides.push_back(std::max((lying.*side)(), 0));
    }
    return sides;
}

} // namespace

TPaneIndex::TSides::TSides(const std::vector<int>& sides) {
    constexpr int MostSteps = 8192;
    std::vector<int> order(sides.size());
    std::iota(order.begin(), order.end(), 0);
    std::ranges::sort(order, {}, [&](int pane) { return sides[pane]; });
    const int longest = order.empty() ? 0 : sides[order.back()];
    // A longest side of 20000 is halved twice to 5000, so four neighbouring lengths share a step.
    while (longest >> FShift > MostSteps)
        ++FShift;

    std::vector<quint64> set((sides.size() + 63) / 64);
    auto next = order.begin();
    for (int step = 0; step <= longest >> FShift; ++step) {
        const auto first = next;
        for (; next != order.end() && sides[*next] >> FShift == step; ++next)
            set[*next / 64] |= Bit(*next);
        // A step that adds no pane points to the previous set. Step 0 is always stored, so there
        // is one to point to.
        if (step == 0 || next != first)
            FSets.insert(FSets.end(), set.begin(), set.end());
        FSetOfStep.push_back(quint32(FSets.size() - set.size()));
    }
}

TPaneIndex::TPaneIndex(const std::vector<QSize>& panes, bool mayTurn)
    : FMayTurn(mayTurn), FByX(SidesOf(panes, mayTurn, &QSize::width)),
      FByY(SidesOf(panes, mayTurn, &QSize::height)), FFree((panes.size() + 63) / 64) {
    FreeAll();
}

void TPaneIndex::FreeAll() {
    // Bits beyond the last pane are set too, but no side set has them, so Find never returns them.
    std::ranges::fill(FFree, ~quint64());
}
