#pragma once

#include "platform/base/errors.h"
#include "platform/http/http_parameters.h"

#include <atomic>

struct THttpResponse {
    int Status = 0;
    QString StatusText;
    QString MD5;
    QByteArray Body;
};

/// No answer came, or only a part of one.
class EHttpTransportError : public Exception {
public:
    explicit EHttpTransportError(const QString& message, int status = 0)
        : Exception(message), Status(status) {}
    const int Status; ///< of the part that came; 0 when none did
};

/// Sends the request once, and waits for its answer in an event loop of its own.
THttpResponse Transfer(const TExecHttpParametrs& param, const std::atomic<bool>& terminated);
