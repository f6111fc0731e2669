#pragma once

#include <algorithm>
#include <cstddef>
#include <memory>
#include <vector>

/// Memory for many small records that are never freed one by one. The blocks grow with their sum,
/// so that little of the last one lies idle.
class TRecordBlocks {
public:
    char* Allocate(size_t size) {
        if (size > FFree) {
            const size_t block = std::max(size, std::clamp(FUsed / 8, MinBlock, MaxBlock));
            FBlocks.push_back(std::make_unique_for_overwrite<char[]>(block + Slack));
            FNext = FBlocks.back().get();
            FFree = block;
        }
        char* place = FNext;
        FNext += size;
        FFree -= size;
        FUsed += size;
        return place;
    }
    size_t Used() const { return FUsed; }

    static constexpr size_t Slack = 8; ///< readable bytes behind the last record of a block

private:
    static constexpr size_t MinBlock = 1 << 10;
    static constexpr size_t MaxBlock = 1 << 20;

    std::vector<std::unique_ptr<char[]>> FBlocks;
    char* FNext = nullptr;
    size_t FFree = 0;
    size_t FUsed = 0;
};
