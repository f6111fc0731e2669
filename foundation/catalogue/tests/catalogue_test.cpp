/*
 * Checks the catalogue's helpers on small tables held in memory. The rows are chosen so that each
 * expected list shows which rule kept or dropped a row: a mark, an empty name, a null or a zone.
 * Where a helper moves the cursor or sets a filter, the state in which it leaves the table is
 * checked too.
 */
#include "foundation/catalogue/code_names.h"
#include "foundation/catalogue/colour_table.h"
#include "foundation/catalogue/price_table.h"
#include "foundation/catalogue/weight_diagram.h"
#include "foundation/data/tests/data_for_tests.h"
#include "platform/testing/print.h"

#include <gtest/gtest.h>

TEST(ListaCodDen, RowsStandByTheirNamesAndVisibleOnesApart) {
    auto table =
        TableForTests({{"Cod", TFieldKind::WideString, 10},
                       {"Denumire", TFieldKind::WideString, 20},
                       {"RGB", TFieldKind::Int32},
                       {"Vizibil", TFieldKind::String, 1}},
                      {{"Z", "Alb", 255, "X"}, {"A", "Verde", 0, ""}, {"N", "Gri", {}, "X"}});
    TListaCodDen list;
    list.RefaceListaCodDen(*table);
    // By name the rows stand as Alb, Gri, Verde, which gives the codes Z, N, A.
    EXPECT_EQ(list.ListaCod().Lines(), QStringList({"Z", "N", "A"}));
    EXPECT_EQ(list.ListaDenVizibil().Lines(), QStringList({"Alb", "Gri"}));
    // Alb keeps its 255; the null of Gri and the 0 of Verde both become −1.
    EXPECT_EQ(list.ListaCulori(), std::vector<int>({255, -1, -1}));
    EXPECT_EQ(list.IntoarceDenumire("A"), QString("Verde"));
    EXPECT_EQ(list.IntoarceDenumire("B"), QString());

    // Now the filter drops Verde altogether, and without a column for visibility the visible lists
    // stay empty. The table counts 3 rows again afterwards because its own filter is put back.
    list.CampVizibil.clear();
    list.FiltruVizibil = "Vizibil='X'";
    list.RefaceListaCodDen(*table);
    EXPECT_EQ(list.ListaCod().Lines(), QStringList({"Z", "N"}));
    EXPECT_TRUE(list.ListaCodVizibil().IsEmpty());
    EXPECT_EQ(table->RecordCount(), 3);

    // A table without columns can't be opened, so the two entries of the previous reading remain.
    TZDClientDataSet unusable;
    list.RefaceListaCodDen(unusable);
    EXPECT_EQ(list.ListaCod().Count(), 2);
}

namespace {

// Ascuns is marked as excluded, Stejar has no RGB, only Nuc lies in zone B, and the last row has
// no name. The codes fall from row to row, so an order by code differs from that of the rows.
std::unique_ptr<TZDClientDataSet> Colours() {
    return TableForTests({{"Culoare", TFieldKind::WideString, 20},
                          {"CodCuloare", TFieldKind::WideString, 10},
                          {"RGB", TFieldKind::Int32},
                          {"ExVizualizare", TFieldKind::String, 1},
                          {"ZoneOf", TFieldKind::WideString, 20}},
                         {{"Alb", "9", 1, "", "A"},
                          {"Ascuns", "8", 2, "X", "A"},
                          {"Stejar", "7", {}, "", "A"},
                          {"Nuc", "6", 4, "", "B"},
                          {"", "5", 5, "", "A"}});
}

} // namespace

TEST(ListaCulori, HoldsWhatMayBeShownInTheOrderAskedFor) {
    auto table = Colours();
    // Must be current again at the end, although the listings move through the table in between.
    table->Locate("Culoare", "Stejar");
    const auto names = [&](const TOptiuniListaCulori& options) {
        QStringList result;
        for (const TCuloareCompleta& colour : ConstruiesteListaCulori(*table, options))
            result.append(colour.CuloareTrs);
        return result;
    };
    TOptiuniListaCulori options;
    EXPECT_EQ(names(options), QStringList({"Alb", "Nuc", "Stejar"}));
    options.Traduce = [](const QString& name) { return name == "Alb" ? QString("White") : name; };
    options.CuPrimaVida = true;
    // Sorting goes by the translated name: Alb came first, but as White it comes last.
    EXPECT_EQ(names(options), QStringList({"", "Nuc", "Stejar", "White"}));
    options.Sortare = TTipSortareCulori::CodCuloare;
    options.CuloriAcceptate = "Stejar\r\nAlb\r\nNuc";
    options.FiltruZone = "ZoneOf='A'";
    // Code 7 stands before 9, and the zone condition removes Nuc although its name is accepted.
    EXPECT_EQ(names(options), QStringList({"", "Stejar", "White"}));
    // Index 1 is Stejar, behind the empty colour; its null RGB is read as clAlb.
    EXPECT_EQ(ConstruiesteListaCulori(*table, options)[1].Cul.RGB, clAlb);
    EXPECT_EQ(table->FieldByName("Culoare").AsString(), QString("Stejar"));
}

TEST(ListaCulori, TheFirstVisibleColourBecomesCurrent) {
    auto table = Colours();
    // Ascuns comes first and is among the names, but it is excluded, so the search goes on to Nuc.
    EXPECT_TRUE(ExistaCuloareVizibila(*table, {"Ascuns", "Nuc"}));
    EXPECT_EQ(table->FieldByName("Culoare").AsString(), QString("Nuc"));
    EXPECT_FALSE(ExistaCuloareVizibila(*table, {"Ascuns"}));
}

TEST(TabelPretCuTaxe, IsEmptyAlsoTheSecondTime) {
    TZDClientDataSet table;
    // The second round begins with the row that the first one posted, and that row must be gone.
    for (int i = 0; i < 2; ++i) {
        InitTabelPretCuTaxe(table);
        EXPECT_TRUE(table.IsEmpty());
        table.Append();
        table.FieldByName("PretCuTaxe").SetValue(9.5);
        table.Post();
    }
}

TEST(DiagramaGreutate, TheAreaEndsAtTheFirstMissingCorner) {
    auto diagram = TableForTests({{"X0", TFieldKind::Int32},
                                  {"Y0", TFieldKind::Int32},
                                  {"X1", TFieldKind::Int32},
                                  {"Y1", TFieldKind::Int32},
                                  {"X2", TFieldKind::Int32},
                                  {"Y2", TFieldKind::Int32},
                                  {"X3", TFieldKind::Int32},
                                  {"Y3", TFieldKind::Int32}},
                                 {{0, 0, 1000, 0, 1000, 1000, 0, {}}});
    // Y3 is null, so three corners remain: (0, 0), (1000, 0) and (1000, 1000). The first point
    // lies inside this triangle, the second on its edge, and the third beyond the diagonal, where
    // only a fourth corner at (0, 1000) would take it in.
    EXPECT_TRUE(PunctInPoligonDinCampuri(*diagram, 900, 100));
    EXPECT_TRUE(PunctInPoligonDinCampuri(*diagram, 500, 0));
    EXPECT_FALSE(PunctInPoligonDinCampuri(*diagram, 100, 900));
}
