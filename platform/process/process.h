#pragma once

#include <QString>

/// The bytes of memory that the program's data take.
quint64 MemorieAlocata();

/// Whether a program started from this file runs, as far as this user may know.
bool ProgramRuns(const QString& fileName);
