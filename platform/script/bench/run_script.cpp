// run_script FILE: runs a script that writes with Print(s). Its units are files beside it.

#include "platform/base/files.h"
#include "platform/script/library.h"

#include <QDir>
#include <QFileInfo>

#include <cstdio>

int main(int argc, char** argv) {
    if (argc != 2) {
        std::fputs("Usage: run_script FILE\n", stderr);
        return 2;
    }
    const QFileInfo file(QString::fromLocal8Bit(argv[1]));
    const auto print = [](const QString& line) { std::puts(line.toUtf8().constData()); };
    auto library = std::make_shared<TScriptLibrary>();
    library->Add("procedure Print(S: String)", print);
    TScriptRuntime runtime;
    runtime.OnShowMessage = print;
    TScript script(library, runtime);
    script.OnUnit = [&](const QString& name) -> std::optional<QString> {
        for (const QString& unit : {name, name + ".pas"})
            if (file.dir().exists(unit))
                return QString::fromUtf8(ReadWholeFile(file.dir().filePath(unit)));
        return {};
    };
    try {
        script.Compile(QString::fromUtf8(ReadWholeFile(file.filePath())));
        script.Run();
        return 0;
    } catch (const EScriptError& error) {
        const QString unit = error.Place.Unit.isEmpty() ? file.filePath() : error.Place.Unit;
        std::fflush(stdout);
        std::fprintf(stderr, "%s:%s: %s\n", qUtf8Printable(unit),
                     qUtf8Printable(error.Place.Position()), error.what());
    } catch (const Exception& error) {
        std::fprintf(stderr, "%s\n", error.what());
    }
    return 1;
}
