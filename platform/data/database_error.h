#pragma once

#include "platform/base/errors.h"

/// An error of a dataset, a statement or a connection.
class EDatabaseError : public Exception {
public:
    enum class TKind {
        Other,
        FieldNotFound,
        KeyViolation,   ///< the message is "Key violation."; the server's own text is in Details
        ConnectionLost, ///< the statement may or may not have been carried out
        NotFound,       ///< an update or delete that changed no row
    };

    explicit EDatabaseError(const QString& message, TKind kind = TKind::Other,
                            const QString& details = {})
        : Exception(message), FKind(kind), FDetails(details) {}

    TKind Kind() const { return FKind; }
    const QString& Details() const { return FDetails; }

private:
    TKind FKind;
    QString FDetails;
};
