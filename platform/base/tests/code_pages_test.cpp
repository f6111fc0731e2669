#include "platform/base/code_pages.h"
#include "platform/base/errors.h"
#include "platform/testing/print.h"

#include <gtest/gtest.h>

TEST(CodePages, EveryByteSurvivesReadingAndWriting) {
    QByteArray bytes;
    for (int i = 0; i < 256; ++i)
        bytes += char(i);
    for (const int codePage : {874, 1250, 1251, 1252, 1253, 1254, 1257})
        EXPECT_EQ(EncodeText(DecodeText(bytes, codePage), codePage), bytes) << codePage;
}

TEST(CodePages, TextsReadAsTheyWereWritten) {
    const struct {
        int CodePage;
        QByteArray Bytes;
        QString Text;
    } cases[] = {
        {874, "\xA4\xC7\xD2\xC1", "ความ"},
        {1250, "Feronerie \xBA\xFE\xE3 \xF5", "Feronerie şţă ő"},
        {1251, "\xCE\xEA\xED\xEE", "Окно"},
        {1252, "Fen\xEAtre \x80", "Fenêtre €"},
        {1253, "\xD0\xFC\xF1\xF4\xE1", "Πόρτα"},
        {1254, "Kap\xFD \xDE", "Kapı Ş"},
        {1257, "\xD0\xE0", "Šą"},
        {Utf8CodePage, "\xC8\x99", "ș"},
    };
    for (const auto& [codePage, bytes, text] : cases) {
        EXPECT_EQ(DecodeText(bytes, codePage), text);
        EXPECT_EQ(EncodeText(text, codePage), bytes);
    }
}

TEST(CodePages, MissingCharactersBecomeTheirLikeness) {
    EXPECT_EQ(EncodeText(u"Ușă țeavă 窗", 1250), EncodeText(u"Uşă ţeavă ?", 1250));
    EXPECT_EQ(EncodeText(u"ő", 1252), "o");
    EXPECT_THROW(DecodeText("a", 4711), EConvertError);
}
