#include "platform/base/folder_lock.h"

#include "platform/base/errors.h"

#include <QDir>
#include <QFile>

#include <cerrno>
#include <cstring>
#include <fcntl.h>
#include <sys/file.h>
#include <unistd.h>

// The lock lies on the folder itself, so that no lock file stays behind.
TFolderLock::TFolderLock(const QString& folder, TIfTaken ifTaken) {
    if (!QDir().mkpath(folder))
        throw EFileError(folder + ": the folder can't be created");
    FHandle = open(QFile::encodeName(folder).constData(), O_RDONLY | O_DIRECTORY | O_CLOEXEC);
    if (FHandle < 0)
        throw EFileError(folder + ": " + QString::fromLocal8Bit(strerror(errno)));
    int result;
    do {
        result = flock(FHandle, ifTaken == TIfTaken::Wait ? LOCK_EX : LOCK_EX | LOCK_NB);
    } while (result != 0 && errno == EINTR);
    if (result != 0) {
        const QString reason = errno == EWOULDBLOCK ? "another program works in this folder"
                                                    : QString::fromLocal8Bit(strerror(errno));
        close(FHandle);
        throw EFileError(folder + ": " + reason);
    }
}

TFolderLock::~TFolderLock() {
    close(FHandle);
}
