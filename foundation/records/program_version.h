#pragma once

#include "foundation/records/version.h"

/// What the main function of every program begins with: gives the program the version of this
/// build. Started with `--version`, the program prints it and ends.
void SetProgramVersion(int argc, char** argv);

/// The running program's version.
TZDVersion VersiuneProgram();

/// The version that files and peers are told: at least 17.0.11, the oldest that they know.
TZDVersion VersiuneCurenta();
QString VersiuneCompletaText(); ///< "Major.Minor.Release" of it
