#include "platform/data/servers/mysql_link.h"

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

} // namespace

TMySqlLink::TMySqlLink(const TConnectionSettings& settings)
    // An update that changes nothing has found its row all the same.
    : FDatabase("QMYSQL", settings,
                QString("CLIENT_FOUND_ROWS=1;MYSQL_OPT_CONNECT_TIMEOUT=%1")
                    .arg(std::max(settings.ConnectTimeout, 1))),
      FConnection(FDatabase.Handle<MYSQL>()) {
    EndWhenSilent(mysql_get_socket(FConnection), settings.SilenceTimeout);
    // MySQL has nothing of the kind, and takes it as a comment.
    if (settings.IdleTransactionTimeout > 0)
        Run(QString("SET autocommit=1 /*M!100300 , idle_transaction_timeout=%1 */")
                .arg(settings.IdleTransactionTimeout));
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
        throw ValueRefusedError(message);
    case 1213: // a deadlock
        FIsRolledBack = FConnection->server_status & SERVER_STATUS_IN_TRANS;
        [[fallthrough]];
    case 1205:
        throw RowsBusyError(message);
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
    const QByteArray text = sql.toUtf8();
    if (mysql_real_query(FConnection, text, static_cast<unsigned long>(text.size())))
        Fail(mysql_errno(FConnection), mysql_error(FConnection));
    TMySqlResult(mysql_store_result(FConnection));
}

std::shared_ptr<TServerLink> OpenMySql(const TConnectionSettings& settings) {
    return std::make_shared<TMySqlLink>(settings);
}
