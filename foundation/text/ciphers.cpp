#include "foundation/text/ciphers.h"

#include "platform/base/errors.h"
#include "platform/base/files.h"

#include <QFile>
#include <QtEndian>

QString BytesInHex(const QByteArray& bytes) {
    return QString::fromLatin1(bytes.toHex().toUpper());
}

QByteArray HexInBytes(const QString& text) {
    const QByteArray digits = text.toLatin1();
    const bool isHexadecimal =
        digits.size() % 2 == 0 && std::all_of(digits.begin(), digits.end(),
                                              [](char c) { return std::isxdigit(uchar(c)) != 0; });
    if (!isHexadecimal)
        throw EConvertError("The text is not hexadecimal");
    return QByteArray::fromHex(digits);
}

QByteArray Base64InBytes(const QString& text) {
    QByteArray digits = text.toLatin1();
    digits.removeIf([](char c) { return c == '\r' || c == '\n' || c == ' ' || c == '\t'; });
    const auto result =
        QByteArray::fromBase64Encoding(digits, QByteArray::AbortOnBase64DecodingErrors);
    if (!result)
        throw EConvertError("The text is not Base64");
    return result.decoded;
}

static QByteArray XoredWithKey(QByteArray bytes, const QString& key) {
    const QByteArray keyBytes = key.toLatin1();
    if (keyBytes.isEmpty() && !bytes.isEmpty())
        throw Exception("The key of a stored secret is not set");
    for (qsizetype i = 0; i < bytes.size(); ++i)
        bytes[i] = char(bytes[i] ^ keyBytes[i % keyBytes.size()]);
    return bytes;
}

QByteArray CodificaTextCuCheie(const QString& text, const QString& key) {
    QByteArray bytes(text.size() * 2, Qt::Uninitialized);
    qToBigEndian<quint16>(text.utf16(), text.size(), bytes.data());
    return XoredWithKey(bytes, key);
}

QString DecodificaTextCuCheie(const QByteArray& bytes, const QString& key) {
    const QByteArray plain = XoredWithKey(bytes, key);
    QString text(plain.size() / 2, Qt::Uninitialized);
    qFromBigEndian<quint16>(plain.constData(), text.size(), text.data());
    return text;
}

QString DecodificaOctetiCuCheie(const QByteArray& bytes, const QString& key) {
    return QString::fromLatin1(XoredWithKey(bytes, key));
}

QString CodificaTextCuCheieHex(const QString& text, const QString& key) {
    return BytesInHex(CodificaTextCuCheie(text, key));
}

QString DecodificaTextHexCuCheie(const QString& text, const QString& key) {
    return DecodificaTextCuCheie(HexInBytes(text), key);
}

void SalveazaTextCodificat(const QString& fileName, const QString& text, const QString& key) {
    const bool isPrivate = true;
    ReplaceFile(fileName, CodificaTextCuCheie(text, key), isPrivate);
}

QString CitesteTextCodificat(const QString& fileName, const QString& key) {
    return QFile::exists(fileName) ? DecodificaTextCuCheie(ReadWholeFile(fileName), key)
                                   : QString();
}

bool SuntAcelasiSecret(QStringView a, QStringView b) {
    if (a.size() != b.size())
        return false;
    int difference = 0;
    for (qsizetype i = 0; i < a.size(); ++i)
        difference |= a[i].unicode() ^ b[i].unicode();
    return difference == 0;
}

QString CodificaTextCuOctetFix(const QString& text, quint8 octet) {
    QByteArray bytes = text.toLatin1();
    for (char& byte : bytes)
        byte = char(byte ^ octet);
    return QString::fromLatin1(bytes);
}

quint16 SumaControlXor16(const QByteArray& bytes) {
    quint16 sum = 0;
    for (qsizetype i = 0; i < bytes.size(); ++i)
        sum ^= quint16(uchar(bytes[i]) << (i % 2 == 0 ? 0 : 8));
    return sum;
}
