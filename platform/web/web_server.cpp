/*
 * Serves the page and its assets, and ties browser windows to sessions that run on threads of
 * their own. A page first posts to /session and gets a place, known by a number, a secret key and
 * the browser's cookie; its first WebSocket connection starts the session's thread, and later ones
 * join it. Messages and uploads are checked against the place here and then handed to that thread.
 * The places belong to the network thread, so other threads reach them through Http->Later. On
 * shutdown the places are closed first, then the session threads are awaited, and the HTTP server
 * goes last.
 */
#include "platform/web/web_server.h"

#include "platform/web/http/http_server.h"
#include "platform/web/internal/assets.h"
#include "platform/web/internal/places.h"
#include "platform/web/internal/quiet_log.h"

#include <QFileInfo>
#include <QJsonDocument>
#include <QRegularExpression>
#include <QUrl>
#include <QUrlQuery>

#include <future>
#include <latch>

namespace {

constexpr int ConnectPatience = 30'000; ///< from the address of a session to its first connection
constexpr int KeepAliveSeconds = 30'000;
constexpr qint64 MaxBody = 4096;     ///< of all requests but uploads
constexpr int LongestFileName = 200; ///< bytes, of the 255 that there may be

/// With the headers that every answer has.
THttpAnswer MakeAnswer(int status, const QByteArray& body, const QByteArray& type = "text/plain") {
    THttpAnswer answer{.Status = status, .ContentType = type, .Body = body};
    answer.AddHeader("X-Content-Type-Options", "nosniff");
    answer.AddHeader("X-Frame-Options", "SAMEORIGIN");
    answer.AddHeader("Referrer-Policy", "no-referrer");
    return answer;
}

// For requests from a foreign page, or without the cookie and key of the place that they name.
THttpAnswer Refusal() {
    return MakeAnswer(403, "Not accepted.\n");
}

// For a session whose thread is behind with its work; the same request may succeed later.
THttpAnswer Busy() {
    return MakeAnswer(503, "Too busy.\n");
}

// Also the answer for a file of another browser's place, so it doesn't tell whether the file
// exists.
THttpAnswer Missing() {
    return MakeAnswer(404, "Not found.\n");
}

/// Scripts come from the program alone. WebSockets may lead to other hosts, for agents.
constexpr char ContentPolicy[] =
    "default-src 'none'; script-src 'self'; style-src 'self'; font-src 'self'; img-src 'self'; "
    "media-src blob:; frame-src 'self'; connect-src 'self' ws: wss:; manifest-src 'self'; "
    "base-uri 'none'; form-action 'none'; frame-ancestors 'none'";

// Makes a plain name of what a browser sent, without folders: ../..\etc/sunet.wav gives sunet.wav.
// Backslashes are turned first, since QFileInfo doesn't split at them on every platform.
QString CleanFileName(const QString& name) {
    QString clean = QFileInfo(QString(name).replace('\\', '/')).fileName();
    clean.removeIf([](QChar c) { return c.category() == QChar::Other_Control; });
    // Cuts from the front, so that the ending stays. This counts UTF-16 units and bounds the loop
    // below, which then counts bytes: 196 two-byte letters and .wav are 200 units but 396 bytes,
    // and lose 98 letters more.
    clean = clean.right(LongestFileName);
    while (clean.toUtf8().size() > LongestFileName) // a file system counts bytes
        clean.remove(0, clean.front().isHighSurrogate() ? 2 : 1);
    // A name that ends in a slash leaves nothing, and the two dot names mean folders.
    return clean == "." || clean == ".." || clean.isEmpty() ? "file" : clean;
}

// Afterwards Log can be called without a check, even if none was given. Copies of the options
// share one TQuietLog, so it sees the lines of all sessions together.
TWebOptions WithQuietLog(TWebOptions options) {
    if (options.Log)
        options.Log = [log = std::make_shared<TQuietLog>(options.Log)](
                          const QString& text, bool report) { log->Write(text, report); };
    else
        options.Log = [](const QString&, bool) {};
    return options;
}

} // namespace

// What the network thread works with. The order of the members matters: CookieName, Pace and
// Places build on Options, and Http comes last so that it is destroyed first, while what its
// handlers use still exists.
struct TWebServer::TServer {
    TServer(TWebOptions options, TMakeModule makeModule)
        : Options(WithQuietLog(std::move(options))), MakeModule(std::move(makeModule)),
          CookieName(QString("plant_web_%1").arg(Options.Port)) {}

    const TWebOptions Options;
    const TMakeModule MakeModule;
    // Browsers don't keep cookies apart by port, so the name does, for servers on the same host.
    const QString CookieName;
    const QString Start = RandomToken(); ///< tells browsers whether the server has been restarted
    TLoginPace Pace{[this](const QString& text) { Options.Log(text, false); }};
    // Raised when a place gets its thread, lowered when that session ends; atomic because other
    // threads read it through TWebServer::SessionCount.
    std::atomic<int> SessionCount = 0;

    // For the network thread
    TPlaces Places{Options};
    std::latch HasHttp{1}; ///< browsers that wait for a restart knock the moment that it listens
    std::unique_ptr<THttpServer> Http;

    void Handle(const std::shared_ptr<THttpExchange>& exchange);
    void ServeAsset(THttpExchange& exchange, const QByteArray& name) const;
    void ServeFile(THttpExchange& exchange);
    void OpenPlace(THttpExchange& exchange);
    void Connect(THttpExchange& exchange);
    void TakeFile(THttpExchange& exchange);
    qint64 BodyLimit(const THttpRequest& request);

    TPlace* FindPlace(const THttpRequest& request);
    TPlace* FindWindow(const THttpRequest& request);
    bool IsOwner(const THttpRequest& request, const TPlace* place) const;
    void StartSession(TPlace& place, const THttpRequest& request);
};

// Requests

void TWebServer::TServer::Handle(const std::shared_ptr<THttpExchange>& exchange) {
    // A request can arrive while THttpServer's constructor still runs and Http is null, but
    // OpenPlace and StartSession need Http. Once the latch is down, this returns at once.
    HasHttp.wait();
    const THttpRequest& request = exchange->Request;
    const QString& path = request.Path;
    const bool isReading = request.Method == "GET" || request.Method == "HEAD";
    if (isReading && path == "/")
        ServeAsset(*exchange, "index.html");
    else if (isReading && path.startsWith("/assets/"))
        ServeAsset(*exchange, path.mid(8).toUtf8());
    else if (isReading && path.startsWith("/files/"))
        ServeFile(*exchange);
    else if (isReading && path.startsWith("/socket/"))
        Connect(*exchange);
    else if (request.Method == "POST" && path == "/session")
        OpenPlace(*exchange);
    else if (request.Method == "POST" && path.startsWith("/upload/"))
        TakeFile(*exchange);
    else
        exchange->Answer(Missing());
}

void TWebServer::TServer::ServeAsset(THttpExchange& exchange, const QByteArray& name) const {
    const TAsset* asset = FindAsset(name);
    if (!asset)
        return exchange.Answer(Missing());
    THttpAnswer answer = MakeAnswer(200, asset->Content, asset->ContentType);
    if (asset->IsZipped)
        answer.AddHeader("Content-Encoding", "gzip");
    const bool isPage = name == "index.html";
    // A browser may keep an asset for a year without asking again (31536000 = 365 * 24 * 3600
    // seconds), so changed content needs a new name. The page tells those names and must therefore
    // be loaded afresh.
    answer.AddHeader("Cache-Control", isPage ? "no-store" : "public, max-age=31536000, immutable");
    if (isPage) {
        answer.AddHeader("Content-Security-Policy", ContentPolicy);
        // Changes the answer's copy, not the asset. The page has to be stored unzipped, or the
        // placeholder wouldn't be found.
        answer.Body.replace("{title}", Options.Title.toHtmlEscaped().toUtf8());
    }
    exchange.Answer(answer);
}

/// The place that the path names by its number, if the request comes from its browser.
TPlace* TWebServer::TServer::FindPlace(const THttpRequest& request) {
    // Part 0 is the empty text before the first slash, so /files/12/abc gives 12. What isn't a
    // number becomes 0.
    TPlace* place = Places.Find(request.Path.section('/', 2, 2).toInt());
    return IsOwner(request, place) ? place : nullptr;
}

/// The same, if the path also has the window's key behind the number.
TPlace* TWebServer::TServer::FindWindow(const THttpRequest& request) {
    TPlace* place = FindPlace(request);
    return place && place->Key == request.Path.section('/', 3, 3) ? place : nullptr;
}

// Takes null for a place that wasn't found, and says no.
bool TWebServer::TServer::IsOwner(const THttpRequest& request, const TPlace* place) const {
    return place && place->Browser == request.Cookie(CookieName);
}

// Asks for the browser's cookie but not for the window's key, as a file's address holds its own
// token instead.
void TWebServer::TServer::ServeFile(THttpExchange& exchange) {
    const TPlace* place = FindPlace(exchange.Request);
    const QString token = exchange.Request.Path.section('/', 3, 3);
    const auto file = place ? place->Files->Find(token) : std::nullopt;
    if (!file)
        return exchange.Answer(Missing());
    THttpAnswer answer = MakeAnswer(200, file->Content, file->ContentType);
    answer.AddHeader("Cache-Control", "no-store");
    // Percent-encoded UTF-8 keeps quotes and line breaks out of the header and other alphabets
    // intact: listă.txt becomes list%C4%83.txt.
    answer.AddHeader("Content-Disposition", QByteArray(file->IsDownload ? "attachment" : "inline") +
                                                "; filename*=UTF-8''" +
                                                QUrl::toPercentEncoding(file->Name));
    exchange.Answer(answer);
}

/// Tells a page where to connect: to the session that it had, or to a new one.
void TWebServer::TServer::OpenPlace(THttpExchange& exchange) {
    const THttpRequest& request = exchange.Request;
    if (!request.IsFromOwnPage())
        return exchange.Answer(Refusal());
    QString browser = request.Cookie(CookieName);
    // A body that isn't JSON, or has no session, gives an empty key and so counts as a wish for a
    // new place.
    const QString key = QJsonDocument::fromJson(request.Body)["session"].toString();
    QJsonObject reply{{"server", Start}};
    // Takes reply and browser by reference, so both must be complete before it is called.
    const auto answer = [&](const QString& state) {
        reply["state"] = state;
        THttpAnswer answer = MakeAnswer(200, QJsonDocument(reply).toJson(QJsonDocument::Compact),
                                        "application/json");
        answer.AddHeader("Cache-Control", "no-store");
        if (state == "new")
            answer.AddHeader(
                "Set-Cookie",
                (CookieName + "=" + browser + "; Path=/; HttpOnly; SameSite=Strict").toLatin1());
        exchange.Answer(answer);
    };
    // With a key the answer is known or gone, without a new place; for that the page has to ask
    // again without one. An unknown key and another browser's session look the same.
    if (!key.isEmpty()) {
        const TPlace* known = Places.FindByKey(key);
        if (!IsOwner(request, known))
            return answer("gone");
        reply["socket"] = known->SocketPath();
        return answer("known");
    }
    // Ends in \z because $ would also match ahead of a final line break.
    static const QRegularExpression token("^[0-9a-f]{32}\\z");
    if (!browser.contains(token)) // it goes back into a header
        browser = RandomToken();
    const TPlace* place = Places.Open(request.Address, browser);
    if (!place)
        return answer("full");
    // Frees a place that no window has connected to. It holds the number, not the pointer, as the
    // place may be gone by then.
    Http->Later(ConnectPatience, [this, number = place->Number] {
        if (const TPlace* place = Places.Find(number); place && !place->Thread)
            Places.Remove(number);
    });
    reply["session"] = place->Key;
    reply["socket"] = place->SocketPath();
    answer("new");
}

void TWebServer::TServer::Connect(THttpExchange& exchange) {
    const THttpRequest& request = exchange.Request;
    TPlace* place = FindWindow(request);
    if (!place || !request.IsFromOwnPage())
        return exchange.Answer(Refusal());
    if (place->Thread && place->Thread->IsBehind())
        return exchange.Answer(Busy());

    // Upgrade wants its handlers before the socket and perhaps the thread exist, so they share
    // this and it is filled in afterwards. The socket is held weakly, or it would keep itself
    // alive through its own handlers.
    struct TLink {
        std::weak_ptr<TWebSocket> Socket;
        std::shared_ptr<TSessionThread> Thread;
    };
    const auto link = std::make_shared<TLink>();
    const auto socket = exchange.Upgrade({
        .Message =
            [link](const QByteArray& text) {
                const auto sender = link->Socket.lock();
                // Answered here rather than by the session's thread, so a busy module doesn't make
                // the connection look dead.
                if (text == "alive") // the page wants to know whether the connection stands
                    return sender->Send(text);
                if (link->Thread->IsBehind())
                    return sender->Close(); // the page comes back, and sends it again
                link->Thread->Receive(sender, text);
            },
        .Closed =
            [this, link, number = place->Number](bool left) {
                link->Thread->Disconnect(link->Socket.lock(), left);
                // Looked up again by number, since the place may have been removed while the
                // connection stood.
                if (TPlace* place = Places.Find(number)) {
                    place->Sockets--;
                    place->LastSeen = TPlace::TClock::now();
                }
            },
    });
    if (!socket)
        return exchange.Answer(Refusal());
    // Comes after the upgrade, so a failed handshake starts no thread. Further connections to the
    // place find the thread running.
    if (!place->Thread)
        StartSession(*place, request);
    // Matched by the decrement in Closed. The link must be complete before a handler runs, as they
    // use its thread unchecked.
    place->Sockets++;
    link->Socket = socket;
    link->Thread = place->Thread;
    link->Thread->Connect(socket);
}

void TWebServer::TServer::StartSession(TPlace& place, const THttpRequest& request) {
    const int number = place.Number;
    // Counted before the thread exists, so that a session that ends at once can't bring the count
    // below zero.
    SessionCount++;
    place.Thread = std::make_shared<TSessionThread>(
        TSession::TStart{.Address = request.Address,
                         .Cookies = request.Cookies(),
                         .UploadAddress = QString("/upload/%1/%2/").arg(number).arg(place.Key),
                         .Files = place.Files,
                         .Options = Options,
                         .Pace = Pace,
                         .Ended = {}},
        MakeModule, [this, number] {
            // Called when the session ends. The removal is passed on to the network thread, which
            // owns the places.
            SessionCount--;
            Http->Later(0, [this, number] { Places.Remove(number); });
        });
}

// Asked with a request's head, to limit its body. Only a window with the right cookie and key,
// whose session takes uploads, gets MaxUpload; all else has to fit into 4096 bytes, even if
// TakeFile will refuse it.
qint64 TWebServer::TServer::BodyLimit(const THttpRequest& request) {
    const TPlace* place = request.Path.startsWith("/upload/") ? FindWindow(request) : nullptr;
    return place && place->Files->TakesUploads() ? Options.MaxUpload : MaxBody;
}

void TWebServer::TServer::TakeFile(THttpExchange& exchange) {
    const THttpRequest& request = exchange.Request;
    // Checked again, since BodyLimit only picks a limit and refuses nothing. A place without a
    // thread hasn't been connected to yet and has no widget to take the file.
    const TPlace* place = FindWindow(request);
    if (!place || !place->Thread || !request.IsFromOwnPage())
        return exchange.Answer(Refusal());
    if (place->Thread->IsBehind())
        return exchange.Answer(Busy());
    const int widgetId = request.Path.section('/', 4, 4).toInt();
    // Decoded first and cleaned then, so that slashes written as %2F are caught too.
    const QString name = CleanFileName(
        QUrlQuery(QString::fromLatin1(request.Query)).queryItemValue("name", QUrl::FullyDecoded));
    place->Thread->ReceiveFile(widgetId, name, request.Body);
    // Says that the file was handed to the session's thread, not that the widget has dealt with
    // it.
    exchange.Answer({.Status = 204});
}

// The server

TWebServer::TWebServer(TWebOptions options, TMakeModule makeModule)
    : FServer(std::make_unique<TServer>(std::move(options), std::move(makeModule))) {
    TServer& server = *FServer;
    server.Http = std::make_unique<THttpServer>(
        THttpOptions{.Host = server.Options.Host,
                     .Port = server.Options.Port,
                     .MaxConnections = server.Options.MaxConnections,
                     .MaxRequests = server.Options.MaxRequests,
                     .BodyLimit = [&server](const auto& head) { return server.BodyLimit(head); },
                     .AllowedAddresses = server.Options.AllowedAddresses,
                     .IdleSeconds = KeepAliveSeconds,
                     .Log = [&server](const QString& text) { server.Options.Log(text, false); }},
        [&server](const auto& exchange) { server.Handle(exchange); });
    // Lets waiting requests go on, now that Http is set.
    server.HasHttp.count_down();
}

// Closes the places on the network thread and waits here for the session threads that they had.
// The network thread must keep running meanwhile, as ending sessions still call Http->Later.
// Destroying the server on the network thread would make it wait for itself.
TWebServer::~TWebServer() {
    using TThreads = std::vector<std::shared_ptr<TSessionThread>>;
    // A packaged_task can't be copied; the shared pointer lets a function that can be copied carry
    // it.
    const auto close = std::make_shared<std::packaged_task<TThreads()>>(
        [this] { return FServer->Places.Close(); });
    auto ending = close->get_future();
    FServer->Http->Later(0, [close] { (*close)(); });
    for (const auto& thread : ending.get())
        thread->Wait();
}

// The port in use, which differs from the option when that is 0.
int TWebServer::Port() const {
    return FServer->Http->Port();
}

int TWebServer::SessionCount() const {
    return FServer->SessionCount;
}
