/*
 * Keeps a list of row numbers in blocks of up to 1024, so that a change moves the entries of one
 * block and merely shifts the begins of those behind it. While there are no blocks, the row at
 * each index is the index itself and only FSize counts; the first change that breaks this pattern
 * writes the rows out. FBlocks and FBegins must stay in step.
 */
#include "platform/data/rows/row_list.h"

#include <algorithm>

namespace {

template <class T>
std::vector<T> Part(const std::vector<T>& items, size_t begin, size_t end) {
    return {items.begin() + qsizetype(std::min(begin, items.size())),
            items.begin() + qsizetype(std::min(end, items.size()))};
}

} // namespace

size_t TRowList::BlockOf(qsizetype index) const {
    // A begin equal to the index belongs to the block sought: with begins 0, 1024 and 2048, index
    // 1024 gives block 1. An index equal to the size gives the last block, as Insert needs. There
    // must be a block.
    const auto next = std::upper_bound(FBegins.begin(), FBegins.end(), index);
    return size_t(next - FBegins.begin()) - 1;
}

void TRowList::Assign(const std::vector<TRowId>& rows, const TKeys& keys) {
    *this = {};
    FSize = qsizetype(rows.size());
    for (size_t begin = 0; begin < rows.size(); begin += BlockSize) {
        const size_t end = begin + BlockSize;
        FBlocks.push_back({Part(rows, begin, end), Part(keys, begin, end)});
        FBegins.push_back(qsizetype(begin));
    }
}

void TRowList::WriteOut() {
    std::vector<TRowId> rows(static_cast<size_t>(FSize));
    for (size_t i = 0; i < rows.size(); ++i)
        rows[i] = TRowId(i);
    Assign(rows);
}

void TRowList::Insert(qsizetype index, TRowId row, quint64 key) {
    if (FBlocks.empty() && index == FSize && qsizetype(row) == FSize && !key) {
        ++FSize;
        return;
    }
    if (FBlocks.empty())
        WriteOut();
    // Starting a new block instead of splitting leaves full blocks behind when rows are appended.
    if (index == FSize && (FBlocks.empty() || FBlocks.back().Rows.size() == BlockSize)) {
        FBlocks.emplace_back();
        FBegins.push_back(FSize);
    }
    const size_t block = BlockOf(index);
    auto& [rows, keys] = FBlocks[block];
    const qsizetype place = index - FBegins[block];
    // One row with a key is enough to give the whole block keys.
    if (key || !keys.empty()) {
        keys.resize(rows.size()); // rows without a key have 0
        keys.insert(keys.begin() + place, key);
    }
    rows.insert(rows.begin() + place, row);
    ++FSize;
    for (size_t next = block + 1; next < FBegins.size(); ++next)
        ++FBegins[next];
    if (rows.size() > BlockSize)
        Split(block);
}

void TRowList::Split(size_t block) {
    TBlock& whole = FBlocks[block];
    constexpr size_t half = BlockSize / 2;
    // Copied before `whole` is overwritten. From 1025 rows, 512 stay and 513 go behind; Part
    // yields no keys when there are none.
    TBlock behind{Part(whole.Rows, half, whole.Rows.size()),
                  Part(whole.Keys, half, whole.Rows.size())};
    whole = {Part(whole.Rows, 0, half), Part(whole.Keys, 0, half)};
    const auto next = qsizetype(block) + 1;
    FBegins.insert(FBegins.begin() + next, FBegins[block] + qsizetype(half));
    FBlocks.insert(FBlocks.begin() + next, std::move(behind));
}

void TRowList::Erase(qsizetype index) {
    // Only the last row can go without breaking the pattern of row and index.
    if (FBlocks.empty() && index == FSize - 1) {
        --FSize;
        return;
    }
    if (FBlocks.empty())
        WriteOut();
    const size_t block = BlockOf(index);
    auto& [rows, keys] = FBlocks[block];
    const qsizetype place = index - FBegins[block];
    rows.erase(rows.begin() + place);
    if (!keys.empty())
        keys.erase(keys.begin() + place);
    --FSize;
    for (size_t next = block + 1; next < FBegins.size(); ++next)
        --FBegins[next];
    // Small blocks stay as they are, but an empty one must go, since PartitionPoint reads the last
    // row of a block. When the last block goes, the list is back in its form without blocks.
    if (!rows.empty())
        return;
    FBlocks.erase(FBlocks.begin() + qsizetype(block));
    FBegins.erase(FBegins.begin() + qsizetype(block));
}
