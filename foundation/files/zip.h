#pragma once

#include <QByteArray>
#include <QString>

#include <optional>

// ZIP archives of one file, in memory.

inline constexpr qint64 LargestZipFile = 512 * 1024 * 1024;

/// A file of an archive.
struct TFisierZip {
    QString Name;
    QByteArray Content;
};

QByteArray ArhiveazaStreamZip(const QByteArray& content, const QString& name = "NoName");

/// The first file of the archive; none in an empty one. Raises EFormatError for what isn't an
/// archive or is damaged, and for a file of more bytes than are allowed.
std::optional<TFisierZip> CitestePrimulFisierDinZip(const QByteArray& archive,
                                                    qint64 mostBytes = LargestZipFile);

/// The content of the first file; empty when there is none.
QByteArray DezarhiveazaStreamZip(const QByteArray& archive, qint64 mostBytes = LargestZipFile);
