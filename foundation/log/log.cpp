/*
 * Routes static log calls from any thread to the one registered log. The constructor registers an
 * object, the destructor withdraws it, and a single mutex guards both and each write.
 */
#include "foundation/log/log.h"

#include "foundation/log/log_file.h"
#include "platform/base/errors.h"
#include "platform/base/files.h"
#include "platform/process/call_stacks.h"

#include <QDateTime>
#include <QDir>

#include <mutex>

namespace {

std::mutex Guard;
TOVLog* Log = nullptr; ///< the program's

} // namespace

TOVLog::TOVLog(const QString& folder) : FFolder(QDir(folder).absolutePath() + '/') {
    const std::lock_guard lock(Guard);
    Log = this;
}

TOVLog::~TOVLog() {
    const std::lock_guard lock(Guard);
    // A newer log may have taken over, and must stay registered.
    if (Log == this)
        Log = nullptr;
}

void TOVLog::SalveazaInLog(const QString& text, const QByteArray& copy,
                           const QString& copyExtension, bool report) {
    // Held until the files are written, so the log can't be destroyed meanwhile.
    const std::lock_guard lock(Guard);
    if (!Log || !Log->FEnabled || text.isEmpty())
        return;
    // Read once, so that the line, the copy and the report carry the same time.
    const QDateTime now = QDateTime::currentDateTime();
    const QString time = now.toString("yyyy.MM.dd HH.mm.ss.zzz");
    try {
        AdaugaInLog(Log->FFolder + "Log" + now.toString("yyyy-MM") + ".log", time, text);
        // An empty copy that isn't null is still saved.
        if (!copy.isNull())
            ReplaceFile(Log->FFolder + time + '.' + copyExtension, copy);
        if (report)
            ReplaceFile(Log->FFolder + time + " report.txt",
                        (text + "\n\n" + CallStacks()).toUtf8());
    } catch (const EFileError& error) { // the disk is full, or the folder somebody else's
        qWarning().noquote() << error.Message() << text;
    }
}
