#pragma once

#include "engine/calc/cutlist/rows/piece.h"

#include <map>

/// Which pieces the user has taken out of an order: those whose rows of consumption are set to 0.
class TConsumedPieces {
public:
    void Read(TComandaCFU& order);
    /// To be asked once for each piece and each of its steels, in the order of the consumption:
    /// where a bar has several of an article, such as the beads of its panes, each has its own row.
    bool IsNextRemovedByHand(const QString& article, const TPiesaDebitare& piece,
                             const TDate_DimDebGen& details);

private:
    /// Item, window, article and colour; then the number of its bar, minus that of its pane, or 0.
    using TKey = std::tuple<int, int, QString, QString, int>;
    struct TRows {
        int Category;
        std::vector<bool> AreRemoved;
        size_t NextPiece = 0;
    };
    std::map<TKey, TRows> FRows;
};
