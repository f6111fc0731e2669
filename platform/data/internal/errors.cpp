/*
 * Words the failures that servers have in common and returns them as exceptions for the caller to
 * throw. The server's own text travels along as a separate value, so the message stays readable.
 */
#include "platform/data/internal/errors.h"

#include "platform/base/error_text.h"

using TKind = EDatabaseError::TKind;

EDatabaseError ConnectionLostError(const QString& serverText) {
    return EDatabaseError(ErrorText("The connection to the database is lost."),
                          TKind::ConnectionLost, serverText);
}

EDatabaseError KeyViolationError(const QString& serverText) {
    return EDatabaseError(ErrorText("Key violation."), TKind::KeyViolation, serverText);
}

EDatabaseError ValueRefusedError(const QString& serverText) {
    // Here the server's text is also part of the message, since the general sentence names several
    // causes.
    return EDatabaseError(
        ErrorText("The database refuses a value: it is too long, too large, missing or of another "
                  "kind.") +
            "\r\n(" + serverText + ')',
        TKind::Other, serverText);
}

ERowsBusyError RowsBusyError(const QString& serverText) {
    // Has a type of its own, so callers can catch it apart from other database errors.
    return ERowsBusyError(ErrorText("Somebody else is changing the same data. Try again."),
                          TKind::Other, serverText);
}

EDatabaseError FilterError(const QString& reason) {
    return EDatabaseError(ErrorText("The filter can't be understood: %s", {reason}));
}
