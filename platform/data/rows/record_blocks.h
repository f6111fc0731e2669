#pragma once

#include "platform/data/database_error.h"

#include <algorithm>
#include <memory>
#include <vector>

/// Memory for many small records that are never freed one by one. They are known by places of four
/// bytes, half a pointer. The blocks grow with their sum, so that little of the last one lies idle.
class TRecordBlocks {
public:
    using TPlace = quint32; ///< 0 for none

    TPlace Allocate(size_t size) {
        if (size > FFree)
            AddBlock(size);
        const auto place = TPlace((FBlocks.size() - 1) << OffsetBits | FNext);
        FNext += size;
        FFree -= size;
        FUsed += size;
        return place;
    }
    char* operator[](TPlace place) const {
        return FBlocks[place >> OffsetBits].get() + (place & (MaxBlock - 1));
    }
    size_t Used() const { return FUsed; }

    /// The same records at the same places, in the same memory. New ones are each one's own.
    TRecordBlocks Shared() const {
        TRecordBlocks shared;
        shared.FBlocks = FBlocks;
        shared.FUsed = FUsed;
        return shared;
    }

    TRecordBlocks() = default;
    TRecordBlocks(TRecordBlocks&&) = default;
    TRecordBlocks& operator=(TRecordBlocks&&) = default;

private:
    static constexpr int OffsetBits = 20;
    static constexpr size_t MinBlock = 1 << 10;
    static constexpr size_t MaxBlock = 1 << OffsetBits;
    static constexpr size_t Slack = 8; ///< readable bytes behind the last record of a block

    void AddBlock(size_t size) {
        if (FBlocks.size() >> (32 - OffsetBits))
            throw EDatabaseError("The table is full");
        // A record that is larger than a block has one of its own.
        const size_t block = std::max(size, std::clamp(FUsed / 8, MinBlock, MaxBlock));
        FBlocks.push_back(std::make_unique_for_overwrite<char[]>(block + Slack));
        FNext = 0;
        FFree = block;
    }

    std::vector<std::shared_ptr<char[]>> FBlocks{1}; ///< the first one is never used
    size_t FNext = 0;
    size_t FFree = 0;
    size_t FUsed = 0;
};
