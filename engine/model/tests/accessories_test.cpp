/*
 * Checks when an accessory list counts as changed or due for recalculation, and which of its
 * entries an order includes.
 */
#include "engine/model/accessories.h"
#include "engine/model/order.h"
#include "engine/testing/model_engine.h"

class Accessories : public testing::Test {
protected:
    static TAccesoriu& AddTo(TAccesorii& list, double pieces = 1) {
        TAccesoriu accessory;
        accessory.UM = "buc";
        accessory.Cantitate = pieces;
        list.AddSimple(accessory);
        return list.FAccesorii.back();
    }

    // The window is built on the engine and the list belongs to the window, so these members have
    // to stay in this order.
    TModelEngine FEngine;
    TFereastraUsa FWindow{FEngine};
    TAccesorii& FList = FWindow.Accesorii();
};

TEST_F(Accessories, AnEntryIsReplacedOnlyWhenTheUserSeesADifference) {
    // This is a copy, so edits reach the list only through SetAccesorii.
    TAccesoriu edited = AddTo(FList);
    FList.FswModificat = FList.FswReConsum = false;
    edited.CoteManual = true;
    FList.SetAccesorii(0, edited);
    EXPECT_TRUE(FList.swModificat());
    // CoteManual alone marks the list as changed, but the stored entry keeps its old value; once a
    // colour differs too, the whole entry is replaced.
    EXPECT_FALSE(FList.swReConsum() || FList.PAccesoriu(0)->CoteManual);
    edited.RGBExterior = 0;
    FList.SetAccesorii(0, edited);
    EXPECT_TRUE(FList.swReConsum() && FList.PAccesoriu(0)->CoteManual);
}

TEST_F(Accessories, AnEntryWithErrorsIsCalculatedAgain) {
    EXPECT_FALSE(FList.swReConsum());
    TAccesoriu& accessory = AddTo(FList);
    accessory.EroriLaCalculareConsDeb = true;
    accessory.CacheDesen.swReScript = false;
    // Clearing the flag does not last while an entry has errors: it reads true again, and so does
    // the entry's script flag.
    FList.SetswReConsum(false);
    EXPECT_TRUE(FList.swReConsum() && accessory.CacheDesen.swReScript);
}

TEST_F(Accessories, AnOrderMayIncludeOneGroupOrNone) {
    TComandaCFU order(FEngine);
    TAccesorii& list = *order.FAccesorii;
    AddTo(list).Grupa = "G1";
    AddTo(list).Grupa = "G2";
    AddTo(list).InclusInComanda = false;
    const auto included = [&] {
        return std::array{list.InclusInComandaV12(0), list.InclusInComandaV12(1),
                          list.InclusInComandaV12(2)};
    };
    EXPECT_EQ(included(), (std::array{true, true, true}));
    // Until the order is of this list type, even the entry with InclusInComanda off counts as
    // included.
    order.SetTipListaLaDeschidere(tlComenzi);
    EXPECT_EQ(included(), (std::array{true, true, false}));
    EXPECT_TRUE(list.ExclusLaListare(2));
    order.FGrupaAccInclusa = "G2";
    EXPECT_EQ(included(), (std::array{false, true, false}));
    order.FGrupaAccInclusa = "---";
    EXPECT_EQ(included(), (std::array{false, false, false}));
}
