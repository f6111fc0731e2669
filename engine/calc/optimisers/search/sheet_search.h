#pragma once

#include "engine/calc/optimisers/search/internal/pane_index.h"
#include "engine/calc/optimisers/search/search_clock.h"
#include "engine/plans/glass/glass_plan.h"

#include <functional>

/// A rectangle of a layout in the making; see TPasTaiere for how it is cut.
struct TPasImp {
    int X = 0;
    int Y = 0;
    int Poz = -1;   ///< the pane at its corner; -1 while it is free
    int Rests = -1; ///< where Rest1 stands in the layout, with Rest2 behind it
    int TipImp = 0; ///< 1: first cut upright, 2: level; 3 and 4: the same with the pane turned
    TDirTaiere DirTaiAnte = dtVERT; ///< the cut that made it
    int NivelImbricare = 1;         ///< how often the cuts changed direction on the way to it
    QSize Anterior{0, 0};           ///< the last pane that was tried here

    bool Rotit() const { return TipImp > 2; }
    TDirTaiere PrimaTaiere() const { return TipImp % 2 ? dtVERT : dtORIZ; }
};

/// A layout of one sheet, with the areas that it is judged by.
struct TImp {
    int X = 0;
    int Y = 0;
    std::vector<TPasImp> PasImp; ///< the whole sheet first; empty when nothing fits
    qint64 SupUtil = 0;
    int NrCap = 1000; ///< its offcuts
    qint64 SupCap = 0;
    qint64 SupMaxCap = 0;
    qint64 SupMax2Cap = 0;

    qint64 Area() const { return qint64(X) * Y; }
    qint64 Pierd() const { return Area() - SupUtil - SupCap; }
};

/// More glass used; or as much, and larger offcuts.
bool IsBetterLayout(const TImp& layout, const TImp& best);

/// Tries the layouts of some panes on one sheet, deepest changes first, for as long as it may.
class TSheetSearch {
public:
    TSheetSearch(std::vector<QSize> panes, const PanluxBaza::TSetariProfile& setari,
                 int nivelImbricareMax, const TSearchClock& clock);

    struct TAttempt {
        TDirPrimaTaietura FirstCut = ptIndiferent;
        qint64 Milliseconds = 0;
        double TargetWaste = 0; ///< per cent; less, with one offcut at most, is good enough
    };
    /// Replaces the layout, whose X and Y are the sheet's, by each better one that is found.
    void OptimizeazaCoala(TImp& best, const TAttempt& attempt);
    /// Rearranges the layout's own panes, and then tries others in the largest room that is left.
    void Improve(TImp& best, const TAttempt& attempt);

    std::function<bool()> GoesOn; ///< asked after each layout
    std::function<void()> OnGoodEnough, OnStopCoala;
    qint64 NrIncerc = 0; ///< layouts tried in the last search

private:
    bool Enumerate(int root, TImp& best, const TAttempt& attempt);
    void StartOnEmptySheet(const TImp& sheet, const TAttempt& attempt);
    bool UrmatorulPlan(int node);
    bool ExtindeNod(int node);
    int NextPane(const TPasImp& node) const;
    bool Fits(const TPasImp& node, QSize pane) const;
    bool FitsSomehow(const TPasImp& node, QSize pane) const;
    bool IsAllowed(const TPasImp& node, TDirPrimaTaietura firstCut) const;
    void Place(TPasImp& node);
    int NewRests();
    void EvalueazaPlan(TImp& best) const;
    void AddOffcuts(int node, TImp& layout) const;
    void CopyTree(int node, int place, std::vector<TPasImp>& copy) const;
    int LargestRoom(int node) const;

    const std::vector<QSize> FPanes;
    const PanluxBaza::TSetariProfile FSetari;
    const int FKerf;
    const int FNivelImbricareMax;
    int FShortestSide = 100000;
    int FNarrowStrip; ///< less is of no use to any pane, nor as an offcut
    TSearchClock FClock;
    TPaneIndex FIndex;

    TDirPrimaTaietura FFirstCut = ptIndiferent;
    std::vector<TPasImp> FNodes; ///< room for all panes, so that references hold
    std::vector<int> FSpareRests;
    qint64 FUsedArea = 0;
};
