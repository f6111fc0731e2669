#include "engine/catalogue/filtered_dataset.h"
#include "foundation/data/tests/data_for_tests.h"
#include "platform/base/errors.h"
#include "platform/testing/print.h"

#include <gtest/gtest.h>

namespace {

/// Has the text columns A and B.
struct TListTable : TCNCClientDataSet {
    explicit TListTable(const QList<QVariantList>& rows) {
        OpenCopyOf(
            *TableForTests({{"A", TFieldKind::WideMemo}, {"B", TFieldKind::WideMemo}}, rows));
    }
};

TEST(FilteredDataSet, FindsWholeItemsOfAList) {
    const struct {
        QString Text;
        TCriteriiFiltru Criterion;
        bool Found;
    } cases[] = {
        {"<A>\r\n<AB>", {"A", "AB"}, true},
        {"<A>\r\n<AB>", {"A", "B"}, false},
        {"AB\r\nA", {"A", "A"}, true},
        {"A\r\nAB", {"A", "B", false}, true},
        {"<A>", {"A", "A", true, false, "\r\n", "\r\n"}, false},
        {"  A  \r\nB", {"A", "A"}, true},
        {"A", {"A", "a"}, false},
        {"A\r\n12", {"A", QVariantList{7, 12}}, true},
        {"A", {"A", QVariantList{}}, false},
        {"A", {"A", ""}, false},
        {" ", {"A", ""}, true},
        {" ", {"A", "A"}, false},
        {" ", {"A", "A", true, true}, true},
        {"A", {"Missing", "A", true, true}, true},
    };
    for (const auto& [text, criterion, found] : cases) {
        EXPECT_EQ(TListTable({{text}}).ValoareInListaCRLF(criterion), found)
            << qPrintable(text + " / " + criterion.Value.toString());
    }
}

TEST(FilteredDataSet, FiltersByListsSidesDirectionsAndTextTogether) {
    TListTable table({{"1", "sus O"}, {"1", "ST V"}, {"2", "T h"}, {"1", "BALAMA"}, {"", "Jos"}});
    table.AdaugaLaFiltruPozitieSDSJ("B", ppSus, true);
    table.RefreshFiltru();
    EXPECT_EQ(RowsAsText(table), (QStringList{"1|sus O", "2|T h", "1|BALAMA"}));
    EXPECT_EQ(table.AdaugaLaFiltruListaCRLF({"A", "2"}), 0);
    EXPECT_EQ(RowsAsText(table), QStringList{"2|T h"});
    table.ModificaUltimulFiltruListaCRLF({"A", QStringList{"1", "2"}});
    table.AdaugaLaFiltruPozitieOV("B", ppORIZONTAL);
    EXPECT_EQ(RowsAsText(table), QStringList{"1|sus O"});
    table.SetFilter("A = '2'");
    EXPECT_TRUE(table.IsEmpty());

    table.ResetezaToateFiltrele();
    table.RefreshFiltru();
    EXPECT_EQ(table.RecordCount(), 5);
    EXPECT_TRUE(table.FieldStDrSusJosOK("Missing", ppDr));
    EXPECT_FALSE(table.FieldStDrSusJosOK("B", ppDr));
    EXPECT_THROW(table.ModificaUltimulFiltruListaCRLF({}), Exception);
    EXPECT_THROW(table.AdaugaLaFiltruPozitieOV("Missing", ppVERTICAL), EDatabaseError);
}

TEST(FilteredDataSet, LocatesByItemsAndNulls) {
    TListTable table({{"1\r\n2", "x"}, {"2\r\n3", ""}, {"2", {}}});
    const auto found = [&](const QString& fields, const QVariantList& values) {
        return table.LocateCRLF(fields, values) ? table.RecNo() : 0;
    };
    EXPECT_EQ(found("A;B", {"2", ""}), 2);
    EXPECT_EQ(found("A;B", {"2", QVariant()}), 3);
    EXPECT_EQ(found("A", {"9", "3"}), 2);
    EXPECT_EQ(found("A;B", {"3", "x"}), 0);
    EXPECT_TRUE(table.Eof());
}

} // namespace
