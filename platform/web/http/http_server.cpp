/*
 * Accepts TCP connections on one network thread and hands each admitted one to ServeConnection,
 * with the shared options, handler and seats. The constructor opens the port and queues the first
 * accept on the caller's thread, then starts the thread that runs the context. From there Accept
 * re-arms itself, Welcome checks the peer, and errors raised by handlers are logged. The
 * destructor stops the context and joins the thread before the state goes.
 */
#include "platform/web/http/http_server.h"

#include "platform/base/errors.h"
#include "platform/web/http/internal/connection.h"

#include <QHostAddress>

#include <boost/asio/ip/tcp.hpp>
#include <boost/asio/ip/v6_only.hpp>
#include <boost/asio/steady_timer.hpp>
#include <thread>

namespace asio = boost::asio;
using asio::ip::tcp;

namespace {

constexpr int SendBuffer = 64 * 1024;

// An entry that doesn't parse has a negative prefix length and admits nobody.
bool IsAllowed(const QString& address, const QStringList& allowed) {
    QHostAddress peer(address);
    bool isMapped = false; // an IPv4 client of a socket that serves both
    const QHostAddress v4(peer.toIPv4Address(&isMapped));
    if (isMapped)
        peer = v4;
    return std::any_of(allowed.begin(), allowed.end(), [&](const QString& entry) {
        const auto network = QHostAddress::parseSubnet(entry.trimmed());
        return network.second >= 0 && peer.isInSubnet(network);
    });
}

} // namespace

struct THttpServer::TNetwork {
    THttpServing Serving; ///< connections that the context still holds read it when they go
    asio::io_context Context{1};
    // Keeps run() from returning while nothing is queued.
    asio::executor_work_guard<asio::io_context::executor_type> Work{Context.get_executor()};
    tcp::acceptor Acceptor{Context};
    asio::steady_timer Pause{Context};
    std::thread Thread;

    void Listen() {
        const THttpOptions& options = Serving.Options;
        // Only 0 to 65535 survive the conversion: 70000 would become 4464.
        if (options.Port != quint16(options.Port))
            throw Exception(QString("There is no port %1").arg(options.Port));
        const std::string host = options.Host.isEmpty() ? "::" : options.Host.toStdString();
        boost::system::error_code error;
        tcp::endpoint endpoint(asio::ip::make_address(host, error), quint16(options.Port));
        if (!error && options.Host.isEmpty() && !Open(endpoint)) // a machine without IPv6
            endpoint = tcp::endpoint(tcp::v4(), quint16(options.Port));
        // Still open if the first try worked, because a failed Open closes the acceptor.
        if (!error && (Acceptor.is_open() || Open(endpoint)))
            return;
        throw Exception(
            QString("The port %1 can't be opened: it is in use, or not allowed").arg(options.Port));
    }

    bool Open(const tcp::endpoint& endpoint) {
        boost::system::error_code error;
        const auto failed = [&] {
            if (error)
                Acceptor.close();
            return bool(error);
        };
        Acceptor.open(endpoint.protocol(), error);
        if (failed())
            return false;
        // Lets the IPv6 socket take IPv4 clients too; it has to be set before bind. A failure here
        // is overwritten by the next call and doesn't count.
        if (endpoint.protocol() == tcp::v6())
            Acceptor.set_option(asio::ip::v6_only(false), error);
        Acceptor.set_option(asio::socket_base::reuse_address(true), error);
        Acceptor.bind(endpoint, error);
        if (failed())
            return false;
        Acceptor.listen(asio::socket_base::max_listen_connections, error);
        return !failed();
    }

    void Accept() {
        Acceptor.async_accept([this](const boost::system::error_code& error, tcp::socket socket) {
            if (error == asio::error::operation_aborted)
                return;
            if (!error) {
                // Re-armed first, so that an exception in Welcome can't end the accepting.
                Accept();
                return Welcome(std::move(socket));
            }
            Log(error.message());
            Pause.expires_after(std::chrono::milliseconds(200)); // out of file handles, mostly
            Pause.async_wait([this](const boost::system::error_code& stop) {
                if (!stop)
                    Accept();
            });
        });
    }

    // Returning without ServeConnection destroys the socket and so closes it. The address is
    // checked before MakeRoom, so no room is made for a refused client.
    void Welcome(tcp::socket socket) {
        boost::system::error_code error;
        const auto peer = socket.remote_endpoint(error).address();
        if (error)
            return;
        socket.set_option(tcp::no_delay(true), error);
        // It would grow to megabytes for each client that doesn't read.
        socket.set_option(asio::socket_base::send_buffer_size(SendBuffer), error);
        const bool isMapped = peer.is_v6() && peer.to_v6().is_v4_mapped();
        const QString address = QString::fromStdString(
            isMapped ? asio::ip::make_address_v4(asio::ip::v4_mapped, peer.to_v6()).to_string()
                     : peer.to_string());
        const QStringList& allowed = Serving.Options.AllowedAddresses;
        if ((allowed.isEmpty() || IsAllowed(address, allowed)) &&
            Serving.Seats.MakeRoom(Serving.Options.MaxConnections))
            ServeConnection(std::move(socket), address, Serving);
    }

    /// What one connection raises ends no other.
    void Run() {
        // An exception leaves run(), which may be called again; the loop ends once the destructor
        // has stopped the context.
        while (!Context.stopped())
            try {
                Context.run();
            } catch (const std::exception& error) {
                Log(error.what());
            }
    }

    void Log(const std::string& error) const {
        if (Serving.Options.Log)
            Serving.Options.Log("Network: " + QString::fromStdString(error));
    }
};

THttpServer::THttpServer(THttpOptions options, THandler handler)
    : FNetwork(std::make_unique<TNetwork>()) {
    options.AllowedAddresses.removeIf([](const QString& line) { return line.trimmed().isEmpty(); });
    FNetwork->Serving.Options = std::move(options);
    FNetwork->Serving.Handler = std::move(handler);
    // Raises before the thread exists, so a failure leaves nothing to join.
    FNetwork->Listen();
    FNetwork->Accept();
    FNetwork->Thread = std::thread([this] { FNetwork->Run(); });
}

THttpServer::~THttpServer() {
    // Stopped before the join, which would otherwise wait for ever on the work guard. Not for the
    // network thread, which can't join itself.
    FNetwork->Context.stop();
    FNetwork->Thread.join();
}

// Asks the socket, so that port 0 gives the number the system chose.
int THttpServer::Port() const {
    return FNetwork->Acceptor.local_endpoint().port();
}

void THttpServer::Later(int milliseconds, std::function<void()> run) {
    if (milliseconds == 0)
        return asio::post(FNetwork->Context, std::move(run));
    auto timer = std::make_shared<asio::steady_timer>(FNetwork->Context,
                                                      std::chrono::milliseconds(milliseconds));
    // The handler owns its timer; otherwise the timer would go at the end of this function and
    // cancel the wait. What is still waiting when the server stops never runs.
    timer->async_wait([timer, run = std::move(run)](const boost::system::error_code& error) {
        if (!error)
            run();
    });
}
