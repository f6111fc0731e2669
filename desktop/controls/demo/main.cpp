// Shows the controls on 100,000 orders, also on the private PostgreSQL of tools/servers when its
// environment is there: controls_demo [--shop-floor] [--english]

#include "desktop/controls/base/look.h"
#include "desktop/controls/demo/demo_window.h"
#include "desktop/controls/layouts/layouts.h"
#include "foundation/translation/process_translator.h"
#include "foundation/translation/translation_engine.h"
#include "platform/testing/database/database.h"

#include <QApplication>
#include <QDir>
#include <QElapsedTimer>
#include <QLocale>

int main(int argc, char** argv) {
    QApplication application(argc, argv);
    const QStringList arguments = application.arguments();
    // From here on a QLocale made without arguments is the Romanian one, with a decimal comma.
    QLocale::setDefault(QLocale("ro_RO"));
    ApplyLook(application,
              arguments.contains("--shop-floor") ? TTargets::ShopFloor : TTargets::Desk);
    TOVTrsEngineV2 translation({}, arguments.contains("--english") ? "English" : "Romana");
    SetProcessTranslator(&translation);
    // Ends with a slash because the window simply appends the file's name. The constructor of
    // TDemoWindow reads it, so it must be set earlier.
    FolderSetari = QDir::tempPath() + "/controls_demo/";

    QElapsedTimer timer;
    timer.start();
    TClientDataSet orders;
    FillOrders(orders, 100'000);
    // restart() returns the time so far and begins anew, so each message times its own step.
    qInfo("%d rows made in %lld ms", orders.RecordCount(), timer.restart());

    // Declared in this order so that the window goes first, then the connection, then the
    // database.
    std::unique_ptr<TTestDatabase> database;
    std::unique_ptr<TDbConnection> server;
    if (qEnvironmentVariableIsSet("TEST_POSTGRES")) {
        database = std::make_unique<TTestDatabase>(TDialect::PostgreSql);
        server = database->Connect();
        FillServer(*server, 100'000);
        qInfo("and written to the server in %lld ms", timer.restart());
    }
    TDemoWindow window(orders, server.get());
    window.show();
    // Measured before the event loop starts, so painting done there isn't included.
    qInfo("shown in %lld ms", timer.elapsed());
    return application.exec();
}
