// How long a window of twelve openings, three of them with sashes, takes to be drawn, against a
// painter that fills and outlines as many plain quadrilaterals as it has parts.

#include "engine/drawing/item_drawing.h"
#include "engine/testing/model_engine.h"
#include "foundation/drawing/canvas.h"
#include "samples/gallery/gallery.h"

#include <QElapsedTimer>
#include <QGuiApplication>
#include <QPainter>

#include <cstdio>

namespace {

// The least of 100 runs is kept instead of the mean: other load on the machine can only lengthen a
// run, and one-off work in the first run, such as choosing the mullions' fixings, drops out as
// well.
double BestMs(const std::function<void()>& work) {
    double best = 1e9;
    for (int run = 0; run < 100; ++run) {
        QElapsedTimer timer;
        timer.start();
        work();
        best = std::min(best, double(timer.nsecsElapsed()) / 1e6);
    }
    return best;
}

// Two transoms at 900 leave 900 of the 2700 for a third row, and three mullions at 800 leave 800
// of the 3200 for a fourth column: 3 x 4 = 12 openings. The second opening of each row gets the
// sash.
TFereastraUsa& AddWindowOfTwelve(TComandaCFU& order) {
    TFereastraUsa& window = AddWindow(order, {3200, 2700});
    for (TOchi* row : AddTransoms(RootOf(window), {900, 900}))
        AddSash(*AddMullions(*row, {800, 800, 800})[1], mdOBD);
    return window;
}

/// Twelve panes, and 27 bars.
void PaintBareParts(QPainter& painter) {
    painter.setPen(Qt::black);
    painter.setBrush(Qt::cyan);
    // 4 and 3 have no common divisor, so the first twelve parts fall in twelve different cells.
    // The furthest ends at 860.5 by 730.5, inside the image.
    for (int part = 0; part < 12 + 27; ++part)
        painter.drawPolygon(QPolygonF(
            QRectF(part % 4 * 220 + 0.5, part % 3 * 250 + 0.5, part < 12 ? 200 : 20, 230)));
}

} // namespace

int main(int argc, char** argv) {
    // Must come before the application is constructed, as Qt chooses its platform plugin there.
    // Offscreen needs no display.
    qputenv("QT_QPA_PLATFORM", "offscreen");
    const QGuiApplication application(argc, argv);
    TModelEngine engine;
    const auto order = NewOrder(engine);
    TFereastraUsa& window = AddWindowOfTwelve(*order);

    QImage image(1000, 800, QImage::Format_RGB32);
    QPainter painter(&image);
    painter.setRenderHint(QPainter::Antialiasing);
    TVCLCanvasEml canvas(painter, 96);
    const TDrawingOptions options{.Feronerie = true,
                                  .DesenFeronerieDinSet = 1,
                                  .NrLaUmpluturi = true,
                                  .TipDesenCotaManer = dcmDeJos};

    const double bare = BestMs([&] { PaintBareParts(painter); });
    // At 0.07 and 96 dpi the window takes 3200 * 0.07 * 96 / 25.4 = 847 by 714 pixels, so it fits
    // the image.
    const double drawn = BestMs([&] { Deseneaza(window, {canvas, 96, {}, 0.07}, options); });
    std::printf("%.2f ms (at most 10), %.1f times the bare painting of %.2f ms\n", drawn,
                drawn / bare, bare);
}
