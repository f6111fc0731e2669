/*
 * Picks pieces for one bar at a time by a depth-first search over the pieces that are left. A
 * caller fills a bar, reads the chosen places and removes them before the next bar, as places
 * shift with each removal. The search adds pieces at ever lower places, so a combination comes up
 * in one order only, and it remembers the one with the smallest leftover. It ends early once the
 * leftover is below the bar's target or the time limit, shared with the whole pass, steps in.
 */
#include "engine/calc/optimisers/search/internal/bar_filler.h"

#include <cmath>
#include <map>

std::vector<TBarPiece> BarPiecesOf(const std::vector<TDeOptimizat>& pieces, bool dividedAtBar) {
    std::map<std::array<double, 6>, int> kinds;
    std::vector<TBarPiece> result;
    for (const TDeOptimizat& piece : pieces) {
        const std::array key{piece.LungTotal,  piece.Unghi1,     piece.Unghi2,
                             piece.UnghiBeta1, piece.UnghiBeta2, double(piece.Sertar)};
        // Kinds are numbered as they first appear, so lengths 1200, 800, 1200 with equal angles
        // and Sertar get 0, 1, 0.
        const int kind = kinds.try_emplace(key, int(kinds.size())).first->second;
        // Covers the four angles, key[1] to key[4]; the end pointer itself isn't read.
        const bool isSquare =
            std::all_of(&key[1], &key[5], [](double angle) { return angle == 90; });
        result.push_back({piece.LungTotal_GrosT, piece.LungTotal, kind, int(result.size()),
                          isSquare && (dividedAtBar || !piece.DenAccesoriu.isEmpty())});
    }
    return result;
}

TBarFiller::TBarFiller(std::vector<TBarPiece> pieces, const TSetariProfile& setari,
                       TPassLimit limit)
    : FPieces(std::move(pieces)), FOrder(TOrder::None), FSetari(setari), FLimit(limit) {
    // Found once, as removing pieces doesn't disturb a sorted order. Equal widths count as
    // ascending.
    if (std::ranges::is_sorted(FPieces, std::less(), &TBarPiece::Width))
        FOrder = TOrder::Ascending;
    else if (std::ranges::is_sorted(FPieces, std::greater(), &TBarPiece::Width))
        FOrder = TOrder::Descending;
}

bool TBarFiller::VerificaTimpulDeOprire() {
    // The clock is asked after more than three nodes per piece, 300 for 100 pieces, so a late bar
    // still gets a short search. In the first pass an infinite target then makes the search settle
    // for its best; a later pass is given up.
    if (FNodes > 3 * std::ssize(FPieces) && FLimit.Clock.Milliseconds() > FLimit.Deadline) {
        if (FLimit.IsFirstPass)
            FBar.Target = std::numeric_limits<double>::infinity();
        else
            FLimit.Stopped = true;
    }
    return FLimit.Stopped;
}

void TBarFiller::Begin(const TBar& bar) {
    FBar = bar;
    FImp.clear();
    FImpTemp.clear();
    FSum = 0;
    // Nothing is placed yet, so the whole usable length counts as lost.
    FPierd = bar.Usable;
    FNodes = 0;
    FLimit.Clock.CountBar();
}

void TBarFiller::Fill(const TBar& bar) {
    Begin(bar);
    FEveryNode = false;
    CautaCombinatie();
}

void TBarFiller::FillAnyhow(const TBar& bar) {
    Begin(bar);
    FEveryNode = true;
    CautaCombinatie();
}

void TBarFiller::FillInOrder(const TBar& bar) {
    Begin(bar);
    if (VerificaTimpulDeOprire() || bar.Target > FPierd)
        return;
    const int step = bar.InPairs ? 2 : 1;
    for (int place = int(FPieces.size()) - 1; place >= 0; place -= step) {
        // Tests the length without cuts and drops the fraction, though the sum grows by widths
        // with cuts. A last piece may thus do without its cut, and a total of 6500.9 passes on
        // 6500.
        if (bar.Usable < std::trunc(FSum + FPieces[place].LungTotal) ||
            (bar.InPairs && !IsPair(place)))
            break;
        FImp.push_back(place);
        FSum += FPieces[place].Width;
    }
}

void TBarFiller::RemoveChosen(bool inPairs) {
    for (const int place : FImp)
        FPieces.erase(FPieces.begin() + place - inPairs, FPieces.begin() + place + 1);
    FImp.clear();
}

bool TBarFiller::HasPair() const {
    return std::ranges::adjacent_find(FPieces, {}, &TBarPiece::Kind) != FPieces.end();
}

bool TBarFiller::IsPair(int place) const {
    return place > 0 && FPieces[place].Kind == FPieces[place - 1].Kind;
}

bool TBarFiller::IsWholeBar(int place) const {
    const TBarPiece& piece = FPieces[place];
    return FBar.IsWhole && piece.MayBeABar && std::abs(piece.LungTotal - FBar.Lung) <= 0.1;
}

/// At or below a place; -1 when there is none.
int TBarFiller::HighestThatFits(int from, double sum) const {
    const auto fits = [&](const TBarPiece& piece) { return FBar.Usable >= sum + piece.Width; };
    for (int place = from; place >= 0; --place) {
        // In descending order the pieces below are wider still, so one that doesn't fit ends the
        // search. In ascending order it jumps to the first piece that is too wide, and the loop's
        // own step leads to the widest that fits.
        if (fits(FPieces[place])) {
            if (!FBar.InPairs || IsPair(place))
                return place;
        } else if (FOrder == TOrder::Descending ||
                   (FOrder == TOrder::Ascending && !fits(FPieces[0]))) {
            break;
        } else if (FOrder == TOrder::Ascending) {
            const auto begin = FPieces.begin();
            place = int(std::partition_point(begin, begin + place, fits) - begin);
        }
    }
    return -1;
}

int TBarFiller::FirstCandidate() const {
    if (FSum >= FBar.Usable)
        return -1;
    if (!FImpTemp.empty())
        return HighestThatFits(FImpTemp.back() - (FBar.InPairs ? 2 : 1), FSum);
    const int last = int(FPieces.size()) - 1;
    const int fitting = HighestThatFits(last, 0);
    // A piece as long as the bar may be too wide with its cuts, so those above the highest fitting
    // place are looked at too.
    for (int place = last; place > fitting; --place) {
        if (IsWholeBar(place) && (!FBar.InPairs || IsPair(place)))
            return place;
    }
    return fitting;
}

/// In place of a piece, beside the others of the combination. Each length is tried once.
int TBarFiller::NextCandidate(int after, double others) const {
    // Lengths are compared without their fraction, so 1200.2 and 1200.9 count as one.
    const auto length = qint64(FPieces[after].Width);
    const auto differs = [&](const TBarPiece& piece) { return qint64(piece.Width) != length; };
    int place = after - (FBar.InPairs ? 2 : 1);
    if (FOrder != TOrder::None && place >= 0 && !differs(FPieces[place])) {
        const auto begin = FPieces.begin();
        // In a sorted list equal lengths stand together, so this jumps to just before their first.
        place = int(std::partition_point(begin, begin + place, differs) - begin) - 1;
    }
    while (place >= 0 && !differs(FPieces[place]))
        --place;
    return HighestThatFits(place, others);
}

/// Too short to be an offcut, or long enough to be a useful one.
bool TBarFiller::IsWelcome(double leftover) const {
    // With limits of 300 and 1000, leftovers of 200 and 1200 are welcome and 600 isn't.
    if (!FSetari.NrMinimBare)
        return leftover < FSetari.LungMinCapeti || leftover > FSetari.Domeniu2;
    return leftover <= 0 || !FSetari.NrMinimBareDarCuDomeniu2 || leftover > FSetari.Domeniu2;
}

void TBarFiller::EvaluateLeaf() {
    const double leftover = FBar.Usable - FSum;
    if (leftover >= FPierd || !IsWelcome(leftover))
        return;
    FPierd = leftover;
    FImp = FImpTemp;
    // All pieces are placed, so a better combination isn't needed. The raised target ends the
    // search.
    if (FImp.size() == FPieces.size())
        FBar.Target = FBar.Usable;
}

void TBarFiller::EvaluateNode() {
    const double leftover = FBar.Usable - FSum;
    // A whole bar takes a single piece whatever it leaves, so that a piece which leaves an
    // unwelcome rest still gets a bar.
    if (!FImpTemp.empty() && leftover < FPierd &&
        (!FBar.IsWhole || IsWelcome(leftover) || FImpTemp.size() == 1)) {
        FPierd = leftover;
        FImp = FImpTemp;
    }
}

void TBarFiller::CautaCombinatie() {
    // The time check comes first, since it may raise the target that is compared next.
    if (VerificaTimpulDeOprire() || FBar.Target > FPierd)
        return;
    ++FNodes;
    FLimit.Clock.CountNode();
    if (FEveryNode)
        EvaluateNode();

    int place = FirstCandidate();
    if (place < 0) {
        if (!FImpTemp.empty())
            EvaluateLeaf();
        return;
    }
    const double others = FSum;
    FImpTemp.push_back(place);
    do {
        // Replaces the piece at this depth and counts the sum anew from `others`, so no rounding
        // builds up from adding and subtracting.
        FImpTemp.back() = place;
        FSum = others + FPieces[place].Width;
        CautaCombinatie();
    } while (!FLimit.Stopped && FBar.Target <= FPierd &&
             (place = NextCandidate(place, others)) >= 0);
    FImpTemp.pop_back();
    FSum = others;
}
