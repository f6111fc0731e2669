#include "foundation/text/lists.h"
#include "platform/testing/print.h"

#include <gtest/gtest.h>

TEST(Lists, SplittingAtADelimiter) {
    EXPECT_EQ(ImparteTextInLista(" a;;b c ; ", ';', true).Lines(), QStringList({"a", "b c"}));
    EXPECT_EQ(ImparteTextInLista(" a;;b", ';', false, false).Lines(), QStringList({" a", "", "b"}));
    EXPECT_TRUE(ImparteTextInLista("", ';', false).IsEmpty());
    EXPECT_TRUE(ImparteTextInLista("Toc;Prag", ';', true).Contains("PRAG"));
    EXPECT_FALSE(CreeazaListaDinText("Toc\r\nPrag").Contains("PRAG"));

    using TPart = std::pair<QString, QString>;
    EXPECT_EQ(ImparteInDoua("103.276,2;x"), TPart("103.276", "2;x"));
    EXPECT_EQ(ImparteInDoua("103.276"), TPart("103.276", ""));
}

TEST(Lists, NameValueLinesGetTheirSeparator) {
    const TStringList list = IncarcaListaNumeValoare("OT1>2\r\n\r\nOT2", '>');
    EXPECT_EQ(list.Lines(), QStringList({"OT1>2", "", "OT2>"}));
    EXPECT_EQ(list.Value("ot1"), QString("2"));
}

TEST(Lists, WholeNumbers) {
    EXPECT_EQ(ListaIntregiDinText("3,, x,-7 ,$1F", ","), QList<int>({3, -7, 31}));
    EXPECT_TRUE(ListaIntregiDinText("", ",").isEmpty());
    EXPECT_EQ(TextDinListaIntregi({3, 7}, ";"), QString("3;7"));
}

TEST(Lists, Joining) {
    const TStringList list{"", "a", "", "b"};
    EXPECT_EQ(ListaInTextVirgula(list), QString(", a, , b"));
    EXPECT_EQ(ListaInTextVirgulaSiElibereaza(list), QString("a, b"));
    EXPECT_EQ(ListaInTextVirgulaSiElibereaza({"", ""}), QString());
    EXPECT_EQ(ListaInTextFaraSfarsit({"a", "b"}), QString("a\r\nb"));
}

TEST(Lists, IsATextInAList) {
    EXPECT_TRUE(TextInLista("usa ", {"Toc", " USA"}, Qt::CaseInsensitive, true));
    EXPECT_FALSE(TextInLista("usa ", {"Toc", " USA"}, Qt::CaseInsensitive));

    EXPECT_TRUE(TextInListaSeparata("S2", "S1; S2 ;S3", ";"));
    EXPECT_TRUE(TextInListaSeparata("S1; S2", "S1; S2", ";"));
    EXPECT_FALSE(TextInListaSeparata("s2", "S1; S2", ";"));
    EXPECT_FALSE(TextInListaSeparata("S", "S1,S2"));

    EXPECT_TRUE(TextInListaText(" toc1 ", "Toc1\r\nToc2"));
    EXPECT_TRUE(TextInListaText("", "Toc1"));
    EXPECT_FALSE(TextInListaText("Toc", "Toc1\nToc2"));
    EXPECT_FALSE(TextInListaText("Toc", "\r\n"));
    EXPECT_TRUE(TextAcceptatDeListaText("Toc", "\r\n"));
    EXPECT_FALSE(TextAcceptatDeListaText("Toc", "Toc1"));
}

TEST(Lists, ComparedWithAnother) {
    TStringList list{"a", "b", "c"};
    PastreazaDoarComune(list, {"C", "A"});
    EXPECT_EQ(list.Lines(), QStringList({"a", "c"}));
    AdaugaElementeLipsa(list, {"C", "d"});
    EXPECT_EQ(list.Lines(), QStringList({"a", "c", "d"}));
}
