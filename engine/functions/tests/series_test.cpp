/*
 * Checks how the engine picks sub-series, separators and predefined shapes for a series, and how
 * it numbers rack compartments, finds machine files and copies table rows. Tests on the Series
 * fixture write rows, settings or files into its engine before they ask, so each expectation sees
 * the changes made above it. The other tests use small tables in memory or a temporary folder.
 */
#include "engine/core/settings/settings.h"
#include "engine/functions/production.h"
#include "engine/functions/series.h"
#include "engine/functions/tables.h"
#include "engine/functions/tests/sample_series.h"
#include "platform/base/files.h"

namespace {
using Series = TSampleSeriesTest;
} // namespace

TEST_F(Series, SubSeriesAreOfferedByZoneAndMarks) {
    Engine.AddRows("SetariSeriiProfile.cds", "SerieProfile: Brădet 70\n"
                                             "| SubSerie | ZoneOf | ExVizualizare | GalerixLite |\n"
                                             "| Abroad   | B      |               |             |\n"
                                             "| Hidden   |        | X             | X           |\n"
                                             "| Light    | AB     |               | X           |");
    // Zone A rules out Abroad, which is offered in B alone. Light names both zones, and Hidden
    // passes because an empty zone sets no limit.
    Engine.SetariOV().SetZoneOfertare("A");
    const auto names = [&](const TOptiuniSubSerii& options) {
        return LinesOf(SubSeriiLaSeria(Engine, SamplePvcSeries, options));
    };
    EXPECT_EQ(names({}), "Hidden|Light|Standard|Thermo");
    EXPECT_EQ(names({.ExVizualizare = true, .GalerixLite = true}), "Light");
    EXPECT_EQ(names({.Filtru1 = "PVC"}), "Standard|Thermo");
    EXPECT_TRUE(SerieSiSubSerieZoneOfOK(Engine, SamplePvcSeries, "Hidden"));
    EXPECT_FALSE(SerieSiSubSerieVizibila(Engine, SamplePvcSeries, "Hidden"));
    EXPECT_FALSE(SerieSiSubSerieVizibila(Engine, SamplePvcSeries, "Abroad"));
    EXPECT_FALSE(SerieSiSubSerieVizibila(Engine, SamplePvcSeries, "Thermo", true));
    EXPECT_TRUE(SerieSiSubSerieVizibila(Engine, SamplePvcSeries, "Light", true));
    // A mark on the series itself outweighs its sub-series: Light, visible a line earlier, is now
    // hidden.
    Engine.ChangeRows("SeriiProfile.cds", "Cod='B70'", {{"Ascuns", "X"}});
    EXPECT_FALSE(SerieSiSubSerieVizibila(Engine, SamplePvcSeries, "Light"));
}

TEST_F(Series, TheNearestSeparatorCounts) {
    Engine.SetariOV().ConsumSiOferta_edtSeparCodCodCul = "/";
    // An empty separator in the table's row still counts as an answer, so the series' own "-" is
    // not reached.
    EXPECT_EQ(SeparCodCodCul(Engine, SmallTable("SeparatorCodCul", {{""}}).get(), SamplePvcSeries),
              "");
    EXPECT_EQ(SeparCodCodCul(Engine, nullptr, SamplePvcSeries), "-");
    EXPECT_EQ(SeparCodCodCul(Engine, nullptr, "Gone"), "/");
    EXPECT_EQ(PrImgFileName("P1", "C:\\D", ""), "C:\\D\\P1.png");
    EXPECT_EQ(PrImgFileName("P1", "C:\\D\\", ""), "C:\\D\\P1.png");
}

TEST_F(Series, PredefinedShapesThatASubSeriesAccepts) {
    Engine.ChangeRows("SetariSeriiProfile.cds", "SubSerie='Thermo'",
                      {{"FormePredefAcceptate", "test\\round"}});
    Engine.DateCache().SaveFile("FormePredef\\Test\\Round.cfu", "x");
    Engine.DateCache().SaveFile("FormePredef\\Test.cfu", "x");
    EXPECT_EQ(LinesOf(GetListaFormePredef(Engine, SamplePvcSeries, "Thermo", true)), "Test\\Round");
    EXPECT_TRUE(GetListaFormePredef(Engine, {}, {}, false).Contains("Test"));
    EXPECT_TRUE(GetListaFormePredef(Engine, SamplePvcSeries, "Gone", false).IsEmpty());
    EXPECT_EQ(AdaugaExtensieCFUDacaAsaExistaFisierul(Engine, "Test"), "Test.cfu");
    EXPECT_EQ(AdaugaExtensieCFUDacaAsaExistaFisierul(Engine, "Gone"), "Gone");
}

TEST(Racks, PiecesFillCompartmentsLineByLine) {
    const auto place = [](int columns, int lines, int number, const char* side = "St",
                          const char* type = "Cercevea") {
        const auto saw = SmallTable(
            "#ColoaneRastel #LiniiRastel DubleazaColoaneSertar #ColoaneRastel_Toc #LiniiRastel_Toc "
            "DubleazaColoaneSertar_Toc",
            {{columns, lines, "X", 2, 2}});
        const TSertarCarucior found = GenereazaSertarCarucior(saw.get(), number, side, type);
        return QString("%1/%2").arg(found.Carucior).arg(found.Sertar).toStdString();
    };
    EXPECT_EQ(place(4, 3, 1), "1/1A");
    // Four columns by three lines make 12 compartments, so piece 12 closes the first cart and
    // piece 13 opens the second.
    EXPECT_EQ(place(4, 3, 12), "1/3D");
    EXPECT_EQ(place(4, 3, 13), "2/1A");
    EXPECT_EQ(place(5, 1, 7), "2/B");
    EXPECT_EQ(place(1, 5, 7), "2/2");
    EXPECT_EQ(place(4, 3, 7, "Sus"), "1/2C--");
    // "Toc" reads its own columns: 2 by 2 gives 4 places, so piece 7 is the third in cart 2, at
    // 2A. No doubling is set there, so the dashes are absent.
    EXPECT_EQ(place(4, 3, 7, "Sus", "Toc"), "2/2A");
    EXPECT_EQ(place(0, 3, 7), "0/");
    EXPECT_EQ(place(4, 3, 0), "0/");
}

TEST(MachineFiles, AreListedWithTheirFolders) {
    const QTemporaryDir root;
    for (const char* file : {"CNC/Saw1/a.NCX", "CNC/Saw1/b.txt", "CNC/Mill/c.ncx"})
        ReplaceFile(root.filePath(file), "x");
    EXPECT_EQ(LinesOf(CautaFisiereCNC(root.path() + '/', "CNC", "saw*", "*.ncx")),
              "CNC\\Saw1\\a.NCX");
}

TEST(Tables, CopyingPassesOverKnownValuesAndColumns) {
    const auto target = SmallTable("Cod Nume", {{"A", "old"}});
    CopiazaDinCDS(
        *SmallTable("Alt Nume Cod", {{"1", "new", "A"}, {"2", "b", "B"}, {"3", "c", "B"}}), *target,
        "Cod");
    // A keeps its old name because its key is known. Of the two B rows the first wins, since the
    // second finds the key already there.
    EXPECT_EQ(RowsAsText(*target), (QStringList{"A|old", "B|b"}));
}
