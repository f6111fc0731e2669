#pragma once

#include <QHash>
#include <QString>

#include <chrono>
#include <mutex>

/// Lets each address guess ten times a second, with ten seconds in reserve. Logins that succeed
/// don't count. For all threads.
class TLoginPace {
public:
    using TClock = std::chrono::steady_clock;

    /// When the address may try next; that turn is taken.
    TClock::time_point TakeTurn(const QString& address);
    void GiveBack(const QString& address);

private:
    std::mutex FLock;
    QHash<QString, TClock::time_point> FLastTurns;
};
