#pragma once

#include "platform/web/internal/session_thread.h"

#include <chrono>
#include <map>

/// A browser window's place on the server.
struct TPlace {
    using TClock = std::chrono::steady_clock;

    int Number;      ///< stands in addresses
    QString Key;     ///< only the window knows it
    QString Browser; ///< the secret of the browser's cookie
    QString Address;
    std::shared_ptr<TSessionFiles> Files;
    std::shared_ptr<TSessionThread> Thread = nullptr; ///< null until the browser connects
    int Sockets = 0;
    TClock::time_point LastSeen = TClock::now(); ///< when a socket ended
    bool IsGivenAway = false;                    ///< its session is about to end

    QString SocketPath() const { return QString("/socket/%1/%2").arg(Number).arg(Key); }
};

/// The limited places of a server's sessions, for its network thread.
class TPlaces {
public:
    explicit TPlaces(const TWebOptions& options) : FOptions(options) {}

    /// Null when all are taken, and nobody has to give one up.
    TPlace* Open(const QString& address, const QString& browser);
    TPlace* Find(int number);
    TPlace* FindByKey(const QString& key);
    void Remove(int number) { FPlaces.erase(number); }

    /// Ends all sessions and opens no more. Answers the threads to wait for.
    std::vector<std::shared_ptr<TSessionThread>> Close();

private:
    bool MakeRoom(const QString& address);
    TPlace* FindDeserted();
    TPlace* FindHoarded(const QString& address);

    const TWebOptions& FOptions;
    std::map<int, TPlace> FPlaces; ///< by number: the oldest first
    int FLastNumber = 0;
    bool FIsClosed = false;
};
