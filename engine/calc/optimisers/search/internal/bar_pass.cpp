/*
 * Cuts pieces from a stock of offcuts and whole bars, one bar or one pair of equal bars at a time,
 * until pieces or stock run out. Run walks the rows and calls Scan, which leaves a choice of
 * pieces in the filler and the cursor on the row to cut; Place turns that choice into entries of
 * Bars. Cursor, pair mode and choice are shared state, so Place is valid only while the choice
 * belongs to the current row. Pair mode may end during a pass but never comes back. The second
 * dimension is added last, since it follows the order of the bars already laid.
 */
#include "engine/calc/optimisers/search/internal/bar_pass.h"

#include <span>

namespace {

/// The stock has a negative age for offcuts that were entered by hand.
int AgeOf(const TNrBuc& offcut) {
    // With a limit of 60, an age of -1 is compared as 80, so such an offcut counts as old.
    return offcut.VechimeRest < 0 ? 80 : offcut.VechimeRest;
}

} // namespace

// Profile and job are kept by reference and must outlive the pass. An empty stock starts past the
// end, so Run never reads a row that doesn't exist.
TBarPass::TBarPass(const TListaProfile& profile, const TBarJob& job, const TPassPlan& plan,
                   std::vector<TNrBuc> stock, TBarFiller filler)
    : FProfile(profile), FSetari(profile.Setari), FJob(job), FPlan(plan), FStock(std::move(stock)),
      FFiller(std::move(filler)), FInPairs(FSetari.OptimizareDubla), FPastTheEnd(FStock.empty()) {}

void TBarPass::GoTo(int row) {
    FRow = row;
    FPastTheEnd = false;
}

// On the last row the cursor stays put and only the flag is set, so Row() remains valid after the
// walk.
void TBarPass::Next() {
    if (IsLastRow())
        FPastTheEnd = true;
    else
        ++FRow;
}

// Both bars must have the same length: two in this row, or one here and one in the next. Rows of
// 6000 and 6000 with one bar each give a pair, 6000 and 6500 don't.
bool TBarPass::CanGivePair() const {
    return Row().NrBuc > 1 || (Row().NrBuc > 0 && !IsLastRow() &&
                               FStock[FRow + 1].Lung == Row().Lung && FStock[FRow + 1].NrBuc > 0);
}

// Whole bars always pass, even with a count of 0, because the last row of them may be bought; Scan
// deals with their counts.
bool TBarPass::IsUnusable() const {
    return !Row().Bara && (FInPairs ? !CanGivePair() : Row().NrBuc < 1);
}

/// Two halves would be a whole bar, so a plan has one at most.
bool TBarPass::IsSpentHalfBar() const {
    // A 3000 row counts as a half when a later row is 6000 long, and is spent once Bars holds a
    // 3000. The doubling is done in 64 bits so that it can't overflow.
    const int length = Row().Lung;
    return std::any_of(FStock.begin() + FRow + 1, FStock.end(),
                       [&](const TNrBuc& later) { return later.Lung == 2 * qint64(length); }) &&
           std::ranges::any_of(Bars, [&](const TLaidBar& laid) { return laid.Bar.Lung == length; });
}

bool TBarPass::PairsAreOver() const {
    if (!FFiller.HasPair())
        return true;
    if (!FSetari.OptimizareSimplaPeUltimaBaraDacaIntra)
        return false;
    // Pairs also end early when everything left goes on one bar of the last row. Widths of 2500,
    // 2000 and 1400 on 6000 leave 3500, 1500 and 100, never below 0, so single pieces take over.
    double room = FStock.back().Lung;
    return std::ranges::all_of(FFiller.Pieces(),
                               [&](const TBarPiece& piece) { return (room -= piece.Width) >= 0; });
}

TBarFiller::TBar TBarPass::BarOfRow() const {
    const int usable = Row().Lung - FSetari.PierdereLaInceput - FSetari.PierdereLaSfarsit;
    double target = FPlan.Target;
    // The target scales with the share of pieces already laid. With 6000 usable, a LungMinCapeti
    // of 500, a plan target of 20 and half the pieces laid it is 20 · 12 · 0.5 = 120. Before
    // anything is laid it would be 0, so half the usable length is used instead.
    if (FPlan.Progressive) {
        const double laid = 1 - double(FFiller.Pieces().size()) / double(FJob.Pieces.size());
        target = std::min<double>(
            target * (double(usable) / std::max(FSetari.LungMinCapeti, 1)) * laid, usable);
        if (target < 2)
            target = usable / 2.0;
    } else if (Row().Bara && FSetari.NrMinimBare) {
        target = std::min<double>(usable, 10 * target);
    }
    return {Row().Lung, usable, Row().Bara, FInPairs, target};
}

// Chosen holds places in Pieces(), not job indexes, so this must run before the chosen pieces are
// removed. In pairs it gives the length on one of the two bars.
double TBarPass::ChosenLength() const {
    double length = 0;
    for (const int place : FFiller.Chosen())
        length += FFiller.Pieces()[place].LungTotal;
    return length;
}

/// Searches an offcut, or all whole bars for the one that is used best, and stays on that row.
TBarPass::TScan TBarPass::Scan() {
    // Row of the best whole bar so far. The filler holds one choice at a time, so a best row that
    // isn't the last is visited and filled a second time at the end.
    int best = -1;
    double bestLength = 0;
    bool hasSearched = false;
    FFiller.ForgetChosen();
    do {
        // A spent half has a longer row after it, so Next can't run past the end here. Before any
        // search Run must check the new row first, hence Again.
        if (IsSpentHalfBar()) {
            Next();
            if (!hasSearched)
                return TScan::Again;
            continue;
        }
        if (FInPairs && PairsAreOver()) {
            FInPairs = false;
            GoTo(0);
            return TScan::Again;
        }
        // Stops on the last row whatever it holds.
        while (!IsLastRow() && (FInPairs ? !CanGivePair() : Row().Bara && Row().NrBuc <= 0))
            Next();
        // Only the last row comes here without bars: it is bought when no other one will do.
        if (best >= 0 && best != FRow && Row().NrBuc < (FInPairs ? 2 : 1)) {
            // GoTo also clears the end flag, so the loop goes round once more and fills the best
            // row again.
            Next();
            if (FPastTheEnd)
                GoTo(best);
            continue;
        }

        hasSearched = true;
        if (FProfile.ImpartPrInDebLaBara == tipBara)
            FFiller.FillInOrder(BarOfRow());
        else
            FFiller.Fill(BarOfRow());
        // An offcut is taken as soon as it is searched. On the best row the choice has just been
        // made anew, so cursor and choice agree. When time is up, the current row is kept even if
        // an earlier one was better.
        if (!Row().Bara || FRow == best || FFiller.VerificaTimpulDeOprire())
            break;
        if (FFiller.Chosen().empty()) {
            Next();
            // For a price the design program forgets the best length here, and so it must be.
            if (FPastTheEnd && best >= 0 && !FJob.Options.PtConsum)
                GoTo(best);
            continue;
        }
        const double length = ChosenLength();
        // A longer filling wins even when it uses its bar up to about 1% worse. 5700 on 6000 is
        // 0.95; 6150 on 6500 is 0.946, times 1.01 is 0.956, so the 6500 bar takes over.
        if (best < 0 || (length > bestLength + 1 &&
                         bestLength / FStock[best].Lung < length / Row().Lung * 1.01)) {
            best = FRow;
            bestLength = length;
        }
        Next();
        // If the last row is itself the best, its choice is still in the filler and the loop
        // simply ends.
        if (FPastTheEnd && best != FRow)
            GoTo(best);
    } while (!FPastTheEnd);
    return TScan::Searched;
}

void TBarPass::SetLeftover(TOptimizat& bar, double leftover) const {
    bar.SetLungRamas(leftover);
    // Judged before the disc is taken off: with a minimum of 500 and a disc of 4, a leftover of
    // 502 is marked as an offcut and then set to 498.
    bar.swCeARamasEsteRest = bar.LungRamas >= FSetari.LungMinCapeti;
    if (FSetari.IndreaptaRest && (bar.swCeARamasEsteRest || FSetari.IndreaptaSiPierderea))
        bar.SetLungRamas(bar.LungRamas - FSetari.GrosimeDisc);
    bar.Set_swRestulSeTaieInDoua(FJob.Options.LungMaxRest, FJob.Options.LungRest2);
}

TLaidBar TBarPass::Lay(const TNrBuc& from, bool twins) const {
    TLaidBar laid;
    laid.Pieces.reserve(FFiller.Chosen().size());
    for (const int place : FFiller.Chosen()) {
        // Twins lie next to each other in Pieces() and the choice names the second: place 7 gives
        // piece 6 to the twin bar and piece 7 to the other.
        const TBarPiece& piece = FFiller.Pieces()[place - twins];
        laid.Pieces.push_back(piece.Index);
        laid.LungUtil += piece.LungTotal;
        laid.LungCuTaieturi += piece.Width;
    }
    // The two flags cancel each other: the order is turned round only when exactly one of them is
    // set.
    if (FJob.Options.IntaiMici != FPlan.Reversed)
        std::ranges::reverse(laid.Pieces);

    TOptimizat& bar = laid.Bar;
    bar.Lung = Row().Lung;
    bar.Bara = Row().Bara;
    // In pairs this may be the next row, which has the same length but its own origin.
    bar.SertarRestIntrat = from.SertarRest;
    bar.CodCicluProdRestIntrat = from.CodCicluProdRest;
    bar.NrFisierCNCRestIntrat = from.NrFisierCNCRest;
    // A row that holds several is named by the last one taken, or by one of two cut together.
    if (FInPairs ? !twins || &from != &Row() : from.NrBuc < 2) {
        bar.IDRestIntrat = from.IDRest;
        bar.ID_InStoc = from.ID_InStoc;
    }
    SetLeftover(bar, bar.Lung - FSetari.PierdereLaInceput - laid.LungCuTaieturi);
    return laid;
}

void TBarPass::Place() {
    TNrBuc& row = FStock[FRow];
    // Both bars are laid before any count falls or any piece is removed, since Lay reads the
    // counts and the chosen places.
    const size_t before = Bars.size();
    const bool takesNextRow = FInPairs && row.NrBuc == 1 && CanGivePair();
    if (FInPairs)
        Bars.push_back(Lay(FStock[FRow + takesNextRow], true));
    Bars.push_back(Lay(row, false));
    if (FInPairs)
        --FStock[FRow + takesNextRow].NrBuc;
    // The count falls even when the bars are dropped below, so a young offcut that is spared isn't
    // tried again in this pass, while its pieces stay in the filler. The count of a bought bar may
    // go below 0.
    --row.NrBuc;

    // A young offcut waits for pieces that use it up.
    if (row.Bara || AgeOf(row) >= FSetari.LimitaVechimeRest || FSetari.NrMinimBare ||
        !Bars.back().Bar.swCeARamasEsteRest)
        FFiller.RemoveChosen(FInPairs);
    else
        Bars.resize(before);
}

void TBarPass::Run(const std::function<void()>& afterEachBar) {
    const int firstWholeBar = int(std::ranges::find(FStock, true, &TNrBuc::Bara) - FStock.begin());
    while (!FPastTheEnd && !FFiller.Pieces().empty()) {
        if (FFiller.VerificaTimpulDeOprire())
            return;
        if (IsUnusable()) {
            Next();
            // If the walk in pairs ends on a last row that still has a bar, that row is tried
            // again for single pieces; GoTo only clears the end flag.
            if (!FPastTheEnd || !FInPairs || Row().NrBuc < 1)
                continue;
            FInPairs = false;
            GoTo(FRow);
        }
        // The row or the mode has changed, so the checks above must run again.
        if (Scan() == TScan::Again)
            continue;
        if (FFiller.Chosen().empty() && (Row().Bara || AgeOf(Row()) > FSetari.LimitaVechimeRest))
            FFiller.FillAnyhow(BarOfRow());
        if (FFiller.Chosen().empty() && IsLastRow() && FInPairs) {
            // The pairs that are left fit nowhere, but single pieces may.
            FInPairs = false;
            GoTo(0);
        } else if (FFiller.Chosen().empty()) {
            Next();
        } else {
            Place();
            // Each whole bar is followed by a new comparison of all lengths, because the pieces
            // left may suit another one. Offcuts are already behind the cursor.
            if (Row().Bara)
                GoTo(firstWholeBar);
            else if (Row().NrBuc < 1)
                Next();
            afterEachBar();
        }
    }
    if (!FJob.SecondDimension.empty() && FProfile.LungBaraMax > 0)
        AddSecondDimension();
}

/// The other pair of each frame goes on two new bars, in the order in which the first pairs are
/// cut.
void TBarPass::AddSecondDimension() {
    const size_t first = Bars.size();
    // Pieces 2k and 2k + 1 belong together, so one flag serves both. Index 7 has flag 3, and its
    // pair starts at 6.
    std::vector<bool> isLaid(FJob.Pieces.size() / 2);
    // Less than any piece needs, so the first one opens two bars.
    double room = -1;
    for (size_t bar = 0; bar < first; ++bar) {
        // Walks a copy, because the resize below may move Bars and its pieces in memory. The new
        // bars aren't walked, as the count was taken before.
        for (const int index : std::vector(Bars[bar].Pieces)) {
            if (isLaid[index / 2])
                continue;
            isLaid[index / 2] = true;
            const int pair = index - index % 2;
            if (room < FJob.SecondDimension[pair].LungTaiere_GrosT()) {
                Bars.resize(Bars.size() + 2);
                room = FProfile.LungBaraMax - FSetari.PierdereLaInceput -
                       FSetari.PierdereLaSfarsit -
                       (FSetari.IndreaptaRest ? FSetari.GrosimeDisc : 0);
            }
            // The two bars are filled alike, so one room is kept for both.
            room -= FJob.SecondDimension[pair].LungTaiere_GrosT();
            for (const int twin : {0, 1}) {
                TLaidBar& laid = Bars[Bars.size() - 2 + twin];
                laid.Pieces.push_back(pair + twin);
                laid.LungUtil += FJob.SecondDimension[pair + twin].LungTotal;
                laid.LungCuTaieturi += FJob.SecondDimension[pair + twin].LungTotal_GrosT;
            }
        }
    }
    for (TLaidBar& laid : std::span(Bars).subspan(first)) {
        laid.Bar.Lung = FProfile.LungBaraMax;
        laid.Bar.Bara = laid.Bar.swLMT2 = true;
        double leftover = laid.Bar.Lung - FSetari.PierdereLaInceput;
        for (const int index : laid.Pieces)
            leftover -= FJob.SecondDimension[index].LungTaiere_GrosT();
        SetLeftover(laid.Bar, leftover);
    }
}
