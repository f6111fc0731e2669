#include "foundation/sql/internal/statements.h"
#include "platform/data/row_reader.h"
#include "platform/data/spelling.h"

#include <QMap>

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
        connection.Execute("ALTER DATABASE " + QuotedName(TDialect::MySql, database) + " COLLATE " +
                           collation);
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

void KeepCollations(TDbConnection& connection, const QString& table) {
    if (connection.Dialect() != TDialect::MySql)
        return;
    const QString qualifier = TableQualifier(table);
    const QString& database = qualifier.isEmpty() ? connection.Settings().Database : qualifier;
    // The server's session remembers it: to look at all tables before each change takes long.
    if (connection.QueryValue("SELECT @collations_kept").toString() == database)
        return;
    KeepDefaultOfDatabase(connection, database);
    KeepDefaultsOfCharacterSets(connection, database);
    connection.Execute("SET @collations_kept=:1", {database});
}
