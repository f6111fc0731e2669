#pragma once

#include <QByteArray>
#include <QString>

#include <optional>

// ZIP archives of one file, in memory.

/// A file of an archive.
struct TFisierZip {
    QString Name;
    QByteArray Content;
};

QByteArray ArhiveazaStreamZip(const QByteArray& content, const QString& name = "NoName");

/// The first file of the archive; none in an empty one. Raises EFormatError for what isn't an
/// archive or is damaged, and for a file of more than 512 MB.
std::optional<TFisierZip> CitestePrimulFisierDinZip(const QByteArray& archive);

/// The content of the first file; empty when there is none.
QByteArray DezarhiveazaStreamZip(const QByteArray& archive);
