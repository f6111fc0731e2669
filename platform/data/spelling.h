#pragma once

#include "platform/data/connection.h"

// PostgreSQL answers the names of columns and tables in lower case, since statements leave them
// unquoted. Programs and users read them as the schema writes them: `IDUnicOferta`. The names are
// shared by all threads.

void RegisterSpellings(const QStringList& names);
/// The registered spelling of a name in lower case, or the name itself.
QString SpelledName(const QString& name);

/// A name as it can stand in a statement even if it is one of the server's words, such as "Order".
QString QuotedName(TDialect dialect, const QString& name);
/// Columns of one of a statement's tables, so quoted, between commas.
QString ColumnsOf(TDialect dialect, const QString& table, const QStringList& names);

/// Whether the name of a column, table or database can stand in a statement as it is, without
/// changing what that does.
bool IsPlainName(const QString& name);
