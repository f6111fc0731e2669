#pragma once

#include "platform/web/internal/session.h"

#include <QThread>

/// Runs a session: makes it, hands it what comes from other threads, and frees it.
class TSessionThread {
public:
    /// `finished` is called in the thread, once the session is gone.
    TSessionThread(TSession::TStart start, const TWebServer::TMakeModule& makeModule,
                   std::function<void()> finished);
    ~TSessionThread() { Wait(); }

    void Wait() { FThread->wait(); } ///< until the session has ended

    /// Calls it in the session's thread, after what came before; never once the session has ended.
    void Post(std::function<void(TSession&)> run);
    int Waiting() const { return FWaiting; } ///< calls that the thread hasn't come to

private:
    std::mutex FLock;
    QObject* FMailbox; ///< lives in the thread; null when it has ended
    TSession* FSession = nullptr;
    std::atomic<int> FWaiting = 0;
    std::unique_ptr<QThread> FThread;
};
