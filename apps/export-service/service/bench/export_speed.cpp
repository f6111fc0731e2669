// How long an order of 100 windows takes to reach the ERP, whether the service's memory stays level
// over 1,000 orders, and how soon it stops. Needs the test servers, as ./test sets them up.

#include "apps/export-service/service/export_pass.h"
#include "samples/erp/stand_in_erp.h"
#include "samples/office/design_office.h"
#include "samples/testing/test_plant.h"

#include <QElapsedTimer>
#include <QGuiApplication>
#include <QProcess>
#include <QTemporaryDir>

namespace {

double ResidentMegabytes(qint64 process) {
    QFile file(QString("/proc/%1/statm").arg(process));
    return file.open(QFile::ReadOnly) ? file.readAll().split(' ').value(1).toDouble() * 4 / 1024
                                      : 0;
}

} // namespace

int main(int argc, char** argv) {
    qputenv("QT_QPA_PLATFORM", "offscreen");
    const QGuiApplication application(argc, argv);
    const TTestPlant plant;
    const auto db = plant.Connect();
    const TOVTarkonTableNames names(db->Dialect(), plant.Settings().Database);
    db->Execute("DELETE FROM " + names.ExportWndCode);
    const QTemporaryDir folder;
    TDesignOffice office(folder.path(), plant.Settings());
    const TStandInErp erp("key");
    office.SetUpExportService(erp.URL(), "key");

    TEnquiry large{"Large", "Bran", {}, {}};
    for (int i = 0; i < 100; ++i)
        large.Items.append({GalleryNames()[i % 14], 1});
    const TLaunchedOrder ofHundred = office.Launch(large),
                         small = office.Launch(SampleEnquiries()[0]);

    TExport pass(
        ReadExportPlaces(folder.path()), [](const QString&) {}, [] { return false; });
    if (!pass.StartOVEng())
        return 1;
    const auto exported = [&](const TLaunchedOrder& order) {
        db->Execute("UPDATE " + names.IDUnicOferta + " SET StareExport=0 WHERE IDUnicOferta=:1",
                    {order.IDUnicOferta});
        office.QueueWindowCode(order, order.Windows[0].CodUnicElement, "NFC");
        QElapsedTimer timer;
        timer.start();
        pass.ExportaAutomat();
        return timer.elapsed();
    };
    printf("an order of 100 windows: %lld ms (at most 1000)\n", exported(ofHundred));
    const auto keptByErp = [&] { return double(erp.Taken().join().size()) / 1024 / 1024; };
    for (int count = 1; count <= 1000; ++count) {
        exported(small);
        if (count == 100 || count % 500 == 0) {
            const double resident = ResidentMegabytes(application.applicationPid());
            printf("after %4d orders: %.1f MB, less what the ERP keeps\n", count,
                   resident - keptByErp());
        }
    }
    printf("documents that the ERP took: %lld of 2002\n", erp.Taken().size());

    QProcess service;
    office.QueueWindowCode(small, small.Windows[0].CodUnicElement, "NFC");
    service.start(EXPORT_SERVICE, {folder.path()});
    while (service.state() != QProcess::NotRunning &&
           db->QueryValue("SELECT COUNT(*) FROM " + names.ExportWndCode).toInt() > 0)
        service.waitForFinished(20);
    QElapsedTimer timer;
    timer.start();
    service.terminate();
    service.waitForFinished();
    printf("a stop during the wait: %lld ms (at most 300)\n", timer.elapsed());
}
