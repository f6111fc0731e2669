#pragma once

#include <QIODevice>

#include <optional>

/// Content in zlib's stream format. Uncompressed content has the same format, without the work.
QByteArray Deflate(const QByteArray& content, bool uncompressed = false);

/// Reads `storedSize` bytes and decompresses them. None when the content hasn't the expected size,
/// which bounds the memory that it can take; raises EFormatError when the bytes are damaged.
std::optional<QByteArray> Inflate(QIODevice& source, qint64 storedSize, qint64 expectedSize);
