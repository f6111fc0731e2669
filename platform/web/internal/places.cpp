#include "platform/web/internal/places.h"

#include <ranges>

namespace {

constexpr int MostSessions = 1000;

bool WaitsForLogin(const TPlace& place) {
    return !place.IsGivenAway && !(place.Thread && place.Thread->IsLoggedIn());
}

} // namespace

TPlace* TPlaces::Open(const QString& address, const QString& browser) {
    if (FIsClosed || !MakeRoom(address))
        return nullptr;
    const int number = ++FLastNumber;
    return &(FPlaces[number] = {
                 .Number = number,
                 .Key = RandomToken(),
                 .Browser = browser,
                 .Address = address,
                 .Files = std::make_shared<TSessionFiles>(QString("/files/%1/").arg(number))});
}

TPlace* TPlaces::Find(int number) {
    const auto found = FPlaces.find(number);
    return found == FPlaces.end() || found->second.IsGivenAway ? nullptr : &found->second;
}

TPlace* TPlaces::FindByKey(const QString& key) {
    for (const auto& [number, place] : FPlaces)
        if (place.Key == key)
            return Find(number);
    return nullptr;
}

std::vector<std::shared_ptr<TSessionThread>> TPlaces::Close() {
    FIsClosed = true;
    std::vector<std::shared_ptr<TSessionThread>> threads;
    for (const auto& [number, place] : std::exchange(FPlaces, {}))
        if (place.Thread) {
            place.Thread->End(TEndReason::Stopped);
            threads.push_back(place.Thread);
        }
    return threads;
}

// When all places are taken

bool TPlaces::MakeRoom(const QString& address) {
    const auto taken =
        std::ranges::count(FPlaces | std::views::values, false, &TPlace::IsGivenAway);
    if (taken < std::min(FOptions.MaxSessions, MostSessions))
        return true;
    TPlace* place = FindDeserted();
    if (!place)
        place = FindHoarded(address);
    if (!place)
        return false;
    place->IsGivenAway = true;
    if (place->Thread)
        place->Thread->End(TEndReason::TimedOut);
    else
        Remove(place->Number);
    return true;
}

/// Of the browsers that have vanished, the one that did so first.
TPlace* TPlaces::FindDeserted() {
    TPlace* found = nullptr;
    auto since = TPlace::TClock::now() - std::chrono::seconds(FOptions.AwaySeconds);
    for (auto& [number, place] : FPlaces)
        if (place.Thread && place.Sockets == 0 && !place.IsGivenAway && place.LastSeen <= since) {
            since = place.LastSeen;
            found = &place;
        }
    return found;
}

/// Anybody can open login pages. The oldest of the address that has most of them, if that leaves it
/// no fewer than the newcomer's.
TPlace* TPlaces::FindHoarded(const QString& address) {
    QHash<QString, int> counts;
    for (const auto& [number, place] : FPlaces)
        counts[place.Address] += WaitsForLogin(place);
    TPlace* found = nullptr;
    int most = counts.value(address) + 1;
    for (auto& [number, place] : FPlaces)
        if (WaitsForLogin(place) && counts[place.Address] > most) {
            most = counts[place.Address];
            found = &place;
        }
    return found;
}
