#include "foundation/sql/internal/change_table.h"

#include "foundation/sql/internal/statements.h"

#include <optional>

bool ChangeTable(TDbConnection& connection, const QString& sql,
                 const std::function<bool()>& isThere) {
    try {
        // A failed statement spoils an open transaction there.
        std::optional<TTransaction> savepoint;
        if (connection.Dialect() == TDialect::PostgreSql && connection.InTransaction())
            savepoint.emplace(connection);
        connection.Execute(sql);
        if (savepoint)
            savepoint->Commit();
        return true;
    } catch (const EDatabaseError& error) {
        if (error.Kind() == EDatabaseError::TKind::ConnectionLost || !isThere())
            throw;
        return false;
    }
}

QString RowFormatSQL(TDbConnection& connection, const QString& table) {
    if (connection.Dialect() != TDialect::MySql)
        return {};
    const QVariant old = connection.QueryValue(
        "SELECT 1 FROM information_schema.tables WHERE row_format IN ('Compact', 'Redundant') AND "
        "table_schema=COALESCE(NULLIF(:1, ''), DATABASE()) AND table_name=:2",
        {TableQualifier(table), BareTableName(table)});
    return old.isValid() ? ", ROW_FORMAT=DYNAMIC" : "";
}
