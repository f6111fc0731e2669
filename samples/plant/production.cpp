#include "samples/plant/calendar.h"
#include "samples/plant/internal/making.h"

#include <algorithm>
#include <array>
#include <map>

namespace sample {

namespace {

constexpr const char* Defects[] = {"Zgârietură pe profil", "Geam ciobit la colț", "Garnitură ruptă",
                                   "Balama lovită",        "Sudură deschisă",     "Mâner lipsă"};

/// The shop floor: each workstation takes one piece after the other, as soon as it is free and the
/// piece has come.
class TShopFloor {
public:
    TShopFloor(const TPlantOptions& options, const TCalendar& calendar)
        : FCalendar(calendar), FRandom(options.Seed + 1), FNow(calendar.MinuteOf(options.Now)),
          FPace(std::min(TCalendar::MinutesOfDay / options.WindowsPerDay, 20.0)) {}

    double Now() const { return FNow; }

    /// The minute when the whole order stands in the store.
    double Make(TOrder& order) {
        const double start =
            (TCalendar::DayOf(FCalendar.MinuteOf(order.Launched)) + 1) * TCalendar::MinutesOfDay;
        double finished = start;
        for (TPosition& position : order.Positions) {
            const std::vector<TPiece> pieces = PiecesOf(position.Design);
            position.Windows.resize(size_t(position.Count));
            for (TWindow& window : position.Windows)
                finished = std::max(finished, MakeWindow(position.Design, pieces, window, start));
        }
        for (TAccessory& accessory : order.Accessories)
            finished = std::max(finished, MakeAccessory(order, accessory, start));
        return finished;
    }

    /// When a piece that comes at `ready` leaves the workstation.
    double Pass(int post, double ready, double piecesOfWindow = 1) {
        double& free = FFree[size_t(post)];
        free = std::max(free, ready) + FPace / piecesOfWindow * FRandom.RealBetween(0.3, 1.1);
        return free;
    }

    /// A read marks the element and whatever the barcode stands on.
    void Read(int post, double minute, std::initializer_list<TTracked*> pieces) {
        if (minute > FNow)
            return;
        const int shift = FCalendar.Shift(minute);
        const bool twoWork = post == PostFeronerie && FRandom.Chance(0.2);
        const TRead read{FCalendar.At(minute), post, WorkerAt(post, shift),
                         twoWork ? WorkerAt(post, 1 - shift) : 0, post};
        for (TTracked* piece : pieces)
            Mark(*piece, read);
    }

    void Put(TTracked& piece, const QString& location, int post, double minute) {
        if (minute <= FNow)
            piece.Stays.push_back(
                {location, FCalendar.At(minute), post, WorkerAt(post, FCalendar.Shift(minute))});
    }

private:
    static void Mark(TTracked& piece, const TRead& read) {
        std::erase_if(piece.Reads, [&](const auto& earlier) { return earlier.Post == read.Post; });
        piece.Reads.push_back(read);
    }

    /// Nobody reads there: a window has passed it with all its parts once the fittings are on.
    void PassDeburring(TWindow& window, double minute) {
        if (minute > FNow)
            return;
        const TRead read{FCalendar.At(minute), PostDebavurare, TRead::Automatic, 0, PostFeronerie};
        Mark(window.Window, read);
        for (std::vector<TTracked>* parts : {&window.Frames, &window.Glass})
            for (TTracked& part : *parts)
                Mark(part, read);
        for (auto& [idUnicProfil, profile] : window.Profiles)
            Mark(profile, read);
    }

    double MakeWindow(const TWindowDesign& design, const std::vector<TPiece>& pieces,
                      TWindow& window, double start) {
        window.Frames.resize(size_t(design.SashCount()) + 1);
        window.Glass.resize(design.Fields.size());
        TTracked& frame = window.Frames.front(); // whose label people scan
        const auto pass = [&](int post, double ready) {
            const double minute = Pass(post, ready);
            Read(post, minute, {&window.Window, &frame});
            return minute;
        };
        double ready = pass(PostDebitare, start);
        ready = Machine(pieces, window, ready + 20);
        ready = Weld(window, ready + 30);
        ready = pass(PostFeronerie, ready + FRandom.Between(850, 1000)); // on the next day
        PassDeburring(window, ready);
        ready = std::max(ready, ReceiveGlass(window, start));
        ready = pass(PostGeamuire, ready + FRandom.Between(30, 120));
        ready = pass(PostControl, ready + 15);
        if (FRandom.Chance(0.03))
            ready = Repair(window, ready);
        ready = pass(PostDepozit, ready + FRandom.Between(10, 60));
        Put(window.Window, Shelf(), PostDepozit, ready);
        return ready;
    }

    double Machine(const std::vector<TPiece>& pieces, TWindow& window, double ready) {
        for (const TPiece& piece : pieces)
            if (piece.IsFollowedAlone()) {
                TTracked& profile =
                    window.Profiles.emplace_back(piece.IDUnicProfil, TTracked()).second;
                ready = Pass(PostPrelucrare, ready, 3);
                Read(PostPrelucrare, ready, {&window.Window, &window.Frames.front(), &profile});
            }
        return ready;
    }

    double Weld(TWindow& window, double ready) {
        const QString cart = QString("CAR-%1").arg(FRandom.Between(1, 40), 2, 10, QChar('0'));
        for (TTracked& frame : window.Frames) {
            ready = Pass(PostSudare, ready, 5);
            Read(PostSudare, ready, {&window.Window, &frame});
            Put(frame, cart, PostSudare, ready);
        }
        return ready;
    }

    /// It comes from a supplier one or two days after the cutting.
    double ReceiveGlass(TWindow& window, double start) {
        double ready = start + FRandom.RealBetween(0.8, 2.2) * TCalendar::MinutesOfDay;
        for (TTracked& unit : window.Glass) {
            ready = Pass(PostTermopane, ready, 4);
            Read(PostTermopane, ready, {&unit});
            Put(unit, QString("G%1").arg(FRandom.Between(1, 24), 2, 10, QChar('0')), PostTermopane,
                ready);
        }
        return ready;
    }

    double Repair(TWindow& window, double minute) {
        TDefect& defect = window.Window.Defect;
        const double repaired = minute + FRandom.Between(60, 1800);
        if (minute <= FNow) {
            defect.Text = QString::fromUtf8(FRandom.Pick(Defects));
            defect.Time = FCalendar.At(minute);
            defect.Worker = WorkerAt(PostControl, FCalendar.Shift(minute));
        }
        if (repaired <= FNow) {
            defect.Corrected = FCalendar.At(repaired);
            defect.Corrector = WorkerAt(PostRemediere, FCalendar.Shift(repaired));
        }
        Read(PostRemediere, repaired, {&window.Window, &window.Frames.front()});
        return repaired;
    }

    /// Accessories that aren't mounted on a window lie in a package for each order.
    double MakeAccessory(const TOrder& order, TAccessory& accessory, double start) {
        TTracked& piece = accessory.Piece;
        double ready = Pass(PostAccesorii, start + TCalendar::MinutesOfDay);
        Read(PostAccesorii, ready, {&piece});
        if (AccessoryKinds()[accessory.Kind].LivrarePeFer)
            return ready;
        ready = Pass(PostDepozit, ready + 30, 4);
        Read(PostDepozit, ready, {&piece});
        if (ready <= FNow) {
            piece.Package = QString("PK%1").arg(order.CodUnicOferta, 8, 10, QChar('0'));
            piece.Packed = FCalendar.At(ready);
        }
        Put(piece, Shelf(), PostDepozit, ready);
        return ready;
    }

    QString Shelf() {
        return QString("R%1-%2")
            .arg(FRandom.Between(1, 30), 2, 10, QChar('0'))
            .arg(FRandom.Between(1, 4));
    }

    const TCalendar& FCalendar;
    TRandom FRandom;
    const double FNow;
    const double FPace; ///< minutes from one window to the next
    std::array<double, PostCount + 1> FFree{};
};

/// Lorries: on each day one for each county, with the orders that are finished by then.
class TLoading {
public:
    TLoading(TPlant& plant, const TCalendar& calendar, TShopFloor& floor)
        : FPlant(plant), FCalendar(calendar), FFloor(floor) {}

    void Add(TOrder& order, double finished) {
        const int agreed = TCalendar::DayOf(FCalendar.MinuteOf(order.Delivery.startOfDay()));
        const int day = std::max(TCalendar::DayOf(finished) + 1, agreed - 1);
        const int today = TCalendar::DayOf(FFloor.Now());
        if (day <= today + 1)
            FLorries[{day, FPlant.Clients[size_t(order.Client)].Place.County}].push_back(&order);
    }

    void Load() {
        for (const auto& [key, orders] : FLorries) {
            const auto& [day, county] = key;
            TDelivery delivery;
            delivery.Numar = int(FPlant.Deliveries.size()) + 1;
            delivery.Grupa = day + 1;
            delivery.County = county;
            delivery.Created = FCalendar.At((std::max(day, 1) - 0.5) * TCalendar::MinutesOfDay);
            FMinute = day * TCalendar::MinutesOfDay + 20;
            for (TOrder* order : orders)
                LoadOrder(*order, delivery);
            if (FMinute <= FFloor.Now())
                delivery.Loaded = FCalendar.At(FMinute);
            for (TOrder* order : orders)
                order->Delivered = delivery.Loaded;
            FPlant.Deliveries.push_back(delivery);
        }
    }

private:
    void LoadOrder(TOrder& order, const TDelivery& delivery) {
        order.NrDispLivrare = delivery.Numar;
        for (TPosition& position : order.Positions)
            for (TWindow& window : position.Windows)
                LoadPiece(window.Window, delivery);
        for (TAccessory& accessory : order.Accessories)
            if (!AccessoryKinds()[accessory.Kind].LivrarePeFer)
                LoadPiece(accessory.Piece, delivery);
    }

    void LoadPiece(TTracked& piece, const TDelivery& delivery) {
        FMinute += 1.5;
        FFloor.Read(PostIncarcare, FMinute, {&piece});
        FFloor.Put(piece, delivery.TransportCode(), PostIncarcare, FMinute);
    }

    TPlant& FPlant;
    const TCalendar& FCalendar;
    TShopFloor& FFloor;
    std::map<std::pair<int, QString>, std::vector<TOrder*>> FLorries;
    double FMinute = 0;
};

/// Somebody has just found a damaged window in the store, however small the plant is.
void DamageStoredWindow(TPlant& plant) {
    for (TOrder& order : plant.Orders)
        for (TPosition& position : order.Positions)
            for (TWindow& window : position.Windows) {
                const std::vector<TStay>& stays = window.Window.Stays;
                if (stays.size() != 1)
                    continue;
                window.Window.Defect = {Defects[0], stays[0].Time, {}, stays[0].Worker};
                return;
            }
}

} // namespace

void Produce(TPlant& plant, const TCalendar& calendar) {
    TShopFloor floor(plant.Options, calendar);
    TLoading loading(plant, calendar, floor);
    std::vector<TOrder*> launched;
    for (TOrder& order : plant.Orders)
        if (order.CodCicluProd > 0)
            launched.push_back(&order);
    std::stable_sort(launched.begin(), launched.end(), [](const auto* a, const auto* b) {
        return a->CodCicluProd < b->CodCicluProd;
    });
    for (TOrder* order : launched)
        loading.Add(*order, floor.Make(*order));
    loading.Load();
    DamageStoredWindow(plant);
}

} // namespace sample
