/*
 * Tests saving, loading, listing and drawing around one small plan, TwoPanes, whose sizes work out
 * exactly with its kerf. The saved form is tested by a round trip, by bytes put together by hand
 * for version 3, and by damage done to good content. The GlassPlans tests then put the same plan
 * into TPanluxBaza and look at its tables and at pixels of its drawing.
 */
#include "engine/plans/glass/glass_plans.h"
#include "engine/plans/glass/saved_glass_plan.h"
#include "foundation/drawing/canvas.h"
#include "foundation/translation/messages.h"
#include "platform/base/errors.h"
#include "platform/testing/print.h"

#include <QPainter>

#include <gmock/gmock.h>

namespace {

/// A sheet of 2000 × 1000 with a kerf of 4: pane A at the left, and pane B, turned, beside it.
TGeamOpti TwoPanes() {
    TGeamOpti glass;
    glass.Cod = "F4";
    glass.Denumire = "Sticlă";
    glass.SursaGeam = sgCompAcc;
    glass.Setari.AruncaXsauY = 100;
    glass.Setari.AruncaXsiY = 400;
    glass.Setari.GrosimeDisc = 4;
    glass.NrOpti = 12;
    glass.DataOpti = QDateTime(QDate(2026, 5, 6), QTime(12, 0));
    auto a = glass.AdaugaGeamLaListaInit("Pop", "F1", 7, 800, 950);
    a.Fata = 'A';
    auto b = glass.AdaugaGeamLaListaInit("Pop", "F1", 7, 600, 900);
    b.Fata = 'B';
    // The letters were set on copies, so the list is replaced by the copies that have them. Both
    // panes carry the number 7 and thus count as one unit.
    glass.ListaInit = {a, b};
    const auto rest = [](int x, int y) {
        PanluxBaza::TPasTaiere step;
        step.X = x, step.Y = y;
        return step;
    };
    // Leftovers come from the kerf: 2000 - 800 - 4 = 1196 and 1000 - 950 - 4 = 46 around A. B is
    // turned to 900 × 600, which leaves 1196 - 900 - 4 = 292 and 1000 - 600 - 4 = 396. The last
    // two numbers of a step are the positions of its rests.
    glass.Opti = {{2000,
                   1000,
                   0,
                   true,
                   "C1",
                   {{2000, 1000, 0, a, false, dtVERT, 1, 4},
                    {1196, 1000, 0, b, true, dtORIZ, 2, 3},
                    rest(1196, 396),
                    rest(292, 600),
                    rest(800, 46)}}};
    return glass;
}

QByteArray Integers(std::initializer_list<qint32> values) {
    return {reinterpret_cast<const char*>(values.begin()), qsizetype(values.size() * 4)};
}

TEST(SavedGlassPlan, ComesBackAsItWasWritten) {
    const TGeamOpti written = TwoPanes();
    const TGeamOpti read = ReadOptimizare(WriteOptimizare(written)).value();
    EXPECT_EQ(read.Denumire, "Sticlă");
    EXPECT_EQ(read.SursaGeam, sgCompAcc);
    EXPECT_TRUE(read.Opti == written.Opti);
    // Holds because both panes are on the sheet and in the order of the list; ListaInit itself is
    // not saved.
    EXPECT_TRUE(read.ListaInit == written.ListaInit);
    EXPECT_EQ(read.DataOpti, written.DataOpti);
    // 2000 × 1000 mm are 2 square metres.
    EXPECT_DOUBLE_EQ(read.SupTotalIntratMP(), 2);
}

TEST(SavedGlassPlan, IsReadInAnOlderVersion) {
    const QByteArray zero(8, 0), yes(1, 1), no(1, 0);
    // X, Y, a text of one byte, two empty texts as zero lengths, and the number 9. Version 3 has
    // nothing more for a pane.
    const QByteArray pane = Integers({500, 400, 1}) + "\xE3" + Integers({0, 0, 9});
    const QByteArray step = Integers({500, 400, 0}) + yes + pane + no + yes + Integers({-1, -1, 0});
    // No source precedes the code "G", as that came with version 7. In {2, 1} the 2 is the
    // direction of the first cut and the 1 the count of sheets. In the last integers 900 directly
    // follows the method, because the count of cuts came with version 4.
    const TGeamOpti read =
        ReadOptimizare(Integers({13}) + "Optimizare 03" + Integers({1}) + "G" + Integers({0}) +
                       Integers({5, 6, 7, 100, 400, 20}) + zero + yes + Integers({2, 1}) +
                       Integers({500, 400, 33}) + no + Integers({1}) + step + zero + zero +
                       Integers({1, 0, 0, 0, 900, 4}) + zero)
            .value();
    EXPECT_EQ(read.Setari.DirPrimaTaietura, ptVertical);
    EXPECT_EQ(read.Opti.at(0).CodRest, 33);
    EXPECT_EQ(read.ListaInit.at(0).NumeCom, "ă");
    EXPECT_EQ(read.ListaInit.at(0).NrCrt, 9);
    EXPECT_EQ(read.vLungTai, 900);
    EXPECT_EQ(read.NrOpti, 4);
}

TEST(SavedGlassPlan, IsRefusedWhenDamaged) {
    const QByteArray whole = WriteOptimizare(TwoPanes());
    // Starts at 17, the length of the header: anything shorter has no known header and answers
    // nothing instead of raising.
    for (qsizetype size = 17; size < whole.size(); ++size)
        ASSERT_THROW(ReadOptimizare(whole.first(size)), EFormatError) << size;
    // Set as the first rest of step 1: 0 lies before it, 1 is the step itself, 3 is already its
    // second rest, and 5 is past the last step, 4.
    for (const int rest : {0, 1, 3, 5}) {
        TGeamOpti glass = TwoPanes();
        glass.Opti[0].PasTaiere[1].Rest1 = rest;
        EXPECT_THROW(ReadOptimizare(WriteOptimizare(glass)), EFormatError) << rest;
    }
}

class GlassPlans : public testing::Test {
protected:
    // Declared before Plans, which keeps a reference to it.
    TOVTrsStringsV2 Texts;
    TPanluxBaza Plans{Texts};
};

TEST_F(GlassPlans, LeaveOutAndTellWhatIsOfAnUnknownVersion) {
    QStringList messages;
    Plans.DoShowMessage = [&](const QString& message) { messages << message; };
    // Three contents, three outcomes: the empty one is dropped silently, the unknown version
    // brings the one message, and the last is loaded.
    EXPECT_FALSE(Plans.IncarcaListaOptimizari(
        {"", Integers({13}) + "Optimizare 10", WriteOptimizare(TwoPanes())}));
    EXPECT_EQ(Plans.ListaGeamuri.size(), 1u);
    EXPECT_EQ(messages.size(), 1);
}

TEST_F(GlassPlans, ListSheetsUnitsPanesAndOffcuts) {
    Plans.ListaGeamuri = {TwoPanes()};
    Plans.CreazaTabelToateOptimizarile(false, false);
    EXPECT_EQ(Plans.cdsPanlux.FieldByName("Dimensiuni").AsString(), "Coala: 2000x1000");
    EXPECT_EQ(Plans.cdsPanlux.FieldByName("CoalaNr").AsString(), "Nr. coala: 1");
    EXPECT_EQ(Plans.cdsListaTermopane.RecordCount(), 1);
    EXPECT_EQ(Plans.cdsListaTermopane.FieldByName("Fata").AsString(), "AB");
    EXPECT_EQ(Plans.cdsListaGeamuri.RecordCount(), 2);
    // The row added last is the current one, and it has B's own letter although the unit shows
    // "AB".
    EXPECT_EQ(Plans.cdsListaGeamuri.FieldByName("Fata").AsString(), "B");
    EXPECT_EQ(Plans.cdsListaCapeti.RecordCount(), 2) << "the strip of 46 is waste";
    EXPECT_EQ(Plans.ListaNumereOpti(), "12");
}

TEST_F(GlassPlans, AreDrawnWithTheSheetsLowerEdgeBelow) {
    Plans.ListaGeamuri = {TwoPanes()};
    QImage picture(1001, 501, QImage::Format_RGB32);
    picture.fill(Qt::white);
    QPainter painter(&picture);
    TVCLCanvasEml canvas(painter, 96);
    // The scale cancels the dpi and leaves half a pixel for a millimetre, so the sheet spans 1000
    // × 500 pixels and the picture has one more each way for the far edges.
    Plans.Tipareste(0, 0, canvas, 96, 0.5 * 25.4 / 96, taiNrCrtFata);
    painter.end();
    const auto isMarked = [&](int x, int y) { return picture.pixelColor(x, y) != Qt::white; };
    // The cut from 800 to 804 mm covers the pixels 400 to 402. Marks near the top and near the
    // bottom show that it is not stopped by pane A's height of 950.
    EXPECT_TRUE(isMarked(401, 10) && isMarked(401, 490)) << "the first cut runs right across";
    EXPECT_TRUE(isMarked(990, 199)) << "so does the one above B, 600 from the lower edge";
    // B starts at 804 and is 900 wide, so its upright cut lies at 1704 mm, pixel 852. It is 600 mm
    // long, so it is there at height 450 in the picture and not at 20.
    EXPECT_TRUE(isMarked(853, 450));
    EXPECT_FALSE(isMarked(853, 20)) << "the cut beside B ends there";
}

} // namespace
