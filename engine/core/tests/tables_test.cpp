/*
 * Checks the listing tables against what other code relies on: how many columns they have, which
 * rows they refuse, how they sort, and what emptying them leaves behind. The tests build a fresh
 * TDateList around a small function that supplies the sorting setting, fill tables through AddRow
 * and read a column back as one line of text. Row order matters in that text, so it shows which
 * index is in force.
 */
#include "engine/core/tables/listing_tables.h"
#include "engine/core/tables/working_tables.h"
#include "platform/testing/print.h"

#include <gtest/gtest.h>

namespace {

void AddRow(TDataSet& table, const QVariantMap& values) {
    table.Append();
    // Columns that the map doesn't name keep what Append gave them.
    for (const auto& [name, value] : values.asKeyValueRange())
        table.FieldByName(name).SetValue(value);
    table.Post();
}

// Moves the table's cursor and leaves it at the end, so a caller that needs a particular row must
// go there again.
QString ColumnText(TDataSet& table, const QString& column) {
    QStringList texts;
    for (table.First(); !table.Eof(); table.Next())
        texts << table.FieldByName(column).AsString();
    return texts.join(' ');
}

TEST(ListingTables, HaveTheColumnsThatFilesAndTemplatesKnow) {
    TDateList tables([] { return 1; });
    const struct {
        TDataSet& Table;
        int Count, Number;
        QString Name;
    } cases[] = {{tables.cdsConsumElmPart, 72, 58, "PozitieFerUsa"},
                 {tables.cdsDimDebGen, 334, 220, "OptiPtConsumO9"},
                 {tables.cdsFormarePretAcc, 41, 7, "Pozitie"},
                 {tables.cdsListaFerUsi, 155, 82, "ParamPerformanta20"},
                 {tables.cdsListareDimDebGen, 164, 88, "DenO9"},
                 {tables.cdsListaSuduriEx3, 116, 81, "BndVert1_Cod"},
                 {tables.cdsDimGeam, 67, 67, "ListaAccScriptIndex"},
                 {tables.cdsBarlux, 158, 158, "ExDebInOpti"},
                 {tables.cdsProfileExOpti, 92, 92, "NrUnicProfil"},
                 {tables.cdsEticBarlux, 160, 160, "ExDebInOpti"},
                 {tables.cdsEticExOpti, 140, 140, "LabelVal9"}};
    for (const auto& test : cases) {
        // A wrong count ends the test here, before Field is asked for an index that may not exist.
        ASSERT_EQ(test.Table.FieldCount(), test.Count);
        // Number counts from 1 and Field from 0, so 58 reads Field(57).
        EXPECT_EQ(test.Table.Field(test.Number - 1).Name(), test.Name);
    }
    EXPECT_EQ(tables.ReportSources().size(), 36u);
    EXPECT_EQ(ColumnText(tables.cdsUserTable1, "A"), "0");
}

TEST(ListingTables, AConsumedArticleStandsOnceInEachPosition) {
    TDateList tables([] { return 1; });
    for (TDataSet* table : {&tables.cdsConsum, &tables.cdsConsumPart}) {
        AddRow(*table, {{"Pozitie", 1}, {"Cod_Mag", "A"}});
        AddRow(*table, {{"Pozitie", 2}, {"Cod_Mag", "A"}});
        // Position and article together must be unique: the same article at position 2 was
        // accepted, while its second row at position 1 is refused.
        EXPECT_THROW(AddRow(*table, {{"Pozitie", 1}, {"Cod_Mag", "A"}}), EDatabaseError);
    }
}

TEST(ListingTables, OrdersFollowTheSettingAndLongPiecesComeFirst) {
    int sorting = 1;
    // The setting is captured by reference, so later changes to the variable reach the tables.
    TDateList tables([&] { return sorting; });
    TZDClientDataSet& pieces = tables.cdsDimDebGen;
    AddRow(pieces, {{"FisierComanda", "a"}, {"OrdineCampSup", "2"}, {"LungO", 500}});
    AddRow(pieces, {{"FisierComanda", "a"}, {"OrdineCampSup", "2"}, {"LungO", 900}});
    // Under setting 1 the file decides first, so both rows of "a" precede "b"; under setting 5
    // OrdineCampSup does, which puts 700 in front. In both cases 900 comes before 500.
    AddRow(pieces,
           {{"FisierComanda", "b"}, {"OrdineCampSup", "1"}, {"LungO", 700}, {"OptiPtConsum", 2}});
    pieces.SetIndexName("IndexPrelucrareOtel");
    EXPECT_EQ(ColumnText(pieces, "LungO"), "900 500 700");

    sorting = 5;
    tables.SeteazaIndex_cdsDimDebGen();
    pieces.SetIndexName("IndexPrelucrareOtel");
    EXPECT_EQ(ColumnText(pieces, "LungO"), "700 900 500");
    for (sorting = 1; sorting <= 5; ++sorting)
        EXPECT_NO_THROW(tables.SeteazaFiltruSiIndexTabeleListare()) << sorting;

    // The only such value given so far is the 2 of the third row, and it doesn't count; a 1 in the
    // O7 column alone is enough for true.
    EXPECT_FALSE(cdsDimDebGen_OptiPtConsum(pieces));
    AddRow(pieces, {{"OptiPtConsumO7", 1}});
    EXPECT_TRUE(cdsDimDebGen_OptiPtConsum(pieces));
}

TEST(ListingTables, EmptyingKeepsTheOptimisationAndUnlinksIt) {
    TDateList tables([] { return 1; });
    AddRow(tables.cdsListaFerUsi, {{"Pozitie", 1}});
    AddRow(tables.cdsBarlux, {{"Ordine", 2}});
    // The master row has position 1 and the detail row 2, so the link hides that row. Counting one
    // record afterwards proves both that it was kept and that the link is gone.
    tables.cdsBarlux.SetMaster(&tables.cdsListaFerUsi, "Pozitie", "Ordine");
    ASSERT_TRUE(tables.cdsBarlux.IsEmpty());
    tables.GolesteTabeleListare();
    EXPECT_TRUE(tables.cdsListaFerUsi.IsEmpty());
    EXPECT_EQ(tables.cdsBarlux.RecordCount(), 1);
}

} // namespace
