#pragma once

#include <QString>

#include <functional>

using TSalveazaInLog = std::function<void(const QString& text)>;

/// Appends a line to the day's log in the folder, and to "LogInstant.log", which keeps the
/// latest 21. An empty text writes nothing. Raises EFileError.
void SalveazaInLog(const QString& folder, const QString& text);
