// Opens and saves orders of the gallery's windows, beside the bare unzipping and parsing, and the
// bare writing and zipping, of the same file. Each should cost at most three times as much.
//
//     open_and_save [WINDOWS…]

#include "engine/order-file/order_file.h"
#include "engine/testing/model_engine.h"
#include "foundation/files/zip.h"
#include "foundation/xml/xml_document.h"
#include "samples/gallery/gallery.h"

#include <QCoreApplication>
#include <QElapsedTimer>

#include <cstdio>

namespace {

/// The least of some runs, in milliseconds.
double Time(int runs, const std::function<void()>& work) {
    double least = std::numeric_limits<double>::max();
    for (int run = 0; run < runs; ++run) {
        QElapsedTimer timer;
        timer.start();
        work();
        least = std::min(least, double(timer.nsecsElapsed()) / 1e6);
    }
    return least;
}

void Measure(TOVEngineBase& engine, int windows) {
    const std::unique_ptr<TComandaCFU> order = NewOrder(engine);
    QStringList names = GalleryNames();
    names.removeOne("panel");
    for (int i = 0; i < windows; ++i)
        AddGalleryItem(*order, names[i % names.size()]);

    const int runs = windows > 100 ? 1 : 5;
    QByteArray file;
    const double saving = Time(runs, [&] { file = Salveaza(*order); });
    const double opening = Time(runs, [&] {
        TComandaCFU opened(engine);
        if (const TOpenResult result = Deschide(opened, file); !result)
            throw Exception(result.MesajEroare);
    });
    const double parsing =
        Time(runs, [&] { TOVXMLDocument().LoadFromStream(DezarhiveazaStreamZip(file)); });
    TOVXMLDocument document;
    document.LoadFromStream(DezarhiveazaStreamZip(file));
    const double writing =
        Time(runs, [&] { ArhiveazaStreamZip(document.SaveToStream(true), "XML"); });

    std::printf("%3d windows, %5lld kB: opening %7.1f ms (%.2f of bare), saving %7.1f ms (%.2f)\n",
                windows, file.size() / 1000, opening, opening / parsing, saving, saving / writing);
}

} // namespace

int main(int argc, char** argv) {
    const QCoreApplication application(argc, argv);
    const QStringList sizes = QCoreApplication::arguments().mid(1);
    TModelEngine engine;
    for (const QString& windows : sizes.isEmpty() ? QStringList{"10", "100", "999"} : sizes)
        Measure(engine, windows.toInt());
}
