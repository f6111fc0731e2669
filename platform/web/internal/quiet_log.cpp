#include "platform/web/internal/quiet_log.h"

namespace {

constexpr int ReportsPerMinute = 6;

} // namespace

void TQuietLog::Write(const QString& text, bool report) {
    const std::lock_guard lock(FLock);
    if (report)
        FLog(text, TakeReport());
    else if (IsNew(text))
        FLog(text, false);
}

/// A report interrupts every thread and fills a file: when errors keep coming, the log has to do.
bool TQuietLog::TakeReport() {
    if (FMinute.hasExpired()) {
        FMinute.setRemainingTime(60'000);
        FReports = 0;
    }
    return ++FReports <= ReportsPerMinute;
}

/// A line that comes again within a minute is only counted. How often it came is logged with the
/// first line of any kind after that.
bool TQuietLog::IsNew(const QString& text) {
    FLines.removeIf([this](const auto& line) {
        if (line->Minute.hasExpired() && line->More > 0)
            FLog(line.key() + QString(" (%1 times more)").arg(line->More), false);
        return line->Minute.hasExpired();
    });
    const bool isNew = !FLines.contains(text);
    if (isNew)
        FLines.insert(text, {});
    else
        FLines[text].More++;
    return isNew;
}
