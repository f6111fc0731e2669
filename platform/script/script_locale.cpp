/*
 * Supplies the conventions by which scripts read and write numbers and dates: the struct's
 * defaults, or a Qt locale's laid over them.
 */
#include "platform/script/script_locale.h"

#include <QRegularExpression>

const TScriptLocale& TScriptLocale::Neutral() {
    static const TScriptLocale neutral;
    return neutral;
}

TScriptLocale TScriptLocale::From(const QLocale& locale) {
    TScriptLocale result;
    result.DecimalSeparator = locale.decimalPoint().front();
    const QString group = locale.groupSeparator();
    result.ThousandSeparator = group.isEmpty() ? QChar() : group.front();
    result.CurrencyText = locale.currencySymbol();
    result.Names = locale;

    // Only the order of the parts and their separator are taken: years have four digits.
    const QString date = locale.dateFormat(QLocale::ShortFormat);
    const qsizetype separator = date.indexOf(QRegularExpression("[./-]"));
    if (separator < 0)
        return result;
    result.DateSeparator = date[separator];
    // A pattern that starts with neither y nor M, such as dd.MM.yy, changes only the separator and
    // keeps the default day-first order.
    if (date.startsWith(u'y'))
        result.ShortDateFormat = "yyyy/mm/dd";
    else if (date.startsWith(u'M'))
        result.ShortDateFormat = "mm/dd/yyyy";
    return result;
}
