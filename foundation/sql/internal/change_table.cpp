#include "foundation/sql/internal/change_table.h"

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
