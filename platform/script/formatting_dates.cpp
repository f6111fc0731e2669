/*
 * Turns day numbers into dates, times and texts, and reads such texts back. Formatting first
 * splits the number, which raises EConvertError outside the years 1 to 9999, and then works along
 * the picture run by run. Parsing cuts the text at the locale's separators, lets QDate and QTime
 * judge the numbers and answers nothing for a bad text. Both directions share one rule: before day
 * 0 the time of day moves the number further from zero.
 */
#include "platform/base/errors.h"
#include "platform/script/formatting.h"

#include <cmath>

namespace {

constexpr qint64 JulianDayZero = 2415019;
constexpr qint64 MillisecondsADay = 86'400'000;
// Both limits are exclusive. The first day of year 1 is -693593, and its times run down towards
// -693594.
constexpr double DaysToYear1 = -693594;
constexpr double DaysToYear10000 = 2958466;

QString Padded(int number, qsizetype digits) {
    return QString::number(number).rightJustified(digits, u'0');
}

/// Works through the picture of a `FormatDateTime`.
class TDateWriter {
public:
    TDateWriter(double days, const TScriptLocale& locale) : FLocale(locale) {
        std::tie(FDate, FTime) = Pascal::SplitDays(days);
    }

    QString Write(QStringView picture, bool mayNest = true) const {
        // Looked up in the whole picture beforehand, because the mark can stand after the hours
        // that it changes.
        const bool hasTwelveHours = picture.contains(u"am/pm", Qt::CaseInsensitive) ||
                                    picture.contains(u"a/p", Qt::CaseInsensitive);
        QString text;
        bool followsHour = false;
        while (!picture.isEmpty()) {
            const QChar first = picture.front();
            const char16_t letter = first.toLower().unicode();
            qsizetype length = 1;
            if (first == u'"' || first == u'\'') {
                const qsizetype close = picture.indexOf(first, 1);
                // A quote that is not closed takes the rest of the picture. In `"at" hh` the
                // second quote is at 3, so 4 characters are used up and `at` is written.
                length = close < 0 ? picture.size() : close + 1;
                text += picture.mid(1, close < 0 ? -1 : close - 1);
            } else if (picture.startsWith(u"am/pm", Qt::CaseInsensitive)) {
                length = 5;
                text += picture.mid(FTime.hour() < 12 ? 0 : 3, 2);
            } else if (picture.startsWith(u"a/p", Qt::CaseInsensitive)) {
                length = 3;
                text += picture[FTime.hour() < 12 ? 0 : 2];
            } else if (QStringView(u"dmyhnsztc").contains(letter)) {
                while (length < picture.size() && picture[length].toLower() == letter)
                    ++length;
                // `m` is the month unless the last run of letters was the hours: in `dd.mm hh:mm`
                // the first is the month, the second the minutes. Separators between them don't
                // matter, and `mmm` stays a month's name.
                const bool isMinute = letter == u'm' && followsHour && length <= 2;
                // The locale's pictures are followed one level deep only. Inside one, a run that
                // stands for a picture again is left out, so a format that holds `c` can't call
                // itself without end.
                if (const QString nested = NestedPicture(letter, length); nested.isEmpty())
                    text += Field(isMinute ? u'n' : letter, length, hasTwelveHours);
                else if (mayNest)
                    text += Write(nested, false);
                followsHour = letter == u'h';
            } else
                text += first == u'/'   ? FLocale.DateSeparator
                        : first == u':' ? FLocale.TimeSeparator
                                        : first;
            picture = picture.mid(length);
        }
        return text;
    }

private:
    /// The locale's picture that a run of letters stands for.
    QString NestedPicture(char16_t letter, qsizetype length) const {
        if (letter == u'd' && length >= 5)
            return length == 5 ? FLocale.ShortDateFormat : FLocale.LongDateFormat;
        if (letter == u't')
            return length == 1 ? "hh:nn" : FLocale.LongTimeFormat;
        if (letter == u'c')
            return FTime == QTime(0, 0) ? FLocale.ShortDateFormat
                                        : FLocale.ShortDateFormat + u' ' + FLocale.LongTimeFormat;
        return {};
    }

    QString Field(char16_t letter, qsizetype length, bool hasTwelveHours) const {
        const auto nameForm = length == 3 ? QLocale::ShortFormat : QLocale::LongFormat;
        const qsizetype digits = std::min<qsizetype>(length, 2);
        switch (letter) {
        case u'd':
            return length <= 2 ? Padded(FDate.day(), digits)
                               : FLocale.Names.dayName(FDate.dayOfWeek(), nameForm);
        case u'm':
            return length <= 2 ? Padded(FDate.month(), digits)
                               : FLocale.Names.monthName(FDate.month(), nameForm);
        case u'y':
            return length <= 2 ? Padded(FDate.year() % 100, 2) : Padded(FDate.year(), 4);
        case u'h':
            // Hours 0 and 12 both give 12: (0 + 11) % 12 + 1 = 12, while 13 gives 24 % 12 + 1 = 1.
            return Padded(hasTwelveHours ? (FTime.hour() + 11) % 12 + 1 : FTime.hour(), digits);
        case u'n':
            return Padded(FTime.minute(), digits);
        case u's':
            return Padded(FTime.second(), digits);
        default:
            return Padded(FTime.msec(), length == 1 ? 1 : 3);
        }
    }

    const TScriptLocale& FLocale;
    QDate FDate;
    QTime FTime;
};

/// Up to four digits each; nothing when anything else stands between the separators.
std::vector<int> NumbersBetween(QStringView text, QChar separator) {
    if (text.size() > 40)
        return {};
    std::vector<int> numbers;
    for (QStringView part : text.split(separator)) {
        bool isNumber = false;
        const uint number = part.trimmed().toUInt(&isNumber);
        // One bad or empty part empties the whole list, so callers don't get half a date.
        if (!isNumber || number > 9999)
            return {};
        numbers.push_back(int(number));
    }
    return numbers;
}

} // namespace

double Pascal::DaysOf(QDate date, QTime time) {
    const double days = double(date.toJulianDay() - JulianDayZero);
    const double fraction = double(time.msecsSinceStartOfDay()) / MillisecondsADay;
    // Before day 0 the fraction is taken off: 06:00 on 1899-12-29 is -1.25, not -0.75.
    return days < 0 ? days - fraction : days + fraction;
}

double Pascal::DaysOf(const QDateTime& value) {
    return value.date().isValid() ? DaysOf(value.date(), value.time()) : 0;
}

std::pair<QDate, QTime> Pascal::SplitDays(double days) {
    // Put as a negated range so that NaN, which fails both comparisons, is refused as well.
    if (!(days > DaysToYear1 && days < DaysToYear10000))
        throw EConvertError("The number is not a valid date");
    const double whole = std::trunc(days);
    // Rounding can give a full day: 1.9999999999 comes to 86,400,000 milliseconds, so the division
    // adds a day and the remainder leaves 00:00 of day 2. The fraction counts without its sign:
    // -1.25 is 06:00 of day -1.
    const qint64 milliseconds = std::llround(std::abs(days - whole) * MillisecondsADay);
    return {QDate::fromJulianDay(JulianDayZero + qint64(whole) + milliseconds / MillisecondsADay),
            QTime::fromMSecsSinceStartOfDay(int(milliseconds % MillisecondsADay))};
}

QString Pascal::FormatDateTime(const QString& picture, double days, const TScriptLocale& locale) {
    return TDateWriter(days, locale).Write(picture.isEmpty() ? u"c" : QStringView(picture));
}

QString Pascal::DateTimeToStr(double days, const TScriptLocale& locale) {
    return FormatDateTime({}, days, locale);
}

std::optional<double> Pascal::ParseDate(QStringView text, const TScriptLocale& locale) {
    std::vector<int> parts = NumbersBetween(text, locale.DateSeparator);
    const QString order = locale.ShortDateFormat.toLower();
    const int thisYear = QDate::currentDate().year();
    const bool yearIsFirst = order.startsWith(u'y');
    if (parts.size() == 2)
        parts.insert(yearIsFirst ? parts.begin() : parts.end(), thisYear);
    if (parts.size() != 3)
        return {};
    // Brings the parts into the order day, month, year; only the first letter of the locale's
    // format decides.
    if (yearIsFirst)
        std::swap(parts[0], parts[2]);
    else if (order.startsWith(u'm'))
        std::swap(parts[0], parts[1]);

    // A year of two digits is the one within fifty years from now.
    int year = parts[2];
    // If this year is 2024, 73 gives 2000 / 100 * 100 = 2000 and so 2073, while 74 gives 1999 /
    // 100 * 100 = 1900 and so 1974.
    if (year < 100)
        year += (thisYear + 49 - year) / 100 * 100;
    const QDate date(year, parts[1], parts[0]);
    return date.isValid() ? std::optional(DaysOf(date, QTime(0, 0))) : std::nullopt;
}

std::optional<double> Pascal::ParseTime(QStringView text, const TScriptLocale& locale) {
    text = text.trimmed();
    const bool isAfternoon = text.endsWith(u"pm", Qt::CaseInsensitive);
    const bool hasTwelveHours = isAfternoon || text.endsWith(u"am", Qt::CaseInsensitive);
    std::vector<int> parts =
        NumbersBetween(text.chopped(hasTwelveHours ? 2 : 0), locale.TimeSeparator);
    if (parts.empty() || parts.size() > 3 || (hasTwelveHours && parts[0] > 12))
        return {};
    parts.resize(3);
    // 12 counts as 0 before the afternoon is added: 12 am is 0, 12 pm is 12 and 3 pm is 15.
    const int hour = hasTwelveHours ? parts[0] % 12 + 12 * isAfternoon : parts[0];
    const QTime time(hour, parts[1], parts[2]);
    if (!time.isValid())
        return {};
    return double(time.msecsSinceStartOfDay()) / MillisecondsADay;
}

std::optional<double> Pascal::ParseDateTime(QStringView text, const TScriptLocale& locale) {
    text = text.trimmed();
    const qsizetype blank = text.indexOf(u' ');
    const auto date = ParseDate(blank < 0 ? text : text.left(blank), locale);
    // Without a date the whole text is tried, not only what precedes the blank, so `9:30 pm` keeps
    // its `pm`.
    if (!date)
        return text.contains(locale.TimeSeparator) ? ParseTime(text, locale) : std::nullopt;
    const auto time = blank < 0 ? 0.0 : ParseTime(text.mid(blank), locale);
    if (!time)
        return {};
    // The sign is treated as in DaysOf, so that SplitDays finds the same time again.
    return *date < 0 ? *date - *time : *date + *time;
}
