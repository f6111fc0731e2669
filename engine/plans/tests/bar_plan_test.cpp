/*
 * Checks the sums and lists that a bar plan derives from its bars and pieces, on small plans built
 * by PieceOf and BarOf.
 */
#include "engine/plans/bar_plan.h"
#include "platform/testing/print.h"

#include <gmock/gmock.h>

namespace {

TDeOptimizat PieceOf(double length, bool cutElsewhere = false) {
    TDeOptimizat piece;
    piece.LungTaiere = piece.LungTotal = length;
    piece.GrosT = 10;
    // A piece takes up 10 more than its length, so one of 4490 uses 4500 of the bar.
    piece.LungTotal_GrosT = length + 10;
    piece.ExDebInOpti = cutElsewhere;
    return piece;
}

// What is left isn't worked out from the pieces, so the caller must pass a matching number: 6000 -
// 4500 = 1500. From 300 up it counts as an offcut.
TOptimizat BarOf(std::vector<TDeOptimizat> pieces, double left) {
    TOptimizat bar;
    bar.Lung = 6000;
    bar.Bara = true;
    bar.Profile = std::move(pieces);
    bar.LungRamas = left;
    bar.swCeARamasEsteRest = left >= 300;
    return bar;
}

TEST(BarPlan, ALongOffcutIsHalvedOrLosesAFixedLength) {
    // The offcut is 1500. With a longest of 2000 it stays whole. Above 1000 it is cut in two and
    // the saw takes 5: with a second length of 600 the first is 1500 - 5 - 600 = 895, and without
    // one both are half of 1495, rounded down to 747.
    const struct {
        int Longest, Second;
        int First, Other, Count;
    } cases[] = {{2000, 600, 1500, 0, 1}, {1000, 600, 895, 600, 2}, {1000, 0, 747, 747, 2}};
    for (const auto& [longest, second, first, other, count] : cases) {
        TListaProfile profile;
        profile.Setari.GrosimeDisc = 5;
        profile.Opti = {BarOf({PieceOf(4490)}, 1500)};
        profile.Opti[0].Set_swRestulSeTaieInDoua(longest, second);
        EXPECT_EQ(profile.LungimeRestDePusInStoc(0), first);
        EXPECT_EQ(profile.LungimeRest2DePusInStoc(0), other);
        EXPECT_EQ(profile.NrTotalBucResturiDePusInStoc(), count);
        EXPECT_EQ(profile.LungTotalPierdere(), count == 2 ? 15 : 10);
    }
}

TEST(BarPlan, PiecesCutElsewhereGiveTheirRoomBack) {
    TListaProfile profile;
    profile.Opti = {BarOf({PieceOf(3000), PieceOf(2900, true)}, 80),
                    BarOf({PieceOf(4990, true)}, 1000)};
    profile.vNrBareIn = 2;
    profile.vNrCapetiOut = 1;
    profile.vLungCapetiOut = 1000;
    EXPECT_DOUBLE_EQ(profile.PierdereTotalaCalculata(), 0.75);
    profile.StergeProfileExDebInOpti(INT_MAX, 0);
    ASSERT_EQ(profile.Opti.size(), 1u);
    // The 80 left grow by the removed piece and its 10: 80 + 2900 + 10 = 2990. The second bar held
    // nothing else, so it goes, along with its count and its offcut of 1000.
    EXPECT_EQ(profile.Opti[0].LungRamas, 2990);
    EXPECT_TRUE(profile.Opti[0].swCeARamasEsteRest);
    EXPECT_EQ(profile.vNrBareIn, 1);
    EXPECT_EQ(profile.vLungCapetiOut, 0);
    EXPECT_FALSE(profile.AreProfileExDebInOpti());
}

TEST(BarPlan, NamesEachOfItsOrdersOnce) {
    EXPECT_EQ(ListaComenziDinOptimizari({}).Oferte, "|");
    std::vector<TDeOptimizat> pieces(3);
    pieces[0].NumeCom = "Pop", pieces[1].NumeCom = "POP", pieces[2].NumeCom = "Dan";
    pieces[0].CodUnicOferta = pieces[1].CodUnicOferta = 7, pieces[2].CodUnicOferta = 5;
    TListaProfile profile;
    profile.Opti = {BarOf(pieces, 0)};
    const TComenziDinOptimizari orders = ListaComenziDinOptimizari({profile});
    // Names that differ only in case count as one, in the spelling met first, and the order of the
    // pieces is kept.
    EXPECT_EQ(orders.Nume, "Pop, Dan");
    EXPECT_EQ(orders.Oferte, "|7|5|");
}

TEST(BarPlan, ExtraFieldsTravelAsXml) {
    TDeOptimizat written, read;
    written.CampSup = {{"Etaj", "2"}, {"Notă", "a < \"b\""}};
    read.CampSupXML = written.GenereazaXMLDinCampSup();
    // The fields must come back through CampSupXML alone, with quotes, "<" and a letter beyond
    // ASCII intact. Names are matched by exact case.
    EXPECT_EQ(read.ValoareCampSup("Notă"), "a < \"b\"");
    EXPECT_EQ(read.ValoareCampSup("etaj"), "");
}

} // namespace
