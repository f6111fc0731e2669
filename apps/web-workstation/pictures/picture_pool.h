#pragma once

#include "foundation/records/border.h"

#include <QSize>
#include <QThreadPool>

#include <functional>
#include <memory>

/// A few threads that prepare the pictures of all sessions. It has to outlive them.
class TPicturePool {
public:
    TPicturePool();
    ~TPicturePool(); ///< waits for what is under way

private:
    friend class TPicturePlace;
    QThreadPool FThreads;
};

/// Where a page shows one picture after the other. Each is prepared beside the session's thread;
/// one that is overtaken by the next is skipped.
class TPicturePlace {
public:
    /// `show` is called in the session's thread; an empty picture means that there is none.
    TPicturePlace(TPicturePool& pool, std::function<void(const QByteArray& jpeg)> show);
    ~TPicturePlace();
    TPicturePlace(const TPicturePlace&) = delete;
    TPicturePlace& operator=(const TPicturePlace&) = delete;

    /// As PregatesteImagineJPEG does it.
    void Prepare(const QByteArray& picture, const QSize& pixels, const TOVBorder& border = {});
    void Clear(); ///< shows none

private:
    struct TShared;
    void Forget();

    TPicturePool& FPool;
    std::function<void(const QByteArray&)> FShow;
    const std::shared_ptr<TShared> FShared;
};
