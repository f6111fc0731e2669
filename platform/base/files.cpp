#include "platform/base/files.h"

#include "platform/base/error_text.h"
#include "platform/base/errors.h"

#include <QDir>
#include <QFileInfo>
#include <QSaveFile>

#include <unistd.h>

namespace {

constexpr QFile::Permissions OwnerOnly = QFile::ReadOwner | QFile::WriteOwner;
constexpr QFile::Permissions OfGroup = QFile::ReadGroup | QFile::WriteGroup | QFile::ExeGroup;
constexpr QFile::Permissions OfOthers = QFile::ReadOther | QFile::WriteOther | QFile::ExeOther;

/// What is left of a private file's permissions when everybody was let in. The group that shares
/// its folder needs it.
QFile::Permissions WithoutOthers(const QFileInfo& file) {
    const QFileInfo folder(file.path());
    const bool isShared =
        folder.permissions() &
        (folder.groupId() == file.groupId() ? QFile::WriteGroup : QFile::WriteOther);
    return isShared ? OwnerOnly | QFile::ReadGroup | QFile::WriteGroup : OwnerOnly;
}

/// Gives the new file the owner, the group and the permissions of the one that it replaces.
bool TakeOverAccess(const QFileInfo& old, QSaveFile& file, bool isPrivate) {
    QFile::Permissions permissions = old.permissions();
    if (isPrivate && permissions & OfOthers)
        permissions = WithoutOthers(old);
    const int handle = file.handle();
    if (fchown(handle, old.ownerId(), old.groupId()) != 0 &&
        fchown(handle, uid_t(-1), old.groupId()) != 0)
        permissions &= ~OfGroup;
    return file.setPermissions(permissions) || !isPrivate; // Windows shares may refuse
}

} // namespace

QByteArray ReadWholeFile(const QString& fileName) {
    QFile file(fileName);
    if (!file.open(QIODevice::ReadOnly))
        throw EFileError(fileName + ": " + file.errorString());
    const QByteArray content = file.readAll();
    if (file.error() != QFileDevice::NoError)
        throw EFileError(fileName + ": " + file.errorString());
    return content;
}

void ReplaceFile(const QString& fileName, const QByteArray& content, bool isPrivate,
                 const std::function<bool()>& mayReplace) {
    const QString folder = QFileInfo(fileName).absolutePath();
    if (!QDir().mkpath(folder))
        throw EFileError(ErrorText("%s: the folder can't be created", {folder}));
    // A private file is closed to others before anything is written: it starts as an empty one.
    if (isPrivate && !QFileInfo::exists(fileName))
        QFile(fileName).open(QIODevice::WriteOnly | QIODevice::NewOnly, OwnerOnly);
    const QFileInfo old(fileName);
    QSaveFile file(fileName);
    if (!file.open(QIODevice::WriteOnly) || (old.exists() && !TakeOverAccess(old, file, isPrivate)))
        throw EFileError(fileName + ": " + file.errorString());
    // commit() alone doesn't notice that its last write has failed, and puts an empty file in
    // place.
    const bool isWritten = file.write(content) == content.size() && file.flush();
    if (isWritten && mayReplace && !mayReplace())
        return;
    if (!isWritten || !file.commit())
        throw EFileError(fileName + ": " + file.errorString());
}
