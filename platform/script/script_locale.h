#pragma once

#include <QLocale>
#include <QStringList>

/// How scripts write and read numbers and dates.
struct TScriptLocale {
    QChar DecimalSeparator = u'.';
    QChar ThousandSeparator = u','; ///< null: digits are not grouped
    QChar DateSeparator = u'.';
    QChar TimeSeparator = u':';
    QString ShortDateFormat = QStringLiteral("dd/mm/yyyy");
    QString LongDateFormat = QStringLiteral("dddd, d mmmm yyyy");
    QString LongTimeFormat = QStringLiteral("hh:nn:ss");
    QString CurrencyText;         ///< stands behind an amount of money
    QLocale Names = QLocale::c(); ///< of days and months
    int CodePage = 1252;          ///< of text files

    static const TScriptLocale& Neutral(); ///< as above
    static TScriptLocale From(const QLocale& locale);
};
