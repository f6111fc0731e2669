#pragma once

#include "platform/remote/server/remote_server.h"
#include "platform/web/http/http_server.h"

#include <QDeadlineTimer>
#include <QThread>

/// One session: its object on its thread, and the last call with its answer. Used by the network
/// thread.
class TRemoteSession {
public:
    /// `log` gets the errors of methods, in the session's thread.
    TRemoteSession(const QString& device, const QString& address,
                   const TRemoteServer::TMakeObject& makeObject,
                   const std::function<void(const QString&)>& log);
    ~TRemoteSession(); ///< ends it, and waits for that

    const QString Device;
    const QString Address; ///< where it logged in
    QDeadlineTimer End;    ///< unless there is a call before

    /// Answers it when the method has run; at once when it ran before under this number. There is
    /// one call at a time, and one connection that waits for its answer.
    void Call(const std::shared_ptr<THttpExchange>& exchange, const TRemoteMethods::TRun& method);
    /// Lets running calls finish, then frees the object. Doesn't wait.
    void Finish();
    bool IsFinished() const { return FThread.isFinished(); }
    bool IsRunning() const; ///< a call

private:
    struct TCall;
    void Run(TCall& call, const TRemoteMethods::TRun& method, const QJsonArray& inputs);
    void Post(std::function<void()> run);

    const TRemoteServer::TMakeObject FMakeObject;
    const std::function<void(const QString&)>& FLog;
    std::unique_ptr<TRemoteObject> FObject; ///< lives in the thread
    std::shared_ptr<TCall> FLastCall;
    QThread FThread;
    QObject FMailbox; ///< lives in the thread
    bool FFinishing = false;
};
