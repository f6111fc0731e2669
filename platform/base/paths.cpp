#include "platform/base/paths.h"

#include <QDir>

#include <algorithm>

namespace {

/// The name as the folder spells it, or as given when there is no such file.
QString NameOnDisk(const QDir& folder, const QString& name) {
    if (folder.exists(name))
        return name;
    const QStringList names =
        folder.entryList(QDir::AllEntries | QDir::Hidden | QDir::System | QDir::NoDotAndDotDot);
    const auto found = std::find_if(names.begin(), names.end(), [&](const QString& candidate) {
        return candidate.compare(name, Qt::CaseInsensitive) == 0;
    });
    return found == names.end() ? name : *found;
}

} // namespace

QString CleanRelativePath(const QString& path) {
    QStringList parts;
    for (const QString& part : QString(path).replace('\\', '/').split('/', Qt::SkipEmptyParts)) {
        if (part == ".." || part.contains(':') || part.contains(QChar(0)))
            return {};
        if (part != ".")
            parts.append(part);
    }
    return parts.join('/');
}

QString PathBelowFolder(const QString& folder, const QString& path) {
    const QString clean = CleanRelativePath(path);
    if (clean.isEmpty())
        return {};
    QDir place(folder);
    if (place.exists(clean))
        return place.filePath(clean);
    for (const QString& part : clean.split('/'))
        place.setPath(place.filePath(NameOnDisk(place, part)));
    return place.path();
}
