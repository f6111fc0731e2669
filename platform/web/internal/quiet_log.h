#pragma once

#include <QDeadlineTimer>
#include <QHash>
#include <QString>

#include <functional>
#include <mutex>

/// Keeps whoever makes a server say the same again and again from filling its disk. For all
/// threads.
class TQuietLog {
public:
    using TLog = std::function<void(const QString& text, bool report)>;

    explicit TQuietLog(TLog log) : FLog(std::move(log)) {}

    void Write(const QString& text, bool report);

private:
    bool TakeReport();
    bool IsNew(const QString& text);

    struct TLine {
        QDeadlineTimer Minute{60'000};
        int More = 0;
    };

    const TLog FLog;
    std::mutex FLock;
    QDeadlineTimer FMinute;
    int FReports = 0; ///< in this minute
    QHash<QString, TLine> FLines;
};
