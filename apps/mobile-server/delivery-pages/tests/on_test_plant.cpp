// Serves the delivery pages on a copy of the sample plant, and tells the port.

#include "apps/mobile-server/delivery-pages/server.h"
#include "platform/service/service.h"
#include "samples/testing/test_plant.h"
#include "tracking/client-core/testing/test_settings.h"

#include <QGuiApplication>

#include <cstdio>

int main(int argc, char** argv) {
    qputenv("QT_QPA_PLATFORM", "offscreen"); // the plant has pictures
    const QGuiApplication application(argc, argv);
    return TService::Run("test", [](TService& service) {
        const TTestPlant plant;
        const TTestSettings settings(plant.Settings());
        TServerSettings server;
        server.PortPockletSrv = 0;
        WriteServerSettings(server, {});
        const TUniServerModule pages;
        printf("%d\n", pages.Port());
        fflush(stdout);
        service.Started();
        service.Wait();
    });
}
