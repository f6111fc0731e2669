#pragma once

#include "foundation/records/version.h"
#include "tracking/schema/table_names.h"

#include <functional>

/// The tracking database was made by a program so old that its tables can't be brought forward.
class ETarkonPreaVechi : public Exception {
public:
    using Exception::Exception;
};

/// Hears the name of each table before an upgrade looks at it.
using TTableListener = std::function<void(const QString& table)>;

// `designDatabase` is the database that the connection works in. Not for the middle of a
// transaction, which MySQL would commit. Programs that start one of these at once wait for each
// other. Errors are EDatabaseErrors.

/// Makes the tracking database and its tables where they are missing, and gives existing tables the
/// columns and indexes that they lack; rows stay. It can run any number of times, also after it
/// failed or was broken off.
void UpgradeTracking(TDbConnection& connection, const QString& designDatabase,
                     const TTableListener& onTable = {});

/// What a program runs when it has connected: the upgrade, when the tables weren't left by this
/// version, and otherwise only what EnsureTrackingPeriod does; then KeepLastYearsCollations.
void PrepareTracking(TDbConnection& connection, const QString& designDatabase,
                     const TTableListener& onTable = {});

/// Makes the tables of the date's year and week when they are missing: also for programs that run
/// on into a new one. Quick when they are there.
void EnsureTrackingPeriod(TDbConnection& connection, const QString& designDatabase,
                          const QDate& date);

/// The version that the tables were last upgraded to; 0.0.0 for none.
TZDVersion TrackingVersion(TDbConnection& connection, const QString& designDatabase);
