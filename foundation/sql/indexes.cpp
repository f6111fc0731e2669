#include "foundation/sql/internal/change_table.h"
#include "foundation/sql/schema.h"

namespace {

QString BareName(const QString& table) {
    return table.section('.', -1);
}

/// The database or schema that stands before a table's name.
QString Qualifier(const QString& table) {
    return table.contains('.') ? table.section('.', 0, 0) : QString();
}

QString ServerIndexName(TDialect dialect, const QString& table, const QString& name) {
    if (dialect == TDialect::MySql)
        return name;
    const QString whole = BareName(table) + '_' + name;
    return dialect == TDialect::PostgreSql ? whole.left(63) : whole; // as the server cuts it
}

/// Asks how often something is there, once more when the connection was lost meanwhile.
bool IsThere(TDbConnection& connection, const QString& sql, const QVariantList& values) {
    try {
        return connection.QueryValue(sql, values).toInt() > 0;
    } catch (const EDatabaseError& error) {
        if (error.Kind() != EDatabaseError::TKind::ConnectionLost)
            throw;
    }
    connection.Open();
    return connection.QueryValue(sql, values).toInt() > 0;
}

} // namespace

bool IndexExista(TDbConnection& connection, const QString& table, const QString& name) {
    const QString bare = BareName(table);
    const QString index = ServerIndexName(connection.Dialect(), table, name);
    switch (connection.Dialect()) {
    case TDialect::MySql:
        return IsThere(connection,
                       "SELECT COUNT(*) FROM information_schema.statistics WHERE "
                       "table_schema=COALESCE(NULLIF(:1, ''), DATABASE()) AND table_name=:2 AND "
                       "index_name=:3",
                       {Qualifier(table), bare, index});
    case TDialect::SqlServer:
        return IsThere(connection,
                       "SELECT COUNT(*) FROM sys.indexes WHERE object_id=OBJECT_ID(:1) AND name=:2",
                       {table, index});
    case TDialect::PostgreSql:
        return IsThere(connection,
                       "SELECT COUNT(*) FROM pg_indexes WHERE "
                       "schemaname=COALESCE(NULLIF(:1, ''), current_schema()) AND indexname=:2",
                       {Qualifier(table).toLower(), index.toLower()});
    case TDialect::Sqlite:
        return IsThere(connection,
                       "SELECT COUNT(*) FROM sqlite_master WHERE type='index' AND "
                       "name=:1 COLLATE NOCASE",
                       {index});
    }
    return false;
}

bool CreazaIndex(TDbConnection& connection, const QString& table, const QString& name,
                 const QString& columns, TIndexOptions options) {
    if (options & TIndexOption::Replace)
        StergeIndex(connection, table, name);
    else if (IndexExista(connection, table, name))
        return false;
    const QString unique = options & TIndexOption::Unique ? "UNIQUE " : "";
    const QString index = ServerIndexName(connection.Dialect(), table, name);
    QString sql = "CREATE " + unique + "INDEX " + index + " ON " + table + " (" + columns + ')';
    if (connection.Dialect() == TDialect::MySql) {
        const QString ignore = options & TIndexOption::DiscardDuplicates ? "IGNORE " : "";
        sql = "ALTER " + ignore + "TABLE " + table + " ADD " + unique + "KEY " + index + " (" +
              columns + ')';
    }
    return ChangeTable(connection, sql, [&] { return IndexExista(connection, table, name); });
}

void StergeIndex(TDbConnection& connection, const QString& table, const QString& name) {
    if (!IndexExista(connection, table, name))
        return;
    QString index = ServerIndexName(connection.Dialect(), table, name);
    QString on;
    if (connection.Dialect() == TDialect::PostgreSql && !Qualifier(table).isEmpty())
        index.prepend(Qualifier(table) + '.'); // it stands in the schema of its table
    if (connection.Dialect() == TDialect::MySql || connection.Dialect() == TDialect::SqlServer)
        on = " ON " + table;
    ChangeTable(connection, "DROP INDEX " + index + on,
                [&] { return !IndexExista(connection, table, name); });
}

bool ProceduraExista(TDbConnection& connection, const QString& schema, const QString& procedure) {
    if (connection.Dialect() == TDialect::Sqlite)
        return false;
    const char* current = connection.Dialect() == TDialect::MySql       ? "DATABASE()"
                          : connection.Dialect() == TDialect::SqlServer ? "SCHEMA_NAME()"
                                                                        : "current_schema()";
    return IsThere(connection,
                   QString("SELECT COUNT(*) FROM information_schema.routines WHERE "
                           "LOWER(routine_name)=LOWER(:1) AND "
                           "LOWER(routine_schema)=COALESCE(NULLIF(LOWER(:2), ''), LOWER(%1))")
                       .arg(QLatin1String(current)),
                   {procedure, schema});
}
