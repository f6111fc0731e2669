#include "tracking/client-core/reading/registration/element_change.h"

#include "foundation/log/log.h"
#include "platform/base/error_text.h"
#include "tracking/client-core/connection/connection.h"

QDateTime LockRow(TOVConnection& connection, const TRowKey& key, TQuery& row,
                  const QString& columns) {
    const bool isSqlServer = connection.Dialect() == TDialect::SqlServer;
    // Whoever has waited for the row gets it as it is then.
    OpenRows(row,
             {key.Table + (isSqlServer ? " WITH (UPDLOCK)" : ""),
              key.Condition + (isSqlServer ? "" : " FOR UPDATE"), key.Values},
             connection.SQL_NOW() + " AS ServerTime" + (columns.isEmpty() ? "" : ',' + columns));
    if (row.IsEmpty())
        return {};
    const QDateTime now = row.FieldByName("ServerTime").AsDateTime();
    // SQL Server counts in 300ths of a second: a time that is sent back wouldn't equal its own.
    return isSqlServer ? now.addMSecs(-now.time().msec()) : now;
}

QString ChangeElement(TOVConnection& connection, const TRowKey& element, const QString& columns,
                      TLogEntry entry,
                      const std::function<void(const QDateTime& time, TQuery& row)>& change) {
    bool isLogged = true;
    const auto attempt = [&](bool isSecond) {
        TTransaction transaction(connection.ucDL());
        TQuery row(connection.ucDL());
        const QDateTime now = LockRow(connection, element, row, columns);
        if (!now.isValid())
            throw EDatabaseError(ErrorText("The element was deleted meanwhile"),
                                 EDatabaseError::TKind::NotFound);
        if (isSecond && entry.Data.isValid() && IsLogged(connection, entry))
            return;
        if (!entry.Data.isValid())
            entry.Data = now;
        change(entry.Data, row);
        isLogged = CommitWithLog(transaction, connection, entry);
    };
    try {
        attempt(false);
    } catch (const EDatabaseError& error) {
        if (error.Kind() != EDatabaseError::TKind::ConnectionLost)
            throw;
        attempt(true);
    }
    if (isLogged)
        return {};
    // Not within a transaction of the caller's: another refusal would break it off, and making a
    // new year's table would commit it.
    const auto logError = std::make_shared<QString>();
    connection.ucDL().AfterCommit([&connection, entry, logError] {
        try {
            WriteLog(connection, entry);
        } catch (const EDatabaseError& error) {
            TOVLog::SalveazaInLog("Operation log: " + error.Message());
            *logError = error.Message();
        }
    });
    return *logError;
}
