#include "apps/mobile/scanner/camera.h"
#include "platform/base/errors.h"

#include <QCamera>
#include <QMediaCaptureSession>
#include <QMediaDevices>
#include <QVideoFrame>
#include <QVideoSink>

namespace {

class TDeviceCamera : public ICamera {
public:
    void Start(std::function<void(const QImage&)> frame) override {
        Stop();
        const QList<QCameraDevice> cameras = QMediaDevices::videoInputs();
        if (cameras.isEmpty())
            throw Exception("Acest dispozitiv nu are cameră");
        const auto back = std::find_if(cameras.begin(), cameras.end(), [](const auto& camera) {
            return camera.position() == QCameraDevice::BackFace;
        });
        FFilming = std::make_unique<TFilming>(back == cameras.end() ? cameras[0] : *back);
        QObject::connect(&FFilming->Sink, &QVideoSink::videoFrameChanged, &FFilming->Camera,
                         [frame](const QVideoFrame& picture) { frame(picture.toImage()); });
        FFilming->Camera.start();
    }
    void Stop() override { FFilming.reset(); }

private:
    struct TFilming {
        explicit TFilming(const QCameraDevice& device) : Camera(device) {
            Session.setVideoSink(&Sink);
            Session.setCamera(&Camera);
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
