#pragma once

#include "platform/data/internal/errors.h"
#include "platform/data/servers/qt_database.h"
#include "platform/data/servers/socket.h"
#include "platform/data/servers/statement.h"

#include <mysql.h>

struct TMySqlResultDeleter {
    void operator()(MYSQL_RES* result) const { mysql_free_result(result); }
};
using TMySqlResult = std::unique_ptr<MYSQL_RES, TMySqlResultDeleter>;

/// Qt's driver opens the connection. Statements go through the client library itself, which takes
/// half the time and can fetch rows in portions.
class TMySqlLink : public TServerLink, public std::enable_shared_from_this<TMySqlLink> {
public:
    explicit TMySqlLink(const TConnectionSettings& settings);

    bool HasEnded() const override { return HasPeerClosed(int(mysql_get_socket(FConnection))); }
    std::unique_ptr<TStatement> Prepare(const TStatementText& text) override;
    void Run(const QString& sql) override;

    MYSQL* Connection() const { return FConnection; }
    unsigned BytesPerCharacter() const { return FBytesPerCharacter; }

    /// Raises the error that the code means.
    [[noreturn]] void Fail(unsigned code, const char* text);
    /// Raises EDatabaseError for values that are too large for one message: by that the connection
    /// would end.
    void CheckSize(qsizetype bytes);
    /// After a deadlock the server has rolled back the transaction, and would carry out what
    /// follows in it by itself.
    void CheckTransaction() const {
        if (FIsRolledBack)
            throw RowsBusyError();
    }

private:
    TMySqlResult Query(const QByteArray& sql);

    TQtDatabase FDatabase;
    MYSQL* FConnection;
    unsigned FBytesPerCharacter = 4;
    /// On MySQL itself, which has no time-out of its own for transactions: their connection's.
    int FIdleTransactionTimeout = 0;
    qsizetype FLargestMessage = 0; ///< bytes; 0 until it is asked
    bool FIsRolledBack = false;
};

std::unique_ptr<TStatement> PrepareMySql(std::shared_ptr<TMySqlLink> link,
                                         const TStatementText& text);
