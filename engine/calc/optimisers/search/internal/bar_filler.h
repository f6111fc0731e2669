#pragma once

#include "engine/calc/optimisers/search/bar_search.h"

/// What the search needs of a piece.
struct TBarPiece {
    double Width; ///< what it takes of a bar, with its cuts
    double LungTotal;
    int Kind;       ///< the same for pieces that can be cut together
    int Index;      ///< in the job
    bool MayBeABar; ///< when it is as long as a bar it needs no cut
};

std::vector<TBarPiece> BarPiecesOf(const std::vector<TDeOptimizat>& pieces, bool dividedAtBar);

/// Ends a pass that takes much longer than the first one did. The first one has to give a plan:
/// once it is late, each bar takes the best that a short search finds.
struct TPassLimit {
    TSearchClock& Clock;
    bool& Stopped;
    qint64 Deadline;
    bool IsFirstPass;
};

/// Finds the pieces for one bar after the other, among those that are left in a pass.
class TBarFiller {
public:
    TBarFiller(std::vector<TBarPiece> pieces, const TSetariProfile& setari, TPassLimit limit);

    struct TBar {
        int Lung;
        int Usable;
        bool IsWhole;
        bool InPairs;  ///< each piece needs its like for the bar that is cut along
        double Target; ///< a leftover below this ends the search
    };
    /// Among combinations to which nothing can be added, and whose leftover isn't to be avoided.
    void Fill(const TBar& bar);
    /// When that found none: among all.
    void FillAnyhow(const TBar& bar);
    /// As they come, from the last piece backwards.
    void FillInOrder(const TBar& bar);

    /// What was found, as places in Pieces, highest first. A piece's like stands just below it.
    const std::vector<int>& Chosen() const { return FImp; }
    void ForgetChosen() { FImp.clear(); }
    void RemoveChosen(bool inPairs);

    const std::vector<TBarPiece>& Pieces() const { return FPieces; }
    bool HasPair() const;
    bool VerificaTimpulDeOprire(); ///< whether the pass has to stop

private:
    enum class TOrder { Ascending, Descending, None };

    void Begin(const TBar& bar);
    void CautaCombinatie();
    int FirstCandidate() const;
    int NextCandidate(int after, double others) const;
    int HighestThatFits(int from, double sum) const;
    bool IsPair(int place) const;
    bool IsWholeBar(int place) const;
    bool IsWelcome(double leftover) const;
    void EvaluateLeaf();
    void EvaluateNode();

    std::vector<TBarPiece> FPieces;
    TOrder FOrder;
    const TSetariProfile& FSetari;
    TPassLimit FLimit;

    TBar FBar{};
    bool FEveryNode = false;
    std::vector<int> FImp, FImpTemp; ///< the best and the current combination
    double FSum = 0;                 ///< of the current one
    double FPierd = 0;               ///< what the best one leaves
    qint64 FNodes = 0;
};
