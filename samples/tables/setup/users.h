#pragma once

#include "platform/data/connection.h"
#include "tracking/schema/table_names.h"

namespace sample {

// Users stand in the database with what it hashes and enciphers their secrets with.

/// Those who work in production, with their badges.
void WriteWorkers(TDbConnection& connection, const TOVTarkonTableNames& names);

/// Those of the design program, all with the password "exemplu": "administrator" may do all,
/// "livrare" works on the delivery pages, sellers have some rights, and "plecat" may not log in.
void WriteDesignUsers(TDbConnection& connection, const TOVTarkonTableNames& names);

} // namespace sample
