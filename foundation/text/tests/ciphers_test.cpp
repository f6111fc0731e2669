#include "foundation/text/ciphers.h"
#include "foundation/text/unique_codes.h"
#include "platform/base/errors.h"
#include "platform/testing/print.h"

#include <QFile>
#include <QRegularExpression>
#include <QTemporaryDir>

#include <gtest/gtest.h>

TEST(Ciphers, BytesAsText) {
    EXPECT_EQ(BytesInHex(QByteArray("\x00\xAFk", 3)), QString("00AF6B"));
    EXPECT_EQ(HexInBytes("00aF6B"), QByteArray("\x00\xAFk", 3));
    EXPECT_EQ(Base64InBytes("QUJ\r\nDRA=="), QByteArray("ABCD"));
    for (const QString text : {"0", "0G", "00 1", "ăă"})
        EXPECT_THROW(HexInBytes(text), EConvertError) << text.toStdString();
    EXPECT_THROW(Base64InBytes("QU!J"), EConvertError);
}

TEST(Ciphers, KeyedTextHasTheFormOfExistingFiles) {
    // High byte first, each byte combined with the repeated key: 00^'k' 41^'e' 01^'y' 02^'k'.
    EXPECT_EQ(CodificaTextCuCheieHex(QString::fromUtf8("AĂ"), "key"), QString("6B247869"));
    EXPECT_EQ(DecodificaTextHexCuCheie("6B247869", "key"), QString::fromUtf8("AĂ"));
    EXPECT_EQ(DecodificaTextHexCuCheie("", "key"), QString());
    EXPECT_THROW(CodificaTextCuCheie("A", ""), Exception);
}

TEST(Ciphers, StoredTextIsForItsOwnerOnly) {
    const QTemporaryDir folder;
    const QString fileName = folder.filePath("Local.psw");
    EXPECT_EQ(CitesteTextCodificat(fileName, "key"), QString());
    SalveazaTextCodificat(fileName, "parolă", "key");
    EXPECT_EQ(CitesteTextCodificat(fileName, "key"), QString("parolă"));
    EXPECT_FALSE(QFile::permissions(fileName) & (QFile::ReadGroup | QFile::ReadOther));
    SalveazaTextCodificat(fileName, "", "key");
    EXPECT_EQ(CitesteTextCodificat(fileName, "key"), QString());
}

TEST(Ciphers, FixedByteAndCheckValue) {
    const QString text = QString::fromLatin1("Norvend \xE9");
    EXPECT_EQ(CodificaTextCuOctetFix("A", 0x5A), QString(QChar(0x1B)));
    EXPECT_EQ(CodificaTextCuOctetFix(CodificaTextCuOctetFix(text, 0x5A), 0x5A), text);
    EXPECT_EQ(SumaControlXor16("\x01\x02\x03"), 0x0202);
}

TEST(UniqueCodes, HaveTheirForm) {
    const QDateTime time(QDate(2024, 2, 29), QTime(7, 5, 9, 30));
    EXPECT_TRUE(QRegularExpression("^20240229070509030[a-z]{2}[0-9]$")
                    .match(GenereazaCodUnic(time))
                    .hasMatch());
    const QString secret = GenereazaTextAleator(2000);
    EXPECT_TRUE(QRegularExpression("^[ -}]{2000}$").match(secret).hasMatch());
    EXPECT_GT(QSet<QChar>(secret.begin(), secret.end()).size(), 80);
}
