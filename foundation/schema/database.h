#pragma once

#include "platform/data/connection.h"

/// Whether the server has a database of that name; on PostgreSQL, the connection's database a
/// schema.
bool DatabaseExists(TDbConnection& connection, const QString& name);

/// The texts of new MySQL tables get default collations, which are the server's own after a move to
/// another one or to a newer version. Makes them those of the tables that the database has, with
/// which new ones are compared. The name is empty for the connection's database.
void KeepCollations(TDbConnection& connection, const QString& name);

/// Makes it. On MySQL it gets the character set of the connection's own database, so that texts
/// compare across the two.
void CreateDatabase(TDbConnection& connection, const QString& name);
