#include "foundation/sql/internal/change_table.h"
#include "foundation/sql/internal/statements.h"

namespace {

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
    const QString index = IndexNameSQL(connection.Dialect(), table, name);
    switch (connection.Dialect()) {
    case TDialect::MySql:
        return IsThere(connection,
                       "SELECT COUNT(*) FROM information_schema.statistics WHERE "
                       "table_schema=COALESCE(NULLIF(:1, ''), DATABASE()) AND table_name=:2 AND "
                       "index_name=:3",
                       {TableQualifier(table), BareTableName(table), index});
    case TDialect::SqlServer:
        return IsThere(connection,
                       "SELECT COUNT(*) FROM sys.indexes WHERE object_id=OBJECT_ID(:1) AND name=:2",
                       {table, index});
    case TDialect::PostgreSql:
        return IsThere(connection,
                       "SELECT COUNT(*) FROM pg_indexes WHERE "
                       "schemaname=COALESCE(NULLIF(:1, ''), current_schema()) AND indexname=:2",
                       {TableQualifier(table).toLower(), index.toLower()});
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
    return ChangeTable(connection,
                       CreateIndexSQL(connection.Dialect(), table, name, columns, options) +
                           RowFormatSQL(connection, table),
                       [&] { return IndexExista(connection, table, name); });
}

void StergeIndex(TDbConnection& connection, const QString& table, const QString& name) {
    if (!IndexExista(connection, table, name))
        return;
    ChangeTable(connection, DropIndexSQL(connection.Dialect(), table, name),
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
