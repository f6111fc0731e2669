#pragma once

#include <QString>

#include <functional>
#include <list>
#include <map>
#include <optional>

/// The limited seats of a server's connections, for its network thread. When all are taken, the
/// address that has most to spare gives one up: whoever opens connections and lets them hang keeps
/// nobody else out.
class TSeats {
    using TSpare = std::list<std::function<void()>>; ///< the oldest first

public:
    /// Taken while it lives.
    class TSeat {
    public:
        TSeat(TSeats& seats, const QString& address);
        ~TSeat();
        TSeat(const TSeat&) = delete;
        TSeat& operator=(const TSeat&) = delete;

        /// From now on the connection can be spared, by calling `close`.
        void Offer(std::function<void()> close);
        void Keep(); ///< takes the offer back

    private:
        TSeats& FSeats;
        const QString FAddress;
        std::optional<TSpare::iterator> FOffer;
    };

    /// Whether one more connection may come in.
    bool MakeRoom(int most);

private:
    int FTaken = 0;
    std::map<QString, TSpare> FSpare; ///< by address; none is empty
};
