/*
 * Appends text to log files and raises EFileError when a file can't be opened or written.
 * AdaugaInLog keeps a long and a short log in step under a lock on their folder, while
 * ScrieLinieLog only puts the time before a line and leaves the rest to ScrieTextInFisier.
 */
#include "foundation/log/log_file.h"

#include "platform/base/errors.h"
#include "platform/base/folder_lock.h"
#include "platform/process/process.h"

#include <QDateTime>
#include <QFile>
#include <QFileInfo>
#include <QRegularExpression>
#include <QThread>

namespace {

constexpr int InstantLines = 21;

[[noreturn]] void Fail(const QFile& file) {
    throw EFileError(file.fileName() + ": " + file.errorString());
}

/// Unbuffered, so that each text is one piece also when others write to the file.
void Write(QFile& file, const QByteArray& content) {
    if (file.write(content) != content.size())
        Fail(file);
}

} // namespace

void AdaugaInLog(const QString& fileName, const QString& time, const QString& text) {
    // The pair comes first, so that it becomes one blank and not two.
    static const QRegularExpression lineBreak("\r\n|\r|\n");
    // The text is filled in last, so a "%1" within it stays as it is.
    const QByteArray line = QString("%1  %2 KB  %3\r\n")
                                .arg(time)
                                .arg(MemorieAlocata() / 1024)
                                .arg(QString(text).replace(lineBreak, " "))
                                .toLocal8Bit();
    const QString folder = QFileInfo(fileName).absolutePath();
    // Held for both files: two programs rewriting the short log at once would lose lines.
    const TFolderLock lock(folder);
    QFile file(fileName);
    if (!file.open(QIODevice::Append | QIODevice::Unbuffered))
        Fail(file);
    Write(file, line);

    QFile instant(folder + "/LogInstant.log");
    if (!instant.open(QIODevice::ReadWrite | QIODevice::Unbuffered))
        Fail(instant);
    // 20 lines, and the nothing after the last line break
    QByteArrayList lines = instant.readAll().split('\n');
    // With 21 lines in the file the split gives 22 pieces. The first is dropped, and the new line
    // makes 21 again.
    lines = lines.mid(std::max<qsizetype>(0, lines.size() - InstantLines));
    const QByteArray content = lines.join('\n') + line;
    // Written over and then cut: emptying it first makes some file systems wait for the disk.
    instant.seek(0);
    Write(instant, content);
    // Cuts off what is left of longer old content.
    instant.resize(content.size());
}

void ScrieTextInFisier(const QString& text, const QString& fileName, bool append,
                       qint64 sizeLimit) {
    QFile file(fileName);
    const QIODevice::OpenMode mode = append ? QIODevice::Append : QIODevice::WriteOnly;
    // Four attempts with a second between them.
    for (int tries = 1; !file.open(mode | QIODevice::Unbuffered); ++tries) {
        if (tries > 3)
            Fail(file);
        QThread::sleep(1);
    }
    // Checked before writing, so the new text may take the file past the limit.
    if (sizeLimit > 0 && file.size() > sizeLimit)
        file.resize(0);
    Write(file, text.toLocal8Bit());
}

void ScrieLinieLog(const QString& text, const QString& fileName, qint64 sizeLimit) {
    const QString time = QDateTime::currentDateTime().toString("yyyy-MM-dd HH:mm:ss.zzz");
    ScrieTextInFisier(time + ' ' + text + "\r\n", fileName, true, sizeLimit);
}
