#pragma once

#include "platform/data/connection.h"

/// Keeps other programs on the same server out of what the name stands for, as long as it lives.
/// The server frees it when the connection is lost. On SQLite it does nothing.
class TServerLock {
public:
    /// Waits for the lock; raises EDatabaseError when others keep it longer than that.
    TServerLock(TDbConnection& connection, const QString& name, int seconds = 600);
    ~TServerLock();
    TServerLock(const TServerLock&) = delete;
    TServerLock& operator=(const TServerLock&) = delete;

protected:
    TDbConnection& FConnection;

private:
    QVariant FKey;
};

/// Raises EDatabaseError while pg_restore fills the database. It can't load the rows of a table
/// that others have made meanwhile, nor index those that they have added.
void LeaveToRestore(TDbConnection& connection);

/// For making and changing tables, which a database that is being restored doesn't allow. A backup
/// keeps them from being changed until it ends: there the connection waits for any time.
class TTablesLock : public TServerLock {
public:
    TTablesLock(TDbConnection& connection, const QString& name);
    ~TTablesLock();

private:
    QVariant FLockTimeout; ///< that PostgreSQL has otherwise
};
