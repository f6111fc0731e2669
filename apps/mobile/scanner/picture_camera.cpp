#include "apps/mobile/scanner/camera.h"

#include <QDir>
#include <QTimer>

namespace {

constexpr int FrameMilliseconds = 40, FramesOfAPicture = 25;

class TPictureCamera : public ICamera {
public:
    explicit TPictureCamera(const QString& folder) : FFolder(folder) {}

    void Start(std::function<void(const QImage&)> frame,
               std::function<void(const QString&)> failed) override {
        QList<QImage> pictures;
        for (const QFileInfo& file : FFolder.entryInfoList(QDir::Files, QDir::Name))
            if (const QImage picture(file.filePath()); !picture.isNull())
                pictures.append(picture);
        if (pictures.isEmpty())
            return failed("There are no pictures in " + FFolder.path());
        FTimer = std::make_unique<QTimer>();
        QObject::connect(FTimer.get(), &QTimer::timeout, [this, pictures, frame] {
            frame(pictures[FFrames++ / FramesOfAPicture % pictures.size()]);
        });
        FTimer->start(FrameMilliseconds);
    }

    void Stop() override {
        FTimer.reset();
        FFrames = (FFrames / FramesOfAPicture + 1) * FramesOfAPicture;
    }

private:
    QDir FFolder;
    std::unique_ptr<QTimer> FTimer;
    int FFrames = 0;
};

} // namespace

std::unique_ptr<ICamera> PictureCamera(const QString& folder) {
    return std::make_unique<TPictureCamera>(folder);
}
