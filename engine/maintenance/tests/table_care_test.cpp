#include "engine/catalogue/catalogue_tables.h"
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

} // namespace
