#pragma once

#include "platform/web/http/internal/seats.h"
#include "platform/web/http/web_socket.h"

#include <boost/beast/core/tcp_stream.hpp>
#include <boost/beast/http/message.hpp>
#include <boost/beast/http/string_body.hpp>

/// Accepts the WebSocket that the request asks for.
std::shared_ptr<TWebSocket>
AcceptWebSocket(boost::beast::tcp_stream stream,
                const boost::beast::http::request<boost::beast::http::string_body>& request,
                TWebSocketEvents events, std::unique_ptr<TSeats::TSeat> seat);
