/*
 * Counts the taken seats and keeps, by address, the callbacks that close connections which can be
 * spared.
 */
#include "platform/web/http/internal/seats.h"

TSeats::TSeat::TSeat(TSeats& seats, const QString& address) : FSeats(seats), FAddress(address) {
    FSeats.FTaken++;
}

TSeats::TSeat::~TSeat() {
    Keep();
    FSeats.FTaken--;
}

void TSeats::TSeat::Offer(std::function<void()> close) {
    Keep();
    TSpare& spare = FSeats.FSpare[FAddress];
    FOffer = spare.insert(spare.end(), [this, close = std::move(close)] {
        Keep();
        close();
    });
}

void TSeats::TSeat::Keep() {
    if (!FOffer)
        return;
    const auto spare = FSeats.FSpare.find(FAddress);
    spare->second.erase(*std::exchange(FOffer, std::nullopt));
    if (spare->second.empty())
        FSeats.FSpare.erase(spare);
}

bool TSeats::MakeRoom(int most) {
    // The closed connection may still hold its seat on return, so FTaken can exceed `most` for a
    // while.
    if (FTaken < most)
        return true;
    if (FSpare.empty())
        return false;
    const auto richest =
        std::ranges::max_element(FSpare, {}, [](const auto& one) { return one.second.size(); });
    // Moved out first, since the callback begins by erasing its own list entry.
    const auto giveUp = std::move(richest->second.front());
    giveUp();
    return true;
}
