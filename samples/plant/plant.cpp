#include "samples/plant/internal/making.h"

namespace sample {

namespace {

constexpr int DaysOfYear = 250;      ///< that the plant works
constexpr int DaysAhead = 15;        ///< for which orders are planned
constexpr int DaysOfProduction = 20; ///< that an order takes at most

} // namespace

TPlant::TPlant(const TPlantOptions& options) : Options(options) {
    const QDate today = options.Now.date();
    std::vector<QDate> days = WorkingDaysUntil(today, options.WorkingDays);
    // People also scan what was made last year.
    int firstDay = 0;
    if (options.WorkingDays < DaysOfYear + DaysOfProduction) {
        const std::vector<QDate> earlier =
            WorkingDaysAfter(QDate(today.year() - 1, 3, 1), DaysOfProduction);
        if (earlier.back() < days.front()) {
            days.insert(days.begin(), earlier.begin(), earlier.end());
            firstDay = DaysOfProduction;
        }
    }
    const int lastDay = int(days.size());
    const std::vector<QDate> later = WorkingDaysAfter(today, DaysAhead + DaysOfProduction);
    days.insert(days.end(), later.begin(), later.end());

    const TCalendar calendar(std::move(days));
    MakeOrders(*this, calendar, firstDay, lastDay + DaysAhead);
    Produce(*this, calendar);
}

QString TPlant::FileName(const TOrder& order) const {
    const QString name = order.InternalCode() + ' ' + ClientOf(order).Name;
    return order.Project.isEmpty() ? name : name + " - " + order.Project;
}

} // namespace sample
