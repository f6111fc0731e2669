#pragma once

#include <QString>

/// Appends "time  memory KB  text" to the file, and to `LogInstant.log` beside it, which keeps the
/// last 21 lines. Line breaks in the text become blanks.
void AdaugaInLog(const QString& fileName, const QString& time, const QString& text);

/// Writes the text in the system's 8-bit encoding, at the end when `append` is set. A file larger
/// than the limit (0: none) is emptied first. Tries again for 3 seconds, then raises EFileError.
void ScrieTextInFisier(const QString& text, const QString& fileName, bool append = false,
                       qint64 sizeLimit = 0);

/// Appends "yyyy-mm-dd hh:nn:ss.zzz text" as a line.
void ScrieLinieLog(const QString& text, const QString& fileName, qint64 sizeLimit = 0);
