#pragma once

#include "platform/web/internal/session.h"

#include <QThread>

#include <chrono>

/// Runs a session: makes it, hands it what comes from the network thread in that order, and frees
/// it. What comes once it has ended is dropped.
class TSessionThread {
public:
    /// `finished` is called in the thread, once the session is gone.
    TSessionThread(TSession::TStart start, const TWebServer::TMakeModule& makeModule,
                   std::function<void()> finished);
    ~TSessionThread() { Wait(); }

    void Wait() { FThread->wait(); } ///< until the session has ended

    bool IsLoggedIn() const { return FIsLoggedIn; }
    /// Whether so much waits for the session that nothing should be added.
    bool IsBehind() const;

    // As in TSession
    void Connect(const std::shared_ptr<TWebSocket>& socket);
    void Disconnect(const std::shared_ptr<TWebSocket>& socket, bool left);
    void Receive(const std::shared_ptr<TWebSocket>& socket, const QByteArray& text);
    void ReceiveFile(int widgetId, const QString& name, const QByteArray& content);
    void End(TEndReason reason);

private:
    void Post(std::function<void()> run, qint64 bytes = 0);
    void KeepPace();

    std::mutex FLock;
    QObject* FMailbox; ///< lives in the thread; null when it has ended
    TSession* FSession = nullptr;
    std::atomic<int> FWaiting = 0; ///< calls that the thread hasn't come to
    std::atomic<qint64> FWaitingBytes = 0;
    std::atomic<bool> FIsLoggedIn = false;
    std::atomic<bool> FIsEnding = false;
    std::chrono::steady_clock::time_point FNextTurn; ///< of the browser's messages
    std::unique_ptr<QThread> FThread;
};
