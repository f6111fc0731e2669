#include "platform/http/http_client.h"

#include "platform/base/errors.h"
#include "platform/http/internal/http_transfer.h"

#include <QThread>

namespace {

constexpr int QuietDownloadAttempts = 3;
constexpr int MillisecondsBetweenAttempts = 1000;

THttpResponse TransferWithRetries(const TExecHttpParametrs& param,
                                  const std::atomic<bool>& terminated) {
    const int attempts =
        param.TransmisionType == TTransmisionType::ttGetFile ? QuietDownloadAttempts : 0;
    for (int attempt = 0; attempt < attempts && !terminated; ++attempt) {
        try {
            return Transfer(param, terminated);
        } catch (const EHttpTransportError&) {
            for (int waited = 0; waited < MillisecondsBetweenAttempts && !terminated; waited += 20)
                QThread::msleep(20);
        }
    }
    return Transfer(param, terminated);
}

} // namespace

void TExecHttp::ExecutaSchimb() {
    TExecHttpParametrs& param = FExecParam;
    param.ResponseStream.clear();
    param.ResponseMD5.clear();
    param.ResponseStatusCode200 = false;
    param.Msg.clear();
    param.MsgID = -1;
    try {
        THttpResponse response = TransferWithRetries(param, FTerminated);
        param.ResponseStream = std::move(response.Body);
        param.ResponseMD5 = response.MD5;
        param.StatusCode = response.Status;
        param.StatusText = response.StatusText;
        param.ResponseStatusCode200 = response.Status == 200;
        if (!param.ResponseStatusCode200)
            param.Msg = QString::number(response.Status) + ' ' + response.StatusText;
    } catch (const EHttpTransportError& error) {
        param.Msg = error.Message();
        if (error.Status != 0)
            param.StatusCode = error.Status;
    } catch (const std::exception& error) {
        param.Msg = QString::fromUtf8(error.what());
    }
    param.CommunicationErr = !param.ResponseStatusCode200;
}

void TExecHttp::Execute() {
    do {
        // The transfer needs an event loop, which on the caller's thread would run its timers too.
        const std::unique_ptr<QThread> thread(QThread::create([this] { ExecutaSchimb(); }));
        thread->start();
        thread->wait();
        FExecParam.Retry = false;
        if (FExecParam.OnEnd)
            FExecParam.OnEnd(FExecParam);
    } while (FExecParam.Retry);
}

TExecHttpThread::TExecHttpThread(std::shared_ptr<TExecHttpParametrs> execParam)
    : FExecParam(std::move(execParam)), FExecHttp(*FExecParam) {
    FThread.Start([this] { Execute(); });
}

TExecHttpThread::~TExecHttpThread() {
    Terminate();
}

void TExecHttpThread::Terminate() {
    FExecHttp.Terminate();
    FThread.Terminate();
}

void TExecHttpThread::Execute() {
    do {
        if (!Call(FExecParam->OnStart))
            return;
        FExecHttp.ExecutaSchimb();
        FExecParam->Retry = false;
    } while (Call(FExecParam->OnEnd) && FExecParam->Retry && !IsTerminated());
}

bool TExecHttpThread::Call(const TOnHttpThread& handler) {
    return !handler || FThread.Synchronize([handler, param = FExecParam] { handler(*param); });
}
