/*
 * Sends queued calls to the server over HTTP, one at a time. Open asks for a session token, and
 * calls added meanwhile wait in FCalls until SessionAnswered starts the first. Each call stays at
 * the front until CallAnswered has a whole answer; otherwise the Pause timer sends it again under
 * the same number, by which the server knows it. All of it runs in the event loop of one thread,
 * and FNetwork->Reply marks the only reply that still matters.
 */
#include "platform/remote/client/remote_client.h"

#include <QJsonDocument>
#include <QJsonObject>
#include <QNetworkAccessManager>
#include <QNetworkProxy>
#include <QNetworkReply>
#include <QTimer>

struct TRemoteClient::TNetwork {
    QNetworkAccessManager Manager;
    QNetworkReply* Reply = nullptr; ///< that is waited for
    QTimer Pause;                   ///< until the call is repeated
};

namespace {

/// 0 when none came.
int Status(const QNetworkReply& reply) {
    return reply.attribute(QNetworkRequest::HttpStatusCodeAttribute).toInt();
}

/// Whether the server was reached and did its part.
bool IsAnswered(const QNetworkReply& reply) {
    // Qt reports a status from 400 on as an error although the answer is complete. A 200 with an
    // error broke off halfway and doesn't count, while a 500 does.
    const bool isWhole = reply.error() == QNetworkReply::NoError || Status(reply) >= 400;
    return Status(reply) != 0 && Status(reply) != 503 && isWhole;
}

} // namespace

TRemoteClient::TRemoteClient() : FNetwork(std::make_unique<TNetwork>()) {
    FNetwork->Manager.setProxy(QNetworkProxy::NoProxy); // the server stands in the same plant
    FNetwork->Pause.setSingleShot(true);
    QObject::connect(&FNetwork->Pause, &QTimer::timeout, [this] { SendNext(); });
}

TRemoteClient::~TRemoteClient() {
    // Otherwise Close could report a restored connection to an owner that is being destroyed.
    OnConnection = {};
    Close();
}

void TRemoteClient::Open(const TRemoteAddress& address) {
    // Comes first, since the farewell to the old session still needs the old address and token.
    Close();
    FAddress = address;
    FState = TState::Opening;
    FNumber = 1;
    const QString login = address.User + ':' + address.Password;
    Send("POST", "session", "Basic " + login.toUtf8().toBase64(), "{}",
         &TRemoteClient::SessionAnswered);
}

void TRemoteClient::Close() {
    FNetwork->Pause.stop();
    // Cleared before abort, which emits finished at once: the handler then no longer knows the
    // reply and leaves the calls alone.
    if (QNetworkReply* reply = std::exchange(FNetwork->Reply, nullptr))
        reply->abort();
    if (FState == TState::Open)
        Send("DELETE", "session", "Bearer " + FToken, {}, nullptr);
    FState = TState::Closed;
    FCalls.clear();
    SetLost(false);
}

void TRemoteClient::Add(TCall call) {
    FCalls.push_back(std::move(call));
    if (FState == TState::Closed)
        QTimer::singleShot(0, &FNetwork->Manager, [this] {
            // The failure is delivered from the event loop, not from within Call; a session opened
            // in the meantime takes the call over instead.
            if (FState == TState::Closed)
                FailAll(TRemoteFault::SessionEnded, "There is no session");
        });
    else if (FState == TState::Open && FCalls.size() == 1)
        SendNext();
}

void TRemoteClient::SendNext() {
    if (FCalls.empty())
        return;
    const QJsonObject content{{"call", FNumber}, {"in", FCalls.front().Inputs}};
    Send("POST", FCalls.front().Method, "Bearer " + FToken,
         QJsonDocument(content).toJson(QJsonDocument::Compact), &TRemoteClient::CallAnswered);
}

/// Without `answered` nobody waits for the answer.
void TRemoteClient::Send(const QByteArray& verb, const QString& name,
                         const QByteArray& authorization, const QByteArray& body,
                         void (TRemoteClient::*answered)(QNetworkReply& reply)) {
    QUrl url;
    url.setScheme("http");
    url.setHost(FAddress.Host);
    url.setPort(FAddress.Port);
    url.setPath("/datasnap/" + name);
    QNetworkRequest request(url);
    request.setRawHeader("Authorization", authorization);
    request.setHeader(QNetworkRequest::ContentTypeHeader, "application/json");
    // A request that stays silent this long is aborted and counts as unanswered, so a slow method
    // is asked for again and joins the call that is still running.
    request.setTransferTimeout(SilenceMilliseconds);
    QNetworkReply* reply = FNetwork->Manager.sendCustomRequest(request, verb, body);
    QObject::connect(reply, &QNetworkReply::finished, &FNetwork->Manager, [this, reply, answered] {
        reply->deleteLater();
        // True for replies that Close has aborted and for the DELETE, whose `answered` is null and
        // must not be called.
        if (FNetwork->Reply != reply)
            return;
        // Cleared before the handler runs, because that may send the next request and set it anew.
        FNetwork->Reply = nullptr;
        // Sockets that tried in vain wait ever longer, also when the network is back.
        if (!IsAnswered(*reply))
            FNetwork->Manager.clearConnectionCache();
        (this->*answered)(*reply);
    });
    if (answered)
        FNetwork->Reply = reply;
}

void TRemoteClient::SessionAnswered(QNetworkReply& reply) {
    // Opening isn't repeated, unlike a call: the waiting calls fail and the session counts as
    // closed.
    if (!IsAnswered(reply))
        return FailAll(TRemoteFault::NoConnection, reply.errorString());
    const QString token = QJsonDocument::fromJson(reply.readAll()).object()["session"].toString();
    if (token.isEmpty())
        return FailAll(TRemoteFault::Refused, "The server refuses this device");
    FToken = token.toLatin1();
    FState = TState::Open;
    SendNext();
}

void TRemoteClient::CallAnswered(QNetworkReply& reply) {
    if (!IsAnswered(reply)) {
        // The call stays at the front with its number, so the timer repeats exactly the same
        // request.
        FNetwork->Pause.start(PauseMilliseconds);
        return SetLost(true);
    }
    SetLost(false);
    if (Status(reply) == 401)
        return FailAll(TRemoteFault::SessionEnded, "The session has ended");
    // Taken out of the queue first, as its callback may close the client or add calls.
    const TCall call = std::move(FCalls.front());
    FCalls.pop_front();
    ++FNumber;
    const QJsonObject content = QJsonDocument::fromJson(reply.readAll()).object();
    // Before the callback: a call added there to an empty queue is sent by Add, and sending
    // afterwards would send it twice.
    SendNext();
    if (content["out"].isArray())
        call.Answered(content["out"].toArray());
    else
        call.Failed({TRemoteFault::Method, content["error"].toString(reply.errorString())});
}

void TRemoteClient::SetLost(bool lost) {
    if (std::exchange(FLost, lost) != lost && OnConnection)
        OnConnection(lost);
}

void TRemoteClient::FailAll(TRemoteFault fault, const QString& message) {
    // Closed and emptied before the callbacks, so that one of them can open a new session without
    // its calls failing here.
    FState = TState::Closed;
    for (const TCall& call : std::exchange(FCalls, {}))
        call.Failed({fault, message});
}
