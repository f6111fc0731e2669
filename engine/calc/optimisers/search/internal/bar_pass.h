#pragma once

#include "engine/calc/optimisers/search/internal/bar_filler.h"

/// A bar of a pass. Its pieces are copied only when the pass turns out to be the best.
struct TLaidBar {
    TOptimizat Bar;            ///< without pieces
    std::vector<int> Pieces;   ///< indexes in the job
    double LungUtil = 0;       ///< their lengths
    double LungCuTaieturi = 0; ///< with their cuts
};

/// What differs from pass to pass.
struct TPassPlan {
    int LungBara = 0; ///< the only length of whole bars; 0 for any
    bool Reversed = false;
    bool Progressive = false; ///< the target grows as the pieces get fewer
    double Target = 0;
};

/// One walk through the stock, which lays all pieces that can be laid.
class TBarPass {
public:
    /// The stock has its offcuts first, and both kinds by ascending length.
    TBarPass(const TListaProfile& profile, const TBarJob& job, const TPassPlan& plan,
             std::vector<TNrBuc> stock, TBarFiller filler);

    void Run(const std::function<void()>& afterEachBar);

    std::vector<TLaidBar> Bars;
    const std::vector<TBarPiece>& PiecesLeft() const { return FFiller.Pieces(); }

private:
    enum class TScan { Searched, Again };

    const TNrBuc& Row() const { return FStock[FRow]; }
    bool IsLastRow() const { return FRow + 1 == std::ssize(FStock); }
    void GoTo(int row);
    void Next();
    bool CanGivePair() const;
    bool IsUnusable() const;
    bool IsSpentHalfBar() const;
    bool PairsAreOver() const;
    TBarFiller::TBar BarOfRow() const;
    double ChosenLength() const;

    TScan Scan();
    void Place();
    TLaidBar Lay(const TNrBuc& from, bool twins) const;
    void AddSecondDimension();
    void SetLeftover(TOptimizat& bar, double leftover) const;

    const TListaProfile& FProfile;
    const TSetariProfile& FSetari;
    const TBarJob& FJob;
    TPassPlan FPlan;
    std::vector<TNrBuc> FStock;
    TBarFiller FFiller;
    bool FInPairs;
    int FRow = 0;
    bool FPastTheEnd = false; ///< the row is the last one then
};
