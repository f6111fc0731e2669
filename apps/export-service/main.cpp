// Framix: posts the orders that are in production, and their windows' codes, to the ERP.

#include "apps/export-service/service/export_service.h"
#include "foundation/records/program_version.h"
#include "platform/service/service.h"

#include <QCommandLineParser>
#include <QGuiApplication>

int main(int argc, char** argv) {
    SetProgramVersion(argc, argv);
    qputenv("QT_QPA_PLATFORM", "offscreen"); // the engine measures texts, but shows nothing
    const QGuiApplication application(argc, argv);
    QCommandLineParser arguments;
    arguments.addHelpOption();
    arguments.addPositionalArgument("folder",
                                    "Of Framix.ini and the logs; else the program's own.");
    const QCommandLineOption period("period", "Between two exports; else 600.", "seconds", "600");
    arguments.addOption(period);
    arguments.process(application);
    const std::chrono::seconds between(arguments.value(period).toInt());
    if (between.count() < 1 || arguments.positionalArguments().size() > 1)
        arguments.showHelp(2);

    const QString folder =
        arguments.positionalArguments().value(0, application.applicationDirPath());
    return TService::Run("Framix", [&](TService& service) {
        TExportPeriods periods{.BetweenCycles = between};
        periods.BetweenPasses = std::min(periods.BetweenPasses, periods.BetweenCycles);
        const TExportWndDB exporter(folder, periods);
        service.Started();
        exporter.ServiceExecute([&](std::chrono::milliseconds time) { return service.Wait(time); },
                                [&] { return service.Terminated(); });
    });
}
