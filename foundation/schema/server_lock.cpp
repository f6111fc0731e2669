/*
 * Takes named locks that belong to a server session, by trying without waiting and repeating until
 * the time is up. The name becomes a hashed key, which the destructor uses again on the same
 * connection to free the lock. TTablesLock builds on this: once it has the lock, it refuses to go
 * on during a restore and lifts PostgreSQL's lock timeout, which it puts back before the base
 * class unlocks. A dialect without lock statements passes straight through.
 */
#include "foundation/schema/server_lock.h"

#include "platform/base/error_text.h"

#include <QCryptographicHash>
#include <QDeadlineTimer>
#include <QThread>
#include <QtEndian>

namespace {

/// Servers limit the length of such names, and PostgreSQL wants a number.
QVariant Key(TDialect dialect, const QString& name) {
    const QByteArray hash = QCryptographicHash::hash(name.toUtf8(), QCryptographicHash::Sha256);
    // The first eight bytes, read in a fixed byte order, give every machine the same signed 64-bit
    // number for a name, as pg_try_advisory_lock takes it.
    if (dialect == TDialect::PostgreSql)
        return qFromBigEndian<qint64>(hash.constData());
    // 40 hexadecimal digits stay within the 64 characters that MySQL allows for a lock's name.
    return QString::fromLatin1(hash.toHex().left(40));
}

QString TryLockSQL(TDialect dialect) {
    switch (dialect) {
    case TDialect::MySql:
        // GET_LOCK answers 1 when it has the lock, 0 when another session holds it and null on an
        // error; the caller goes on trying for the last two.
        return "SELECT GET_LOCK(:1, 0)";
    case TDialect::SqlServer:
        // sp_getapplock returns 0 or 1 when the lock is granted and a negative number otherwise,
        // so both successes become 1. With the session as owner, the lock outlives a transaction.
        return "DECLARE @result INT; "
               "EXEC @result = sp_getapplock @Resource = :1, @LockMode = 'Exclusive', "
               "@LockOwner = 'Session', @LockTimeout = 0; "
               "SELECT CASE WHEN @result >= 0 THEN 1 ELSE 0 END";
    case TDialect::PostgreSql:
        return "SELECT CASE WHEN pg_try_advisory_lock(:1) THEN 1 ELSE 0 END";
    case TDialect::Sqlite:
        break;
    }
    return {};
}

QString UnlockSQL(TDialect dialect) {
    switch (dialect) {
    case TDialect::MySql:
        return "SELECT RELEASE_LOCK(:1)";
    case TDialect::SqlServer:
        return "EXEC sp_releaseapplock @Resource = :1, @LockOwner = 'Session'";
    case TDialect::PostgreSql:
        return "SELECT CASE WHEN pg_advisory_unlock(:1) THEN 1 ELSE 0 END";
    case TDialect::Sqlite:
        break;
    }
    return {};
}

} // namespace

TServerLock::TServerLock(TDbConnection& connection, const QString& name, int seconds)
    : FConnection(connection), FKey(Key(connection.Dialect(), name)) {
    const QString sql = TryLockSQL(connection.Dialect());
    if (sql.isEmpty())
        return;
    // The deadline is looked at only after a failed try, so 0 seconds still means one attempt.
    const QDeadlineTimer deadline(seconds * 1000);
    while (connection.QueryValue(sql, {FKey}).toInt() != 1) {
        if (deadline.hasExpired())
            throw EDatabaseError(QString("Another program holds the lock \"%1\"").arg(name));
        QThread::msleep(100);
    }
}

TServerLock::~TServerLock() {
    const QString sql = UnlockSQL(FConnection.Dialect());
    if (sql.isEmpty())
        return;
    // An exception that left a destructor would end the program.
    try {
        FConnection.QueryValue(sql, {FKey});
    } catch (const EDatabaseError&) {
        // The connection is gone, and the lock with it.
    }
}

void LeaveToRestore(TDbConnection& connection) {
    if (connection.Dialect() == TDialect::PostgreSql &&
        connection
            .QueryValue("SELECT 1 FROM pg_stat_activity WHERE datname=current_database() AND "
                        "application_name='pg_restore'")
            .isValid())
        throw EDatabaseError(ErrorText("The database is being restored from a backup"));
}

TTablesLock::TTablesLock(TDbConnection& connection, const QString& name)
    : TServerLock(connection, name) {
    // The base class already holds the lock here. If this raises, its destructor still runs and
    // frees it, while that of TTablesLock doesn't.
    LeaveToRestore(connection);
    // One query reads the old timeout and sets 0, which means no limit. The last argument, false,
    // makes it hold for the session and not just for the transaction.
    if (connection.Dialect() == TDialect::PostgreSql)
        FLockTimeout = connection.QueryValue(
            "SELECT current_setting('lock_timeout'), set_config('lock_timeout', '0', false)");
}

TTablesLock::~TTablesLock() {
    // It was set only on PostgreSQL; elsewhere there is nothing to put back.
    if (!FLockTimeout.isValid())
        return;
    try {
        FConnection.QueryValue("SELECT set_config('lock_timeout', :1, false)", {FLockTimeout});
    } catch (const EDatabaseError&) {
        // The next connection has it again.
    }
}
