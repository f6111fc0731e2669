#pragma once

#include "platform/base/errors.h"
#include "platform/remote/methods.h"

#include <deque>
#include <memory>

class QNetworkReply;

struct TRemoteAddress {
    QString Host;
    int Port = 0;
    QString User;
    QString Password;
};

/// Why there is no answer.
enum class TRemoteFault {
    NoConnection, ///< when a session is to be opened; later calls are repeated instead
    Refused,      ///< the user or the password is wrong
    SessionEnded, ///< by the server: it was restarted, or the device has logged in anew
    Method        ///< the method itself failed
};

class ERemoteError : public Exception {
public:
    ERemoteError(TRemoteFault fault, const QString& message) : Exception(message), Fault(fault) {}
    TRemoteFault Fault;
};

/// The answer to a call, or the error that came instead.
template <class TAnswer>
class TRemoteReply {
public:
    explicit TRemoteReply(const QJsonArray& out) : FOut(out) {}
    explicit TRemoteReply(const ERemoteError& error) : FError(error) {}

    TAnswer Get() const { ///< raises ERemoteError
        if (FError)
            throw *FError;
        if constexpr (!std::is_void_v<TAnswer>) {
            TAnswer answer{};
            ReadValues(FOut, ValuesOf(answer));
            return answer;
        }
    }

private:
    QJsonArray FOut;
    std::optional<ERemoteError> FError;
};

/// Calls the methods of a TRemoteServer, one after the other in the order of the calls. When the
/// connection is lost, the call is repeated until it is answered or the session is closed; the
/// server carries it out once. For a thread with an event loop, where the answers come; what is
/// called with them raises nothing.
class TRemoteClient {
public:
    TRemoteClient();
    ~TRemoteClient();
    TRemoteClient(const TRemoteClient&) = delete;
    TRemoteClient& operator=(const TRemoteClient&) = delete;

    /// Closes the session and opens another one. Calls may follow at once.
    void Open(const TRemoteAddress& address);
    /// Drops the calls that wait for an answer.
    void Close();
    bool IsOpen() const { return FState != TState::Closed; } ///< or being opened
    int WaitingCalls() const { return int(FCalls.size()); }

    /// `client.Call(LoginOVTarkon, {badge}, [](const TRemoteReply<bool>& reply) { … })`
    template <class TAnswer, class... TInputs>
    void Call(const TRemoteMethod<TAnswer(TInputs...)>& method,
              const std::type_identity_t<std::tuple<TInputs...>>& inputs,
              std::type_identity_t<std::function<void(const TRemoteReply<TAnswer>&)>> answered) {
        Add({method.Name, WriteValues(inputs),
             [answered](const QJsonArray& out) { answered(TRemoteReply<TAnswer>(out)); },
             [answered](const ERemoteError& error) { answered(TRemoteReply<TAnswer>(error)); }});
    }

    /// Called when the connection is lost, and when it is back.
    std::function<void(bool lost)> OnConnection;

    int SilenceMilliseconds = 4000; ///< until a connection without an answer counts as lost
    int PauseMilliseconds = 500;    ///< before a call is repeated

private:
    enum class TState { Closed, Opening, Open };
    struct TCall {
        QString Method;
        QJsonArray Inputs;
        std::function<void(const QJsonArray&)> Answered;
        std::function<void(const ERemoteError&)> Failed;
    };
    struct TNetwork;

    void Add(TCall call);
    void SendNext();
    void Send(const QByteArray& verb, const QString& name, const QByteArray& authorization,
              const QByteArray& body, void (TRemoteClient::*answered)(QNetworkReply& reply));
    void SessionAnswered(QNetworkReply& reply);
    void CallAnswered(QNetworkReply& reply);
    void SetLost(bool lost);
    void FailAll(TRemoteFault fault, const QString& message);

    TRemoteAddress FAddress;
    TState FState = TState::Closed;
    QByteArray FToken;
    std::deque<TCall> FCalls; ///< the first one is under way
    int FNumber = 0;          ///< of the first one
    bool FLost = false;
    std::unique_ptr<TNetwork> FNetwork;
};
