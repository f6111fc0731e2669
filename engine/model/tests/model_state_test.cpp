/*
 * Checks the shared drawing state: the colours and dimensions it gives for a view, its tables when
 * the settings are absent, and its message for arches that are too tight.
 */
#include "engine/catalogue/catalogue_tables.h"
#include "engine/core/variables.h"
#include "engine/model/tests/outlines.h"
#include "engine/testing/model_engine.h"
#include "foundation/cache/folder_cache.h"
#include "foundation/messages/string_tree.h"
#include "foundation/settings/setari_date.h"

TEST(ModelState, ColoursFadeTowardsWhiteAndShowTheFaceThatIsSeen) {
    TModelEngine engine;
    TVariabile_DefOchiuri& state = engine.VarDefO();
    TProfil bar;
    bar.CulAplInt.RGB = 0x0000FF;
    bar.CulAplExt.RGB = 0x00FF00;
    bar.CulPlcExt.RGB = 0xFF0000;
    state.Transparenta = 10;
    // At 10, a channel of 0 rises to 255 × 0.9 = 229.5, rounded to E6, while a full channel stays
    // FF.
    EXPECT_EQ(state.ColorTrsProfil(bar), 0xE6E6FF);
    EXPECT_EQ(state.ColorTrs(state.FTipVedereIntExtColor), state.FTipVedereIntExtColor);
    state.SetTipVedereIntExt(wsFromOutside);
    EXPECT_EQ(state.CuloareProfil(bar), 0x00FF00);
    // The cladding's RGB was set all along, but it shows only once the cladding has a colour name.
    bar.CulPlcExt.Culoare = "Albastru";
    EXPECT_EQ(state.CuloareProfil(bar), 0xFF0000);
    // From outside, a position is mirrored within the width, 1000 − 120 = 880; a width of 0 leaves
    // it as it is.
    EXPECT_EQ(state.CotaVedereIntExt(1000, 120), 880);
    EXPECT_EQ(state.CotaVedereIntExt(0, 120), 120);
}

TEST(ModelState, ACatalogueWithoutSettingsHasItsTables) {
    TModelEngine engine;
    engine.DateCache().DeleteFile("SetariDate.cds");
    engine.VarOV().SetariDate->InchideFisierSetari();
    ASSERT_FALSE(engine.VarOV().SetariDateInitializat());
    EXPECT_TRUE(TVariabile_DefOchiuri(engine).FTab);
}

TEST(ModelState, AnArchThatIsTooTightIsReportedWhereMessagesAreCollected) {
    TModelEngine engine;
    TVariabile_DefOchiuri& state = engine.VarDefO();
    const auto shape = MakeOutline(engine, {{{0, 0}, 460.9, 1}, {{921.8, 0}}});
    const TLatura& arch = *shape->Latura();
    EXPECT_EQ(state.MesajCurburaMin(arch, 460), "");
    EXPECT_EQ(state.MesajCurburaMin(*arch.LDr(), 5000), "");

    // Without a radius of its own: 70 × (1 − 0.9189 / 2) / (1 − 0.9189) = 466.6
    TStringTreeNode node("window");
    state.swFolosesteTreeView = true;
    state.NodTree_DefO = &node;
    state.AfiseazaMesajCurburaMin(arch, 0);
    // The message cuts both radii to whole millimetres, 460.9 to 460 and 466.6 to 466.
    ASSERT_EQ(node.Count(), 1);
    EXPECT_EQ(node.Child(0)->Text(),
              "Raza de curbură este prea mică (460 mm față de minim 466 mm)!");
}
