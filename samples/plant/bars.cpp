/*
 * Plans how profile bars are cut for the latest production cycles. For each cycle the pieces of
 * its orders are grouped by profile and colour, and each group is laid out on a remnant, if one
 * fits, and on whole bars. What is left of a group's last bar may become a remnant for later
 * cycles, so the cycles must be worked through in order. The stock keeps pointers to the plant's
 * orders, which must stay where they are while it is used.
 */
#include "samples/plant/bars.h"

#include <algorithm>
#include <map>

namespace sample {

namespace {

constexpr int FirstRemnant = 2; ///< the table's first row takes number 1
constexpr int ShortestRemnant = 900;
constexpr double Saw = 5; ///< that each cut takes

const char* DrawerGroup(TProfileKind kind) {
    switch (kind) {
    case TProfileKind::Toc:
        return "TOC";
    case TProfileKind::Cercevea:
        return "CCV";
    default:
        return "DIV";
    }
}

class TBarCutter {
public:
    explicit TBarCutter(std::vector<TRemnant>& remnants) : FRemnants(remnants) {}

    // Places the longest pieces first, each on the first bar with room for it. The list of pieces
    // must not be empty, since its last element is read and a last bar is expected.
    TBarList Cut(const TBarKind& kind, std::vector<TBarPiece> pieces, int cycle) {
        std::stable_sort(pieces.begin(), pieces.end(), [](const auto& a, const auto& b) {
            return a.Piece.Length > b.Piece.Length;
        });
        TBarList list{kind, {}};
        // Asking for room for the shortest piece is enough: if no longer piece goes on the
        // remnant, that one does, so a remnant marked as used gets cut.
        if (TRemnant* remnant = FindRemnant(kind, pieces.back().Piece.Length)) {
            remnant->UsedIn = cycle;
            list.Bars.push_back({remnant->Length,
                                 remnant->IDRest,
                                 remnant->Drawer,
                                 0,
                                 double(remnant->Length),
                                 {}});
        }
        for (TBarPiece& piece : pieces) {
            // Each piece costs its own length and one cut: 3000, 3000 and 400 leave 6500 - 3005 -
            // 3005 - 405 = 85.
            const double length = piece.Piece.Length + Saw;
            auto bar = std::find_if(list.Bars.begin(), list.Bars.end(),
                                    [&](const TBar& bar) { return bar.Left >= length; });
            if (bar == list.Bars.end())
                bar = list.Bars.insert(bar, {WholeBar, 0, 0, 0, WholeBar, {}});
            bar->Left -= length;
            bar->Pieces.push_back(std::move(piece));
        }
        // Comes last because it may move the vector that the remnant pointer above points into.
        KeepRemnant(list, cycle);
        return list;
    }

    /// Somebody has put what the day before left into the drawers.
    void PutIntoDrawers() {
        // The count isn't lowered when a remnant is used. A group's first four go to drawer 1 (3 /
        // 4 + 1), its fifth to drawer 2 (4 / 4 + 1).
        for (TRemnant& remnant : FRemnants)
            if (remnant.Drawer == 0)
                remnant.Drawer = FCounts[remnant.Kind.GrupaSertar]++ / RemnantsOfDrawer + 1;
    }

private:
    // Takes the oldest that fits. One kept in the current cycle still has drawer 0 and is passed
    // over until the next cycle.
    TRemnant* FindRemnant(const TBarKind& kind, double length) {
        const auto found =
            std::find_if(FRemnants.begin(), FRemnants.end(), [&](const TRemnant& remnant) {
                return remnant.Kind == kind && remnant.UsedIn == 0 && remnant.Drawer > 0 &&
                       remnant.Length >= length + Saw;
            });
        return found == FRemnants.end() ? nullptr : &*found;
    }

    /// Only the last bar's: the others have little left.
    void KeepRemnant(TBarList& list, int cycle) {
        TBar& bar = list.Bars.back();
        if (bar.Left < ShortestRemnant || bar.Pieces.empty())
            return;
        // The number is the index in the vector plus 2, so it must be taken before the remnant is
        // added, and remnants must not be erased.
        bar.IDRestRezultat = FirstRemnant + int(FRemnants.size());
        FRemnants.push_back({bar.IDRestRezultat, list.Kind, int(bar.Left), cycle});
    }

    std::vector<TRemnant>& FRemnants;
    std::map<QString, int> FCounts; ///< remnants by drawer group
};

/// The cut pieces of a production cycle, by the profile that they are cut from.
class TPieceGroups {
public:
    void Add(const TOrder& order) {
        for (const TPosition& position : order.Positions) {
            const std::vector<TPiece> pieces = PiecesOf(position.Design);
            // Each window of a position has its own code: a first code of 3 and a count of 2 give
            // 3 and 4.
            for (int i = 0; i < position.Count; ++i)
                for (const TPiece& piece : pieces)
                    Add({&order, position.NrFer, position.FirstCode + i, piece}, position.Design);
        }
    }

    std::vector<std::pair<TBarKind, std::vector<TBarPiece>>> Groups;

private:
    void Add(const TBarPiece& piece, const TWindowDesign& window) {
        const TProfileArticle& article =
            window.Profiles().Article(piece.Piece.Kind, window.Kind == TWindowKind::Usa);
        const TBarKind kind{article.Cod, article.Denumire, window.Profiles().Name,
                            piece.Order->Colour, DrawerGroup(piece.Piece.Kind)};
        // Kinds compare by article code and colour alone, so the series name and drawer group are
        // those of the group's first piece.
        auto group = std::find_if(Groups.begin(), Groups.end(),
                                  [&](const auto& group) { return group.first == kind; });
        if (group == Groups.end())
            group = Groups.insert(group, {kind, {}});
        group->second.push_back(piece);
    }
};

} // namespace

TBarTotals TBarList::Totals() const {
    TBarTotals totals;
    for (const TBar& bar : Bars) {
        totals.Bars += bar.IDRestIntrat == 0;
        totals.RemnantsIn += bar.IDRestIntrat > 0;
        totals.RemnantsOut += bar.IDRestRezultat > 0;
        totals.Pieces += int(bar.Pieces.size());
        for (const TBarPiece& piece : bar.Pieces)
            totals.Used += piece.Piece.Length;
        totals.Kept += bar.IDRestRezultat > 0 ? bar.Left : 0;
        totals.All += bar.Length;
    }
    // Saw cuts count as loss: 3000 and 1500 from a whole bar leave 1990 to keep, so 10 of 6500 mm
    // are lost, 0.15 percent. A list without bars would divide by zero.
    totals.LossPercent = 100 * (totals.All - totals.Used - totals.Kept) / totals.All;
    return totals;
}

TBarStock::TBarStock(const TPlant& plant) {
    TBarCutter cutter(Remnants);
    for (const TProductionCycle& cycle : plant.Cycles) {
        // Cycles are numbered from 1 without gaps: of 20 cycles with 5 wanted, those up to 15 are
        // skipped.
        if (cycle.CodCicluProd <= int(plant.Cycles.size()) - plant.Options.DaysWithContent)
            continue;
        cutter.PutIntoDrawers();
        TPieceGroups pieces;
        for (const TOrder& order : plant.Orders)
            if (order.CodCicluProd == cycle.CodCicluProd)
                pieces.Add(order);
        TOptimisation optimisation{cycle, {}};
        for (auto& [kind, list] : pieces.Groups)
            optimisation.Profiles.push_back(cutter.Cut(kind, std::move(list), cycle.CodCicluProd));
        Optimisations.push_back(std::move(optimisation));
    }
}

} // namespace sample
