// How long the consumption of the gallery's windows takes, beside their cut list alone.
// `consumption_speed list [SERIES]` prints the gallery's articles and prices instead.

#include "engine/calc/consumption/consumption.h"
#include "engine/calc/cutlist/cut_list.h"
#include "engine/design/totals/item_prices.h"
#include "engine/functions/tables.h"
#include "engine/model/item.h"
#include "engine/model/order.h"
#include "engine/root/engine.h"
#include "engine/testing/test_engine.h"
#include "foundation/messages/string_tree.h"
#include "samples/gallery/gallery.h"

#include <QCoreApplication>
#include <QElapsedTimer>

#include <cstdio>

namespace {

// Counts on the rows of one item standing together: it goes to the first row of the position and
// walks on until the position changes. The single row object reads whatever row the table has
// reached.
void PrintArticles(TComandaCFU& order) {
    TDataSet& rows = order.FConsum;
    const TCurrentRow row(rows);
    for (const TObjComanda* item : order.Obiecte()) {
        std::printf("\n%s: %.2f\n", qPrintable(item->FAmplasare), PretFaraTVA(*item));
        for (rows.Locate("Pozitie", item->FPozitie);
             !rows.Eof() && row.Whole("Pozitie") == item->FPozitie; rows.Next()) {
            std::printf("  %-12s %-36s %9.4f %-3s at %7.3f\n", qPrintable(row.Text("Cod_Mag")),
                        qPrintable(row.Text("Denumire")), row.Real("Cantitate"),
                        qPrintable(row.Text("UM")), row.Real("PretCuTaxe"));
        }
    }
}

// Times the whole calculation first and then the cut list alone, on the same order. The limit is
// printed beside the result and isn't enforced.
void Measure(TOVEngine& engine, TConsum& calculator, int windows, double limit) {
    QStringList names = GalleryNames();
    names.removeAll("panel");
    const auto order = NewOrder(engine);
    // The names repeat in turn: with 10 names, window 10 gets the first one again.
    for (int i = 0; i < windows; ++i)
        AddGalleryItem(*order, names[i % names.size()]);

    QElapsedTimer timer;
    timer.start();
    calculator.CalculatieConsum(*order);
    // restart answers the milliseconds so far and begins again from 0, so the cut list's time
    // doesn't include the consumption.
    const double whole = timer.restart() / 1000.0;
    TCalculareDimDebGen::CalculareDimDebGenPtConsum({order.get()});
    const double cutList = timer.elapsed() / 1000.0;
    std::printf("%d windows, %d rows of elements: %.2f s (limit %.0f s), %.1f times the cut list\n",
                windows, order->FConsumElement.RecordCount(), whole, limit, whole / cutList);
}

} // namespace

int main(int argc, char** argv) {
    const QCoreApplication application(argc, argv);
    const QStringList arguments = application.arguments();
    TTestEngineGround ground;
    TOVEngine engine(ground.Translation, {.Cai = ground.Installation.Cai()});
    // Declared before the calculator, which keeps references to both trees and to the engine.
    TStringTree errors, warnings;
    TConsum calculator(errors, warnings, {}, engine);
    // value answers an empty text for an argument that wasn't given, so a call without arguments
    // measures.
    if (arguments.value(1) == "list") {
        const auto order = GalleryOrder(engine, {.Series = arguments.value(2, SamplePvcSeries)});
        calculator.CalculatieConsum(*order);
        PrintArticles(*order);
    } else {
        Measure(engine, calculator, 100, 2);
        Measure(engine, calculator, 999, 20);
    }
}
