#pragma once

#include <QByteArray>
#include <QString>

// Bytes as text.

/// Upper-case digits, two for each byte.
QString BytesInHex(const QByteArray& bytes);

/// Raises EConvertError when the text isn't hexadecimal.
QByteArray HexInBytes(const QString& text);

/// Line breaks are passed over; raises EConvertError when the rest isn't Base64.
QByteArray Base64InBytes(const QString& text);

// Stored passwords and keys. The cipher only hides them from a glance, since its form is fixed by
// the files that exist: what it writes belongs into private places. An empty key raises Exception.

QByteArray CodificaTextCuCheie(const QString& text, const QString& key);
QString DecodificaTextCuCheie(const QByteArray& bytes, const QString& key);
/// For the older form, with one byte for each character.
QString DecodificaOctetiCuCheie(const QByteArray& bytes, const QString& key);

/// The same as hexadecimal text.
QString CodificaTextCuCheieHex(const QString& text, const QString& key);
QString DecodificaTextHexCuCheie(const QString& text, const QString& key);

/// In a file that only its owner can read. A missing file reads as the empty text.
void SalveazaTextCodificat(const QString& fileName, const QString& text, const QString& key);
QString CitesteTextCodificat(const QString& fileName, const QString& key);

/// Whether two secrets are equal. The time that it takes doesn't tell where they differ.
bool SuntAcelasiSecret(QStringView a, QStringView b);

/// Scrambles a text of characters below 256 by the installation's byte, and unscrambles it.
QString CodificaTextCuOctetFix(const QString& text, quint8 octet);

/// The check value that scrambles the first two bytes of older order files.
quint16 SumaControlXor16(const QByteArray& bytes);
