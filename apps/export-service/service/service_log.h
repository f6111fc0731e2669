#pragma once

#include <QSet>
#include <QString>

#include <functional>

using TSalveazaInLog = std::function<void(const QString& text)>;

/// Appends a line to the day's log in the folder, and to "LogInstant.log", which keeps the
/// latest 21. An empty text writes nothing. Raises EFileError.
void SalveazaInLog(const QString& folder, const QString& text);

/// For messages that every round of the work would repeat: passes on only those that the round
/// before didn't have.
class TLogOfNews {
public:
    explicit TLogOfNews(TSalveazaInLog log) : FLog(std::move(log)) {}
    void operator()(const QString& text);
    void StartRound() { FBefore = std::exchange(FNow, {}); }

private:
    TSalveazaInLog FLog;
    QSet<QString> FBefore, FNow;
};
