#pragma once

#include "engine/calc/cutlist/rows/piece.h"

#include <map>

/// Which pieces the user has taken out of an order: those whose rows of consumption are set to 0.
class TConsumedPieces {
public:
    void Read(TComandaCFU& order);
    bool AreRemovedByHand(const TPiesaDebitare& piece, const TDate_DimDebGen& details) const;

private:
    /// Item, window and article; then the number of its bar, minus that of its pane, or 0.
    using TKey = std::tuple<int, int, QString, int>;
    std::map<TKey, std::vector<bool>> FRows; ///< whether each is at 0
};
