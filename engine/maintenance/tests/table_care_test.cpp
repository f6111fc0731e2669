#include "engine/catalogue/catalogue_tables.h"
#include "engine/maintenance/price_list.h"
#include "engine/maintenance/table_care.h"
#include "engine/testing/test_engine.h"
#include "foundation/data/structure.h"
#include "platform/testing/print.h"
#include "samples/catalogue/packing/table_text.h"

#include <gtest/gtest.h>

namespace {

std::unique_ptr<TZDClientDataSet> TableWith(const QString& file, const QString& rows) {
    auto table = NewCatalogueTable(file);
    AppendRowsOfText(*table, rows);
    return table;
}

QStringList ValuesOf(TDataSet& table, const QString& columns) {
    QStringList rows;
    for (table.First(); !table.Eof(); table.Next()) {
        QStringList values;
        for (const QString& name : columns.split(' '))
            values << table.FieldByName(name).AsString();
        rows << values.join('|');
    }
    return rows;
}

TEST(TableCare, TheListOfSetsFollowsTheHardwareTable) {
    const auto hardware = TableWith(
        "Feronerie.cds", "|SetF|FU|\n|A|Fereastra|\n|A|Fereastra|\n|B|Usa|\n|C|?|\n|D|Usa|");
    const auto list = TableWith("ListaSeturi.cds", "|SetF|FU|\n|D|Usa|\n|Gone|Usa|");
    EXPECT_TRUE(ActualizeazaContinutTabel_ListaSeturi(*list, *hardware));
    EXPECT_EQ(ValuesOf(*list, "SetF VizibilLaFereastra VizibilLaUsa VizibilLaUsaBalcon"),
              (QStringList{"C|||", "A|X||X", "B||X|", "D|||"}));
    EXPECT_FALSE(ActualizeazaContinutTabel_ListaSeturi(*list, *hardware));
}

TEST(TableCare, EachSetIsNumberedFromOne) {
    const auto hardware = TableWith(
        "Feronerie.cds", "|SetF|NrCrt|Cod_Mag|\n|B|9|x|\n|A|7|c|\n|A|1001|d|\n|A|5|b|\n|A|5|a|");
    RenumeroteazaUnicSeturileDeFeronerie(*hardware);
    EXPECT_EQ(ValuesOf(*hardware, "SetF NrCrt Cod_Mag"),
              (QStringList{"A|1|a", "A|2|b", "A|3|c", "A|1001|d", "B|1|x"}));
}

TEST(TableCare, EachSubSeriesGetsEachTypology) {
    const auto settings = TableWith("SetariSeriiProfile.cds",
                                    "|SerieProfile|SubSerie|\n|O'Neil|A|\n|O'Neil|B|\n|Other|C|");
    const auto parameters =
        TableWith("ParamPerformanta.cds", "CodTipologie: 4\nSubSerie: B\nP0: C4");
    EXPECT_TRUE(VerificaTabelParamPerformanta(*parameters, *settings, "O'Neil"));
    EXPECT_FALSE(VerificaTabelParamPerformanta(*parameters, *settings, "O'Neil"));
    const QStringList rows = ValuesOf(*parameters, "CodTipologie SubSerie Tipologie P0");
    EXPECT_EQ(rows.size(), 48);
    EXPECT_EQ(rows.filter("C4"), (QStringList{"4|B||C4", "4|A|Usa balcon cu toc inchis|C4"}));
    EXPECT_TRUE(rows.contains("24|B|Usa pivotanta vertical|"));
    EXPECT_EQ(settings->RecordCount(), 3);
}

TEST(PriceList, PricesGoOutAndComeBack) {
    TTestEngine engine;
    TFolderCache& cache = engine.DateCache();
    const auto prices = GenereazaTabelExportPreturiComplet(cache);
    const auto reprice = [&](const QString& columns, const QVariantList& key, double price) {
        ASSERT_TRUE(prices->Locate(columns, key));
        prices->Edit();
        prices->FieldByName("Pret").SetValue(price);
        prices->Post();
    };
    reprice("Cod_Mag;CategoriePretBaza", {"B70.101", "Color"}, 100);
    EXPECT_NEAR(prices->FieldByName("PretFinal").AsFloat(), 6.72 * 0.9, 1e-9); // less the discount
    reprice("Cod_Mag;TabelSursa", {"4-16-4 LowE", "TipuriUmplutura.cds"}, 101);
    reprice("Cod_Mag;CategorieCuloare", {"SI.18", "Color"}, 102);
    const QStringList expected = ValuesOf(*prices, "TabelSursa Cod_Mag Denumire Pret Valuta");
    AppendRowsOfText(*prices, "|TabelSursa|Cod_Mag|\n|None.cds|F4|\n|Umpluturi.cds|None|");

    EXPECT_EQ(PreiaPreturiDinTabelComplet(cache, *prices), expected.size());
    EXPECT_EQ(ValuesOf(*GenereazaTabelExportPreturiComplet(cache),
                       "TabelSursa Cod_Mag Denumire Pret Valuta"),
              expected);

    StergeCampCDS(*prices, "CategoriePretFlt");
    EXPECT_THROW(PreiaPreturiDinTabelComplet(cache, *prices), EDatabaseError);
}

} // namespace
