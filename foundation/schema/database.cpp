#include "foundation/schema/database.h"

#include "platform/data/row_reader.h"

bool DatabaseExists(TDbConnection& connection, const QString& name) {
    switch (connection.Dialect()) {
    case TDialect::MySql:
        return connection
                   .QueryValue("SELECT COUNT(*) FROM information_schema.schemata "
                               "WHERE schema_name = :1",
                               {name})
                   .toInt() > 0;
    case TDialect::SqlServer:
        return !connection.QueryValue("SELECT DB_ID(:1)", {name}).isNull();
    case TDialect::PostgreSql:
        return connection
                   .QueryValue("SELECT COUNT(*) FROM pg_namespace WHERE nspname = LOWER(:1)",
                               {name})
                   .toInt() > 0;
    case TDialect::Sqlite:
        break;
    }
    return false;
}

namespace {

void KeepDefaultOfDatabase(TDbConnection& connection, const QString& database) {
    TRowReader rows(connection,
                    "SELECT table_collation, (SELECT default_collation_name FROM "
                    "information_schema.schemata WHERE schema_name=:1) "
                    "FROM information_schema.tables WHERE table_schema=:1 AND "
                    "table_type='BASE TABLE' GROUP BY table_collation ORDER BY COUNT(*) DESC",
                    {database});
    if (!rows.Next())
        return;
    const QString collation = rows.Row().AsString(0);
    if (collation != rows.Row().AsString(1))
        connection.Execute("ALTER DATABASE " + database + " COLLATE " + collation);
}

/// Of columns that name their character set: since version 11.2, MariaDB lets each session choose.
void KeepDefaultsOfCharacterSets(TDbConnection& connection, const QString& database) {
    TRowReader choice(connection, "SHOW VARIABLES LIKE 'character_set_collations'");
    if (!choice.Next())
        return;
    QMap<QString, QString> collations;
    for (const QString& one : choice.Row().AsString(1).split(',', Qt::SkipEmptyParts))
        collations[one.section('=', 0, 0)] = one.section('=', 1);
    const QMap<QString, QString> before = collations;
    for (TRowReader rows(connection,
                         "SELECT character_set_name, collation_name FROM "
                         "information_schema.columns WHERE table_schema=:1 AND collation_name IS "
                         "NOT NULL GROUP BY character_set_name, collation_name ORDER BY COUNT(*)",
                         {database});
         rows.Next();)
        collations[rows.Row().AsString(0)] = rows.Row().AsString(1); // the most frequent one stays
    if (collations == before)
        return;
    QStringList chosen;
    for (const auto& [characterSet, collation] : collations.asKeyValueRange())
        chosen.append(characterSet + '=' + collation);
    connection.Execute("SET character_set_collations='" + chosen.join(',') + '\'');
}

} // namespace

void KeepCollations(TDbConnection& connection, const QString& name) {
    if (connection.Dialect() != TDialect::MySql)
        return;
    const QString& database = name.isEmpty() ? connection.Settings().Database : name;
    KeepDefaultOfDatabase(connection, database);
    KeepDefaultsOfCharacterSets(connection, database);
}

void CreateDatabase(TDbConnection& connection, const QString& name) {
    switch (connection.Dialect()) {
    case TDialect::MySql: {
        const QString characterSet =
            connection.QueryValue("SELECT @@character_set_database").toString();
        const QString collation = connection.QueryValue("SELECT @@collation_database").toString();
        connection.Execute(QString("CREATE DATABASE %1 CHARACTER SET %2 COLLATE %3")
                               .arg(name, characterSet, collation));
        break;
    }
    case TDialect::SqlServer:
        connection.Execute("CREATE DATABASE " + name);
        break;
    case TDialect::PostgreSql:
        connection.Execute("CREATE SCHEMA " + name);
        break;
    case TDialect::Sqlite:
        throw EDatabaseError("SQLite has one database for each file");
    }
}
