/*
 * Passes JSON messages between the program and an agent that the browser connects to: Connect sets
 * the address, Receive takes the browser's reports, and Send works once one of them has said
 * "connected".
 */
#include "platform/web/widgets/agent.h"

TWebAgent::TWebAgent(const QString& name) : TWebWidget("agent", name) {}

void TWebAgent::Connect(const QString& host, int port) {
    if (Text("host") == host && Get("port") == port)
        return;
    // A new address counts as unconnected until the browser reports, so Send refuses meanwhile.
    FConnected = false;
    FReason.clear();
    Set("host", host);
    Set("port", port);
}

bool TWebAgent::Send(const QJsonObject& message) {
    if (FConnected)
        Act("agentSend", {{"message", message}});
    return FConnected;
}

void TWebAgent::Receive(const QString& event, const QJsonObject& details) {
    if (event == "message") {
        if (OnMessage)
            OnMessage(details["message"].toObject());
    } else if (event == "connection") {
        FConnected = details["connected"].toBool();
        FReason = details["reason"].toString().left(500);
        if (OnConnection)
            OnConnection();
    } else {
        TWebWidget::Receive(event, details);
    }
}
