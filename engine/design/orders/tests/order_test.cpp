/*
 * Checks that an order stays consistent while its items are added, deleted, moved, swapped,
 * replaced and resized, and that its tables take from the catalogue what they need. The fixture
 * gives each window a width that doubles as its identity and writes it into the codes of its
 * accessory and its consumption row. After an edit the positions stored there are looked up again,
 * and the widths must still match. Further tests cover selection, limits, the marks that setters
 * leave, and pictures.
 */
#include "engine/design/accessories/order_accessories.h"
#include "engine/design/items/new_windows.h"
#include "engine/design/items/order_items.h"
#include "engine/design/items/panel_parts.h"
#include "engine/design/sizes/item_sizes.h"
#include "engine/design/structure/copies.h"
#include "engine/design/tests/order_fixture.h"
#include "engine/functions/tables.h"
#include "engine/model/catalogue_copies.h"
#include "engine/model/order_tables.h"
#include "foundation/cache/folder_cache.h"
#include "foundation/pictures/pictures.h"

#include <QBuffer>

#include <random>

namespace {

class OrderItems : public TOrderTest {
protected:
    /// The width of each window by position, a panel's in brackets.
    QString Widths() const {
        QStringList texts;
        for (int position = 1; position <= Order.UltimaPozitie(); ++position) {
            const TPanou* panel = Order.PanouDupaPozitie(position);
            QStringList parts;
            for (int k = 1; panel && k <= panel->FerestreUsi().size(); ++k)
                parts << QString::number(
                    Order.FereastraUsaDupaPozitie(position * 1000 + k)->FWidth);
            texts << (panel ? '[' + parts.join(' ') + ']'
                            : QString::number(Order.ObiectDupaPozitie(position)->Width()));
        }
        return texts.join(' ');
    }

    /// Each accessory's code is the width of its window, and so is that of what the window
    /// consumes.
    void AddWindowWithAccessory(TPanou* panel, int width) {
        TFereastraUsa& window = panel ? AddWindow(*panel, width) : AddWindow(width);
        // The list is the panel's when the window stands in one, so the accessory has to name its
        // window by position. That stored position is what edits must keep up to date.
        AddAccessory(AccesoriiFerUsaSauPanou(window), QString::number(width), window.FPozitie);
        // With the flag on, deletions renumber the consumption rows, which the check below relies
        // on.
        Order.FConsumulAFostModificat = true;
        TDataSet& consumed = Order.FConsumElement;
        consumed.Append();
        consumed.FieldByName("Cod_Mag").SetValue(width);
        consumed.FieldByName("Pozitie").SetValue(window.PozitieBaza());
        consumed.FieldByName("PozitieFerUsa").SetValue(window.FPozitie);
        consumed.Post();
    }

    void ExpectAllOnTheirWindows() const {
        for (const TAccesorii* list : AccessoryLists(Order))
            for (const TAccesoriu& accessory : list->FAccesorii) {
                const TFereastraUsa* window =
                    Order.FereastraUsaDupaPozitie(accessory.PozitieFerUsa);
                // A failed assertion leaves this helper but not the test that called it.
                ASSERT_TRUE(window);
                EXPECT_EQ(window->FWidth, accessory.Cod.toInt());
            }
        TClientDataSet consumed;
        // Walks a copy, so the current row of the order's own table doesn't move.
        consumed.OpenCopyOf(Order.FConsumElement);
        const TCurrentRow row(consumed);
        for (consumed.First(); !consumed.Eof(); consumed.Next()) {
            if (row.Whole("Pozitie") < 0) // of a deleted window
                continue;
            const TFereastraUsa* window = Order.FereastraUsaDupaPozitie(row.Whole("PozitieFerUsa"));
            ASSERT_TRUE(window);
            // A panel's window is stored under both numbers: the one at 3001 has 3 as its base
            // position.
            EXPECT_EQ(window->PozitieBaza(), row.Whole("Pozitie"));
            EXPECT_EQ(window->FWidth, row.Whole("Cod_Mag"));
        }
    }

    // Gives "500 600 [700 800]", the state from which the cases below start.
    void AddWindowsAndPanel() {
        AddWindowWithAccessory(nullptr, 500);
        AddWindowWithAccessory(nullptr, 600);
        TPanou& panel = AddPanel();
        AddWindowWithAccessory(&panel, 700);
        AddWindowWithAccessory(&panel, 800);
    }
};

TEST_F(OrderItems, PositionsFollowDeletingMovingAndSwapping) {
    using TEdit = std::function<void(TComandaCFU&)>;
    // Positions below 1000 are items, 3001 is the first window of panel 3, and 3000000 and up are
    // its coupling bars. Moving up means to a higher position. Edits at either end, on things that
    // don't exist, or between a panel's window and an item outside it must leave the order as it
    // was; 2000 in a swap is read as item 2.
    const std::pair<TEdit, const char*> cases[] = {
        {[](auto& o) { StergeObiect(o, 2); }, "500 [700 800]"},
        {[](auto& o) { StergeObiect(o, 3); }, "500 600"},
        {[](auto& o) { StergeObiect(o, 3001); }, "500 600 [800]"},
        {[](auto& o) { StergeObiect(o, 4), StergeObiect(o, 3000000); }, "500 600 [700 800]"},
        {[](auto& o) { UrcaPozitiaObj(o, 2); }, "500 [700 800] 600"},
        {[](auto& o) { CoboaraPozitiaObj(o, 2); }, "600 500 [700 800]"},
        {[](auto& o) { UrcaPozitiaObj(o, 3), CoboaraPozitiaObj(o, 1); }, "500 600 [700 800]"},
        {[](auto& o) { CoboaraPozitiaObj(o, 3002); }, "500 600 [700 800]"},
        {[](auto& o) { InterschimbaPozitiaObj(o, 1, 2000); }, "600 500 [700 800]"},
        {[](auto& o) { InterschimbaPozitiaObj(o, 3001, 3002); }, "500 600 [800 700]"},
        {[](auto& o) { InterschimbaPozitiaObj(o, 1, 3); }, "500 600 [700 800]"},
        {[](auto& o) { InterschimbaPozitiaObj(o, 3001, 1); }, "500 600 [700 800]"},
    };
    for (const auto& [edit, expected] : cases) {
        // Starts each case from an empty order. Consumption of the items deleted here may remain
        // with negative positions, which the check skips.
        while (Order.UltimaPozitie() > 0)
            StergeObiect(Order, 1);
        AddWindowsAndPanel();
        edit(Order);
        EXPECT_EQ(Widths(), expected);
        ExpectAllOnTheirWindows();
    }
}

TEST_F(OrderItems, RandomEditsLeaveNoGapsAndNoStrayAccessories) {
    // The fixed seed makes the same edits in each run, so a failure can be repeated.
    std::mt19937 random(7);
    for (int step = 0; step < 600; ++step) {
        const auto any = [&](int count) { return int(random() % unsigned(count)); };
        // Reaches one past the last item, so edits also meet positions that don't exist; the
        // window number below may miss in the same way.
        const int position = 1 + any(Order.UltimaPozitie() + 1);
        TPanou* panel = Order.PanouDupaPozitie(position);
        const int inPanel = position * 1000 + 1 + any(3);
        switch (any(9)) {
        case 0:
            AddPanel();
            break;
        case 1:
        case 2:
            // The step makes the width unique, so a stray accessory can't match another window by
            // chance. Without a panel at the position, the window goes into the order itself.
            AddWindowWithAccessory(panel, 400 + step);
            break;
        case 3:
            StergeObiect(Order, any(2) ? position : inPanel);
            break;
        case 4:
            UrcaPozitiaObj(Order, position);
            break;
        case 5:
            InterschimbaPozitiaObj(Order, position, 1 + any(4));
            break;
        case 6:
            InterschimbaPozitiaObj(Order, inPanel, position * 1000 + 1);
            break;
        case 7:
            if (panel)
                AddCoupling(*panel).FLivrarePeFer = any(2);
            break;
        default:
            Order.SetPozObjSelUnic(any(2) ? inPanel : position * 1'000'000 + 1);
        }
        // Items must count 1, 2, 3 without gaps, and windows of panel p must be p * 1000 + 1, + 2
        // and so on.
        for (int expected = 0; const TObjComanda* item : Order.Obiecte())
            ASSERT_EQ(item->FPozitie, ++expected);
        for (const TPanou* each : Order.Panouri())
            for (int k = 0; const TFereastraUsa* window : each->FerestreUsi())
                ASSERT_EQ(window->FPozitie, each->FPozitie * 1000 + ++k);
        // A selected bar must still belong to the selected panel, whatever the edits since its
        // selection have moved or deleted.
        if (const TProfilLegatura* bar = Order.ProfilLegaturaSelectat()) {
            ASSERT_GE(IndexOfItem(Order.PanouSelectat()->ProfileLegatura(), bar), 0);
        }
        ExpectAllOnTheirWindows();
    }
}

TEST_F(OrderItems, TheThousandthItemIsRefused) {
    // A thousandth window in panel 1 would get 1 * 1000 + 1000 = 2000, the number that stands for
    // item 2 itself. For the same reason the order stops at 999 items, as 1000 would read as item
    // 1.
    TPanou& panel = AddPanel(999);
    EXPECT_THROW(AddWindow(panel), Exception);
    EXPECT_THROW(AdaugaFereastraUsa(panel, LooseWindow()), Exception);
    EXPECT_EQ(panel.UltimaPozitie(), 1999);
    while (Order.UltimaPozitie() < 999)
        AddPanel();
    EXPECT_THROW(AddWindow(), Exception);
    EXPECT_THROW(AddPanel(), Exception);
    EXPECT_THROW(AdaugaFereastraUsa(Order, LooseWindow()), Exception);
    EXPECT_EQ(Order.UltimaPozitie(), 999);
}

TEST_F(OrderItems, SelectingOneThingSelectsItsPanelToo) {
    AddWindow();
    TPanou& panel = AddPanel(2);
    AddCoupling(panel);
    const TProfilLegatura& second = AddCoupling(panel);
    // Adding a bar selects it: 2 * 1000000 + 2 is the second bar of panel 2. While a bar is
    // selected no window is, and the other way round.
    EXPECT_EQ(Order.FSelection.PozObjSelUnic, 2000002);
    EXPECT_EQ(Order.ProfilLegaturaSelectat(), &second);
    EXPECT_EQ(Order.ObiectSelectatUnic(), nullptr);

    Order.SetPozObjSelUnic(2002);
    EXPECT_EQ(Order.PanouSelectat(), &panel);
    EXPECT_EQ(Order.ObiectSelectatUnic(), panel.FereastraUsa(1));
    EXPECT_EQ(Order.PozitieProfilLegaturaSelectat(), -1);

    Order.SetPozObjSelUnic(1);
    EXPECT_EQ(Order.PanouSelectat(), nullptr);
    EXPECT_EQ(Order.OchiSelectatUnic(), Order.FerestreUsi()[0]->Toc()->Ochi());
}

TEST_F(OrderItems, AfterADeletedWindowNoOtherOneIsSelected) {
    AddWindow();
    TPanou& panel = AddPanel(3);
    // The second call of each pair must find nothing selected. If the selection slid to the
    // neighbour that took over the number, the panel would end with fewer than two windows.
    for (const int position : {2002, 1}) {
        Order.SetPozObjSelUnic(position);
        StergeFereastraSelectata(Order);
        StergeFereastraSelectata(Order);
    }
    EXPECT_EQ(Order.UltimaPozitie(), 1);
    EXPECT_EQ(panel.FerestreUsi().size(), 2);
}

TEST_F(OrderItems, AWindowGoesIntoThePanelOfWhatIsSelected) {
    AddWindow();
    TPanou& panel = AddPanel(1);
    panel.SetCodObj(" A1 ");
    AddCoupling(panel);
    // Selecting the panel, one of its windows or one of its bars sends the new window into panel
    // 2. With a lone window or nothing selected it becomes a new item, so the first goes to 3 and
    // the last to 4.
    for (const auto& [selected, expected] :
         {std::pair{1, 3}, {2, 2002}, {2001, 2003}, {2000001, 2004}, {-1, 4}}) {
        Order.SetPozObjSelUnic(selected);
        std::unique_ptr<TFereastraUsa> window = LooseWindow(640);
        // A sub-series of its own for each window, so the row found below can only be the one that
        // this window brought.
        const QString subSeries = window->FSubSerieProfile = "Of " + QString::number(expected);
        // 17 is a wrong position on purpose: adding the window must replace it with the real one.
        AddAccessory(window->Accesorii(), "640", 17);
        EXPECT_EQ(AdaugaObjComanda(Order, std::move(window)), expected);
        EXPECT_TRUE(Order.FcdsSetariSeriiLoc.Locate("SubSerie", subSeries)) << expected;
        // Windows take the panel's code, trimmed of its spaces; those outside a panel have none.
        EXPECT_EQ(Order.FereastraUsaDupaPozitie(expected)->FCodObj, expected > 1000 ? "A1" : "");
    }
    // Three windows went into the panel, and their accessories moved from the windows' lists to
    // the panel's.
    EXPECT_EQ(panel.Accesorii().Count(), 3);
    EXPECT_EQ(panel.FereastraUsa(1)->Accesorii().Count(), 0);
    ExpectAllOnTheirWindows();
}

TEST_F(OrderItems, ReplacingHandsBackWhatStoodThere) {
    AddWindowsAndPanel();
    EXPECT_EQ(SchimbaObjComanda(Order, 2, LooseWindow(610))->Width(), 600);
    EXPECT_EQ(SchimbaObjComanda(Order, 3002, LooseWindow(810))->Width(), 800);
    // A window can't take the place of a panel, nor of an item that doesn't exist: the caller gets
    // back the very window it passed in, and the order is unchanged.
    EXPECT_EQ(SchimbaObjComanda(Order, 3, LooseWindow(900))->Width(), 900);
    EXPECT_EQ(SchimbaObjComanda(Order, 7001, LooseWindow(900))->Width(), 900);
    EXPECT_EQ(Widths(), "500 610 [700 810]");
    // The new window must be tied to the panel and the order in place of the one handed back.
    EXPECT_EQ(Order.FereastraUsaDupaPozitie(3002)->FParintePanou, Order.Panouri()[0]);
    EXPECT_EQ(Order.FereastraUsaDupaPozitie(3002)->ParinteComanda(), &Order);
}

// An item that was copied for undo may have moved since.
TEST_F(OrderItems, WhatReplacesAnItemElsewhereKeepsItsAccessories) {
    AddWindowsAndPanel();
    for (const int position : {2, 3}) {
        std::unique_ptr<TObjComanda> before =
            CopiazaFereastraUsaSauPanou(*Order.ObiectDupaPozitie(position));
        // The copy still names its old position, say 2, while the item now stands at 1. Putting
        // the copy there must rewrite the positions in its accessories, and for the panel those of
        // both windows, from 3001 to 2001 and so on.
        CoboaraPozitiaObj(Order, position);
        SchimbaObjComanda(Order, position - 1, std::move(before));
        ExpectAllOnTheirWindows();
    }
}

TEST_F(OrderItems, ARectangleIsResizedInPlace) {
    const TSideProfiles bars{TestBar(), TestBar(), TestBar(), TestBar()};
    AdaugaFereastraUsa(Order, BuildWindow(Engine, NewWindow(900, 1200), bars));
    AddPanel(1);
    SetTotalWidthFerUsaPoz(Order, 1, 750);
    EXPECT_EQ(TotalWidthFerUsaPoz(Order, 1), 750);
    EXPECT_EQ(TotalHeightFerUsaPoz(Order, 1), 1200);
    // -1 is the answer when no opening is selected.
    EXPECT_EQ(WidthOchiSel(Order), -1);
    Order.SetPozObjSelUnic(1);
    SetHeightOchiSel(Order, 1300);
    EXPECT_EQ(TotalHeightFerUsaSel(Order), 1300);
    // The order's own lookup doesn't reach into panels; the same position asked of the panel gives
    // the width.
    EXPECT_EQ(TotalWidthFerUsaPoz(Order, 2001), -1);
    EXPECT_EQ(TotalWidthFerUsaPoz(*Order.Panouri()[0], 2001), 1000);
}

TEST_F(OrderItems, SettersMarkAsFarAsTheyReach) {
    const TFereastraUsa& window = AddWindow();
    // Set directly, so that the first case can offer the same text with other line ends, which
    // must not count as a change.
    Order.FAdausuri = "A=1\r\nB=2";
    const struct {
        std::function<void(TComandaCFU&)> Set;
        bool Modified, WindowModified, Due;
    } cases[] = {
        {[](auto& o) { o.SetAdausuri("A=1\nB=2"), o.SetValoareTotala(0); }, false, false, false},
        {[](auto& o) { o.SetCuloarePlc("Grey"); }, true, false, false},
        {[](auto& o) { o.SetCuloareBaza("Oak"); }, true, true, false},
        {[](auto& o) { o.SetDiscount(5); }, true, false, true},
        {[](auto& o) { o.SetClasaVant(3); }, true, true, true},
        {[](auto& o) { o.SetAdausuriMontaj("M=1"); }, true, true, true},
    };
    for (const auto& [set, modified, windowModified, due] : cases) {
        // Marks left by the setter before would otherwise hide one that marks too little.
        ClearFlags();
        set(Order);
        EXPECT_EQ(std::tuple(Order.swModificat(), window.swModificat(), Order.swReConsum()),
                  std::tuple(modified, windowModified, due));
    }
}

TEST_F(OrderItems, DeletingItsLastAccessoryStillModifiesIt) {
    for (const char* code : {"A", "B", "A"})
        AddAccessory(*Order.FAccesorii, code);
    // Takes out both accessories with the code A, so B is left and a second call has nothing to
    // delete.
    EXPECT_TRUE(DeleteAccessory(Order, "A"));
    EXPECT_FALSE(DeleteAccessory(Order, "A"));
    EXPECT_EQ(NumarTotalAccesorii(Order), 1);
    ClearFlags();
    // The position of the order's own accessories stands for their whole list, so this empties it.
    // The marks were cleared just before, so the modification can only come from here.
    StergeObiect(Order, TComandaCFU::PozitieAccesorii);
    EXPECT_EQ(NumarTotalAccesorii(Order), 0);
    EXPECT_TRUE(Order.swModificat());
}

using OrderTables = TOrderTest;

TEST_F(OrderTables, ANewOrderTakesRatesValuesAndGasketsFromTheCatalogue) {
    EXPECT_FALSE(Order.swModificat());
    EXPECT_EQ(Order.FTabelValute.RecordCount(), 3);
    EXPECT_EQ(ValoriGlobale_Valoare(Order, "OverheadRate"), 12);
    EXPECT_EQ(ValoriGlobale_Valoare(Order, "Unknown"), 0);
    EXPECT_EQ(TipGarnituriUsa(Order), "Black");

    for (const char* series : {SampleAluminiumSeries, SampleAluminiumSeries, "O'Unknown"})
        IntroduceSerieIn_cdsSetariSeriiLoc(Order, series, "No such sub-series");
    // One row was there for the order's own series; the two new series add one each and the
    // repeated one adds nothing.
    EXPECT_EQ(Order.FcdsSetariSeriiLoc.RecordCount(), 3);
    Order.FSerieProfile = SampleAluminiumSeries;
    EXPECT_EQ(TipGarnituriFer(Order), "Black");
    // A series that the catalogue doesn't know has a row but no gaskets, and the quote in its name
    // must not break the search.
    Order.FSerieProfile = "O'Unknown";
    EXPECT_EQ(TipGarnituriFer(Order), "");
}

TEST_F(OrderTables, AnEngineWithoutACatalogueHoldsOrdersToo) {
    TOVEngineBase bare(Engine.Translation, {.CuBazaDeDate = false});
    TVariabile_DefOchiuri state(bare);
    // The state is set by hand before the order is made. Being declared between the two, it also
    // outlives the order.
    bare.VarDefO.Set(&state);
    TComandaCFU order(bare, NewOrder());
    EXPECT_EQ(AdaugaFerUsa(order, NewWindow(900, 900), MakeOutline(bare, LOutline()), false), 1);
    // Without a catalogue there is no picture to find, and that must give false instead of an
    // exception.
    EXPECT_FALSE(AdaugaImagineDbImage(order, "oak.png", true));
}

TEST_F(OrderTables, PicturesAreKeptOnceAndWhileInUse) {
    QBuffer file;
    QImage picture(8, 2, QImage::Format_RGB32);
    picture.fill(Qt::red);
    picture.save(&file, "PNG");
    Engine.DateCache().SaveFile("Images\\oak.png", file.data());
    AddCatalogueRows(Engine.DateCache(), "TipuriUmplutura.cds",
                     "| Denumire | DbImage | SchimbClrImg |\n"
                     "| Oak      | oak.png |              |\n"
                     "| Tinted   | oak.png | X            |\n"
                     "| Lost     | no.png  |              |");
    // A second request adds nothing, and neither does a name whose file is missing. Tinted gets a
    // row, but with an empty picture, as it is marked in SchimbClrImg.
    EXPECT_TRUE(AdaugaImagineTermopan(Order, "Oak"));
    EXPECT_FALSE(AdaugaImagineTermopan(Order, "Oak"));
    EXPECT_FALSE(AdaugaImagineTermopan(Order, "Lost"));
    EXPECT_TRUE(AdaugaImagineTermopan(Order, "Tinted"));
    EXPECT_TRUE(Order.FImgTermopan.FieldByName("ImaginePlaca").IsNull());

    // Just Oak is now used by a window, so the cleanup drops the row of Tinted and keeps the bytes
    // of Oak as they were in the file.
    AddWindow().Toc()->Ochi()->FTermopan.Denumire = "Oak";
    StergeImaginiTermopaneInexistente(Order);
    ASSERT_EQ(Order.FImgTermopan.RecordCount(), 1);
    EXPECT_EQ(Order.FImgTermopan.FieldByName("ImaginePlaca").AsBytes(), file.data());

    EXPECT_TRUE(AdaugaImagineDbImage(Order, "oak.png", true));
    EXPECT_FALSE(AdaugaImagineDbImage(Order, "oak.png", true));
    // Name and direction together make the key. The vertical picture is stored turned, so 8 x 2
    // becomes 2 x 8.
    ASSERT_TRUE(Order.FDbImage.Locate("DbImage;Vertical", QVariantList{"oak.png", true}));
    EXPECT_EQ(CreeazaBitmapDinCamp(Order.FDbImage.FieldByName("Imagine")).size(), QSize(2, 8));
}

TEST_F(OrderTables, ADamagedTextureIsLoggedAndLeftOut) {
    // The file has the signature of a PNG and nothing after it, so it is found but can't be read
    // as a picture. That must cost one line in the log and leave no row.
    Engine.DateCache().SaveFile("Images\\torn.png", "\x89PNG\r\n\x1a\n");
    EXPECT_FALSE(AdaugaImagineDbImage(Order, "torn.png", true));
    EXPECT_TRUE(Order.FDbImage.IsEmpty());
    EXPECT_EQ(Engine.Log().filter("torn.png: ").size(), 1);
}

TEST_F(OrderTables, OnlyKnownKeepsAreNotedAndEachOnce) {
    Engine.AddRows("ArticoleFeronerie.cds", "Cod_Mag: KEEP\nDesen: L(0,0,5,5)");
    TZDClientDataSet articles;
    Engine.DateCache().OpenTable(articles, "ArticoleFeronerie.cds");
    // The empty line is passed over, the spaces around KEEP are trimmed, UNKNOWN has no article
    // and the second KEEP is already noted, which leaves one row with the drawing of its article.
    AdaugaBlocatoriLaDetaliiBlocatori(Order, "\r\n KEEP \r\nUNKNOWN\r\nKEEP", articles);
    ASSERT_EQ(Order.FDetaliiBlocatori.RecordCount(), 1);
    EXPECT_EQ(Order.FDetaliiBlocatori.FieldByName("Desen").AsString(), "L(0,0,5,5)");
}

} // namespace
