/*
 * Reads short texts into a table with a column of several kinds each: limited text, memo, whole
 * number, real number and nested table. The tests compare the rows that come out, look into a
 * nested table, and check that a mistake is told with its line.
 */
#include "foundation/data/packets.h"
#include "foundation/data/tests/data_for_tests.h"
#include "platform/base/errors.h"
#include "platform/testing/print.h"
#include "samples/catalogue/packing/table_text.h"

#include <gtest/gtest.h>

namespace {

std::unique_ptr<TZDClientDataSet> TableOfText(const QString& text) {
    auto table = TableForTests({{"Cod", TFieldKind::WideString, 3},
                                {"Functii", TFieldKind::WideMemo},
                                {"RGB", TFieldKind::Int32},
                                {"Pret", TFieldKind::Float},
                                {"ClasaVant", TFieldKind::Blob}},
                               {});
    AppendRowsOfText(*table, text);
    return table;
}

TEST(TableText, ParagraphsAndGridsBecomeRows) {
    // The text is indented with the program, so this also tests that a common indentation is taken
    // off while the deeper one of "x: 1" stays.
    const auto table = TableOfText(R"(
        # first
        Cod: A
        Functii:
            begin
              x: 1

            end
        RGB: #010203

        Pret: 2
        | Cod | Functii | Pret |
        | B   | p\nq    |      |
        # between
        |     |         | 3    |
    )");
    // #010203 is stored as 3 * 65536 + 2 * 256 + 1 = 197121. The empty Pret of row B takes the 2
    // from above the grid, and the last row has its own 3.
    EXPECT_EQ(RowsAsText(*table),
              (QStringList{"A|begin\r\n  x: 1\r\n\r\nend|197121||", "B|p\r\nq||2|", "|||3|"}));
    // A text column without a value holds '' and can be found by it. Locate also moves to that
    // row, the third, which the next check reads.
    EXPECT_TRUE(table->Locate("Cod", ""));
    EXPECT_TRUE(table->FieldByName("RGB").IsNull());
}

TEST(TableText, AColumnMayHoldATable) {
    const auto table =
        TableOfText("ClasaVant:\n  X0: 5\n  | ClasaVant |\n  | 2 |\n  | 3 |\nCod: A");
    const auto nested = CDSDinCampBlob(table->FieldByName("ClasaVant"));
    // The X0 above the inner grid goes into both of its rows. "Cod: A" may follow that grid
    // without a blank line, since the grid belongs to the indented value.
    ASSERT_TRUE(nested->Locate("ClasaVant;X0", {3, 5}));
    EXPECT_EQ(nested->RecordCount(), 2);
    EXPECT_EQ(table->FieldByName("Cod").AsString(), "A");
}

TEST(TableText, AMistakeIsToldWithItsLine) {
    // Lines count from 1 in the whole text, blank ones and those of a nested table included, as
    // the last case shows.
    const std::pair<QString, QString> cases[] = {
        {"Cod: A\nPrice: 1", "2: The table has no column \"Price\""},
        {"Pret: 1,5", "1: \"1,5\" is no value for Pret"},
        {"RGB: 1.5", "1: \"1.5\" is no value for RGB"},
        {"Cod: ABCD", "1: Cod takes at most 3 letters"},
        {"Cod: A\nCod: B", "2: Cod is given twice"},
        {"Cod", "1: \"Column: value\" was expected"},
        {"| Cod |\n| A | B |", "2: 2 cells for 1 columns"},
        {"| Cod |\n|", "2: A line of a grid ends with |"},
        {"| Cod |\n| A |\nPret: 1", "3: A blank line must follow a grid"},
        {"\nClasaVant:\n  X0: wide", "3: \"wide\" is no value for X0"},
    };
    for (const auto& [text, message] : cases) {
        try {
            TableOfText(text);
            // Reached just when the text was accepted by mistake.
            ADD_FAILURE() << qPrintable(text);
        } catch (const EFormatError& error) {
            EXPECT_EQ(error.Message(), message);
        }
    }
}

} // namespace
