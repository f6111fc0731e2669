#pragma once

#include <QtGlobal>

#include <limits>
#include <vector>

/// Lasting number of a row within its store.
using TRowId = quint32;
constexpr TRowId NoRow = std::numeric_limits<TRowId>::max();

/// A long list of rows that one row enters or leaves without moving all others: kept in blocks. As
/// long as it holds the rows 0, 1, 2 … it takes no memory. A sorted one also keeps a key with each
/// row, so that a search seldom has to look at the row itself.
class TRowList {
public:
    using TKeys = std::vector<quint64>;

    qsizetype Size() const { return FSize; }
    TRowId operator[](qsizetype index) const {
        if (FBlocks.empty())
            return TRowId(index);
        if (!Holds(FLastBlock, index))
            FLastBlock = BlockOf(index);
        return FBlocks[FLastBlock].Rows[size_t(index - FBegins[FLastBlock])];
    }

    void Assign(const std::vector<TRowId>& rows, const TKeys& keys = {}); ///< keys for all or none
    void Append(TRowId row) { Insert(FSize, row); }
    void Insert(qsizetype index, TRowId row, quint64 key = 0);
    void Erase(qsizetype index);

    /// The first index whose row isn't before; `before` (row, key) holds for the rows up to some
    /// place.
    template <class TBefore>
    qsizetype PartitionPoint(const TBefore& before) const {
        if (FBlocks.empty())
            return FirstNot(FSize, [&](size_t i) { return before(TRowId(i), quint64(0)); });
        const auto isBefore = [&](const TBlock& block, size_t i) {
            return before(block.Rows[i], block.Keys.empty() ? 0 : block.Keys[i]);
        };
        const auto index = size_t(FirstNot(qsizetype(FBlocks.size()) - 1, [&](size_t i) {
            return isBefore(FBlocks[i], FBlocks[i].Rows.size() - 1);
        }));
        const TBlock& block = FBlocks[index];
        return FBegins[index] +
               FirstNot(qsizetype(block.Rows.size()), [&](size_t i) { return isBefore(block, i); });
    }

private:
    struct TBlock {
        std::vector<TRowId> Rows; ///< never empty
        TKeys Keys;               ///< as many, or none
    };
    static constexpr size_t BlockSize = 1024;

    template <class TTest>
    static qsizetype FirstNot(qsizetype end, const TTest& test) {
        qsizetype begin = 0;
        while (begin < end) {
            const qsizetype middle = begin + (end - begin) / 2;
            if (test(size_t(middle)))
                begin = middle + 1;
            else
                end = middle;
        }
        return begin;
    }

    bool Holds(size_t block, qsizetype index) const {
        return block < FBegins.size() &&
               size_t(index - FBegins[block]) < FBlocks[block].Rows.size();
    }
    size_t BlockOf(qsizetype index) const;
    void WriteOut(); ///< the rows 0, 1, 2 …, before they become others
    void Split(size_t block);

    std::vector<TBlock> FBlocks;
    std::vector<qsizetype> FBegins; ///< index of each block's first row
    qsizetype FSize = 0;
    mutable size_t FLastBlock = 0; ///< where the last look-up was: walks stay there
};
