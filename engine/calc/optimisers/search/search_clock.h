#pragma once

#include <QElapsedTimer>

/// The time that a search spends. A cutting station waits for real milliseconds; prices and tests
/// count the work done instead, so that they are the same on every machine and under any load.
class TSearchClock {
public:
    static TSearchClock Counting() { return {}; }
    static TSearchClock Real() {
        TSearchClock clock;
        clock.FTimer.start();
        return clock;
    }

    void CountNode() { FWork += 1; }
    void CountBar() { FWork += 20; }
    void CountLayout() { FWork += WorkPerMillisecond / 40; }

    qint64 Milliseconds() const {
        return FTimer.isValid() ? FTimer.elapsed() : FWork / WorkPerMillisecond;
    }
    /// A clock of the same kind that starts at 0, so that no search depends on those before it.
    TSearchClock Restarted() const { return FTimer.isValid() ? Real() : Counting(); }

private:
    static constexpr int WorkPerMillisecond = 2000;

    QElapsedTimer FTimer;
    qint64 FWork = 0;
};
