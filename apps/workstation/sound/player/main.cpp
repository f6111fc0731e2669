// play_sound FILE: plays the file for each byte that comes in, until the input ends. It writes a
// line when the file holds no sound.

#include <QAudioDecoder>
#include <QAudioSink>
#include <QBuffer>
#include <QFile>
#include <QGuiApplication>
#include <QMediaDevices>
#include <QThread>
#include <QTimer>

#include <cstdio>

namespace {

constexpr int TimeToDecode = 3000; ///< ms for the first samples; not every decoder tells of errors

/// Decodes the file once, so that each sound begins at once and is whole.
class TPlayer : public QObject {
public:
    explicit TPlayer(const QString& fileName) : FFile(fileName) {
        FFormat.setSampleFormat(QAudioFormat::Int16);
        FFormat.setSampleRate(44100);
        FFormat.setChannelConfig(QAudioFormat::ChannelConfigStereo);
        connect(&FDecoder, &QAudioDecoder::bufferReady, this, [this] {
            const QAudioBuffer piece = FDecoder.read();
            FSamples.buffer().append(piece.constData<char>(), piece.byteCount());
        });
        FSamples.open(QIODevice::ReadOnly);
        FDecoder.setAudioFormat(FFormat);
        // By its name the decoder of Qt 6.4 doesn't find a file in a folder such as "Muzică".
        if (!FFile.open(QIODevice::ReadOnly))
            return;
        FDecoder.setSourceDevice(&FFile);
        FDecoder.start();
    }

    bool HasSound() const { return FSamples.size() > 0; }

    /// On the device that is the usual one now; a sound that still plays is cut off.
    void Play() {
        FSink.reset();
        const QAudioDevice device = QMediaDevices::defaultAudioOutput();
        if (device.isNull())
            return;
        FSamples.seek(0);
        FSink = std::make_unique<QAudioSink>(device, FFormat);
        FSink->start(&FSamples);
    }

private:
    QAudioFormat FFormat;
    QFile FFile;
    QAudioDecoder FDecoder;
    QBuffer FSamples;
    std::unique_ptr<QAudioSink> FSink;
};

} // namespace

int main(int argc, char** argv) {
    qputenv("QT_QPA_PLATFORM", "offscreen");
    if (!qEnvironmentVariableIsSet("QT_MEDIA_BACKEND")) // the other one needs plugins of its own
        qputenv("QT_MEDIA_BACKEND", "ffmpeg");
    QGuiApplication application(argc, argv);
    TPlayer player(application.arguments().value(1));
    QTimer::singleShot(TimeToDecode, &player, [&] {
        if (!player.HasSound()) {
            std::puts("no sound");
            std::fflush(stdout);
        }
    });
    const std::unique_ptr<QThread> input(QThread::create([&] {
        while (std::getchar() != EOF)
            QMetaObject::invokeMethod(&player, [&] { player.Play(); });
    }));
    QObject::connect(input.get(), &QThread::finished, &application, &QGuiApplication::quit);
    input->start();
    return QGuiApplication::exec();
}
