#pragma once

#include <QHash>
#include <QString>

#include <chrono>
#include <functional>
#include <mutex>
#include <optional>

/// Lets each address guess ten times a second, with ten seconds in reserve, however many sessions
/// it has. Logins that succeed don't count. For all threads.
class TLoginPace {
public:
    /// `log` hears of refusals, without the secret.
    explicit TLoginPace(std::function<void(const QString&)> log) : FLog(std::move(log)) {}

    /// Checks a secret once it is the address's turn, and answers what `check` does. Raises
    /// EDoNotSendException when that turn is `patience` or more away; nothing is checked then.
    bool LogIn(const QString& address, const std::function<bool()>& check,
               std::chrono::milliseconds patience = std::chrono::seconds(5));

private:
    using TClock = std::chrono::steady_clock;

    std::optional<TClock::time_point> TakeTurn(const QString& address,
                                               std::chrono::milliseconds patience);
    void GiveBack(const QString& address);

    const std::function<void(const QString&)> FLog;
    std::mutex FLock;
    QHash<QString, TClock::time_point> FLastTurns;
};
