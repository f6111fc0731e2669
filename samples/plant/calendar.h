#pragma once

#include <QDateTime>

#include <vector>

namespace sample {

/// The time that the plant works in: minutes that count only while its two shifts run. Production
/// reckons in them, and so nothing is ever read at night or on a Sunday.
class TCalendar {
public:
    static constexpr double MinutesOfDay = 900; ///< two shifts of seven and a half hours

    /// Working days in their order; there may be gaps.
    explicit TCalendar(std::vector<QDate> days) : FDays(std::move(days)) {}

    int DayCount() const { return int(FDays.size()); }
    QDate Day(int index) const { return FDays[size_t(index)]; }
    static int DayOf(double minute) { return int(minute / MinutesOfDay); }

    QDateTime At(double minute) const;
    double MinuteOf(const QDateTime& time) const; ///< that of the next shift when nobody works
    int Shift(double minute) const;               ///< 0 or 1; the workers change them each week

private:
    std::vector<QDate> FDays;
};

/// Mondays to Fridays, and the last day whatever it is.
std::vector<QDate> WorkingDaysUntil(const QDate& last, int count);
std::vector<QDate> WorkingDaysAfter(const QDate& date, int count);

} // namespace sample
