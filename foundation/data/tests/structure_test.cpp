#include "foundation/data/copying.h"
#include "foundation/data/structure.h"
#include "foundation/data/tests/data_for_tests.h"
#include "platform/base/files.h"
#include "platform/testing/print.h"

#include <QTemporaryDir>

#include <gtest/gtest.h>

namespace {

const TFieldDefs FirstColumns{{"Cod", TFieldKind::Int32}, {"Denumire", TFieldKind::String, 20}};

QStringList Names(const TDataSet& table) {
    QStringList names;
    for (int i = 0; i < table.FieldCount(); ++i)
        names.append(table.Field(i).Name());
    return names;
}

} // namespace

TEST(Structure, AnAddedColumnFillsAlsoTheRowsThatAreHidden) {
    auto table = TableForTests(FirstColumns, {{1, "toc"}, {2, "prag"}});
    table->SetFilter("Cod = 2");
    table->SetFiltered(true);
    EXPECT_TRUE(AdaugaCampCDS(*table, {"Vizibil", TFieldKind::String, 1}, "cod", "X"));
    EXPECT_FALSE(AdaugaCampCDS(*table, {"VIZIBIL", TFieldKind::Int32}));
    EXPECT_EQ(Names(*table), QStringList({"Cod", "Vizibil", "Denumire"}));
    table->SetFiltered(false);
    EXPECT_EQ(RowsAsText(*table), QStringList({"1|X|toc", "2|X|prag"}));
    EXPECT_EQ(table->ChangeCount(), 0);
}

TEST(Structure, ColumnsChangeTheirSizeAndKindAndGo) {
    auto table = TableForTests(FirstColumns, {{1, "toc"}, {2, "prag"}});
    EXPECT_TRUE(ModificaDimensiuneCampCDS(*table, "Denumire", 150));
    EXPECT_FALSE(ModificaDimensiuneCampCDS(*table, "Denumire", 150));
    EXPECT_TRUE(ModificaTipCampuriCDS(*table, {"Cod"}, TFieldKind::WideString, 10));
    EXPECT_EQ(table->FieldByName("Cod").Kind(), TFieldKind::WideString);
    EXPECT_EQ(RowsAsText(*table), QStringList({"1|toc", "2|prag"}));
    EXPECT_TRUE(StergeCampCDS(*table, "denumire"));
    EXPECT_FALSE(StergeCampCDS(*table, "denumire"));
    EXPECT_EQ(RowsAsText(*table), QStringList({"1", "2"}));
}

TEST(Structure, TextsBecomeUnicodeButForCodesAndMarks) {
    const QTemporaryDir folder;
    const QString fileName = folder.filePath("Oferte.cds");
    auto table = TableForTests({{"Denumire", TFieldKind::String, 20},
                                {"Obs", TFieldKind::Memo},
                                {"IDUnicOferta", TFieldKind::String, 20},
                                {"Vizibil", TFieldKind::String, 1}},
                               {{"fereastra", "toc", "A1", "X"}});
    EXPECT_TRUE(ConvertesteCDSLaUnicode(*table, fileName));
    TZDClientDataSet written;
    written.LoadFromFile(fileName);
    EXPECT_EQ(written.FieldByName("Denumire").Kind(), TFieldKind::WideString);
    EXPECT_EQ(written.FieldByName("Obs").Kind(), TFieldKind::WideMemo);
    EXPECT_EQ(written.FieldByName("IDUnicOferta").Kind(), TFieldKind::String);
    EXPECT_EQ(written.FieldByName("Vizibil").Kind(), TFieldKind::String);
    EXPECT_EQ(RowsAsText(written), QStringList("fereastra|toc|A1|X"));
    EXPECT_FALSE(ConvertesteCDSLaUnicode(written, fileName));
}

TEST(Copying, TheWholeTableOrWhatItShows) {
    auto source = TableForTests(FirstColumns, {{1, "toc"}, {2, "prag"}});
    source->SetFilter("Cod = 2");
    source->SetFiltered(true);
    TZDClientDataSet whole, shown;
    CopiazaCDS(whole, *source);
    EXPECT_EQ(RowsAsText(whole), QStringList({"1|toc", "2|prag"}));
    CopiazaStructuraSiDateCDS(shown, *source);
    EXPECT_EQ(RowsAsText(shown), QStringList("2|prag"));
}

TEST(Copying, RowsTakeTheValuesOfTheColumnsThatBothHave) {
    auto source = TableForTests(FirstColumns, {{1, "toc"}, {2, "prag"}});
    auto target =
        TableForTests({{"Pret", TFieldKind::Float}, {"COD", TFieldKind::Float}}, {{9.5, 9}});
    CopiazaInregistrariDupaNume(*target, *source);
    EXPECT_EQ(RowsAsText(*target), QStringList({"|1", "|2"}));
}
