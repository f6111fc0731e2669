#include "platform/data/rows/row_list.h"

#include <algorithm>

size_t TRowList::BlockOf(qsizetype index) const {
    const auto next = std::upper_bound(FBegins.begin(), FBegins.end(), index);
    return size_t(next - FBegins.begin()) - 1;
}

void TRowList::Assign(const std::vector<TRowId>& rows) {
    *this = {};
    FSize = qsizetype(rows.size());
    for (size_t begin = 0; begin < rows.size(); begin += BlockSize) {
        const size_t end = std::min(rows.size(), begin + BlockSize);
        FBlocks.emplace_back(rows.begin() + qsizetype(begin), rows.begin() + qsizetype(end));
        FBegins.push_back(qsizetype(begin));
    }
}

void TRowList::WriteOut() {
    std::vector<TRowId> rows(static_cast<size_t>(FSize));
    for (size_t i = 0; i < rows.size(); ++i)
        rows[i] = TRowId(i);
    Assign(rows);
}

void TRowList::Append(TRowId row) {
    if (FBlocks.empty() && qsizetype(row) == FSize) {
        ++FSize;
        return;
    }
    if (FBlocks.empty())
        WriteOut();
    if (FBlocks.empty() || FBlocks.back().size() >= BlockSize) {
        FBlocks.emplace_back();
        FBegins.push_back(FSize);
    }
    FBlocks.back().push_back(row);
    ++FSize;
}

void TRowList::Insert(qsizetype index, TRowId row) {
    if (index == FSize)
        return Append(row);
    if (FBlocks.empty())
        WriteOut();
    const size_t block = BlockOf(index);
    std::vector<TRowId>& rows = FBlocks[block];
    rows.insert(rows.begin() + (index - FBegins[block]), row);
    ++FSize;
    for (size_t next = block + 1; next < FBegins.size(); ++next)
        ++FBegins[next];
    if (rows.size() <= BlockSize)
        return;
    std::vector<TRowId> half(rows.begin() + qsizetype(BlockSize / 2), rows.end());
    rows.resize(BlockSize / 2);
    FBegins.insert(FBegins.begin() + qsizetype(block) + 1,
                   FBegins[block] + qsizetype(BlockSize / 2));
    FBlocks.insert(FBlocks.begin() + qsizetype(block) + 1, std::move(half));
}

void TRowList::Erase(qsizetype index) {
    if (FBlocks.empty() && index == FSize - 1) {
        --FSize;
        return;
    }
    if (FBlocks.empty())
        WriteOut();
    const size_t block = BlockOf(index);
    std::vector<TRowId>& rows = FBlocks[block];
    rows.erase(rows.begin() + (index - FBegins[block]));
    --FSize;
    for (size_t next = block + 1; next < FBegins.size(); ++next)
        --FBegins[next];
    if (!rows.empty())
        return;
    FBlocks.erase(FBlocks.begin() + qsizetype(block));
    FBegins.erase(FBegins.begin() + qsizetype(block));
}
