// How long it takes to connect to a design database that is up to date (aim: 0.3 s), and to save an
// offer of 100 windows beyond its calculation (aim: 1 s). Each stands beside the least that it
// needs: a bare connection, and the bytes of the file written into their column.

#include "engine/core/seams/calculation.h"
#include "engine/designdb/offers/new_offer.h"
#include "engine/designdb/orders/saving.h"
#include "engine/designdb/schema/table_names.h"
#include "engine/designdb/testing/test_design_database.h"
#include "engine/order-file/order_file.h"
#include "engine/root/engine.h"
#include "engine/testing/test_engine.h"
#include "platform/testing/network/tcp_proxy.h"
#include "samples/gallery/gallery.h"

#include <QElapsedTimer>
#include <QGuiApplication>

#include <cstdio>

namespace {

// Takes the fastest of three runs, since other work on the machine can only make a run slower.
// What one run leaves behind, such as an open connection or a saved offer, is there for the next.
double BestSeconds(const std::function<void()>& work) {
    double best = 1e9;
    for (int run = 0; run < 3; ++run) {
        QElapsedTimer timer;
        timer.start();
        work();
        best = std::min(best, double(timer.nsecsElapsed()) / 1e9);
    }
    return best;
}

void Print(TDialect dialect, const char* what, double seconds, double bare) {
    std::printf("%-10s %-10s %7.3f s, %5.1f times the bare %.4f s\n",
                qPrintable(ProviderName(dialect)), what, seconds, seconds / bare, bare);
}

// The offer gets its row in the database first, and the order then carries that row's id and table
// date, which the save and the bare write need to find it.
std::unique_ptr<TComandaCFU> OfferOfHundredWindows(TDateLoc& db) {
    const TOfertaCreata created = CreazaFisierNou(db, {});
    auto order = NewOrder(db.FOVEng);
    order->FIDUnicOferta = created.IDUnicOferta;
    order->FDataTabelOferta = created.DataTabelOferta;
    order->SetTipListaLaDeschidere(tlOferte);
    const QStringList kinds{"tilt-and-turn", "mullion-and-sash", "double-sash", "fixed"};
    // The kinds take turns, so each of the four comes 25 times: window 5 takes index 5 % 4 = 1.
    for (int window = 0; window < 100; ++window)
        AddGalleryItem(*order, kinds[window % kinds.size()]);
    // Calculated here, ahead of the timing, so that the measured save doesn't include it.
    db.FOVEng.Calculation().CalculeazaConsumDacaEsteNecesar(*order, true, false);
    return order;
}

void Measure(TDialect dialect) {
    TTestEngineGround ground;
    TOVEngine engine(ground.Translation,
                     {.Cai = ground.Installation.Cai(), .LogShowMessage = true});
    TTestDesignDatabase db(engine, dialect);
    TConnectionSettings server = db.Database->Settings();
    Print(dialect, "connecting", BestSeconds([&] { db.Conecteaza({.Server = server}); }),
          BestSeconds([&] { db.Database->Connect(); }));

    const auto order = OfferOfHundredWindows(db);
    // A failed save must stop the run, or its short time would be printed as a good result.
    const auto save = [&] {
        if (!SalveazaComanda(*order))
            throw Exception(engine.Log().join('\n'));
    };
    const QString writeFile =
        "UPDATE " + NumeTabelOferte2(order->FDataTabelOferta) + " SET Fisier=:1";
    // The file is built inside the timed lambda, so making its bytes counts towards the bare time
    // too.
    Print(dialect, "saving", BestSeconds(save),
          BestSeconds([&] { db.ucDL.Execute(writeFile, {Salveaza(*order)}); }));
    // SQLite has no server with a host and port, so there are no round trips to count.
    if (db.IsSqlite())
        return;

    // The proxy stands between the program and the server. Only the copied settings get its port,
    // so a new connection is needed to lead the traffic through it.
    const TTcpProxy proxy(server.Host, server.Port);
    server.Port = proxy.Port();
    db.Conecteaza({.Server = server});
    // Connecting has already made round trips, so only the difference belongs to the save.
    const int before = proxy.RoundTrips();
    save();
    std::printf("%21s %d rows of consumption, %d round trips\n", "",
                order->FConsumElement.RecordCount(), proxy.RoundTrips() - before);
    // Locals go in reverse order, the proxy before the database, so the connection that runs
    // through it is closed first.
    db.ucDL.Close();
}

} // namespace

int main(int argc, char* argv[]) {
    // Must come before the application object, which picks its platform plugin when it is made.
    qputenv("QT_QPA_PLATFORM", "offscreen");
    const QGuiApplication application(argc, argv);
    for (const TDialect dialect : {TDialect::PostgreSql, TDialect::MySql, TDialect::Sqlite})
        Measure(dialect);
}
