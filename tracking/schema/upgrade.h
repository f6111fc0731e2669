#pragma once

#include "tracking/schema/table_names.h"

#include <functional>

/// Makes the tracking database and its tables when they are missing, and gives existing ones the
/// columns and indexes that they lack; rows stay. Runs any number of times; programs that start it
/// at once wait for each other. After a failure it can be repeated. Raises EDatabaseError.
/// `onTable` hears the name of each table before it is looked at.
void UpgradeTracking(TDbConnection& connection, const QString& designDatabase,
                     const std::function<void(const QString& table)>& onTable = {});

/// Makes the tables of the date's year and week when they are missing: for programs that run on
/// into a new one. Quick when they are there.
void EnsureTrackingPeriod(TDbConnection& connection, const QString& designDatabase,
                          const QDate& date);
