// How long a grid of 100,000 rows takes for a screen, against drawing as many texts on their own.

#include "desktop/controls/base/look.h"
#include "desktop/controls/grid/grid.h"
#include "platform/data/client_dataset.h"

#include <QApplication>
#include <QElapsedTimer>
#include <QPainter>
#include <QScrollBar>

#include <cstdio>

int main(int argc, char** argv) {
    qputenv("QT_QPA_PLATFORM", "offscreen");
    QApplication application(argc, argv);
    ApplyLook(application);
    TClientDataSet table;
    const int fields = 20;
    const int rows = 100'000;
    for (int i = 0; i < fields; ++i)
        table.FieldDefs().Add(QString("Camp%1").arg(i), TFieldKind::WideString, 12);
    table.CreateDataSet();
    table.SetLogChanges(false);
    for (int row = 0; row < rows; ++row) {
        table.Append();
        for (int i = 0; i < fields; ++i)
            table.Field(i).SetValue(QString("Text %1").arg(row + i));
        table.Post();
    }
    TDBGrid grid;
    grid.resize(1920, 1080);
    grid.SetDataSet(&table);
    grid.show();
    application.processEvents();

    QImage screen(grid.size(), QImage::Format_ARGB32_Premultiplied);
    QElapsedTimer timer;
    const int screens = 200;
    timer.start();
    for (int i = 0; i < screens; ++i) {
        grid.verticalScrollBar()->setValue(i * (rows / screens));
        grid.render(&screen);
    }
    const double gridTime = double(timer.nsecsElapsed()) / 1e6 / screens;

    timer.restart();
    const int lines = grid.verticalScrollBar()->pageStep();
    for (int i = 0; i < screens; ++i) {
        QPainter painter(&screen);
        painter.setFont(grid.font());
        for (int line = 0; line < lines; ++line) {
            for (int field = 0; field < fields; ++field)
                painter.drawText(field * 90, line * 20, QString("Text %1").arg(i + line + field));
        }
    }
    const double bareTime = double(timer.nsecsElapsed()) / 1e6 / screens;
    std::printf("a screen of %d rows: %.1f ms, the texts alone %.1f ms (%.1f times)\n", lines,
                gridTime, bareTime, gridTime / bareTime);

    timer.restart();
    for (int i = 0; i < 1000; ++i)
        table.Next();
    application.processEvents();
    std::printf("1000 rows further: %.1f ms\n", double(timer.nsecsElapsed()) / 1e6);
}
