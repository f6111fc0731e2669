#pragma once

#include "platform/data/connection.h"
#include "tracking/client-core/connection/settings.h"

#include <QTemporaryDir>

/// Settings of a test's own, which lead each new TOVConnection to the test's database. They go with
/// the object. One at a time in a process.
class TTestSettings {
public:
    explicit TTestSettings(const TConnectionSettings& database);
    ~TTestSettings();

private:
    const QTemporaryDir FFolder;
};

/// Ends a connection from outside, as a restarted server or a pulled cable does.
void CutConnection(TDbConnection& victim);

/// Stops the server's clock at this time, for one connection and until it ends.
void SetServerClock(TDbConnection& connection, const QDateTime& time);
