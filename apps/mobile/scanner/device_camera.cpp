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
    TDeviceCamera() { FSession.setVideoSink(&FSink); }

    void Start(std::function<void(const QImage&)> frame) override {
        Stop();
        const QList<QCameraDevice> cameras = QMediaDevices::videoInputs();
        if (cameras.isEmpty())
            throw Exception("Acest dispozitiv nu are cameră");
        const auto back = std::find_if(cameras.begin(), cameras.end(), [](const auto& camera) {
            return camera.position() == QCameraDevice::BackFace;
        });
        FCamera = std::make_unique<QCamera>(back == cameras.end() ? cameras[0] : *back);
        if (FCamera->isFocusModeSupported(QCamera::FocusModeAuto))
            FCamera->setFocusMode(QCamera::FocusModeAuto);
        FSession.setCamera(FCamera.get());
        QObject::connect(&FSink, &QVideoSink::videoFrameChanged, FCamera.get(),
                         [frame](const QVideoFrame& picture) { frame(picture.toImage()); });
        FCamera->start();
    }

    void Stop() override {
        FSession.setCamera(nullptr);
        FCamera.reset();
    }

private:
    QVideoSink FSink;
    QMediaCaptureSession FSession;
    std::unique_ptr<QCamera> FCamera;
};

} // namespace

std::unique_ptr<ICamera> DeviceCamera() {
    return std::make_unique<TDeviceCamera>();
}
