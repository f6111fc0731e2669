#include "platform/web/internal/session_thread.h"

#include <QEventLoop>

TSessionThread::TSessionThread(TSession::TStart start, const TWebServer::TMakeModule& makeModule,
                               std::function<void()> finished)
    : FMailbox(new QObject) {
    FThread.reset(QThread::create([this, start, &makeModule, finished]() mutable {
        QEventLoop loop;
        start.Ended = [&loop] { loop.quit(); };
        {
            TSession session(std::move(start), makeModule);
            FSession = &session;
            loop.exec();
            const std::lock_guard lock(FLock);
            delete std::exchange(FMailbox, nullptr);
        }
        finished();
    }));
    FMailbox->moveToThread(FThread.get());
    FThread->start();
}

void TSessionThread::Post(std::function<void(TSession&)> run) {
    const std::lock_guard lock(FLock);
    if (!FMailbox)
        return;
    FWaiting++;
    QMetaObject::invokeMethod(
        FMailbox,
        [this, run = std::move(run)] {
            FWaiting--;
            run(*FSession);
        },
        Qt::QueuedConnection);
}
