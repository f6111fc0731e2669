#include "tracking/schema/upgrade.h"

#include "foundation/schema/database.h"
#include "foundation/schema/server_lock.h"
#include "tracking/schema/tables.h"

#include <QCryptographicHash>
#include <QRandomGenerator>
#include <QRegularExpression>

namespace {

constexpr int Version = 17'000'000;      // major × 1000000 + minor × 1000 + release
constexpr int OldestVersion = 4'002'019; // older tables are built otherwise

/// The setting that tells which description the tables were last brought to.
constexpr char LayoutCategory[] = "Tabele";
constexpr char LayoutName[] = "Descriere";

struct TTracking {
    TTracking(TDbConnection& connection, const QString& designDatabase)
        : Connection(connection), Database(TrackingDatabase(connection.Dialect(), designDatabase)),
          Names(connection.Dialect(), designDatabase) {}

    TDbConnection& Connection;
    QString Database;
    TOVTarkonTableNames Names;

    bool Exists(const QString& qualifiedName, bool refresh = false) const {
        return Connection.TableExists(qualifiedName.mid(Names.SQL_DB.size()), Database, refresh);
    }

    QString Setting(const QString& category, const QString& name) const {
        return Connection
            .QueryValue(QString("SELECT ValStr FROM %1 WHERE Categorie = :1 AND Denumire = :2")
                            .arg(Names.Setari),
                        {category, name})
            .toString();
    }

    void SetSetting(const QString& category, const QString& name, const QString& value) const {
        const QString update = "UPDATE %1 SET ValStr = :1 WHERE Categorie = :2 AND Denumire = :3";
        const QString insert = "INSERT INTO %1 (ValStr, Categorie, Denumire) VALUES (:1, :2, :3)";
        if (Connection.Execute(update.arg(Names.Setari), {value, category, name}) == 0)
            Connection.Execute(insert.arg(Names.Setari), {value, category, name});
    }
};

/// Changes with every change of the description.
QString Fingerprint(const TTracking& tracking) {
    QCryptographicHash hash(QCryptographicHash::Sha256);
    for (const auto& tables :
         {FixedTables(tracking.Names), YearlyTables(tracking.Names), WeeklyTables(tracking.Names)})
        for (const TTableDef& table : tables) {
            hash.addData(CreateTableSQL(tracking.Connection.Dialect(), table).toUtf8());
            for (const TIndexDef& index : table.Indexes)
                hash.addData((index.Name + index.Columns + (index.Unique ? "!" : ";")).toUtf8());
        }
    return QString::fromLatin1(hash.result().toHex());
}

QString NewSalt() {
    quint32 words[8];
    QRandomGenerator::system()->fillRange(words);
    return QString::fromLatin1(
        QByteArray(reinterpret_cast<const char*>(words), sizeof(words)).toHex());
}

std::vector<TTableDef> TablesOfPeriod(const TOVTarkonTableNames& names, const QDate& date) {
    std::vector<TTableDef> tables;
    for (const TTableDef& table : YearlyTables(names))
        tables.push_back(table.Named(YearlyName(table.Name, date.year())));
    for (const TTableDef& table : WeeklyTables(names))
        tables.push_back(table.Named(WeeklyName(table.Name, date)));
    return tables;
}

/// The tables of earlier periods that the database has, newest first.
std::vector<TTableDef> TablesOfEarlierPeriods(const TTracking& tracking) {
    QStringList present = tracking.Connection.TableNames(tracking.Database, true);
    std::sort(present.begin(), present.end(), std::greater());
    std::vector<TTableDef> tables;
    const auto add = [&](const std::vector<TTableDef>& bases, const QString& suffix) {
        for (const TTableDef& base : bases) {
            const QString name = base.Name.mid(tracking.Names.SQL_DB.size());
            const QRegularExpression pattern('^' + name + suffix + '$',
                                             QRegularExpression::CaseInsensitiveOption);
            for (const QString& table : present.filter(pattern))
                tables.push_back(base.Named(tracking.Names.SQL_DB + table));
        }
    };
    add(YearlyTables(tracking.Names), "_\\d{4}");
    add(WeeklyTables(tracking.Names), "_\\d{4}_\\d{2}");
    return tables;
}

void CheckVersion(const TTracking& tracking) {
    if (!tracking.Exists(tracking.Names.Ver, true))
        return;
    const QVariant version =
        tracking.Connection.QueryValue("SELECT Ver FROM " + tracking.Names.Ver);
    if (version.isValid() && version.toInt() < OldestVersion)
        throw ETarkonPreaVechi(QString("Baza de date %1 este prea veche (versiunea %2)")
                                   .arg(tracking.Database)
                                   .arg(version.toInt()));
}

void WriteVersion(const TTracking& tracking) {
    const QVariant version =
        tracking.Connection.QueryValue("SELECT Ver FROM " + tracking.Names.Ver);
    if (!version.isValid())
        tracking.Connection.Execute(
            QString("INSERT INTO %1 (Ver) VALUES (%2)").arg(tracking.Names.Ver).arg(Version));
    else if (version.toInt() < Version)
        tracking.Connection.Execute(
            QString("UPDATE %1 SET Ver = %2").arg(tracking.Names.Ver).arg(Version));
}

} // namespace

void UpgradeTracking(TDbConnection& connection, const QString& designDatabase,
                     const TTableListener& onTable) {
    const TTracking tracking(connection, designDatabase);
    const TServerLock lock(connection, "tables of " + tracking.Database);
    if (!DatabaseExists(connection, tracking.Database))
        CreateDatabase(connection, tracking.Database);
    CheckVersion(tracking);

    // What is worked with now comes first, and the version last: a program that finds the version's
    // table expects the others.
    std::vector<TTableDef> tables = FixedTables(tracking.Names);
    const TTableDef version = tables.back();
    tables.pop_back();
    for (const auto& more : {TablesOfPeriod(tracking.Names, connection.ServerTime().date()),
                             TablesOfEarlierPeriods(tracking),
                             {version}})
        tables.insert(tables.end(), more.begin(), more.end());
    for (const TTableDef& table : tables) {
        if (onTable)
            onTable(table.Name);
        UpgradeTable(connection, table);
    }

    if (tracking.Setting(password_salt::Category, password_salt::Name).isEmpty())
        tracking.SetSetting(password_salt::Category, password_salt::Name, NewSalt());
    WriteVersion(tracking);
    tracking.SetSetting(LayoutCategory, LayoutName, Fingerprint(tracking));
    connection.TableNames(tracking.Database, true);
}

void PrepareTracking(TDbConnection& connection, const QString& designDatabase,
                     const TTableListener& onTable) {
    const TTracking tracking(connection, designDatabase);
    if (tracking.Exists(tracking.Names.Ver, true) && tracking.Exists(tracking.Names.Setari) &&
        tracking.Setting(LayoutCategory, LayoutName) == Fingerprint(tracking))
        EnsureTrackingPeriod(connection, designDatabase, connection.ServerTime().date());
    else
        UpgradeTracking(connection, designDatabase, onTable);
}

void EnsureTrackingPeriod(TDbConnection& connection, const QString& designDatabase,
                          const QDate& date) {
    const TTracking tracking(connection, designDatabase);
    const std::vector<TTableDef> tables = TablesOfPeriod(tracking.Names, date);
    const auto allExist = [&](bool refresh) {
        return std::all_of(tables.begin(), tables.end(), [&](const TTableDef& table) {
            return tracking.Exists(table.Name, std::exchange(refresh, false));
        });
    };
    if (allExist(false) || allExist(true))
        return;
    const TServerLock lock(connection, "tables of " + tracking.Database);
    for (const TTableDef& table : tables)
        UpgradeTable(connection, table);
    connection.TableNames(tracking.Database, true);
}
