#pragma once

#include "foundation/schema/table.h"

// Tables that the design database and the tracking database have alike.

/// Named values, by category and name; what a settings store keeps in a database.
TTableDef SettingsTable(const QString& name);

/// What each element of an order consumes, one row for each article.
TTableDef ElementConsumptionTable(const QString& name);
