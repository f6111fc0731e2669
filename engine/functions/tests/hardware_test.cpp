/*
 * Checks how hardware is chosen for a sash: the rows of a set, the default columns, the groups,
 * brands and sets on offer, and the keeps that go with a locking piece. The set-row and
 * default-column tests need no engine and work on small tables alone. The catalogue tests first
 * change rows through the engine and then query it, so each expected list depends on the changes
 * made just before it. LinesOf and ColumnOf join values with a bar, so a leading bar stands for an
 * empty first entry.
 */
#include "engine/catalogue/filtered_dataset.h"
#include "engine/functions/hardware/hardware_catalogue.h"
#include "engine/functions/hardware/keeps.h"
#include "engine/functions/hardware/set_rows.h"
#include "engine/functions/tests/sample_series.h"

namespace {
using HardwareCatalogue = TSampleSeriesTest;
} // namespace

TEST(SetRows, AHandleIsFoundByLeafSideAndFace) {
    const auto set = SmallTable("TipArticol #Cantitate CanatInactiv Latura IntExt",
                                {{"Maner", 0, "", "St", "I"},
                                 {"Maner", 1, "X", "Maner", "I"},
                                 {"Maner", 1, "", "Maner", "IE"},
                                 {"Maner", 1, "", "Sus", "EI"},
                                 {"Broasca", 1}});
    // Record numbers start at 1, which leaves 0 free to mean that no row was found.
    const auto row = [&](bool found) { return found ? set->RecNo() : 0; };
    const auto sideOf = [](const QString& word) { return word == "Maner" ? ppSt : ppNu; };
    // Row 1 is passed over because its quantity is 0, and row 2 because it is marked for the
    // inactive leaf, so the active leaf gets row 3.
    EXPECT_EQ(row(LocateTipArticol_RO_Maner(*set, true)), 3);
    EXPECT_EQ(row(LocateTipArticol_RO_Maner(*set, false)), 2);
    // The word "Maner" in Latura gets its side from sideOf, here ppSt. "Sus" is understood without
    // it, since sideOf answers ppNu for that word and row 4 is still found for ppSus.
    EXPECT_EQ(row(LocateTipArticol_RO_Maner(*set, true, ppSt, sideOf)), 3);
    EXPECT_EQ(row(LocateTipArticol_RO_Maner(*set, true, ppSus, sideOf)), 4);
    EXPECT_EQ(row(LocateTipArticol_RO_Maner(*set, true, ppDr, sideOf)), 0);
    // Rows 3 and 4 both name the two faces, as IE and EI. For pieInt the search passes over row 3
    // and stops at row 4; for pieExt it takes row 3.
    EXPECT_EQ(row(LocateTipArticol_RO_ManerExt(*set, true, pieInt)), 4);
    EXPECT_EQ(row(LocateTipArticol_RO_ManerExt(*set, true, pieExt)), 3);
    EXPECT_EQ(row(LocateTipArticol_RO_ManerExt(*set, false, pieInt)), 0);
    EXPECT_EQ(row(LocateTipArticol_RO_ManerInt(*set, true, pieExt)), 3);
    EXPECT_EQ(row(LocateTipArticol_RO_CremonSauBroasca(*set, true)), 5);
    EXPECT_EQ(row(LocateTipArticol_RO_CremonSauBroasca(*set, false)), 0);
}

TEST(SetRows, IdsBecomeUnique) {
    const auto numbered = [](const QList<QVariantList>& rows, int greatest) {
        const auto set = SmallTable(
            "Cod #ID #CantitateInit #Sortare #NrCrt Latura Referinta Cota #CotaProcent", rows);
        EXPECT_EQ(SeteazaIDulInSetulDeFeronerie(*set), greatest);
        return ColumnOf(*set, "Cod") + ' ' + ColumnOf(*set, "ID");
    };
    // Rows are taken in the order A, B, C, D. A keeps 5; B repeats it, C has none and D is
    // negative, so they receive the next numbers after the greatest valid one: 6, 7 and 8.
    EXPECT_EQ(numbered({{"D", -3}, {"B", 5}, {"C"}, {"A", 5}}, 8), "A|B|C|D 5|6|7|8");
    // An id that is already unique stays, even out of order: A is numbered after the greatest, 9,
    // and becomes 10.
    EXPECT_EQ(numbered({{"A"}, {"B", 9}, {"C", 2}}, 10), "A|B|C 10|9|2");
    // With CantitateInit filled in, the repeated 7 is not kept by either row: B and C become 1 and
    // 2, and A follows with 3.
    EXPECT_EQ(numbered({{"A", 0, 0}, {"B", 7, 1}, {"C", 7, 2}}, 3), "A|B|C 3|1|2");
    // A set without rows answers -1; the blank is the separator between two empty columns.
    EXPECT_EQ(numbered({}, -1), " ");
}

TEST(DefaultHardware, ColumnsByKindOfSash) {
    using enum TFelCercevea::TForma;
    // A column for an arched or slanted shape is used if it exists and is filled. The empty Trapez
    // cell sends that sash back to OBX_FS, while an arched OS sash stays with OX_FS although
    // Bolta_OX_FS_M is filled.
    const auto row = SmallTable("Bolta_OBX_FS_M Trapez_OBX_FS_M Bolta_OX_FS_M", {{"Z", "", "Z"}});
    const std::pair<TFelCercevea, const char*> cases[] = {
        {{"OBD", "Fereastra", "UsaBalcon"}, "OBX_UBalconS"},
        {{.Deschidere = "OS", .ArePrag = true, .LangaStulp = true}, "OX_UStulpA"},
        {{"OD", "Fereastra", "Usa", true, true, false}, "OX_FStulpI"},
        {{.Deschidere = "OBS", .Forma = Bolta}, "Bolta_OBX_FS"},
        {{.Deschidere = "OBS", .Forma = Trapez}, "OBX_FS"},
        {{.Deschidere = "OS", .Forma = Bolta}, "OX_FS"},
    };
    for (const auto& [sash, columns] : cases)
        EXPECT_EQ(DeterminaCampDinSetariFeronerieImplicita(sash, *row), columns);
}

TEST_F(HardwareCatalogue, GroupsAndBrandsOfASubSeries) {
    Engine.AddRows("SetariFeronerieImplicita.cds",
                   "SerieProfile: Brădet 70\nSubSerie: Thermo\nGrupa: Secure");
    // Case, outer blanks and the trailing line break must not matter: the results below show the
    // names as "Secure" and "Zavora AL".
    Engine.ChangeRows("SetariSeriiProfile.cds", "SubSerie='Thermo'",
                      {{"GrupeFeroAcceptate", "secure"}, {"MarciFeroAcceptate", " zavora al\r\n"}});
    EXPECT_EQ(LinesOf(GrupeFeronerieLaSeria(Engine, SamplePvcSeries, "Standard", true)),
              "Standard");
    EXPECT_EQ(LinesOf(GrupeFeronerieLaSeria(Engine, SamplePvcSeries, "Thermo", false)),
              "Standard|Secure");
    EXPECT_EQ(LinesOf(GrupeFeronerieLaSeria(Engine, SamplePvcSeries, "Thermo", true)), "Secure");
    EXPECT_EQ(LinesOf(FurnizoriFeronerieLaSeria(Engine, SamplePvcSeries, "Thermo")), "|Zavora AL");
    EXPECT_EQ(LinesOf(FurnizoriFeronerieLaSeria(Engine, SamplePvcSeries, "Gone")), "");

    TDataSet& defaults = *Tables().cdsSetariFeronerieImplicita;
    // Thermo has no default row for the group Standard. The strict search must fail and the loose
    // one succeed, so the result is the opposite of the flag in both rounds.
    for (const bool strict : {true, false})
        EXPECT_NE(strict, cdsSetariFeronerieImplicita_Locate(defaults, SamplePvcSeries, "Thermo",
                                                             "Standard", strict));
}

TEST_F(HardwareCatalogue, SetsThatFitASash) {
    // French is now limited to Thermo, which makes it appear in the first list below.
    Engine.ChangeRows("B70ListaSeturi.cds", "SetF='French'", {{"VizibilLaSubSerie", "<Thermo>"}});
    TCNCClientDataSet sets;
    Engine.DateCache().OpenTable(sets, "B70ListaSeturi.cds");
    const auto names = [&](const TAlegereSet& sash) {
        return LinesOf(RefaceComboBoxSet(Engine, sets, sash));
    };
    EXPECT_EQ(names({mdOD, "Fereastra", "Fereastra", "Zavora", "Thermo"}),
              "|French|Passive|Standard");
    EXPECT_EQ(names({mdOBS, "Fereastra", "Fereastra", "Zavora", "Standard"}), "|Standard");
    EXPECT_EQ(names({mdOD, "Usa", "Fereastra", "Zavora", "Standard"}), "");
    // The apostrophe in the brand has to be carried into the search as text; the answer is an
    // empty list, not an error.
    EXPECT_EQ(names({mdOD, "Usa", "Usa", "O'Neil", ""}), "");
}

TEST_F(HardwareCatalogue, KeepsStandWhereAPieceLocks) {
    Engine.AddRows("ArticoleFeronerie.cds", "Cod_Mag: Known\nCuloare: Brown\nFunctii: +Own");
    // IndexCota picks a line of the positions, counted from 0, and -1 takes the row's own Cota.
    // The other rows each fail on one point: the hand, the extension mark, the size range, the
    // refused links, an unreadable position, or an index past the last line.
    const auto keeps =
        SmallTable("Cod #IndexCota #Cota StDr PtPrelungiri Functii #MinX #MaxX #MinY #MaxY",
                   {{"Second", 1, 0, "Dr"},
                    {"Known", 0, 0, "", "", "+First"},
                    {"Fixed", -1, 12.5},
                    {"OtherHand", 0, 0, "St"},
                    {"Extension", 0, 0, "", "X"},
                    {"Wide", 0, 0, "", "", "", 900, 1200},
                    {"Refused", 0, 0, "", "", "+No"},
                    {"Misprint", 2},
                    {"Beyond", 3}});
    const auto article =
        TableForTests({{"Cod_Mag", TFieldKind::WideString, 9}, {"B", TFieldKind::Blob}},
                      {{"CR1", keeps->SaveToBytes()}});
    QStringList seen;
    // The piece is passed as its blob field alone, yet the log names CR1, so the code is read from
    // the row that the field belongs to. Of the sizes, neither 800 nor 1400 lies within Wide's 900
    // to 1200.
    const TBlocatori found =
        ExtrageBlocatori(Engine, article->Field(1), {" 100\r\n-250.5\r\n3O0", 800, 1400, "Dr"},
                         [&](const QString& links, const std::optional<QString>& colour) {
                             // A colour arrives for a keep listed among the articles. Known is the
                             // one such row, and its own links are joined with those of the
                             // article.
                             if (colour)
                                 seen << links << *colour;
                             return links != "+No";
                         });
    EXPECT_EQ(found.Coduri, "Fixed\r\nKnown\r\nSecond");
    EXPECT_EQ(found.Cote, "12.5\r\n100\r\n-250.5");
    EXPECT_EQ(seen, (QStringList{"+First\r\n+Own", "Brown"}));
    // The third position has a letter O among its digits and is logged, counted from 1. Beyond,
    // which points past the list, is left out without a line in the log.
    EXPECT_EQ(Engine.Log(), QStringList{"Cota blocatorului 3 la piesa CR1 nu este număr"});
}
