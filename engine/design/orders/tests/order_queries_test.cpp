/*
 * Checks what is read out of an order without changing it: filters for the rows of a part, weight,
 * conditions for lists of orders, table layouts, counts, areas, value and messages. The tests
 * build small orders through the shared fixture and compare results with sums worked out by hand.
 * Several use names with a quote or in another case, which must not disturb filters or columns.
 */
#include "engine/catalogue/catalogue_tables.h"
#include "engine/core/tables/columns.h"
#include "engine/design/names/row_filters.h"
#include "engine/design/orders/listing_layouts.h"
#include "engine/design/orders/order_features.h"
#include "engine/design/orders/order_lists.h"
#include "engine/design/orders/order_messages.h"
#include "engine/design/tests/order_fixture.h"
#include "engine/design/totals/item_materials.h"
#include "engine/design/totals/order_totals.h"

namespace {

using OrderQueries = TOrderTest;

// The flag must be set: a TVariabila left at its defaults adds no columns in the layout test.
TVariabila PriceVariable(const QString& name, double value) {
    TVariabila variable;
    variable.EsteVariabila = true;
    variable.Den = name;
    variable.Val = value;
    return variable;
}

TEST_F(OrderQueries, FiltersNameTheRowsOfAPart) {
    using enum TRowsOfItem;
    const TFereastraUsa& alone = AddWindow();
    const TPanou& panel = AddPanel(2);
    // A window on its own is F000, those of a panel count from F001. Asking for no parts gives a
    // condition that no row meets, and the index -1 stands for all accessories.
    const std::pair<QString, const char*> cases[] = {
        {FiltruSubPozitiiFereastra(alone, Own | Additions),
         "(Pozitie=1 AND (SubPozitie='F000' OR SubPozitie LIKE 'F000S%'))"},
        {FiltruSubPozitiiFereastra(*panel.FereastraUsa(1), Glass),
         "(Pozitie=2 AND (SubPozitie LIKE 'F002T___' ))"},
        {FiltruSubPozitiiFereastra(alone, {}), "1=0"},
        {FiltruRama(*alone.Toc()), "(Pozitie=1 AND SubPozitie2 LIKE 'F000R00%')"},
        {FiltruAccesoriu(*Order.FAccesorii, 5), "(Pozitie=2147483647 AND SubPozitie='A005')"},
        {FiltruAccesoriu(alone.Accesorii(), 12), "(Pozitie=1 AND SubPozitie='F000A012')"},
        {FiltruAccesoriu(panel.Accesorii(), -1), "(Pozitie=2 AND SubPozitie LIKE 'A%')"},
    };
    for (const auto& [filter, expected] : cases)
        EXPECT_EQ(filter, expected);
}

TEST_F(OrderQueries, APanelWeighsWithoutWasteAndIfAskedWithoutGlass) {
    Engine.AddRows("CategoriiListGreutate.cds", "Cod: O'Neil");
    Engine.VarDefO().FTab->RedeschideTabele();
    const TPanou& panel = AddPanel(1);
    TDataSet& rows = Order.FConsumElement;
    // The first row gives 2 * 1500 g = 3 kg, the second 800 g / 1.25 = 0.64 kg without its 25%
    // waste, together 3.64. The pane adds 20 kg when glass is asked for. The days are the longest
    // among the rows that count, so the 20 of the unlisted category and of item 2 stay out.
    const QVariantList values[] = {{1, "F001", "O'Neil", 2, 0, 1500, 3},
                                   {1, "L001", "O'Neil", 1, 25, 800, 9},
                                   {1, "F001T001", "O'Neil", 1, 0, 20000, 14},
                                   {1, "F001", "Weightless", 1, 0, 500, 20},
                                   {2, "F001", "O'Neil", 1, 0, 500, 20}};
    for (const QVariantList& row : values) {
        rows.Append();
        for (int i = 0; const char* column : {"Pozitie", "SubPozitie", "Categorie", "Cantitate",
                                              "ProcentPierdere", "Gramaj", "TermenAprovizionare"})
            rows.FieldByName(column).SetValue(row[i++]);
        rows.Post();
    }
    int days = 0;
    EXPECT_NEAR(GreutateInKgDinConsum(panel, false, days), 3.64, 1e-9);
    EXPECT_EQ(days, 9);
    EXPECT_NEAR(GreutateInKgDinConsum(panel, true, days), 23.64, 1e-9);
    EXPECT_EQ(days, 14);
    // The filter used for the sum must not stay on the order's own table.
    EXPECT_FALSE(rows.Filtered());
}

TEST_F(OrderQueries, LongListsOfOrdersAreSplitAndHoldNoTexts) {
    TComandaCFU unsaved(Engine);
    Order.FCodUnic = 5;
    Order.FIDUnicOferta = "x'); DROP TABLE Oferte; --";
    // An order without a code is left out, and a list with nothing else gives no condition at all.
    // Repeated orders are not merged.
    EXPECT_EQ(ListaCodUnicIN({&unsaved}), "");
    EXPECT_EQ(ListaCodUnicIN({&Order, &unsaved, &Order}), "(CodUnic IN (5,5))");
    // The thousand codes fall into three lists, the last with the 4 left over.
    const std::vector<TComandaCFU*> many(1000, &Order);
    EXPECT_EQ(ListaCodUnicIN(many).count("CodUnic IN"), 3);
    EXPECT_TRUE(ListaCodUnicIN(many).endsWith(") OR CodUnic IN (5,5,5,5))"));

    // Texts go into the values and the condition holds just numbered places. Counting starts at
    // the 3 passed in, so the first list, :3 to :492, has 490 places.
    const auto [condition, values] = ListaIDUnicOfertaIN(many, 3);
    EXPECT_TRUE(condition.startsWith("(IDUnicOferta IN (:3,:4,"));
    EXPECT_TRUE(condition.contains(":492) OR IDUnicOferta IN (:493,"));
    EXPECT_EQ(values, QStringList(1000, Order.FIDUnicOferta));
}

TEST_F(OrderQueries, EachPriceVariableAddsItsColumnsOnce) {
    TClientDataSet table;
    CreeazaTabelElementeComanda(Order, table);
    const int plain = table.FieldCount();
    // One price variable brings two columns. MANOPERA in the panel is the same name in another
    // case, so it adds none, and neither does an order listed twice.
    AddWindow().FVariabileAdausuri = {PriceVariable("Manopera", 1), TVariabila()};
    AddPanel().FVariabileAdausuri = {PriceVariable("MANOPERA", 1)};
    CreeazaTabelElementeComanda(Order, table);
    EXPECT_EQ(table.FieldCount(), plain + 2);
    EXPECT_EQ(table.FieldByName("Den_Manopera").Size(), 20);

    AddAccessory(*Order.FAccesorii, "A").VariabileAdausuri = {PriceVariable("Rabat", 1)};
    RecreazaTabelAccesoriiProdusCuVariabile({&Order, &Order}, table);
    EXPECT_EQ(table.FieldCount(), AccesoriiProdusColumns().Count() + 2);
}

TEST_F(OrderQueries, OnlyWhatAPlacedOrderIncludesCounts) {
    TFereastraUsa& alone = AddWindow(1000, 1000, 5);
    alone.FSerieProfile = "Alone";
    TPanou& panel = AddPanel(1);
    panel.FNrBucati = 3;
    TFereastraUsa& doors = AddWindow(panel, 1000, 2000, 2);
    doors.FTip = "Usa";
    doors.FormaNereg()->Latura()->FProfil.Cod = "ALU";
    AddCoupling(panel);
    // Panels multiply their windows: 5 alone, 3 * 1 windows and 3 * 2 doors. As positions, the
    // panel counts 3 whatever it holds.
    EXPECT_EQ(NrTotalFerestreUsi(Order, mnfuInclusInComanda), 5 + 3 + 6);
    EXPECT_EQ(NrTotalPozitii(Order, mnfuToate), 5 + 3);
    EXPECT_NEAR(SuprafataTotalaTamplarieMP(Order), 5 + 3 * (1 + 4 + 0.07), 1e-9);
    EXPECT_EQ(CoduriToc(Order), "ALU, BAR");
    EXPECT_EQ(ListaSeriiProfile(Order), QString("Alone\r\n") + SamplePvcSeries);

    Order.SetTipListaLaDeschidere(tlComenzi);
    // Now just the doors are included: 3 * 2 = 6 pieces of 2 square metres make 12, while the
    // total over the whole order stays as before.
    doors.FInclusInComanda = true;
    EXPECT_EQ(NrTotalFerestreUsi(Order, mnfuInclusInComanda), 6);
    EXPECT_EQ(NrTotalFerestre(Order, mnfuNeExclusLaListare), 0);
    EXPECT_EQ(NrTotalFerestre(Order, mnfuToate), 8);
    EXPECT_EQ(NrTotalPrLegAdausTocAcc(Order, mnfuInclusInComanda), 0);
    EXPECT_NEAR(SuprafataTotalaTamplarieMP(Order), 12, 1e-9);
    EXPECT_NEAR(SuprafataTotalaTamplarieMPTotal(Order), 5 + 3 * (1 + 4 + 0.07), 1e-9);
    EXPECT_EQ(SerieProfile_PrimulObj(Order), SamplePvcSeries);
    EXPECT_EQ(ListaSeriiProfile(Order), "");
}

TEST_F(OrderQueries, ItsValueIsRoundedItemByItem) {
    AddWindow().FVariabileAdausuri = {PriceVariable("PretTamplarie", 100.4)};
    AddWindow().FVariabileAdausuri = {PriceVariable("PretTamplarie", 100.4)};
    // Each window comes to 90.36 after the discount. Rounded one by one they give 90 + 90 = 180,
    // where rounding their sum, 180.72, would give 181.
    Order.FDiscount = 10;
    EXPECT_EQ(ValoareComanda(Order, 0), 180);
    EXPECT_NEAR(ValoareComanda(Order, -2), 180.72, 1e-9);
    EXPECT_TRUE(ToateElemNeexLaListareAuAcelasiNumarDeVariabileCuAcelasiCod(Order, nullptr));
    // A total price set on the offer takes the place of the computed value.
    Order.FDateOferta.TotalPret = 77.7;
    EXPECT_EQ(ValoareComanda(Order, 0), 78);
}

TEST_F(OrderQueries, MessagesCarryTheNamesOfTheirItems) {
    TPanou& panel = AddPanel(1);
    EXPECT_FALSE(AreMsgErr(Order) || AreMsgBlockSave(Order) || AreMsgBlockReports(Order));
    panel.MsgErr_RezistentaAdd("too weak");
    AddWindow().MsgErrAdd("too wide");
    panel.FereastraUsa(0)->Toc()->Ochi()->FMsgBlockSave_IntroducereSetFeronerie.Add("too heavy");
    // The window comes first although it stands after the panel, and a message on an opening goes
    // under the name of its window.
    EXPECT_EQ(MsgErrText(Order), "Fereastra02: too wide\r\nPanou01: too weak\r\n");
    EXPECT_EQ(MsgBlockSaveText(Order), "Fereastra01.01: too heavy\r\n");
    EXPECT_FALSE(AreMsgBlockReports(Order));
}

} // namespace
