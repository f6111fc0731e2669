#include "foundation/text/texts.h"
#include "platform/testing/print.h"

#include <gtest/gtest.h>

TEST(Texts, ComparingAndReplacing) {
    EXPECT_TRUE(TextEgalFaraCR("a\r\nb", "a\nb\r"));
    EXPECT_FALSE(TextEgalFaraCR("a\r\nb", "a b"));
    EXPECT_EQ(InlocuiesteCaractere("a/b\\c", "/\\", "--"), QString("a--b--c"));
    EXPECT_EQ(InlocuiesteCaractereControl("a\tb\r\n", ' '), QString("a b  "));
    EXPECT_EQ(InlocuiesteSfarsitRand("a\r\nb\r\n", "; "), QString("a; b; "));
}

TEST(Texts, WithoutDiacritics) {
    EXPECT_EQ(FaraDiacritice("Ștefan și Țara în câmpă"), QString("Stefan si Tara in campa"));
    EXPECT_EQ(FaraDiacritice(QString::fromUtf8("ệ đ ł")), QString::fromUtf8("e đ ł"));
}

TEST(Texts, CallsWithArguments) {
    const struct {
        QString Call;
        QString Name;
        QStringList Arguments;
    } cases[] = {
        {" Otel2 ( A , F(1, G(2,3)) ,b&#44;c) >DXF(x)", "Otel2", {"A", "F(1, G(2,3))", "b,c"}},
        {"Name", "Name", {}},
        {"Name()", "Name", {}},
        {"Name(,)", "Name", {"", ""}},
        {"Name(a,(b)", "", {}},
        {"", "", {}},
    };
    for (const auto& c : cases) {
        const TNumeSiParametri result = ExtrageNumeSiParametri(c.Call);
        EXPECT_EQ(result.Nume, c.Name) << c.Call.toStdString();
        EXPECT_EQ(result.Parametri, c.Arguments) << c.Call.toStdString();
    }
}

TEST(Texts, ReferencesOfALinkItem) {
    const QString item = "OTEL(1)>DXF(a,2)>POS(CENTER,0)>DXF(b)>DXF(c";
    EXPECT_EQ(ExtrageReferintaDXF(item, 0), QString("DXF(a,2)"));
    EXPECT_EQ(ExtrageReferintaDXF(item, 1), QString("DXF(b)"));
    EXPECT_EQ(ExtrageReferintaDXF(item, 2), QString());
    EXPECT_EQ(ExtrageReferintaDXF(item, -1), QString());
    EXPECT_EQ(ExtrageReferintaPOS(item), QString(">POS(CENTER,0)"));
    EXPECT_EQ(ExtrageReferintaPOS(">POS(1"), QString());
}

TEST(Texts, PartsOfALine) {
    EXPECT_EQ(ExtrageCampText("a; b ;c", 1, ';'), QString("b"));
    EXPECT_EQ(ExtrageCampText("a;b", 2, ';'), QString());
    EXPECT_EQ(NumeInainteDeEgal(" Rabat = 15=3 ;"), QString("Rabat"));
    EXPECT_EQ(ValoareDupaEgal(" Rabat = 15=3 ;"), QString("15=3"));
    EXPECT_EQ(NumeInainteDeEgal("no value"), QString());
    EXPECT_EQ(ValoareDupaEgal("=3"), QString());
    EXPECT_EQ(TextInainteDeGhilimele(" A \"long\" = 1"), QString("A"));
}
