#include "platform/data/servers/mysql_link.h"

#include "platform/base/error_text.h"

#include <QRegularExpression>

#ifdef Q_OS_LINUX
#include <netinet/in.h>
#include <netinet/tcp.h>
#include <sys/socket.h>
#endif

namespace {

void EndWhenSilent(my_socket socket, int seconds) {
#ifdef TCP_USER_TIMEOUT
    const auto set = [&](int level, int option, int value) {
        setsockopt(socket, level, option, &value, sizeof value);
    };
    set(SOL_SOCKET, SO_KEEPALIVE, 1);
    set(IPPROTO_TCP, TCP_KEEPIDLE, seconds / 2);
    set(IPPROTO_TCP, TCP_KEEPINTVL, std::max(seconds / 6, 1));
    set(IPPROTO_TCP, TCP_KEEPCNT, 3);
    set(IPPROTO_TCP, TCP_USER_TIMEOUT, seconds * 1000);
#else
    Q_UNUSED(socket);
    Q_UNUSED(seconds);
#endif
}

/// The server's words name the column, some with its table before it, and quote characters that it
/// can't hold as bytes.
[[noreturn]] void RaiseRefusal(const QString& serverText) {
    static const QRegularExpression column("Incorrect string value.* column .*['`](.+)['`]");
    if (const auto found = column.match(serverText); found.hasMatch())
        throw EDatabaseError(
            ErrorText("The field %s can't hold a character of this text, such as an emoji",
                      {found.captured(1)}),
            EDatabaseError::TKind::Other, serverText);
    throw ValueRefusedError(serverText);
}

TQtDatabase OpenDatabase(const TConnectionSettings& settings) {
    // An update that changes nothing has found its row all the same.
    const QString options = QString("CLIENT_FOUND_ROWS=1;MYSQL_OPT_CONNECT_TIMEOUT=%1")
                                .arg(std::max(settings.ConnectTimeout, 1));
    try {
        return TQtDatabase("QMYSQL", settings, options);
    } catch (const EDatabaseError& error) {
        // So a server or an account refuses that wants TLS.
        static const QRegularExpression refusal("Access denied|insecure transport");
        if (!error.Details().contains(refusal))
            throw;
    }
    return TQtDatabase("QMYSQL", settings, options + ";SSL_CIPHER=HIGH");
}

} // namespace

TMySqlLink::TMySqlLink(const TConnectionSettings& settings)
    : FDatabase(OpenDatabase(settings)), FConnection(FDatabase.Handle<MYSQL>()) {
    EndWhenSilent(mysql_get_socket(FConnection), settings.SilenceTimeout);
    // Whatever modes the server's other programs need: without the strict one it cuts long texts in
    // silence. Days such as 0000-00-00 are taken, for old tables hold them.
    Run(QString("SET @idle=@@wait_timeout, autocommit=1, sql_mode='STRICT_TRANS_TABLES,"
                "ERROR_FOR_DIVISION_BY_ZERO,NO_ENGINE_SUBSTITUTION' "
                "/*M!100300 , idle_transaction_timeout=%1 */")
            .arg(settings.IdleTransactionTimeout));
    if (!mariadb_connection(FConnection))
        FIdleTransactionTimeout = settings.IdleTransactionTimeout;
    MY_CHARSET_INFO characters;
    mysql_get_character_set_info(FConnection, &characters);
    FBytesPerCharacter = characters.mbmaxlen;
}

void TMySqlLink::Fail(unsigned code, const char* text) {
    const QString message = QString::fromUtf8(text);
    switch (code) {
    case 1053: // the server shuts down
    case 1927: // somebody ended the connection
    case 2006:
    case 2013:
    case 2026: // under TLS
    case 2055:
    case 4031: // it was idle for too long
        throw ConnectionLostError(message);
    case 1062:
    case 1169:
    case 1586:
        throw KeyViolationError(message);
    case 1048: // null
    case 1264: // out of range
    case 1265:
    case 1292:
    case 1366: // of another kind
    case 1406: // too long
        RaiseRefusal(message);
    case 1213: // a deadlock
        FIsRolledBack = FConnection->server_status & SERVER_STATUS_IN_TRANS;
        throw RowsBusyError(message);
    case 1205:
        throw ELockTimeoutError(RowsBusyError(message));
    default:
        throw EDatabaseError(message);
    }
}

std::unique_ptr<TStatement> TMySqlLink::Prepare(const TStatementText& text) {
    return PrepareMySql(shared_from_this(), text);
}

void TMySqlLink::Run(const QString& sql) {
    if (sql == "ROLLBACK")
        FIsRolledBack = false;
    CheckTransaction();
    QByteArray text = sql.toUtf8();
    // Behind it in one message, as Qt's driver allows, so that nobody waits for it, and a commit
    // that was carried out can't look failed.
    if (FIdleTransactionTimeout > 0 && sql == "START TRANSACTION")
        text += ";SET wait_timeout=" + QByteArray::number(FIdleTransactionTimeout);
    else if (FIdleTransactionTimeout > 0 && (sql == "COMMIT" || sql == "ROLLBACK"))
        text += ";SET wait_timeout=@idle";
    Query(text);
    while (mysql_next_result(FConnection) == 0)
        TMySqlResult(mysql_store_result(FConnection));
}

TMySqlResult TMySqlLink::Query(const QByteArray& sql) {
    if (mysql_real_query(FConnection, sql, static_cast<unsigned long>(sql.size())))
        Fail(mysql_errno(FConnection), mysql_error(FConnection));
    return TMySqlResult(mysql_store_result(FConnection));
}

void TMySqlLink::CheckSize(qsizetype bytes) {
    constexpr qsizetype always = 500'000; ///< is taken by every server that is of use
    if (bytes < always)
        return;
    if (FLargestMessage == 0) {
        const TMySqlResult result = Query("SELECT @@max_allowed_packet");
        FLargestMessage = QByteArray(*mysql_fetch_row(result.get())).toLongLong();
    }
    if (bytes + 1000 > FLargestMessage) // the rest of the message
        throw EDatabaseError(ErrorText("The database server takes no values of %s MB: its "
                                       "max_allowed_packet is %s MB",
                                       {QString::number(double(bytes) / (1 << 20), 'f', 1),
                                        QString::number(FLargestMessage >> 20)}));
}

std::shared_ptr<TServerLink> OpenMySql(const TConnectionSettings& settings) {
    return std::make_shared<TMySqlLink>(settings);
}
