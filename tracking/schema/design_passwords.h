#pragma once

#include "foundation/design-tables/login/passwords.h"
#include "tracking/schema/table_names.h"

// How the design program enciphers the passwords of its users, as the administrator entered it for
// all programs that let them in.

TCifruParole ReadDesignPasswordCipher(TDbConnection& connection, const TOVTarkonTableNames& names);
/// Raises Exception when there are users, and none has a password that can be read so.
void WriteDesignPasswordCipher(TDbConnection& connection, const TOVTarkonTableNames& names,
                               const TCifruParole& cipher);
