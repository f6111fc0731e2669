#pragma once

#include "platform/http/http_parameters.h"
#include "platform/threads/worker_thread.h"

#include <atomic>

/// Performs an HTTP exchange, and raises nothing for it: every error ends as CommunicationErr with
/// its text in Msg. A POST is sent once, and follows no redirection.
class TExecHttp {
public:
    explicit TExecHttp(TExecHttpParametrs& execParam) : FExecParam(execParam) {}

    /// Waits for the exchange without handling events, and calls OnEnd; again while that sets
    /// Retry.
    void Execute();
    void Terminate() { FTerminated = true; } ///< breaks it off, from any thread

private:
    friend class TExecHttpThread;
    void ExecutaSchimb();

    TExecHttpParametrs& FExecParam;
    std::atomic<bool> FTerminated = false;
};

/// Performs an exchange in the background, starting at once. OnStart and OnEnd are called in the
/// event loop of the thread that made it, which may touch the parameters only within them.
/// Destroying it, also from within a handler, breaks the exchange off: no handler is called again.
class TExecHttpThread {
public:
    explicit TExecHttpThread(std::shared_ptr<TExecHttpParametrs> execParam);
    ~TExecHttpThread();

    void Terminate(); ///< breaks the exchange off; OnEnd still tells of it
    bool IsTerminated() const { return FThread.IsTerminated(); } ///< or at its end

private:
    void Execute();
    bool Call(const TOnHttpThread& handler);

    std::shared_ptr<TExecHttpParametrs> FExecParam;
    TExecHttp FExecHttp;
    TWorkerThread FThread;
};
