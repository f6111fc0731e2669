#include "platform/base/paths.h"

#include <QDirIterator>

namespace {

/// The name as the folder spells it, or as given when there is no such file.
QString NameOnDisk(const QDir& folder, const QString& name) {
    if (folder.exists(name))
        return name;
    QDirIterator entries(folder.path(), QDir::AllEntries | QDir::Hidden | QDir::System);
    while (entries.hasNext()) {
        entries.next();
        if (entries.fileName().compare(name, Qt::CaseInsensitive) == 0)
            return entries.fileName();
    }
    return name;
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
