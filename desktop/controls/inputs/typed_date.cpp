/*
 * Turns typed text into a date and supplies the format that fields show. DateFromTypedText()
 * splits off a time, and DateOf() tries the region's format first, then runs of digits, then
 * numbers between separators. Whatever comes out invalid, such as 31.2., ends as one
 * EConvertError.
 */
#include "desktop/controls/base/form_controls.h"
#include "desktop/controls/inputs/date_edit.h"
#include "platform/base/errors.h"

#include <QLocale>
#include <QRegularExpression>

namespace {

bool MonthComesFirst() {
    const QString format = QLocale().dateFormat(QLocale::ShortFormat);
    // A format such as "yyyy/MM/dd" doesn't count, though its M stands before its d.
    return !format.startsWith('y') && format.indexOf('M') < format.indexOf('d');
}

QDate DateOf(const QString& text) {
    if (const QDate date = QDate::fromString(text, DateFormat()); date.isValid())
        return date;
    // Behind a blank alone may stand a time: "3.12 7".
    static const QRegularExpression parts(R"(^(\d+)(?:[^\d ]+ *(\d+))?(?:[^\d ]+ *(\d+))?\.?$)");
    const QDate today = QDate::currentDate();
    // "03122024" becomes "03.12.2024", which has ten characters and so can't come here again.
    if (text.size() == 8 && text.toInt() > 0) // without separators
        return DateOf(text.first(2) + '.' + text.sliced(2, 2) + '.' + text.last(4));
    const QRegularExpressionMatch match = parts.match(text);
    if (!match.hasMatch())
        return {};
    int numbers[3];
    for (int i = 0; i < 3; ++i)
        numbers[i] = match.captured(i + 1).toInt();
    // Four leading digits are a year, as in "2024-12-03".
    if (match.capturedLength(1) == 4)
        return QDate(numbers[0], numbers[1], numbers[2]);
    if (text.contains('/') && MonthComesFirst())
        std::swap(numbers[0], numbers[1]);
    // What is left out comes from today: "3" is the 3rd of this month. A year of one or two digits
    // is in this century: 24 is 2024.
    if (match.capturedLength(2) == 0)
        numbers[1] = today.month();
    if (match.capturedLength(3) == 0)
        numbers[2] = today.year();
    else if (match.capturedLength(3) <= 2)
        numbers[2] += 2000;
    return QDate(numbers[2], numbers[1], numbers[0]);
}

} // namespace

QString DateFormat() {
    QString format = QLocale().dateFormat(QLocale::ShortFormat);
    if (!format.contains("yyyy"))
        format.replace("yy", "yyyy");
    // Month names can't be typed as numbers, so such regions get a plain format.
    return format.contains("MMM") ? "dd.MM.yyyy" : format;
}

QDateTime DateFromTypedText(const QString& text, bool withTime) {
    const QString typed = text.trimmed();
    if (typed.isEmpty())
        return {};
    // Only a colon makes the last blank a separator; without one, "3. 12. 2024" stays whole.
    const qsizetype blank = typed.contains(':') ? typed.lastIndexOf(' ') : -1;
    const QDate date = DateOf(typed.first(blank < 0 ? typed.size() : blank));
    QTime time(0, 0);
    if (blank >= 0) {
        const QString timeText = typed.sliced(blank).trimmed();
        time = QTime::fromString(timeText, timeText.count(':') == 2 ? "H:m:s" : "H:m");
    }
    // A bad time is refused even where the time is then dropped.
    if (!date.isValid() || !time.isValid())
        throw EConvertError(Tradus("„%s” nu este o dată").replace("%s", text));
    return QDateTime(date, withTime ? time : QTime(0, 0));
}
