/*
 * Checks that lookups through an accessory list withstand an index without an entry, that an
 * accessory in a panel stays with its window when the panel is renumbered, and that quantities
 * follow the number of pieces only where they should. Each test gets its own engine and a window
 * of 1000 by 800; the panel test hands that window over to a panel.
 */
#include "engine/core/settings/settings.h"
#include "engine/design/accessories/accessory_list.h"
#include "engine/design/articles/accessory_parents.h"
#include "engine/design/items/panel_parts.h"
#include "engine/design/tests/window_of_outline.h"
#include "engine/model/accessories.h"
#include "engine/model/panel.h"
#include "engine/testing/model_engine.h"

class AccessoryParents : public testing::Test {
protected:
    // Declared ahead of the window that is built on it, so it is constructed first and destroyed
    // last.
    TModelEngine FEngine;
    std::unique_ptr<TFereastraUsa> FWindow = WindowOfOutline(FEngine, RectangleOutline(1000, 800));
};

TEST_F(AccessoryParents, AnIndexWithoutAnEntryHarmsNothing) {
    TAccesorii& list = FWindow->Accesorii();
    list.AddSimple({});
    // With one entry in the list, -1 lies before it and 1 just past it. The count after the loop
    // shows that neither call removed or added anything.
    for (const int index : {-1, 1}) {
        list.Delete(index);
        list.InlocuiesteAcc(index, {});
        EXPECT_EQ(ApartineDe(list, index) + CodCcvParinte(list, index), "");
        // Without an entry the width is still that of the window that owns the list.
        EXPECT_EQ(WidthParinte(list, index), 1000);
    }
    EXPECT_EQ(list.Count(), 1);
}

TEST_F(AccessoryParents, InAPanelAnEntryStaysWithItsWindowWhenThePanelMoves) {
    TNewPanel third;
    third.Pozitie = 3;
    TPanou panel(FEngine, third);
    // Goes in first and so gets index 0, the fixture's window index 1. Their widths, 600 and 1000,
    // tell which one a lookup reached.
    AdaugaFereastraUsa(panel, WindowOfOutline(FEngine, RectangleOutline(600, 800)));
    TAccesoriu accessory;
    accessory.PozitieFerUsa = AdaugaFereastraUsa(panel, std::move(FWindow));
    accessory.NrOchi1 = 1;
    accessory.DifC_GeamAccSus = 30;
    TAccesorii& list = panel.Accesorii();
    list.AddSimple(accessory);
    panel.SetPozitie(5);
    // The entry took its position while the panel stood at 3, so it is brought up to date before
    // the lookups.
    ActualizeazaPozitieFerUsa(list);
    EXPECT_EQ(WidthParinte(list, 0), 1000);
    EXPECT_EQ(CodRamaJosParinte(list, 0), "BAR");
    EXPECT_EQ(list.DifC_GeamAccSus(*panel.FereastraUsa(1)->Toc()->Ochi()), 30);
    EXPECT_EQ(list.DifC_GeamAccSus(*panel.FereastraUsa(0)->Toc()->Ochi()), 0);
}

TEST_F(AccessoryParents, QuantitiesFollowThePiecesUnlessTheUserChoseThem) {
    FEngine.SetariOV().SetariAccesorii_ImplicitCantFerUsa = true;
    TAccesorii& list = FWindow->Accesorii();
    TAccesoriu accessory;
    accessory.UM = "buc";
    for (const double pieces : {2, 7, 7}) {
        accessory.Cantitate = pieces;
        list.AddSimple(accessory);
    }
    // Changes the third entry, already in the list, and the template from which the fourth is
    // made.
    accessory.TipSelectieOchi = list.FAccesorii.back().TipSelectieOchi = "Cercevea";
    accessory.UM = "ml";
    accessory.Cantitate = 2.5;
    list.AddSimple(accessory);
    FWindow->FNrBucati = 5;
    // 2 is the earlier number of pieces and 5 the new one. The 2 becomes 5 and the plain 7 stays;
    // the 7 with "Cercevea" becomes 5 as well, and the 2.5 in "ml" stays.
    RefaceNrBucAccDacaTrebuie(list, 2);
    EXPECT_THAT(list.FAccesorii, testing::ElementsAre(testing::Field(&TAccesoriu::Cantitate, 5),
                                                      testing::Field(&TAccesoriu::Cantitate, 7),
                                                      testing::Field(&TAccesoriu::Cantitate, 5),
                                                      testing::Field(&TAccesoriu::Cantitate, 2.5)));
}
