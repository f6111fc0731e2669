// play_sound FILE: plays the file for each byte that comes in, until the input ends. What can't be
// played is told on the output.

#include <QAudioDevice>
#include <QAudioOutput>
#include <QGuiApplication>
#include <QMediaDevices>
#include <QMediaPlayer>
#include <QSocketNotifier>
#include <QUrl>

#include <unistd.h>

int main(int argc, char** argv) {
    qputenv("QT_QPA_PLATFORM", "offscreen");
    if (!qEnvironmentVariableIsSet("QT_MEDIA_BACKEND")) // the other one needs plugins of its own
        qputenv("QT_MEDIA_BACKEND", "ffmpeg");
    QGuiApplication application(argc, argv);
    QAudioOutput output;
    QMediaPlayer player;
    player.setAudioOutput(&output);
    QObject::connect(&player, &QMediaPlayer::errorOccurred, &application,
                     [](QMediaPlayer::Error, const QString& error) {
                         printf("%s\n", qPrintable(error));
                         fflush(stdout);
                     });
    player.setSource(QUrl::fromLocalFile(application.arguments().value(1)));

    QSocketNotifier input(STDIN_FILENO, QSocketNotifier::Read);
    QObject::connect(&input, &QSocketNotifier::activated, &application, [&] {
        char asked[64];
        if (read(STDIN_FILENO, asked, sizeof asked) <= 0)
            return QGuiApplication::quit();
        if (QMediaDevices::defaultAudioOutput().isNull())
            return;
        player.setPosition(0);
        player.play();
    });
    return QGuiApplication::exec();
}
