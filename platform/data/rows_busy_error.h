#pragma once

#include "platform/data/database_error.h"

/// A deadlock, or a lock that was waited for too long. The transaction has changed nothing, and may
/// be carried out again from its start.
class ERowsBusyError : public EDatabaseError {
public:
    using EDatabaseError::EDatabaseError;
};

/// The lock that was waited for too long: the next try would wait as long again.
class ELockTimeoutError : public ERowsBusyError {
public:
    explicit ELockTimeoutError(const ERowsBusyError& error) : ERowsBusyError(error) {}
};
