/*
 * Turns the pane list of a glass into cutting plans by running one or more greedy passes and
 * keeping the best result. A pass works on its own copy of the panes: it tries those left on the
 * rows of stock, offcuts before sheets, commits one layout and takes its panes off the list, so a
 * layout's pane numbers hold just until the next cut. Initializari has to run first, since it
 * stores the pointer to the glasses. swStopOptiComplet is the shared way out: a callback or an
 * exhausted stock sets it, the loops poll it between searches, and the sheets of a stopped pass
 * are dropped.
 */
#include "engine/calc/optimisers/search/glass_optimiser.h"

#include "engine/calc/optimisers/search/internal/glass_results.h"
#include "engine/calc/optimisers/search/sheet_search.h"
#include "engine/plans/glass/glass_plans.h"
#include "foundation/numbers/rounding.h"
#include "foundation/progress/progress.h"

namespace {

// The callbacks are optional, so an empty one is skipped instead of throwing
// std::bad_function_call.
void Tell(const auto& callback, const auto&... arguments) {
    if (callback)
        callback(arguments...);
}

/// Of the sheet's area.
double ShareOf(qint64 area, const TImp& layout) {
    // A layout without area counts as 0, which avoids a division by zero.
    return layout.Area() > 0 ? double(area) / double(layout.Area()) : 0;
}

double UnusedShare(const TImp& layout) {
    return ShareOf(layout.Area() - layout.SupUtil, layout);
}

/// The one that is covered most; of several, the one whose offcuts are largest.
size_t BestUsedSheet(const std::vector<TImp>& layouts) {
    // Pairs compare by their first value, and the average offcut decides just between equal
    // covers. A layout without offcuts gets 0 there instead of a division by zero.
    const auto rank = [](const TImp& layout) {
        return std::pair(ShareOf(layout.SupUtil, layout),
                         layout.NrCap < 1 ? 0 : ShareOf(layout.SupCap, layout) / layout.NrCap);
    };
    // The first of equal layouts wins, so the order of the stock rows matters. The list must not
    // be empty, or the answer points at nothing.
    return std::ranges::max_element(layouts, {}, rank) - layouts.begin();
}

int CountOf(const auto& stock) {
    // Summed in 64 bits and capped at INT_MAX, so large stock counts can't overflow. A negative
    // row counts as none and takes nothing from the others.
    qint64 count = 0;
    for (const auto& row : stock)
        count += std::max(row.NrBuc, 0);
    return int(std::min<qint64>(count, INT_MAX));
}

} // namespace

/// Lays all panes of one glass once.
class TPanlux::TPass {
public:
    // Copies DeOptiInit, so CreazaDeOptiInit has to have put the panes in order before a pass is
    // made.
    TPass(TPanlux& optimiser, TGeamOpti& geam, const TEffort& effort, double targetWaste)
        : FOwner(optimiser), FGeam(geam), FEffort(effort), FTargetWaste(targetWaste),
          DeOpti(geam.DeOptiInit) {}

    TListaOptimizata OptimizeazaUnGeam();
    QStringList PanesLeft; ///< what the user is told of each, if this pass makes the plan

private:
    void CutOffcuts(TArrayOfTRest offcuts);
    int ChooseOffcut(const TArrayOfTRest& offcuts, const std::vector<TImp>& layouts,
                     int level) const;
    void CutSheets(TArrayOfTCoala sheets);
    TSheetSearch NewSearch() const;
    TImp LayOutOffcut(TSheetSearch& search, const TRest& offcut) const;
    TImp LayOutSheet(TSheetSearch& search, const TCoala& sheet) const;
    // The reference holds until the next Cut, which may move the list of sheets.
    PanluxBaza::TOptimizat& Cut(const TImp& layout);
    int CopiazaPlan(const TImp& layout, int node, std::vector<PanluxBaza::TPasTaiere>& steps) const;
    void DropFirstPane(const TArrayOfTCoala& sheets);
    bool IsStopped() const { return FOwner.swStopOptiComplet; }

    TPanlux& FOwner;
    TGeamOpti& FGeam;
    const TEffort FEffort;
    const double FTargetWaste;
    std::vector<PanluxBaza::TDeOptimizat> DeOpti; ///< the panes that are left
    TListaOptimizata Opti;
};

TSheetSearch TPanlux::TPass::NewSearch() const {
    std::vector<QSize> sizes;
    // The sizes keep the order of DeOpti, because the search answers with places in this list.
    // After a cut those places shift, so a new search is needed.
    for (const PanluxBaza::TDeOptimizat& pane : DeOpti)
        sizes.emplace_back(pane.X, pane.Y);
    TSheetSearch search(std::move(sizes), FGeam.Setari, FOwner.FNivelImbricareMax, FOwner.FClock);
    search.GoesOn = [this] {
        // Messages come first, as their callback may set the stop flag that the next line reads.
        // The lambdas hold this pass, so the search must not outlive it.
        FOwner.ProceseazaMesaje();
        return !IsStopped();
    };
    search.OnGoodEnough = [this] { Tell(FOwner.OnSetLblNrIncercCaption, QString("..")); };
    search.OnStopCoala = FOwner.OnStopCoala;
    return search;
}

TImp TPanlux::TPass::LayOutOffcut(TSheetSearch& search, const TRest& offcut) const {
    constexpr qint64 WorthImproving = 4'000'000;
    TImp layout{offcut.X, offcut.Y, {}};
    // A row that is used up still answers a blank layout, so that layouts and stock rows share
    // their indexes.
    if (offcut.NrBuc <= 0 || IsStopped())
        return layout;
    const TSheetSearch::TAttempt attempt{ptIndiferent, FEffort.TimpPerCoala, 0};
    search.OptimizeazaCoala(layout, attempt);
    // A second search is spent just on a large offcut whose layout is scattered or wasteful. One
    // of 2500 x 1600 is exactly 4,000,000 and isn't improved; one of 2500 x 1700 is, if it leaves
    // two offcuts or loses more than 7%.
    if (layout.Area() > WorthImproving && !IsStopped() &&
        (layout.NrCap > 1 || ShareOf(layout.Pierd(), layout) > 0.07))
        search.Improve(layout, attempt);
    FOwner.NrIncerc = search.NrIncerc;
    return layout;
}

TImp TPanlux::TPass::LayOutSheet(TSheetSearch& search, const TCoala& sheet) const {
    TImp layout{sheet.X, sheet.Y, {}};
    const auto attempt = [&](TDirPrimaTaietura firstCut, qint64 milliseconds) {
        if (sheet.NrBuc <= 0 || IsStopped())
            return;
        search.OptimizeazaCoala(layout, {firstCut, milliseconds, FTargetWaste});
        const double waste = ShareOf(layout.Pierd(), layout);
        // One remaining offcut allows a loss of 4%, none allows 7%, and several are always worth
        // another try. At a loss of 5%, a layout with one offcut is improved and one without is
        // kept.
        if (!IsStopped() && (layout.NrCap > 1 || waste > (layout.NrCap == 1 ? 0.04 : 0.07)))
            search.Improve(layout, {firstCut, milliseconds});
        FOwner.NrIncerc = search.NrIncerc;
    };
    if (FEffort.NrAproxColi > 15 && FGeam.Setari.DirPrimaTaietura == ptIndiferent) {
        // Two attempts share the sheet, so each gets two thirds of the time, rounded up: 500 ms
        // become 1002 / 3 = 334 ms. Both work on the same layout. A direction that the settings
        // prescribe never comes here.
        const qint64 twoThirds = (qint64(FEffort.TimpPerCoala) * 2 + 2) / 3;
        attempt(ptIndiferent, twoThirds);
        attempt(ptOrizontal, twoThirds);
    } else {
        attempt(FGeam.Setari.DirPrimaTaietura, FEffort.TimpPerCoala);
    }
    return layout;
}

/// Answers where the node stands among the steps.
int TPanlux::TPass::CopiazaPlan(const TImp& layout, int node,
                                std::vector<PanluxBaza::TPasTaiere>& steps) const {
    const TPasImp& from = layout.PasImp[node];
    const int place = int(steps.size());
    PanluxBaza::TPasTaiere step;
    step.X = from.X;
    step.Y = from.Y;
    // Takes the place before the children are added, so a parent stands before them and the root
    // at 0. If the first rest holds a pane with two empty rests, the steps are root 0, first rest
    // 1, its rests 2 and 3, second rest 4.
    steps.emplace_back();
    if (from.Poz >= 0) {
        step.Geam = DeOpti[from.Poz];
        step.Rotit = from.Rotit();
        step.PrimaTaiere = from.PrimaTaiere();
        step.Rest1 = CopiazaPlan(layout, from.Rests, steps);
        step.Rest2 = CopiazaPlan(layout, from.Rests + 1, steps);
    }
    // Written by index, since the recursion may have moved the vector and a reference from before
    // it would dangle.
    steps[place] = std::move(step);
    return place;
}

PanluxBaza::TOptimizat& TPanlux::TPass::Cut(const TImp& layout) {
    PanluxBaza::TOptimizat& sheet = Opti.emplace_back();
    sheet.X = layout.X;
    sheet.Y = layout.Y;
    // Has to come before the panes are erased, because the nodes refer to them by their place in
    // DeOpti.
    CopiazaPlan(layout, 0, sheet.PasTaiere);

    std::vector<int> placed;
    for (const TPasImp& node : layout.PasImp) {
        if (node.Poz >= 0)
            placed.push_back(node.Poz);
    }
    // Erasing from the highest place down leaves the lower ones valid: with 7, 3 and 1, removing 7
    // doesn't shift 3.
    std::ranges::sort(placed, std::greater());
    for (const int pane : placed)
        DeOpti.erase(DeOpti.begin() + pane);
    Tell(FOwner.OnSetLblNrColiOptiCaption, QString::number(Opti.size()));
    FOwner.ProceseazaMesaje();
    return sheet;
}

/// The higher the level and the older an offcut, the more of it may go unused. -1 for none.
int TPanlux::TPass::ChooseOffcut(const TArrayOfTRest& offcuts, const std::vector<TImp>& layouts,
                                 int level) const {
    // Age softens both limits. At level 6 and age 40, less than 0.36 + 0.10 = 46% may go unused,
    // and the new offcuts may measure up to 0.2 + 0.5 + 0.1 = 80% of the area used.
    const auto isAcceptable = [&](int i) {
        const double age = offcuts[i].Vechime;
        return layouts[i].SupUtil > 0 &&
               (level >= FEffort.MaxRefolosireResturi ||
                (level * level / 100.0 > UnusedShare(layouts[i]) - age / 400 &&
                 double(layouts[i].SupCap) / layouts[i].SupUtil <= age / 200 + level / 12.0 + 0.1));
    };
    // An offcut older by 40 gets the factor 0.9, so it may lose somewhat more and still win if it
    // leaves no more offcuts. Regardless of loss, fewer offcuts win too: at equal age it takes two
    // fewer, for the older one a single one is enough.
    const auto isBetter = [&](int i, int than) {
        const double factor =
            (100 - (double(offcuts[i].Vechime) - offcuts[than].Vechime) / 4) / 100;
        return (layouts[than].Pierd() > layouts[i].Pierd() * factor &&
                layouts[i].NrCap <= layouts[than].NrCap) ||
               layouts[than].NrCap - factor > layouts[i].NrCap;
    };
    int chosen = -1;
    for (int i = 0; i < std::ssize(offcuts); ++i) {
        if (isAcceptable(i) && (chosen < 0 || isBetter(i, chosen)))
            chosen = i;
    }
    return chosen;
}

void TPanlux::TPass::CutOffcuts(TArrayOfTRest offcuts) {
    // With StocColi at 0 the level rises to the maximum, where an offcut is accepted as soon as it
    // takes a pane.
    const int level =
        FGeam.StocColi == 0 ? FEffort.MaxRefolosireResturi : FGeam.Setari.RefolosireResturi;
    // Level 5 bears 25% unused. Of 8 offcuts 8 * 5 / 10 = 4 are kept, so the loop goes below that
    // number just while the last one left less than 25% unused. At level 0 all are kept and the
    // loop doesn't start.
    const double bearable = level * level / 100.0;
    // So many stay in the stock, unless the last one was used well.
    const qint64 kept = qint64(CountOf(offcuts)) * (10 - level) / 10;
    // No offcut has been used yet, so this must not pass for a good use.
    double unused = INT_MAX;
    while (!DeOpti.empty() && CountOf(offcuts) > 0 &&
           (CountOf(offcuts) > kept || bearable > unused)) {
        TSheetSearch search = NewSearch();
        std::vector<TImp> layouts;
        for (const TRest& offcut : offcuts)
            layouts.push_back(LayOutOffcut(search, offcut));
        // After a stop the layouts may be incomplete, so none of them is chosen.
        const int chosen = IsStopped() ? -1 : ChooseOffcut(offcuts, layouts, level);
        if (chosen < 0)
            return;
        unused = UnusedShare(layouts[chosen]);
        // ChooseOffcut waives its limits for levels above the maximum as well, so the limit is
        // tested again here, where just the maximum itself is exempt. Failing it ends the use of
        // offcuts without cutting this one.
        if (bearable <= unused - offcuts[chosen].Vechime / 400.0 &&
            level != FEffort.MaxRefolosireResturi)
            return;
        --offcuts[chosen].NrBuc;
        Cut(layouts[chosen]).CodRest = offcuts[chosen].CodRest;
    }
}

/// Of a pane that fits none of the sheets that are left.
void TPanlux::TPass::DropFirstPane(const TArrayOfTCoala& sheets) {
    const PanluxBaza::TDeOptimizat& pane = DeOpti.front();
    TSheetSearch alone({QSize(pane.X, pane.Y)}, FGeam.Setari, FOwner.FNivelImbricareMax,
                       FOwner.FClock);
    // The pane is tried alone and without regard to the counts, so a size that is used up still
    // takes part. This tells a pane that is too large for every sheet from one whose sheets have
    // run out.
    const bool isTooLarge = std::ranges::none_of(sheets, [&](const TCoala& sheet) {
        TImp layout{sheet.X, sheet.Y, {}};
        alone.OptimizeazaCoala(layout, {FGeam.Setari.DirPrimaTaietura, FEffort.TimpPerCoala});
        return layout.SupUtil > 0;
    });
    PanesLeft << QString("Geam %1x%2 %3 si este eliminat din optimizare!")
                     .arg(pane.X)
                     .arg(pane.Y)
                     .arg(isTooLarge ? "depaseste dimensiunea colilor"
                                     : "nu mai incape pe colile din stoc");
    // Comes last, since `pane` refers into this list.
    DeOpti.erase(DeOpti.begin());
}

void TPanlux::TPass::CutSheets(TArrayOfTCoala sheets) {
    if (CountOf(sheets) == 0 && !DeOpti.empty())
        Tell(FOwner.DoShowMessage, QString("Nu mai exista coli in stoc!"));
    while (!DeOpti.empty() && !IsStopped()) {
        if (CountOf(sheets) == 0) {
            // Running out counts as a stop, so RunPasses drops the whole pass, including the
            // offcuts it had cut. An earlier pass's plan remains.
            FOwner.FswNuMaiExistaColiInStoc = FOwner.swStopOptiComplet = true;
            return;
        }
        TSheetSearch search = NewSearch();
        std::vector<TImp> layouts;
        for (const TCoala& sheet : sheets)
            layouts.push_back(LayOutSheet(search, sheet));
        if (IsStopped())
            return;
        const size_t chosen = BestUsedSheet(layouts);
        // Even the best layout holds no pane, so none of those left fits. Dropping one per turn
        // makes the loop end.
        if (layouts[chosen].SupUtil < 1) {
            DropFirstPane(sheets);
            continue;
        }
        --sheets[chosen].NrBuc;
        PanluxBaza::TOptimizat& sheet = Cut(layouts[chosen]);
        sheet.Coala = true;
        // Rows stay in the list at a count of 0, so the index is still right after the cut.
        sheet.CodCoala = sheets[chosen].CodCoala;
    }
}

TListaOptimizata TPanlux::TPass::OptimizeazaUnGeam() {
    FOwner.FswNuMaiExistaColiInStoc = false;
    Tell(FOwner.OnSetLblNrColiOptiCaption, QString("0"));
    if (!FOwner.swDeterminaTimpOptim && FOwner.OnGetListaResturi)
        CutOffcuts(FOwner.OnGetListaResturi(FGeam.Cod));
    if (FOwner.swDeterminaTimpOptim || !FOwner.OnGetListaColi) {
        CutSheets({{3250, 2250, 100, {}}});
    } else {
        FGeam.ListaColiIn = FOwner.OnGetListaColi(FGeam.Cod, FGeam.Denumire, FGeam.SursaGeam);
        // A list without rows leaves the pass valid with the offcuts alone, while rows that add up
        // to 0 end it as a stop.
        if (!FGeam.ListaColiIn.empty())
            CutSheets(FGeam.ListaColiIn);
    }
    // A member isn't moved by a plain return. The pass is spent afterwards.
    return std::move(Opti);
}

void TPanlux::Initializari(TPanluxBaza& baza, int nivelImbricareMax,
                           IGenericProgressBar* progressBar, bool determinaTimpOptim) {
    // Just the pointer is kept, so the plans must outlive the optimisation.
    Baza = &baza;
    FNivelImbricareMax = nivelImbricareMax;
    FProgressBar = progressBar;
    swDeterminaTimpOptim = determinaTimpOptim;
    for (TGeamOpti& geam : baza.ListaGeamuri) {
        CreazaDeOptiInit(geam, 1);
        geam.vListaSupCapeti.clear();
        geam.ClearMeasures();
    }
    swStopOptiComplet = false;
}

void TPanlux::CreazaDeOptiInit(TGeamOpti& geam, int metoda) {
    using PanluxBaza::TDeOptimizat;
    // Starts from the input each time, so that the turns and sorts of an earlier method don't add
    // up.
    geam.DeOptiInit = geam.ListaInit;
    for (TDeOptimizat& pane : geam.DeOptiInit) {
        // Puts the longer side in X, so 400 x 900 and 900 x 400 become alike. Without leave to
        // turn, the sides stay as they are.
        if (geam.Setari.Rotire && pane.X < pane.Y)
            std::swap(pane.X, pane.Y);
    }
    const auto area = [](const TDeOptimizat& pane) { return qint64(pane.X) * pane.Y; };
    if (metoda == 1)
        std::ranges::stable_sort(geam.DeOptiInit, std::greater(), area);
    else if (metoda == 2)
        std::ranges::stable_sort(geam.DeOptiInit, std::greater(), &TDeOptimizat::X);
    else
        std::ranges::reverse(geam.DeOptiInit);
}

QStringList TPanlux::RunPasses(int indexGeam, const TEffort& effort) {
    TGeamOpti& geam = Baza->ListaGeamuri[indexGeam];
    QStringList panesLeft;
    // Setting 2 gives 2 orders x 3 targets = 6 passes, setting 1 gives two, and other values one.
    const int methods = effort.swMaiMulteIncercari == 1 || effort.swMaiMulteIncercari == 2 ? 2 : 1;
    const auto targets = effort.swMaiMulteIncercari == 2 ? std::vector{2, 5, 8} : std::vector{4};
    // Clears what an earlier glass left behind, so a stop ends the current glass and not those
    // after it.
    swStopOptiComplet = false;
    if (FProgressBar)
        FProgressBar->SetAndShowPB(1, int(targets.size()) * methods + 1, 1, 1);
    for (int method = 1; method <= methods; ++method) {
        CreazaDeOptiInit(geam, method);
        for (const int target : targets) {
            Tell(OnSetLblNrIncercCaption, QString("0"));
            Tell(OnSetLblNrIncerc1Caption, QString("Solutii in %1 ms.:").arg(effort.TimpPerCoala));
            TPass pass(*this, geam, effort, target);
            TListaOptimizata sheets = pass.OptimizeazaUnGeam();
            if (swStopOptiComplet) {
                if (geam.Opti.empty()) // else they are those of an earlier pass's plan
                    geam.ClearMeasures();
                return panesLeft;
            }
            // Asked before the list is moved away in the next call.
            const bool hasSheets = !sheets.empty();
            // The messages have to belong to the plan that is kept, not to the last pass.
            if (PastreazaSolutiaMaiBuna(geam, std::move(sheets)))
                panesLeft = pass.PanesLeft;
            if (hasSheets)
                Tell(OnRefreshInformatiiAfis, indexGeam);
            Tell(OnRefaceNrBareRamaseInStoc);
            if (FProgressBar)
                FProgressBar->StepItPB();
        }
    }
    return panesLeft;
}

void TPanlux::OptimizeazaGeamDupaIndex(int indexGeam, const TEffort& effort) {
    Tell(OnBeforeOptiUnGeam);
    // As size_t a negative index becomes huge and is refused with those past the end.
    if (Baza && size_t(indexGeam) < Baza->ListaGeamuri.size()) {
        TGeamOpti& geam = Baza->ListaGeamuri[indexGeam];
        if (geam.Opti.empty()) {
            // The worst values stand for a glass without a plan. RunPasses clears them if it is
            // stopped before one is kept.
            geam.vPierdere = geam.vCapeti = 100;
            geam.vNrCapetiOut = geam.vNrColiIn = INT_MAX;
            geam.vNrCapetiIn = geam.vMetoda = 0;
        }
        TEffort own = effort;
        // Panes that can't be turned get less time: 500 ms become about 312.
        if (!geam.Setari.Rotire)
            own.TimpPerCoala = int(RotunjesteLaIntregBancar(effort.TimpPerCoala / 1.6));
        const QStringList panesLeft =
            geam.ListaInit.empty() ? QStringList() : RunPasses(indexGeam, own);
        for (const QString& message : effort.swEstimareTimp ? QStringList() : panesLeft)
            Tell(DoShowMessage, message);
        MarcheazaResturi(geam);
    }
    if (FProgressBar)
        FProgressBar->HidePB();
    Tell(OnAfterOptiUnGeam);
}

void TPanlux::OptimizeazaPentruConsum() {
    for (int glass = 0; Baza && glass < std::ssize(Baza->ListaGeamuri); ++glass)
        OptimizeazaGeamDupaIndex(glass, {});
}

void TPanlux::ProceseazaMesaje() {
    if (!DoProcessesMessages)
        return;
    if (!FStopwatch.isValid()) {
        FStopwatch.start();
    } else if (FStopwatch.hasExpired(500)) {
        // Invalidated before the callback, so a nested call just restarts the watch instead of
        // calling it again at once.
        FStopwatch.invalidate();
        DoProcessesMessages();
    }
}
