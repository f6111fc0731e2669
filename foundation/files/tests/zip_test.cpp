/*
 * Packs content in memory and reads it back, then gives the reader empty, cut, altered and
 * mislabelled archives, which must yield no file or raise EFormatError.
 */
#include "foundation/files/zip.h"
#include "platform/base/errors.h"
#include "platform/testing/print.h"

#include <QRandomGenerator>

#include <gtest/gtest.h>

TEST(Zip, WhatWasPackedComesBack) {
    QByteArray noise(3'000'000, 0);
    // The fixed seed gives the same 750,000 numbers in each run, and noise hardly gets smaller by
    // packing.
    QRandomGenerator(1).fillRange(reinterpret_cast<quint32*>(noise.data()), noise.size() / 4);
    for (const QByteArray& content : {QByteArray("<Base/>"), QByteArray(), noise}) {
        const auto file = CitestePrimulFisierDinZip(ArhiveazaStreamZip(content, "Comandă"));
        ASSERT_TRUE(file);
        EXPECT_EQ(file->Name, "Comandă");
        EXPECT_TRUE(file->Content == content);
    }
    const QByteArray text(1'000'000, 'x');
    EXPECT_LT(ArhiveazaStreamZip(text).size(), 2000);
    EXPECT_EQ(CitestePrimulFisierDinZip(ArhiveazaStreamZip(text))->Name, "NoName");
    EXPECT_EQ(ArhiveazaStreamZip("x").mid(10, 4), QByteArray("\0\0\x21\0", 4))
        << "the time of packing";
}

TEST(Zip, NothingHoldsNoFile) {
    EXPECT_FALSE(CitestePrimulFisierDinZip({}));
    // An end record alone, 22 bytes with all its counts zero, is an archive without files.
    EXPECT_FALSE(CitestePrimulFisierDinZip(QByteArray("PK\5\6").leftJustified(22, 0)));
    EXPECT_EQ(DezarhiveazaStreamZip({}), "");
}

TEST(Zip, ADamagedArchiveIsAnError) {
    const QByteArray archive = ArhiveazaStreamZip("0123456789 some text to pack 0123456789");
    EXPECT_THROW(DezarhiveazaStreamZip("no archive at all"), EFormatError);
    EXPECT_THROW(DezarhiveazaStreamZip(archive.left(archive.size() / 2)), EFormatError);
    // The header takes 30 bytes and "NoName" 6, so the packed data start at 36. A flipped bit
    // there breaks the packed stream or the checksum.
    for (int i = 40; i < 60; ++i) { // within the packed text
        QByteArray damaged = archive;
        damaged[i] = char(damaged[i] ^ 1);
        EXPECT_THROW(DezarhiveazaStreamZip(damaged), EFormatError) << i;
    }
}

TEST(Zip, AFileLargerThanItMayBeOrSaysIsAnError) {
    // The directory at the end tells the size: 4 bytes, 24 after its mark.
    QByteArray archive = ArhiveazaStreamZip(QByteArray(1'000'000, 'x'));
    // The first size, 0x20000001, is one byte over LargestZipFile. The second, 16, is less than
    // the million bytes that follow, which ReadAll notices by reading one more.
    for (const QByteArray& size : {QByteArray("\1\0\0\x20", 4), QByteArray("\x10\0\0\0", 4)}) {
        archive.replace(archive.indexOf("PK\1\2") + 24, 4, size);
        EXPECT_THROW(DezarhiveazaStreamZip(archive), EFormatError);
    }
}
