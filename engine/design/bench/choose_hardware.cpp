// How long a sash's hardware takes to be chosen out of a series with 20,000 rows, against one plain
// walk over those rows.

#include "engine/catalogue/catalogue_tables.h"
#include "engine/design/tests/hand_made_window.h"
#include "engine/testing/model_engine.h"

#include <QElapsedTimer>
#include <QGuiApplication>

#include <cstdio>

namespace {

// Takes the fastest of 200 runs, because whatever else the machine does can only lengthen a run.
// Nanoseconds become milliseconds: 2,500,000 ns give 2.5.
template <class TWork>
double FastestMs(TWork work) {
    double fastest = 1e9;
    for (int run = 0; run < 200; ++run) {
        QElapsedTimer timer;
        timer.start();
        work();
        fastest = std::min(fastest, double(timer.nsecsElapsed()) / 1e6);
    }
    return fastest;
}

} // namespace

int main(int argc, char** argv) {
    // Has to come before the application is created, which is when Qt picks its platform. With
    // "offscreen" no display is needed.
    qputenv("QT_QPA_PLATFORM", "offscreen");
    const QGuiApplication application(argc, argv);
    TModelEngine engine;
    QString rows =
        "Deschidere: OBX\nFU: Fereastra\nMarca: Zavora\nCod_Mag: ZK.T\nCant: 1\n| SetF | NrCrt |\n";
    // Makes 200 set names with 100 rows each: row 250 belongs to "Other 2" and has number 50.
    for (int row = 0; row < 20'000; ++row)
        rows += QString("| Other %1 | %2 |\n").arg(row / 100).arg(row % 100);
    engine.AddRows("B70Feronerie.cds", rows);

    THandMadeWindow window(engine);
    TOchi& opening = window.Make(1084, 1484);
    // Without a hung sash there is nothing to measure, so the program ends with an error code.
    if (!window.Hang(opening))
        return 1;
    const double choosing = FastestMs([&] { IntroduceSetFeronerie(opening); });

    const TDataSet& table = *engine.VarDefO().FTab->cdsFeronerie;
    // Looked up once, outside the timed work, so the walk measures only the reading and comparing
    // of rows.
    const int name = table.FieldByName("SetF").Index();
    int found = 0;
    const double walking = FastestMs([&] {
        // Starts anew in each run, or the printed count would add up over all 200.
        found = 0;
        for (int row = 0; row < table.RowCount(); ++row)
            found += table.RowAt(row).AsString(name) == u"Standard";
    });
    std::printf(
        "%d articles chosen and laid out: %.2f ms (at most 2), %.1f times a walk over the %d rows "
        "that finds %d of that name\n",
        opening.FcdsSetFer->RecordCount(), choosing, choosing / walking, table.RowCount(), found);
}
