// Shows the controls on a table of many rows: controls_demo [rows] [--shop-floor]

#include "desktop/controls/base/look.h"
#include "desktop/controls/demo/demo_data.h"
#include "desktop/controls/filter/grid_filter.h"

#include <QApplication>
#include <QElapsedTimer>
#include <QLocale>

int main(int argc, char** argv) {
    QApplication application(argc, argv);
    QLocale::setDefault(QLocale("ro_RO"));
    const QStringList arguments = application.arguments();
    ApplyLook(application,
              arguments.contains("--shop-floor") ? TTargets::ShopFloor : TTargets::Desk);
    QElapsedTimer timer;
    timer.start();
    TClientDataSet orders;
    FillOrders(orders, 100'000);
    qInfo("%d rows made in %lld ms", orders.RecordCount(), timer.elapsed());
    TDBGridFilter grid;
    grid.SetCDS(&orders);
    grid.SetNrArticoleMax(2000);
    grid.resize(1280, 760);
    grid.Open();
    grid.EnableEditing();
    grid.VerificaArticoleMax();
    grid.show();
    return application.exec();
}
