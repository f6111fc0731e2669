#pragma once

#include <QByteArray>
#include <QString>

#include <functional>

/// Reads a whole file; raises EFileError with the file's name when it can't.
QByteArray ReadWholeFile(const QString& fileName);

/// Writes a temporary file that then takes the name, so that a crash leaves the old file whole.
/// Creates the folder when it is missing; raises EFileError with the file's name when it can't.
/// A private file is readable by its owner only, and by a group that was let in by hand (mode 640)
/// or that shares the folder. With `mayReplace`, the old file stays when that answers false in the
/// end.
void ReplaceFile(const QString& fileName, const QByteArray& content, bool isPrivate = false,
                 const std::function<bool()>& mayReplace = {});
