// Serves the delivery pages on a copy of the sample plant, and tells the port. With any argument
// nobody has entered the key of the users' passwords yet.

#include "apps/mobile-server/delivery-pages/server.h"
#include "platform/service/service.h"
#include "samples/testing/test_plant.h"
#include "tracking/client-core/testing/test_settings.h"

#include <QGuiApplication>

#include <cstdio>

int main(int argc, char** argv) {
    qputenv("QT_QPA_PLATFORM", "offscreen"); // the plant has pictures
    const QGuiApplication application(argc, argv);
    return TService::Run("test", [argc](TService& service) {
        const TTestPlant plant;
        if (argc > 1)
            plant.Connect()->Execute(
                "DELETE FROM ovtarkon.SetariOVTarkon WHERE Categorie='UsersList'");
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
