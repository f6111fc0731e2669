#pragma once

#include <QSize>

#include <algorithm>
#include <bit>
#include <vector>

/// The panes of a search, by their place in its order: which are still free, and which of those are
/// small enough for a rectangle. Sets are bits, since this is asked millions of times.
class TPaneIndex {
public:
    TPaneIndex(const std::vector<QSize>& panes, bool mayTurn);

    void FreeAll();
    void TakeAll() { std::ranges::fill(FFree, 0); }
    void Take(int pane) { FFree[pane / 64] &= ~Bit(pane); }
    void Free(int pane) { FFree[pane / 64] |= Bit(pane); }

    /// The first free pane from a place on that isn't larger than the rectangle and that the caller
    /// accepts; -1 when there is none.
    int Find(int from, int x, int y, const auto& accepts) const {
        if (FMayTurn && x < y)
            std::swap(x, y);
        const quint64 *narrow = FByX.UpTo(x), *low = FByY.UpTo(y);
        quint64 wanted = ~quint64() << from % 64;
        for (size_t word = from / 64; word < FFree.size(); ++word, wanted = ~quint64()) {
            for (quint64 bits = FFree[word] & narrow[word] & low[word] & wanted; bits;
                 bits &= bits - 1) {
                const int pane = int(word * 64) + std::countr_zero(bits);
                if (accepts(pane))
                    return pane;
            }
        }
        return -1;
    }

private:
    static quint64 Bit(int pane) { return quint64(1) << pane % 64; }

    /// For each length the panes whose side isn't longer.
    class TSides {
    public:
        explicit TSides(const std::vector<int>& sides);
        const quint64* UpTo(int length) const {
            const size_t step =
                std::min<size_t>(std::max(length, 0) >> FShift, FSetOfStep.size() - 1);
            return FSets.data() + FSetOfStep[step];
        }

    private:
        int FShift = 0; ///< huge lengths share a set, which then has a few panes too many
        std::vector<quint32> FSetOfStep;
        std::vector<quint64> FSets;
    };

    bool FMayTurn;
    TSides FByX, FByY;
    std::vector<quint64> FFree;
};
