/*
 * Converts between clock time and a running count of working minutes, and lists working days. Both
 * directions walk the same table of work spans, so a time within a span survives the round trip to
 * the second.
 */
#include "samples/plant/calendar.h"

#include <algorithm>
#include <cmath>

namespace sample {

namespace {

/// When work goes on, from 6 to 22 o'clock with a break in each shift.
struct TWork {
    int Start, End; ///< minutes of the day
};
// The spans must be in order and add up to MinutesOfDay: 240 + 210 + 240 + 210 = 900.
constexpr TWork Works[] = {{360, 600}, {630, 840}, {840, 1080}, {1110, 1320}};

bool IsWeekend(const QDate& date) {
    return date.dayOfWeek() > 5;
}

} // namespace

QDateTime TCalendar::At(double minute) const {
    const int day = std::min(DayOf(minute), DayCount() - 1);
    double rest = minute - day * MinutesOfDay;
    // Minute 250 is 10 past the first span, so 10:40. A minute on a boundary belongs to the later
    // span.
    for (const auto& [start, end] : Works) {
        if (rest < end - start)
            return QDateTime(Day(day),
                             QTime::fromMSecsSinceStartOfDay(int((start + rest) * 60) * 1000));
        rest -= end - start;
    }
    // Reached for minutes past the last day, which end at its closing time.
    return QDateTime(Day(day), QTime::fromMSecsSinceStartOfDay(Works[3].End * 60'000));
}

double TCalendar::MinuteOf(const QDateTime& time) const {
    // The days must be sorted. A missing date finds the next working day and counts as its start.
    const auto day = std::lower_bound(FDays.begin(), FDays.end(), time.date());
    double minute = double(day - FDays.begin()) * MinutesOfDay;
    if (day == FDays.end() || *day != time.date())
        return minute;
    const double ofDay = time.time().msecsSinceStartOfDay() / 60000.0;
    // Each span adds what has passed of it, so a break adds nothing: 10:15 gives 240.
    for (const auto& [start, end] : Works)
        minute += std::clamp<double>(ofDay - start, 0, end - start);
    return minute;
}

int TCalendar::Shift(double minute) const {
    const int day = std::min(DayOf(minute), DayCount() - 1);
    const bool isLate = minute - day * MinutesOfDay >= MinutesOfDay / 2;
    return (int(isLate) + Day(day).weekNumber()) % 2;
}

std::vector<QDate> WorkingDaysUntil(const QDate& last, int count) {
    std::vector<QDate> days = {last};
    for (QDate day = last.addDays(-1); int(days.size()) < count; day = day.addDays(-1))
        if (!IsWeekend(day))
            days.push_back(day);
    // Collected backwards, but TCalendar needs ascending days.
    std::reverse(days.begin(), days.end());
    return days;
}

std::vector<QDate> WorkingDaysAfter(const QDate& date, int count) {
    std::vector<QDate> days;
    for (QDate day = date.addDays(1); int(days.size()) < count; day = day.addDays(1))
        if (!IsWeekend(day))
            days.push_back(day);
    return days;
}

} // namespace sample
