#include "platform/process/process.h"

#include <QDir>
#include <QFile>
#include <QFileInfo>

#include <fcntl.h>
#include <sstream>
#include <unistd.h>

// The allocator could tell exactly, but it walks its whole free list for that: 270 ms with a
// million free pieces.
quint64 MemorieAlocata() {
    char text[128] = {};
    const int file = open("/proc/self/statm", O_RDONLY | O_CLOEXEC);
    if (file < 0 || read(file, text, sizeof text - 1) < 0)
        text[0] = 0;
    close(file);
    quint64 all = 0, resident = 0, shared = 0; // in pages
    std::istringstream(text) >> all >> resident >> shared;
    return (resident - shared) * quint64(sysconf(_SC_PAGESIZE));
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
