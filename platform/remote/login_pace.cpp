/*
 * Keeps one time per address, which each login moves on by a tenth of a second.
 */
#include "platform/remote/login_pace.h"

namespace {

constexpr std::chrono::milliseconds Turn(100);
constexpr std::chrono::seconds Reserve(10);

} // namespace

TLoginPace::TClock::time_point TLoginPace::TakeTurn(const QString& address) {
    const std::lock_guard lock(FLock);
    const TClock::time_point rested = TClock::now() - Reserve;
    // An entry older than the reserve gives the same turn as none, so the table stays small.
    FLastTurns.removeIf([&](const auto& entry) { return entry.value() < rested; });
    return FLastTurns[address] = FLastTurns.value(address, rested) + Turn;
}

void TLoginPace::GiveBack(const QString& address) {
    const std::lock_guard lock(FLock);
    if (const auto last = FLastTurns.find(address); last != FLastTurns.end())
        *last -= Turn;
}
