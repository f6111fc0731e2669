#pragma once

#include <QByteArray>

#include <functional>

/// What a WebSocket tells its owner, on the network thread.
struct TWebSocketEvents {
    std::function<void(const QByteArray&)> Message; ///< a whole text message in UTF-8
    /// Called once, whoever closed it. `left` is set when the browser left the page, unset when the
    /// connection was lost.
    std::function<void(bool left)> Closed;
    qint64 MaxMessage = 1 << 20;  ///< a longer one closes the socket
    qint64 MaxWaiting = 64 << 20; ///< bytes that a slow client may leave waiting
};

/// A WebSocket of a browser. For all threads.
class TWebSocket {
public:
    virtual ~TWebSocket() = default;

    /// Sends a text message in UTF-8, after those before it.
    virtual void Send(const QByteArray& text) = 0;
    /// After what waits to be sent. Nothing more is received.
    virtual void Close() = 0;
};
