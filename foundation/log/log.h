#pragma once

#include <QByteArray>
#include <QString>

#include <atomic>

/// The text log of the program: a file for each month, and the last 21 lines in `LogInstant.log`.
/// For all threads; several programs may log into one folder. Nobody logs a secret. What can't be
/// written goes to the program's error output, which is the journal for a service.
class TOVLog {
public:
    /// Makes this the program's log while it lives. The folder is made when it is missing.
    explicit TOVLog(const QString& folder);
    ~TOVLog();
    TOVLog(const TOVLog&) = delete;
    TOVLog& operator=(const TOVLog&) = delete;

    std::atomic<bool> FEnabled = true;

    /// Appends a line to the program's log: the time, the memory in use and the text. Does nothing
    /// for an empty text, without a log, or when it is switched off. `copy` is saved beside the
    /// log; `report` saves the call stacks of all threads, and where the last error was raised.
    static void SalveazaInLog(const QString& text, const QByteArray& copy = {},
                              const QString& copyExtension = {}, bool report = false);

private:
    QString FFolder;
};
