#include "platform/process/process.h"

#include <QDir>
#include <QFile>
#include <QFileInfo>

#include <algorithm>
#include <fcntl.h>
#include <poll.h>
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

bool IsPulledOut(int handle) {
    pollfd state{handle, 0, 0};
    return poll(&state, 1, 0) > 0 && state.revents & (POLLHUP | POLLERR);
}

QStringList OpenFiles() {
    QStringList files;
    for (const QFileInfo& link : QDir("/proc/self/fd").entryInfoList(QDir::Files | QDir::System))
        files.append(link.symLinkTarget());
    return files;
}

namespace {

/// The file that a process of /proc was started from; a newer one may have taken its place since.
QString ProgramOf(const QString& process) {
    constexpr QStringView Replaced = u" (deleted)"; // added by the system
    QString file = QFile::symLinkTarget(process + "/exe");
    if (file.endsWith(Replaced) && !QFile::exists(file))
        file.chop(Replaced.size());
    return file;
}

} // namespace

void RestartProgram() {
    const QByteArray file = QFile::encodeName(ProgramOf("/proc/self"));
    execl(file, file.constData(), nullptr);
}

namespace {

QByteArray HeadOf(const QString& fileName, qint64 size) {
    QFile file(fileName);
    return file.open(QIODevice::ReadOnly) ? file.read(size) : QByteArray();
}

/// It is its interpreter that runs, with the script's name behind at most one option.
bool IsRunningScript(const QString& process, const QString& script) {
    const QList<QByteArray> arguments = HeadOf(process + "/cmdline", 64 * 1024).split('\0');
    return std::ranges::any_of(arguments.mid(1, 2), [&](const QByteArray& argument) {
        return QFileInfo(QFile::decodeName(argument)).canonicalFilePath() == script;
    });
}

} // namespace

bool ProgramRuns(const QString& fileName) {
    const QString program = QFileInfo(fileName).canonicalFilePath();
    if (program.isEmpty())
        return false;
    const bool isScript = HeadOf(program, 2) == "#!";
    const QStringList processes = QDir("/proc").entryList({"[0-9]*"}, QDir::Dirs);
    return std::ranges::any_of(processes, [&](const QString& number) {
        const QString process = "/proc/" + number;
        return ProgramOf(process) == program || (isScript && IsRunningScript(process, program));
    });
}
