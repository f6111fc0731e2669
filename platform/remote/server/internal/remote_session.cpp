/*
 * Runs the calls of one session in a thread of its own and keeps the last answer for a caller who
 * lost it. Call checks the number and either joins the last call or posts a new one to the
 * mailbox; Run then executes it in the session's thread and Finish hands out the answer. The two
 * threads meet in TCall, whose lock guards the answer and the waiting connection.
 */
#include "platform/remote/server/internal/remote_session.h"

#include "platform/base/errors.h"

#include <QJsonDocument>
#include <QJsonObject>

#include <mutex>

/// A call and its answer, for the caller who waits for it.
struct TRemoteSession::TCall {
    int Number = 0;
    QString Path;
    QByteArray Body;

    std::mutex Lock; ///< for what follows
    std::optional<THttpAnswer> Answer;
    std::shared_ptr<THttpExchange> Waiting;

    /// A caller that comes again has given up its earlier connection.
    void Wait(const std::shared_ptr<THttpExchange>& exchange) {
        // Under the lock the answer is either there already or Finish will find this exchange;
        // none is missed in between.
        const std::lock_guard lock(Lock);
        if (Answer)
            return exchange->Answer(*Answer);
        // The client takes 503 for no answer, so the earlier connection can't pass for a result.
        if (Waiting)
            Waiting->Answer({.Status = 503, .Body = "Sent again.\n"});
        Waiting = exchange;
    }

    void Finish(int status, const QJsonObject& content) {
        const std::lock_guard lock(Lock);
        Answer = {.Status = status,
                  .ContentType = "application/json",
                  .Body = QJsonDocument(content).toJson(QJsonDocument::Compact)};
        std::exchange(Waiting, nullptr)->Answer(*Answer);
    }
};

TRemoteSession::TRemoteSession(const QString& device, const QString& address,
                               const TRemoteServer::TMakeObject& makeObject,
                               const std::function<void(const QString&)>& log)
    : Device(device), Address(address), FMakeObject(makeObject), FLog(log) {
    // Functions posted to the mailbox therefore run in FThread, one after the other.
    FMailbox.moveToThread(&FThread);
    FThread.start();
}

TRemoteSession::~TRemoteSession() {
    Finish();
    // Waits for a method that is still running; nothing posted may outlive the session.
    FThread.wait();
}

void TRemoteSession::Post(std::function<void()> run) {
    QMetaObject::invokeMethod(&FMailbox, std::move(run), Qt::QueuedConnection);
}

void TRemoteSession::Finish() {
    if (std::exchange(FFinishing, true))
        return;
    // Queued behind the calls already posted, and the object is freed in the thread that used it.
    Post([this] {
        FObject.reset();
        FThread.quit();
    });
}

bool TRemoteSession::IsRunning() const {
    if (!FLastCall)
        return false;
    const std::lock_guard lock(FLastCall->Lock);
    return !FLastCall->Answer;
}

void TRemoteSession::Call(const std::shared_ptr<THttpExchange>& exchange,
                          const TRemoteMethods::TRun& method) {
    const THttpRequest& request = exchange->Request;
    const QJsonObject content = QJsonDocument::fromJson(request.Body).object();
    const int number = content["call"].toInt();
    if (number <= 0 || !content["in"].isArray())
        return exchange->Answer({.Status = 400, .Body = "No call.\n"});
    // After call 7, the same 7 gets its answer or waits for it, without a second run; a 7 with
    // another body or a 6 gets 409, and 8 goes on.
    if (FLastCall && number <= FLastCall->Number) {
        const bool isRepeated = number == FLastCall->Number && request.Path == FLastCall->Path &&
                                request.Body == FLastCall->Body;
        return isRepeated ? FLastCall->Wait(exchange)
                          : exchange->Answer({.Status = 409, .Body = "An earlier call.\n"});
    }
    if (IsRunning()) // a caller asks one thing after the other
        return exchange->Answer({.Status = 409, .Body = "A call is running.\n"});
    FLastCall = std::make_shared<TCall>();
    FLastCall->Number = number;
    FLastCall->Path = request.Path;
    FLastCall->Body = request.Body;
    // Before posting, since Finish needs a waiting exchange to answer.
    FLastCall->Wait(exchange);
    // The shared pointer keeps the call alive until Finish has released its lock, even when the
    // next call has already replaced FLastCall.
    Post([this, call = FLastCall, method, inputs = content["in"].toArray()] {
        Run(*call, method, inputs);
    });
}

void TRemoteSession::Run(TCall& call, const TRemoteMethods::TRun& method,
                         const QJsonArray& inputs) {
    QString error;
    try {
        // Made at the first call, in the session's thread; if that raises, the caller gets the
        // error and the next call tries again.
        if (!FObject)
            FObject = FMakeObject();
        return call.Finish(200, {{"out", method(*FObject, inputs)}});
    } catch (const Exception& raised) {
        error = raised.Message();
    } catch (const std::exception& raised) {
        error = QString::fromUtf8(raised.what());
    }
    if (FLog)
        FLog(call.Path + ": " + error);
    call.Finish(500, {{"error", error}});
}
