/*
 * Searches for a good cutting plan by laying all the pieces again and again, each pass with
 * another target for the waste, and keeping the best result. SearchBars hands over to Run, which
 * goes through the bar lengths and orders of pieces; OptimizeazaCuTimp runs the passes within a
 * time budget, and PastreazaOptimizareaMaiBuna measures each finished pass and compares it with
 * FBest. That best plan is shared by all the rounds and is written into the profile by WriteBest.
 * The fewest bars seen so far are kept in the profile itself and limit which later plans are
 * accepted.
 */
#include "engine/calc/optimisers/search/bar_search.h"

#include "engine/calc/optimisers/search/internal/bar_pass.h"
#include "foundation/numbers/rounding.h"
#include "foundation/progress/progress.h"
#include "platform/base/errors.h"

#include <cmath>
#include <set>

namespace {

void AddToMeasures(TDetaliiOptimizare& measures, const TSetariProfile& setari,
                   const TLaidBar& laid) {
    const TOptimizat& bar = laid.Bar;
    measures.LungTotal += bar.Lung;
    measures.LungUtil += laid.LungUtil;
    // What remains counts as an offcut only from LungMinCapeti on; anything shorter ends up in the
    // waste. With a bar of 6000, 10 lost at the start and 4000 laid with cuts, the rest is 1990.
    const double rest = bar.Lung - setari.PierdereLaInceput - laid.LungCuTaieturi;
    if (rest >= setari.LungMinCapeti) {
        measures.LungCapeti += rest;
        measures.NrCapetiOut += bar.swRestulSeTaieInDoua ? 2 : 1;
    }
    ++(bar.Bara ? measures.NrBare : measures.NrCapetiIn);
    measures.LungBare += bar.Bara ? bar.Lung : 0;
}

TDetaliiOptimizare MeasuresOf(const TListaProfile& profile, const std::vector<TLaidBar>& bars,
                              int piecesLeft) {
    TDetaliiOptimizare measures;
    measures.NrExOpti = int(profile.ExOpti.size());
    measures.NrRamaseDupaOpti = piecesLeft;
    for (const TLaidBar& laid : bars)
        AddToMeasures(measures, profile.Setari, laid);
    // Without bars the percentages keep their initial values, which avoids a division by zero.
    // With 6000 in total, 5000 useful and 700 in offcuts, the waste is 300, or 5 %.
    if (measures.LungTotal > 0) {
        const double waste = measures.LungTotal - measures.LungUtil - measures.LungCapeti;
        measures.ProcentPierdere = waste / measures.LungTotal * 100;
        measures.ProcentCapeti = measures.LungCapeti / measures.LungTotal * 100;
    }
    return measures;
}

/// Of two plans that leave as many pieces over.
bool HasFewerBars(const TDetaliiOptimizare& plan, const TDetaliiOptimizare& best) {
    if (plan.LungBare != best.LungBare)
        return plan.LungBare < best.LungBare;
    if (plan.NrBare != best.NrBare)
        return plan.NrBare < best.NrBare;
    // A plan without offcuts and one with two don't beat each other here: 0 fails the first test,
    // and 2 < 0 fails the second. The one found earlier then stays.
    if (plan.NrCapetiOut != best.NrCapetiOut)
        return plan.NrCapetiOut > 0 && plan.NrCapetiOut < best.NrCapetiOut;
    return plan.ProcentPierdere < best.ProcentPierdere;
}

bool HasBetterOffcuts(const TDetaliiOptimizare& plan, const TDetaliiOptimizare& best) {
    if (plan.NrCapetiOut != best.NrCapetiOut) {
        // Fewer offcuts win, but having none at all counts only if the whole bars are shorter in
        // total as well.
        return plan.NrCapetiOut < best.NrCapetiOut &&
               (plan.NrCapetiOut > 0 || plan.LungBare < best.LungBare);
    }
    // The offcut length is negated because a smaller rank wins and longer offcuts are better. It
    // is truncated so that fractions of a millimetre don't decide.
    const auto rank = [](const TDetaliiOptimizare& of) {
        return std::tuple(of.LungBare, -std::trunc(of.LungCapeti), of.NrBare, of.ProcentPierdere);
    };
    return rank(plan) < rank(best);
}

/// Offcuts first; then the bars that leave one, the last laid first, before or behind the others.
void OrderForCutting(TArrayOfTOptimizat& bars, bool withOffcutsLast) {
    // The partition answers the range that fails its test, so whole holds the bars with Bara set,
    // and usedUp those among them that leave no rest to keep.
    const auto whole = std::ranges::stable_partition(bars, std::not_fn(&TOptimizat::Bara));
    const auto usedUp = std::ranges::stable_partition(whole, &TOptimizat::swCeARamasEsteRest);
    std::reverse(whole.begin(), usedUp.begin());
    std::ranges::stable_sort(usedUp, {}, &TOptimizat::Lung);
    if (withOffcutsLast)
        std::ranges::rotate(whole, usedUp.begin());
}

class TBarSearch {
public:
    // The job is held by reference and must outlive the search; the clock is a copy, since it is
    // restarted. The first target is one below the shortest offcut, and at least 50. The budget
    // grows with the fourth root of the number of pieces: 16 pieces at 83 ms get 2 * 83 = 166 ms.
    TBarSearch(TListaProfile& profile, const TBarJob& job, const TSearchClock& clock,
               TBarSearchHost& host)
        : FProfile(profile), FJob(job), FClock(clock), FHost(host),
          FPieces(BarPiecesOf(job.Pieces, profile.ImpartPrInDebLaBara == tipBara)),
          FListaPierdMin(CreazaListaPierdMin(std::max(profile.Setari.LungMinCapeti, 51) - 1)),
          FBudget(RotunjesteLaIntreg(std::sqrt(std::sqrt(double(FPieces.size()))) *
                                     double(job.Options.TimpMaxPerProfilDeOpti))) {}

    std::vector<TDeOptimizat> Run();

private:
    using TLacking = std::pair<int, int>; ///< pieces without a bar, and bars that aren't there
    // A finished pass with all that is needed to write it out later. The bars refer to their
    // pieces by index into the job, so the job's lists must not change meanwhile.
    struct TBest {
        TDetaliiOptimizare Measures;
        TLacking Lacking;
        TPassPlan Plan;
        std::vector<TLaidBar> Bars;
        std::vector<TBarPiece> PiecesLeft;
    };

    std::vector<TNrBuc> StockFor(int lungBara) const;
    int BarsLacking(const std::vector<TLaidBar>& bars) const;
    void OptimizeazaCuTimp(TPassPlan plan, int partOfBudget);
    bool IsBetter(const TDetaliiOptimizare& measures, TLacking lacking) const;
    void PastreazaOptimizareaMaiBuna(TBarPass& pass, const TPassPlan& plan);
    void WriteBest();

    TListaProfile& FProfile;
    const TBarJob& FJob;
    TSearchClock FClock;
    TBarSearchHost& FHost;
    const std::vector<TBarPiece> FPieces;
    const std::vector<double> FListaPierdMin;
    const qint64 FBudget; ///< ms, for each length of bars
    // Empty until a first pass has finished, and not reset between bar lengths, so that all rounds
    // compete with each other.
    std::optional<TBest> FBest;
};

// A lungBara of 0 admits all lengths. Another value restricts the whole bars only, so offcuts of
// other lengths stay. Since false sorts before true, offcuts come first, and the shortest first
// within each group.
std::vector<TNrBuc> TBarSearch::StockFor(int lungBara) const {
    const TBarSearchOptions& options = FJob.Options;
    const bool onlyWhole = options.PtConsum || options.FaraResturi;
    std::vector<TNrBuc> stock = FJob.Stock;
    std::erase_if(stock, [&](const TNrBuc& row) {
        return row.Lung <= 0 || row.RestFolosit ||
               (onlyWhole ? !row.Bara : row.Lung < options.LungMinIncarcare) ||
               (row.Bara && lungBara > 0 && row.Lung != lungBara);
    });
    std::ranges::stable_sort(stock, {},
                             [](const TNrBuc& row) { return std::pair(row.Bara, row.Lung); });
    return stock;
}

/// How many whole bars the stock hasn't. A price is made as if it had them all.
int TBarSearch::BarsLacking(const std::vector<TLaidBar>& bars) const {
    if (FJob.Options.PtConsum)
        return 0;
    // Each laid bar takes one off its length, and those that push the count below zero are
    // lacking: with 2 bars of 6000 in stock and 3 laid, the answer is 1. A length without a row
    // starts at 0.
    std::map<int, int> stock;
    for (const TNrBuc& row : FJob.Stock)
        stock[row.Lung] += row.Bara && !row.RestFolosit ? std::max(row.NrBuc, 0) : 0;
    return int(std::ranges::count_if(
        bars, [&](const TLaidBar& laid) { return laid.Bar.Bara && --stock[laid.Bar.Lung] < 0; }));
}

void TBarSearch::OptimizeazaCuTimp(TPassPlan plan, int partOfBudget) {
    constexpr qint64 TenDays = 864'000'000;
    constexpr size_t LeastPasses = 6;
    const qint64 budget = FBudget / partOfBudget;
    const std::vector<TNrBuc> stock = StockFor(plan.LungBara);
    std::vector<TBarPiece> pieces = FPieces;
    if (plan.Reversed)
        std::ranges::reverse(pieces);
    // The first pass runs without the progressive setting even if the plan asks for it; the end of
    // the loop body restores it for the passes that follow.
    const bool turnsProgressive = std::exchange(plan.Progressive, false);
    if (FHost.Prog)
        FHost.Prog->SetAndShowPB(0, 100, 1, 0);

    FClock = FClock.Restarted();
    qint64 interval = 3 * budget, start = 0;
    for (size_t i = 0; i < FListaPierdMin.size() && !FHost.swStopOptiComplet; ++i) {
        // The first six passes may run until the later limit, the others only for the budget after
        // the first pass. With FBudget 166, a fifth of it as budget (33) and a first pass of 10
        // ms, these limits are 498 and 43 ms.
        const qint64 latest = std::max(3 * FBudget, start + budget);
        const qint64 end = i < LeastPasses ? latest : start + budget;
        const qint64 now = FClock.Milliseconds();
        if (i > 0 && now >= end)
            break;
        // Cleared before every pass, because its value afterwards tells whether that pass was
        // dropped.
        FHost.swStopOpti = false;
        plan.Target = FListaPierdMin[i];
        const TPassLimit limit{FClock, FHost.swStopOpti, std::min(now + interval, latest), i == 0};
        TBarPass pass(FProfile, FJob, plan, stock, TBarFiller(pieces, FProfile.Setari, limit));
        pass.Run([&] {
            const double spent = double(FClock.Milliseconds()) / std::max<qint64>(end, 1);
            if (FHost.Prog)
                FHost.Prog->SetPositionPB(int(std::min(spent, 1.0) * 100));
            if (FHost.OnProcessMessages)
                FHost.OnProcessMessages();
        });
        if (i == 0) {
            // The duration of the first pass sets the scale: later ones may take twice as long,
            // and the budget counts from its end.
            start = FClock.Milliseconds();
            interval = 2 * std::max<qint64>(start, 1);
        }
        // The pass may be incomplete, so it isn't compared; FBest stays as it was.
        if (FHost.swStopOptiComplet)
            break;
        if (FHost.swStopOpti)
            interval += interval / 2 + 1;
        else
            PastreazaOptimizareaMaiBuna(pass, plan);
        if (interval > TenDays)
            throw Exception("FTimerInterval > 10 zile");
        plan.Progressive = turnsProgressive;
    }
}

bool TBarSearch::IsBetter(const TDetaliiOptimizare& measures, TLacking lacking) const {
    if (!FBest)
        return true;
    // Pairs compare their first part first: fewer pieces without a bar outweigh any number of
    // missing bars, and both outweigh the measures.
    if (lacking != FBest->Lacking)
        return lacking < FBest->Lacking;
    const TDetaliiOptimizare& best = FBest->Measures;
    if (FProfile.Setari.NrMinimBare)
        return HasFewerBars(measures, best);
    // For the sake of better offcuts a plan may use one bar more than the fewest known: with 10 as
    // the fewest, 11 is accepted and 12 is not.
    return HasBetterOffcuts(measures, best) && measures.NrBare - 1 <= FProfile.vNrBareInMinim;
}

void TBarSearch::PastreazaOptimizareaMaiBuna(TBarPass& pass, const TPassPlan& plan) {
    if (FHost.OnProcessMessages)
        FHost.OnProcessMessages();
    const TDetaliiOptimizare measures =
        MeasuresOf(FProfile, pass.Bars, int(pass.PiecesLeft().size()));
    const TLacking lacking(measures.NrRamaseDupaOpti, BarsLacking(pass.Bars));
    // The fewest of the plans that lack as little. For a price the design program counts them all.
    int& fewestBars = FProfile.vNrBareInMinim;
    if (!FBest || FJob.Options.PtConsum || lacking == FBest->Lacking)
        fewestBars = std::min(fewestBars, measures.NrBare);
    else if (lacking < FBest->Lacking)
        fewestBars = measures.NrBare;
    if (IsBetter(measures, lacking)) {
        // The move empties pass.Bars, so the measures and what is lacking had to be worked out
        // before.
        FBest = {measures, lacking, plan, std::move(pass.Bars), pass.PiecesLeft()};
        if (FHost.OnAfiseazaRezultate) {
            // The profile is written during the search only if the host wants to show it;
            // otherwise Run does so once at the end.
            WriteBest();
            FHost.OnAfiseazaRezultate(FProfile);
        }
    }
    if (FHost.OnProcessMessages)
        FHost.OnProcessMessages();
}

void TBarSearch::WriteBest() {
    const auto& [measures, lacking, plan, bars, piecesLeft] = *FBest;
    FProfile.IndiceOpti = plan.Target;
    FProfile.LungBaraOK = plan.LungBara;
    FProfile.swDeOptiInitSortatInvers = plan.Reversed;
    FProfile.swPierdereMinProgresiva = plan.Progressive;
    FProfile.vPierdere = measures.ProcentPierdere;
    FProfile.vCapeti = measures.ProcentCapeti;
    FProfile.vNrCapetiIn = measures.NrCapetiIn;
    FProfile.vLungCapetiOut = ClampedInt(std::trunc(measures.LungCapeti));
    FProfile.vNrCapetiOut = measures.NrCapetiOut;
    FProfile.vNrBareIn = measures.NrBare;
    FProfile.NrRamaseDupaOpti = measures.NrRamaseDupaOpti;

    // Opti is rebuilt from nothing, so this can be called for each better plan.
    FProfile.Opti.clear();
    for (const TLaidBar& laid : bars) {
        TOptimizat& bar = FProfile.Opti.emplace_back(laid.Bar);
        bar.Profile.reserve(laid.Pieces.size());
        for (const int index : laid.Pieces)
            bar.Profile.push_back((bar.swLMT2 ? FJob.SecondDimension : FJob.Pieces)[index]);
    }
    // Bars for two dimensions, and those of a profile divided at the bar's end, keep the order in
    // which they were laid.
    if (FJob.SecondDimension.empty() && FProfile.ImpartPrInDebLaBara != tipBara)
        OrderForCutting(FProfile.Opti, FJob.Options.BareCuResturiLaFinal);
}

std::vector<TDeOptimizat> TBarSearch::Run() {
    std::vector<int> lengths;
    for (const TNrBuc& row : FJob.Stock) {
        if (row.Bara && (FJob.Options.PtConsum || row.NrBuc > 0))
            lengths.push_back(row.Lung);
    }
    std::ranges::sort(lengths);
    // A 0 means all lengths together. With one length or none, that single round covers
    // everything. Bars of 6500 and 6000 give rounds for 6000, 6500 and 0, the last only if lengths
    // may be mixed.
    if (lengths.size() <= 1)
        lengths = {0};
    else if (!FJob.Options.OSinguraLungBara)
        lengths.push_back(0);

    // The reversed order gets a fifth of the budget and the progressive round a tenth. A complete
    // stop by the host isn't reset here, so the remaining rounds end before their first pass.
    for (const int length : lengths) {
        OptimizeazaCuTimp({.LungBara = length}, 1);
        OptimizeazaCuTimp({.LungBara = length, .Reversed = true}, 5);
        if (FProfile.Setari.NrMinimBare)
            OptimizeazaCuTimp({.LungBara = length, .Progressive = true}, 10);
    }
    if (!FBest)
        return {};
    WriteBest();

    std::vector<TDeOptimizat> left;
    for (const TBarPiece& piece : FBest->PiecesLeft)
        left.push_back(FJob.Pieces[piece.Index]);
    // PiecesLeft refers to the first dimension alone. For the second, the laid indexes are marked,
    // and whatever isn't marked is handed back too.
    std::vector<bool> isLaid(FJob.SecondDimension.size());
    for (const TLaidBar& laid : FBest->Bars) {
        for (const int index : laid.Bar.swLMT2 ? laid.Pieces : std::vector<int>())
            isLaid[index] = true;
    }
    for (size_t index = 0; index < isLaid.size(); ++index) {
        if (!isLaid[index])
            left.push_back(FJob.SecondDimension[index]);
    }
    return left;
}

} // namespace

std::vector<TDeOptimizat> SearchBars(TListaProfile& profile, const TBarJob& job,
                                     const TSearchClock& clock, TBarSearchHost& host) {
    // A profile that already has bars keeps its fewest number from the earlier search. INT_MAX
    // lets the first finished pass set it.
    if (profile.Opti.empty())
        profile.vNrBareInMinim = INT_MAX;
    return TBarSearch(profile, job, clock, host).Run();
}

std::vector<double> CreazaListaPierdMin(double shortestOffcut) {
    constexpr double Step = 2;
    constexpr size_t MostTargets = 10000;
    constexpr int MostRepeats = 100;
    std::vector<double> targets{RotunjesteLaCifraBancar(shortestOffcut, -1), Step};
    std::set<double> seen;
    int repeats = 0;
    // Each round halves the grid. For 50 the values before rounding are 13, then 19 and 7, then
    // 22, 16, 10 and 4, so the targets spread over the whole range early and a search cut short
    // has still tried different ones.
    for (double half = (shortestOffcut - Step) / 2; half > 1e-3; half /= 2) {
        for (double m = shortestOffcut - half; m > Step + 0.5; m -= 2 * half) {
            const double target = RotunjesteLaCifraBancar(m / 2, -1);
            if (seen.insert(target).second) {
                targets.push_back(target);
                repeats = 0;
            } else {
                ++repeats;
            }
            // Ends after more than 100 repeats in a row, when rounding hardly yields anything new,
            // or at 10000 targets.
            if (repeats > MostRepeats || targets.size() == MostTargets)
                return targets;
        }
    }
    return targets;
}

TDetaliiOptimizare CalculLungimi(const TListaProfile& profile, const TArrayOfTOptimizat& bars,
                                 int piecesLeft) {
    // Only the fields that AddToMeasures reads are filled in. Thus a plan that wasn't just
    // searched is measured by the same rules, with LungTotal as the useful length and
    // LungTotal_GrosT as the length with cuts.
    std::vector<TLaidBar> laidBars(bars.size());
    for (size_t i = 0; i < bars.size(); ++i) {
        TLaidBar& laid = laidBars[i];
        laid.Bar.Lung = bars[i].Lung;
        laid.Bar.Bara = bars[i].Bara;
        laid.Bar.swRestulSeTaieInDoua = bars[i].swRestulSeTaieInDoua;
        for (const TDeOptimizat& piece : bars[i].Profile) {
            laid.LungUtil += piece.LungTotal;
            laid.LungCuTaieturi += piece.LungTotal_GrosT;
        }
    }
    return MeasuresOf(profile, laidBars, piecesLeft);
}
