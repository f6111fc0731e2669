#include "platform/web/web_server.h"

#include "platform/web/http/http_server.h"
#include "platform/web/internal/assets.h"
#include "platform/web/internal/session_thread.h"

#include <QFileInfo>
#include <QJsonDocument>
#include <QUrl>
#include <QUrlQuery>

#include <future>

namespace {

constexpr int ConnectPatience = 30'000; ///< from the address of a session to its first connection
constexpr int MostExpected = 1000;      ///< sessions with an address that nobody has connected to
constexpr int MostWaiting = 100;        ///< messages of a browser that its session hasn't come to

/// With the headers that every answer has.
THttpAnswer MakeAnswer(int status, const QByteArray& body, const QByteArray& type = "text/plain") {
    THttpAnswer answer{.Status = status, .ContentType = type, .Body = body};
    answer.AddHeader("X-Content-Type-Options", "nosniff");
    answer.AddHeader("X-Frame-Options", "SAMEORIGIN");
    answer.AddHeader("Referrer-Policy", "no-referrer");
    return answer;
}

THttpAnswer Refusal() {
    return MakeAnswer(403, "Not accepted.\n");
}

THttpAnswer Missing() {
    return MakeAnswer(404, "Not found.\n");
}

/// Scripts come from the program alone. WebSockets may lead to other hosts, for agents.
constexpr char ContentPolicy[] =
    "default-src 'none'; script-src 'self'; style-src 'self'; font-src 'self'; img-src 'self'; "
    "media-src blob:; frame-src 'self'; connect-src 'self' ws: wss:; manifest-src 'self'; "
    "base-uri 'none'; form-action 'none'; frame-ancestors 'none'";

QString CleanFileName(const QString& name) {
    QString clean = QFileInfo(QString(name).replace('\\', '/')).fileName();
    clean.removeIf([](QChar c) { return c.category() == QChar::Other_Control; });
    return clean == "." || clean == ".." || clean.isEmpty() ? "file" : clean.right(200);
}

} // namespace

struct TWebServer::TServer {
    /// A browser window's place on the server.
    struct TPlace {
        QString Key;     ///< only the window knows it
        QString Browser; ///< the secret of the browser's cookie
        QString Address;
        std::shared_ptr<TSessionFiles> Files;
        std::shared_ptr<TSessionThread> Thread = nullptr; ///< null until the browser connects
    };

    TServer(TWebOptions options, TMakeModule makeModule)
        : Options(std::move(options)), MakeModule(std::move(makeModule)),
          CookieName(QString("plant_web_%1").arg(Options.Port)) {
        if (!Options.Log)
            Options.Log = [](const QString&, bool) {};
    }

    TWebOptions Options;
    const TMakeModule MakeModule;
    const QString CookieName;
    const QString Start = RandomToken(); ///< tells browsers whether the server has been restarted
    std::atomic<int> SessionCount = 0;

    // For the network thread
    QHash<int, TPlace> Places; ///< by number, which stands in addresses
    int LastNumber = 0;
    std::unique_ptr<THttpServer> Http;

    void Handle(const std::shared_ptr<THttpExchange>& exchange);
    void ServeAsset(THttpExchange& exchange, const QByteArray& name) const;
    void ServeFile(THttpExchange& exchange);
    void OpenPlace(THttpExchange& exchange);
    void Connect(THttpExchange& exchange);
    void TakeFile(THttpExchange& exchange);
    qint64 BodyLimit(const THttpRequest& request);

    TPlace* FindPlace(const THttpRequest& request);
    void StartSession(int number, const THttpRequest& request);
};

// Requests

void TWebServer::TServer::Handle(const std::shared_ptr<THttpExchange>& exchange) {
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
    answer.AddHeader("Cache-Control", isPage ? "no-store" : "public, max-age=31536000, immutable");
    if (isPage) {
        answer.AddHeader("Content-Security-Policy", ContentPolicy);
        answer.Body.replace("{title}", Options.Title.toHtmlEscaped().toUtf8());
    }
    exchange.Answer(answer);
}

/// The place that the path names by its number, if the request comes from its browser.
TWebServer::TServer::TPlace* TWebServer::TServer::FindPlace(const THttpRequest& request) {
    const auto place = Places.find(request.Path.section('/', 2, 2).toInt());
    const bool isRight = place != Places.end() && place->Address == request.Address &&
                         place->Browser == request.Cookie(CookieName);
    return isRight ? &*place : nullptr;
}

void TWebServer::TServer::ServeFile(THttpExchange& exchange) {
    const TPlace* place = FindPlace(exchange.Request);
    const QString token = exchange.Request.Path.section('/', 3, 3);
    const auto file = place ? place->Files->Find(token) : std::nullopt;
    if (!file)
        return exchange.Answer(Missing());
    THttpAnswer answer = MakeAnswer(200, file->Content, file->ContentType);
    answer.AddHeader("Cache-Control", "no-store");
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
    const QString key = QJsonDocument::fromJson(request.Body)["session"].toString();
    QJsonObject reply{{"server", Start}};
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
    if (!key.isEmpty()) {
        const auto known = std::find_if(Places.begin(), Places.end(), [&](const TPlace& place) {
            return place.Key == key && place.Browser == browser && place.Address == request.Address;
        });
        reply["socket"] =
            known == Places.end() ? QString() : QString("/socket/%1/%2").arg(known.key()).arg(key);
        return answer(known == Places.end() ? "gone" : "known");
    }
    if (SessionCount >= Options.MaxSessions ||
        Places.size() >= qsizetype(Options.MaxSessions) + MostExpected)
        return answer("full");
    if (browser.size() != RandomToken().size())
        browser = RandomToken();
    const int number = ++LastNumber;
    const TPlace place{.Key = RandomToken(),
                       .Browser = browser,
                       .Address = request.Address,
                       .Files = std::make_shared<TSessionFiles>(QString("/files/%1/").arg(number))};
    Places.insert(number, place);
    Http->Later(ConnectPatience, [this, number] {
        const auto found = Places.find(number);
        if (found != Places.end() && !found->Thread)
            Places.erase(found);
    });
    reply["session"] = place.Key;
    reply["socket"] = QString("/socket/%1/%2").arg(number).arg(place.Key);
    answer("new");
}

void TWebServer::TServer::Connect(THttpExchange& exchange) {
    const THttpRequest& request = exchange.Request;
    TPlace* place = FindPlace(request);
    if (!place || !request.IsFromOwnPage() || place->Key != request.Path.section('/', 3, 3))
        return exchange.Answer(Refusal());
    if (!place->Thread && SessionCount >= Options.MaxSessions)
        return exchange.Answer(MakeAnswer(503, "No session is free.\n"));

    struct TLink {
        std::weak_ptr<TWebSocket> Socket;
        std::shared_ptr<TSessionThread> Thread;
    };
    const auto link = std::make_shared<TLink>();
    const auto socket = exchange.Upgrade({
        .Message =
            [link](const QByteArray& text) {
                const auto sender = link->Socket.lock();
                if (text == "alive") // the page wants to know whether the connection stands
                    return sender->Send(text);
                if (link->Thread->Waiting() > MostWaiting)
                    return sender->Close();
                link->Thread->Post(
                    [sender, text](TSession& session) { session.Receive(sender, text); });
            },
        .Closed =
            [link](bool left) {
                link->Thread->Post([sender = link->Socket.lock(), left](TSession& session) {
                    session.Disconnect(sender, left);
                });
            },
    });
    if (!socket)
        return exchange.Answer(Refusal());
    if (!place->Thread)
        StartSession(request.Path.section('/', 2, 2).toInt(), request);
    link->Socket = socket;
    link->Thread = place->Thread;
    link->Thread->Post([socket](TSession& session) { session.Connect(socket); });
}

void TWebServer::TServer::StartSession(int number, const THttpRequest& request) {
    TPlace& place = Places[number];
    SessionCount++;
    place.Thread = std::make_shared<TSessionThread>(
        TSession::TStart{.Address = request.Address,
                         .Cookies = request.Cookies(),
                         .UploadAddress = QString("/upload/%1/").arg(number),
                         .Files = place.Files,
                         .Options = Options,
                         .Ended = {}},
        MakeModule, [this, number] {
            SessionCount--;
            Http->Later(0, [this, number] { Places.remove(number); });
        });
}

qint64 TWebServer::TServer::BodyLimit(const THttpRequest& request) {
    const TPlace* place = request.Path.startsWith("/upload/") ? FindPlace(request) : nullptr;
    return place && place->Files->TakesUploads() ? Options.MaxUpload : 4096;
}

void TWebServer::TServer::TakeFile(THttpExchange& exchange) {
    const THttpRequest& request = exchange.Request;
    const TPlace* place = FindPlace(request);
    if (!place || !place->Thread || !request.IsFromOwnPage())
        return exchange.Answer(Refusal());
    const int widgetId = request.Path.section('/', 3, 3).toInt();
    const QString name = CleanFileName(
        QUrlQuery(QString::fromLatin1(request.Query)).queryItemValue("name", QUrl::FullyDecoded));
    place->Thread->Post([widgetId, name, content = request.Body](TSession& session) {
        session.ReceiveFile(widgetId, name, content);
    });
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
                     .Log = [&server](const QString& text) { server.Options.Log(text, false); }},
        [&server](const auto& exchange) { server.Handle(exchange); });
}

TWebServer::~TWebServer() {
    std::promise<QHash<int, TServer::TPlace>> places;
    FServer->Http->Later(0, [&] {
        FServer->Options.MaxSessions = 0; // nobody else comes in
        places.set_value(std::exchange(FServer->Places, {}));
    });
    const auto ending = places.get_future().get();
    for (const TServer::TPlace& place : ending)
        if (place.Thread)
            place.Thread->Post([](TSession& session) { session.End(TEndReason::Stopped); });
    for (const TServer::TPlace& place : ending)
        if (place.Thread)
            place.Thread->Wait();
}

int TWebServer::Port() const {
    return FServer->Http->Port();
}

int TWebServer::SessionCount() const {
    return FServer->SessionCount;
}
