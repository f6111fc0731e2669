#pragma once

#include <QStringList>

/// The bytes of memory that the program's data take.
quint64 MemorieAlocata();

/// Whether the device behind an open handle has gone.
bool IsPulledOut(int handle);

/// The files that this program holds open.
QStringList OpenFiles();

/// Ends this program and starts it anew in its place, without arguments; who waits for its end
/// waits on. Returns only when that can't be done.
void RestartProgram();

/// Whether a program started from this file runs, as far as this user may know.
bool ProgramRuns(const QString& fileName);
