/*
 * Runs work in a QThread and lets it place calls in the event queue of the thread that made the
 * object. Both sides share a block of flags with one lock and one condition; each change wakes all
 * waiters, which then test their own flag.
 */
#include "platform/threads/worker_thread.h"

#include <QAbstractEventDispatcher>
#include <QThread>

#include <condition_variable>
#include <mutex>

/// Outlives the thread for as long as a call to its maker is queued.
struct TWorkerThread::TShared {
    // Null in a thread without an event dispatcher; Synchronize then returns false at once.
    QObject* const Maker = QAbstractEventDispatcher::instance();
    std::mutex Lock;
    std::condition_variable Changed;
    bool IsTerminated = false;
    bool IsAbandoned = false; ///< written by the maker's thread only
    bool IsCallDone = false;
    std::exception_ptr CallError;

    void Set(bool& flag) {
        const std::lock_guard lock(Lock);
        flag = true;
        Changed.notify_all();
    }
};

TWorkerThread::TWorkerThread() : FShared(std::make_shared<TShared>()) {}

TWorkerThread::~TWorkerThread() {
    Terminate();
    // Must come before the wait: work blocked in Synchronize would otherwise wait for this thread
    // while this thread waits for it.
    FShared->Set(FShared->IsAbandoned);
    if (FThread)
        FThread->wait();
}

void TWorkerThread::Start(std::function<void()> work) {
    FThread.reset(QThread::create([this, work = std::move(work)] {
        try {
            work();
        } catch (const std::exception& error) {
            qWarning("A background task has failed: %s", error.what());
        }
        Terminate();
    }));
    FThread->start();
}

void TWorkerThread::Terminate() {
    FShared->Set(FShared->IsTerminated);
}

bool TWorkerThread::IsTerminated() const {
    const std::lock_guard lock(FShared->Lock);
    return FShared->IsTerminated;
}

void TWorkerThread::Sleep(std::chrono::milliseconds time) {
    std::unique_lock lock(FShared->Lock);
    FShared->Changed.wait_for(lock, time, [this] { return FShared->IsTerminated; });
}

bool TWorkerThread::Synchronize(std::function<void()> call) {
    std::unique_lock lock(FShared->Lock);
    if (!FShared->Maker || FShared->IsAbandoned)
        return false;
    FShared->IsCallDone = false;
    // Holds the shared block itself, as it may still be queued when the TWorkerThread is gone.
    const auto callAndTell = [shared = FShared, call = std::move(call)] {
        if (shared->IsAbandoned)
            return;
        try {
            call();
        } catch (...) {
            shared->CallError = std::current_exception();
        }
        shared->Set(shared->IsCallDone);
    };
    QMetaObject::invokeMethod(FShared->Maker, callAndTell, Qt::QueuedConnection);
    // Waiting releases the lock, which the call needs to report that it is done.
    FShared->Changed.wait(lock, [this] { return FShared->IsCallDone || FShared->IsAbandoned; });
    if (FShared->IsAbandoned)
        return false;
    // The exchange empties the field, so that the next call doesn't raise an old error.
    if (FShared->CallError)
        std::rethrow_exception(std::exchange(FShared->CallError, nullptr));
    return true;
}
