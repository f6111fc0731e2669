#pragma once

#include <QString>

class TQuery;

/// Reads the current row anew before somebody changes it. Raises when a colleague has changed this
/// field meanwhile, or any without a name, so that nothing is written over unseen.
void ReadRowAnew(TQuery& rows, const QString& fieldName = {});
