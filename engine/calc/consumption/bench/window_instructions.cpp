// Counts the instructions that it takes to make 100 windows of the gallery, and to find their cut
// list and consumption, with valgrind. Unlike times, they are the same on a busy machine.

#include "engine/calc/consumption/consumption.h"
#include "engine/calc/cutlist/cut_list.h"
#include "engine/model/order.h"
#include "engine/root/engine.h"
#include "engine/testing/test_engine.h"
#include "foundation/messages/string_tree.h"
#include "samples/gallery/gallery.h"

#include <QCoreApplication>
#include <QProcess>
#include <QRegularExpression>

#include <cstdio>

namespace {

/// What is counted, and what it took on 27 December 2026 (GCC 12, Qt 6.4, Debian 12): a reference
/// that stays, whatever becomes quicker.
struct TWork {
    const char* Function;
    const char* Name;
    double Reference; ///< in millions
    int Limit;        ///< percent of it
};
constexpr TWork Works[] = {
    {"MakeWindows", "making 100 windows", 1728.9, 80},
    {"CalculateWindows", "cut list and consumption of 100 windows", 5254.7, 70},
};

double MillionsOf(const QString& function) {
    QProcess valgrind;
    valgrind.start("valgrind", {"--tool=callgrind", "--callgrind-out-file=/dev/null",
                                "--toggle-collect=" + function,
                                QCoreApplication::applicationFilePath(), function});
    valgrind.waitForFinished(-1);
    const QString output = QString::fromUtf8(valgrind.readAllStandardError());
    const auto counted = QRegularExpression("Collected *: *(\\d+)").match(output);
    if (!counted.hasMatch())
        throw Exception("valgrind: " + valgrind.errorString() + "\n" + output);
    return counted.captured(1).toDouble() / 1e6;
}

std::unique_ptr<TComandaCFU> OrderOf(int windows, TOVEngine& engine) {
    QStringList names = GalleryNames();
    names.removeAll("panel");
    auto order = NewOrder(engine);
    for (int i = 0; i < windows; ++i)
        AddGalleryItem(*order, names[i % names.size()]);
    return order;
}

} // namespace

// Their names are what valgrind looks for.

extern "C" [[gnu::noinline]] void MakeWindows(TOVEngine& engine,
                                              std::unique_ptr<TComandaCFU>& order) {
    order = OrderOf(100, engine);
}

extern "C" [[gnu::noinline]] void CalculateWindows(TConsum& calculator, TComandaCFU& order) {
    calculator.CalculatieConsum(order);
    TCalculareDimDebGen::CalculareDimDebGenPtConsum({&order});
}

static void Work() {
    TTestEngineGround ground;
    TOVEngine engine(ground.Translation, {.Cai = ground.Installation.Cai()});
    TStringTree errors, warnings;
    TConsum calculator(errors, warnings, {}, engine);
    // The catalogue's tables are read before it counts.
    OrderOf(34, engine);
    std::unique_ptr<TComandaCFU> order;
    MakeWindows(engine, order);
    calculator.CalculatieConsum(*OrderOf(1, engine));
    CalculateWindows(calculator, *order);
}

int main(int argc, char** argv) {
    const QCoreApplication application(argc, argv);
    if (argc > 1) {
        Work();
        return 0;
    }
    for (const TWork& work : Works) {
        const double millions = MillionsOf(work.Function);
        std::printf("%s: %.0f million instructions, %.0f %% of %.0f (limit %d %%)\n", work.Name,
                    millions, 100 * millions / work.Reference, work.Reference, work.Limit);
    }
}
