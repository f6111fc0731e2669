#include "platform/base/files.h"

#include "platform/base/errors.h"

#include <QDir>
#include <QFileInfo>
#include <QSaveFile>

QByteArray ReadWholeFile(const QString& fileName) {
    QFile file(fileName);
    if (!file.open(QIODevice::ReadOnly))
        throw EFileError(fileName + ": " + file.errorString());
    const QByteArray content = file.readAll();
    if (file.error() != QFileDevice::NoError)
        throw EFileError(fileName + ": " + file.errorString());
    return content;
}

void ReplaceFile(const QString& fileName, const QByteArray& content, bool isPrivate) {
    const QString folder = QFileInfo(fileName).absolutePath();
    if (!QDir().mkpath(folder))
        throw EFileError(folder + ": the folder can't be created");
    QSaveFile file(fileName);
    if (!file.open(QIODevice::WriteOnly))
        throw EFileError(fileName + ": " + file.errorString());
    if (isPrivate && !file.setPermissions(QFile::ReadOwner | QFile::WriteOwner))
        throw EFileError(fileName + ": " + file.errorString());
    if (file.write(content) != content.size() || !file.commit())
        throw EFileError(fileName + ": " + file.errorString());
}
