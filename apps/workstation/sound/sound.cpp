/*
 * Keeps one player process running and writes a byte to it for each sound. Whatever the player
 * prints, or a start that fails, becomes Failed().
 */
#include "apps/workstation/sound/sound.h"

#include <QCoreApplication>

TSound::TSound(const QString& fileName) : FFileName(fileName) {
    FPlayer.setStandardErrorFile(QProcess::nullDevice());
    connect(&FPlayer, &QProcess::readyReadStandardOutput, this, &TSound::Failed);
    connect(&FPlayer, &QProcess::errorOccurred, this, [this](QProcess::ProcessError error) {
        // After other errors, such as a crash, the next Play() starts the player anew.
        if (error != QProcess::FailedToStart)
            return;
        FHasPlayer = false;
        emit Failed();
    });
    Start();
}

TSound::~TSound() {
    FPlayer.disconnect(this);
    FPlayer.closeWriteChannel();
    if (!FPlayer.waitForFinished(500))
        FPlayer.kill();
}

void TSound::Start() {
    FPlayer.start(QCoreApplication::applicationDirPath() + "/play_sound", {FFileName});
}

void TSound::Play() {
    if (!FHasPlayer)
        return;
    if (FPlayer.state() == QProcess::NotRunning)
        Start();
    FPlayer.write("1");
}
