#pragma once

#include "platform/data/rows_busy_error.h"

// What users are told of the failures that every kind of server has. The server's own words are the
// details.

EDatabaseError ConnectionLostError(const QString& serverText = {});
EDatabaseError KeyViolationError(const QString& serverText = {});
/// A value that is too long, too large, missing or of another kind. Only the server's words tell
/// which, so they are shown too.
EDatabaseError ValueRefusedError(const QString& serverText);
ERowsBusyError RowsBusyError(const QString& serverText = {});

EDatabaseError FilterError(const QString& reason);
