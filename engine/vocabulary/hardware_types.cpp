/*
 * Picks extension pieces by backtracking: AlegePrelungiri runs TExtensionSearch, whose Chosen
 * holds the current attempt and, on success, the answer.
 */
#include "engine/vocabulary/hardware_types.h"

#include <set>

namespace {

/// Tries the pieces depth first.
struct TExtensionSearch {
    /// No sash takes more; it ends the search with pieces of next to no length.
    static constexpr size_t mostPieces = 200;

    const TArrayOfTPrelungire& Pieces;
    double Min, Max;
    TArrayOfTPrelungire Chosen = {};
    // Position and length reached decide what can follow, so a pair met before is not tried again.
    std::set<std::pair<size_t, double>> DeadEnds = {};

    bool Completes(size_t first, double total) {
        if (Chosen.size() >= mostPieces || !DeadEnds.emplace(first, total).second)
            return false;
        for (size_t i = first; i < Pieces.size(); ++i) {
            const double longer = total + Pieces[i].Lung;
            const bool shorterWouldDo = i + 1 < Pieces.size() && total + Pieces[i + 1].Lung >= Min;
            if (longer > Max || shorterWouldDo)
                continue;
            Chosen.push_back(Pieces[i]);
            // Passing i, not i + 1, lets a piece repeat and keeps longest first: 300 and 200 for
            // 450 to 520 give 300 + 200.
            if (longer >= Min || Completes(i, longer))
                return true;
            Chosen.pop_back();
        }
        return false;
    }
};

} // namespace

TArrayOfTPrelungire AlegePrelungiri(const TArrayOfTPrelungire& pieces, double min, double max) {
    TExtensionSearch search{pieces, min, max};
    // A failed search has popped whatever it pushed, so Chosen is empty here.
    if (search.Completes(0, 0) || min <= 0 || pieces.empty())
        return search.Chosen;
    return {pieces.back()};
}
