#include "apps/mobile/scanner/camera.h"

#include <QCamera>
#include <QMediaCaptureSession>
#include <QMediaDevices>
#include <QVideoFrame>
#include <QVideoSink>

namespace {

/// Fine enough for narrow bars, and quick to decode.
QCameraFormat MediumFormat(const QCameraDevice& device) {
    const QList<QCameraFormat> formats = device.videoFormats();
    const auto best = std::ranges::min_element(formats, {}, [](const QCameraFormat& format) {
        return std::abs(format.resolution().width() - 1280);
    });
    return best == formats.end() ? QCameraFormat() : *best;
}

class TDeviceCamera : public ICamera {
public:
    void Start(std::function<void(const QImage&)> frame,
               std::function<void(const QString&)> failed) override {
        Stop();
        const QList<QCameraDevice> cameras = QMediaDevices::videoInputs();
        if (cameras.isEmpty())
            return failed("Acest dispozitiv nu are cameră");
        const auto back = std::find_if(cameras.begin(), cameras.end(), [](const auto& camera) {
            return camera.position() == QCameraDevice::BackFace;
        });
        FFilming = std::make_unique<TFilming>(back == cameras.end() ? cameras[0] : *back);
        QObject::connect(&FFilming->Sink, &QVideoSink::videoFrameChanged, &FFilming->Camera,
                         [frame](const QVideoFrame& picture) { frame(picture.toImage()); });
        // Queued, since whoever is told stops the camera.
        QObject::connect(
            &FFilming->Camera, &QCamera::errorOccurred, &FFilming->Sink,
            [failed](QCamera::Error, const QString& message) { failed(message); },
            Qt::QueuedConnection);
        FFilming->Camera.start();
    }
    void Stop() override { FFilming.reset(); }

private:
    struct TFilming {
        explicit TFilming(const QCameraDevice& device) : Camera(device) {
            Session.setVideoSink(&Sink);
            Session.setCamera(&Camera);
            Camera.setCameraFormat(MediumFormat(device));
            if (Camera.isFocusModeSupported(QCamera::FocusModeAuto))
                Camera.setFocusMode(QCamera::FocusModeAuto);
        }
        QVideoSink Sink;
        QCamera Camera;
        QMediaCaptureSession Session;
    };
    std::unique_ptr<TFilming> FFilming; ///< while the camera is on
};

} // namespace

std::unique_ptr<ICamera> DeviceCamera() {
    return std::make_unique<TDeviceCamera>();
}
