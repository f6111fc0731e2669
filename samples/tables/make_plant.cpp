#include "samples/tables/make_plant.h"

#include "engine/designdb/tables/tables.h"
#include "foundation/schema/period_names.h"
#include "samples/tables/design_rows.h"
#include "samples/tables/setup_rows.h"
#include "samples/tables/tracking_rows.h"
#include "tracking/schema/tables.h"
#include "tracking/schema/upgrade.h"

#include <QCryptographicHash>

#include <set>

namespace {

/// The periods that the plant has tables for.
struct TPeriods {
    explicit TPeriods(const TPlant& plant) {
        const QDate today = plant.Options.Now.date();
        Add(today);
        for (const TSampleOrder& order : plant.Orders)
            for (const QDateTime& time : {order.Created, order.Delivered})
                if (time.isValid())
                    Add(time.date());
        for (const TProductionCycle& cycle : plant.Cycles)
            Months.insert(MonthlyName({}, cycle.Launched.date()));
    }
    void Add(const QDate& date) {
        Years.insert(date.year());
        Months.insert(MonthlyName({}, date));
    }

    std::set<int> Years;
    std::set<QString> Months;
};

void MakeDesignTables(TDbConnection& connection, const TPeriods& periods) {
    const QStringList yearly = {
        "Oferte",    "Oferte2",    "Elemente",       "ConsumElement", "ConsumElementComplet",
        "ComenziEx", "ComenziEx2", "FerOptiAnterior"};
    for (const TTableDef& table : DesignTables()) {
        if (yearly.contains(table.Name))
            for (const int year : periods.Years)
                CreateTable(connection, table.Named(YearlyName(table.Name, year)));
        else if (table.Name == "Optimizari")
            for (const QString& month : periods.Months)
                CreateTable(connection, table.Named(table.Name + month));
        else if (table.Name == "StocProfile" || table.Name == "SetariBarlux")
            CreateTable(connection, table.Named(NumberedName(table.Name, 1)));
        else
            CreateTable(connection, table);
    }
}

void WriteRows(TRowWriter& writer, const TOVTarkonTableNames& names, const TPlant& plant) {
    WriteSetup(writer, names);
    WriteDesignLists(writer, plant);
    for (const TSampleOrder& order : plant.Orders) {
        WriteOffer(writer, plant, order);
        if (order.CodCicluProd > 0)
            WriteTrackedOrder(writer, names, plant, order);
    }
    writer.Flush();
}

} // namespace

void MakePlantDatabase(const TConnectionSettings& database, const TPlant& plant, int threads) {
    TDbConnection connection;
    connection.SetSettings(database);
    connection.Open();
    const TPeriods periods(plant);
    MakeDesignTables(connection, periods);
    PrepareTracking(connection, database.Database);
    for (const int year : periods.Years)
        EnsureTrackingPeriod(connection, database.Database, QDate(year, 1, 4));

    const TOVTarkonTableNames names(database.Dialect, database.Database);
    TRowWriter writer(connection);
    WriteRows(writer, names, plant);
    WriteWorkers(connection, names);
    (void)threads;
}

QString PlantFingerprint(const TPlant& plant) {
    QCryptographicHash hash(QCryptographicHash::Sha256);
    const TOVTarkonTableNames names(TDialect::PostgreSql, "plant");
    for (const auto& tables :
         {DesignTables(), FixedTables(names), YearlyTables(names), WeeklyTables(names)})
        for (const TTableDef& table : tables) {
            hash.addData(CreateTableSQL(TDialect::PostgreSql, table).toUtf8());
            for (const TIndexDef& index : table.Indexes)
                hash.addData((index.Name + index.Columns).toUtf8());
        }
    TRowWriter writer([&hash](const QString& sql, const std::vector<QVariantList>& rows) {
        hash.addData(sql.toUtf8());
        for (const QVariantList& row : rows)
            for (const QVariant& value : row)
                hash.addData(value.toByteArray() + '|');
    });
    WriteRows(writer, names, plant);
    return QString::fromLatin1(hash.result().toHex());
}
