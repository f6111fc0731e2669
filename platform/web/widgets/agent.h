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

    /// False when the agent is away: users want to know, since nothing was sent.
    [[nodiscard]] bool Send(const QJsonObject& message);

    std::function<void(const QJsonObject&)> OnMessage;
    std::function<void()> OnConnection; ///< it came or went
    /// What is missing while there is no connection, in the user's language.
    const QString& Reason() const { return FReason; }

protected:
    void Receive(const QString& event, const QJsonObject& details) override;

private:
    bool FConnected = false;
    QString FReason;
};
