// Pocklet: production tracking on hand-helds.

#include "apps/mobile-server/protocol/device_login.h"
#include "apps/mobile/form/main_form.h"

#include <QCommandLineParser>
#include <QGuiApplication>
#include <QQmlApplicationEngine>
#include <QQmlContext>
#include <QQuickImageProvider>
#include <QQuickStyle>

namespace {

/// What the camera sees, for the page that shows it.
class TCameraPicture : public QQuickImageProvider {
public:
    TCameraPicture() : QQuickImageProvider(Image) {}
    QImage requestImage(const QString&, QSize* size, const QSize&) override {
        *size = Picture.size();
        return Picture;
    }
    QImage Picture;
};

} // namespace

int main(int argc, char** argv) {
    QGuiApplication application(argc, argv);
    QQuickStyle::setStyle("Basic");
    QCommandLineParser parser;
    const QCommandLineOption pictures("pictures", "A folder of pictures in place of the camera.",
                                      "FOLDER");
    const QCommandLineOption port("port", "Where the server listens.", "PORT",
                                  QString::number(PortDataSnap));
    parser.addOptions({pictures, port});
    parser.addHelpOption();
    parser.process(application);
    try {
        TMainForm form(parser.isSet(pictures) ? PictureCamera(parser.value(pictures))
                                              : DeviceCamera(),
                       parser.value(port).toInt());
        QObject::connect(&application, &QGuiApplication::applicationStateChanged, &form,
                         &TMainForm::EvenimentAplicatie);

        qmlRegisterUncreatableType<TMainForm>("Pocklet", 1, 0, "MainForm", "There is one");
        QQmlApplicationEngine engine;
        auto* const camera = new TCameraPicture; // the engine owns it
        engine.addImageProvider("camera", camera);
        QQmlContext& context = *engine.rootContext();
        context.setContextProperty("form", &form);
        context.setContextProperty("texts", &form.Texts());
        context.setContextProperty("dialogs", &form.Dialogs());
        context.setContextProperty("settings", &form.Settings());
        engine.load(QUrl("qrc:/Main.qml"));
        if (engine.rootObjects().isEmpty())
            return 1;
        QObject* const window = engine.rootObjects()[0];
        form.OnPicture = [&, frame = 0](const QImage& picture) mutable {
            camera->Picture = picture;
            window->setProperty("cameraFrame", ++frame);
        };
        return application.exec();
    } catch (const Exception& error) {
        qCritical("%s", error.what());
        return 1;
    }
}
