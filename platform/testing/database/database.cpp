/*
 * Creates databases with random names for tests and removes them with their objects. Creating and
 * dropping on PostgreSQL goes through a brief connection to the server's own database, while
 * Connect leads to the new one. For SQLite the constructor only chooses a path, and the destructor
 * deletes the file.
 */
#include "platform/testing/database/database.h"

#include "platform/testing/servers.h"

#include <QDir>
#include <QFile>
#include <QUuid>

TConnectionSettings TestServerSettings(TDialect dialect) {
    TConnectionSettings settings;
    settings.Dialect = dialect;
    // Returns before the environment is asked, so SQLite tests need no server.
    if (dialect == TDialect::Sqlite)
        return settings;
    const bool isPostgres = dialect == TDialect::PostgreSql;
    const TTestServer server = isPostgres ? PostgresForTests() : MariaDbForTests();
    settings.Host = server.Host;
    settings.Port = server.Port;
    settings.User = server.User;
    settings.Password = server.Password;
    settings.Database = isPostgres ? "postgres" : "mysql";
    return settings;
}

namespace {

void ExecuteOnServer(TDialect dialect, const QString& sql) {
    TDbConnection connection;
    connection.SetSettings(TestServerSettings(dialect));
    connection.Open();
    connection.Execute(sql);
}

} // namespace

TTestDatabase::TTestDatabase(TDialect dialect, const QString& copyOf)
    : FSettings(TestServerSettings(dialect)) {
    // Id128 gives 32 hex digits without braces or hyphens, so the name can stand unquoted in SQL.
    FSettings.Database = "test_" + QUuid::createUuid().toString(QUuid::Id128);
    if (dialect == TDialect::Sqlite)
        FSettings.Database = QDir(qEnvironmentVariable("TEST_SQLITE", QDir::tempPath()))
                                 .filePath(FSettings.Database + ".sqlite");
    else if (dialect != TDialect::PostgreSql)
        ExecuteOnServer(dialect, "CREATE DATABASE " + FSettings.Database);
    else // by files: the usual way writes all pages into the log, too
        ExecuteOnServer(dialect,
                        QString("CREATE DATABASE %1 TEMPLATE %2 STRATEGY FILE_COPY")
                            .arg(FSettings.Database, copyOf.isEmpty() ? "template1" : copyOf));
}

TTestDatabase::~TTestDatabase() {
    try {
        switch (FSettings.Dialect) {
        case TDialect::Sqlite:
            QFile::remove(FSettings.Database);
            break;
        case TDialect::PostgreSql:
            // PostgreSQL can't drop the database one is connected to, hence the server's own.
            // FORCE ends connections that a test has left open.
            ExecuteOnServer(FSettings.Dialect,
                            "DROP DATABASE " + FSettings.Database + " WITH (FORCE)");
            break;
        default: {
            // Asks anew after each drop until no name begins like this one. The pattern also
            // matches the database itself, as % may stand for nothing.
            const auto connection = Connect();
            while (true) {
                const QVariant name = connection->QueryValue(
                    "SELECT schema_name FROM information_schema.schemata WHERE schema_name LIKE :1",
                    {FSettings.Database + '%'});
                if (!name.isValid())
                    break;
                connection->Execute("DROP DATABASE " + name.toString());
            }
        }
        }
    } catch (const EDatabaseError& error) {
        // Logged instead of raised, because an exception that leaves a destructor ends the
        // program.
        qWarning("%s", error.what());
    }
}

std::unique_ptr<TDbConnection> TTestDatabase::Connect() const {
    auto connection = std::make_unique<TDbConnection>();
    connection->SetSettings(FSettings);
    connection->Open();
    return connection;
}
