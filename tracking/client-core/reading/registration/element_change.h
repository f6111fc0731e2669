#pragma once

#include "tracking/client-core/reading/found/found_element.h"
#include "tracking/client-core/reading/registration/operation_log.h"

#include <functional>

/// Keeps others from changing the row until the transaction ends, and reads columns of it. Answers
/// the server's time, and none when the row is gone.
QDateTime LockRow(TOVConnection& connection, const TRowKey& key, TQuery& row,
                  const QString& columns);

/// Carries out a change of the rows that belong to an element and logs it, in one transaction.
/// Whoever changes the same element at once waits. `change` gets the server's time, which also goes
/// into the log, and these columns of the element's row, which are read once it is locked.
///
/// When the connection is lost at the very end, nobody knows whether the transaction was carried
/// out. It is looked up in the log, and `change` runs again when it isn't there.
///
/// Raises EDatabaseError when nothing was changed. When only the log refuses, the change stands,
/// and the answer tells why; otherwise it is empty. Within a transaction of the caller's it is
/// always empty: what the log lacks is written after the commit.
QString ChangeElement(TOVConnection& connection, const TRowKey& element, const QString& columns,
                      TLogEntry entry,
                      const std::function<void(const QDateTime& time, TQuery& row)>& change);
