/*
 * Tests how orders are grouped from an offer, passed into production, split, changed and traced
 * from cut pieces back to windows. The grouping tests work in memory, while Production and
 * CutOrders run on databases. Most of the latter save an offer, pass it with
 * TreceOfertaInProductie and then compare the rows of Comenzi with the order opened again. Several
 * write a file straight into the row, to get a state that SalveazaComanda would calculate or
 * refuse.
 */
#include "engine/calc/cutlist/cut_list.h"
#include "engine/calc/optimisers/bars/bar_optimiser.h"
#include "engine/design/items/order_items.h"
#include "engine/design/orders/element_codes.h"
#include "engine/design/orders/element_list.h"
#include "engine/design/sizes/pieces.h"
#include "engine/design/totals/order_totals.h"
#include "engine/designdb/lists/extra_fields.h"
#include "engine/designdb/orders/cut_pieces.h"
#include "engine/designdb/orders/grouping.h"
#include "engine/designdb/orders/production.h"
#include "engine/designdb/orders/tests/fixture.h"
#include "engine/designdb/workshop/optimisations.h"
#include "engine/order-file/order_file.h"
#include "foundation/cache/folder_cache.h"
#include "tracking/schema/tracking_database.h"

#include <QScopeGuard>

namespace {

// The place of a setting here is its bit in `chosen` below, so these eight give 256 combinations.
const std::vector<bool TSetariOV::*> GroupingSettings = {
    &TSetariOV::MediuDeLucru_cbxImparteCom_Serie,
    &TSetariOV::MediuDeLucru_cbxImparteCom_Culoare,
    &TSetariOV::MediuDeLucru_cbxImparteCom_FN,
    &TSetariOV::MediuDeLucru_cbxImparteCom_FeroFerUsa,
    &TSetariOV::MediuDeLucru_cbxImparteCom_CoduriCcv,
    &TSetariOV::MediuDeLucru_cbxImparteCom_AccGr,
    &TSetariOV::MediuDeLucru_cbxImparteCom_ProfilePanou,
    &TSetariOV::MediuDeLucru_cbxImparteCom_PastreazaPanourileIntregi,
};

} // namespace

/// Windows at 1 and 3, and a panel of two at 2.
class Grouping : public testing::Test {
protected:
    // In element lists the panel at 2 appears as 2000, with its windows as 2001 and 2002. The
    // accessories have the indexes 0, "Rulouri", and 1, "Plase".
    Grouping() {
        for (const char* name : {"fixed", "panel", "triangle"})
            AddGalleryItem(*Offer, name);
        AddAccessoryOfGroup(*Offer->FAccesorii, "Rulouri");
        AddAccessoryOfGroup(*Offer->FAccesorii, "Plase");
    }

    TWholeEngine Engine;
    TSetariOV& Settings = Engine.SetariOV();
    std::unique_ptr<TComandaCFU> Offer = NewOrder(Engine);
};

TEST_F(Grouping, NamesEachWindowExactlyOnceWhateverTheSettings) {
    // One window without a series and one with another colour, so that splitting by these two has
    // something to separate.
    Offer->FereastraUsaDupaPozitie(1)->FSerieProfile.clear();
    Offer->FereastraUsaDupaPozitie(2002)->FCuloare.AplExt = "Nuc";
    for (unsigned chosen = 0; chosen < 1u << GroupingSettings.size(); ++chosen) {
        // The shift binds before the &, so this is bit i: with `chosen` 5, the settings 0 and 2
        // are on.
        for (size_t i = 0; i < GroupingSettings.size(); ++i)
            Settings.*GroupingSettings[i] = chosen >> i & 1;
        // All lists are joined before they are taken apart, so the count shows both a window that
        // was lost and one that two orders would make.
        const QStringList items = ElementListsOfOrders(*Offer).join(',').split(',');
        for (const char* item : {"1", "2000", "2001", "2002", "3"})
            ASSERT_EQ(items.count(item), 1) << item << " with settings " << chosen;
    }
}

TEST_F(Grouping, FollowsTheSettings) {
    const auto lists = [&] { return ElementListsOfOrders(*Offer).join(" | "); };
    EXPECT_EQ(lists(), "1,2000,2001,2002,3,Accesorii");
    // The settings add up from here on; none is switched off again before the end of the test.
    Offer->FereastraUsaDupaPozitie(2002)->FSerieProfile = "Other";
    Settings.MediuDeLucru_cbxImparteCom_Serie = true;
    EXPECT_EQ(lists(), "1,2000,2001,3,Accesorii | 2002");
    Settings.MediuDeLucru_cbxImparteCom_PastreazaPanourileIntregi = true;
    Settings.MediuDeLucru_cbxImparteCom_FN = true;
    // Keeping panels whole outweighs the series, so 2002 comes back to its panel, while the
    // triangle at 3 now leaves by its shape.
    EXPECT_EQ(lists(), "1,2000,2001,2002,Accesorii | 3");
    Settings.MediuDeLucru_cbxImparteCom_ProfilePanou = true;
    Settings.MediuDeLucru_cbxImparteCom_AccGr = true;
    // The panel's own profiles become a list, and so does each group of accessories. AccGr=---
    // marks the lists of windows that take none of the grouped accessories along.
    EXPECT_EQ(lists(), "2000,AccGr=--- | 1,2001,2002,AccGr=--- | 3,AccGr=--- | AccGr=Plase | "
                       "AccGr=Rulouri");
    Settings.MediuDeLucru_cbxImparteCom_AccGrInclusivPeFer = true;
    EXPECT_EQ(lists(), "2000 | 1,2001,2002 | 3 | AccGr=Plase | AccGr=Rulouri");
}

TEST_F(Grouping, SplitsAListInTwo) {
    // Blanks and empty entries are dropped, and a panel named by its position stands for itself
    // and its windows.
    EXPECT_EQ(AjusteazaElementeLaV12(*Offer, " 2, ,3"), "2000,2001,2002,3");
    // A second "Rulouri" at index 2, so that this group has two accessories, 0.0 and 0.2, and can
    // be split itself.
    AddAccessoryOfGroup(*Offer->FAccesorii, "Rulouri");
    Offer->SetTipListaLaDeschidere(tlComenzi);
    // Each case has the order's list, what is chosen from it, and the two parts or the refusal. An
    // element that isn't in the list is ignored, as the 7 beside 3, but when nothing else is
    // chosen the answer is -7. Taking all windows gives -8. A group must be split by naming its
    // accessories: without numbers the answer is -5, with all of them -6.
    const std::array<QString, 3> cases[] = {
        {"1,3,Accesorii", "3,7", "1,Accesorii | 3"},
        {"1,3,AccGr=---", "3", "1, AccGr=--- | 3, AccGr=---"},
        {"1,3", "7", "-7"},
        {"1,3,AccGr=---", "3,1", "-8"},
        {"AccGr=Rulouri", "AccGr=Rulouri,AccNo=0.2",
         "AccGr=Rulouri,AccNo=0.0 | AccGr=Rulouri,AccNo=0.2"},
        {"AccGr=Rulouri", "AccGr=Rulouri", "-5"},
        {"AccGr=Rulouri", "AccGr=Rulouri,AccNo=0.0;0.2", "-6"},
    };
    for (const auto& [list, chosen, expected] : cases) {
        SeteazaElementeleComenzii(*Offer, list);
        const TElementeImpartite parts = SplitElementList(*Offer, list, chosen);
        EXPECT_EQ(parts.Refusal ? QString::number(parts.Refusal) : parts.ElmV + " | " + parts.ElmN,
                  expected);
    }
}

TEST_F(Grouping, ACutPieceLeadsBackToItsPlace) {
    TFereastraUsa& window = AddWindow(*Offer, {.Width = 1500, .Height = 1200});
    // One mullion at 600 divides the window in two; parts[0] is the part to its left, as the check
    // further down shows.
    const std::vector<TOchi*> parts = AddMullions(RootOf(window), {600});
    Offer->FIDUnicOferta = "A";
    TDeOptimizat piece;
    piece.IDUnicOferta = "A";
    // With no order of this code, the piece has to be found by its offer's ID.
    piece.CodUnicComanda = 77; // which no order has
    // The window just added is the fourth item, after the three of the fixture.
    piece.PozFerUsa = 4;
    piece.IDUnicProfil = window.ProfilToc().IDUnicProfil;
    EXPECT_EQ(IdentificaFerUsa(piece, {Offer.get()}).Rama, window.Toc());
    // The piece is of the frame here, so no mullion may be found for it, although the window has
    // one.
    EXPECT_FALSE(IdentificaBandou(piece, window).OchiBnd);

    piece.IDUnicProfil = window.Bandouri().front().Profil().IDUnicProfil;
    const TBandouIdentificat mullion = IdentificaBandou(piece, window);
    EXPECT_EQ(mullion.TipImpBandou, imVERTICAL);
    EXPECT_EQ(mullion.OchiStBnd, parts[0]);
    EXPECT_EQ(mullion.PrTocPrindere1.IDUnicProfil, window.Toc()->ProfilSus().IDUnicProfil);

    // 2002 is window 2 of the panel at 2, and the panel has to be found with it. 1002 would be a
    // window of a panel at 1, where a single window stands, so nothing is found.
    piece.PozFerUsa = 2002;
    EXPECT_EQ(IdentificaFerUsa(piece, {Offer.get()}).Panou, Offer->PanouDupaPozitie(2));
    piece.PozFerUsa = 1002;
    EXPECT_FALSE(IdentificaFerUsa(piece, {Offer.get()}).FerUsa);

    // An accessory is found by its element code, here 9, and not by its position.
    Offer->FAccesorii->FAccesorii[1].CodUnicElement = piece.PrimulCodUnicElement = 9;
    const TAccessoryPlace accessory = IdentificaAccesoriu(piece, {Offer.get()});
    EXPECT_EQ(accessory.Accesorii, Offer->FAccesorii.get());
    EXPECT_EQ(accessory.Index, 1);
}

TEST_F(Grouping, ASideLeadsToItsCutPiece) {
    Offer->FIDUnicOferta = "A";
    const TLatura& side = *RootOf(*Offer->FereastraUsaDupaPozitie(3)).FormaNereg()->Latura();
    TDeOptimizat piece;
    piece.IDUnicOferta = "A";
    piece.PozFerUsa = 3;
    piece.NrBucataFereastra = 2;
    piece.IDUnicProfil = side.FProfil.IDUnicProfil;
    piece.TipProfilSimplu = TTipProfilSimplu::Toc;
    // The reinforcement has the same offer, position, copy and profile ID as the frame piece and
    // differs only in its type, so a search that overlooks the type would stop at it.
    TDeOptimizat steel = piece;
    steel.TipProfilSimplu = TTipProfilSimplu::Otel;
    // The piece is put behind a list with nothing but steel, a bar without pieces and a steel
    // piece on its own bar. The search has to get past all three.
    TArrayOfTListaProfile plan(2);
    plan[0].Opti.resize(1);
    plan[0].Opti[0].Profile = {steel};
    plan[1].Opti.resize(2);
    plan[1].Opti[1].Profile = {steel, piece};
    EXPECT_EQ(IdentificaProfilDO(side, 2, plan), &plan[1].Opti[1].Profile[1]);
    // The plan holds copy 2 only, so copy 1 has no piece; and under another offer's ID the same
    // side has none either.
    EXPECT_FALSE(IdentificaProfilDO(side, 1, plan));
    Offer->FIDUnicOferta = "B";
    EXPECT_FALSE(IdentificaProfilDO(side, 2, plan));
}

class Production : public TWithOrders {};
ON_EVERY_DATABASE(Production);

TEST_P(Production, AnOfferBecomesAllItsOrdersOrNone) {
    // An extra field that both lists show and that an order takes over from its offer. Its column
    // exists in the tables only after the update below.
    AppendRow(Db.utCampuriSupOfCom, {{"Nume", "Zona"},
                                     {"Tip", "String"},
                                     {"Lungime", 30},
                                     {"VizibilInOferte", "X"},
                                     {"VizibilInComenzi", "X"},
                                     {"SeCopiazaDinOferteInCom", "X"}});
    ActualizeazaToateTabeleleCuCampuriSupOfCom(Db, false);
    const auto offer = SavedOffer({"fixed", "triangle", "tilt-and-turn"});
    const TOfferKey key = OfferKeyOf(*offer);
    // Written to the rows alone, after the offer was saved. The orders must therefore take both
    // values from the tables, as the stored file doesn't know them.
    Db.ucDL.Execute("UPDATE " + key.Table + " SET Zona='Vest'");
    Db.ucDL.Execute("UPDATE Clienti SET CodClient='K7'");
    // Separates the triangle from the rectangular windows, so that two orders come of one offer.
    Settings.MediuDeLucru_cbxImparteCom_FN = true;
    Settings.ExportConsum_ExAutoLaTrecereaInProd = 3;

    // The second of its orders finds its number taken.
    Db.Insert("Comenzi", {{"CodUnic", 2}, {"IDUnicOferta", "other"}, {"Salvari", ""}});
    EXPECT_THROW(TreceOfertaInProductie(Engine, key), EDatabaseError);
    // The first order could have been stored, but it went with the second: just the row in the way
    // is left, and the offer isn't marked.
    EXPECT_EQ(Db.Text("SELECT CodUnic FROM Comenzi"), "2");
    EXPECT_EQ(Column(*offer, "TrecutInProductie"), "");
    Db.ucDL.Execute("DELETE FROM Comenzi");

    int exported = 0;
    // The export fails after it has counted the rows of the sum. The orders must be made all the
    // same, for they don't depend on the other system.
    const auto exportSum = [&](const QString&, TDataSet& rows, TComandaCFU&, bool isSum) {
        exported = isSum ? rows.RecordCount() : 0;
        throw Exception("The other system is away");
    };
    const auto orders = TreceOfertaInProductie(Engine, key, {.ExportaConsum = exportSum});
    ASSERT_EQ(orders.size(), 2u);
    EXPECT_GT(exported, 0);
    EXPECT_EQ(Db.Texts("SELECT Elemente FROM Comenzi ORDER BY CodUnic"), QStringList({"1,3", "2"}));
    EXPECT_EQ(Db.Text("SELECT TotalFerestreUsi FROM Comenzi ORDER BY CodUnic"), "2,1");
    EXPECT_EQ(Db.Text("SELECT Zona FROM Comenzi"), "Vest,Vest");
    EXPECT_EQ(Db.Text("SELECT CodClient FROM Comenzi"), "K7,K7");
    EXPECT_EQ(Column(*offer, "TrecutInProductie"), "X");
    // The log names the codes of both orders. They go on at 3, although the table had been
    // emptied.
    EXPECT_EQ(
        Db.Text("SELECT Obs FROM " + NumeTabelActiuni(Db.DataDePeServer()) + " WHERE Obs <> ''"),
        "CodUnicComanda=3,4");
    // Once it has become orders, the offer may no longer be deleted.
    EXPECT_FALSE(OfertaPoateFiStearsa(Db, Db.UserName(), key.IDUnicOferta, "Pop"));

    // Hides the field in the list of orders. The value in the row stays and has to be read on
    // opening.
    ChangeRow(Db.utCampuriSupOfCom, {{"VizibilInComenzi", ""}});
    ActualizeazaToateTabeleleCuCampuriSupOfCom(Db, false);
    const auto second = DeschideFisierComanda(Engine, orders[1].CodUnic).Comanda;
    ASSERT_TRUE(second);
    EXPECT_EQ(second->FDateOferta.ValoareCampSup("Zona"), "Vest") << "the list only hides it";
    EXPECT_EQ(ListaElementeComanda(*second, false), "2");

    // A consumption that was edited by hand outlives a save.
    Db.ucDL.Execute("UPDATE Comenzi SET ConsumEditat=:1", {QByteArray("by hand")});
    ASSERT_TRUE(SalveazaComanda(*second));
    EXPECT_EQ(Db.Text("SELECT COUNT(ConsumEditat) FROM Comenzi"), "2");
    second->FswOptiAModificatPierdereaInConsum = true;
    ASSERT_TRUE(SalveazaComanda(*second));
    EXPECT_EQ(Db.Text("SELECT COUNT(ConsumEditat) FROM Comenzi"), "1");
}

TEST_P(Production, AnOrderIsSplit) {
    const auto offer = SavedOffer({"fixed", "panel"});
    const int first = TreceOfertaInProductie(Engine, OfferKeyOf(*offer)).at(0).CodUnic;
    // Stands in for the user, who is asked which elements go into the new order.
    const auto choosing = [](const QString& items) {
        return [items](TComandaCFU&, const QString&) { return items; };
    };
    // All windows are chosen, which would leave the old order without any, hence the same -8 as
    // from SplitElementList.
    EXPECT_EQ(ImparteComanda(Engine, first, choosing("1,2000,2001,2002")).CodUnic, -8);

    // The order is launched while the user is still choosing. The new order has to take over the
    // cycle as it is afterwards, or one half would drop out of production.
    const auto whileItIsLaunched = [&](TComandaCFU&, const QString&) {
        Db.ucDL.Execute("UPDATE Comenzi SET CodCicluProd=5");
        return QString("2002");
    };
    const TComandaImpartita split = ImparteComanda(Engine, first, whileItIsLaunched);
    ASSERT_GT(split.CodUnic, first);
    EXPECT_EQ(Db.Text("SELECT CodCicluProd FROM Comenzi"), "5,5");
    EXPECT_EQ(Db.Texts("SELECT Elemente FROM Comenzi ORDER BY CodUnic"),
              QStringList({"1,2000,2001", "2002"}));
    // The fixed window and 2001 make two, 2002 makes one; the panel's own 2000 doesn't count as a
    // window.
    EXPECT_EQ(Db.Text("SELECT TotalFerestreUsi FROM Comenzi ORDER BY CodUnic"), "2,1");
    // Neither half may stay locked after the split.
    EXPECT_EQ(Db.Text("SELECT COUNT(*) FROM Comenzi WHERE DeschisDe <> ''"), "0");
    const auto moved = DeschideFisierComanda(Engine, split.CodUnic).Comanda;
    EXPECT_FALSE(moved->FereastraUsaDupaPozitie(2001)->InclusInComanda());
    EXPECT_TRUE(moved->FereastraUsaDupaPozitie(2002)->InclusInComanda());
}

TEST_P(Production, AnOrderKeepsItsWindowsWhenOthersMove) {
    const auto offer = SavedOffer({"fixed", "triangle", "tilt-and-turn", "panel"});
    Settings.MediuDeLucru_cbxImparteCom_FN = true;
    const int first = TreceOfertaInProductie(Engine, OfferKeyOf(*offer)).at(0).CodUnic;
    const auto elements = [&] { return Db.Texts("SELECT Elemente FROM Comenzi ORDER BY CodUnic"); };
    // By their place in the offer the triangle is 2 and the panel 4. The triangle becomes an order
    // of its own and the rest stays together.
    EXPECT_EQ(elements(), QStringList({"1,3,4000,4001,4002", "2"}));

    auto order = DeschideFisierComanda(Engine, first).Comanda;
    // A save without changes must give the same list again.
    ASSERT_TRUE(SalveazaComanda(*order));
    EXPECT_EQ(elements()[0], "1,3,4000,4001,4002");
    // The items behind it move up: the triangle, which belongs to the other order, is now 1, and
    // the others are 2 and 3. The list has to follow the windows and not the numbers.
    StergeFereastra(*order, 1);
    ASSERT_TRUE(SalveazaComanda(*order));
    order = DeschideFisierComanda(Engine, first).Comanda;
    EXPECT_FALSE(order->FereastraUsaDupaPozitie(1)->InclusInComanda()) << "the triangle";
    EXPECT_TRUE(order->FereastraUsaDupaPozitie(2)->InclusInComanda());
    // The other order keeps its "2", because the position counts in its own file, from which
    // nothing was deleted.
    EXPECT_EQ(elements(), QStringList({"2,3000,3001,3002", "2"}));
}

TEST_P(Production, AnOrdersListFollowsItsChanges) {
    const auto offer = NewOffer(Db, {"fixed", "triangle"});
    // The first group has a comma and a number in its name, which a list separated by commas could
    // easily take for two elements.
    for (const char* group : {"Plase țânțari, 1", "Rulouri", "Rulouri"})
        AddAccessoryOfGroup(*offer->FAccesorii, group);
    ASSERT_TRUE(SalveazaComanda(*offer));
    Settings.MediuDeLucru_cbxImparteCom_FN = true;
    const auto made = TreceOfertaInProductie(Engine, OfferKeyOf(*offer));
    ASSERT_EQ(made.size(), 2u);
    // Opens the order, changes and saves it, and opens it again, to make sure that the stored list
    // and the number of windows agree with those in memory. Answers the new list.
    const auto changed = [&](int codUnic, const std::function<void(TComandaCFU&)>& change) {
        const auto order = DeschideFisierComanda(Engine, codUnic).Comanda;
        change(*order);
        EXPECT_TRUE(SalveazaComanda(*order)) << LastMessage().toStdString();
        const auto stored = DeschideFisierComanda(Engine, codUnic).Comanda;
        EXPECT_EQ(stored->FElementeLaSalvare, order->FElementeLaSalvare);
        EXPECT_EQ(NrTotalFerestreUsi(*stored, mnfuInclusInComanda),
                  NrTotalFerestreUsi(*order, mnfuInclusInComanda));
        return order->FElementeLaSalvare;
    };
    // Indexes 0 to 2 belong to the first order, so the new accessory is named singly, as 0.3;
    // "Accesorii" would claim all of them.
    EXPECT_EQ(changed(made[1].CodUnic,
                      [](TComandaCFU& order) { AddAccessoryOfGroup(*order.FAccesorii, "Own"); }),
              "2,AccNo=0.3");
    // Deleting index 0 moves the order's own accessory from 3 to 2. With its window gone as well,
    // it is all that the list still names.
    EXPECT_EQ(changed(made[1].CodUnic,
                      [](TComandaCFU& order) {
                          order.FAccesorii->Delete(0);
                          StergeFereastra(order, 2);
                      }),
              "AccNo=0.2");
    EXPECT_EQ(changed(made[0].CodUnic, [](TComandaCFU& order) { StergeFereastra(order, 1); }),
              "Accesorii");
    // An order from which everything was removed can still be saved, with an empty list.
    EXPECT_EQ(changed(made[0].CodUnic, [](TComandaCFU& order) { order.FAccesorii->Clear(); }), "");

    Settings.MediuDeLucru_cbxImparteCom_AccGr = true;
    const auto groups = TreceOfertaInProductie(Engine, OfferKeyOf(*offer));
    // Two orders of windows, split by shape, and one for each of the two groups of accessories.
    ASSERT_EQ(groups.size(), 4u);
    EXPECT_EQ(groups[2].Elemente, "AccGr=Plase țânțari, 1");
    const auto blinds = DeschideFisierComanda(Engine, groups[2].CodUnic).Comanda;
    EXPECT_FALSE(blinds->FereastraUsaDupaPozitie(1)->InclusInComanda());
    EXPECT_TRUE(blinds->FAccesorii->InclusInComandaV12(0));
    // One of the two "Rulouri" is left, so the group still stands for the order, and its list
    // doesn't change.
    EXPECT_EQ(changed(groups[3].CodUnic, [](TComandaCFU& order) { order.FAccesorii->Delete(1); }),
              "AccGr=Rulouri");
}

/// Production finds pieces by them.
TEST_P(Production, NoTwoOrdersOfAnOfferHaveTheSameElementCode) {
    const auto offer = SavedOffer({"fixed", "triangle"});
    Settings.MediuDeLucru_cbxImparteCom_FN = true;
    const auto made = TreceOfertaInProductie(Engine, OfferKeyOf(*offer));
    ASSERT_EQ(made.size(), 2u);
    const auto code = [](const TComandaCFU& order, int position) {
        return order.FereastraUsaDupaPozitie(position)->FCodUnicElement;
    };
    // Both are opened before either is saved, so neither has the other's later codes in memory.
    const auto first = DeschideFisierComanda(Engine, made[0].CodUnic).Comanda;
    const auto second = DeschideFisierComanda(Engine, made[1].CodUnic).Comanda;
    // The window has code 1 and the triangle 2. Two pieces need two codes in a row, but 2 is
    // taken, so the window moves to 3 and 4.
    SetNrBucati(*first->FereastraUsaDupaPozitie(1), 2);
    ASSERT_TRUE(SalveazaComanda(*first));
    EXPECT_EQ(code(*first, 1), 3);
    EXPECT_EQ(code(*first, 2), 2) << "the other order's";
    // The door gets 5, since 3 and 4 now belong to the first order, which this one can learn only
    // from the database.
    AddGalleryItem(*second, "door");
    ASSERT_TRUE(SalveazaComanda(*second));
    EXPECT_EQ(code(*second, 2), 2);
    EXPECT_EQ(code(*second, 3), 5);
    ASSERT_TRUE(SalveazaComanda(*first));
    EXPECT_EQ(code(*first, 1), 3);

    // With the file of the second order unreadable, its codes are unknown. A new item in the first
    // could get one of them, so the save must fail and name the order that is to blame.
    Db.ucDL.Execute("UPDATE Comenzi SET Fisier=:1 WHERE CodUnic=:2",
                    {QByteArray("damaged"), made[1].CodUnic});
    AddGalleryItem(*first, "door");
    try {
        SalveazaComanda(*first);
        ADD_FAILURE() << "The door may have the code of a piece that can't be read";
    } catch (const Exception& error) {
        EXPECT_TRUE(error.Message().contains(QString::number(made[1].CodUnic)));
    }
}

TEST_P(Production, AnOfferThatChangesMeanwhileDoesntPass) {
    const auto offer = SavedOffer({"fixed"});
    const TOfferKey key = OfferKeyOf(*offer);
    Settings.ExportConsum_ExAutoLaTrecereaInProd = 2;
    QStringList messages;
    // The export is called in the midst of the pass, which makes it the place to let something
    // happen at the same time.
    const auto passWhile = [&](const std::function<void()>& happens) {
        return TreceOfertaInProductie(
            Engine, key,
            {.ListaMesaje = &messages, .ExportaConsum = [&](auto&&...) { happens(); }});
    };
    // In the first case the offer is saved meanwhile. In the second another pass overtakes this
    // one and makes its order, so the outer pass must make none: one row in the end, and one
    // message for each refusal.
    EXPECT_TRUE(passWhile([&] { SalveazaComanda(*offer); }).empty());
    EXPECT_TRUE(passWhile([&] { TreceOfertaInProductie(Engine, key); }).empty());
    EXPECT_EQ(messages.size(), 2);
    EXPECT_EQ(Db.Text("SELECT COUNT(*) FROM Comenzi"), "1");
    EXPECT_EQ(passWhile([] {}).size(), 1u) << "it may pass again";
}

TEST_P(Production, AnOfferWhoseWindowIsNoLongerMadeDoesntPass) {
    const auto offer = SavedOffer({"fixed", "door"});
    // The window refers to a profile that the catalogue doesn't have. The file goes straight into
    // the row, so that the pass is the first to come upon it.
    offer->FereastraUsaDupaPozitie(1)->FormaNereg()->Latura()->FProfil.Cod = "GONE";
    const QByteArray file = Salveaza(*offer);
    Db.ucDL.Execute("UPDATE " + OfThisYear("Oferte2") + " SET Fisier=:1", {file});
    QStringList messages;
    EXPECT_TRUE(
        TreceOfertaInProductie(Engine, OfferKeyOf(*offer), {.ListaMesaje = &messages}).empty());
    // The message has to name the window by its position, 01.
    EXPECT_THAT(messages.join('\n').toStdString(), testing::HasSubstr("01 nu mai"));
    EXPECT_EQ(Db.Text("SELECT COUNT(*) FROM Comenzi"), "0");
}

TEST_P(Production, AnOfferThatCantBeCalculatedKeepsItsMaterial) {
    const auto offer = SavedOffer({"fixed", "panel"});
    const QString currency = offer->FValutaBaza;
    // IsDue is the setting that asks for a new calculation at the pass, while without
    // HasConsumption the offer itself is due. The fourth case passes although calculating is
    // blocked, as neither asks for it. The last fails although the setting is off, as the offer
    // has no material and its currency is gone.
    const struct {
        const char* What;
        QString Currency, Formula;
        bool IsBlocked, IsDue, HasConsumption, Passes;
    } cases[] = {
        {"its currency is gone", "GONE", "", false, true, true, false},
        {"its price formula is wrong", currency, "a = (", false, true, true, false},
        {"it is old and read-only", currency, "", true, true, true, false},
        {"it needn't be calculated", currency, "", true, false, true, true},
        {"it was saved when its currency was gone", "GONE", "", false, false, false, false},
    };
    // A successful pass writes this centre into the offer's row, so an empty CP_Cod afterwards
    // shows that a refused one has left the row alone.
    Settings.Liste_cbxCentruProdImplicit = "North";
    for (const auto& one : cases) {
        SCOPED_TRACE(one.What);
        offer->FValutaBaza = one.Currency;
        offer->FAdausuri = one.Formula;
        offer->SetswReConsum(!one.HasConsumption);
        const QByteArray file = Salveaza(*offer);
        Db.ucDL.Execute("UPDATE " + OfThisYear("Oferte2") + " SET Fisier=:1", {file});
        Engine.BlocheazaCompletCalculareConsum = one.IsBlocked;
        Settings.ConsumSiOferta_cbxReConsumInProd = one.IsDue;
        QStringList messages;
        EXPECT_EQ(
            TreceOfertaInProductie(Engine, OfferKeyOf(*offer), {.ListaMesaje = &messages}).size(),
            size_t(one.Passes));
        EXPECT_EQ(messages.size(), !one.Passes);
        EXPECT_EQ(Column(*offer, "CP_Cod"), one.Passes ? "North" : "");
        // Clears the centre, so that the next case starts without it.
        Db.ucDL.Execute("UPDATE " + OfThisYear("Oferte") + " SET CP_Cod=''");
        // After a refusal the file must be the same byte for byte, with the material that it had.
        EXPECT_TRUE(one.Passes ||
                    Db.ucDL.QueryValue("SELECT Fisier FROM " + OfThisYear("Oferte2")) == file);
    }
}

TEST_P(Production, AWindowOfNoPiecesHoldsNoOfferUp) {
    Settings.FormarePret_cbxVarNrBuc = true;
    const auto offer = NewOffer(Db, {"fixed", "door"});
    // The door stays in the offer with no pieces, so there is nothing of it to make.
    SetNrBucati(*offer->FereastraUsaDupaPozitie(2), 0);
    ASSERT_TRUE(SalveazaComanda(*offer));
    // Puts the formula into the stored file, tries the pass, and takes the mark of production away
    // so that the same offer can be tried again.
    const auto passes = [&](const QString& formula) {
        offer->FAdausuri = formula;
        Db.ucDL.Execute("UPDATE " + OfThisYear("Oferte2") + " SET Fisier=:1", {Salveaza(*offer)});
        const bool hasPassed = !TreceOfertaInProductie(Engine, OfferKeyOf(*offer)).empty();
        Db.ucDL.Execute("UPDATE " + OfThisYear("Oferte") + " SET TrecutInProductie=''");
        return hasPassed;
    };
    // For the door this divides by 0 and can't be calculated. It has no material that could be
    // lost, so the offer passes.
    const QString forEach = "PretTamplarie = Profiles / NrBuc";
    EXPECT_TRUE(passes(forEach));
    Engine.BlocheazaCompletCalculareConsum = true; // it is old and read-only
    EXPECT_TRUE(passes(""));
    Engine.BlocheazaCompletCalculareConsum = false;
    // An accessory gives the door something to be made in spite of its 0 pieces, and now the
    // failed calculation does matter.
    AddAccessory(offer->FereastraUsaDupaPozitie(2)->Accesorii(), "Trickle vent", 1);
    EXPECT_FALSE(passes(forEach)) << "the vent would be missing";
}

/// New element codes make it due, although nobody has changed it.
TEST_P(Production, AnOrderThatNeedsCodesButCantBeCalculatedKeepsItsMaterial) {
    const auto offer = SavedOffer({"fixed", "door"});
    const int code = TreceOfertaInProductie(Engine, OfferKeyOf(*offer)).at(0).CodUnic;
    const auto order = DeschideFisierComanda(Engine, code).Comanda;
    const QString currency = order->FValutaBaza;
    const auto movesDoor = [](TComandaCFU&, const QString&) { return QString("2"); };
    const std::tuple<const char*, QString, QString, bool, QString> cases[] = {
        {"its currency is gone", "GONE", "", false, ""},
        {"its price formula is wrong", currency, "a = (", false, ""},
        {"it is old and read-only", currency, "", true, ""},
        {"the calculation breaks off", currency, "", false, "B70ProfilePreturi.cds"},
    };
    // Takes the door's code away in the stored files below. Saving must give it a new one, and
    // that makes it due.
    order->FereastraUsaDupaPozitie(2)->FCodUnicElement = 0;
    for (const auto& [what, ofCase, formula, isBlocked, missingTable] : cases) {
        SCOPED_TRACE(what);
        order->FValutaBaza = ofCase;
        order->FAdausuri = formula;
        const QByteArray file = Salveaza(*order);
        Db.ucDL.Execute("UPDATE Comenzi SET Fisier=:1", {file});
        Engine.BlocheazaCompletCalculareConsum = isBlocked;
        const auto opened = DeschideFisierComanda(Engine, code).Comanda;
        // Removes a table that the calculation needs after the order has been opened, so that it
        // fails on the way and not at the checks before it.
        if (!missingTable.isEmpty())
            Engine.DateCache().DeleteFile(missingTable);
        // The second attempt works on what the first has left behind. If the order still counted
        // as changed, or had lost its rows, it would be saved without the door's material.
        for (const char* attempt : {"first", "second"}) {
            EXPECT_FALSE(SalveazaComanda(*opened)) << attempt;
            EXPECT_THAT(LastMessage().toStdString(), testing::HasSubstr("02 nu poate fi calculat"));
        }
        // Splitting has to recalculate as well, and is refused with -9 for the same reason.
        EXPECT_EQ(ImparteComanda(Engine, code, movesDoor).CodUnic, -9);
        EXPECT_TRUE(Db.ucDL.QueryValue("SELECT Fisier FROM Comenzi") == file);

        // Now the change is the user's own. MakeReadyForSaving no longer holds on to the old
        // material, and the order is saved although it can't be calculated.
        SetNrBucati(*opened->FereastraUsaDupaPozitie(1), 2);
        EXPECT_TRUE(SalveazaComanda(*opened)) << "its user has changed it";
    }
}

/// An item without material makes it due at each save.
TEST_P(Production, AnOrderWithAnEmptyPanelKeepsTheMaterialOfTheOthers) {
    const auto offer = NewOffer(Db, {"fixed"});
    // A panel without windows yields no rows and so stays due after each calculation.
    AddPanel(*offer);
    ASSERT_TRUE(SalveazaComanda(*offer));
    const int code = TreceOfertaInProductie(Engine, OfferKeyOf(*offer)).at(0).CodUnic;
    const auto order = DeschideFisierComanda(Engine, code).Comanda;
    // Due, but without earlier rows: this must not be taken for lost material.
    EXPECT_TRUE(SalveazaComanda(*order));
    // With a wrong formula the fixed window can't be calculated either, and that one has rows to
    // lose, so the save is refused.
    order->FAdausuri = "a = (";
    Db.ucDL.Execute("UPDATE Comenzi SET Fisier=:1", {Salveaza(*order)});
    EXPECT_FALSE(SalveazaComanda(*DeschideFisierComanda(Engine, code).Comanda));
}

TEST_P(Production, AFinishedOrderIsOnlyRead) {
    const auto offer = SavedOffer({"fixed", "panel"});
    const int code = TreceOfertaInProductie(Engine, OfferKeyOf(*offer)).at(0).CodUnic;
    const QString finished = OfThisYear("ComenziEx"), files = OfThisYear("ComenziEx2");
    // The row names only 2001, while the file was stored for the whole order. What the opened
    // order includes therefore shows that the list comes from the row.
    Db.ucDL.Execute("INSERT INTO " + finished +
                    " (CodUnic, IDUnicOferta, IncheiereExec, Elemente, Obs, Salvari) "
                    "SELECT CodUnic, IDUnicOferta, '202601', '2001', 'finished', '' FROM Comenzi");
    Db.ucDL.Execute("INSERT INTO " + files +
                    " (CodUnic, Fisier) SELECT CodUnic, Fisier FROM Comenzi");
    Db.ucDL.Execute("DELETE FROM Comenzi");

    // The order can be opened by the name of either table and must be the same both times.
    for (const QString& table : {finished, files}) {
        const auto order = DeschideFisierComandaEx(Engine, table, code).Comanda;
        ASSERT_TRUE(order);
        EXPECT_EQ(order->FDateOferta.Obs, "finished");
        EXPECT_TRUE(order->FereastraUsaDupaPozitie(2001)->InclusInComanda());
        EXPECT_FALSE(order->FereastraUsaDupaPozitie(2002)->InclusInComanda());
        EXPECT_FALSE(SalveazaComanda(*order));
        // Closing must not touch the offer: it is still open and stays locked by its user. On
        // SQLite there is no lock to begin with.
        InchideCFU(*order);
        EXPECT_EQ(Column(*offer, "DeschisDe"), Db.IsSqlite() ? "" : Db.UserName())
            << "the lock of the offer that it was made of";
    }
}

class CutOrders : public TWithOrders {};
ON_EVERY_SERVER(CutOrders);

TEST_P(CutOrders, ArePlannedTrackedAndTakenBack) {
    const auto order = NewOffer(Db, {"fixed", "triangle"});
    TFereastraUsa& triangle = *order->FereastraUsaDupaPozitie(2);
    // Two copies of a window with three sides, so six frame pieces are expected in the plan.
    SetNrBucati(triangle, 2);
    ASSERT_TRUE(SalveazaComanda(*order));
    TCalculareDimDebGen::CalculareDimDebGenCuIDPtTest({order.get()});
    TBarlux optimiser(Engine, toNormalFaraMesaje);
    optimiser.Clock = TSearchClock::Counting();
    optimiser.OnEditSetariProfilOpti = [](auto&&...) {};
    optimiser.Initializeaza();
    optimiser.Optimizeaza();

    QSet<const TDeOptimizat*> pieces;
    // Goes both ways: from a side and a copy to the piece, and from the piece back to the window.
    for (const TLatura* side : RootOf(triangle).FormaNereg()->Laturi())
        for (const int copy : {1, 2}) {
            const TDeOptimizat* piece = IdentificaProfilDO(*side, copy, optimiser.ListaProfile);
            ASSERT_TRUE(piece);
            EXPECT_EQ(IdentificaFerUsa(*piece, {order.get()}).FerUsa, &triangle);
            pieces.insert(piece);
        }
    // A set of pointers, so that two sides or copies which lead to the same piece would make it
    // smaller.
    EXPECT_EQ(pieces.size(), 6);

    TDateOVTarkon tracking(Db.ucDL);
    tracking.Conectare_OVTarkon();
    Engine.DateOVTarkon.Set(&tracking);
    // The engine outlives `tracking`, so the pointer has to be taken back even when a check ends
    // the test early.
    const auto unplug = qScopeGuard([&] { Engine.DateOVTarkon.Set(nullptr); });
    const QDateTime now = Db.DataDePeServer();
    const QString tracked =
        TDateOVTarkon::CreazaNumeTabelX_An(tracking.TblNames().Profile, now.date());
    // Code 1 is the fixed window, 2 and 3 are the two triangles. Row 3 is in another CNC file, 4
    // has no frame number, and 5 belongs to another offer.
    for (const int element : {1, 2, 3, 4, 5}) // the last by last month's optimisation 1
        TTableRows(GetParam(), tracked, Db.ucDL.Columns(tracked))
            .Insert({{"CodBare", QString::number(element)},
                     {"IDUnicOferta", element == 5 ? "Other" : order->FIDUnicOferta},
                     {"CodUnicElement", element},
                     {"NrRama", element == 4 ? QVariant() : 1},
                     {"NrOpti", 1},
                     {"NrFisierCNC", element == 3 ? 6 : 5}})
            .Run(Db.ucDL);
    // The triangle starts at code 2 and has two pieces, hence the barcodes 2 and 3.
    EXPECT_EQ(CompleteazaCoduriBareFerUsa(triangle), QStringList({"2", "3"}));

    SeteazaSQLQueryOptimizari(Db, now);
    Db.uqOptimizari.Open();
    AppendRow(Db.uqOptimizari, {{"NrStoc", 1}});
    // Takes back optimisation 1 with CNC file 5. Rows 1 and 2 fit and go; 3 stays for its other
    // file, 4 as it has no frame number, and 5 since its offer has no piece in this plan, although
    // both numbers fit.
    StergeCompletOptimizarea(Db, {now, 1, 5}, optimiser.ListaProfile, Db.utStocProfile);
    EXPECT_EQ(Db.Text("SELECT CodBare FROM " + tracked + " ORDER BY CodBare"), "3,4,5");
}

TEST(ElementCodes, StartAnewOnlyWhileProductionDoesNotKnowThem) {
    TWholeEngine engine;
    TTestDesignDatabase db(engine, TDialect::PostgreSql);
    const auto order = NewOrder(engine);
    order->FIDUnicOferta = "A";
    TFereastraUsa& window = AddWindow(*order, {.Width = 800, .Height = 800, .Pieces = 3});
    AddAccessoryOfGroup(*order->FAccesorii, "", 2);
    // The codes of the window and the accessory, and the next free one.
    const auto codes = [&] {
        return QList{window.FCodUnicElement, order->FAccesorii->FAccesorii[0].CodUnicElement,
                     order->FCodUnicElementLiber};
    };
    EXPECT_TRUE(GenereazaCodUnicElement(*order, true));
    // Three windows take 1 to 3 and two accessories 4 and 5, so 6 is free. A second call finds
    // nothing to change and answers false.
    EXPECT_EQ(codes(), QList({1, 4, 6}));
    EXPECT_FALSE(GenereazaCodUnicElement(*order, true));

    // Four windows would need 1 to 4, but 4 is the accessory's. Called with false, the function
    // leaves that as it is; with true, the accessory moves to 5 and the free code to 7.
    SetNrBucati(window, 4); // reaches into the accessory's
    EXPECT_FALSE(GenereazaCodUnicElement(*order, false));
    EXPECT_TRUE(GenereazaCodUnicElement(*order, true));
    EXPECT_EQ(codes(), QList({1, 5, 7}));
    // So high a code is enough to number everything anew, even when called with false.
    window.FCodUnicElement = 1200;
    EXPECT_TRUE(GenereazaCodUnicElement(*order, false));
    EXPECT_EQ(codes(), QList({1, 5, 7}));

    TDateOVTarkon tracking(db.ucDL);
    tracking.Conectare_OVTarkon();
    engine.DateOVTarkon.Set(&tracking);
    // From here production knows the offer. Its pieces may already bear these codes, so the 1200
    // has to stay.
    db.ucDL.Execute("INSERT INTO " + tracking.TblNames().IDUnicOferta +
                    " (IDUnicOferta) VALUES ('A')");
    window.FCodUnicElement = 1200;
    EXPECT_FALSE(GenereazaCodUnicElement(*order, true));

    // The codes are 11 to 14. P10 and P15 lie just outside, and B11 has a fitting code but another
    // offer, so P11 and P14 are left.
    window.FCodUnicElement = 11; // of its four pieces the first
    const QString pieces =
        TDateOVTarkon::CreazaNumeTabelX_An(tracking.TblNames().Profile, db.DataDePeServer().date());
    db.ucDL.Execute("INSERT INTO " + pieces +
                    " (CodBare, IDUnicOferta, CodUnicElement) VALUES ('P10', 'A', 10), "
                    "('P11', 'A', 11), ('P14', 'A', 14), ('P15', 'A', 15), ('B11', 'B', 11)");
    QStringList barcodes = CompleteazaCoduriBareFerUsa(window);
    barcodes.sort();
    EXPECT_EQ(barcodes, QStringList({"P11", "P14"}));

    window.FCodUnicElement = 1200;
    // Without a connection nobody can tell whether production knows the codes. The call must then
    // fail and leave them as they are, rather than number them anew.
    db.ucDL.Close();
    EXPECT_THROW(GenereazaCodUnicElement(*order, true), EDatabaseError);
    EXPECT_EQ(window.FCodUnicElement, 1200);
}
