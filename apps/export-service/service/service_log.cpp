/*
 * Writes time-stamped lines to a log for each day, and holds back messages that this round or the
 * one before already had.
 */
#include "apps/export-service/service/service_log.h"

#include "foundation/log/log_file.h"

#include <QDateTime>

void SalveazaInLog(const QString& folder, const QString& text) {
    if (text.isEmpty())
        return;
    const QDateTime now = QDateTime::currentDateTime();
    AdaugaInLog(folder + "/Log" + now.toString("yyyy-MM-dd") + ".log",
                now.toString("yyyy.MM.dd HH.mm.ss"), text);
}

void TLogOfNews::operator()(const QString& text) {
    if (!FBefore.contains(text) && !FNow.contains(text))
        FLog(text);
    // Held-back texts count too, or a lasting message would return every second round.
    FNow.insert(text);
}
