// How long it takes to recolour an order of the gallery's windows, and how that grows with their
// number. The reference is copying the same windows.

#include "engine/design/structure/copies.h"
#include "engine/operations/change/colour/colour_change.h"
#include "engine/operations/change/operations.h"
#include "engine/testing/model_engine.h"
#include "samples/gallery/gallery.h"

#include <QCoreApplication>
#include <QElapsedTimer>

#include <cstdio>

namespace {

/// The fastest of a few rounds, since others share the machine.
double Seconds(const std::function<void(int round)>& work) {
    qint64 best = std::numeric_limits<qint64>::max();
    for (int round = 0; round < 4; ++round) {
        QElapsedTimer timer;
        timer.start();
        work(round);
        best = std::min(best, timer.nsecsElapsed());
    }
    return double(best) / 1e9;
}

} // namespace

int main(int argc, char** argv) {
    const QCoreApplication application(argc, argv);
    TModelEngine engine;
    TOperations operations(engine);
    engine.Operations.Set(&operations);
    QStringList names = GalleryNames();
    names.removeOne("panel");

    const auto order = NewOrder(engine);
    for (const int count : {50, 200, 800}) {
        while (order->UltimaPozitie() < count)
            AddGalleryItem(*order, names[order->UltimaPozitie() % names.size()]);
        const double recolouring = Seconds([&](int round) {
            SchimbaCuloareComanda(*order, {round % 2 == 0 ? "Golden oak" : "White", "", "", ""},
                                  opSchimbCul, nullptr);
        });
        const double copying = Seconds([&](int) {
            for (const TFereastraUsa* window : order->FerestreUsi())
                CopiazaFereastraUsa(*window);
        });
        std::printf("%d windows: %.2f s%s, %.2f ms each, %.1f copies\n", count, recolouring,
                    count == 200 ? " (limit 2)" : "", 1000 * recolouring / count,
                    recolouring / copying);
    }
    for (const QString& refusal : engine.Log())
        std::printf("%s\n", qPrintable(refusal));
    return engine.Log().isEmpty() ? 0 : 1;
}
