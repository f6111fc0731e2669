#include "foundation/records/program_version.h"

#include <QCoreApplication>

TZDVersion VersiuneProgram() {
    return TZDVersion::FromString(QCoreApplication::applicationVersion());
}

TZDVersion VersiuneCurenta() {
    TZDVersion version = VersiuneProgram();
    version.Major = std::max(version.Major, 17);
    version.Minor = std::max(version.Minor, 0);
    version.Release = std::max(version.Release, 11);
    return version;
}

QString VersiuneCompletaText() {
    return VersiuneCurenta().ToString();
}
