#include "apps/workstation/sound/sound.h"

#include <QAudioOutput>
#include <QMediaPlayer>
#include <QUrl>

namespace {

/// Makes the player in the thread that it is used in.
class TPlayer : public QObject {
public:
    void Open(const QString& fileName, const std::function<void(const QString&)>& failed) {
        FPlayer = new QMediaPlayer(this);
        FPlayer->setAudioOutput(new QAudioOutput(this));
        connect(FPlayer, &QMediaPlayer::errorOccurred, this,
                [failed](QMediaPlayer::Error, const QString& error) { failed(error); });
        FPlayer->setSource(QUrl::fromLocalFile(fileName));
    }
    void Play() {
        FPlayer->setPosition(0);
        FPlayer->play();
    }

private:
    QMediaPlayer* FPlayer = nullptr;
};

} // namespace

TSound::TSound(const QString& fileName) {
    // The other one needs plugins that may be missing, and ends the program then.
    if (!qEnvironmentVariableIsSet("QT_MEDIA_BACKEND"))
        qputenv("QT_MEDIA_BACKEND", "ffmpeg");
    auto* player = new TPlayer;
    FPlayer = player;
    player->moveToThread(&FThread);
    connect(&FThread, &QThread::finished, player, &QObject::deleteLater);
    FThread.start();
    QMetaObject::invokeMethod(
        player, [=, this] { player->Open(fileName, [this](auto& error) { emit Failed(error); }); });
}

TSound::~TSound() {
    FThread.quit();
    FThread.wait();
}

void TSound::Play() {
    auto* player = static_cast<TPlayer*>(FPlayer);
    QMetaObject::invokeMethod(player, [player] { player->Play(); });
}
