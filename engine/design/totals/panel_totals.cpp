/*
 * Sums up a panel from its windows: counts, areas, the largest sash and the variables of its
 * price. SumOfPieces weights a window's figure by the pieces of that window within one panel; the
 * counts of all pieces multiply the result by the panel's FNrBucati once more. Callers must know
 * which of the two they get, or the panel's pieces are applied twice or not at all.
 * InsumeazaVariabileAdausuri is the one function here that changes the panel, and it needs the
 * variables of the windows to be ready.
 */
#include "engine/design/totals/panel_totals.h"

#include "engine/design/features/item_features.h"
#include "engine/design/openings/opening_measures.h"
#include "engine/design/totals/window_counts.h"

namespace {

/// Names the window's one among the functions of the same name.
double AreaOfPieces(const TPanou& panel, double (*areaOf)(const TFereastraUsa&)) {
    return SumOfPieces(panel, areaOf);
}

int PiecesOfKind(const TPanou& panel, const QString& tip) {
    // With 2 panels that each hold a window in 3 pieces, the inner sum is 3 and the answer 6.
    return panel.FNrBucati *
           SumOfPieces(panel, [&](const TFereastraUsa& window) { return window.FTip == tip; });
}

// Asks each window for its own candidate and compares the areas of their openings. Windows without
// one are passed over, and of equal areas the first stays. The sash still belongs to its window.
TRama* LargestOfWindows(const TPanou& panel, TRama* (*largestOf)(const TFereastraUsa&)) {
    TRama* largest = nullptr;
    double largestArea = 0;
    for (const TFereastraUsa* window : panel.FerestreUsi()) {
        TRama* sash = largestOf(*window);
        if (!sash)
            continue;
        const double area = SuprafataMP(*sash->Ochi());
        // The first sash is taken whatever its area, so an area of 0 doesn't end in an answer of
        // none.
        if (!largest || area > largestArea) {
            largest = sash;
            largestArea = area;
        }
    }
    return largest;
}

} // namespace

// Counts

int NrTotalFerestre(const TPanou& panel) {
    return PiecesOfKind(panel, "Fereastra");
}

int NrTotalUsi(const TPanou& panel) {
    return PiecesOfKind(panel, "Usa");
}

int NrTotalUsiBalcon(const TPanou& panel) {
    return PiecesOfKind(panel, "UsaBalcon");
}

int NrTotalRame(const TPanou& panel) {
    return panel.FNrBucati * SumOfPieces(panel, [](const TFereastraUsa& window) {
               return window.InclusInComanda() ? window.FramesCount() : 0;
           });
}

int NrGeamuri(const TPanou& panel) {
    return SumOfPieces(panel, [](const TFereastraUsa& window) { return NrGeamuri(window); });
}

int NrFerCuSprosuriTip(const TPanou& panel, TTipSpros tip, TModInsumareElemente counting) {
    return SumOfPieces(panel, [&](const TFereastraUsa& window) {
        // The truth value becomes 1 or 0 before SumOfPieces multiplies it by the window's pieces.
        // The panel's pieces are left to the caller, as NrTotalFerCuSprosuriTip of an order
        // applies them.
        return IsCounted(window, counting) && AreSprosuriTip(window, tip);
    });
}

int NrCercevele(const TPanou& panel) {
    // One frame of each window is the outer one, and the rest are sashes.
    return SumOver(panel.FerestreUsi(), [](auto& window) { return window.FramesCount() - 1; });
}

int NrCerceveleActive(const TPanou& panel) {
    return SumOver(panel.FerestreUsi(),
                   [](const TFereastraUsa& window) { return NrCerceveleActive(window); });
}

// Areas

double SuprafataGeamMP(const TPanou& panel) {
    return AreaOfPieces(panel, SuprafataGeamMP);
}

double SuprafataOchiuriFixeFerMP(const TPanou& panel) {
    return AreaOfPieces(panel, SuprafataOchiuriFixeFerMP);
}

double SuprafataOchiuriFixeUsaMP(const TPanou& panel) {
    return AreaOfPieces(panel, SuprafataOchiuriFixeUsaMP);
}

double SuprafataOchiuriFixeUsaBalconMP(const TPanou& panel) {
    return AreaOfPieces(panel, SuprafataOchiuriFixeUsaBalconMP);
}

double SuprafataOchiuriCuCerceveaFerMP(const TPanou& panel) {
    return AreaOfPieces(panel, SuprafataOchiuriCuCerceveaFerMP);
}

double SuprafataOchiuriCuCerceveaUsaMP(const TPanou& panel) {
    return AreaOfPieces(panel, SuprafataOchiuriCuCerceveaUsaMP);
}

double SuprafataOchiuriCuCerceveaUsaBalconMP(const TPanou& panel) {
    return AreaOfPieces(panel, SuprafataOchiuriCuCerceveaUsaBalconMP);
}

// Lengths

double PerimetruPtMontaj(const TPanou& panel) {
    // Only the outer rectangle counts, not the joints between windows: 3000 by 1500 gives 9000.
    return 2 * panel.TotalWidth() + 2 * panel.TotalHeight();
}

TRama* CcvCeaMaiMare(const TPanou& panel) {
    return LargestOfWindows(panel, CcvCeaMaiMare);
}

TRama* CcvCeaMaiMareSiActiva(const TPanou& panel) {
    return LargestOfWindows(panel, CcvCeaMaiMareSiActiva);
}

double LatimeGolTrecere(const TPanou& panel) {
    const TRama* sash = CcvCeaMaiMare(panel);
    // The sash only points to the window that is asked. The passage is that of the window with the
    // largest sash, which needn't be the widest in the panel; without a sash it is 0.
    return sash ? LatimeGolTrecere(*sash->FParinteFereastraUsa) : 0;
}

double LatimeGolTrecereActiv(const TPanou& panel) {
    const TRama* sash = CcvCeaMaiMareSiActiva(panel);
    return sash ? LatimeGolTrecereActiv(*sash->FParinteFereastraUsa) : 0;
}

// Prices

double ValVariabilaAdausuriFaraFer(const TPanou& panel, const QString& denumire) {
    return ValueOfFirstVariable(panel.FVariabileAdausuriFaraFer, denumire);
}

void InsumeazaVariabileAdausuri(TPanou& panel) {
    // Starting from a fresh copy of the panel's own variables keeps a second call from adding the
    // windows twice. With 100 of its own and windows of 40 and 50, it is 190 after each call.
    panel.FVariabileAdausuri = panel.FVariabileAdausuriFaraFer;
    // Only names that the panel itself has are summed; a variable found in windows alone doesn't
    // appear in the panel.
    for (TVariabila& variable : panel.FVariabileAdausuri)
        for (const TFereastraUsa* window : panel.FerestreUsi())
            variable.Val += ValueOfFirstVariable(window->FVariabileAdausuri, variable.Den);
}
