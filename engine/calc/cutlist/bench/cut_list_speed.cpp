// Times the cut list of orders of 100 and of 999 windows, against writing as many rows bare.

#include "engine/calc/cutlist/cut_list.h"
#include "engine/core/tables/listing_tables.h"
#include "engine/core/tables/working_tables.h"
#include "engine/model/order.h"
#include "engine/root/engine.h"
#include "engine/testing/sample_installation.h"
#include "foundation/translation/translation_engine.h"
#include "samples/gallery/gallery.h"

#include <QCoreApplication>
#include <QElapsedTimer>

#include <cstdio>

namespace {

// Nanoseconds are divided down because elapsed() gives whole milliseconds, too coarse for the
// ratio that is printed.
double Milliseconds(const std::function<void()>& work) {
    QElapsedTimer timer;
    timer.start();
    work();
    return double(timer.nsecsElapsed()) / 1e6;
}

// The yardstick: the same rows written with no calculation behind them. Columns are matched by
// position, so the source must have the column order that CreazaTabelDimDebGen gives.
void CopyValueByValue(const TDataSet& source) {
    TClientDataSet copy;
    CreazaTabelDimDebGen(copy);
    for (int i = 0; i < source.RowCount(); ++i) {
        const TRowView row = source.RowAt(i);
        copy.Append();
        for (int column = 0; column < source.FieldCount(); ++column)
            if (!row.IsNull(column))
                copy.Field(column).SetValue(row.Value(column));
        copy.Post();
    }
}

} // namespace

int main(int argc, char** argv) {
    const QCoreApplication application(argc, argv);
    const TSampleInstallation installation;
    TOVTrsEngineV2 translation;
    TOVEngine engine(translation, {.Cai = installation.Cai()});
    QStringList kinds = GalleryNames();
    kinds.removeAll("panel");
    // Pairs of a number of windows and a limit in milliseconds. The limit is only printed beside
    // the time, and going over it doesn't fail the run.
    for (const auto& [windows, limit] : {std::pair(100, 500), {999, 5000}}) {
        const auto order = NewOrder(engine);
        for (int i = 0; i < windows; ++i)
            AddGalleryWindow(*order, kinds[i % kinds.size()]);
        const double whole =
            Milliseconds([&] { TCalculareDimDebGen::CalculareDimDebGenPtConsum({order.get()}); });
        // This is the engine's own table, not a copy. It has to be read here, since the next
        // round's run empties it.
        const TDataSet& rows = engine.DateList().cdsDimDebGen;
        const double bare = Milliseconds([&] { CopyValueByValue(rows); });
        std::printf("%d windows, %d rows: %.0f ms (limit %d), %.1f times writing the rows bare\n",
                    windows, rows.RowCount(), whole, limit, whole / bare);
    }
}
