/*
 * Checks the search that cuts pieces from bars by looking at the bars it takes, the pieces it
 * leaves and the waste it reports. A TBarCase turns lengths and stock rows into a job, a test
 * adjusts the settings, and Search runs SearchBars on a counting clock. The outcome lands in the
 * same object, in Profile.Opti and Left, so settings must be made before the call. Tests that
 * watch or stop a search pass a host of their own to SearchBars. The closing tests draw jobs from
 * fixed seeds and check totals and rules instead of exact plans.
 */
#include "engine/calc/optimisers/search/bar_search.h"
#include "foundation/progress/progress.h"

#include <QRandomGenerator>

#include <cmath>
#include <gmock/gmock.h>
#include <numeric>
#include <set>

namespace {

using testing::Each;
using testing::ElementsAre;
using testing::SizeIs;
using testing::UnorderedElementsAre;

struct TBarCase {
    TListaProfile Profile;
    TBarJob Job;
    std::vector<TDeOptimizat> Left;

    TBarCase(std::vector<double> lengths, std::vector<TNrBuc> stock, double kerf = 0) {
        // Whatever order a test lists its lengths in, Job.Pieces runs from the shortest to the
        // longest.
        std::ranges::sort(lengths);
        for (const double length : lengths) {
            TDeOptimizat& piece = Job.Pieces.emplace_back();
            piece.LungTaiere = piece.LungTotal = length;
            piece.GrosT = kerf;
            piece.LungTotal_GrosT = length + kerf;
            piece.Unghi1 = piece.Unghi2 = piece.UnghiBeta1 = piece.UnghiBeta2 = 90;
            // The new piece is already counted, so the numbers start at 1. RandomBarCase needs
            // that, because it marks pieces of the second dimension by changing the sign.
            piece.IDUnicProfil = int(Job.Pieces.size());
        }
        Job.Stock = std::move(stock);
        Job.Options.TimpMaxPerProfilDeOpti = 2;
        Profile.Setari.GrosimeDisc = kerf;
        Profile.Setari.LungMinCapeti = 300;
        Profile.Setari.Domeniu2 = 1000;
        Profile.Setari.LimitaVechimeRest = 100;
    }

    /// The lengths of the bars taken.
    std::vector<int> Search() {
        // Profile.Opti isn't emptied here. A test that searches twice with one case clears it in
        // between.
        TBarSearchHost host;
        Left = SearchBars(Profile, Job, TSearchClock::Counting(), host);
        std::vector<int> lengths;
        for (const TOptimizat& bar : Profile.Opti)
            lengths.push_back(bar.Lung);
        return lengths;
    }
};

// The default count is more than the small jobs need, so stock matters only where a test gives a
// count.
TNrBuc Bars(int length, int count = 100) {
    return {.Lung = length, .NrBuc = count, .Bara = true};
}

// The length doubles as the number of the offcut. Its age is compared with LimitaVechimeRest,
// which a TBarCase sets to 100.
TNrBuc Offcut(int length, int age = 0) {
    return {.Lung = length, .NrBuc = 1, .VechimeRest = age, .IDRest = length};
}

TEST(BarSearch, TargetsComeFromAnEverFinerGrid) {
    // The order counts as well as the number of targets. From 4 to 22 the values for 50 lie 3
    // apart but come scattered, and 23.5, half such a step further, begins the finer ones.
    const std::vector<double> few = CreazaListaPierdMin(50), many = CreazaListaPierdMin(299);
    EXPECT_EQ(few.size(), 240u);
    EXPECT_THAT(std::vector(few.begin(), few.begin() + 10),
                ElementsAre(50, 2, 13, 19, 7, 22, 16, 10, 4, 23.5));
    EXPECT_EQ(many.size(), 1485u);
    EXPECT_THAT(std::vector(many.begin(), many.begin() + 5),
                ElementsAre(299, 2, 75.2, 112.4, 38.1));
}

// 2500 + 3500 is 6000 with no kerf, so the limit of a bar has to include its full length.
TEST(BarSearch, PiecesThatFillABarExactlyTakeOne) {
    TBarCase job({2500, 3500}, {Bars(6000)});
    job.Profile.Setari.NrMinimBare = true;
    EXPECT_THAT(job.Search(), ElementsAre(6000));
}

TEST(BarSearch, FindsWhatLongestFirstMisses) {
    // The pieces add up to 24000, so four bars are enough only if each is filled to its end: 3300
    // + 2700, 3000 + 3000, 2400 + 2400 + 1200, and 1800 + 1800 + 1200 + 600 + 600.
    TBarCase job({3000, 3000, 2400, 2400, 1800, 1800, 1200, 1200, 600, 600, 2700, 3300},
                 {Bars(6000)});
    job.Profile.Setari.NrMinimBare = true;
    EXPECT_EQ(job.Search().size(), 4u);
    EXPECT_EQ(job.Profile.vPierdere, 0);
}

// The pieces take 4900, which leaves 100 of the shorter bar and 1600 of the longer. With no stock
// of either the longer one is taken in spite of that.
TEST(BarSearch, TakesTheLengthThatIsUsedBestAndBuysTheLongestWhenAllAreOut) {
    EXPECT_THAT(TBarCase({2400, 2500}, {Bars(6500), Bars(5000)}).Search(), ElementsAre(5000));
    EXPECT_THAT(TBarCase({2400, 2500}, {Bars(6500, 0), Bars(5000, 0)}).Search(), ElementsAre(6500));
}

// The shorter bars are used best, but there is only one.
TEST(BarSearch, TakesBarsThatAreThere) {
    // A bar of either length holds two pieces, so ten need five bars: the single 6000 and four of
    // 6200.
    const std::vector<double> pieces(10, 3000);
    for (const bool fewestBars : {false, true}) {
        TBarCase job(pieces, {Bars(6000, 1), Bars(6200)});
        job.Profile.Setari.NrMinimBare = fewestBars;
        EXPECT_THAT(job.Search(), UnorderedElementsAre(6000, 6200, 6200, 6200, 6200));
        job.Job.Options.PtConsum = true;
        // The same case is searched again, so the bars of the first plan have to go first.
        job.Profile.Opti.clear();
        EXPECT_THAT(job.Search(), Each(6000)) << "a price doesn't count them";
    }
    // Two bars are in stock and five are needed. The plan still has all five.
    EXPECT_THAT(TBarCase(pieces, {Bars(6000, 1), Bars(6200, 1)}).Search(), SizeIs(5));
}

TEST(BarSearch, TheLongestBarsAreForWhatFitsNoOther) {
    // Only 6500 holds the piece of 6400. The others go in pairs of 5800, which leave 200 of a 6000
    // bar but 700 of a 6500 one.
    const std::vector<double> pieces{6400, 2900, 2900, 2900, 2900};
    TBarCase job(pieces, {Bars(6000), Bars(6500)});
    EXPECT_THAT(job.Search(), UnorderedElementsAre(6000, 6000, 6500));
}

TEST(BarSearch, AYoungOffcutIsUsedOnlyWhenNothingIsLeftOfIt) {
    // What would be left decides: 100 of the 1500 offcut is below LungMinCapeti, 1400 of the 2800
    // one is not. At an age of 100, the limit itself, the longer offcut is taken all the same.
    EXPECT_THAT(TBarCase({1400}, {Bars(6000), Offcut(1500)}).Search(), ElementsAre(1500));
    EXPECT_THAT(TBarCase({1400}, {Bars(6000), Offcut(2800)}).Search(), ElementsAre(6000));
    EXPECT_THAT(TBarCase({1400}, {Bars(6000), Offcut(2800, 100)}).Search(), ElementsAre(2800));
    TBarCase forPrice({1400}, {Bars(6000), Offcut(1500)});
    forPrice.Job.Options.PtConsum = true;
    EXPECT_THAT(forPrice.Search(), ElementsAre(6000));
}

TEST(BarSearch, WhatIsLeftLosesTheTrimTheCutsAndOneMoreToSquareIt) {
    TBarCase job({1000, 2000}, {Bars(6000)}, 5);
    job.Profile.Setari.PierdereLaInceput = job.Profile.Setari.PierdereLaSfarsit = 10;
    job.Profile.Setari.IndreaptaRest = true;
    job.Search();
    const TOptimizat& bar = job.Profile.Opti.at(0);
    // The two pieces take 1005 + 2005 = 3010 with their cuts. Only the trim at the start is
    // deducted, not the one at the end, and the last 5 is the squaring cut, which gives 2975.
    EXPECT_EQ(bar.LungRamas, 6000 - 10 - 3010 - 5);
    // The longer piece comes first on the bar, although the job lists the shorter one first.
    EXPECT_EQ(bar.Profile.at(0).LungTaiere, 2000);
    EXPECT_DOUBLE_EQ(job.Profile.vPierdere, 20.0 / 6000 * 100);
}

TEST(BarSearch, OnlyAnAccessoryAsLongAsItsBarDoesWithoutTrims) {
    TBarCase job({6000, 6000}, {Bars(6000)}, 5);
    // Both pieces need 6005 with their cut, and only the name tells them apart. The named one gets
    // the bar and the other comes back in Left.
    job.Job.Pieces[1].DenAccesoriu = "Sill";
    EXPECT_THAT(job.Search(), ElementsAre(6000));
    ASSERT_EQ(job.Left.size(), 1u);
    EXPECT_TRUE(job.Left[0].DenAccesoriu.isEmpty());
}

// Six of them always leave an offcut that is to be avoided, in over a billion ways.
TEST(BarSearch, GivesAPlanInTimeWhenNoCombinationIsWelcome) {
    // Lengths run from 930 to 1029. Six of them leave between 341 and 905, which lies between
    // LungMinCapeti and Domeniu2, and the seven shortest already take 6531. Twenty bars mean five
    // pieces on each, which leave at least 1365.
    std::vector<double> lengths(100);
    std::iota(lengths.begin(), lengths.end(), 930);
    TBarCase job(lengths, {Bars(6500)});
    TGenericProgressBar progress;
    std::set<int> positions;
    TBarSearchHost host;
    host.Prog = &progress;
    // A set keeps each position once, so its size tells how often the bar really moved and not how
    // often the host was called.
    host.OnProcessMessages = [&] { positions.insert(progress.Position()); };
    EXPECT_TRUE(SearchBars(job.Profile, job.Job, TSearchClock::Counting(), host).empty());
    EXPECT_EQ(job.Profile.Opti.size(), 20u);
    EXPECT_GT(positions.size(), 3u) << "it shows how far it is";
}

TEST(BarSearch, AHostStopsItAndKeepsTheBestPlanSoFar) {
    TBarCase job({1000, 2000, 4000}, {Bars(6000)});
    TBarSearchHost host;
    int plans = 0;
    // The first plan makes the count 1, which converts to true and stops the search. A second call
    // would show up as a count of 2.
    host.OnAfiseazaRezultate = [&](const TListaProfile&) { host.swStopOptiComplet = ++plans; };
    SearchBars(job.Profile, job.Job, TSearchClock::Counting(), host);
    EXPECT_EQ(plans, 1);
    // The pieces add up to 7000, so one bar can't hold them and two are the best possible.
    EXPECT_EQ(job.Profile.Opti.size(), 2u);
}

/// How many bars more than needed are taken for a set of jobs, per cent.
double ExcessOf(int barLength,
                const std::function<std::vector<double>(QRandomGenerator&)>& pieces) {
    double taken = 0, needed = 0;
    for (quint32 seed = 0; seed < 10; ++seed) {
        QRandomGenerator random(seed);
        const std::vector<double> lengths = pieces(random);
        // There are as many bars as pieces, so the stock can't run out and distort the count.
        TBarCase job(lengths, {Bars(barLength, int(lengths.size()))});
        job.Profile.Setari.NrMinimBare = true;
        // Puts back the default time in place of the short one that TBarCase sets, as the quality
        // of the plans is measured here.
        job.Job.Options.TimpMaxPerProfilDeOpti = TBarSearchOptions().TimpMaxPerProfilDeOpti;
        taken += double(job.Search().size());
        // This is a lower bound that no plan can beat: a total of 15001 on bars of 150 needs at
        // least 101. It may be out of reach, so the excess can be overstated but not understated.
        needed += std::ceil(std::accumulate(lengths.begin(), lengths.end(), 0.0) / barLength);
    }
    return (taken / needed - 1) * 100;
}

TEST(BarSearch, WastesLittle) {
    const auto uniform = [](QRandomGenerator& random) {
        std::vector<double> lengths(250);
        for (double& length : lengths)
            length = random.bounded(20, 101);
        return lengths;
    };
    const auto threeFillABar = [](QRandomGenerator& random) {
        std::vector<double> lengths;
        while (lengths.size() < 249) {
            // Each round adds three pieces that fill a bar of 1000 exactly, and 83 rounds give 249
            // pieces. With a first of 380 the second is at most 310, so the third, 310 or more, is
            // never the shorter of the two.
            const int first = random.bounded(380, 491),
                      second = random.bounded(250, (1002 - first) / 2);
            lengths.insert(lengths.end(), {double(first), double(second), 1000.0 - first - second});
        }
        return lengths;
    };
    EXPECT_LE(ExcessOf(150, uniform), 0.4);
    EXPECT_LE(ExcessOf(1000, threeFillABar), 1.6);
}

TBarCase RandomBarCase(QRandomGenerator& random) {
    // The argument is a number of chances in ten: chance(3) holds for 0, 1 and 2.
    const auto chance = [&](int inTen) { return int(random.bounded(10)) < inTen; };
    const bool twoDimensions = chance(1);
    std::vector<double> lengths;
    for (int kinds = random.bounded(1, 12); kinds > 0; --kinds) {
        lengths.insert(lengths.end(), twoDimensions ? 2 : random.bounded(1, 5),
                       random.bounded(3000, chance(1) ? 70000 : 25000) / 10.0);
    }
    std::vector<TNrBuc> stock;
    for (const int length : {3000, 6000, 6500}) {
        if (chance(6))
            stock.push_back(Bars(length, random.bounded(6)));
    }
    for (int offcuts = random.bounded(6); offcuts > 0; --offcuts) {
        // Lengths run from 801 to 2801 in steps of 400, so none equals a bar length. Ages fall on
        // both sides of the limit of 100.
        stock.push_back(Offcut(random.bounded(2, 8) * 400 + 1, random.bounded(-1, 200)));
        stock.back().NrBuc = random.bounded(4);
    }
    TBarCase job(lengths, stock, random.bounded(8));
    TSetariProfile& setari = job.Profile.Setari;
    setari.PierdereLaInceput = random.bounded(20);
    setari.PierdereLaSfarsit = random.bounded(20);
    setari.NrMinimBare = chance(5);
    setari.OptimizareDubla = twoDimensions || chance(4);
    setari.OptimizareSimplaPeUltimaBaraDacaIntra = chance(5);
    job.Job.Options.OSinguraLungBara = chance(3);
    job.Job.Options.FaraResturi = chance(2);
    job.Job.Options.BareCuResturiLaFinal = chance(5);
    if (twoDimensions) {
        job.Profile.LungBaraMax = 6500;
        // The second dimension copies the pieces at half their length. The length with the kerf
        // has to be worked out anew, and the negative numbers keep the two lists apart when the
        // plan is checked.
        job.Job.SecondDimension = job.Job.Pieces;
        for (TDeOptimizat& piece : job.Job.SecondDimension) {
            piece.LungTaiere = piece.LungTotal /= 2;
            piece.LungTotal_GrosT = piece.LungTaiere_GrosT();
            piece.IDUnicProfil *= -1;
        }
    } else if (chance(1)) {
        job.Profile.ImpartPrInDebLaBara = tipBara;
        // Here pieces are laid in the order of the job, so a sorted list would try only one kind
        // of order.
        std::ranges::shuffle(job.Job.Pieces, random);
    }
    return job;
}

TEST(BarSearch, EveryPlanCanBeCut) {
    for (quint32 seed = 0; seed < 400; ++seed) {
        SCOPED_TRACE(seed);
        QRandomGenerator random(seed);
        TBarCase job = RandomBarCase(random);
        job.Search();
        const TSetariProfile& setari = job.Profile.Setari;

        // Equal multisets mean that each piece turns up exactly once, on a bar or in Left. A plain
        // set would hide a piece that was cut twice.
        std::multiset<int> wanted, found;
        for (const auto* pieces : {&job.Job.Pieces, &job.Job.SecondDimension}) {
            for (const TDeOptimizat& piece : *pieces)
                wanted.insert(piece.IDUnicProfil);
        }
        std::map<int, int> offcuts;
        int longestBar = 0;
        for (const TNrBuc& row : job.Job.Stock) {
            // Rows of the same length are added up, as two offcuts may be equally long.
            offcuts[row.Lung] += row.NrBuc;
            // Rows without stock don't count. With no bar in stock this stays 0, and then any
            // piece may be left over.
            longestBar = std::max(longestBar, row.Bara && row.NrBuc > 0 ? row.Lung : 0);
        }
        const int trims = setari.PierdereLaInceput + setari.PierdereLaSfarsit;
        for (const TDeOptimizat& piece : job.Left) {
            found.insert(piece.IDUnicProfil);
            // A piece of the first dimension may be left only if it is too long for the longest
            // bar in stock. Negative numbers, those of the second dimension, are exempt.
            EXPECT_TRUE(piece.IDUnicProfil < 0 || piece.LungTotal_GrosT + trims > longestBar)
                << piece.LungTotal << " would fit";
        }
        for (const TOptimizat& bar : job.Profile.Opti) {
            double taken = trims;
            for (const TDeOptimizat& piece : bar.Profile) {
                found.insert(piece.IDUnicProfil);
                taken += piece.LungTotal_GrosT;
            }
            // Pieces that are laid in order may end in the trim with their last cut.
            const bool inOrder = job.Profile.ImpartPrInDebLaBara == tipBara;
            // Outside the ordered case the allowance covers only the rounding of sums of doubles.
            ASSERT_LE(taken, bar.Lung + (inOrder ? setari.GrosimeDisc + 1 : 1e-6));
            ASSERT_FALSE(bar.Profile.empty());
            // New bars skip the count, since more may be bought than there are. An offcut is taken
            // off its row, and going below zero means it was used too often.
            ASSERT_TRUE(bar.Bara || --offcuts[bar.Lung] >= 0) << bar.Lung;
        }
        ASSERT_EQ(found, wanted);
    }
}

} // namespace
