#include "engine/core/folders.h"
#include "engine/root/engine.h"
#include "foundation/translation/translation_engine.h"
#include "platform/base/errors.h"
#include "samples/catalogue/checks/catalogue_checks.h"
#include "samples/catalogue/packing/packing.h"

#include <QGuiApplication>
#include <QTemporaryDir>

#include <iostream>

namespace {

/// As an engine sees it that is started on the folder's archive.
QStringList WarningsOf(const QString& folder) {
    const QTemporaryDir root;
    const TCaiOrvanta paths = DeterminaCaiOV("Date Checked", root.path() + '/');
    PackCatalogue(folder, paths.sDatePath + "Checked.ov17b");
    TOVTrsEngineV2 translation(paths.sRootPath, "Latina"); // has no tables: texts stay as they are
    TOVEngine engine(translation, {.Cai = paths, .LogShowMessage = true});
    const QStringList warnings = CatalogueWarnings(engine);
    return engine.Log() + warnings;
}

} // namespace

int main(int argc, char** argv) {
    qputenv("QT_QPA_PLATFORM", "offscreen");
    const QGuiApplication application(argc, argv);
    const QStringList arguments = QCoreApplication::arguments();
    if (arguments.size() != 2) {
        std::cerr << "Usage: check_catalogue FOLDER\n";
        return 2;
    }
    try {
        for (const QString& warning : WarningsOf(arguments[1]))
            std::cout << qPrintable(warning) << '\n';
    } catch (const Exception& error) {
        std::cerr << qPrintable(error.Message()) << '\n';
        return 1;
    }
}
