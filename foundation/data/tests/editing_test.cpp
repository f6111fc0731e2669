#include "foundation/data/editing.h"
#include "foundation/data/field_values.h"
#include "foundation/data/tests/data_for_tests.h"
#include "platform/testing/print.h"

#include <gtest/gtest.h>

namespace {

const TFieldDefs Columns{{"Cod", TFieldKind::Int32},
                         {"Denumire", TFieldKind::WideString, 20},
                         {"Ascuns", TFieldKind::String, 1}};

std::unique_ptr<TZDClientDataSet> Articles() {
    return TableForTests(Columns,
                         {{1, "toc", ""}, {2, "ramă", "X"}, {3, "toc", {}}, {4, "prag", {}}});
}

} // namespace

TEST(FieldValues, MissingAndEmptyFieldsReadAsTheDefault) {
    auto table = Articles();
    table->Locate("Cod", 3);
    EXPECT_EQ(CitesteCampString(*table, "denumire", "?"), QString("toc"));
    EXPECT_EQ(CitesteCampString(*table, "Missing", "?"), QString("?"));
    EXPECT_EQ(CitesteCampInteger(*table, "Cod", 7), 3);
    EXPECT_EQ(CitesteCampInteger(*table, "Ascuns", 7), 7);
    EXPECT_EQ(CitesteCampFloat(*table, "Missing", 2.5), 2.5);
    EXPECT_FALSE(CitesteCampBoolean(*table, "Ascuns", true));
    EXPECT_TRUE(CitesteCampBoolean(*table, "Missing", true));
    table->Locate("Cod", 2);
    EXPECT_TRUE(CitesteCampBoolean(*table, "Ascuns"));
}

TEST(Editing, ACopyTakesTheRowAsItWasBefore) {
    auto table = Articles();
    table->Locate("Cod", 2);
    DubleazaInregistrare(*table, {{"Denumire", "ramă veche"}});
    EXPECT_EQ(table->State(), TDataSetState::Insert);
    table->FieldByName("Cod").SetValue(5);
    table->Post();
    EXPECT_EQ(RowsAsText(*table),
              QStringList({"1|toc|", "2|ramă veche|X", "3|toc|", "4|prag|", "5|ramă|X"}));
}

TEST(Editing, ACopyThroughAnotherCursorLeavesTheRowCurrent) {
    auto table = Articles();
    TZDClientDataSet clone;
    clone.CloneCursor(*table, true);
    table->Locate("Cod", 2);
    AdaugaInregistrareCopie(*table, clone, {{"Cod", 5}, {"Ascuns", {}}});
    EXPECT_EQ(table->FieldByName("Cod").AsInteger(), 2);
    EXPECT_EQ(RowsAsText(*table).last(), QString("5|ramă|"));
}

TEST(Editing, TheErrorOfAPostNamesTheFileOfTheTable) {
    auto table = Articles();
    table->AddIndex("Unic", "Cod", {}, true);
    table->SetIndexName("Unic");
    table->CachedFile.Path = "Articole.cds";
    table->First();
    PuneInEditare(*table);
    table->FieldByName("Cod").SetValue(4);
    try {
        SalveazaInregistrare(*table);
        FAIL();
    } catch (const EDatabaseError& error) {
        EXPECT_EQ(error.Message(), QString("Articole.cds: Key violation."));
        EXPECT_EQ(error.Kind(), EDatabaseError::TKind::KeyViolation);
    }
}

TEST(Editing, ARowThatHasTheValuesStaysCurrentAmongOthersWithThem) {
    auto table = Articles();
    table->Locate("Cod", 3);
    EXPECT_TRUE(LocalizeazaInregistrare(*table, "Denumire", {"toc"}));
    EXPECT_EQ(table->RecNo(), 3);
    EXPECT_TRUE(LocalizeazaInregistrare(*table, "Cod;Denumire", {2, "ramă"}));
    EXPECT_EQ(table->RecNo(), 2);
    EXPECT_FALSE(LocalizeazaInregistrare(*table, "Cod", {9}));
}

TEST(Editing, DistinctValuesLeaveTheTableAsItWas) {
    auto table = Articles();
    table->SetFilter("Cod > 1");
    table->SetFiltered(true);
    table->Locate("Cod", 3);
    EXPECT_EQ(IncarcaValoriDistincte(*table, "Denumire").Lines(),
              QStringList({"ramă", "toc", "prag"}));
    EXPECT_EQ(IncarcaValoriDistincte(*table, "Denumire", "Cod < 4", true, "Ascuns").Lines(),
              QStringList({"", "toc"}));
    EXPECT_EQ(table->FieldByName("Cod").AsInteger(), 3);
    EXPECT_EQ(table->RecordCount(), 3);
}
