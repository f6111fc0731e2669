#pragma once

#include "platform/script/value.h"

#include <optional>
#include <span>

/// Numbers and dates as texts and back, as the scripts' routines of the same names do it. What
/// can't be formatted raises EConvertError.
namespace Pascal {

QString Format(const QString& format, std::span<const TScriptValue> values,
               const TScriptLocale& locale);
QString FormatFloat(const QString& picture, double value, const TScriptLocale& locale);
QString FloatToStr(double value, const TScriptLocale& locale);
QString FormatMaskText(const QString& mask, const QString& text, const TScriptLocale& locale);
std::optional<qint64> ParseInteger(QStringView text);
std::optional<double> ParseFloat(QStringView text, QChar decimalSeparator);

// Dates are days since 1899-12-30, with the time of day as their fraction.
double DaysOf(const QDateTime& value); ///< 0 for an invalid one
double DaysOf(QDate date, QTime time);
std::pair<QDate, QTime> SplitDays(double days);
QString FormatDateTime(const QString& picture, double days, const TScriptLocale& locale);
QString DateTimeToStr(double days, const TScriptLocale& locale);
std::optional<double> ParseDate(QStringView text, const TScriptLocale& locale);
std::optional<double> ParseTime(QStringView text, const TScriptLocale& locale);
std::optional<double> ParseDateTime(QStringView text, const TScriptLocale& locale);

} // namespace Pascal
