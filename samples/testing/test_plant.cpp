#include "samples/testing/test_plant.h"

#include "foundation/schema/server_lock.h"
#include "platform/testing/database/database.h"
#include "samples/tables/make_plant.h"

namespace {

sample::TPlantOptions SmallPlant() {
    sample::TPlantOptions options;
    // Since midnight nothing has happened, at whatever time the tests run.
    options.Now = QDate::currentDate().startOfDay();
    options.WorkingDays = 20;
    options.WindowsPerDay = 3;
    options.DaysWithContent = 4;
    return options;
}

TSampleCodes CodesIn(const TConnectionSettings& settings) {
    TDbConnection connection;
    connection.SetSettings(settings);
    connection.Open();
    return FindSampleCodes(connection, settings.Database);
}

/// A finished database that tests get copies of.
struct TTemplate {
    QString Database;
    TSampleCodes Codes;
};

/// Whoever comes first makes it; the others wait.
TTemplate FindOrMakeTemplate() {
    const sample::TPlant plant(SmallPlant());
    const QString name =
        QString("plant_%1_%2")
            .arg(plant.Options.Now.toString("yyyyMMdd"), sample::GeneratorFingerprint().left(16));
    const QString unfinished = name + "_unfinished";
    TDbConnection server;
    server.SetSettings(TestServerSettings(TDialect::PostgreSql));
    server.Open();
    const TServerLock lock(server, name);
    const QString find = "SELECT 1 FROM pg_database WHERE datname = :1";
    TConnectionSettings settings = server.Settings();
    if (!server.QueryValue(find, {name}).isValid()) {
        server.Execute("DROP DATABASE IF EXISTS " + unfinished);
        server.Execute("CREATE DATABASE " + unfinished);
        settings.Database = unfinished;
        sample::MakePlantDatabase(settings, plant);
        server.Execute(QString("ALTER DATABASE %1 RENAME TO %2").arg(unfinished, name));
    }
    settings.Database = name;
    return {name, CodesIn(settings)};
}

const TTemplate& Template() {
    static const TTemplate result = FindOrMakeTemplate();
    return result;
}

} // namespace

struct TTestPlant::TState {
    explicit TState(TDialect dialect)
        : Database(dialect, dialect == TDialect::PostgreSql ? Template().Database : QString()) {
        if (dialect == TDialect::PostgreSql) {
            Codes = Template().Codes;
            return;
        }
        sample::MakePlantDatabase(Database.Settings(), sample::TPlant(SmallPlant()));
        Codes = CodesIn(Database.Settings());
    }

    TTestDatabase Database;
    TSampleCodes Codes;
};

TTestPlant::TTestPlant(TDialect dialect) : FState(std::make_unique<TState>(dialect)) {}
TTestPlant::~TTestPlant() = default;

const TConnectionSettings& TTestPlant::Settings() const {
    return FState->Database.Settings();
}
std::unique_ptr<TDbConnection> TTestPlant::Connect() const {
    return FState->Database.Connect();
}
const TSampleCodes& TTestPlant::Codes() const {
    return FState->Codes;
}
