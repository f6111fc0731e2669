#pragma once

#include "platform/web/widgets/widget.h"

/// A program on the user's computer, or on another one that only the browser reaches: the page
/// keeps a WebSocket to it and passes messages on. Nothing of it shows.
class TWebAgent : public TWebWidget {
public:
    explicit TWebAgent(const QString& name = {});

    /// Connects, and again whenever the connection is lost. An empty host ends it.
    void Connect(const QString& host, int port);
    bool Connected() const { return FConnected; }

    /// Raises Exception when the agent is away.
    void Send(const QJsonObject& message);

    std::function<void(const QJsonObject&)> OnMessage;
    /// The connection came or went. `reason` says what the browser lacks; empty when it can't tell.
    std::function<void(bool connected, const QString& reason)> OnConnection;

protected:
    void Receive(const QString& event, const QJsonObject& details) override;

private:
    bool FConnected = false;
};
