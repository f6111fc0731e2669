/*
 * Checks the texts of a freshly built message object, with no engine or table behind it, and the
 * filling of values into texts. The expected labels and messages are therefore the Romanian ones
 * written in the program.
 */
#include "foundation/translation/messages.h"
#include "platform/testing/print.h"

#include <gtest/gtest.h>

namespace {

TEST(Messages, StandInRomanianUntilALanguageIsLoaded) {
    const TOVTrsStringsV2 messages;
    EXPECT_EQ(messages.rsCodBareNegasit, "Cod bare negăsit!");
    EXPECT_EQ(messages.FTrsFN.rsNC_Cod_Mag, "Cod Magazie");
    EXPECT_EQ(messages.FTrsFN.TranslateFieldName("COD_MAG"), "Cod Magazie");
    EXPECT_EQ(messages.FTrsFN.TranslateFieldName("IDRest"), "IDRest");
}

TEST(Messages, ValuesFillThePlacesInOrder) {
    // The %s that the first value brings must not be taken for a place, or b would land inside it.
    EXPECT_EQ(FormatText("%s: %s!", {"a%s", "b"}), "a%s: b!");
    EXPECT_EQ(FormatText("100 %", {"a"}), "100 %");
    EXPECT_EQ(FormatText("%s %s", {"a"}), "a %s");
}

TEST(Messages, WordsOfTheDataAreShownInTheCurrentLanguageAndFoundAgain) {
    const TOVTrsStringsV2 messages;
    EXPECT_EQ(messages.TraduceTipProfilDinRO("Otel"), "Oțel");
    // The label is the Romanian message with its diacritics, not the plain word that the data
    // keeps.
    EXPECT_EQ(messages.TraduceTipProfilInRO("Oțel"), "Otel");
    EXPECT_EQ(messages.TraduceTipFerUsaDinRO("UsaBalcon"), "Ușă balcon");
    EXPECT_EQ(messages.TraduceTipFerUsaDinRO("Altceva"), "Altceva");
}

TEST(Messages, TheSuppliersServerIsQuotedWhereItsCodeIsUnknown) {
    const TOVTrsStringsV2 messages;
    EXPECT_EQ(messages.TraduceMesajServerBD(55, "no", "F7"),
              "55: Codul de furnizor F7 nu este acceptat de server");
    EXPECT_EQ(messages.TraduceMesajServerBD(7, "no", "F7"), "no");
    EXPECT_EQ(messages.TraduceMesajServerBD(-1, "", "F7"),
              "-1 The server returned an empty or invalid content");
}

} // namespace
