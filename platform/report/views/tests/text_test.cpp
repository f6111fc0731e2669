/*
 * Checks the way from a text's source to what is shown: expressions in brackets with their
 * formats, RTF read into paragraphs and runs, and the layout of lines. The cases use exact strings
 * and positions.
 */
#include "platform/report/views/text/expression_text.h"
#include "platform/report/views/text/rtf_reader.h"
#include "platform/testing/print.h"

#include <gtest/gtest.h>

namespace {

TEST(ExpressionText, BracketsAndFormats) {
    // Each row's value answers for every expression in its text. The comma in "%2,2f" becomes the
    // decimal separator, and the neutral locale's thousand separator then changes to a dot.
    // Unclosed or empty brackets stay as text.
    const std::tuple<const char*, TScriptValue, const char*> cases[] = {
        {"[x #n%2,2f] m", 1234.5, "1234,50 m"},
        {"[x #n%2,2n]", 1234.5, "1.234,50"},
        {"[x #n#,##0.00]", 1234.5, "1,234.50"},
        {"[x #n#000]", 7, "007"},
        {"[x #n%3.0g]", 120, "120"},
        {"[x #n%d]", 12.0, "12"},
        {"[x #n0.0%]", 12, "12.0%"},
        {"[x #ddd.mm.yyyy hh:mm]", TScriptValue::Date(45352.5), "01.03.2024 12:00"},
        {"[x]", TScriptValue::Date(0.5), "12:00:00"},
        {"[x #bno,yes]", true, "yes"},
        {"[x #n%2.2f]", "no number", "no number"},
        {"a[x]b", TScriptValue::Null(), "ab"},
        {"[f(a[1], '] #n')]!", 1, "1!"},
        {"[] [open", 1, "[] [open"}};
    for (const auto& row : cases) {
        const QString shown = TExpressionText(std::get<0>(row))
                                  .Expanded([&](const TExpressionText::TPart& part, size_t) {
                                      return FormatReportValue(
                                          std::get<1>(row), part.Format.value_or(TDisplayFormat()),
                                          TScriptLocale::Neutral());
                                  });
        EXPECT_EQ(shown, QString(std::get<2>(row)));
    }
}

TEST(RichText, AnOffersIntroduction) {
    const TParagraphs text = ReadRtf(
        uR"({\rtf1\ansi\ansicpg1252\deff0{\fonttbl{\f0\fcharset238 Times New Roman;}{\f1\fcharset2 Symbol;}}
{\colortbl ;\red255\green0\blue0;}{\*\generator Writer;}{\info{\title Hidden}}\uc1
\pard\qc\b\fs24 Ofert\'e3\b0  de pre\u539?\par
\pard{\pntext\f1\'B7\tab}{\*\pn\pnlvlblt{\pntxtb\'B7}}\fi-360\li720 {\cf1\i u\'bai} \{1\}\line doi\par})");
    ASSERT_EQ(text.size(), 2u);
    EXPECT_EQ(text[0].Text(), QString("Ofertă de preț"));
    EXPECT_EQ(text[0].Align, THAlign::Center);
    // \fs24 counts half points: 12 points are 16 units at 96 to the inch.
    EXPECT_EQ(text[0].Runs[0].Style, (TTextStyle{"Times New Roman", 16, TReportFont::Bold}));
    EXPECT_EQ(text[0].Runs[1].Style.Style, 0);
    EXPECT_EQ(text[1].Text(), QString("•\tuşi {1}\ndoi"));

    // The bullet hangs before the text, whose lines begin at the indent.
    const TTextLines lines = LayOutText({text[1]}, {300});
    ASSERT_EQ(lines.size(), 2u);
    // 720 twips are 48 units, and the first line starts 360 twips, or 24 units, before that.
    EXPECT_EQ(lines[0].Pieces[0].Left, 24);
    EXPECT_NEAR(lines[0].Pieces[1].Left, 48, 1e-6);
    EXPECT_EQ(lines[0].Pieces[1].Run.Style.Color, QColor(Qt::red));
    EXPECT_EQ(lines[1].Pieces[0].Left, 48);
}

TEST(TextLayout, JustifiedLinesFillTheWidthAndLongWordsAreBroken) {
    // The last word is wider than a whole line, so it has to be broken inside.
    const QString text = "one two three four five six seven " + QString(60, 'm');
    const TTextLines lines = LayOutText({{{{text, {}}}, THAlign::Block}}, {100});
    EXPECT_NEAR(lines.front().Width(), 100, 1e-6);
    QString joined;
    for (const TTextLine& line : lines) {
        EXPECT_LE(line.Width(), 100.02);
        joined += line.Source;
    }
    // The sources of the lines add up to the paragraph and its end, so breaking loses no
    // character, not even spaces.
    EXPECT_EQ(joined, text + '\n');
}

} // namespace
