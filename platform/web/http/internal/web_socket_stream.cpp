/*
 * Runs an accepted WebSocket: one loop reads texts and passes them to the owner, another writes
 * queued texts one after the other. Send and Close only post to the stream's executor, where the
 * queue and the flags are used without a lock. Close lets the queue drain before it sends the
 * closing frame. Errors, broken rules, an overfull queue and a lost seat all lead to End, which
 * tells the owner once.
 */
#include "platform/web/http/internal/web_socket_stream.h"

#include <atomic>
#include <boost/asio/post.hpp>
#include <boost/beast/core/flat_buffer.hpp>
#include <boost/beast/websocket/stream.hpp>
#include <deque>

namespace asio = boost::asio;
namespace beast = boost::beast;
namespace websocket = beast::websocket;

namespace {

constexpr size_t MostWaiting = 1000; ///< messages that a client doesn't read

class TWebSocketStream : public TWebSocket, public std::enable_shared_from_this<TWebSocketStream> {
public:
    TWebSocketStream(beast::tcp_stream stream, TWebSocketEvents events,
                     std::unique_ptr<TSeats::TSeat> seat)
        : FStream(std::move(stream)), FEvents(std::move(events)), FSeat(std::move(seat)) {}

    void Accept(const beast::http::request<beast::http::string_body>& request) {
        // The WebSocket layer has its own timeouts, set below, and the stream's deadline from the
        // HTTP phase would interfere with them.
        beast::get_lowest_layer(FStream).expires_never();
        websocket::stream_base::timeout patience{};
        patience.handshake_timeout = std::chrono::seconds(10);
        patience.idle_timeout = std::chrono::seconds(30);
        // A quiet client is pinged and stays connected if it replies. Only one that has gone
        // silent runs into the idle timeout.
        patience.keep_alive_pings = true;
        FStream.set_option(patience);
        FStream.read_message_max(size_t(FEvents.MaxMessage));
        FStream.async_accept(request, [self = shared_from_this()](const beast::error_code& error) {
            if (error)
                return self->End();
            self->FAccepted = true;
            self->Read();
            // Sends what was queued during the handshake, or closes if Close came in the meantime.
            self->Write();
        });
    }

    void Send(const QByteArray& text) override {
        asio::post(FStream.get_executor(), [self = shared_from_this(), text] {
            if (self->FEnded || self->FClosing)
                return;
            self->FWaiting.push_back(text);
            self->FWaitingBytes += text.size();
            // The text being written counts too. A client that doesn't keep up is cut off, so its
            // queue can't grow without bound.
            if (self->FWaitingBytes > self->FEvents.MaxWaiting ||
                self->FWaiting.size() > MostWaiting)
                return self->End();
            // With more than one text a write is already under way, and its callback goes on with
            // the queue. Two writes at once aren't allowed on a stream.
            if (self->FWaiting.size() == 1)
                self->Write();
        });
    }

    void Close() override {
        // Set in the caller's thread, so messages are held back even before the posted part runs.
        FIsDeaf = true;
        asio::post(FStream.get_executor(), [self = shared_from_this()] {
            if (self->FEnded || std::exchange(self->FClosing, true))
                return;
            // The client may take its time to finish the close, so its seat can be given to
            // others. The plain pointer is enough because the seat is owned by this socket.
            self->FSeat->Offer([socket = self.get()] { socket->End(); });
            // Otherwise the write under way reaches the empty queue later and closes then.
            if (self->FWaiting.empty())
                self->Write();
        });
    }

private:
    void Read() {
        FStream.async_read(FBuffer, [self = shared_from_this()](const beast::error_code& error,
                                                                size_t) {
            // Binary messages aren't supported and end the socket just as errors do.
            if (error || self->FEnded || !self->FStream.got_text())
                return self->End();
            const auto data = self->FBuffer.cdata();
            const QByteArray text(static_cast<const char*>(data.data()), qsizetype(data.size()));
            self->FBuffer = {}; // one large message doesn't hold memory for good
            if (!self->FIsDeaf)
                self->FEvents.Message(text);
            self->Read();
        });
    }

    void Write() {
        if (!FAccepted || FEnded)
            return;
        if (FWaiting.empty()) {
            if (FClosing)
                FStream.async_close(
                    websocket::close_code::normal,
                    [self = shared_from_this()](const beast::error_code&) { self->End(); });
            return;
        }
        FStream.text(true);
        // The text must stay at the front until it is written. Adding to the end of a deque
        // doesn't move it.
        const QByteArray& text = FWaiting.front();
        FStream.async_write(asio::buffer(text.constData(), size_t(text.size())),
                            [self = shared_from_this()](const beast::error_code& error, size_t) {
                                if (error)
                                    return self->End();
                                self->FWaitingBytes -= self->FWaiting.front().size();
                                self->FWaiting.pop_front();
                                self->Write();
                            });
    }

    void End() {
        const auto self = shared_from_this(); // the owner may let go of it when it is told
        if (std::exchange(FEnded, true))
            return;
        // True when the client's closing frame carried code 1001, as browsers send when the page
        // is left.
        const bool left = FStream.reason().code == websocket::close_code::going_away;
        beast::get_lowest_layer(FStream).close();
        FSeat.reset();
        const auto closed = std::move(FEvents.Closed);
        // Drops whatever the callbacks hold on to, which could otherwise keep owner and socket
        // alive through each other. Closed was moved out before and is called last, when the state
        // is final.
        FEvents = {};
        if (closed)
            closed(left);
    }

    websocket::stream<beast::tcp_stream> FStream;
    TWebSocketEvents FEvents;
    std::unique_ptr<TSeats::TSeat> FSeat; ///< until it has ended
    beast::flat_buffer FBuffer;
    std::deque<QByteArray> FWaiting; ///< the first one is being written
    qint64 FWaitingBytes = 0;
    bool FAccepted = false;
    std::atomic<bool> FIsDeaf = false; ///< from the moment of Close
    bool FClosing = false;
    bool FEnded = false;
};

} // namespace

std::shared_ptr<TWebSocket>
AcceptWebSocket(beast::tcp_stream stream,
                const beast::http::request<beast::http::string_body>& request,
                TWebSocketEvents events, std::unique_ptr<TSeats::TSeat> seat) {
    const auto socket =
        std::make_shared<TWebSocketStream>(std::move(stream), std::move(events), std::move(seat));
    socket->Accept(request);
    return socket;
}
