// How long it takes to make a window of 12 openings with 3 sashes, to see that it closes, and to
// copy it.

#include "engine/design/items/order_items.h"
#include "engine/design/joints/closing.h"
#include "engine/design/structure/copies.h"
#include "engine/testing/model_engine.h"
#include "samples/gallery/design_steps.h"

#include <QCoreApplication>
#include <QElapsedTimer>

#include <cstdio>

namespace {

constexpr int Rounds = 100;

// Two transoms at 900 leave a third row of 900 in 2700, and three mullions at 800 leave a fourth
// column of 800 in 3200. That gives 12 openings, with a sash in the second of each row.
TFereastraUsa& AddLargeWindow(TComandaCFU& order) {
    TFereastraUsa& window = AddWindow(order, {3200, 2700});
    for (TOchi* row : AddTransoms(RootOf(window), {900, 900}))
        AddSash(*AddMullions(*row, {800, 800, 800})[1], mdOBD);
    return window;
}

/// The fastest of the rounds, since others share the machine.
double Milliseconds(const std::function<void()>& work) {
    // Starting from the largest value lets the first round set the best time. Nanoseconds divided
    // by 1e6 are milliseconds.
    qint64 best = std::numeric_limits<qint64>::max();
    for (int round = 0; round < Rounds; ++round) {
        QElapsedTimer timer;
        timer.start();
        work();
        best = std::min(best, timer.nsecsElapsed());
    }
    return double(best) / 1e6;
}

} // namespace

int main(int argc, char** argv) {
    const QCoreApplication application(argc, argv);
    TModelEngine engine;
    const auto order = NewOrder(engine);
    const TFereastraUsa& window = AddLargeWindow(*order);

    // Each round deletes the window that it added, so all rounds meet an order of the same size.
    // The time of deletion is part of the result.
    const double bare = Milliseconds([&] {
        StergeFereastra(*order, AddWindow(*order, {3200, 2700}).FPozitie);
    });
    const double making =
        Milliseconds([&] { StergeFereastra(*order, AddLargeWindow(*order).FPozitie); });
    const double checking = Milliseconds([&] { FindGaps(window); });
    const double copying = Milliseconds([&] { CopiazaFereastraUsa(window); });
    // Nothing is deleted here, so the order gains 100 large windows. It runs last to keep them out
    // of the other measurements.
    const double growing = Milliseconds([&] { AddLargeWindow(*order); });
    std::printf("a bare frame: %.2f ms\n", bare);
    // The limits are only printed; exceeding one doesn't make the program fail.
    std::printf("making: %.2f ms (limit 10), %.1f bare frames\n", making, making / bare);
    std::printf("making, as the order grows: %.2f ms (limit 10)\n", growing);
    std::printf("seeing that it closes: %.2f ms, %.3f of making it (limit 0.1)\n", checking,
                checking / making);
    std::printf("copying: %.2f ms (limit 2), %.1f bare frames\n", copying, copying / bare);
}
