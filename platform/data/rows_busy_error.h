#pragma once

#include "platform/data/database_error.h"

/// A deadlock, or a lock that was waited for too long. The transaction has changed nothing, and may
/// be carried out again from its start.
class ERowsBusyError : public EDatabaseError {
public:
    using EDatabaseError::EDatabaseError;
};
