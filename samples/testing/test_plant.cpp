/*
 * Gives each test a database with a small generated plant, and the codes that can be scanned in
 * it. On PostgreSQL a finished template is made once under a lock and its name handed to
 * TTestDatabase; on other servers the plant is generated for each test. The template has to exist
 * before the database member is constructed, so it is asked for in the initialiser.
 */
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

/// The name of a finished database that tests get copies of. Whoever comes first makes it; the
/// others wait. Nobody connects to it, since it can't be copied meanwhile.
QString FindOrMakeTemplate() {
    const sample::TPlant plant(SmallPlant());
    // The day and the fingerprint are part of the name, so a new day or a changed generator leads
    // to a new template.
    const QString name =
        QString("plant_%1_%2")
            .arg(plant.Options.Now.toString("yyyyMMdd"), sample::GeneratorFingerprint().left(16));
    const QString unfinished = name + "_unfinished";
    TDbConnection server;
    server.SetSettings(TestServerSettings(TDialect::PostgreSql));
    server.Open();
    // Held from the search to the renaming, so that a process that waited finds the finished
    // database. It is declared after the connection and therefore released before that goes.
    const TServerLock lock(server, name);
    const QString find = "SELECT 1 FROM pg_database WHERE datname = :1";
    if (!server.QueryValue(find, {name}).isValid()) {
        // The plant is filled in under another name and renamed last. What a broken run leaves
        // behind is thus not taken for finished, and is dropped here by the next one.
        server.Execute("DROP DATABASE IF EXISTS " + unfinished);
        server.Execute("CREATE DATABASE " + unfinished);
        TConnectionSettings settings = server.Settings();
        settings.Database = unfinished;
        sample::MakePlantDatabase(settings, plant);
        server.Execute(QString("ALTER DATABASE %1 RENAME TO %2").arg(unfinished, name));
    }
    return name;
}

const QString& Template() {
    // Once per process; later calls don't ask the server again.
    static const QString result = FindOrMakeTemplate();
    return result;
}

} // namespace

struct TTestPlant::TState {
    explicit TState(TDialect dialect)
        : Database(dialect, dialect == TDialect::PostgreSql ? Template() : QString()) {
        if (dialect == TDialect::PostgreSql) {
            // All copies have the same content, so the codes found in the first one hold for the
            // others.
            static const TSampleCodes ofEveryCopy = CodesIn(Database.Settings());
            Codes = ofEveryCopy;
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
