/*
 * Drives the bar optimiser from pieces in the engine's data set to a finished plan, then checks
 * that plan, the stock and settings tables, and the lists of what was left out. A typical test
 * builds a workshop, cuts pieces, perhaps adds stock or a saw, and optimises last, because the run
 * works from what it finds there. Several tests optimise more than once in one workshop, so rows
 * written by an earlier run are still there for the next. The last test starts from saved plans
 * instead, and checks how they correct an offer's consumption.
 */
#include "engine/calc/optimisers/bars/bar_optimiser.h"
#include "engine/calc/optimisers/bars/final_consumption.h"
#include "engine/core/tables/listing_tables.h"
#include "engine/core/variables.h"
#include "engine/designdb/people/rights.h"
#include "engine/designdb/testing/test_design_database.h"
#include "engine/designdb/workshop/optimisations.h"
#include "engine/designdb/workshop/stock.h"
#include "engine/testing/model_engine.h"
#include "foundation/files/zip.h"

#include <gtest/gtest.h>
#include <thread>

namespace {

// Engine must stand before Db: members are built in the order of their declaration, and Db is
// given the engine.
struct TWorkshop {
    TModelEngine Engine;
    TTestDesignDatabase Db;

    explicit TWorkshop(TDialect dialect = TDialect::Sqlite) : Db(Engine, dialect) {
        SeteazaTabel_StocProfile(Db, 1);
    }
    // This has the signature of a copy constructor but makes a second station: it takes over the
    // colleague's Database alone and gets an engine of its own, without the colleague's pieces.
    // The stock table isn't set up again, as the first constructor has done that.
    explicit TWorkshop(const TWorkshop& colleague) : Db(Engine, colleague.Db.Database) {}

    /// Pieces of the white frame profile F1, which comes in bars of 6 m, mitred at both ends.
    void Cut(int count, double length, const TRowValues& others = {}) {
        // Where a name occurs in both, the value in others replaces the one given here; the tests
        // rely on this to change CodP, LungBara or Unghi1.
        AppendRow(Engine.DateList().cdsDimDebGen,
                  TRowValues{{"CodP", "F1"},
                             {"CuloareP", "White"},
                             {"CulBaza", "White"},
                             {"DenP", "Frame"},
                             {"TipProfil", "Toc"},
                             {"RO_TipProfil", "Toc"},
                             {"TipProfilSimplu", int(TTipProfilSimplu::Toc)},
                             {"C_TotalP", 60},
                             {"LungBara", 6000},
                             {"NrBucati", count},
                             {"LungP", length},
                             {"LungPTotal", length},
                             {"Unghi1", 45},
                             {"Unghi2", 45}} +
                      others);
    }
    // Code and colour are those that Cut gives its pieces by default, so this is stock for them.
    void Stock(int count, int length, bool isBar) {
        Db.Insert("StocProfile01", StockRow({.Cod = "F1",
                                             .Culoare = {"White", "", "", ""},
                                             .Denumire = "Frame",
                                             .NrBuc = count,
                                             .Lung = length,
                                             .Bara = isBar}));
    }
    // The table row and sDenSetariCNC must carry the same name. Call this before optimising and
    // once per workshop, since a second call would add another row called "Saw".
    void UseSaw(const TRowValues& settings) {
        Db.utSetariCNCDeb.Open();
        AppendRow(Db.utSetariCNCDeb, TRowValues{{"DenumireDoc", "Saw"}} + settings);
        Engine.VarOV().sDenSetariCNC = "Saw";
    }
    std::unique_ptr<TBarlux> Optimised(TTipOptimizare kind = toNormalFaraMesaje) {
        auto optimiser = std::make_unique<TBarlux>(Engine, kind);
        // The search ends its passes by the milliseconds of this clock, so the clock has to be in
        // place before the run starts.
        optimiser->Clock = TSearchClock::Counting();
        optimiser->OnEditSetariProfilOpti = [](auto&&...) {};
        optimiser->Initializeaza();
        optimiser->swOptiPtConsum() ? optimiser->OptimizeazaPentruConsum()
                                    : optimiser->Optimizeaza();
        return optimiser;
    }
};

/// A plan of the white F1 as a cutting station saves it.
QByteArray SavedPlanOfF1(const QByteArray& content) {
    // The adjacent literals are joined before the + is applied, so the content lands inside
    // Profil_0, next to its attributes.
    return R"(<?xml version="1.0"?><Opti Ver="17" VerInt="9"><ListaProfile Length="1">)"
           R"(<Profil_0 Cod="F1" Culoare="White">)" +
           content + "</Profil_0></ListaProfile></Opti>";
}

/// "6000: 1000 1000", sorted.
QStringList BarsOf(const TListaProfile& profile) {
    QStringList bars;
    for (const TOptimizat& bar : profile.Opti) {
        QStringList pieces;
        for (const TDeOptimizat& piece : bar.Profile)
            pieces.append(QString::number(piece.LungTaiere));
        // Pieces and bars are sorted as text, not as numbers: 1000 comes before 800, which is why
        // an expected bar reads "6000: 1000 800".
        pieces.sort();
        bars.append(QString::number(bar.Lung) + ": " + pieces.join(' '));
    }
    bars.sort();
    return bars;
}

} // namespace

// Two blades of 5 mm at 45 degrees take 14.14 mm of each piece, and 10 mm go at each end of a bar.
TEST(BarOptimiser, TheCutsAndTheEndsDecideWhatFitsOnABar) {
    // Four pieces of 1475 need 4 * 1489.14 + 20 = 5976.6 mm and fit on one bar of 6000. At 1482
    // they need 6004.6 mm, so a second bar is taken.
    for (const auto& [length, bars] : {std::pair(1475, 1), std::pair(1482, 2)}) {
        TWorkshop shop;
        shop.Cut(4, length);
        const auto optimiser = shop.Optimised(toOptiPtConsum);
        ASSERT_EQ(optimiser->ListaProfile.size(), 1u);
        EXPECT_EQ(optimiser->ListaProfile[0].vNrBareIn, bars) << length;
        // The test puts no stock in, so the bar length is added with a count of 1000000, and the
        // plan's bars are taken off that.
        EXPECT_EQ(optimiser->ListaProfile[0].BareRamase, 1000000 - bars);
    }
}

TEST(BarOptimiser, SteelIsAProfileOfItsOwnWithoutAColour) {
    TWorkshop shop;
    const TRowValues steel{
        {"CodO0", "S1"}, {"DenO0", "Steel"}, {"LungBaraO0", 5000}, {"LungO", 900}};
    shop.Cut(2, 1000, steel);
    shop.Cut(1, 1000, steel + TRowValues{{"CuloareP", "Oak"}, {"CulBaza", "Oak"}, {"CodO1", "S1"}});
    const auto optimiser = shop.Optimised();
    // One profile for each colour of F1, with Oak before White, and one for the steel, whichever
    // colour it belongs to.
    ASSERT_EQ(optimiser->ListaProfile.size(), 3u);
    EXPECT_EQ(BarsOf(optimiser->ListaProfile[0]), QStringList{"6000: 1000"});
    EXPECT_EQ(BarsOf(optimiser->ListaProfile[1]), QStringList{"6000: 1000 1000"});
    // Four steels come from three frame pieces: one for each of the two white ones, and two for
    // the oak one, which names S1 under both CodO0 and CodO1. LungO holds for both.
    EXPECT_EQ(BarsOf(optimiser->ListaProfile[2]), QStringList{"5000: 900 900 900 900"});
    // Settings are kept for each code and colour, hence F1 twice and S1 once.
    EXPECT_EQ(shop.Db.Text("SELECT Cod FROM SetariBarlux01 ORDER BY Cod"), "F1,F1,S1");
}

TEST(BarOptimiser, TheWorkshopUsesOffcutsAndAPriceDoesNot) {
    TWorkshop shop;
    shop.Stock(5, 6000, true);
    shop.Stock(1, 1100, false);
    shop.Cut(1, 1000);
    // The offcut of 1100 is preferred although whole bars are in stock; the run for a price passes
    // it over.
    EXPECT_EQ(BarsOf(shop.Optimised()->ListaProfile.at(0)), QStringList{"1100: 1000"});
    EXPECT_EQ(BarsOf(shop.Optimised(toOptiPtConsum)->ListaProfile.at(0)),
              QStringList{"6000: 1000"});
    // Marking the offcut as taken by another job must send the same piece to a whole bar.
    shop.Db.ucDL.Execute("UPDATE StocProfile01 SET RestFolosit='X' WHERE Lung=1100");
    EXPECT_EQ(BarsOf(shop.Optimised()->ListaProfile.at(0)), QStringList{"6000: 1000"});
}

TEST(BarOptimiser, ALengthThatTheStockLacksIsAddedBesideWhatWasCounted) {
    TWorkshop shop;
    shop.Stock(7, 6000, true);
    // LungBara2 names a second bar length beside the 6000 that Cut sets. Only 6500 is missing from
    // the stock, so the counted row of 7 must stay as it is.
    shop.Cut(1, 1000, {{"LungBara2", 6500}});
    shop.Optimised();
    const QString stock = "SELECT Lung || 'x' || NrBucati FROM StocProfile01 ORDER BY Lung";
    EXPECT_EQ(shop.Db.Text(stock), "6000x7,6500x1000000");
    shop.Db.ucDL.Execute("DELETE FROM StocProfile01 WHERE Lung=6000");
    // With the row of 6000 gone, F1 still has an offcut in stock. That must not pass for a bar
    // length, so 6000 is added anew.
    shop.Stock(1, 1200, false);
    shop.Optimised();
    EXPECT_EQ(shop.Db.Text(stock), "1200x1,6000x1000000,6500x1000000") << "an offcut is no length";
}

TEST(BarOptimiser, TakesOverWhatAColleagueHasJustAdded) {
    constexpr int Profiles = 25;
    TWorkshop first(TDialect::PostgreSql);
    // Each run builds its own workshop on the shared database, so the two threads have no engine
    // in common. The workshop called first only provides the tables and must outlive both.
    const auto optimise = [&] {
        TWorkshop shop(first);
        for (int i = 0; i < Profiles; ++i)
            shop.Cut(1, 1000, {{"CodP", "F" + QString::number(i)}});
        EXPECT_EQ(shop.Optimised()->ListaProfile.size(), Profiles);
    };
    std::thread colleague(optimise);
    optimise();
    colleague.join();
    // Both threads ask for the same 25 codes. If each had inserted its own rows, there would be
    // more than 25.
    EXPECT_EQ(first.Db.ucDL.QueryValue("SELECT COUNT(*) FROM StocProfile01"), Profiles);

    // One is asked for the settings while the other makes them.
    TWorkshop slow(first);
    slow.Cut(1, 1000, {{"CodP", "New"}});
    TBarlux optimiser(slow.Engine, toNormal);
    // This runs inside Initializeaza, while the slow station has no settings for "New" yet. The
    // fast one saves them meanwhile and changes a value, so reading 777 afterwards proves that the
    // slow one took over the saved row and didn't keep its own proposal.
    optimiser.OnEditSetariProfilOpti = [&](auto&&...) {
        TWorkshop fast(first);
        fast.Cut(1, 1000, {{"CodP", "New"}});
        fast.Optimised();
        fast.Db.ucDL.Execute("UPDATE SetariBarlux01 SET LungMinCapeti=777 WHERE Cod='New'");
    };
    optimiser.Initializeaza();
    EXPECT_EQ(optimiser.ListaProfile.at(0).Setari.LungMinCapeti, 777);
}

TEST(BarOptimiser, WithoutTheRightsProfilesAreListedAndNothingIsWritten) {
    TWorkshop shop;
    shop.Db.AddUser("ana", {UserRight::AddBarsToStock});
    shop.Db.AddUser("bob", {});
    shop.Db.BecomeUser("ana");
    shop.Stock(7, 6000, true);
    shop.Cut(1, 1000);
    shop.Cut(1, 1000, {{"CodP", "F2"}});
    const auto optimiser = shop.Optimised();
    EXPECT_TRUE(optimiser->ListaProfile.empty());
    // F1 has stock but no settings, and F2 has no stock. Each is named in the list of what it
    // lacks, and neither gets into ListaProfile.
    EXPECT_TRUE(optimiser->ListaPrInexInSetari.Text().contains("\"F1\""));
    EXPECT_TRUE(optimiser->ListaPrInexInStoc.Text().contains("\"F2\""));
    EXPECT_EQ(shop.Db.Text("SELECT Cod FROM StocProfile01"), "F1");
    EXPECT_EQ(shop.Db.Text("SELECT Cod FROM SetariBarlux01"), "");
}

TEST(BarOptimiser, TheStockForPricesFollowsTheCatalogueAndLongPiecesAreDivided) {
    TWorkshop shop;
    const TColumnValue marked{"OptiPtConsum", int(TTipAjustareConsum::tacOptiPtConsum)};
    shop.Cut(1, 1000, {marked, {"LungBara", 4000}});
    shop.Optimised(toOptiPtConsumInGalerix);

    // Without this the piece with bars of 4000 would still be there for the second run.
    shop.Engine.DateList().cdsDimDebGen.EmptyDataSet();
    shop.Cut(1, 7000, {marked});
    shop.Cut(1, 1000, {{"CodP", "F2"}});
    const auto optimiser = shop.Optimised(toOptiPtConsumInGalerix);
    // The length of 4000 from the first run is replaced, not joined, by 6000.
    EXPECT_EQ(shop.Db.Text("SELECT Lung FROM StocProfile99 WHERE Cod='F1'"), "6000");
    // F2 doesn't carry the OptiPtConsum mark, so F1 is the only profile left.
    ASSERT_EQ(optimiser->ListaProfile.size(), 1u);
    // A piece of 7000 is longer than a bar of 6000. Here it is divided over two bars, where a
    // workshop run would put it among those left out.
    EXPECT_EQ(optimiser->ListaProfile[0].vNrBareIn, 2);
    EXPECT_TRUE(optimiser->ListaProfile[0].ExOpti.empty());
}

TEST(BarOptimiser, WhatTheSawCannotCutIsListedAndCanBeOptimisedLater) {
    TWorkshop shop;
    shop.UseSaw({{"ExNereg", "X"}});
    shop.Cut(2, 1000);
    shop.Cut(3, 1200, {{"Unghi1", 30}});
    shop.Cut(1, 7000);
    const auto first = shop.Optimised();
    EXPECT_EQ(BarsOf(first->ListaProfile.at(0)), QStringList{"6000: 1000 1000"});
    // Four pieces are left out: three of 1200 because of their angle of 30 degrees, and the one of
    // 7000 because no bar is that long. In the data set, equal pieces share a row, which makes two
    // rows.
    EXPECT_EQ(first->ListaProfile[0].ExOpti.size(), 4u);
    EXPECT_TRUE(first->MotiveExOpti.Text().contains("swExcludeNeregulate"));
    EXPECT_EQ(shop.Engine.DateList().cdsProfileExOpti.RecordCount(), 2);

    shop.Engine.VarOV().sDenSetariCNC.clear();
    TBarlux second(shop.Engine, toNormalFaraMesaje);
    second.Clock = TSearchClock::Counting();
    // The saved plan has to be handed over before Initializeaza. The engine still holds the pieces
    // of the first run, but the expected bar shows that only those left out in the saved plan are
    // laid.
    second.SetStrmProfileExOpti(SavedPlanOfF1(
        R"(<ExOpti Length="2"><ExOpti_0 LungTaiere="1200" LungTotal="1200" LungTotal_GrosT="1217"/>)"
        R"(<ExOpti_1 ExDebInOpti="1" LungTaiere="7000" LungTotal="7000" LungTotal_GrosT="7017"/></ExOpti>)"));
    second.Initializeaza();
    second.Optimizeaza();
    EXPECT_EQ(BarsOf(second.ListaProfile.at(0)), QStringList{"6000: 1200"});
    ASSERT_EQ(second.ListaProfile[0].ExOpti.size(), 1u) << "this saw can't cut it either";
    EXPECT_EQ(second.ListaProfile[0].ExOpti[0].LungTaiere, 7000);
}

TEST(BarOptimiser, AnOddEndIsCutSquareWithAnAllowance) {
    TWorkshop shop;
    shop.UseSaw({{"Deb_AdausLaNereg90", 50}, {"Deb_AdausLaNereg90_Unghiuri", 0}, {"ExNereg", ""}});
    shop.Cut(1, 1200, {{"Unghi1", 30}});
    // The piece is copied, because the optimiser that owns the plan is destroyed at the end of
    // this statement.
    const TDeOptimizat piece = shop.Optimised()->ListaProfile.at(0).Opti.at(0).Profile.at(0);
    // The end at 30 degrees becomes a square one and the length to cut grows by the allowance,
    // 1200 + 50 = 1250. The displayed length and the end at 45 degrees stay as they were.
    EXPECT_EQ(piece.LungTaiere, 1250);
    EXPECT_EQ(piece.LungTaiereAfisata, 1200);
    EXPECT_EQ(piece.Unghi1, 90);
    EXPECT_EQ(piece.Unghi2, 45);
}

// The longer sides of 1500 x 1000 and 800 x 1200 share two bars, the shorter ones two others. A
// door frame has no lower side to pair the upper one with, and a sill is a single piece.
TEST(BarOptimiser, ASawForTwoDimensionsCutsPlainFramesOnly) {
    TWorkshop shop;
    shop.UseSaw({{"Deb_LMT2_DouaDimDeTaiereDeodata", "X"}});
    // With widths = 1 the frame has one horizontal side and two heights, and isn't marked as
    // having the same profile all round.
    const auto frame = [&](int drawer, int widths, double width, double height) {
        const TRowValues others{{"ID_Sertar", drawer},
                                {"EsteDreptunghi", true},
                                {"ToateLaturileAuAcelasiPr", widths == 2},
                                {"OptiPtConsum", int(TTipAjustareConsum::tacOptiPtConsum)}};
        shop.Cut(widths, width, others);
        shop.Cut(2, height, others);
    };
    frame(1, 2, 1500, 1000);
    frame(2, 2, 800, 1200);
    frame(3, 1, 900, 2100);
    shop.Cut(1, 1300, {{"CodP", "Sill"}, {"ImpartPrInDebLaBara", int(tipBara)}});
    const auto optimiser = shop.Optimised();
    EXPECT_EQ(BarsOf(optimiser->ListaProfile.at(1)), QStringList{"6000: 1300"});
    const TListaProfile& plan = optimiser->ListaProfile[0];
    // Both frames need two equal pieces of each dimension, and equal pieces go on different bars.
    // So 1500 + 1200 is laid twice, and 1000 + 800 twice.
    EXPECT_EQ(BarsOf(plan).join("; "),
              "6000: 1000 800; 6000: 1000 800; 6000: 1200 1500; 6000: 1200 1500");
    // These are the three pieces of the door frame: one width and two heights.
    EXPECT_EQ(plan.ExOpti.size(), 3u);
    // Two mitres of a blade of 3 mm take 8.49 mm of each piece, and squaring the offcut 3 mm.
    EXPECT_NEAR(plan.Opti.at(0).LungRamas, 6000 - 2700 - 2 * 8.4853 - 3, 0.001);
    EXPECT_NEAR(plan.Opti.at(2).LungRamas, 6000 - 1800 - 2 * 8.4853 - 3, 0.001);
}

TEST(BarOptimiser, ASawForTwoDimensionsLeavesOutASteelWithoutItsLike) {
    TWorkshop shop;
    shop.UseSaw({{"Deb_LMT2_DouaDimDeTaiereDeodata", "X"}});
    const TRowValues frame{
        {"ID_Sertar", 1}, {"EsteDreptunghi", true}, {"ToateLaturileAuAcelasiPr", true}};
    const TRowValues steel{{"CodO0", "S1"}, {"LungBaraO0", 5000}, {"LungO", 900}};
    shop.Cut(1, 1000, frame + steel);
    shop.Cut(1, 1000, frame);
    shop.Cut(2, 1500, frame);
    const auto optimiser = shop.Optimised();
    // The frame's two sides of 1000 and two of 1500 lie on four bars, one piece on each.
    EXPECT_EQ(optimiser->ListaProfile.at(0).Opti.size(), 4u);
    EXPECT_TRUE(optimiser->ListaProfile.at(1).Opti.empty());
    // Of the two sides of 1000 only one has a steel. It has no partner to be cut with, so it is
    // left out and the reason is noted.
    EXPECT_EQ(optimiser->ListaProfile[1].ExOpti.size(), 1u);
    EXPECT_TRUE(optimiser->MotiveExOpti.Text().contains("DouaDimDeTaiereDeodata"));
}

TEST(BarOptimiser, OtherStationsSeeThatItsProfilesAreInUse) {
    for (const TDialect dialect : {TDialect::PostgreSql, TDialect::MySql}) {
        TWorkshop shop(dialect);
        // F2 is in stock but not in this job, so it must stay unmarked; otherwise the query would
        // answer both codes.
        shop.Db.Insert("StocProfile01",
                       StockRow({.Cod = "F2", .NrBuc = 1, .Lung = 6000, .Bara = true}));
        shop.Cut(1, 1000);
        const auto optimiser = shop.Optimised();
        const QString inUse = "SELECT Cod FROM StocProfile01 WHERE OptiTime IS NOT NULL";
        optimiser->RefreshOptiTimeSiFolosireaOptimizarii();
        EXPECT_EQ(shop.Db.Text(inUse), "F1");
        optimiser->ResetOptiTimeSiFolosireaOptimizarii();
        EXPECT_EQ(shop.Db.Text(inUse), "");
    }
}

// Offers 7 and 8 share a bar of 6 m, from which 2 m go back into the stock. Another saw cuts a
// piece of it, which is therefore in the list of those left out, too.
TEST(FinalConsumption, AnOfferBearsItsShareOfTheBarsThatWereTaken) {
    TWorkshop shop;
    // The name of the table depends on this time, so one value serves both for creating it and for
    // inserting into it.
    const QDateTime now = shop.Db.DataDePeServer();
    SeteazaSQLQueryOptimizari(shop.Db, now, {}, true);
    const auto save = [&](const QByteArray& plan) {
        shop.Db.Insert(NumeTabelOptimizari(now), {{"CoduriUniceOferta", "|7|8|"}, {"Opti", plan}});
    };
    save(ArhiveazaStreamZip(SavedPlanOfF1(
        R"(<Opti Length="1"><Opti_0 Lung="6000" LungRamas="2000" swCeARamasEsteRest="1"><Debitare Length="2">)"
        R"(<Debitare_0 CodUnicOferta="7" LungTaiere="900"/><Debitare_1 CodUnicOferta="8" LungTaiere="2700" ExDebInOpti="1"/>)"
        R"(</Debitare></Opti_0></Opti><ExOpti Length="1"><ExOpti_0 CodUnicOferta="8" LungTaiere="2700"/></ExOpti>)")));
    // This plan can't be read. It must leave the amounts alone and give the single entry expected
    // in the log.
    save("rubbish");

    TClientDataSet consumption;
    for (const char* column : {"CodSimplu", "Culoare"})
        consumption.FieldDefs().Add(column, TFieldKind::String, 30);
    consumption.FieldDefs().Add("Cantitate", TFieldKind::Float);
    consumption.CreateDataSet();
    for (const auto& [colour, metres] :
         {std::pair("White", 0.2), std::pair("White", 0.6), std::pair("Oak", 5.0)})
        AppendRow(consumption, {{"CodSimplu", "F1"}, {"Culoare", colour}, {"Cantitate", metres}});
    TStringList log;
    AjusteazaConsumCuOptimizariFinale_ResturiIncluse(consumption, 7, shop.Db.ucDL, {.Log = &log});

    consumption.First();
    // Of the 6000 mm, 4000 were used up. Offer 7 has 900 of the 3600 mm of pieces, a quarter, and
    // so bears 1 m. Its white rows add up to 0.8 m and are scaled by 1.25: 0.2 becomes 0.25 and
    // 0.6 becomes 0.75. Counting the piece of 2700 a second time from ExOpti would make the share
    // smaller. Oak isn't in the plan and keeps its 5.0.
    for (const double metres : {0.25, 0.75, 5.0}) {
        EXPECT_NEAR(consumption.FieldByName("Cantitate").AsFloat(), metres, 1e-9);
        consumption.Next();
    }
    EXPECT_EQ(log.Count(), 1);
}
