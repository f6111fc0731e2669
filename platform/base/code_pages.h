#pragma once

#include <QStringList>

// 8-bit texts carry no name of their code page: whoever reads them has to know it. Known are the
// Windows code pages 874, 1250 to 1254 and 1257, and 65001 for UTF-8; others raise EConvertError.

constexpr int Utf8CodePage = 65001;

/// Of the files that existing installations have and their programs exchange: Romanian Windows'.
constexpr int InstalledCodePage = 1250;

QString DecodeText(QByteArrayView bytes, int codePage);

/// A character that the code page lacks becomes its likeness (ș: ş, ő: o) or "?".
QByteArray EncodeText(QStringView text, int codePage);

/// Ș and ț as the Windows code pages have them: with a cedilla, not with a comma below.
QString WithCedillas(QString text);

/// What to search for when somebody types a text with ș or ț: data has them with commas or with
/// cedillas, as the keyboard was. The text itself comes first; alone when it has no such letter.
QStringList RomanianForms(const QString& text);

/// What the bytes 80 to FF stand for; null for UTF-8.
const char16_t* UpperHalf(int codePage);
