/*
 * Holds the version as text in Qt's application-wide setting and parses it anew at each request.
 * SetProgramVersion has to run first, since an unset version reads as 0.0.0.0.
 */
#include "foundation/records/program_version.h"

#include <QCoreApplication>

#include <cstdio>
#include <string_view>

void SetProgramVersion(int argc, char** argv) {
    QCoreApplication::setApplicationVersion(PLANT_VERSION);
    if (std::find(argv, argv + argc, std::string_view("--version")) != argv + argc) {
        puts(PLANT_VERSION);
        exit(0);
    }
}

TZDVersion VersiuneProgram() {
    return TZDVersion::FromString(QCoreApplication::applicationVersion());
}

TZDVersion VersiuneCurenta() {
    TZDVersion version = VersiuneProgram();
    // Each part is raised by itself, not the version as a whole: 16.2.5 becomes 17.2.11, and
    // 18.1.3 becomes 18.1.11.
    version.Major = std::max(version.Major, 17);
    version.Minor = std::max(version.Minor, 0);
    version.Release = std::max(version.Release, 11);
    return version;
}

QString VersiuneCompletaText() {
    return VersiuneCurenta().ToString();
}
