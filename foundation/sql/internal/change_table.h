#pragma once

#include "platform/data/connection.h"

#include <functional>

/// Runs a change of a table and answers true; false when it fails because another program was
/// faster and the change is there already.
bool ChangeTable(TDbConnection& connection, const QString& sql,
                 const std::function<bool()>& isThere);

/// What a statement that changes a table has to do besides. MySQL tables from before 2017 keep the
/// beginning of each long text in the row. Newer servers refuse to write such a table anew when its
/// rows could grow too long, even to drop a column.
QString RowFormatSQL(TDbConnection& connection, const QString& table);
