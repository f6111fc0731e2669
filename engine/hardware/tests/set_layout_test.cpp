/*
 * Checks where LayOutHardwareSet puts the rows of a set on a sash and what it writes back into
 * them, and how DeseneazaSetFeronerie draws the result. A test adds rows to the table, changes the
 * rebate if it needs another shape, lays the set out, and reads the columns or the returned
 * layout. Rows stay in the table through a test and are laid out again at each call, so the room
 * that earlier rows take counts for later ones.
 */
#include "engine/hardware/set_drawing.h"
#include "engine/hardware/set_table.h"
#include "foundation/drawing/canvas.h"
#include "foundation/drawing/dxf.h"

#include <gtest/gtest.h>
#include <numbers>

namespace {

/// A sash of 1000 × 1400 with lips of 20 at (50, 60) in a window 1100 wide: its rebate runs from
/// (70, 80) to (1030, 1440) and measures 960 × 1360. Hinges left, the handle 600 above the bottom.
class SetLayout : public testing::Test {
protected:
    SetLayout() {
        rebate.WindowWidth = 1100;
        rebate.ModDeschidere = mdOBS;
        rebate.HandleSide = ppDr;
        // Measured from the bottom, as the reference says: on the right side the handle stands at
        // 1440 - 600 = 840.
        rebate.Cremon.InaltimeManerFalt = 600;
        rebate.Cremon.Referinta = "JosDr";
    }

    void Add(const QString& code, const QString& side, const QString& reference,
             QVariantMap values = {}) {
        // The three named columns are merged into the values, while the defaults below are written
        // first so that a test can override them, such as a Cantitate of 0 for a removed article.
        values.insert({{"Cod", code}, {"Latura", side}, {"Referinta", reference}});
        set->Append();
        set->FieldByName("Cantitate").SetValue(1);
        set->FieldByName("TipDesen1").SetValue("X");
        for (const auto& [name, value] : values.asKeyValueRange())
            set->FieldByName(name).SetValue(value);
        set->Post();
    }

    /// Values of a row, with blanks between them.
    QString Of(const QString& code, const QString& columns) {
        // Locate makes the found row the current one, and the fields below are read from it. Where
        // codes repeat, this cannot tell their rows apart.
        EXPECT_TRUE(set->Locate("Cod", code));
        QStringList values;
        for (const QString& column : columns.split(' ')) {
            const TField& field = set->FieldByName(column);
            // A null shows as "-", so that a column the layout left alone differs from one where
            // it wrote 0.
            values += field.IsNull()             ? "-"
                      : IsTextKind(field.Kind()) ? field.AsString()
                                                 : QString::number(field.AsFloat(), 'g', 6);
        }
        return values.join(' ');
    }

    THardwareLayout LayOut() { return LayOutHardwareSet(*set, rebate); }

    /// The top becomes a half circle about (550, 560).
    void Arch() {
        // The half circle has radius 480, so its top stays at 560 - 480 = 80. The upright sides
        // must end at 560, where it springs, and shrink to 880.
        rebate.Sus = {{70, 560}, {1030, 560}, 480 * std::numbers::pi, {550, 560, 480}};
        rebate.St = {{70, 1440}, {70, 560}, 880};
        rebate.Dr = {{1030, 560}, {1030, 1440}, 880};
    }

    std::unique_ptr<TZDClientDataSet> set = CreazaCdsSetFer();
    TRebate rebate = TRebate::Between({70, 80}, {1030, 1440});
};

// C1 and C2 are the lengths free from the article's point along its first and its second side. For
// a piece that is not at a corner both sides are the same, and C2 looks the other way.
const QString placeColumns = "PozProfilRO PozProfil2RO PunctX PunctY C1 C2 Dir1Piesa";
// Start and end of each leg are distances that run clockwise: along the top from the left, down
// the right side from the top, along the bottom from the right. So a leg of 130 leftward from the
// top right corner goes from 960 to 830.
const QString alongColumns = "X1DirCeasPeFalt X1EndDirCeasPeFalt Capat1DirCeasPeFalt "
                             "X2DirCeasPeFalt X2EndDirCeasPeFalt Capat2DirCeasPeFalt";

} // namespace

TEST_F(SetLayout, ATiltAndTurnSetOnAllFourSides) {
    // A negative locking dimension lies on the second leg: 50 gives X 1030 - 50 on the top, and
    // -70 gives Y 80 + 70 on the right side.
    Add("corner", "Sus", "LatManer",
        {{"OrdinePozitionare", 1},
         {"Lungime", 130},
         {"Lungime2", 120},
         {"CoteBlocatori", "50\r\n-70"},
         {"CoduriBlocatori", "K1\r\nK2"}});
    Add("tilt", "Maner", "JosDr", {{"OrdinePozitionare", 1}, {"Lungime", 110}, {"Lungime2", 140}});
    Add("stay", "Sus", "LatBal", {{"OrdinePozitionare", 2}, {"Lungime", 900}, {"UM", "ml"}});
    Add("gear", "Maner", "JosDrLeg",
        {{"OrdinePozitionare", 3},
         {"Lungime", 1200},
         {"CoteBlocatori", "400"},
         {"CoduriBlocatori", "K3"}});
    Add("bottom", "Jos", "LatManerLeg", {{"OrdinePozitionare", 4}, {"Lungime", 300}, {"Cota", 5}});
    Add("back", "Balamale", "SusSt", {{"CotaProcent", 50}, {"Cota", -30}, {"Lungime", 60}});
    // The row is the handle itself, so its Cota of 77 does not move it from 840.
    Add("handle", "Maner", "CotaManerSusSt", {{"TipArticol", "Maner"}, {"Cota", 77}});
    const THardwareLayout layout = LayOut();

    // The first of all: both of its sides are free.
    EXPECT_EQ(Of("corner", placeColumns), "Sus Dr 1030 80 960 1360 1");
    EXPECT_EQ(Of("corner", alongColumns), "960 830 0 0 120 1360");
    EXPECT_EQ(Of("corner", "BlocList"), "K1,1,980,80;K2,4,1030,150;");
    // Up the right side as far as the corner drive's 120, and along the free bottom.
    EXPECT_EQ(Of("tilt", placeColumns), "Dr Jos 1030 1440 1240 960 1");
    EXPECT_EQ(Of("tilt", alongColumns), "1360 1250 120 0 140 960");
    // 960 − 130 are left for 900, so it is cut.
    EXPECT_EQ(Of("stay", placeColumns), "Sus St 70 80 830 1360 0");
    EXPECT_EQ(Of("stay", "LungTaiere1 LungDinDesen X1EndDirCeasPeFalt"), "830 830 830");
    // Behind the tilt piece's 110; 1360 − 110 − 120 are left.
    EXPECT_EQ(Of("gear", placeColumns), "Dr Dr 1030 1330 1130 0 1");
    EXPECT_EQ(Of("gear", "LungTaiere1 LungDinDesen BlocList"), "1130 0 K3,4,1030,930;");
    // Behind the tilt piece's leg of 140, and 5 further.
    EXPECT_EQ(Of("bottom", placeColumns), "Jos Jos 885 1440 815 0 0");
    EXPECT_EQ(Of("bottom", alongColumns + " LungTaiere1"), "145 445 820 145 145 0 -");
    // 680 − 30 below the top.
    EXPECT_EQ(Of("back", placeColumns), "St St 70 730 710 650 1");
    // It has no order of positioning, and so sees the gear that reaches 110 + 1200 up.
    EXPECT_EQ(Of("handle", placeColumns), "Dr Dr 1030 840 640 -710 1");
    EXPECT_EQ(layout.PCotaManerDinDesen, (TPointD{920, 840}));

    // Laying out again must change nothing, so the columns that it writes may not alter its own
    // input, such as a cut length being taken for the article's length.
    const QByteArray once = set->SaveToBytes();
    LayOut();
    EXPECT_EQ(set->SaveToBytes(), once);
}

TEST_F(SetLayout, FromTheHandleEachSideHasItsOwnRules) {
    // 10, 20, 30 and 40 are taken at the top or left end of the sides, twice that at the other.
    for (int i = 1; const char* side : {"Sus", "Jos", "St", "Dr"}) {
        Add("a", side, "SusStLeg", {{"OrdinePozitionare", 1}, {"Lungime", 10 * i}});
        Add("b", side, "JosDrLeg", {{"OrdinePozitionare", 1}, {"Lungime", 20 * i++}});
    }
    // Along the top and bottom the handle's 600 count from the right end, which gives X 430; on
    // the upright sides they give Y 840. Cota shifts that by 5. On the right side 835 is 755 below
    // the top, less the 40 taken there: 715. Below it are 605 - 80 = 525.
    const std::tuple<QString, QString, QString, int> cases[] = {
        {"Sus", "CotaManerSusSt", "435 80 345 585 1", 4},
        {"Sus", "CotaManerJosDr", "425 80 575 355 0", 6},
        {"Jos", "CotaManerSusSt", "425 1440 315 585 0", 7},
        {"Jos", "CotaManerJosDr", "435 1440 555 345 1", 5},
        {"St", "CotaManerSusSt", "70 835 725 545 0", 2},
        {"St", "CotaManerJosDr", "70 845 535 735 1", 0},
        {"Dr", "CotaManerSusSt", "1030 835 715 525 1", 3},
        {"Dr", "CotaManerJosDr", "1030 845 515 725 0", 1}};
    for (int order = 1; const auto& [side, reference, expected, flip] : cases) {
        // The rising OrdineDesenare puts the new row last, where back() finds it.
        Add(side + reference, side, reference, {{"Cota", 5}, {"OrdineDesenare", order++}});
        EXPECT_EQ(LayOut().Articles.back().Drawing.Flip.toInt(), flip);
        EXPECT_EQ(Of(side + reference, "PunctX PunctY C1 C2 Dir1Piesa"), expected);
    }
}

TEST_F(SetLayout, ACornerPieceLiesWithinATenthOfItsCorner) {
    // The limit itself still counts as the corner, so the piece gets the whole left side as its
    // second. At 0.11 it has only its own side, with 0.11 behind it.
    Add("at", "Sus", "SusSt", {{"Cota", 0.1}});
    Add("beside", "Sus", "SusSt", {{"Cota", 0.11}});
    LayOut();
    EXPECT_EQ(Of("at", "PozProfil2RO C2"), "St 1360");
    EXPECT_EQ(Of("beside", "PozProfil2RO C2"), "Sus 0.11");
}

TEST_F(SetLayout, ChainsRunLongestFirstAndThenInTheSetsOrder) {
    // The longest starts at 70 + 4 = 74. Behind its 200 and a further 1 follows "a" at 275, then
    // "b" at 275 + 100 + 2 = 377; equal lengths keep the order of the rows.
    Add("a", "Sus", "SusStLeg", {{"OrdinePozitionare", 1}, {"Lungime", 100}, {"Cota", 1}});
    Add("b", "Sus", "SusStLeg", {{"OrdinePozitionare", 1}, {"Lungime", 100}, {"Cota", 2}});
    Add("c", "Sus", "SusStLeg", {{"OrdinePozitionare", 1}, {"Lungime", 200}, {"Cota", 4}});
    LayOut();
    EXPECT_EQ(Of("c", "PunctX") + " " + Of("a", "PunctX") + " " + Of("b", "PunctX"), "74 275 377");
}

TEST_F(SetLayout, InAnOldSetEveryRowSeesAllCornerPieces) {
    // The corner pieces take 100 and 200 without having an order of positioning. Each leaves the
    // other 960 less its own length, and the chained row gets 960 - 100 - 200 = 660.
    rebate.DesenFeronerieV8 = true;
    Add("a", "Sus", "SusSt", {{"Lungime", 100}});
    Add("b", "Sus", "JosDr", {{"Lungime", 200}});
    Add("c", "Sus", "SusStLeg", {{"OrdinePozitionare", 1}, {"Lungime", 50}});
    LayOut();
    EXPECT_EQ(Of("a", "C1") + " " + Of("b", "C1") + " " + Of("c", "C1"), "760 860 660");
}

TEST_F(SetLayout, AReversedPieceTakesNoRoomAndTurnsItsLockingPoints) {
    // The piece starts at 80 + 300 = 380 and its locking point lies above that, at 339.875,
    // written with two decimals. A dimension that is no number, or is far too large, switches its
    // point off but keeps its place in the list; the fourth has no code and is dropped.
    Add("a", "St", "SusSt",
        {{"OrdinePozitionare", 1},
         {"Cota", 300},
         {"Lungime", 100},
         {"DesenInvers", "X"},
         {"CoteBlocatori", "40.125\r\nnone\r\n100000000\r\n7"},
         {"CoduriBlocatori", "A\r\nB\r\nC"}});
    // It starts at 380: the Cota of the reversed piece counts, but its length of 100 does not, or
    // this would be 480.
    Add("b", "St", "SusStLeg", {{"OrdineDesenare", 1}});
    EXPECT_EQ(LayOut().Articles.front().Drawing.Flip, fltFlipY);
    EXPECT_EQ(Of("a", "BlocList"), "A,3,70,339.88;B,0,0,0;C,0,0,0;");
    EXPECT_EQ(Of("b", "PunctY"), "380");
}

TEST_F(SetLayout, RowsThatAreNotPlaced) {
    Add("other leaf", "Sus", "SusSt", {{"CanatInactiv", "X"}});
    Add("removed", "Sus", "SusSt", {{"Cantitate", 0}});
    Add("no side", "---", "SusSt");
    Add("unknown side", "sus", "SusSt");
    Add("no reference", "Sus", "");
    // LatManer names no end of an upright side, so the row gets zeros in spite of its Cota.
    Add("along itself", "St", "LatManer", {{"Cota", 50}, {"UM", "ml"}});
    // Three rows are listed although just one of the six has a C1, so a row in Articles need not
    // have a place.
    EXPECT_EQ(LayOut().Articles.size(), 3u);
    for (const char* code : {"other leaf", "removed", "no side", "unknown side", "no reference"})
        EXPECT_EQ(Of(code, "C1"), "-") << code;
    EXPECT_EQ(Of("along itself", "PunctX C1 LungDinDesen"), "0 0 0");

    // The inactive leaf takes the marked row and leaves out the unmarked ones.
    rebate.Activ = false;
    EXPECT_EQ(LayOut().Articles.size(), 1u);
    EXPECT_EQ(Of("other leaf", "C1"), "960");
}

TEST_F(SetLayout, ArticlesFollowAnArch) {
    Arch();
    // A quarter of the half circle from its right end is 45 degrees, and the locking point lies
    // another 45 further, at the top, where the angle is 0.
    const double eighth = 120 * std::numbers::pi; // of the whole circle
    Add("a", "Sus", "JosDr",
        {{"CotaProcent", 25},
         {"CoteBlocatori", QString::number(eighth, 'f', 6)},
         {"CoduriBlocatori", "K"}});
    // A copy, because the layout is a temporary that ends with this statement.
    const TLaidArticle article = LayOut().Articles.at(0);
    const double diagonal = 480 / std::numbers::sqrt2;
    EXPECT_TRUE(article.Drawing.PosP.SimilarTo({550 + diagonal, 560 - diagonal}, 1e-6));
    EXPECT_NEAR(article.Drawing.End1.ULat, 45, 1e-6);
    EXPECT_EQ(Of("a", "BlocList"), "K,1,550,80;");
    EXPECT_NEAR(article.BlocList.at(0).End.ULat, 0, 1e-4);
}

TEST_F(SetLayout, ArticlesLieAlongASlopingSide) {
    // 960 across and 720 up make 1200, so each step along the side is 0.8 right and 0.6 up: Cota
    // 100 leads to (150, 740). The drawing's Y runs along the top, so its 50 add 40 and 30.
    rebate.Sus = {{70, 800}, {1030, 80}, 1200};
    Add("a", "Sus", "SusSt", {{"Cota", 100}, {"Desen", "S1:Line(0, 0, 0, 50)"}});
    TOVDXF drawing;
    TVCLCanvasEml canvas(drawing);
    DeseneazaSetFeronerie({.Suprafata = canvas, .DPI = 25.4}, LayOut());
    const auto line = std::get<TDXFLine>(drawing.Entities().at(0).Shape);
    EXPECT_EQ(line.P1, (TPointD{150, -740}));
    EXPECT_EQ(line.P2, (TPointD{190, -710}));
}

TEST_F(SetLayout, AViewShowsTheArticlesOfItsFaceAndKind) {
    for (int i = 1; const char* face : {"", "I", "E", "IE", "EI", "?"})
        Add(face, "Sus", "SusSt",
            {{"Cota", 100 * i},
             {"OrdineDesenare", i++},
             {"IntExt", face},
             {"Desen", "Circle(0, 0, 1)"},
             {"CoteBlocatori", "5"},
             {"CoduriBlocatori", "K"}});
    const THardwareLayout layout = LayOut();
    // Gives the numbers of the rows whose locking points were returned, then the count of entities
    // drawn. The points lie at 175, 275 and so on, so the hundreds of X tell the row.
    const auto seen = [&](bool fromInside, bool opensInward, int kind) {
        TOVDXF drawing;
        TVCLCanvasEml canvas(drawing);
        QString rows;
        for (const TBlocator& blocker : DeseneazaSetFeronerie(
                 {.Suprafata = canvas, .FromInside = fromInside, .TipDesen = kind}, layout,
                 {.OpensInward = opensInward}))
            rows += QString::number(int(blocker.P.X / 100));
        return rows + " " + QString::number(drawing.Count());
    };
    // With two letters the first holds for a sash that opens inward and the second for one that
    // opens outward. From inside, IE is therefore seen in the first case and EI in the second; a
    // row without a face is seen from both.
    EXPECT_EQ(seen(true, true, 1), "124 3");
    EXPECT_EQ(seen(true, false, 1), "125 3");
    EXPECT_EQ(seen(false, false, 1), "134 3");
    // For a kind that no row is marked for, all locking points come back whatever their face. A
    // kind beyond the four gives none.
    EXPECT_EQ(seen(true, true, 2), "123456 0"); // none is marked for this kind
    EXPECT_EQ(seen(true, true, 5), " 0");
}

TEST_F(SetLayout, AnExplosionMovesArticlesButNotTheirLockingPoints) {
    Add("a", "Sus", "SusSt",
        {{"Cota", 80},
         {"Desen", "Circle(0, 0, 1)"},
         {"CoteBlocatori", "5"},
         {"CoduriBlocatori", "K"}});
    // Holds the drawings of the locking points, found by their code; such a row needs its own mark
    // for the kind of drawing.
    TZDClientDataSet blockers;
    blockers.FieldDefs() = set->FieldDefs();
    blockers.CreateDataSet();
    blockers.Append();
    blockers.FieldByName("Cod").SetValue("K");
    blockers.FieldByName("Desen").SetValue("Circle(0, 0, 2)");
    blockers.FieldByName("TipDesen1").SetValue("X");
    blockers.Post();

    TOVDXF drawing;
    TVCLCanvasEml canvas(drawing);
    DeseneazaSetFeronerie(
        {.Suprafata = canvas, .DPI = 25.4}, LayOut(),
        {.DetaliiBlocatori = &blockers, .Explosion = {140, {1000, 1400}, {550, 760}}});
    // Stops the test on failure, since the lines below index the entities.
    ASSERT_EQ(drawing.Count(), 2);
    // 400 left of the centre by 1.07, and 680 above it by 1.1.
    EXPECT_EQ(std::get<TDXFCircle>(drawing.Entities()[0].Shape).Centre, (TPointD{122, -12}));
    // The point stays at 70 + 80 + 5 = 155, where the rebate has it.
    EXPECT_EQ(std::get<TDXFCircle>(drawing.Entities()[1].Shape).Centre, (TPointD{155, -80}));
}
