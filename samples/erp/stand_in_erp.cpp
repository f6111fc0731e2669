/*
 * An HTTP server on the loopback address that checks the key, asks the judge for a status and
 * keeps the documents answered with 200. Requests arrive on the network thread while Taken may be
 * called from another, so FLock guards the list.
 */
#include "samples/erp/stand_in_erp.h"

TStandInErp::TStandInErp(const QString& apiKey, TJudge judge)
    : FApiKey(apiKey), FJudge(std::move(judge)),
      FServer({.Host = "127.0.0.1", .MaxBody = 64 << 20},
              [this](const std::shared_ptr<THttpExchange>& exchange) { Serve(*exchange); }) {}

QString TStandInErp::URL() const {
    return QString("http://127.0.0.1:%1/IpsCore/public/service/erp/generic/transfer").arg(Port());
}

QByteArrayList TStandInErp::Taken() const {
    const std::lock_guard lock(FLock);
    return FTaken;
}

void TStandInErp::Serve(THttpExchange& exchange) {
    const THttpRequest& request = exchange.Request;
    if (request.Method != "POST" || request.Header("x-ips-apikey") != FApiKey.toUtf8())
        return exchange.Answer({.Status = 401});
    // The judge runs outside the lock, so it may call Taken itself.
    const int status = FJudge ? FJudge(request.Body) : 200;
    if (status == 200) {
        // Kept before the answer goes out, so a client that has its 200 finds the document in
        // Taken.
        const std::lock_guard lock(FLock);
        FTaken.append(request.Body);
    }
    exchange.Answer({.Status = status});
}
