#pragma once

#include <QString>

// Paths below a folder, as data that came from Windows names them: with either separator and in any
// letter case.

/// The path with "/" between its parts; empty when it is none, or leads out of its folder.
QString CleanRelativePath(const QString& path);

/// The full name of the file or folder with this path below `folder`. What exists is spelled as on
/// disk, the rest as given. Empty when it would lie outside.
QString PathBelowFolder(const QString& folder, const QString& path);
