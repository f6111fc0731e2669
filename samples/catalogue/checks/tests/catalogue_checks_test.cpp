/*
 * Runs CatalogueWarnings on a test engine, first with its tables untouched and then with a change
 * to one table per case. The untouched sample must give neither warnings nor log lines. Each
 * changed one must give an exact text that names the file, the row with its key, and the column.
 */
#include "engine/testing/test_engine.h"
#include "platform/testing/print.h"
#include "samples/catalogue/checks/catalogue_checks.h"

#include <gmock/gmock.h>

namespace {

TEST(CatalogueChecks, TheSamplePasses) {
    TTestEngine engine;
    EXPECT_EQ(CatalogueWarnings(engine), QStringList());
    // Read after the checks have run, so that anything the engine logs meanwhile fails the test
    // too.
    EXPECT_EQ(engine.Log(), QStringList());
}

TEST(CatalogueChecks, TellTheFileTheRowAndTheColumn) {
    struct TCase {
        const char *Table, *Rows;
        QVariantMap Values;
        const char* Warning;
    };
    // The warning stands at the row that suffers, which needn't be the row that was changed: when
    // M13 becomes M99 in Manopera, it is told at the row of TipuriUmplutura whose Functii still
    // ask for M13.
    const TCase cases[] = {
        {"B70Profile.cds",
         "Cod_Mag = 'B70.105' AND Varianta = 'White'",
         {{"Armaturi", "OZ.1>DXF(,1,2)"}},
         "series/B70/Profile.table: row 3 (B70.105), Armaturi: series/B70/Profile.table has no "
         "OZ.1"},
        {"B70ImbinariColt.cds",
         "IDUnicImbinare = 'W101'",
         {{"Functii", "MT(M01)\r\nBucPerArt(B70.XX, 1)"}},
         "series/B70/ImbinariColt.table: row 1 (B70.101), Functii: series/B70/Profile.table has no "
         "B70.XX"},
        {"Manopera.cds",
         "Cod_Mag = 'M13'",
         {{"Cod_Mag", "M99"}},
         "general/TipuriUmplutura.table: row 1 (T24.LE), Functii: general/Manopera.table has no "
         "M13"},
        {"Manopera.cds",
         "Cod_Mag = 'M08'",
         {{"CategorieConsum", "Work"}},
         "general/Manopera.table: row 7 (M08), CategorieConsum: general/CategoriiAdausuri.table "
         "has no Work"},
        {"B70ProfilePreturi.cds",
         "Cod_Mag = 'B70.305' AND CategoriePretExt = 'Folie' AND CategoriePretInt = ''",
         {{"Pret", 0}},
         "series/B70/Profile.table: row 13 (B70.305), CategorieCuloare: it has no price in "
         "White;;Golden oak;"},
        {"B70Profile.cds",
         "Cod_Mag = 'B70.201' AND Varianta = 'White'",
         {{"C_Buza", 16}},
         "series/B70/Profile.table: row 5 (B70.201), C_Buza: it laps over B70.101 by 4 mm, not by "
         "6 to 8"},
        {"B70SipciSiGarnituri.cds",
         "Grosime = 24 AND CategorieCuloareProfil = 'Alb'",
         {{"Bagheta", "B70.601"}},
         "series/B70/SipciSiGarnituri.table: row 1 (Alb), Bagheta: it is 30 mm high in the rebate "
         "of B70.101, which has 20"},
        {"B70Profile.cds",
         "Cod_Mag = 'B70.901'",
         {{"C_Latime", 71}},
         "series/B70/Profile.table: row 31 (B70.901), C_Latime: its drawing is 70 mm deep, not "
         "71"}};
    for (const TCase& each : cases) {
        // A new engine for each case, so that one change can't raise or hide the warning of the
        // next.
        TTestEngine engine;
        engine.ChangeRows(each.Table, each.Rows, each.Values);
        // Other warnings may come with this one, but its own text must match as a whole.
        EXPECT_THAT(CatalogueWarnings(engine), testing::Contains(QString(each.Warning)));
    }
}

} // namespace
