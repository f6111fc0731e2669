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

private:
    TDbConnection& FConnection;
    QVariant FKey;
};
