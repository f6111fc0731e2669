#pragma once

#include "platform/web/http/http_server.h"
#include "platform/web/http/internal/seats.h"

#include <boost/asio/ip/tcp.hpp>

/// What all connections of a server share, on its network thread.
struct THttpServing {
    THttpOptions Options;
    THttpServer::THandler Handler;
    TSeats Seats;
    int Requests = 0; ///< that wait for an answer
};

/// Reads requests and answers them until the connection ends.
void ServeConnection(boost::asio::ip::tcp::socket socket, const QString& address,
                     THttpServing& serving);
