/*
 * Fills the plant with clients, offers, orders and production cycles, drawn from one seeded
 * generator. Clients come first, as orders refer to them by index. Then the order book goes
 * through the launch days in ascending order and adds orders until each day has its windows,
 * leaving out what would be created after the present time. Numbers are given at the end, when all
 * orders are there to be sorted by their dates.
 */
#include "samples/plant/calendar.h"
#include "samples/plant/internal/making.h"

#include <algorithm>
#include <cmath>

namespace sample {

namespace {

constexpr int FirstOfferCode = 10001;

TClient MakeClient(TRandom& random, int number) {
    TClient client;
    // Both names are drawn for firms too, where they become the second name, written first name
    // first.
    const QString family = FamilyName(random);
    const QString first = FirstName(random);
    client.ID = QString("CL%1").arg(number, 8, 10, QChar('0'));
    client.Code = QString("C%1").arg(number, 5, 10, QChar('0'));
    client.IsFirm = random.Chance(0.35);
    client.Name = client.IsFirm ? FirmName(random) : family + ' ' + first;
    client.Name2 = client.IsFirm ? first + ' ' + family : QString();
    client.Place = Place(random);
    client.Address = StreetAddress(random);
    // Numbers and domains that are given to nobody.
    client.Phone = QString("0700 %1 %2")
                       .arg(random.Below(1000), 3, 10, QChar('0'))
                       .arg(random.Below(1000), 3, 10, QChar('0'));
    client.Email = QString("client%1@exemplu.example").arg(number);
    return client;
}

QDateTime InOffice(TRandom& random, QDate date) {
    // Weekends move back to the Friday before, so the result is never later than the date asked
    // for. The time is from 8:00 to just before 17:00.
    while (date.dayOfWeek() > 5)
        date = date.addDays(-1);
    return QDateTime(date, QTime(8, 0)).addSecs(random.Below(9 * 3600));
}

void AddAccessories(TRandom& random, TOrder& order, int& nextCode) {
    // The box of parts must be the last accessory kind: the draw below stops before it, and it is
    // added separately to large orders.
    const int box = int(AccessoryKinds().size()) - 1;
    for (const TPosition& position : order.Positions) {
        if (!random.Chance(0.4))
            continue;
        TAccessory accessory;
        accessory.NrFer = position.NrFer;
        accessory.Kind = random.Below(box);
        accessory.Count = position.Count;
        // Kinds sold by the metre take the window's width: 1400 mm gives 1.4. Others count as one
        // piece.
        accessory.Quantity =
            AccessoryKinds()[accessory.Kind].UM == "m" ? position.Design.Width / 1000.0 : 1;
        // Goes on from the code after the last window, so windows and these accessories never
        // share a code within the order.
        accessory.Code = nextCode++;
        order.Accessories.push_back(accessory);
    }
    if (order.WindowCount() >= 8) // handles and caps of a large order travel apart
        order.Accessories.push_back({.NrFer = 1, .Code = BoxOfPartsCode, .Kind = box, .Piece = {}});
}

/// What a client asks for, of some windows up to as many as are wanted.
TOrder MakeOrder(TRandom& random, int clients, int maxWindows) {
    TOrder order;
    order.Client = random.Below(clients);
    order.Project = random.Chance(0.5) ? BuildingProject(random) : QString();
    // Half the orders get index 0 outright, and the rest draw from all colours, index 0 included.
    // Glass works the same way.
    order.Colour = random.Chance(0.5) ? 0 : random.Below(int(ProfileColours().size()));
    order.Glass = random.Chance(0.5) ? 0 : random.Below(int(GlassKinds().size()));
    // Drawn once, so that all windows of an order are of one profile series.
    const int series = random.Below(int(ProfileSeries().size()));
    const int positions = random.Between(1, 6);
    int code = 1, windows = 0;
    // The limit is tested before a position is added, so the last one may pass it: with 4 of 5
    // windows made, a position of 3 gives 7.
    for (int i = 1; i <= positions && windows < maxWindows; ++i) {
        TPosition position;
        position.NrFer = i;
        position.FirstCode = code;
        position.Design = DesignWindow(random, series);
        position.Count = random.Chance(0.55) ? 1 : random.Between(2, 4);
        code += position.Count;
        windows += position.Count;
        order.Positions.push_back(std::move(position));
    }
    AddAccessories(random, order, code);
    return order;
}

class TOrderBook {
public:
    TOrderBook(TPlant& plant, const TCalendar& calendar, TRandom& random)
        : FPlant(plant), FCalendar(calendar), FRandom(random) {}

    /// Orders that are launched on that day, and offers of the same time that nobody accepted.
    void AddDay(int day, double windows) {
        // Minute 540 of the working day, which the calendar turns into 15:30, in the second shift.
        const QDateTime launched = FCalendar.At((day + 0.6) * TCalendar::MinutesOfDay);
        const double wanted = windows * FRandom.RealBetween(0.85, 1.15);
        TProductionCycle cycle;
        cycle.Launched = launched;
        // The number this day's cycle will have, as it is added only after its orders.
        // NumberOptimisations counts the same way and must arrive at the same numbers.
        const int number = int(FPlant.Cycles.size()) + 1;
        for (double made = 0; made < wanted;) {
            // Rounded up, so that a remainder of 0.3 windows still asks for one.
            TOrder order = MakeOrder(FRandom, ClientCount(), int(std::ceil(wanted - made)));
            made += order.WindowCount();
            const int daysBefore = FRandom.Between(12, 45);
            order.Created = InOffice(FRandom, launched.date().addDays(-daysBefore));
            order.Ordered = InOffice(FRandom, launched.date().addDays(-FRandom.Between(3, 10)));
            // Counted in working days, and held to the calendar's last day.
            order.Delivery =
                FCalendar.Day(std::min(day + FRandom.Between(8, 12), FCalendar.DayCount() - 1));
            if (launched <= FPlant.Options.Now) {
                order.Launched = launched;
                order.CodCicluProd = number;
            }
            Add(std::move(order));
            if (FRandom.Chance(0.5)) {
                TOrder offer = MakeOrder(FRandom, ClientCount(), 12);
                offer.Created = InOffice(FRandom, launched.date().addDays(-FRandom.Between(0, 30)));
                offer.Delivery = offer.Created.date().addDays(30);
                Add(std::move(offer));
            }
        }
        // The same test as for the orders, so an order's cycle number always has its cycle.
        if (launched <= FPlant.Options.Now)
            FPlant.Cycles.push_back(cycle);
    }

private:
    int ClientCount() const { return int(FPlant.Clients.size()); }

    void Add(TOrder order) {
        if (order.Created > FPlant.Options.Now)
            return;
        // An acceptance still to come is cleared, which leaves the order as an open offer without
        // an order number. Launched orders aren't affected, since they were accepted days before
        // the launch.
        if (order.Ordered > FPlant.Options.Now)
            order.Ordered = {};
        FPlant.Orders.push_back(std::move(order));
    }

    TPlant& FPlant;
    const TCalendar& FCalendar;
    TRandom& FRandom;
};

void NumberOrders(TPlant& plant, TRandom& random) {
    // Must come before pointers to the orders are collected, because sorting moves them.
    std::stable_sort(plant.Orders.begin(), plant.Orders.end(),
                     [](const auto& a, const auto& b) { return a.Created < b.Created; });
    int code = FirstOfferCode;
    std::vector<TOrder*> ordered;
    for (TOrder& order : plant.Orders) {
        order.CodUnicOferta = code++;
        // Twenty characters: 14 of date and time, three digits, two letters and a digit.
        order.IDUnicOferta = order.Created.toString("yyyyMMddHHmmss") +
                             QString::number(random.Below(1000)).rightJustified(3, '0');
        for (int i = 0; i < 2; ++i)
            order.IDUnicOferta += QChar('a' + random.Below(26));
        order.IDUnicOferta += QChar('0' + random.Below(10));
        if (order.Ordered.isValid())
            ordered.push_back(&order);
    }
    // Order numbers follow the time of acceptance, not of creation: offer 10005 gets number 1 if
    // it was accepted first.
    std::stable_sort(ordered.begin(), ordered.end(),
                     [](const auto* a, const auto* b) { return a->Ordered < b->Ordered; });
    int number = 1;
    for (TOrder* order : ordered)
        order->CodUnicComanda = number++;
}

/// Optimisations are counted anew each month; the machine's files aren't.
void NumberOptimisations(TPlant& plant) {
    QDate month;
    int inMonth = 0, number = 0;
    for (TProductionCycle& cycle : plant.Cycles) {
        const QDate date = cycle.Launched.date();
        // A month is known by its first day: 17 March becomes 1 March. The empty date at the start
        // equals none, so the first cycle gets 1.
        inMonth = month == date.addDays(1 - date.day()) ? inMonth + 1 : 1;
        month = date.addDays(1 - date.day());
        cycle.CodCicluProd = ++number;
        cycle.NrOpti = inMonth;
        cycle.NrFisierCNC = 4000 + number;
    }
}

} // namespace

int TOrder::WindowCount() const {
    int count = 0;
    for (const TPosition& position : Positions)
        count += position.Count;
    return count;
}

QString TOrder::InternalCode() const {
    // Year 2024 and code 10001 give "24-10001".
    return QString("%1-%2").arg(Year() % 100, 2, 10, QChar('0')).arg(CodUnicOferta);
}

QString TDelivery::TransportCode() const {
    return QString("TR-%1").arg(Numar, 5, 10, QChar('0'));
}

void MakeOrders(TPlant& plant, const TCalendar& calendar, int firstDay, int lastDay) {
    TRandom random(plant.Options.Seed);
    const double windowsOfAll = plant.Options.WindowsPerDay * (lastDay - firstDay);
    // For 20 windows a day over 30 days, 600 / 15 + 12 makes 52 clients. The fixed 12 keep the
    // list from being empty when no days are asked for.
    for (int i = 1, count = 12 + int(windowsOfAll / 15); i <= count; ++i)
        plant.Clients.push_back(MakeClient(random, i));
    TOrderBook book(plant, calendar, random);
    // Day 0 gets a small launch of at most about ten windows, ahead of the regular days. When
    // these start at day 0 themselves, it is left out so that the day isn't launched twice.
    if (firstDay > 0)
        book.AddDay(0, std::min(plant.Options.WindowsPerDay, 10.0));
    for (int day = firstDay; day < lastDay; ++day)
        book.AddDay(day, plant.Options.WindowsPerDay);
    NumberOrders(plant, random);
    NumberOptimisations(plant);
}

} // namespace sample
