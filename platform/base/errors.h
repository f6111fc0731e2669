#pragma once

#include <QString>

#include <exception>

/// Root of all errors. The message is what the user reads; it never holds a secret.
class Exception : public std::exception {
public:
    explicit Exception(const QString& message) : FMessage(message), FUtf8(message.toUtf8()) {}

    const QString& Message() const { return FMessage; }
    const char* what() const noexcept override { return FUtf8.constData(); }

private:
    QString FMessage;
    QByteArray FUtf8;
};

/// A text that isn't the number, date or encoded value that it should be.
class EConvertError : public Exception {
public:
    using Exception::Exception;
};

/// A file or folder that can't be read, written or found.
class EFileError : public Exception {
public:
    using Exception::Exception;
};

/// A file, stream or text whose content is damaged or isn't of the expected format.
class EFormatError : public Exception {
public:
    using Exception::Exception;
};

/// For the user alone: no error report is made of it.
class EDoNotSendException : public Exception {
public:
    using Exception::Exception;
};
