#pragma once

#include "platform/web/web_session.h"

struct TWebOptions {
    QString Title = {}; ///< of the browser's window
    QString Host = {};  ///< the address to listen on; empty for all
    int Port = 56000;
    int SessionMinutes = 60; ///< without anything done by the user, until a session ends: 1 or more
    /// What the database server's connections bear, 1000 at most. When all places are taken, a
    /// newcomer gets that of a browser that has been gone for AwaySeconds, or one of an address
    /// that has many without a login.
    int MaxSessions = 1000;
    int AwaySeconds = 120;
    int MaxConnections = 2000;
    int MaxRequests = 200;
    int MaxUpload = 20 << 20; ///< bytes of a file that a user sends
    /// The only clients to be served, as addresses or networks ("10.1.0.0/16"); empty for all.
    QStringList AllowedAddresses = {};
    /// Called from any thread. `report` is set for errors that nobody expected.
    std::function<void(const QString& text, bool report)> Log = {};
};

/// Serves pages to browsers. Each browser window gets a session, and the session a module:
///
///     TWebServer server(options, [](TWebSession& session) {
///         return std::make_unique<TUniMainModule>(session);
///     });
class TWebServer {
public:
    using TMakeModule = std::function<std::unique_ptr<TWebModule>(TWebSession&)>;

    /// Serves at once, on threads of its own. Raises Exception when the port is taken.
    TWebServer(TWebOptions options, TMakeModule makeModule);
    ~TWebServer(); ///< ends all sessions, and waits for their running handlers
    TWebServer(const TWebServer&) = delete;
    TWebServer& operator=(const TWebServer&) = delete;

    int Port() const;
    int SessionCount() const;

private:
    struct TServer;
    std::unique_ptr<TServer> FServer;
};
