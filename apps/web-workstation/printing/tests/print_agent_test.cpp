#include "apps/web-workstation/printing/print_agent.h"

#include <gtest/gtest.h>

TEST(PrintAgent, WritesTextsAsHexadecimalUtf16) {
    EXPECT_EQ(TextUnicodeInHex("HP 1"), "4800500020003100");
    EXPECT_EQ(TextUnicodeInHex("ș"), "1902");
    EXPECT_EQ(TextUnicodeDinHex("410042004300"), "ABC");
    for (const char* text : {"", "Imprimantă 😀", "a\r\nb"})
        EXPECT_EQ(TextUnicodeDinHex(TextUnicodeInHex(text)), QString(text));
    EXPECT_EQ(TextUnicodeDinHex("41004"), "A");
    EXPECT_EQ(TextUnicodeDinHex("4100zz4200"), "A");
}
