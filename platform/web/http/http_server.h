#pragma once

#include "platform/web/http/web_socket.h"

#include <QByteArray>
#include <QHash>
#include <QList>
#include <QPair>
#include <QString>
#include <QStringList>

#include <functional>
#include <memory>

struct THttpRequest {
    QByteArray Method; ///< "GET", "POST", …
    QString Path;      ///< decoded, without what follows "?"
    QByteArray Query;  ///< what follows "?", as it came
    QString Address;   ///< the peer's, as text
    QByteArray Body;

    QByteArray Header(const QByteArray& name) const; ///< empty when missing
    QString Cookie(const QString& name) const;       ///< empty when missing
    QHash<QString, QString> Cookies() const;

    /// Whether a page of this server sent it, and no page of another site.
    bool IsFromOwnPage() const;

    QHash<QByteArray, QByteArray> Headers; ///< by lower-case name
};

struct THttpAnswer {
    int Status = 200;
    QByteArray ContentType = "text/plain; charset=utf-8";
    QByteArray Body = {};
    QList<QPair<QByteArray, QByteArray>> Headers = {}; ///< further ones

    void AddHeader(const QByteArray& name, const QByteArray& value) {
        Headers.emplaceBack(name, value);
    }
};

/// A request that waits for its answer. It is answered once, from any thread; one that is dropped
/// unanswered answers 500.
class THttpExchange {
public:
    explicit THttpExchange(THttpRequest request) : Request(std::move(request)) {}
    virtual ~THttpExchange() = default;

    const THttpRequest Request;

    virtual void Answer(const THttpAnswer& answer) = 0;
    /// Makes a WebSocket of the connection; null when the request doesn't ask for one. Only within
    /// the handler.
    virtual std::shared_ptr<TWebSocket> Upgrade(TWebSocketEvents events) = 0;
};

struct THttpOptions {
    QString Host = {}; ///< the address to listen on; empty for all
    int Port = 0;      ///< 0 takes a free one
    /// For one more, a connection that waits for its client is closed.
    int MaxConnections = 2000;
    int MaxRequests = 200; ///< that wait for an answer at the same time
    qint64 MaxBody = 1 << 20;
    /// Lets a request have another limit for its body; called on the network thread before the body
    /// is read.
    std::function<qint64(const THttpRequest&)> BodyLimit = {};
    /// The only clients to be served, as addresses or networks ("10.1.0.0/16"); empty for all.
    QStringList AllowedAddresses = {};
    int IdleSeconds = 60; ///< until a connection without a request is closed
    std::function<void(const QString&)> Log = {}; ///< called on the network thread
};

/// An HTTP server with WebSockets, on a network thread of its own. The handler is called there: it
/// answers at once what is quick, and hands the rest to another thread.
class THttpServer {
public:
    using THandler = std::function<void(const std::shared_ptr<THttpExchange>&)>;

    /// Listens at once. Raises Exception when the port is taken.
    THttpServer(THttpOptions options, THandler handler);
    ~THttpServer(); ///< closes every connection
    THttpServer(const THttpServer&) = delete;
    THttpServer& operator=(const THttpServer&) = delete;

    int Port() const;

    /// Runs something on the network thread, after a while.
    void Later(int milliseconds, std::function<void()> run);

private:
    struct TNetwork;
    std::unique_ptr<TNetwork> FNetwork;
};
