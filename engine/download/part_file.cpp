/*
 * Keeps a growing download on disk, where the length of the .partdb file is itself the position at
 * which the next chunk belongs. StartOrResume decides by the id in .partid whether that length
 * still counts, Append extends it, and Finish turns it into the .newdb by a rename.
 */
#include "engine/download/part_file.h"

#include "foundation/files/files.h"
#include "platform/base/errors.h"
#include "platform/base/files.h"

#include <QDir>

TPartFile::TPartFile(const QString& folder, const QString& name)
    : FFolder(QDir(folder).path() + '/'), FName(name) {
    if (NumeFisierValid(name) != name)
        throw Exception("The server offers a database whose name is no plain file name");
}

bool TPartFile::IsFinished() const {
    return QFile::exists(PathOf(".newdb"));
}

qint64 TPartFile::Size() const {
    return QFileInfo(PathOf(".partdb")).size();
}

void TPartFile::StartOrResume(const QString& databaseId) {
    if (QFile::exists(PathOf(".partdb")) && QFile::exists(PathOf(".partid")) &&
        ReadWholeFile(PathOf(".partid")) == databaseId.toUtf8())
        return;
    const QStringList downloads = {"*.partdb", "*.partid", "*.newdb"};
    for (const QFileInfo& old :
         QDir(FFolder).entryInfoList(downloads, QDir::Files | QDir::Hidden)) {
        if (QFile file(old.filePath()); !file.remove())
            throw EFileError(file.fileName() + ": " + file.errorString());
    }
    // Written after every old file is gone, so a new id never stands beside another database's
    // bytes.
    ReplaceFile(PathOf(".partid"), databaseId.toUtf8());
}

void TPartFile::Append(qint64 position, const QByteArray& bytes) {
    QFile file(PathOf(".partdb"));
    if (position != Size())
        throw EFileError(file.fileName() + ": another download has changed it");
    if (!file.open(QIODevice::Append) || file.write(bytes) != bytes.size() || !file.flush())
        throw EFileError(file.fileName() + ": " + file.errorString());
}

void TPartFile::Finish() {
    if (QFile file(PathOf(".partdb")); !file.rename(PathOf(".newdb")))
        throw EFileError(file.fileName() + ": " + file.errorString());
    // Its result may be ignored: an id without its .partdb is not resumed.
    QFile::remove(PathOf(".partid"));
}

void TPartFile::DeleteFinished() {
    QFile::remove(PathOf(".newdb"));
}
