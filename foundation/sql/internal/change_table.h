#pragma once

#include "platform/data/connection.h"

#include <functional>

/// Runs a change of a table and answers true; false when it fails because another program was
/// faster and the change is there already.
bool ChangeTable(TDbConnection& connection, const QString& sql,
                 const std::function<bool()>& isThere);
