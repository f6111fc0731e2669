// Serves the workstation on a copy of the sample plant, and tells as JSON where, and what to scan.

#include "apps/web-workstation/server/server.h"
#include "platform/service/service.h"
#include "samples/testing/test_plant.h"
#include "tracking/client-core/testing/test_settings.h"

#include <QGuiApplication>
#include <QJsonDocument>
#include <QJsonObject>

#include <cstdio>

int main(int argc, char** argv) {
    qputenv("QT_QPA_PLATFORM", "offscreen");
    const QGuiApplication application(argc, argv);
    return TService::Run("test", [](TService& service) {
        const TTestPlant plant;
        const TTestSettings settings(plant.Settings());
        TServerSettings server;
        server.ClientSrv_Port = 0;
        WriteServerSettings(server, {});
        const TUniServerModule module;
        const TSampleCodes& codes = plant.Codes();
        const QJsonObject told{{"port", module.Port()},
                               {"badge", codes.Badge},
                               {"admin", codes.AdminBadge},
                               {"inspector", codes.InspectorBadge},
                               {"database", plant.Settings().Database},
                               {"notStarted", codes.WindowNotStarted},
                               {"inWork", codes.WindowInWork}};
        printf("%s\n", QJsonDocument(told).toJson(QJsonDocument::Compact).constData());
        fflush(stdout);
        service.Started();
        service.Wait();
    });
}
