/*
 * Checks that edits to an order carry through to what hangs on it: consumption rows, gaskets,
 * drainage, prices, the unique codes of pieces and the text that lists what a placed order
 * includes. The first fixture fills consumption by hand and reads it back as one string, so
 * position, code and row order are compared at once. The second builds one mixed order and asks
 * which of its rows are included.
 */
#include "engine/design/accessories/order_accessories.h"
#include "engine/design/items/item_consumption.h"
#include "engine/design/items/order_items.h"
#include "engine/design/items/panel_parts.h"
#include "engine/design/orders/element_codes.h"
#include "engine/design/orders/element_list.h"
#include "engine/design/orders/order_changes.h"
#include "engine/design/tests/order_fixture.h"
#include "engine/model/order_tables.h"

namespace {

class OrderChanges : public TOrderTest {
protected:
    void AddConsumption(int position, const QString& code) {
        Order.FConsum.Append();
        Order.FConsum.FieldByName("Pozitie").SetValue(position);
        Order.FConsum.FieldByName("Cod_Mag").SetValue(code);
        Order.FConsum.Post();
    }

    QString Consumption() {
        QString text;
        TDataSet& rows = Order.FConsum;
        for (rows.First(); !rows.Eof(); rows.Next())
            text += rows.FieldByName("Pozitie").AsString() + rows.FieldByName("Cod_Mag").AsString();
        return text;
    }
};

TEST_F(OrderChanges, RowsOfConsumptionChangePlaces) {
    for (const auto& [position, code] : {std::pair{3, "a"}, {3, "b"}, {4, "c"}, {5, "a"}})
        AddConsumption(position, code);
    // A position moved onto itself leaves its rows alone. The swap then turns 3a and 3b into 5a
    // and 5b, and 5a into 3a.
    ModificaPozitieInConsum(Order.FConsum, 3, 3);
    InverseazaPozitieInConsum(Order.FConsum, 3, 5);
    EXPECT_EQ(Consumption(), "3a4c5a5b");
    // Moving 3 to 5 would make a second 5a, so it throws, and the rows must stay as they were.
    EXPECT_THROW(ModificaPozitieInConsum(Order.FConsum, 3, 5), EDatabaseError);
    EXPECT_EQ(Consumption(), "3a4c5a5b");
}

TEST_F(OrderChanges, ConsumptionFollowsTheItemsOfTheOrder) {
    for (int i = 0; i < 4; ++i)
        AddWindow();
    for (const auto& [position, code] : {std::pair{1, "a"}, {2, "a"}, {2, "b"}, {3, "a"}, {4, "c"}})
        AddConsumption(position, code);
    AddConsumption(TComandaCFU::PozitieAccesorii, "own");
    // With this flag on, the rows of a deleted item stay with their position negated and later
    // ones move down: deleting 2 turns 2a into -2a, 3a into 2a and 4c into 3c.
    Order.FConsumulAFostModificat = true;
    StergeObiect(Order, 2);
    EXPECT_EQ(Consumption(), "-2a-2b1a2a3c2147483647own");
    // From 1a 2a 3c, the first call gives 1a 2c 3a and the second 1c 2a 3a; the deletion then
    // makes 3a into -3a.
    UrcaPozitiaObj(Order, 2);
    InterschimbaPozitiaObj(Order, 1, 2);
    StergeObiect(Order, 3);
    EXPECT_EQ(Consumption(), "-3a-2a-2b1c2a2147483647own");
    DeleteConsumptionOfDeletedItems(Order);
    EXPECT_EQ(Consumption(), "1c2a2147483647own");

    // With the flag off nothing is renumbered: 1c stays, and 2a, past the one position left, is
    // gone.
    Order.FConsumulAFostModificat = false;
    StergeObiect(Order, 1);
    EXPECT_EQ(Consumption(), "1c2147483647own");
}

TEST_F(OrderChanges, ConsumptionFollowsTheWindowsOfAPanel) {
    AddWindow();
    TPanou& panel = AddPanel(3);
    panel.FereastraUsa(0)->FSubPozitie2 = "F001";
    for (const char* label : {"P", "F001R00", "F002R00", "F003R01T001S"}) {
        Order.FConsumElement.Append();
        Order.FConsumElement.FieldByName("Pozitie").SetValue(2);
        Order.FConsumElement.FieldByName("PozitieFerUsa")
            .SetValue(2000 + QString(label).mid(1, 3).toInt());
        Order.FConsumElement.FieldByName("SubPozitie2").SetValue(label);
        Order.FConsumElement.Post();
    }
    const auto elements = [&] {
        QStringList texts;
        TDataSet& rows = Order.FConsumElement;
        for (rows.First(); !rows.Eof(); rows.Next())
            texts << rows.FieldByName("PozitieFerUsa").AsString() +
                         rows.FieldByName("SubPozitie2").AsString();
        return texts.join(' ');
    };
    // Both the position and the window's number inside the label change, while the rows keep their
    // places: 2001 F001R00 becomes 2003 F003R00.
    InterschimbaFerestre(panel, 2001, 2003);
    EXPECT_EQ(elements(), "2000P 2003F003R00 2002F002R00 2001F001R01T001S");
    EXPECT_EQ(panel.FereastraUsa(2)->FSubPozitie2, "F003");
    // Without window 2002, 2003 becomes 2002; without item 1, panel 2 becomes 1. So F003R00 ends
    // at 1002 as F002R00.
    Order.FConsumulAFostModificat = true;
    StergeFereastra(panel, 2002);
    StergeObiect(Order, 1);
    DeleteConsumptionOfDeletedItems(Order);
    EXPECT_EQ(elements(), "1000P 1002F002R00 1001F001R01T001S");
}

TEST_F(OrderChanges, GasketsAreThoseOfItsOwnSeriesOnly) {
    const TFereastraUsa& window = AddWindow();
    TPanou& other = AddPanel(1);
    other.FereastraUsa(0)->FSerieProfile = SampleAluminiumSeries;
    ClearFlags();
    Order.FSubSerieProfile = "Without a row";
    SetTipGarnituriFer(Order, "Grey");
    EXPECT_EQ(TipGarnituriFer(Order), "Grey");
    EXPECT_TRUE(window.swReConsum());
    EXPECT_FALSE(other.swReConsum());

    // What is set under a series without a row must not land on another series: the first one
    // still has Black.
    Order.FSerieProfile = "Unknown";
    SetTipGarnituriUsa(Order, "Red");
    Order.FSerieProfile = SamplePvcSeries;
    EXPECT_EQ(TipGarnituriUsa(Order), "Black");
}

TEST_F(OrderChanges, DrainageIsFoundByCodeOrName) {
    const TPanou& panel = AddPanel(1);
    // No code matches "?", so the first call goes by the name and takes its code H. The second
    // finds neither and changes nothing.
    SeteazaScurgere(Order, "?", "Hidden");
    SeteazaScurgere(Order, "?", "Unknown");
    EXPECT_EQ(Order.FCodTipScurgere, "H");
    EXPECT_EQ(panel.FereastraUsa(0)->FTipScurgere, "Hidden");
}

TEST_F(OrderChanges, ClearedPricesReachTheWindowsOfPanels) {
    TFereastraUsa& window = *AddPanel(1).FereastraUsa(0);
    window.FVariabileAdausuri.emplace_back();
    AddConsumption(1, "a");
    EXPECT_TRUE(ToatePozitiileAuConsum(Order));
    StergePreturi(Order);
    EXPECT_EQ(window.FAdausuri, "PretTamplarie=0\r\nPretMontaj=0");
    EXPECT_TRUE(window.FVariabileAdausuri.empty());
    EXPECT_FALSE(ToatePozitiileAuConsum(Order));
}

TEST_F(OrderChanges, TheFreeCodeLiesAboveEveryPiece) {
    EXPECT_EQ(CodUnicElement_CFU_Liber(Order).Liber, 1);
    TFereastraUsa& window = AddWindow(1000, 1000, 2);
    EXPECT_EQ(FereastraUsaDupaCodUnicElm(Order, 1), nullptr) << "it has no code yet";
    // A code opens a run as long as the number of pieces: 5 with two pieces takes 5 and 6, so 7 is
    // free. Needed are 2 for the window, 2 for its extension and 1 for the accessory.
    window.FCodUnicElement = 5;
    AddExtension(window, ppJos);
    AddAccessory(*Order.FAccesorii, "A");
    const auto [free, needed] = CodUnicElement_CFU_Liber(Order);
    EXPECT_EQ(std::pair(free, needed), std::pair(7, 2 + 2 + 1));
    EXPECT_EQ(FereastraUsaDupaCodUnicElm(Order, 6), &window);
    EXPECT_EQ(FereastraUsaDupaCodUnicElm(Order, 7), nullptr);

    TPanou& panel = AddPanel(1);
    // The panel's count holds for its parts: three bars from 10 take 10 to 12, and three
    // extensions from 13 take 13 to 15.
    panel.FNrBucati = 3;
    AddCoupling(panel).FProfil.CodUnicElement = 10;
    EXPECT_EQ(CodUnicElement_CFU_Liber(Order).Liber, 13);
    AddExtension(panel, ppSt).FProfil.CodUnicElement = 13;
    EXPECT_EQ(CodUnicElement_CFU_Liber(Order).Liber, 16);
    StergePanou(Order, 2);
    EXPECT_EQ(CodUnicElement_CFU_Liber(Order).Liber, 16) << "no code is given twice";
}

/// A placed order: a window, and a panel of two with a coupling profile. Its own accessories are a
/// blind and a sill, and the window has a blind.
class ElementList : public TOrderTest {
protected:
    ElementList() {
        AddAccessory(AddWindow().Accesorii(), "Blind", 1).Grupa = "Blinds";
        AddCoupling(AddPanel(2)).FProfil.CodUnicElement = 9;
        AddAccessory(*Order.FAccesorii, "Blind").Grupa = "Blinds";
        AddAccessory(*Order.FAccesorii, "Sill");
        Order.SetTipListaLaDeschidere(tlComenzi);
    }

    QString IncludedRows() const {
        const std::pair<int, QString> rows[] = {{1, "F000"},
                                                {1, "F000A000"},
                                                {2, "P"},
                                                {2, "F001"},
                                                {2, "F002R00"},
                                                {2, "L000"},
                                                {TComandaCFU::PozitieAccesorii, "A000"},
                                                {TComandaCFU::PozitieAccesorii, "A001"}};
        QStringList labels;
        for (const auto& [position, label] : rows)
            if (ConsumElm_InclusInComanda(Order, position, label))
                labels << label;
        return labels.join(' ');
    }
};

TEST_F(ElementList, ATextSaysWhatIsIncluded) {
    // 2002 is a window of panel 2, and 2000 the panel without its windows, which leaves its
    // coupling. The panel's row P counts as soon as one of its parts does. AccNo narrows a group
    // to item and index, 1.0 being the first accessory of window 1; entries that point at nothing
    // are passed over.
    const std::pair<const char*, const char*> cases[] = {
        {"1, Accesorii", "F000 F000A000 A000 A001"},
        {"2", "P F001 F002R00 L000"},
        {"2002", "P F002R00"},
        {"2000", "P L000"},
        {"AccGr= Blinds", "F000A000 A000"},
        {"AccGr=Blinds,AccNo=1.0;7.0;0.9;5", "F000A000"},
        {"-1,,rubbish,0,77,99999999999,7001,-2001", ""},
    };
    for (const auto& [text, expected] : cases) {
        SeteazaElementeleComenzii(Order, text);
        EXPECT_EQ(IncludedRows(), expected) << text;
        EXPECT_EQ(CodUnicElementInclusInComanda(Order, 9), QString(expected).contains("L000"));
    }
}

TEST_F(ElementList, WhatIsIncludedIsWrittenAsShortlyAsItCanBe) {
    ReseteazaElementeleComenzii(Order);
    EXPECT_EQ(ListaElementeComanda(Order, true), "1,2,Accesorii");
    EXPECT_EQ(GrupeAccesorii(Order), "0\r\nBlinds");
    SeteazaElementeleComenzii(Order, "2001,2000");
    Order.Panouri()[0]->FInclusInComanda = false;
    EXPECT_EQ(ListaElementeComanda(Order, false), "2001,2000");
    // While the group's name says it all, the numbers are written only on request, with 0 for the
    // order's own list. Once one blind is left out, the name no longer suffices and the other is
    // given by number.
    SeteazaElementeleComenzii(Order, "AccGr=Blinds");
    EXPECT_EQ(ListaElementeComanda(Order, false), "AccGr=Blinds");
    EXPECT_EQ(ListaElementeComanda(Order, true), "AccGr=Blinds,AccNo=0.0;1.0");
    Order.FAccesorii->SetInclusInComandaV12(0, false);
    EXPECT_EQ(ListaElementeComanda(Order, false), "AccGr=Blinds,AccNo=1.0");
}

TEST_F(ElementList, AGroupsNameMayLookLikeMoreItems) {
    // This name must not be cut into the group Blinds and the item 1, and the space after its
    // comma may be missing from the text.
    Order.FAccesorii->FAccesorii[0].Grupa = "Blinds, 1";
    SeteazaElementeleComenzii(Order, "AccGr=Blinds,1");
    EXPECT_EQ(IncludedRows(), "A000");
    EXPECT_EQ(ListaElementeComanda(Order, true), "AccGr=Blinds, 1,AccNo=0.0");
    SeteazaElementeleComenzii(Order, "AccGr=Blinds,AccNo=1.0");
    EXPECT_EQ(IncludedRows(), "F000A000");
}

TEST_F(ElementList, ADamagedTextChangesNothing) {
    // Both texts start with a valid 2 and fail later, so a list that still reads 1 shows that
    // nothing of them was taken.
    SeteazaElementeleComenzii(Order, "1");
    for (const char* text : {"2,AccNo=x.1", "2,AccNo=1."})
        EXPECT_THROW(SeteazaElementeleComenzii(Order, text), EConvertError);
    EXPECT_EQ(ListaElementeComanda(Order, false), "1");
    EXPECT_THROW(ConsumElm_InclusInComanda(Order, 2, "F"), EConvertError);
}

} // namespace
