/*
 * Serves one TCP connection as a loop of asynchronous steps: read a header, choose a body limit
 * from it, read the body, hand the request to the handler, write the answer and start over if the
 * client keeps the connection alive. Each pending step holds a shared pointer to the connection,
 * and so does the exchange given to the handler, so the connection is freed once nothing is
 * pending and nobody can answer any more. The seat is on offer while the client has to act, and
 * withdrawn while the handler owes an answer. An upgrade ends the loop by moving the stream and
 * the seat into a WebSocket.
 */
#include "platform/web/http/internal/connection.h"

#include "platform/web/http/internal/web_socket_stream.h"

#include <QUrl>

#include <atomic>
#include <boost/asio/post.hpp>
#include <boost/beast/core/flat_buffer.hpp>
#include <boost/beast/http.hpp>
#include <boost/beast/websocket/rfc6455.hpp>

namespace asio = boost::asio;
namespace beast = boost::beast;
namespace http = beast::http;

namespace {

constexpr auto HeaderPatience = std::chrono::seconds(20);
// Bounds the reading of a whole body and, separately, the writing of a whole answer. It isn't
// renewed by progress in between.
constexpr auto BodyPatience = std::chrono::minutes(3);
constexpr quint32 HeaderLimit = 64 * 1024; // cookies of many grids

std::string_view View(beast::string_view text) {
    return {text.data(), text.size()};
}

QByteArray Bytes(beast::string_view text) {
    return {text.data(), qsizetype(text.size())};
}

class TConnection : public std::enable_shared_from_this<TConnection> {
public:
    // The seat is built from FAddress, not from the parameter, which has been moved from by then.
    // This relies on FAddress being declared before FSeat.
    TConnection(asio::ip::tcp::socket socket, QString address, THttpServing& serving)
        : FStream(std::move(socket)), FAddress(std::move(address)), FServing(serving),
          FSeat(std::make_unique<TSeats::TSeat>(serving.Seats, FAddress)) {}

    void ReadHeader(std::chrono::seconds patience) {
        OfferSeat();
        // A parser serves a single message, so each request gets a new one. FBuffer stays, as it
        // may already hold the start of the next request.
        FParser.emplace();
        FParser->header_limit(HeaderLimit);
        // The library's default limit would already judge the declared length here, before
        // ReadBody can choose the limit that fits this request.
        FParser->body_limit(boost::none);
        FStream.expires_after(patience);
        http::async_read_header(
            FStream, FBuffer, *FParser,
            [self = shared_from_this()](const beast::error_code& error, size_t) {
                // Only a client that sent something malformed or too long gets an answer. After a
                // timeout or a disconnect no new step starts, which releases the connection.
                if (error == http::error::header_limit)
                    self->Refuse(431);
                else if (error.category() == http::make_error_code({}).category() &&
                         error != http::error::end_of_stream &&
                         error != http::error::partial_message)
                    self->Refuse(400);
                else if (!error)
                    self->ReadBody();
            });
    }

    void Answer(const THttpAnswer& answer) {
        // Refusals, also the 503 for too many requests, come here without having been counted, so
        // only a counted request may lower the number.
        if (FWaits)
            FServing.Requests--;
        FWaits = false;
        OfferSeat();
        // All who ask for a file share its bytes, however slowly they read.
        auto response = std::make_shared<http::response<http::span_body<const char>>>();
        response->version(11);
        response->result(unsigned(answer.Status));
        if (!answer.Body.isEmpty())
            response->set(http::field::content_type, answer.ContentType.toStdString());
        for (const auto& [name, value] : answer.Headers)
            response->insert(name.toStdString(), value.toStdString());
        response->keep_alive(FKeepAlive);
        // These two statuses have no body by definition. A HEAD request gets the length but not
        // the bytes: for a file of 1200 bytes it reads a length of 1200 and then nothing.
        if (answer.Status != 204 && answer.Status != 304) {
            response->content_length(size_t(answer.Body.size()));
            if (!FIsHead)
                response->body() = {answer.Body.constData(), size_t(answer.Body.size())};
        }
        FStream.expires_after(BodyPatience);
        // The response only points to the bytes. The callback therefore holds both the response
        // and a reference to the array until the write is over.
        http::async_write(FStream, *response,
                          [self = shared_from_this(), response,
                           body = answer.Body](const beast::error_code& error, size_t) {
                              // The next request is read only after this answer is written, so
                              // answers keep the order of the requests. Between requests the idle
                              // time applies instead of HeaderPatience.
                              if (!error && self->FKeepAlive)
                                  self->ReadHeader(
                                      std::chrono::seconds(self->FServing.Options.IdleSeconds));
                              else
                                  self->FStream.close();
                          });
    }

    // The request no longer counts as waiting once it is a WebSocket. Stream and seat are moved
    // out, so nothing else may be done with this connection afterwards.
    std::shared_ptr<TWebSocket> Upgrade(TWebSocketEvents events) {
        FServing.Requests--;
        FWaits = false;
        return AcceptWebSocket(std::move(FStream), FParser->get(), std::move(events),
                               std::move(FSeat));
    }

    bool AsksForWebSocket() const { return beast::websocket::is_upgrade(FParser->get()); }
    auto Executor() { return FStream.get_executor(); }

private:
    /// While it is the client's turn.
    void OfferSeat() {
        // The plain `this` is enough, because the seat belongs to the connection and withdraws its
        // offer when destroyed. Closing the stream makes the pending step fail, and that lets go
        // of the connection.
        FSeat->Offer([this] { FStream.close(); });
    }

    void ReadBody() {
        THttpRequest head = Request();
        const qint64 limit = FServing.Options.BodyLimit ? FServing.Options.BodyLimit(head)
                                                        : FServing.Options.MaxBody;
        // A declared length is refused before any of the body is read. With a limit of 100, a
        // length of 101 gets 413 here, while a chunked body declares none, counts as 0 and is
        // caught in ReadRest.
        if (FParser->content_length().value_or(0) > quint64(limit))
            return Refuse(413);
        FParser->body_limit(quint64(limit));
        // The client holds its body back until it is told to go on. This comes after the check
        // above, so that a body that is too long isn't even sent.
        if (View(FParser->get()[http::field::expect]) == "100-continue") {
            auto goOn =
                std::make_shared<http::response<http::empty_body>>(http::status::continue_, 11);
            http::async_write(
                FStream, *goOn,
                [self = shared_from_this(), goOn](const beast::error_code& error, size_t) {
                    if (!error)
                        self->ReadRest();
                });
            return;
        }
        ReadRest();
    }

    void ReadRest() {
        FStream.expires_after(BodyPatience);
        http::async_read(FStream, FBuffer, *FParser,
                         [self = shared_from_this()](const beast::error_code& error, size_t) {
                             // Other errors end the connection without an answer, for instance
                             // when the data between chunks outgrows FBuffer.
                             if (error == http::error::body_limit)
                                 self->Refuse(413);
                             else if (!error)
                                 self->Handle();
                         });
    }

    void Handle();

    /// Nothing further is read from somebody who doesn't keep to the rules.
    void Refuse(int status) {
        // The rest of a refused body may still be on its way and would be taken for the next
        // request if the connection went on.
        FKeepAlive = false;
        Answer({.Status = status, .Body = "Not accepted.\n"});
    }

    // Also called before the body is read, so Body is left for Handle to fill.
    THttpRequest Request() const {
        const auto& message = FParser->get();
        const QByteArray target = Bytes(message.target());
        const qsizetype question = target.indexOf('?');
        THttpRequest request;
        request.Method = Bytes(message.method_string());
        // The target is split before it is decoded, so an encoded question mark stays in the path.
        // "/a%20b?y=%2F" gives the path "/a b" and the query "y=%2F", which stays encoded.
        request.Path = QUrl::fromPercentEncoding(question < 0 ? target : target.left(question));
        request.Query = question < 0 ? QByteArray() : target.mid(question + 1);
        request.Address = FAddress;
        for (const auto& field : message) {
            // Names are in lower case for lookup. Repeated fields are joined: the cookies "A=b"
            // and "C=d" in two lines become "A=b; C=d".
            QByteArray& value = request.Headers[Bytes(field.name_string()).toLower()];
            value += (value.isEmpty() ? QByteArray() : QByteArray("; ")) + Bytes(field.value());
        }
        return request;
    }

    beast::tcp_stream FStream;
    QString FAddress;
    THttpServing& FServing;
    std::unique_ptr<TSeats::TSeat> FSeat;        ///< until a WebSocket takes it over
    beast::flat_buffer FBuffer{2 * HeaderLimit}; ///< also bounds what stands between chunks
    std::optional<http::request_parser<http::string_body>> FParser;
    bool FKeepAlive = false;
    bool FIsHead = false;
    // Whether this connection is counted in FServing.Requests.
    bool FWaits = false;
};

// The handler's handle on one request. It can be answered or upgraded once, and if the last
// reference goes without either, the client gets a 500.
class TExchange : public THttpExchange {
public:
    TExchange(THttpRequest request, std::shared_ptr<TConnection> connection)
        : THttpExchange(std::move(request)), FConnection(std::move(connection)) {}
    ~TExchange() override {
        if (!FAnswered)
            Answer({.Status = 500, .Body = "No answer.\n"});
    }

    void Answer(const THttpAnswer& answer) override {
        // Whoever sets the flag first answers, and later calls do nothing.
        if (FAnswered.exchange(true))
            return;
        // The connection is never freed in another thread.
        const auto executor = FConnection->Executor();
        asio::post(executor,
                   [connection = std::move(FConnection), answer] { connection->Answer(answer); });
    }

    std::shared_ptr<TWebSocket> Upgrade(TWebSocketEvents events) override {
        // The flag is looked at first because Answer moves FConnection away. It is set last, so a
        // request that asks for no WebSocket can still be answered normally.
        if (FAnswered || !FConnection->AsksForWebSocket() || FAnswered.exchange(true))
            return nullptr;
        return FConnection->Upgrade(std::move(events));
    }

private:
    std::shared_ptr<TConnection> FConnection;
    std::atomic<bool> FAnswered = false;
};

void TConnection::Handle() {
    FKeepAlive = FParser->get().keep_alive();
    FIsHead = FParser->get().method() == http::verb::head;
    if (FServing.Requests >= FServing.Options.MaxRequests)
        return Answer({.Status = 503, .Body = "Too busy.\n", .Headers = {{"Retry-After", "1"}}});
    FServing.Requests++;
    FWaits = true;
    FSeat->Keep();
    // The handler may take as long as it likes, since the deadline is only for the client.
    FStream.expires_never();
    THttpRequest request = Request();
    const std::string& body = FParser->get().body();
    request.Body = QByteArray(body.data(), qsizetype(body.size()));
    const auto exchange = std::make_shared<TExchange>(std::move(request), shared_from_this());
    try {
        FServing.Handler(exchange);
    } catch (const std::exception& error) {
        if (FServing.Options.Log)
            FServing.Options.Log("Request: " + QString::fromUtf8(error.what()));
        // Without effect if the handler had already answered before it threw.
        exchange->Answer({.Status = 500, .Body = "Failed.\n"});
    }
}

} // namespace

void ServeConnection(asio::ip::tcp::socket socket, const QString& address, THttpServing& serving) {
    std::make_shared<TConnection>(std::move(socket), address, serving)->ReadHeader(HeaderPatience);
}
