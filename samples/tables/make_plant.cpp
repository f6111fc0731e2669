/*
 * Builds a complete sample database from a plant: the tables first, then the rows, then counters,
 * settings and users. The rows are divided into independent parts, which threads claim through a
 * shared counter and write over connections of their own. The fingerprint runs the same parts one
 * after another into a hash instead of a database, so it follows the rows that would be written.
 * The parts hold references to the names and the plant, and both must outlive them.
 */
#include "samples/tables/make_plant.h"

#include "foundation/design-tables/tables.h"
#include "foundation/schema/period_names.h"
#include "samples/tables/design/design_rows.h"
#include "samples/tables/design/stock_rows.h"
#include "samples/tables/setup/setup_rows.h"
#include "samples/tables/setup/users.h"
#include "samples/tables/tracking/production_rows.h"
#include "samples/tables/tracking/tracking_rows.h"
#include "tracking/schema/tables.h"
#include "tracking/schema/upgrade.h"

#include <QCryptographicHash>

#include <atomic>
#include <future>
#include <set>

namespace sample {

namespace {

/// The periods that the plant has tables for.
struct TPeriods {
    // Today is added first, so neither set is ever empty, even for a plant without orders. The
    // sets drop duplicates and keep a fixed order.
    explicit TPeriods(const TPlant& plant) {
        const QDate today = plant.Options.Now.date();
        Add(today);
        for (const TOrder& order : plant.Orders)
            for (const QDateTime& time : {order.Created, order.Delivered})
                if (time.isValid())
                    Add(time.date());
        // A launch adds its month but not its year.
        for (const TProductionCycle& cycle : plant.Cycles)
            Months.insert(MonthlyName({}, cycle.Launched.date()));
    }
    void Add(const QDate& date) {
        Years.insert(date.year());
        // With an empty table name only the month's part remains, which MakeDesignTables appends
        // to a name.
        Months.insert(MonthlyName({}, date));
    }

    std::set<int> Years;
    std::set<QString> Months;
};

void MakeDesignTables(TDbConnection& connection, const TPeriods& periods) {
    for (const TTableDef& table : DesignTables()) {
        // Yearly tables are made once a year and Optimizari once a month. Numbered ones get only
        // number 1, tables without a period keep their name, and those of any other period are
        // passed over.
        const TTablePeriod period = PeriodOfTable(table.Name);
        if (period == TTablePeriod::Year)
            for (const int year : periods.Years)
                UpgradeTable(connection, table.Named(YearlyName(table.Name, year)));
        else if (table.Name == "Optimizari")
            for (const QString& month : periods.Months)
                UpgradeTable(connection, table.Named(table.Name + month));
        else if (period == TTablePeriod::Number)
            UpgradeTable(connection, table.Named(NumberedName(table.Name, 1)));
        else if (period == TTablePeriod::None)
            UpgradeTable(connection, table);
    }
}

using TWriting = std::function<void(TRowWriter& writer)>;

/// Parts that can be written in any order and at the same time.
std::vector<TWriting> Writings(const TOVTarkonTableNames& names, const TPlant& plant) {
    std::vector<TWriting> writings = {[&](TRowWriter& writer) {
        WriteSetup(writer, names);
        WriteDesignLists(writer, plant);
        WriteProduction(writer, names, plant);
        for (const TOrder& order : plant.Orders)
            WriteOffer(writer, plant, order);
    }};
    writings.push_back([&](TRowWriter& writer) { WriteStock(writer, plant); });
    // The loop's reference to the member keeps the temporary alive until the loop ends. The year
    // is captured by value, since the part runs after the loop variable is gone.
    for (const int year : TPeriods(plant).Years)
        writings.push_back([&, year](TRowWriter& writer) { WriteLog(writer, names, plant, year); });
    constexpr size_t ordersOfPart = 100;
    // 250 orders make three parts, which begin at 0, 100 and 200; the last one ends at 250.
    for (size_t begin = 0; begin < plant.Orders.size(); begin += ordersOfPart)
        writings.push_back([&, begin](TRowWriter& writer) {
            const size_t end = std::min(begin + ordersOfPart, plant.Orders.size());
            // Orders without a production cycle have nothing to track and are skipped.
            for (size_t i = begin; i < end; ++i)
                if (const TOrder& order = plant.Orders[i]; order.CodCicluProd > 0) {
                    WriteTrackedOrder(writer, names, plant, order);
                    WriteLabour(writer, names, order);
                }
        });
    return writings;
}

/// Each thread takes the next part, on a connection of its own.
void WriteInThreads(const TConnectionSettings& database, const std::vector<TWriting>& writings,
                    int threads) {
    // Taking a part and counting on is one atomic step, so no part is written twice. With 3 parts
    // and 2 threads, 0, 1 and 2 are each given out once, and a thread stops when it gets 3 or
    // more. There has to be at least one thread, or no part is taken.
    std::atomic<size_t> next = 0;
    std::vector<std::future<void>> running;
    for (int i = 0; i < threads; ++i)
        running.push_back(std::async(std::launch::async, [&] {
            TDbConnection connection;
            connection.SetSettings(database);
            connection.Open();
            TRowWriter writer(connection);
            for (size_t part = next++; part < writings.size(); part = next++) {
                writings[part](writer);
                // The writer still holds the rows that didn't fill a batch; they would be lost
                // with it.
                writer.Flush();
            }
        }));
    // Waits for each thread and raises here what went wrong in it. The remaining futures wait in
    // their destructors, so no thread outlives the counter that it shares.
    for (std::future<void>& thread : running)
        thread.get();
}

/// A design program that comes later goes on counting after the plant's numbers.
void AdvanceCounters(TDbConnection& connection, const TPlant& plant) {
    // Puts a table's counter past the highest number in the plant. After setval to 40 the next
    // number is 41, while AUTO_INCREMENT names the next number itself, hence the added 1. It
    // starts from 1 because a sequence doesn't take 0 by default. The column is lowercased since
    // pg_get_serial_sequence, unlike SQL, doesn't fold its case.
    const auto advance = [&](const QString& table, const QString& column, int TOrder::*number) {
        int last = 1;
        for (const TOrder& order : plant.Orders)
            last = std::max(last, order.*number);
        connection.Execute(
            connection.Dialect() == TDialect::PostgreSql
                ? QString("SELECT setval(pg_get_serial_sequence('%1', '%2'), %3)")
                      .arg(table, column.toLower())
                      .arg(last)
                : QString("ALTER TABLE %1 AUTO_INCREMENT = %2").arg(table).arg(last + 1));
    };
    advance("CodUnicOferta", "CodUnicOferta", &TOrder::CodUnicOferta);
    advance("CodComandaUnic", "CodUnic", &TOrder::CodUnicComanda);
    advance("CodCicluProd", "CodCicluProd", &TOrder::CodCicluProd);
}

/// A value's bytes. Those of archives and PDF files differ each time: they hold the time and have
/// no fixed order.
QByteArray Comparable(const QVariant& value) {
    if (value.typeId() != QMetaType::QByteArray)
        return value.toString().toUtf8();
    const QByteArray file = value.toByteArray();
    // Such a file counts as empty, so a change only inside it leaves the fingerprint as it was.
    return file.startsWith("PK") || file.startsWith("%PDF") ? QByteArray() : file;
}

} // namespace

// Every table has to exist before the threads start, as the parts only insert.
void MakePlantDatabase(const TConnectionSettings& database, const TPlant& plant, int threads) {
    TDbConnection connection;
    connection.SetSettings(database);
    connection.Open();
    const TPeriods periods(plant);
    MakeDesignTables(connection, periods);
    PrepareTracking(connection, database.Database);
    // 4 January is in the first ISO week of its own year, whereas 1 January may belong to the last
    // week of the year before.
    for (const int year : periods.Years)
        EnsureTrackingPeriod(connection, database.Database, QDate(year, 1, 4));
    // Launches need their own periods too, but only where an order has both a cycle and content.
    for (const TOrder& order : plant.Orders)
        if (order.CodCicluProd > 0 && plant.HasContent(order))
            EnsureTrackingPeriod(connection, database.Database, order.Launched.date());

    const TOVTarkonTableNames names(database.Dialect, database.Database);
    WriteInThreads(database, Writings(names, plant), threads);
    // Rows that bring their own numbers don't move a PostgreSQL sequence, so without this later
    // inserts would draw numbers already in use.
    AdvanceCounters(connection, plant);
    WriteCommonSettings(connection, names);
    WriteWorkers(connection, names);
    WriteDesignUsers(connection, names);
    if (database.Dialect == TDialect::PostgreSql)
        connection.Execute("ANALYZE"); // a server that is stopped soon wouldn't come to it
}

QString GeneratorFingerprint() {
    TPlantOptions options;
    // A fixed time makes the result independent of the day it is computed, and the few days keep
    // the plant small.
    options.Now = QDateTime(QDate(2024, 5, 15), QTime(11, 0));
    options.WorkingDays = 12;
    options.WindowsPerDay = 2;
    options.DaysWithContent = 1;
    const TPlant plant(options);
    QCryptographicHash hash(QCryptographicHash::Sha256);
    // Workers are written outside the parts below, so they are hashed separately.
    for (const TWorker& worker : Workers())
        hash.addData((worker.UserName + worker.NumeIntreg + worker.BadgeCode()).toUtf8());
    const TOVTarkonTableNames names(TDialect::PostgreSql, "plant");
    for (const auto& tables :
         {DesignTables(), FixedTables(names), YearlyTables(names), WeeklyTables(names)})
        for (const TTableDef& table : tables) {
            hash.addData(CreateTableSQL(TDialect::PostgreSql, table).toUtf8());
            for (const TIndexDef& index : table.Indexes)
                hash.addData((index.Name + index.Columns).toUtf8());
        }
    // This writer's target hashes statements and values, so no database is needed. The bar after
    // each value keeps "ab", "c" apart from "a", "bc".
    TRowWriter writer([&hash](const QString& sql, const std::vector<QVariantList>& rows) {
        hash.addData(sql.toUtf8());
        for (const QVariantList& row : rows)
            for (const QVariant& value : row)
                hash.addData(Comparable(value) + '|');
    });
    // One after another and in their order, since a hash depends on the order of its input.
    for (const TWriting& write : Writings(names, plant)) {
        write(writer);
        writer.Flush();
    }
    return QString::fromLatin1(hash.result().toHex());
}

} // namespace sample
