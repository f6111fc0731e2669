/*
 * Serves remote methods over HTTP: a login with Basic credentials opens a session under a random
 * token, and later requests name their session by that token. Requests arrive in Serve, which
 * answers them itself or passes a call on to the session, whose own thread runs it. A session that
 * ends, by request, by a new login, for want of room or by the clock, moves from the open ones to
 * the finishing ones and stays there until its thread is done, so that no request waits for it.
 * Both lists are guarded by one lock, which End and MakeRoom expect their caller to hold.
 */
#include "platform/remote/server/remote_server.h"

#include "platform/base/errors.h"
#include "platform/base/random.h"
#include "platform/remote/server/internal/remote_session.h"
#include "platform/web/http/login_pace.h"

#include <QJsonDocument>
#include <QJsonObject>

#include <mutex>

namespace {

constexpr char Root[] = "/datasnap/";
constexpr int SweepMilliseconds = 5000;
constexpr int MostFinishing = 2; ///< sessions of a device that a running call still holds
/// A call is a scanned code, of which the longest has some thousand characters. Whoever sends it
/// isn't known before it is there.
constexpr qint64 MaxBody = 64 << 10;

/// What stands behind "Basic " or "Bearer "; empty for another scheme.
QByteArray Credentials(const THttpRequest& request, const QByteArray& scheme) {
    // The scheme must be given in small letters with its space, as it is compared with a lowered
    // copy. The credentials are cut from the header itself, since Base64 depends on the case.
    const QByteArray header = request.Header("authorization");
    return header.toLower().startsWith(scheme) ? header.mid(scheme.size()).trimmed() : QByteArray();
}

} // namespace

struct TRemoteServer::TServer {
    TServer(TRemoteServerOptions options, TRemoteMethods methods, TMakeObject makeObject)
        : Options(std::move(options)), Methods(std::move(methods)),
          MakeObject(std::move(makeObject)),
          Http({.Host = Options.Host,
                .Port = Options.Port,
                .MaxRequests = Options.MaxSessions * (1 + MostFinishing),
                .MaxBody = MaxBody,
                .Log = Options.Log},
               [this](const std::shared_ptr<THttpExchange>& exchange) { Serve(exchange); }) {
        Sweep();
    }

    ~TServer() {
        // Taken out under the lock, the sessions are waited for without it, so Serve can still
        // answer 503 meanwhile. The two local containers go at the end of this body, before any
        // member, so a last call still finds Http, Pace and the log.
        std::unique_lock lock(Lock);
        Stopping = true;
        const auto sessions = std::move(Sessions);
        const auto finishing = std::move(Finishing);
        lock.unlock();
        for (const auto& [token, session] : sessions)
            session->Finish(); // all at once, before the first is waited for
    }

    void Serve(const std::shared_ptr<THttpExchange>& exchange) {
        const std::lock_guard lock(Lock);
        const THttpRequest& request = exchange->Request;
        if (Stopping)
            return exchange->Answer({.Status = 503, .Body = "Stopping.\n"});
        if (!request.Path.startsWith(Root))
            return exchange->Answer({.Status = 404, .Body = "Not found.\n"});
        const QString name = request.Path.mid(int(strlen(Root)));
        if (name == "session" && request.Method == "POST")
            return Open(exchange);
        const auto found = Sessions.find(Credentials(request, "bearer "));
        if (found == Sessions.end())
            return exchange->Answer({.Status = 401, .Body = "No such session.\n"});
        if (name == "session" && request.Method == "DELETE") {
            End(found);
            return exchange->Answer({.Status = 204});
        }
        const TRemoteMethods::TRun method = Methods.Find(name);
        if (!method || request.Method != "POST")
            return exchange->Answer({.Status = 404, .Body = "No such method.\n"});
        found->second->End.setRemainingTime(std::chrono::seconds(Options.SessionSeconds));
        found->second->Call(exchange, method);
    }

    void Open(const std::shared_ptr<THttpExchange>& exchange) {
        const QString& address = exchange->Request.Address;
        const QString login =
            QString::fromUtf8(QByteArray::fromBase64(Credentials(exchange->Request, "basic ")));
        // Splits at the first colon, so a password may hold more of them: "a:b:c" gives the user a
        // and the password b:c. Without a colon, left(-1) takes the whole text as the user.
        const qsizetype colon = login.indexOf(':');
        std::optional<QString> device;
        const auto authenticate = [&] {
            device = Options.Authenticate(login.left(colon), colon < 0 ? "" : login.mid(colon + 1));
            return device.has_value();
        };
        try {
            const std::chrono::seconds noPatience(0); // nobody else is served meanwhile
            if (!Pace.LogIn(address, authenticate, noPatience))
                return exchange->Answer({.Status = 403, .Body = "Wrong user or password.\n"});
        } catch (const EDoNotSendException&) {
            return exchange->Answer({.Status = 429, .Body = "Too many wrong logins.\n"});
        }
        const auto earlier = std::find_if(Sessions.begin(), Sessions.end(), [&](const auto& item) {
            return !device->isEmpty() && item.second->Device == *device;
        });
        if (earlier != Sessions.end())
            End(earlier);
        // Counted after the earlier session went to Finishing, so that one is included while its
        // thread runs. Two such sessions are let pass, and a third brings 503.
        const auto finishing = std::ranges::count_if(Finishing, [&](const auto& session) {
            return session->Device == *device && session->Address == address &&
                   !session->IsFinished();
        });
        if (finishing > MostFinishing || !MakeRoom(address))
            return exchange->Answer({.Status = 503, .Body = "Too many sessions.\n"});
        // Copies the address, since the object outlives the request. Logins that the object checks
        // later go through the same Pace as those here.
        const auto makeObject = [this, address] {
            std::unique_ptr<TRemoteObject> object = MakeObject();
            object->AtLoginPace = [this, address](const auto& check) {
                return Pace.LogIn(address, check);
            };
            return object;
        };
        auto session = std::make_unique<TRemoteSession>(*device, address, makeObject, Options.Log);
        session->End.setRemainingTime(std::chrono::seconds(Options.SessionSeconds));
        const QByteArray token = RandomBytes(32).toHex();
        Sessions.emplace(token, std::move(session));
        const QJsonObject answer{{"session", QString::fromLatin1(token)}};
        exchange->Answer(
            {.ContentType = "application/json", .Body = QJsonDocument(answer).toJson()});
    }

    using TSessions = std::map<QByteArray, std::unique_ptr<TRemoteSession>>;

    // Moves the session instead of destroying it, because its destructor waits for a running call,
    // which would hold up the network thread. Returns the next one, so that Sweep can go on after
    // the erasure.
    TSessions::iterator End(TSessions::iterator session) {
        session->second->Finish();
        Finishing.push_back(std::move(session->second));
        return Sessions.erase(session);
    }

    /// When all sessions are taken, the address that has most of them loses the one that was idle
    /// longest, if that leaves it no fewer than the newcomer's.
    bool MakeRoom(const QString& address) {
        if (int(Sessions.size()) < Options.MaxSessions)
            return true;
        QHash<QString, int> counts;
        for (const auto& [token, session] : Sessions)
            counts[session->Address]++;
        // Orders by the address's count, then by the nearest deadline, which belongs to the
        // longest idle one, as each call sets the same span. When one address holds all 3 places,
        // a newcomer from another passes (3 > 0 + 1) and leaves 2 and 1; with three addresses at 1
        // each, a fourth is refused (1 <= 0 + 1).
        const auto rank = [&](const auto& item) {
            return std::pair(counts[item.second->Address], -item.second->End.deadline());
        };
        const auto spare = std::ranges::max_element(Sessions, {}, rank);
        if (counts[spare->second->Address] <= counts.value(address) + 1)
            return false;
        End(spare);
        return true;
    }

    /// Ends sessions that nobody uses, and forgets those that have finished.
    void Sweep() {
        {
            const std::lock_guard lock(Lock);
            for (auto session = Sessions.begin(); session != Sessions.end();) {
                // An expired session with a running call stays open until a later sweep finds it
                // idle.
                const bool isOver =
                    session->second->End.hasExpired() && !session->second->IsRunning();
                session = isOver ? End(session) : std::next(session);
            }
            std::erase_if(Finishing, [](const auto& session) { return session->IsFinished(); });
        }
        Http.Later(SweepMilliseconds, [this] { Sweep(); });
    }

    const TRemoteServerOptions Options;
    const TRemoteMethods Methods;
    const TMakeObject MakeObject;
    TLoginPace Pace{Options.Log};
    std::mutex Lock; ///< for what follows
    bool Stopping = false;
    TSessions Sessions; ///< by token
    std::vector<std::unique_ptr<TRemoteSession>> Finishing;
    THttpServer Http; ///< the last: sessions answer through it to their end
};

TRemoteServer::TRemoteServer(TRemoteServerOptions options, TRemoteMethods methods,
                             TMakeObject makeObject)
    : FServer(std::make_unique<TServer>(std::move(options), std::move(methods),
                                        std::move(makeObject))) {}
TRemoteServer::~TRemoteServer() = default;

int TRemoteServer::Port() const {
    return FServer->Http.Port();
}

int TRemoteServer::SessionCount() const {
    const std::lock_guard lock(FServer->Lock);
    return int(FServer->Sessions.size());
}
