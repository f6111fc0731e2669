#include "samples/plant/calendar.h"
#include "samples/plant/internal/making.h"

#include <algorithm>
#include <array>
#include <map>

namespace {

constexpr const char* Defects[] = {"Zgârietură pe profil", "Geam ciobit la colț", "Garnitură ruptă",
                                   "Balama lovită",        "Sudură deschisă",     "Mâner lipsă"};

/// The shop floor: each workstation takes one piece after the other, as soon as it is free and the
/// piece has come.
class TShopFloor {
public:
    TShopFloor(TPlant& plant, const TCalendar& calendar)
        : FPlant(plant), FCalendar(calendar), FRandom(plant.Options.Seed + 1),
          FNow(calendar.MinuteOf(plant.Options.Now)),
          FPace(std::min(TCalendar::MinutesOfDay / plant.Options.WindowsPerDay, 20.0)) {}

    double Now() const { return FNow; }

    /// The minute when the whole order stands in the store.
    double Make(TSampleOrder& order) {
        const double start =
            (TCalendar::DayOf(FCalendar.MinuteOf(order.Launched)) + 1) * TCalendar::MinutesOfDay;
        double finished = start;
        for (TPosition& position : order.Positions) {
            const std::vector<TPiece> pieces = PiecesOf(position.Design);
            position.Windows.resize(size_t(position.Count));
            for (TSampleWindow& window : position.Windows)
                finished = std::max(finished, MakeWindow(position.Design, pieces, window, start));
        }
        for (TSampleAccessory& accessory : order.Accessories)
            finished = std::max(finished, MakeAccessory(order, accessory, start));
        return finished;
    }

    /// A read, when its time has come; answers when the piece leaves the workstation.
    double Pass(TTracked& piece, int post, double ready, double perWindow = 1) {
        double& free = FFree[size_t(post)];
        free = std::max(free, ready) + FPace / perWindow * FRandom.RealBetween(0.3, 1.1);
        Register(piece, post, free);
        return free;
    }

    void Register(TTracked& piece, int post, double minute) {
        if (minute > FNow)
            return;
        const int shift = FCalendar.Shift(minute);
        const bool twoWork = post == PostFeronerie && FRandom.Chance(0.2);
        piece.Reads.push_back({FCalendar.At(minute), post, WorkerAt(post, shift),
                               twoWork ? WorkerAt(post, 1 - shift) : 0});
    }

    void Put(TTracked& piece, const QString& location, int post, double minute) {
        if (minute <= FNow)
            piece.Stays.push_back(
                {location, FCalendar.At(minute), WorkerAt(post, FCalendar.Shift(minute))});
    }

private:
    double MakeWindow(const TWindowDesign& design, const std::vector<TPiece>& pieces,
                      TSampleWindow& window, double start) {
        const double cut = Pass(window.Window, PostDebitare, start);
        double ready = cut;
        for (const TPiece& piece : pieces)
            if (piece.IsFollowedAlone()) {
                window.Profiles.push_back({piece.IDUnicProfil, {}});
                ready = Pass(window.Profiles.back().second, PostPrelucrare, cut + 20, 3);
            }
        ready = Weld(design, window, ready + 30);
        ready = Pass(window.Window, PostFeronerie, ready + FRandom.Between(850, 1000));

        window.Glass.resize(design.Fields.size());
        for (TTracked& unit : window.Glass) {
            const double arrives = start + FRandom.RealBetween(0.8, 2.2) * TCalendar::MinutesOfDay;
            const double received = Pass(unit, PostTermopane, arrives, 4);
            Put(unit, QString("G%1").arg(FRandom.Between(1, 24), 2, 10, QChar('0')), PostTermopane,
                received);
            ready = std::max(ready, received);
        }
        ready = Pass(window.Window, PostGeamuire, ready + FRandom.Between(30, 120));
        ready = Pass(window.Window, PostControl, ready + 15);
        if (FRandom.Chance(0.03))
            ready = Repair(window.Window, ready);
        ready = Pass(window.Window, PostDepozit, ready + FRandom.Between(10, 60));
        Put(window.Window, Shelf(), PostDepozit, ready);
        return Finish(window.Window, ready);
    }

    double Weld(const TWindowDesign& design, TSampleWindow& window, double ready) {
        window.Frames.resize(size_t(design.SashCount()) + 1);
        const QString cart = QString("CAR-%1").arg(FRandom.Between(1, 40), 2, 10, QChar('0'));
        double welded = ready;
        for (TTracked& frame : window.Frames) {
            welded = Pass(frame, PostSudare, ready, 5);
            Register(frame, PostDebavurare, welded);
            Put(frame, cart, PostSudare, welded);
        }
        return welded;
    }

    double Repair(TTracked& piece, double minute) {
        const double repaired = minute + FRandom.Between(60, 1800);
        if (minute <= FNow) {
            piece.Defect.Text = QString::fromUtf8(FRandom.Pick(Defects));
            piece.Defect.Time = FCalendar.At(minute);
            piece.Defect.Worker = WorkerAt(PostControl, FCalendar.Shift(minute));
        }
        if (repaired <= FNow) {
            piece.Defect.Corrected = FCalendar.At(repaired);
            piece.Defect.Corrector = WorkerAt(PostRemediere, FCalendar.Shift(repaired));
        }
        Register(piece, PostRemediere, repaired);
        return repaired;
    }

    /// Accessories that aren't mounted on a window lie in a package for each order.
    double MakeAccessory(const TSampleOrder& order, TSampleAccessory& accessory, double start) {
        TTracked& piece = accessory.Piece;
        double ready = Pass(piece, PostAccesorii, start + TCalendar::MinutesOfDay);
        if (AccessoryKinds()[accessory.Kind].LivrarePeFer)
            return Finish(piece, ready);
        ready = Pass(piece, PostDepozit, ready + 30, 4);
        if (ready <= FNow) {
            piece.Package = QString("PK%1").arg(order.CodUnicOferta, 8, 10, QChar('0'));
            piece.Packed = FCalendar.At(ready);
        }
        Put(piece, Shelf(), PostDepozit, ready);
        return Finish(piece, ready);
    }

    double Finish(TTracked& piece, double minute) {
        if (minute <= FNow)
            piece.Finished = FCalendar.At(minute);
        return minute;
    }

    QString Shelf() {
        return QString("R%1-%2")
            .arg(FRandom.Between(1, 30), 2, 10, QChar('0'))
            .arg(FRandom.Between(1, 4));
    }

    TPlant& FPlant;
    const TCalendar& FCalendar;
    TRandom FRandom;
    const double FNow;
    const double FPace; ///< minutes from one window to the next
    std::array<double, SamplePostCount + 1> FFree{};
};

/// Lorries: on each day one for each county, with the orders that are finished by then.
class TLoading {
public:
    TLoading(TPlant& plant, const TCalendar& calendar, TShopFloor& floor)
        : FPlant(plant), FCalendar(calendar), FFloor(floor) {}

    void Add(TSampleOrder& order, double finished) {
        const int agreed = TCalendar::DayOf(FCalendar.MinuteOf(order.Delivery.startOfDay()));
        const int day = std::max(TCalendar::DayOf(finished) + 1, agreed - 1);
        const int today = TCalendar::DayOf(FFloor.Now());
        if (day <= today + 1)
            FLorries[{day, FPlant.Clients[size_t(order.Client)].Place.County}].push_back(&order);
    }

    void Load() {
        for (const auto& [key, orders] : FLorries) {
            const auto& [day, county] = key;
            TSampleDelivery delivery;
            delivery.Numar = int(FPlant.Deliveries.size()) + 1;
            delivery.Grupa = day + 1;
            delivery.County = county;
            delivery.Created = FCalendar.At((std::max(day, 1) - 0.5) * TCalendar::MinutesOfDay);
            FMinute = day * TCalendar::MinutesOfDay + 20;
            for (TSampleOrder* order : orders)
                LoadOrder(*order, delivery);
            if (FMinute <= FFloor.Now())
                delivery.Loaded = FCalendar.At(FMinute);
            for (TSampleOrder* order : orders)
                order->Delivered = delivery.Loaded;
            FPlant.Deliveries.push_back(delivery);
        }
    }

private:
    void LoadOrder(TSampleOrder& order, const TSampleDelivery& delivery) {
        order.NrDispLivrare = delivery.Numar;
        for (TPosition& position : order.Positions)
            for (TSampleWindow& window : position.Windows)
                LoadPiece(window.Window, delivery);
        for (TSampleAccessory& accessory : order.Accessories)
            if (!AccessoryKinds()[accessory.Kind].LivrarePeFer)
                LoadPiece(accessory.Piece, delivery);
    }

    void LoadPiece(TTracked& piece, const TSampleDelivery& delivery) {
        FMinute += 1.5;
        FFloor.Register(piece, PostIncarcare, FMinute);
        FFloor.Put(piece, delivery.TransportCode(), PostIncarcare, FMinute);
    }

    TPlant& FPlant;
    const TCalendar& FCalendar;
    TShopFloor& FFloor;
    std::map<std::pair<int, QString>, std::vector<TSampleOrder*>> FLorries;
    double FMinute = 0;
};

} // namespace

void Produce(TPlant& plant, const TCalendar& calendar) {
    TShopFloor floor(plant, calendar);
    TLoading loading(plant, calendar, floor);
    std::vector<TSampleOrder*> launched;
    for (TSampleOrder& order : plant.Orders)
        if (order.CodCicluProd > 0)
            launched.push_back(&order);
    std::stable_sort(launched.begin(), launched.end(), [](const auto* a, const auto* b) {
        return a->CodCicluProd < b->CodCicluProd;
    });
    for (TSampleOrder* order : launched)
        loading.Add(*order, floor.Make(*order));
    loading.Load();
}
