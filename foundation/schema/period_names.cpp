/*
 * Joins a base with zero-padded periods or numbers; the monthly and weekly names extend the yearly
 * one.
 */
#include "foundation/schema/period_names.h"

#include <algorithm>

namespace {

QString Padded(int number, int digits) {
    return QString("%1").arg(number, digits, 10, QChar('0'));
}

} // namespace

QString YearlyName(const QString& base, int year) {
    return base + '_' + Padded(year, 4);
}

QString MonthlyName(const QString& base, const QDate& date) {
    return YearlyName(base, date.year()) + '_' + Padded(date.month(), 2);
}

QString WeeklyName(const QString& base, const QDate& date) {
    // weekNumber sets this to the year that owns the ISO week, which can differ from date.year()
    // around New Year.
    int year = 0;
    const int week = date.weekNumber(&year);
    return YearlyName(base, year) + '_' + Padded(week, 2);
}

QString NumberedName(const QString& base, int number) {
    // Two digits are a minimum: 7 gives "07", 123 stays whole.
    return base + Padded(std::max(number, 1), 2);
}
