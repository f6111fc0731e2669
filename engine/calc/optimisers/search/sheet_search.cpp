/*
 * Searches layouts of panes on one sheet by backtracking through a tree of cuts. A node is a
 * rectangle, either free (negative Poz) or holding a pane and two rests that lie side by side in
 * FNodes. UrmatorulPlan moves the tree to its next layout, EvalueazaPlan copies it out when it
 * beats the best, and Enumerate repeats this until layouts, time or the host end it. The tree, the
 * free panes in FIndex and FUsedArea must agree throughout, so whoever starts an enumeration sets
 * up all three.
 */
#include "engine/calc/optimisers/search/sheet_search.h"

namespace {

qint64 AreaOf(QSize size) {
    return qint64(size.width()) * size.height();
}

/// a > b · percent / 100, without rounding.
bool Exceeds(qint64 a, int percent, qint64 b) {
    // Multiplying the areas by 100 in 64-bit integers could overflow.
    return static_cast<long double>(a) * 100 > static_cast<long double>(b) * percent;
}

bool HasBetterOffcuts(const TImp& layout, const TImp& best) {
    const int count = layout.NrCap;
    const qint64 largest = layout.SupMaxCap, second = layout.SupMax2Cap;
    const qint64 two = largest + second, bestTwo = best.SupMaxCap + best.SupMax2Cap;
    if (best.NrCap == 0)
        return count > 0;
    // Against a single offcut of 100, offcuts of 96 and 30 win: 96 is over 95 and 126 is over 120.
    if (best.NrCap == 1) {
        if (largest >= best.SupMaxCap)
            return largest > best.SupMaxCap || count > 1;
        return count >= 2 && Exceeds(largest, 95, best.SupMaxCap) &&
               Exceeds(two, 120, best.SupMaxCap);
    }
    const bool bestHasTwo = best.NrCap == 2;
    // One offcut against two must be clearly larger: against 100 and 30, one of 112 wins, being
    // over 110 and over 80% of 130.
    if (count < 2) {
        return Exceeds(largest, bestHasTwo ? 110 : 100, best.SupMaxCap) &&
               Exceeds(largest, bestHasTwo ? 80 : 95, bestTwo);
    }
    // A slightly smaller largest offcut is accepted when the total grows by more than 20%.
    if (largest < best.SupMaxCap)
        return Exceeds(largest, 98, best.SupMaxCap) && Exceeds(layout.SupCap, 120, best.SupCap);
    if (largest > best.SupMaxCap)
        return two > bestTwo || (bestHasTwo && two == bestTwo);
    if (second != best.SupMax2Cap)
        return second > best.SupMax2Cap;
    return count > 2 && (bestHasTwo || layout.SupCap > best.SupCap);
}

} // namespace

// Used area decides first; offcuts count only when it is equal.
bool IsBetterLayout(const TImp& layout, const TImp& best) {
    return layout.SupUtil == best.SupUtil ? HasBetterOffcuts(layout, best)
                                          : layout.SupUtil > best.SupUtil;
}

TSheetSearch::TSheetSearch(std::vector<QSize> panes, const PanluxBaza::TSetariProfile& setari,
                           int nivelImbricareMax, const TSearchClock& clock)
    : FPanes(std::move(panes)), FSetari(setari), FKerf(setari.Kerf()),
      FNivelImbricareMax(nivelImbricareMax), FClock(clock), FIndex(FPanes, setari.Rotire) {
    for (const QSize& pane : FPanes)
        FShortestSide = std::min({FShortestSide, pane.width(), pane.height()});
    FNarrowStrip = std::min(FSetari.AruncaXsauY, FShortestSide);
    // ExtindeNod and UrmatorulPlan hold references into FNodes while NewRests lengthens it, so it
    // must never reallocate. A root and two rests per pane make 2n + 1 nodes at most, which the
    // reserve covers.
    FNodes.reserve(2 * FPanes.size() + 3);
}

// A side must fill the room exactly or leave at least LatMinTaiere. With 20, a side of 500 fits
// 500 and 520 but not 510.
bool TSheetSearch::Fits(const TPasImp& node, QSize pane) const {
    const auto fits = [&](int room, int side) {
        return side > 0 && (room == side || (room > side && room - side >= FSetari.LatMinTaiere));
    };
    return fits(node.X, pane.width()) && fits(node.Y, pane.height());
}

bool TSheetSearch::FitsSomehow(const TPasImp& node, QSize pane) const {
    return Fits(node, pane) || (FSetari.Rotire && Fits(node, pane.transposed()));
}

/// Passes over panes like the last one, and smaller ones that would only widen its waste.
int TSheetSearch::NextPane(const TPasImp& node) const {
    const auto leavesOnlyWaste = [&](QSize pane) {
        return node.X - pane.width() < FNarrowStrip && node.Y - pane.height() < FNarrowStrip;
    };
    // The index may offer panes that are slightly too large or leave too thin a strip, so each one
    // is checked exactly. Starting after the current place keeps a node from trying a pane twice.
    return FIndex.Find(node.Poz + 1, node.X, node.Y, [&](int place) {
        const QSize pane = FPanes[place], turned = FSetari.Rotire ? pane.transposed() : pane;
        if (pane == node.Anterior || turned == node.Anterior || !FitsSomehow(node, pane))
            return false;
        return AreaOf(pane) >= AreaOf(node.Anterior) ||
               !(leavesOnlyWaste(pane) || leavesOnlyWaste(turned));
    });
}

/// Whether the node's pane may lie and be cut as TipImp says.
bool TSheetSearch::IsAllowed(const TPasImp& node, TDirPrimaTaietura firstCut) const {
    const QSize pane = FPanes[node.Poz];
    const bool isUpright = node.PrimaTaiere() == dtVERT;
    // Limits the last two levels. With a maximum of 3 the last cuts are upright: a horizontal one
    // is refused at level 3 but may pass at level 2, and an upright one needs a pane as high as
    // the rectangle on both.
    if (const int levelsLeft = FNivelImbricareMax - node.NivelImbricare;
        levelsLeft == 0 || levelsLeft == 1) {
        const bool lastAreUpright = FNivelImbricareMax % 2 != 0;
        const bool spans = lastAreUpright ? pane.height() == node.Y : pane.width() == node.X;
        if (isUpright == lastAreUpright ? !spans : levelsLeft == 0)
            return false;
    }
    const QSize lying = node.Rotit() ? pane.transposed() : pane;
    // Turning a square would only repeat a layout.
    if ((node.Rotit() && lying == pane) || !Fits(node, lying))
        return false;
    // A prescribed first cut replaces the test for narrow strips.
    if (firstCut != ptIndiferent)
        return isUpright == (firstCut == ptVertical);
    return !isUpright || node.X - lying.width() >= FNarrowStrip;
}

void TSheetSearch::Place(TPasImp& node) {
    const QSize pane = FPanes[node.Poz], lying = node.Rotit() ? pane.transposed() : pane;
    FIndex.Take(node.Poz);
    FUsedArea += AreaOf(pane);
    node.Anterior = pane;

    const bool isUpright = node.PrimaTaiere() == dtVERT;
    TPasImp &first = FNodes[node.Rests], &second = FNodes[node.Rests + 1];
    // The first cut decides which rest gets the corner. For a 600 × 500 pane in 1000 × 800 with a
    // kerf of 4, an upright cut leaves 396 × 800 beside and 600 × 296 above; a horizontal one
    // leaves 396 × 500 and 1000 × 296. A pane that spans a side leaves a rest of minus the kerf,
    // which ExtindeNod refuses as too small.
    TPasImp &beside = isUpright ? first : second, &above = isUpright ? second : first;
    beside.X = node.X - lying.width() - FKerf;
    beside.Y = isUpright ? node.Y : lying.height();
    beside.DirTaiAnte = dtVERT;
    above.X = isUpright ? lying.width() : node.X;
    above.Y = node.Y - lying.height() - FKerf;
    above.DirTaiAnte = dtORIZ;
    // The level rises only when the direction changes from the cut that made the node; the second
    // cut always turns once more.
    first.NivelImbricare = node.NivelImbricare + (node.DirTaiAnte != node.PrimaTaiere());
    second.NivelImbricare = first.NivelImbricare + 1;
}

int TSheetSearch::NewRests() {
    if (FSpareRests.empty()) {
        FNodes.resize(FNodes.size() + 2);
        return int(FNodes.size()) - 2;
    }
    const int rests = FSpareRests.back();
    FSpareRests.pop_back();
    // A reused couple must be free again, without the panes it held before.
    FNodes[rests] = FNodes[rests + 1] = {};
    return rests;
}

/// Lays the node's pane the next way, or the next pane. Its rests are free when this is called.
bool TSheetSearch::ExtindeNod(int index) {
    TPasImp& node = FNodes[index];
    // The pane is given back first, so that area and index are right whether another way, another
    // pane or none follows.
    if (node.Poz >= 0) {
        FIndex.Free(node.Poz);
        FUsedArea -= AreaOf(FPanes[node.Poz]);
    } else {
        if (std::min(node.X, node.Y) < FShortestSide)
            return false;
        node.Poz = FIndex.Find(0, node.X, node.Y,
                               [&](int place) { return FitsSomehow(node, FPanes[place]); });
        if (node.Poz < 0)
            return false;
        node.TipImp = 0;
        node.Rests = NewRests();
    }
    const int ways = FSetari.Rotire ? 4 : 2;
    do {
        // When a pane's 2 or 4 ways are used up, the next pane starts at way 1.
        if (++node.TipImp > ways) {
            node.Poz = NextPane(node);
            node.TipImp = 1;
        }
        if (node.Poz < 0) {
            // The node is free again and its rests can be reused; a later call starts over from
            // the first pane.
            FSpareRests.push_back(std::exchange(node.Rests, -1));
            return false;
        }
    } while (!IsAllowed(node, index == 0 ? FFirstCut : ptIndiferent));
    Place(node);
    return true;
}

/// Goes on to the next layout of the node's rectangle; false, and it is free, when there is none.
bool TSheetSearch::UrmatorulPlan(int index) {
    const TPasImp& node = FNodes[index];
    // Works like a counter: the first rest moves on, then the second, and the node's own pane only
    // when both have run out. A first rest that runs out stays empty for one layout and starts
    // over at the next call.
    if (node.Poz >= 0 && (FNodes[node.Rests].Poz >= 0 || FNodes[node.Rests + 1].Poz >= 0)) {
        if (UrmatorulPlan(node.Rests) || UrmatorulPlan(node.Rests + 1))
            return true;
    }
    if (!ExtindeNod(index))
        return false;
    // After a new placing both rests are filled at once, and the second gets the first pick of the
    // free panes.
    UrmatorulPlan(node.Rests + 1);
    UrmatorulPlan(node.Rests);
    return true;
}

void TSheetSearch::AddOffcuts(int index, TImp& layout) const {
    const TPasImp& node = FNodes[index];
    if (node.Poz >= 0) {
        AddOffcuts(node.Rests, layout);
        AddOffcuts(node.Rests + 1, layout);
    } else if (FSetari.IsOffcut(node.X, node.Y)) {
        const qint64 area = AreaOf({node.X, node.Y});
        ++layout.NrCap;
        layout.SupCap += area;
        // Must come before the maximum is updated. Areas of 50, 80 and 60 give a second of 0, 50
        // and 60 and a largest of 50, 80 and 80.
        layout.SupMax2Cap = std::max(layout.SupMax2Cap, std::min(area, layout.SupMaxCap));
        layout.SupMaxCap = std::max(layout.SupMaxCap, area);
    }
}

void TSheetSearch::CopyTree(int index, int place, std::vector<TPasImp>& copy) const {
    const TPasImp& node = copy[place] = FNodes[index];
    if (node.Poz < 0)
        return;
    // Rests get new places, so the copy has no gaps from spare couples. The resize may move the
    // copy, so the node reference isn't used after it.
    const int rests = copy[place].Rests = int(copy.size());
    copy.resize(copy.size() + 2);
    CopyTree(FNodes[index].Rests, rests, copy);
    CopyTree(FNodes[index].Rests + 1, rests + 1, copy);
}

void TSheetSearch::EvalueazaPlan(TImp& best) const {
    // Less used area can't win, so the walk for offcuts is spared.
    if (FUsedArea < best.SupUtil)
        return;
    TImp layout{best.X, best.Y, {}, FUsedArea, 0};
    AddOffcuts(0, layout);
    if (IsBetterLayout(layout, best)) {
        layout.PasImp.resize(1);
        CopyTree(0, 0, layout.PasImp);
        best = std::move(layout);
    }
}

/// False when the host stopped it.
bool TSheetSearch::Enumerate(int root, TImp& best, const TAttempt& attempt) {
    const qint64 limit = attempt.Milliseconds > 0 ? attempt.Milliseconds : 50;
    // A TargetWaste of 5 on an area of 100 asks for more than 95 used. With 0 the whole area would
    // have to be exceeded, so this exit never applies.
    const double goodEnough = double(best.Area()) * (1 - attempt.TargetWaste / 100);
    FClock = FClock.Restarted();
    while (UrmatorulPlan(root)) {
        EvalueazaPlan(best);
        if (best.NrCap < 2 && double(best.SupUtil) > goodEnough) {
            if (OnGoodEnough)
                OnGoodEnough();
            break;
        }
        ++NrIncerc;
        FClock.CountLayout();
        if (GoesOn && !GoesOn())
            return false;
        // Checked after the layout was evaluated, so even the shortest limit yields one.
        if (FClock.Milliseconds() > limit) {
            if (OnStopCoala)
                OnStopCoala();
            break;
        }
    }
    return true;
}

// Leaves FIndex alone: the caller decides beforehand which panes are free.
void TSheetSearch::StartOnEmptySheet(const TImp& sheet, const TAttempt& attempt) {
    FFirstCut = attempt.FirstCut;
    FNodes.assign(1, {.X = sheet.X, .Y = sheet.Y});
    FSpareRests.clear();
    FUsedArea = 0;
    NrIncerc = 0;
}

void TSheetSearch::OptimizeazaCoala(TImp& best, const TAttempt& attempt) {
    FIndex.FreeAll();
    StartOnEmptySheet(best, attempt);
    Enumerate(0, best, attempt);
}

/// The largest free rectangle that is wide enough for an offcut; -1 when there is none.
int TSheetSearch::LargestRoom(int index) const {
    const TPasImp& node = FNodes[index];
    if (node.Poz < 0)
        return std::min(node.X, node.Y) >= std::max(FSetari.AruncaXsauY, 1) ? index : -1;
    const auto area = [&](int room) {
        return room < 0 ? 0 : AreaOf({FNodes[room].X, FNodes[room].Y});
    };
    // A missing room counts as area 0, and a tie goes to the first rest.
    const int first = LargestRoom(node.Rests), second = LargestRoom(node.Rests + 1);
    return area(second) > area(first) ? second : first;
}

void TSheetSearch::Improve(TImp& best, const TAttempt& attempt) {
    const TAttempt toTheEnd{attempt.FirstCut, attempt.Milliseconds, 0};
    // The first stage rearranges only the panes already in the best layout, looking for better
    // offcuts from the same used area.
    FIndex.TakeAll();
    for (const TPasImp& node : best.PasImp) {
        if (node.Poz >= 0)
            FIndex.Free(node.Poz);
    }
    StartOnEmptySheet(best, toTheEnd);
    if (best.PasImp.empty() || !Enumerate(0, best, toTheEnd))
        return;

    // The second stage rebuilds the best layout, takes its panes out of the index and fills only
    // its largest free rectangle with the others. The rest of the tree stays as it is, because the
    // enumeration starts at that node.
    FNodes.assign(best.PasImp.begin(), best.PasImp.end());
    FSpareRests.clear();
    FUsedArea = best.SupUtil;
    FIndex.FreeAll();
    for (const TPasImp& node : FNodes) {
        if (node.Poz >= 0)
            FIndex.Take(node.Poz);
    }
    if (const int room = LargestRoom(0); room >= 0)
        Enumerate(room, best, toTheEnd);
}
