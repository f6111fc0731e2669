#include "platform/base/clock_time.h"

QDateTime ClockTime(const QDate& date, const QTime& time) {
    return ClockTime(QDateTime(date, time));
}

QDateTime ClockTime(const QDateTime& time) {
    if (time.isValid() || !time.date().isValid() || !time.time().isValid())
        return time;
    const QDateTime dayBefore(time.date().addDays(-1), time.time());
    return {time.date(), time.time(), Qt::OffsetFromUTC, dayBefore.offsetFromUtc()};
}

QDateTime LocalClockTime(const QDateTime& time) {
    return time == ClockTime(time.date(), time.time()) ? time : time.toLocalTime();
}
