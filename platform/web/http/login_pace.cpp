/*
 * Gives every login attempt of an address its own turn, 100 ms after the previous one, sleeps
 * until then and takes the turn back if the secret was right.
 */
#include "platform/web/http/login_pace.h"

#include "platform/base/error_text.h"
#include "platform/base/errors.h"

#include <thread>

namespace {

constexpr std::chrono::milliseconds Turn(100);
constexpr std::chrono::seconds Reserve(10);

} // namespace

bool TLoginPace::LogIn(const QString& address, const std::function<bool()>& check,
                       std::chrono::milliseconds patience) {
    const auto turn = TakeTurn(address, patience);
    if (!turn)
        throw EDoNotSendException(ErrorText("Too many wrong logins: wait for some seconds"));
    std::this_thread::sleep_until(*turn);
    const bool isIn = check();
    if (isIn)
        GiveBack(address);
    else if (FLog)
        FLog("Refused login from " + address);
    return isIn;
}

std::optional<TLoginPace::TClock::time_point>
TLoginPace::TakeTurn(const QString& address, std::chrono::milliseconds patience) {
    const std::lock_guard lock(FLock);
    const TClock::time_point now = TClock::now(), rested = now - Reserve;
    FLastTurns.removeIf([&](const auto& entry) { return entry.value() < rested; });
    // An unknown address starts ten seconds in the past, so its first turn is at now - 9.9 s. The
    // hundredth falls on now, and further ones wait or, beyond `patience`, are refused without
    // being recorded.
    const TClock::time_point turn = FLastTurns.value(address, rested) + Turn;
    if (turn > now + patience)
        return {};
    return FLastTurns[address] = turn;
}

void TLoginPace::GiveBack(const QString& address) {
    const std::lock_guard lock(FLock);
    if (const auto last = FLastTurns.find(address); last != FLastTurns.end())
        *last -= Turn;
}
