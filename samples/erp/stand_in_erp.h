#pragma once

#include "platform/web/http/http_server.h"

#include <mutex>

/// Plays the ERP's transfer service on this machine's loopback address: it takes every document
/// that comes with the right key, and keeps it.
class TStandInErp {
public:
    /// Answers the status for a document, on the network thread.
    using TJudge = std::function<int(const QByteArray& document)>;

    explicit TStandInErp(const QString& apiKey, TJudge judge = {});

    QString URL() const;
    int Port() const { return FServer.Port(); }
    QByteArrayList Taken() const; ///< those answered with 200, oldest first

private:
    void Serve(THttpExchange& exchange);

    const QString FApiKey;
    const TJudge FJudge;
    mutable std::mutex FLock;
    QByteArrayList FTaken;
    THttpServer FServer;
};
