/*
 * Gives a session a thread with its own event loop and turns calls from other threads into events
 * for it. The calls go through Post, which counts them and their bytes until their turn comes and
 * queues them for FMailbox, an object that lives in the new thread. When the session ends, the
 * loop quits, the mailbox goes and Post drops what still comes.
 */
#include "platform/web/internal/session_thread.h"

#include <QEventLoop>

#include <thread>

using namespace std::chrono_literals;

namespace {

constexpr int MostWaiting = 200;
constexpr qint64 MostWaitingBytes = 4 << 20;

// What a browser's message takes of its time, and how much of that it may have saved up.
constexpr auto Turn = 5ms;
constexpr auto TurnBeforeLogin = 100ms;
constexpr auto MostSaved = 10s;

} // namespace

TSessionThread::TSessionThread(TSession::TStart start, const TWebServer::TMakeModule& makeModule,
                               std::function<void()> finished)
    : FMailbox(new QObject) {
    // makeModule is held by reference and used in the new thread, so it must outlive the making of
    // the session.
    FThread.reset(QThread::create([this, start, &makeModule, finished]() mutable {
        QEventLoop loop;
        start.Ended = [&loop] { loop.quit(); };
        {
            TSession session(std::move(start), makeModule);
            FSession = &session;
            loop.exec();
            // Under the lock, Post sees the mailbox either alive or null. Deleting it also
            // discards the calls that still wait for it.
            const std::lock_guard lock(FLock);
            delete std::exchange(FMailbox, nullptr);
        }
        finished();
    }));
    FMailbox->moveToThread(FThread.get());
    FThread->start();
}

bool TSessionThread::IsBehind() const {
    return FWaiting > MostWaiting || FWaitingBytes > MostWaitingBytes;
}

void TSessionThread::Connect(const std::shared_ptr<TWebSocket>& socket) {
    Post([this, socket] { FSession->Connect(socket); });
}

void TSessionThread::Disconnect(const std::shared_ptr<TWebSocket>& socket, bool left) {
    Post([this, socket, left] { FSession->Disconnect(socket, left); });
}

void TSessionThread::Receive(const std::shared_ptr<TWebSocket>& socket, const QByteArray& text) {
    Post(
        [this, socket, text] {
            if (FIsEnding && !FIsLoggedIn) // guesses whose answers nobody hears
                return;
            KeepPace();
            FSession->Receive(socket, text);
        },
        text.size());
}

void TSessionThread::ReceiveFile(int widgetId, const QString& name, const QByteArray& content) {
    Post([=, this] { FSession->ReceiveFile(widgetId, name, content); }, content.size());
}

void TSessionThread::End(TEndReason reason) {
    // Set here and not in the queued call, so that messages already waiting lose their pauses and,
    // before a login, are skipped.
    FIsEnding = true;
    Post([this, reason] { FSession->End(reason); });
}

void TSessionThread::Post(std::function<void()> run, qint64 bytes) {
    const std::lock_guard lock(FLock);
    if (!FMailbox)
        return;
    FWaiting++;
    FWaitingBytes += bytes;
    QMetaObject::invokeMethod(
        FMailbox,
        [this, run = std::move(run), bytes] {
            FWaiting--;
            FWaitingBytes -= bytes;
            run();
            FIsLoggedIn = FSession->IsLoggedIn();
        },
        Qt::QueuedConnection);
}

/// No user is this fast for long. A program that is, to guess badges or to keep the database busy,
/// waits in its own thread.
void TSessionThread::KeepPace() {
    // After a long silence FNextTurn starts 10 s in the past. Logged in, each message adds 5 ms,
    // so about 2000 pass in a burst before the thread sleeps; before the login, at 100 ms each,
    // about 100.
    FNextTurn = std::max(FNextTurn, std::chrono::steady_clock::now() - MostSaved) +
                (FIsLoggedIn ? Turn : TurnBeforeLogin);
    if (!FIsEnding)
        std::this_thread::sleep_until(FNextTurn);
}
