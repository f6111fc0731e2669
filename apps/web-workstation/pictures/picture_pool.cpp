#include "apps/web-workstation/pictures/picture_pool.h"

#include "apps/web-workstation/pictures/picture_preparation.h"

#include <QObject>
#include <QThread>

#include <mutex>

namespace {

/// Sizes are what a browser says they are.
QSize WithinScreen(const QSize& pixels) {
    constexpr int LongestSide = 3840;
    const int longer = std::max(pixels.width(), pixels.height());
    return longer > LongestSide ? pixels * LongestSide / longer : pixels;
}

} // namespace

TPicturePool::TPicturePool() {
    FThreads.setMaxThreadCount(std::clamp(QThread::idealThreadCount() / 2, 1, 4));
}

TPicturePool::~TPicturePool() {
    FThreads.clear();
    FThreads.waitForDone();
}

/// What a place and the pool know of each other.
struct TPicturePlace::TShared {
    struct TRequest {
        QByteArray Picture;
        QSize Pixels;
        TOVBorder Border;
    };

    std::mutex Mutex;
    TPicturePlace* Place = nullptr;
    std::unique_ptr<QObject> Receiver; ///< of the answer to the last request; null: none is wanted
    std::optional<TRequest> Waiting;
    bool IsInPool = false; ///< a place takes one thread at most

    /// Prepares what waits. What comes meanwhile goes to the end of the queue.
    static void Work(const std::shared_ptr<TShared>& shared, QThreadPool& threads) {
        std::unique_lock lock(shared->Mutex);
        if (const auto request = std::exchange(shared->Waiting, std::nullopt)) {
            lock.unlock();
            const QByteArray jpeg =
                PregatesteImagineJPEG(request->Picture, request->Pixels, request->Border);
            lock.lock();
            if (shared->Receiver && !shared->Waiting)
                QMetaObject::invokeMethod(
                    shared->Receiver.get(), [place = shared->Place, jpeg] { place->FShow(jpeg); },
                    Qt::QueuedConnection);
        }
        shared->IsInPool = shared->Waiting.has_value();
        if (shared->IsInPool)
            threads.start([shared, &threads] { Work(shared, threads); });
    }
};

TPicturePlace::TPicturePlace(TPicturePool& pool, std::function<void(const QByteArray&)> show)
    : FPool(pool), FShow(std::move(show)), FShared(std::make_shared<TShared>()) {
    FShared->Place = this;
}

TPicturePlace::~TPicturePlace() {
    Forget();
}

void TPicturePlace::Forget() {
    const std::lock_guard lock(FShared->Mutex);
    FShared->Waiting.reset();
    FShared->Receiver.reset(); // with an answer that is on its way
}

void TPicturePlace::Prepare(const QByteArray& picture, const QSize& pixels,
                            const TOVBorder& border) {
    if (picture.isEmpty())
        return Clear();
    const std::lock_guard lock(FShared->Mutex);
    FShared->Waiting = {picture, WithinScreen(pixels), border};
    FShared->Receiver = std::make_unique<QObject>();
    if (!std::exchange(FShared->IsInPool, true))
        FPool.FThreads.start(
            [shared = FShared, &threads = FPool.FThreads] { TShared::Work(shared, threads); });
}

void TPicturePlace::Clear() {
    Forget();
    FShow({});
}
