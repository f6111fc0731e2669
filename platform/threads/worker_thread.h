#pragma once

#include <chrono>
#include <functional>
#include <memory>

class QThread;

/// A thread that works in the background and hands its results to the thread that made it, which
/// needs an event loop for that. The work may use event loops of its own.
class TWorkerThread {
public:
    TWorkerThread();
    /// Terminates the work and waits for its end; calls that still wait in Synchronize are dropped.
    /// May be called from within such a call.
    ~TWorkerThread();
    TWorkerThread(const TWorkerThread&) = delete;
    TWorkerThread& operator=(const TWorkerThread&) = delete;

    /// Once. An exception ends the work and is logged. After its end the thread is terminated.
    void Start(std::function<void()> work);
    void Terminate(); ///< only asks: the work looks at IsTerminated
    bool IsTerminated() const;

    // For the work.
    void Sleep(std::chrono::milliseconds time); ///< cut short by Terminate
    /// Has the maker's thread make the call, and waits for it. What the call raises is raised here.
    /// False when the maker is going away: the call is then dropped, or still running.
    bool Synchronize(std::function<void()> call);

private:
    struct TShared;
    std::shared_ptr<TShared> FShared;
    std::unique_ptr<QThread> FThread;
};
