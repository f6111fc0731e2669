#pragma once

#include "platform/remote/methods.h"

#include <memory>
#include <optional>

struct TRemoteServerOptions {
    QString Host = {};                 ///< the address to listen on; empty for all
    int Port = 0;                      ///< 0 takes a free one
    int SessionSeconds = 24 * 60 * 60; ///< without a call, until a session ends
    int MaxSessions = 250;             ///< what the database server's connections bear
    /// Who logs in: the device's name, or nothing when the user or the password is wrong. A device
    /// without a name may have several sessions. Called on the network thread.
    std::function<std::optional<QString>(const QString& user, const QString& password)>
        Authenticate = {};
    std::function<void(const QString&)> Log = {}; ///< called from any thread
};

/// Offers methods over HTTP. Each session has an object of its own, on a thread of its own.
///
///     POST /datasnap/session            Basic authentication; answers {"session": TOKEN}
///     POST /datasnap/CLASS.METHOD       {"call": 7, "in": ["R07-2"]}; answers {"out": […]}, or
///                                       {"error": TEXT} with status 500
///     DELETE /datasnap/session
///
/// The last two carry the token: `Authorization: Bearer TOKEN`. A caller numbers its calls. One
/// that comes again under its number, since its answer was lost, is answered and not carried out
/// twice. A device that logs in anew ends its earlier session, once the running call has finished.
/// An address that keeps guessing is answered with 429 until its next turn. A device has one call
/// under way and few sessions, so that none of them keeps others out by waiting.
class TRemoteServer {
public:
    using TMakeObject = std::function<std::unique_ptr<TRemoteObject>()>;

    /// Serves at once, on threads of its own. Raises Exception when the port is taken.
    TRemoteServer(TRemoteServerOptions options, TRemoteMethods methods, TMakeObject makeObject);
    ~TRemoteServer(); ///< ends all sessions, and waits for their running calls
    TRemoteServer(const TRemoteServer&) = delete;
    TRemoteServer& operator=(const TRemoteServer&) = delete;

    int Port() const;
    int SessionCount() const;

private:
    struct TServer;
    std::unique_ptr<TServer> FServer;
};
