#pragma once

#include "foundation/records/version.h"

/// The running program's version, as its main function gave it to QCoreApplication.
TZDVersion VersiuneProgram();

/// The version that files and peers are told: at least 17.0.11, the oldest that they know.
TZDVersion VersiuneCurenta();
QString VersiuneCompletaText(); ///< "Major.Minor.Release" of it
