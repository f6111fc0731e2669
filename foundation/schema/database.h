#pragma once

#include "platform/data/connection.h"

/// Whether the server has a database of that name; on PostgreSQL, the connection's database a
/// schema.
bool DatabaseExists(TDbConnection& connection, const QString& name);

/// Makes it. On MySQL it gets the character set of the connection's own database, so that texts
/// compare across the two.
void CreateDatabase(TDbConnection& connection, const QString& name);
