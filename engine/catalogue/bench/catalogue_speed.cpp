// What going from series to series and finding rows costs in a large catalogue, against parsing and
// sorting the same table.

#include "engine/catalogue/catalogue_tables.h"
#include "engine/catalogue/columns/columns.h"

#include <QElapsedTimer>
#include <QTemporaryDir>

#include <cstdio>

namespace {

constexpr int SeriesCount = 20;
constexpr char HardwareKey[] = "SetF;Cod_Mag";

QVariantList KeyOfRow(int row) {
    // 7919 leaves 319 when divided by 400, so the sets come as 0, 319, 238 and so on, and all 400
    // occur before one repeats. The rows are thus out of index order, and the second field keeps
    // each key unique.
    return {QString("Set %1").arg(row * 7919 % 400), QString("A%1").arg(row)};
}

QByteArray PacketOf(TTabelBazaDate kind, const QString& names, int rows,
                    const std::function<QVariantList(int)>& valuesOf) {
    TClientDataSet table;
    table.FieldDefs() = CatalogueColumns(kind);
    table.CreateDataSet();
    const QStringList columns = names.split(';');
    for (int row = 0; row < rows; ++row) {
        // Only the named columns get a value; the table still has all columns of its kind.
        const QVariantList values = valuesOf(row);
        table.Append();
        for (qsizetype i = 0; i < columns.size(); ++i)
            table.FieldByName(columns[i]).SetValue(values[i]);
        table.Post();
    }
    return table.SaveToBytes();
}

/// For each of that many calls.
double Microseconds(int calls, const std::function<void(int)>& call) {
    QElapsedTimer timer;
    timer.start();
    for (int i = 0; i < calls; ++i)
        call(i);
    return double(timer.nsecsElapsed()) / 1000 / calls;
}

void Measure(int rows) {
    // Declared before the cache, so it is destroyed after it, and the files last as long as the
    // cache does.
    const QTemporaryDir folder;
    TFolderCache cache(folder.path());
    // The remainder lets a longer run go round the same series again.
    const auto name = [](int series) { return QString("S%1").arg(series % SeriesCount); };
    cache.SaveFile("SeriiProfile.cds",
                   PacketOf(tabSeriiProfile, "Denumire;Cod", SeriesCount, [&](int series) {
                       return QVariantList{name(series), name(series)};
                   }));
    const QByteArray hardware = PacketOf(tabFeronerie, HardwareKey, rows, KeyOfRow);
    for (int series = 0; series < SeriesCount; ++series)
        cache.SaveFile(TableFileName(tabFeronerie, name(series)), hardware);

    TClientDataSet bare;
    // Set before loading, so that the time includes putting the rows in order.
    bare.SetIndexFieldNames(HardwareKey);
    const double parsing = Microseconds(SeriesCount, [&](int) { bare.LoadFromBytes(hardware); });

    TBazaDateCDS tab({tabFeronerie}, cache);
    tab.cdsFeronerie->SetIndexFieldNames(HardwareKey);
    const auto choose = [&](int series) { tab.SeteazaSerie(name(series)); };
    // This must come before the next measurement: it visits each series once, and the next goes
    // round them 50 times.
    const double first = Microseconds(SeriesCount, choose);
    const double again = Microseconds(50 * SeriesCount, choose);
    // The keys searched for are all in the table, so the last column should show as many hits as
    // calls.
    int found = 0;
    const double finding = Microseconds(
        100'000, [&](int i) { found += tab.cdsFeronerie->FindKey(KeyOfRow(i % rows)); });
    std::printf("%7d %12.0f %11.2f %11.3f %11.2f %7d\n", rows, parsing, first / parsing,
                again / parsing, finding, found);
}

} // namespace

int main() {
    std::puts("   rows  parsing, us  first time  going back  finding, us  found");
    for (const int rows : {200, 2'000, 20'000})
        Measure(rows);
}
