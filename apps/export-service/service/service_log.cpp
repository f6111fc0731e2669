#include "apps/export-service/service/service_log.h"

#include "platform/base/errors.h"
#include "platform/base/files.h"
#include "platform/process/process.h"

#include <QDateTime>
#include <QFile>

namespace {

void SalveazaInLogInstant(const QString& fileName, const QByteArray& entry) {
    constexpr int OldLines = 20;
    QByteArrayList lines =
        QFile::exists(fileName) ? ReadWholeFile(fileName).split('\n') : QByteArrayList();
    if (!lines.isEmpty() && lines.last().isEmpty())
        lines.removeLast();
    lines = lines.last(std::min<qsizetype>(lines.size(), OldLines));
    ReplaceFile(fileName, (lines << entry).join('\n'));
}

} // namespace

void SalveazaInLog(const QString& folder, const QString& text) {
    if (text.isEmpty())
        return;
    const QDateTime now = QDateTime::currentDateTime();
    const QByteArray entry = QString("%1  %2 KB  %3\r\n")
                                 .arg(now.toString("yyyy.MM.dd HH.mm.ss"),
                                      QString::number(MemorieAlocata() / 1024), text)
                                 .toUtf8();
    QFile day(folder + "/Log" + now.toString("yyyy-MM-dd") + ".log");
    if (!day.open(QIODevice::Append | QIODevice::Unbuffered) || day.write(entry) != entry.size())
        throw EFileError(day.fileName() + ": " + day.errorString());
    SalveazaInLogInstant(folder + "/LogInstant.log", entry);
}

void TLogOfNews::operator()(const QString& text) {
    if (!FBefore.contains(text) && !FNow.contains(text))
        FLog(text);
    FNow.insert(text);
}
