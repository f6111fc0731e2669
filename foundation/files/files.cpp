/*
 * Takes file names apart, makes them valid, and copies, moves, deletes and finds files.
 * CopiazaDosar hands each file to CopiazaFisier and calls itself for subfolders; StergeFolder goes
 * down in the same way. Both list a folder through Entries, hidden files included. The first
 * failure raises EFileError and ends the work, so what was copied or deleted before it stays that
 * way.
 */
#include "foundation/files/files.h"

#include "platform/base/errors.h"

#include <QDateTime>
#include <QDir>
#include <QFile>
#include <QRegularExpression>
#include <QTemporaryFile>

#include <filesystem>

namespace {

// Without a separator lastIndexOf gives -1 and the result is 0: the folder is empty and the name
// is the whole path.
qsizetype EndOfFolder(const QString& path) {
    static const QRegularExpression separator("[/\\\\:]");
    return path.lastIndexOf(separator) + 1;
}

std::filesystem::path ToPath(const QString& fileName) {
    return QFile::encodeName(fileName).toStdString();
}

// System also lists links whose target is gone; left out, they would keep StergeFolder from
// removing the folder.
QFileInfoList Entries(const QString& folder) {
    return QDir(folder).entryInfoList(QDir::AllEntries | QDir::Hidden | QDir::System |
                                      QDir::NoDotAndDotDot);
}

// Qt matches the pattern in any letter case by default. A missing folder lists nothing, and
// value(0) then gives an empty string.
QString FirstFile(const QString& folder, const QString& pattern) {
    return QDir(folder).entryList({pattern}, QDir::Files, QDir::Name).value(0);
}

} // namespace

QString ExtrageCaleFisier(const QString& path) {
    return path.left(EndOfFolder(path));
}

QString ExtrageNumeFisier(const QString& path) {
    return path.mid(EndOfFolder(path));
}

QString NumeFisierFaraExtensie(const QString& path) {
    const QString name = ExtrageNumeFisier(path);
    // Without a dot, left(-1) returns the whole name.
    return name.left(name.lastIndexOf('.'));
}

QString NumeFisierValid(const QString& text) {
    static const QRegularExpression forbidden("[\\x00-\\x1f\"*/:<>?\\\\|]|^\\.{1,2}$");
    const QString name = QString(text).replace(forbidden, "_");
    return name.isEmpty() ? "---" : name;
}

bool CopiazaFisier(const QString& source, const QString& target) {
    // The copy is made beside the target, so that the rename stays in one file system and replaces
    // the target whole or not at all. After a failure the temporary file is deleted with its
    // object.
    QTemporaryFile copy(target + ".XXXXXX");
    if (!copy.open())
        return false;
    std::error_code error;
    std::filesystem::copy_file(ToPath(source), ToPath(copy.fileName()),
                               std::filesystem::copy_options::overwrite_existing, error);
    if (!error)
        std::filesystem::rename(ToPath(copy.fileName()), ToPath(target), error);
    return !error;
}

void MutaFisierInImportate(const QString& fileName) {
    const QFileInfo file(fileName);
    const QString target = file.path() + "/Importate/" + file.fileName();
    // The result is ignored: the folder may exist already, and a real failure shows in the rename.
    file.dir().mkdir("Importate");
    std::error_code error;
    std::filesystem::rename(ToPath(fileName), ToPath(target), error);
    if (error) { // perhaps the earlier file can't be replaced
        const QString time = QDateTime::currentDateTime().toString("yyyy.MM.dd HH.mm.ss");
        std::filesystem::rename(ToPath(fileName), ToPath(target + time), error);
    }
    if (error)
        throw EFileError(fileName + ": " + QString::fromLocal8Bit(error.message()));
}

void CopiazaDosar(const QString& source, const QString& target,
                  const std::function<void(const QString&)>& progress, bool withoutArchives) {
    // Matches "2026 old", "Data12" and "Data01", but not "2026", "2000 x" or "Data0".
    static const QRegularExpression archive("^(2(?!000)\\d{3} |Data0*[1-9]\\d*$)");
    if (!QFileInfo(source).isDir())
        throw EFileError(source + ": no such folder");
    const QFileInfoList entries = Entries(source); // before the target, which may lie inside
    if (!QDir().mkpath(target))
        throw EFileError(target + ": the folder can't be created");
    for (const QFileInfo& entry : entries) {
        const QString copy = target + '/' + entry.fileName();
        if (entry.isDir()) {
            if (!withoutArchives || !archive.match(entry.fileName()).hasMatch())
                CopiazaDosar(entry.filePath(), copy, progress, withoutArchives);
            continue;
        }
        if (progress)
            progress(entry.fileName());
        if (!CopiazaFisier(entry.filePath(), copy))
            throw EFileError(entry.filePath() + ": can't be copied to " + copy);
    }
}

void StergeFolder(const QString& folder, bool withFolder) {
    if (folder.isEmpty()) // would be the current one
        throw EFileError("No folder to delete");
    for (const QFileInfo& entry : Entries(folder)) {
        // A link to a folder is removed as a link; going into it would delete files outside the
        // folder.
        const bool isFolder = entry.isDir() && !entry.isSymLink();
        if (isFolder)
            StergeFolder(entry.filePath(), true);
        else if (!QFile::remove(entry.filePath()))
            throw EFileError(entry.filePath() + ": can't be deleted");
    }
    // A folder that is already gone is no error.
    if (withFolder && QFileInfo::exists(folder) && !QDir().rmdir(folder))
        throw EFileError(folder + ": can't be deleted");
}

void StergeAtributReadOnly(const QString& fileName) {
    const QFile::Permissions permissions = QFile::permissions(fileName);
    if (QFileInfo::exists(fileName) && !(permissions & QFile::WriteOwner) &&
        !QFile::setPermissions(fileName, permissions | QFile::WriteOwner))
        throw EFileError(fileName + ": no right to make it writable");
}

QString CautaFisierArhivaOV(const QString& folder) {
    return FirstFile(folder, "*.ov17b");
}

QString CautaFisierNewDB(const QString& folder) {
    return FirstFile(folder, "*.newdb");
}
