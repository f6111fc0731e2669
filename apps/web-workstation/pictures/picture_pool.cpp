#include "apps/web-workstation/pictures/picture_pool.h"

#include "apps/web-workstation/pictures/picture_preparation.h"

#include <QObject>
#include <QThread>

#include <mutex>

TPicturePool::TPicturePool() {
    FThreads.setMaxThreadCount(std::clamp(QThread::idealThreadCount() / 2, 1, 4));
}

TPicturePool::~TPicturePool() {
    FThreads.clear();
    FThreads.waitForDone();
}

/// What both threads know of a picture that is being prepared.
struct TPicturePlace::TRequest {
    std::mutex Mutex;
    std::unique_ptr<QObject> Receiver = std::make_unique<QObject>(); ///< null: nobody waits for it

    bool IsWanted() {
        const std::lock_guard lock(Mutex);
        return Receiver != nullptr;
    }
    void Answer(const std::function<void()>& show) {
        const std::lock_guard lock(Mutex);
        if (Receiver)
            QMetaObject::invokeMethod(Receiver.get(), show, Qt::QueuedConnection);
    }
};

TPicturePlace::TPicturePlace(TPicturePool& pool, std::function<void(const QByteArray&)> show)
    : FPool(pool), FShow(std::move(show)) {}

TPicturePlace::~TPicturePlace() {
    Forget();
}

void TPicturePlace::Forget() {
    if (!FRequest)
        return;
    const std::lock_guard lock(FRequest->Mutex);
    FRequest->Receiver.reset(); // with an answer that is on its way
}

void TPicturePlace::Prepare(const QByteArray& picture, const QSize& pixels,
                            const TOVBorder& border) {
    if (picture.isEmpty())
        return Clear();
    Forget();
    FRequest = std::make_shared<TRequest>();
    FPool.FThreads.start([this, request = FRequest, picture, pixels, border] {
        if (!request->IsWanted())
            return;
        const QByteArray jpeg = PregatesteImagineJPEG(picture, pixels, border);
        request->Answer([this, jpeg] { FShow(jpeg); });
    });
}

void TPicturePlace::Clear() {
    Forget();
    FRequest.reset();
    FShow({});
}
