#pragma once

#include <QImage>

#include <functional>
#include <memory>

/// Where pictures come from, one after the other.
class ICamera {
public:
    virtual ~ICamera() = default;
    /// Both are called in this thread, until Stop: `failed` when there is no camera, when the user
    /// doesn't allow it, or when it breaks down.
    virtual void Start(std::function<void(const QImage&)> frame,
                       std::function<void(const QString& message)> failed) = 0;
    virtual void Stop() = 0;
};

/// The device's back camera, or the only one that it has.
std::unique_ptr<ICamera> DeviceCamera();

/// The pictures of a folder, over and over: for trying things out without a camera.
std::unique_ptr<ICamera> PictureCamera(const QString& folder);
