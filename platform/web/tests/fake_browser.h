/*
 * Plays the browser's side of a session within one thread. Say hands a message to TSession as JSON
 * and runs the event loop; what the session sends back comes through TSocket into Draw, which
 * keeps the messages in order and the latest state of the widgets by id. State and Take read from
 * these. A test that changes a widget directly has to run the events itself before the change
 * shows here.
 */
#pragma once

#include "platform/web/internal/session.h"

#include <QCoreApplication>
#include <QJsonDocument>

// GoogleTest calls this to print values of failed expectations. The array is needed because a
// QJsonDocument holds only an object or an array at its top.
inline void PrintTo(const QJsonValue& value, std::ostream* stream) {
    *stream << QJsonDocument(QJsonArray{value}).toJson().toStdString();
}

/// A session without a network, and what its browser knows of it.
class TFakeBrowser {
public:
    explicit TFakeBrowser(const std::function<void(TWebSession&)>& start,
                          QHash<QString, QString> cookies = {})
        : FSession({.Address = "127.0.0.1",
                    .Cookies = std::move(cookies),
                    .UploadAddress = "/upload/1/",
                    .Files = Files,
                    .Options = FOptions,
                    .Pace = FPace,
                    .Ended = [this] { HasEnded = true; }},
                   [&](TWebSession& session) {
                       start(session);
                       return std::make_unique<TWebModule>();
                   }) {
        Connect();
    }

    const std::shared_ptr<TSessionFiles> Files = std::make_shared<TSessionFiles>("/files/1/");
    QStringList Log;
    bool HasEnded = false;
    QList<QJsonObject> Messages; ///< all that came, in order
    int LastBatch = 0;
    int Done = 0;

    TWebSession& Session() { return FSession; }

    /// Connects, as a new window or one that comes back.
    void Connect(bool isNew = true) {
        FSocket = std::make_shared<TSocket>(*this);
        FSession.Connect(FSocket);
        // A new window counts from zero. One that comes back keeps its numbers, and "seen" tells
        // the session the last batch that reached it.
        if (isNew)
            FNumber = LastBatch = 0;
        Say({{"t", "hello"}, {"isNew", isNew}, {"seen", LastBatch}, {"ratio", 2}});
    }
    void Lose() { FSession.Disconnect(FSocket, false); }

    int Event(const QString& widget, const QString& event, QJsonObject details = {}) {
        details["t"] = "event";
        details["event"] = event;
        return Send(widget, details);
    }
    int Send(const QString& widget, QJsonObject message) {
        // A message may bring its own "id" and "seen", so that a test can act as if it had been
        // sent before later batches came.
        if (!message.contains("id"))
            message["id"] = State(widget)["id"];
        message["n"] = ++FNumber;
        if (!message.contains("seen"))
            message["seen"] = LastBatch;
        Say(message);
        return FNumber;
    }
    void Say(const QJsonObject& message) {
        FSession.Receive(FSocket, QJsonDocument(message).toJson());
        // Lets the queued work run, so that the answer is drawn before Say returns.
        QCoreApplication::processEvents();
    }

    /// What the browser shows of the widget with this name.
    QJsonObject State(const QString& name) const {
        // Goes by ascending id, so of two widgets with the same name the one with the lower id is
        // found. States of widgets that are gone stay in the map.
        for (const QJsonObject& state : FStates)
            if (state["name"] == name)
                return state;
        return {};
    }
    /// The last message of this type since the last call.
    QJsonObject Take(const QString& type) {
        // Removes just the message it finds: the next call answers the older one of this type, or
        // an empty object when none is left.
        for (qsizetype i = Messages.size(); i-- > 0;)
            if (Messages[i]["t"] == type)
                return Messages.takeAt(i);
        return {};
    }

private:
    class TSocket : public TWebSocket {
    public:
        explicit TSocket(TFakeBrowser& browser) : FBrowser(browser) {}
        void Send(const QByteArray& text) override { FBrowser.Draw(text); }
        void Close() override {}

    private:
        TFakeBrowser& FBrowser;
    };

    void Draw(const QByteArray& text) {
        const QJsonObject batch = QJsonDocument::fromJson(text).object();
        LastBatch = batch["n"].toInt();
        Done = batch["done"].toInt();
        for (const QJsonValue& value : batch["m"].toArray()) {
            const QJsonObject message = value.toObject();
            Messages.append(message);
            if (message["t"] == "open")
                Know(message["page"].toObject());
            else if (message["t"] == "set")
                Merge(message["id"].toInt(), message["state"].toObject());
        }
    }
    void Know(const QJsonObject& state) {
        FStates[state["id"].toInt()] = state;
        for (const QJsonValue& child : state["children"].toArray())
            Know(child.toObject());
    }
    void Merge(int id, const QJsonObject& changes) {
        // Only the keys that came are replaced; the others keep what was told before.
        for (auto change = changes.begin(); change != changes.end(); ++change)
            FStates[id][change.key()] = change.value();
        for (const QJsonValue& child : changes["children"].toArray())
            Know(child.toObject());
    }

    TWebOptions FOptions{.Log = [this](const QString& text, bool) { Log += text; }};
    TLoginPace FPace{[this](const QString& text) { Log += text; }};
    std::shared_ptr<TSocket> FSocket;
    QMap<int, QJsonObject> FStates;
    int FNumber = 0;
    // Stands last because its constructor uses Files, FOptions and FPace and may already call back
    // into the members above; it is also destroyed before them.
    TSession FSession;
};
