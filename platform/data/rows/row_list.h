#pragma once

#include <QtGlobal>

#include <limits>
#include <vector>

/// Lasting number of a row within its store.
using TRowId = quint32;
constexpr TRowId NoRow = std::numeric_limits<TRowId>::max();

/// A long list of rows that one row enters or leaves without moving all others: kept in blocks. As
/// long as it holds the rows 0, 1, 2 … it takes no memory.
class TRowList {
public:
    qsizetype Size() const { return FSize; }
    TRowId operator[](qsizetype index) const {
        if (FBlocks.empty())
            return TRowId(index);
        if (!Holds(FLastBlock, index))
            FLastBlock = BlockOf(index);
        return FBlocks[FLastBlock][size_t(index - FBegins[FLastBlock])];
    }

    void Assign(const std::vector<TRowId>& rows);
    void Append(TRowId row);
    void Insert(qsizetype index, TRowId row);
    void Erase(qsizetype index);

    /// The first index whose row isn't before; `before` holds for the rows up to some place.
    template <class TBefore>
    qsizetype PartitionPoint(const TBefore& before) const {
        if (FBlocks.empty())
            return FirstNot(0, FSize, [&](qsizetype i) { return before(TRowId(i)); });
        const qsizetype block = FirstNot(0, qsizetype(FBlocks.size()) - 1, [&](qsizetype i) {
            return before(FBlocks[size_t(i)].back());
        });
        const std::vector<TRowId>& rows = FBlocks[size_t(block)];
        return FBegins[size_t(block)] + FirstNot(0, qsizetype(rows.size()), [&](qsizetype i) {
                   return before(rows[size_t(i)]);
               });
    }

private:
    static constexpr size_t BlockSize = 1024;

    template <class TTest>
    static qsizetype FirstNot(qsizetype begin, qsizetype end, const TTest& test) {
        while (begin < end) {
            const qsizetype middle = begin + (end - begin) / 2;
            if (test(middle))
                begin = middle + 1;
            else
                end = middle;
        }
        return begin;
    }

    bool Holds(size_t block, qsizetype index) const {
        return block < FBegins.size() && size_t(index - FBegins[block]) < FBlocks[block].size();
    }
    size_t BlockOf(qsizetype index) const;
    void WriteOut(); ///< the rows 0, 1, 2 …, before they become others

    std::vector<std::vector<TRowId>> FBlocks; ///< none is empty
    std::vector<qsizetype> FBegins;           ///< index of each block's first row
    qsizetype FSize = 0;
    mutable size_t FLastBlock = 0; ///< where the last look-up was: walks stay there
};
