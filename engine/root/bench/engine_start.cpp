// How long an engine takes to start on a large catalogue, and to go from one series to another.

#include "engine/catalogue/catalogue_tables.h"
#include "engine/root/engine.h"
#include "engine/testing/sample_installation.h"
#include "foundation/data/editing.h"
#include "foundation/translation/translation_engine.h"

#include <QCoreApplication>
#include <QElapsedTimer>
#include <QFileInfo>

#include <cstdio>

namespace {

constexpr int SeriesCount = 20;
constexpr int HardwareRows = 20'000;

QString SeriesCode(int number) {
    return QString("S%1").arg(number, 2, 10, QChar('0'));
}

/// The PVC series' hardware, repeated with other article codes.
QByteArray ManyHardwareRows(TFolderCache& cache) {
    TZDClientDataSet sample, rows;
    cache.OpenTable(sample, "B70Feronerie.cds");
    rows.FieldDefs() = sample.FieldDefs();
    rows.CreateDataSet();
    for (int row = 0; row < HardwareRows; ++row) {
        sample.SetRecNo(row % sample.RecordCount() + 1);
        AdaugaInregistrareCopie(sample, rows, {{"Cod_Mag", QString("A%1").arg(row)}});
    }
    return rows.SaveToBytes();
}

void AddSeries(const TCaiOrvanta& folders) {
    TFolderCache cache(folders.sDatePath);
    cache.SetArhivaOVFile("Sample.ov17b", 17);
    const QByteArray hardware = ManyHardwareRows(cache);
    const QStringList tables = cache.GetFilesWithExtensionRecursive({}, ".cds").Lines();
    for (int number = 0; number < SeriesCount; ++number) {
        const QString code = SeriesCode(number);
        for (const QString& table : tables)
            if (table.startsWith("B70"))
                cache.SaveFile(code + table.mid(3), cache.OpenFile(table));
        cache.SaveFile(code + "Feronerie.cds", hardware);
        AddCatalogueRows(cache, "SeriiProfile.cds", QString("Denumire: %1\nCod: %1").arg(code));
        AddCatalogueRows(cache, "SetariSeriiProfile.cds", "SerieProfile: " + code);
    }
    cache.ArhivaOV_SaveMemoryArchive();
}

double Milliseconds(const std::function<void()>& work) {
    QElapsedTimer timer;
    timer.start();
    work();
    return double(timer.nsecsElapsed()) / 1e6;
}

} // namespace

int main(int argc, char** argv) {
    const QCoreApplication application(argc, argv);
    const TSampleInstallation installation;
    AddSeries(installation.Cai());
    std::printf("%d series of %d hardware rows, an archive of %lld KB\n", SeriesCount, HardwareRows,
                QFileInfo(installation.ArchiveFile()).size() / 1024);

    const double bare = Milliseconds([&] { TArhivaOV().LoadFromFile(installation.ArchiveFile()); });
    TOVTrsEngineV2 translation;
    std::unique_ptr<TOVEngine> engine;
    const double start = Milliseconds([&] {
        engine =
            std::make_unique<TOVEngine>(translation, TEngineOptions{.Cai = installation.Cai()});
    });
    std::printf("start: %.1f ms (limit 1000), %.1f times loading the bare archive\n", start,
                start / bare);

    TBazaDateCDS tables(TTabeleBazaDate::All(), engine->DateCache());
    const auto visitAll = [&] {
        for (int number = 0; number < SeriesCount; ++number)
            if (!tables.SeteazaSerie(SeriesCode(number)) ||
                tables.cdsFeronerie->RecordCount() != HardwareRows)
                throw Exception("A series didn't open");
    };
    const double first = Milliseconds(visitAll) / SeriesCount;
    const double again = Milliseconds(visitAll) / SeriesCount;
    std::printf("a series: %.2f ms at first, %.2f ms when it was open before (%.3f of that)\n",
                first, again, again / first);
}
