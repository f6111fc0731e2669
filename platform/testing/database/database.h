#pragma once

#include "platform/data/connection.h"

/// How to reach the private server itself.
TConnectionSettings TestServerSettings(TDialect dialect);

/// A new database on one of the private servers (platform/testing/servers.h), or a new SQLite file.
/// It goes with the object, and on MySQL those go whose names begin like its own.
class TTestDatabase {
public:
    /// On PostgreSQL it can be a copy of another database, to which nobody is connected.
    explicit TTestDatabase(TDialect dialect, const QString& copyOf = {});
    ~TTestDatabase();
    TTestDatabase(const TTestDatabase&) = delete;
    TTestDatabase& operator=(const TTestDatabase&) = delete;

    const TConnectionSettings& Settings() const { return FSettings; }
    /// One more open connection to it.
    std::unique_ptr<TDbConnection> Connect() const;

private:
    TConnectionSettings FSettings;
};
