#include "platform/process/process.h"

#include <QDir>
#include <QFile>
#include <QFileInfo>

#include <unistd.h>

// The allocator could tell exactly, but it walks its whole free list for that: 270 ms with a
// million free pieces.
quint64 MemorieAlocata() {
    QFile file("/proc/self/statm"); // pages: all, resident, of these shared
    if (!file.open(QIODevice::ReadOnly))
        return 0;
    const QByteArrayList pages = file.readAll().split(' ');
    return pages.size() < 3
               ? 0
               : (pages[1].toULongLong() - pages[2].toULongLong()) * quint64(sysconf(_SC_PAGESIZE));
}

void RestartProgram() {
    const QByteArray file = QFile::encodeName(QFile::symLinkTarget("/proc/self/exe"));
    execl(file, file.constData(), nullptr);
}

bool ProgramRuns(const QString& fileName) {
    const QString program = QFileInfo(fileName).canonicalFilePath();
    if (program.isEmpty())
        return false;
    const QStringList processes = QDir("/proc").entryList({"[0-9]*"}, QDir::Dirs);
    return std::any_of(processes.begin(), processes.end(), [&program](const QString& process) {
        return QFile::symLinkTarget("/proc/" + process + "/exe") == program;
    });
}
