#pragma once

#include "platform/web/http/tests/test_client.h"

#include <QDeadlineTimer>
#include <QJsonArray>
#include <QJsonDocument>
#include <QJsonObject>

#include <map>

/// A browser's window as far as a server can tell: it speaks the client's protocol over the wire,
/// and keeps the states of the widgets that it is told.
class TWireBrowser {
public:
    static constexpr int Patience = 30'000;

    /// Opens a session. `cookies` as "A=1; B=2".
    TWireBrowser(int port, const QByteArray& cookies) : FPort(port), FHttp(port) {
        const QByteArray headers = "Origin: http://plant\r\nCookie: " + cookies;
        const auto answer = FHttp.Ask("POST", "/session", headers + "\r\n", "{}");
        FHeaders = headers + "; " +
                   answer.Head.mid(answer.Head.indexOf("plant_web_")).split(';')[0] + "\r\n";
        FPath = QJsonDocument::fromJson(answer.Body)["socket"].toString().toLatin1();
        Connect();
    }
    ~TWireBrowser() { FSocket->SendFrame(QByteArray("\x03\xE9", 2), 8); } // leaves the page

    QByteArray Heard;                                        ///< all that the server has said
    std::map<int, QJsonObject> States;                       ///< by the widgets' numbers
    std::function<void(const QJsonObject& change)> OnChange; ///< with the widget's "id"

    /// Drops the connection that there is, with what wasn't read yet.
    void Connect() {
        FSocket.emplace(FPort);
        FSocket->Upgrade(FPath, FHeaders);
        Say({{"t", "hello"}, {"isNew", FNumber == 0}, {"ratio", 1}});
        Listen(QDeadlineTimer(Patience));
    }

    /// Of the newest widget with this name.
    QJsonObject State(const QString& name) const {
        for (auto state = States.rbegin(); state != States.rend(); ++state)
            if (state->second["name"] == name)
                return state->second;
        return {};
    }

    /// Answers the message, to be said again.
    QJsonObject Send(const QJsonValue& id, const QString& event, QJsonObject message = {}) {
        message["t"] = "event";
        message["event"] = event;
        message["id"] = id;
        message["n"] = ++FNumber;
        Say(message);
        return message;
    }
    void Say(QJsonObject message) {
        message["seen"] = FSeen;
        FSocket->SendFrame(QJsonDocument(message).toJson(QJsonDocument::Compact));
    }

    /// Until the server has answered all that was sent so far; false when it doesn't.
    bool WaitForAnswer() {
        for (const int number = FNumber; FDone < number;)
            if (!Listen(QDeadlineTimer(Patience)))
                return false;
        return true;
    }

    /// Takes the server's next message; false when none comes.
    bool Listen(QDeadlineTimer until) {
        const auto text = FSocket->ReadText(int(until.remainingTime()));
        if (!text)
            return false;
        Heard += *text;
        const QJsonObject batch = QJsonDocument::fromJson(*text).object();
        FSeen = batch["n"].toInt();
        FDone = batch["done"].toInt();
        for (const QJsonValue& message : batch["m"].toArray())
            if (message["t"] == "open")
                Take(message["page"]["id"], message["page"].toObject());
            else if (message["t"] == "set")
                Take(message["id"], message["state"].toObject());
        return true;
    }

    TTestConnection::TAnswer Load(const QString& address) {
        return FHttp.Ask("GET", address.toLatin1(), FHeaders);
    }

private:
    void Take(const QJsonValue& id, QJsonObject change) {
        change["id"] = id;
        const QJsonArray children = change.take("children").toArray();
        for (auto property = change.begin(); property != change.end(); ++property)
            States[id.toInt()][property.key()] = property.value();
        if (OnChange)
            OnChange(change);
        for (const QJsonValue& child : children)
            Take(child["id"], child.toObject());
    }

    const int FPort;
    TTestConnection FHttp;
    std::optional<TTestConnection> FSocket;
    QByteArray FHeaders;
    QByteArray FPath;
    int FNumber = 0;
    int FSeen = 0;
    int FDone = 0;
};
