// Pocklet: production tracking on hand-helds.

#include "apps/mobile-server/protocol/device_login.h"
#include "apps/mobile/screens/screens.h"
#include "foundation/records/program_version.h"

#include <QCommandLineParser>
#include <QGuiApplication>

int main(int argc, char** argv) {
    SetProgramVersion(argc, argv);
    QGuiApplication application(argc, argv);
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
        const TScreens screens(form);
        return application.exec();
    } catch (const Exception& error) {
        qCritical("%s", error.what());
        return 1;
    }
}
