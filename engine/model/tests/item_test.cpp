/*
 * Checks which edits mark an item as changed, how its remarks and identifiers are numbered, and
 * when an order includes or lists it.
 */
#include "engine/model/order.h"
#include "engine/model/tests/outlines.h"
#include "engine/testing/model_engine.h"

class Item : public testing::Test {
protected:
    TModelEngine FEngine;
    TFereastraUsa FItem{FEngine};
};

TEST_F(Item, OnlyRealChangesMarkIt) {
    FItem.SetAdausuri("a\nb");
    FItem.FCodFormaPredefBlocata = "F1";
    FItem.SetswModificat(false);
    // Only the kind of line break differs here, which is not a change.
    FItem.SetAdausuri("a\r\nb");
    FItem.SetPunctSectiune({300.0005, 300});
    FItem.SetCodFormaPredef("F2");
    FItem.SetPretTamplarieFixat(std::nullopt);
    EXPECT_FALSE(FItem.swModificat());
    // A fixed price of 0 is not the same as no fixed price, so it counts as a change.
    FItem.SetPretTamplarieFixat(0);
    EXPECT_TRUE(FItem.swModificat());
}

TEST_F(Item, EachRemarkButTheFirstStartsALine) {
    FItem.SetObservatii(2, "doi");
    FItem.SetObservatii(4, "patru");
    // Remarks count from 1 and titles from 0, so remark 2 takes "B" and remark 4 takes "D"; empty
    // ones leave no line.
    EXPECT_EQ(FItem.ObservatiiComplete({"A", "B", "C", "D", "E"}), "\r\nB - doi\r\nD - patru");
    EXPECT_EQ(FItem.ObservatiiNr(6), "err");
}

TEST_F(Item, BlocksOfIdentifiersFollowEachOther) {
    TProfil bar;
    FItem.FUltimulIDUnicProfil = 20;
    FItem.GenereazaIDuriProfil(bar);
    // The bar takes a block of 64 after the last identifier, 21 to 84, so the next free one is 85.
    for (int id = 21; id <= 84; ++id)
        EXPECT_TRUE(bar.AreIDUnicProfilOricare(id)) << id;
    EXPECT_EQ(FItem.GenereazaIDUnicProfil(1), 85);
}

TEST_F(Item, WhatAPlacedOrderLeavesOutIsNotListed) {
    TComandaCFU order(FEngine);
    FItem.SetParinteCustomComanda(&order);
    EXPECT_TRUE(FItem.InclusInComanda());
    EXPECT_FALSE(FItem.ExclusLaListare());

    order.SetTipListaLaDeschidere(tlComenzi);
    EXPECT_FALSE(FItem.InclusInComanda());
    EXPECT_TRUE(FItem.ExclusLaListare());
    EXPECT_TRUE(FItem.DesenareTransparenta());
    FItem.FswSeScriuDocumenteOVTarkon = true;
    EXPECT_FALSE(FItem.ExclusLaListare());
    FItem.SetExclusLaListare(false);
    EXPECT_TRUE(FItem.ExclusLaListare());

    order.FSeGenereazaDocumenteAccesoriu = true;
    EXPECT_TRUE(FItem.InclusInComanda());
    EXPECT_FALSE(FItem.ExclusLaListare());
}
