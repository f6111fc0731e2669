/*
 * Looks up and creates databases with the statement that each dialect needs. On PostgreSQL both
 * functions work with schemas of the connected database, so a name made by CreateDatabase is one
 * that DatabaseExists finds. CreateDatabase doesn't look first whether the name is taken.
 */
#include "foundation/schema/database.h"

bool DatabaseExists(TDbConnection& connection, const QString& name) {
    switch (connection.Dialect()) {
    case TDialect::MySql:
        return connection
                   .QueryValue("SELECT COUNT(*) FROM information_schema.schemata "
                               "WHERE schema_name = :1",
                               {name})
                   .toInt() > 0;
    case TDialect::SqlServer:
        // DB_ID gives null for a name that the server doesn't know, so the test is for null and
        // not for a count.
        return !connection.QueryValue("SELECT DB_ID(:1)", {name}).isNull();
    case TDialect::PostgreSql:
        // PostgreSQL folds unquoted names to lower case, as in the CREATE SCHEMA below: "Arhiva"
        // is stored as "arhiva", which LOWER finds.
        return connection
                   .QueryValue("SELECT COUNT(*) FROM pg_namespace WHERE nspname = LOWER(:1)",
                               {name})
                   .toInt() > 0;
    case TDialect::Sqlite:
        break;
    }
    return false;
}

void CreateDatabase(TDbConnection& connection, const QString& name) {
    switch (connection.Dialect()) {
    case TDialect::MySql: {
        // Names of databases, character sets and collations can't be bound as parameters, so these
        // are read first and put into the text.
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
