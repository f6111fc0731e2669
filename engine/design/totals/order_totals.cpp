/*
 * Sums up an order from its items: pieces of windows and their parts, positions, areas and prices.
 * The shared path for windows is NrTotalFerUsi, which takes the windows that CountedWindows lets
 * through, asks a function for the figure of one piece and multiplies it by NrBucatiTotal. Figures
 * in which a panel has a share of its own walk the items or panels instead and multiply by
 * FNrBucati. Nothing is kept between calls, so the order is walked anew for each figure, and
 * prices are only as recent as the last calculation.
 */
#include "engine/design/totals/order_totals.h"

#include "engine/design/features/item_features.h"
#include "engine/design/features/panel_features.h"
#include "engine/design/totals/item_areas.h"
#include "engine/design/totals/item_prices.h"
#include "engine/design/totals/panel_totals.h"
#include "engine/design/totals/window_counts.h"
#include "engine/model/accessories.h"
#include "engine/model/additions.h"
#include "engine/model/panel.h"
#include "engine/model/shape_queries.h"
#include "foundation/numbers/rounding.h"

namespace {

constexpr int Cents = -2;

using TAreaOfItem = double (*)(const TObjComanda&);

std::vector<TObjComanda*> CountedItems(const TComandaCFU& order, TModInsumareElemente counting) {
    return AllThat(order.ObiecteInListe(),
                   [&](const TObjComanda& item) { return IsCounted(item, counting); });
}

// Goes window by window, also within panels, so that a panel with one window left out still gives
// the area of its others. Windows are weighted by NrBucatiTotal, which has the panel's pieces in
// it.
double AreaOfIncluded(const TComandaCFU& order, TAreaOfItem area) {
    double sum = 0;
    const auto addWindows = [&](TPointers<TFereastraUsa> windows) {
        for (const TFereastraUsa* window : AllThat(windows, &TObjComanda::InclusInComanda))
            sum += area(*window) * window->NrBucatiTotal();
    };
    addWindows(order.FerestreUsi());
    for (const TPanou* panel : order.Panouri()) {
        addWindows(panel->FerestreUsi());
        // The area of couplings and additional profiles belongs to the panel and not to a window,
        // so it has its own test of inclusion and is multiplied by the panel's pieces alone.
        if (panel->InclusInComandaPrLegAdausTocAcc())
            sum += (SuprafataImbinariMP(*panel) + SuprafataAdausTocMP(*panel)) * panel->FNrBucati;
    }
    return sum;
}

// Takes a panel as one item, whose area function must answer for its windows too. No inclusion is
// asked about, unlike in AreaOfIncluded.
double AreaOfAll(const TComandaCFU& order, TAreaOfItem area) {
    return SumOver(order.ObiecteInListe(),
                   [&](const TObjComanda& item) { return area(item) * item.FNrBucati; });
}

// Adds up the arched sides of the frame and sashes, the arched bars that divide openings, and the
// additional profiles that lie on an arched side. A window of regular shape answers 0 at once,
// before its lists are looked at.
int ArchedBars(const TFereastraUsa& window) {
    if (!window.FormaNereg())
        return 0;
    int count = 0;
    for (const TRama* frame : window.FRame)
        count += NrBoltePeLaturi(*frame->FormaNereg());
    for (const TOchi* opening : AllThat(window.FOchiuri, &TOchi::EOchiImpartit))
        count += NrBolteImpartiri(*opening->FormaNereg());
    // A whole list hangs on one side, so either all its profiles count or none does.
    for (const TProfileSupLatura* list : window.PrSup().Liste())
        if (list->FLatura->AreBolta())
            count += list->Count();
    return count;
}

} // namespace

// Three cases: inclusion asks the panel's own flag for these parts, mnfuToate takes them
// unconditionally, and any other way of counting takes them unless they are excluded from listing.
bool PrLegAdausTocAccCounted(const TPanou& panel, TModInsumareElemente counting) {
    if (counting == mnfuInclusInComanda)
        return panel.InclusInComandaPrLegAdausTocAcc();
    return counting == mnfuToate || !panel.ExclusLaListarePrLegAdausTocAcc();
}

std::vector<TFereastraUsa*> CountedWindows(const TComandaCFU& order,
                                           TModInsumareElemente counting) {
    return AllThat(order.ToateFerestrele(),
                   [&](const TFereastraUsa& window) { return IsCounted(window, counting); });
}

// Windows and doors

int NrTotalFerUsi(const TComandaCFU& order, TModInsumareElemente counting,
                  const TBucPerFerUsaFunc& bucPerFerUsa) {
    // The function answers for one piece, and the pieces are applied here. It must not multiply by
    // them itself: 2 sashes in a window of 3 pieces are 6.
    return SumOver(CountedWindows(order, counting), [&](const TFereastraUsa& window) {
        return window.NrBucatiTotal() * bucPerFerUsa(window);
    });
}

int NrTotalFerestreUsi(const TComandaCFU& order, TModInsumareElemente counting) {
    return SumOver(CountedWindows(order, counting), &TFereastraUsa::NrBucatiTotal);
}

int NrTotalTipObj(const TComandaCFU& order, const QString& roTipObj,
                  TModInsumareElemente counting) {
    // The comparison serves as a figure of 1 or 0 for each piece, so windows of another type add
    // nothing.
    return NrTotalFerUsi(order, counting,
                         [&](const TFereastraUsa& window) { return window.FTip == roTipObj; });
}

int NrTotalFerestre(const TComandaCFU& order, TModInsumareElemente counting) {
    return NrTotalTipObj(order, "Fereastra", counting);
}

int NrTotalUsi(const TComandaCFU& order, TModInsumareElemente counting) {
    return NrTotalTipObj(order, "Usa", counting);
}

int NrTotalUsiBalcon(const TComandaCFU& order, TModInsumareElemente counting) {
    return NrTotalTipObj(order, "UsaBalcon", counting);
}

int NrTotalUsiDupaFeronerie(const TComandaCFU& order, TModInsumareElemente counting) {
    return NrTotalFerUsi(order, counting, AreFeronerieDeUsa);
}

int NrTotalFormeNereg(const TComandaCFU& order, TModInsumareElemente counting) {
    // All windows are walked because the predicate applies the way of counting itself, and its
    // answer can differ with it for the same window.
    return NrTotalFerUsi(order, mnfuToate, [&](const TFereastraUsa& window) {
        return AreIntradevarFormeNereg(window, counting);
    });
}

int NrTotalFerCuSprosuriTip(const TComandaCFU& order, TTipSpros tip,
                            TModInsumareElemente counting) {
    return SumOver(CountedItems(order, counting), [&](const TObjComanda& item) {
        const auto* panel = AsPanel(item);
        // A panel's figure already has the pieces of its windows in it, and the factor adds those
        // of the panel: 2 panels with 3 such windows each give 6. Anything else contributes its
        // own pieces or nothing.
        return item.FNrBucati *
               (panel ? NrFerCuSprosuriTip(*panel, tip, counting) : int(AreSprosuriTip(item, tip)));
    });
}

// Their parts

int NrTotalOchiFix(const TComandaCFU& order, TModInsumareElemente counting) {
    // The argument is a window here, so the call goes to the overload for windows and not back to
    // this function. The same holds for the lambdas below.
    return NrTotalFerUsi(order, counting, [](auto& window) { return NrTotalOchiFix(window); });
}

int NrTotalPaneluri(const TComandaCFU& order, TModInsumareElemente counting) {
    return NrTotalFerUsi(order, counting, [](auto& window) { return NrTotalPaneluri(window); });
}

int NrTotalTermopane(const TComandaCFU& order, TModInsumareElemente counting) {
    return NrTotalFerUsi(order, counting, [](auto& window) { return NrTotalTermopane(window); });
}

int NrTotalRame(const TComandaCFU& order) {
    return NrTotalFerUsi(order, mnfuInclusInComanda, &TFereastraUsa::FramesCount);
}

int NrTotalCcv(const TComandaCFU& order) {
    // Each window has one outer frame among its frames, and taking one off for each piece leaves
    // the sashes. Both terms must count the same windows: 2 pieces with 3 frames each give 6 − 2 =
    // 4.
    return NrTotalRame(order) - NrTotalFerestreUsi(order, mnfuInclusInComanda);
}

int NrBolte(const TComandaCFU& order) {
    return NrTotalFerUsi(order, mnfuInclusInComanda, [](auto& window) { return NrBolte(window); });
}

int NumarProfileCuBolta(const TComandaCFU& order) {
    // Walks windows that aren't included as well, unlike NrBolte, so the two can't be compared
    // directly.
    return NrTotalFerUsi(order, mnfuToate, ArchedBars);
}

// Positions

int NrTotalPozitii(const TComandaCFU& order, TModInsumareElemente counting) {
    return SumOver(CountedItems(order, counting), &TObjComanda::FNrBucati);
}

int NrPozitiiIncluse(const TComandaCFU& order, TModInsumareElemente counting) {
    return int(CountedItems(order, counting).size());
}

int NrTotalPrLegAdausTocAcc(const TComandaCFU& order, TModInsumareElemente counting) {
    return SumOver(order.Panouri(), [&](const TPanou& panel) {
        // Both conditions are needed: the panel must have such parts at all, and the way of
        // counting must let them through.
        const bool counts = ArePrLegAdausTocAcc(panel) && PrLegAdausTocAccCounted(panel, counting);
        return counts ? panel.FNrBucati : 0;
    });
}

// Areas

double SuprafataTotalaTamplarieMP(const TComandaCFU& order) {
    return AreaOfIncluded(order, SuprafataTamplarieMPTotal);
}

double SuprafataTotalaTamplarieMPBrut(const TComandaCFU& order) {
    return AreaOfIncluded(order, SuprafataTamplarieMPBrutTotal);
}

double SuprafataTotalaTamplarieMPTotal(const TComandaCFU& order) {
    return AreaOfAll(order, SuprafataTamplarieMPTotal);
}

double SuprafataTotalaTamplarieMPBrutTotal(const TComandaCFU& order) {
    return AreaOfAll(order, SuprafataTamplarieMPBrutTotal);
}

// Prices

double DeterminaValoareComanda(const TComandaCFU& order, int precizie) {
    double sum = 0;
    for (const TObjComanda* item : order.Obiecte()) {
        sum += RotunjesteLaCifra(PretFaraTVA(*item), precizie);
        sum += RotunjesteLaCifra(CautaPretAccObjCom(*item, Cents), precizie);
    }
    sum += RotunjesteLaCifra(PretAccComandaFaraTVA(order), precizie);
    return RotunjesteLaCifra(sum * (1 - order.FDiscount / 100), precizie);
}

double ValoareComanda(const TComandaCFU& order, int precizie) {
    const double stored = order.FDateOferta.TotalPret;
    // A stored total is only rounded, without taking the discount off it. Zero or less stands for
    // no total and leads to the sum of the items.
    return stored > 0 ? RotunjesteLaCifra(stored, precizie)
                      : DeterminaValoareComanda(order, precizie);
}

// Neither the order's discount nor the rounding of DeterminaValoareComanda is applied here, so the
// two differ even for an order whose items are the same.
double PretFaraTVA(const TComandaCFU& order) {
    const auto priceOf = [](auto& item) { return PretFaraTVA(item) + PretAccFaraTVA(item); };
    return SumOver(order.ObiecteInListe(), priceOf) + PretAccComandaFaraTVA(order);
}

double PretAccComandaFaraTVA(const TComandaCFU& order) {
    return CautaPretAcc(*order.FAccesorii, Cents);
}

double ValVariabilaAdausuriInsumata(const TComandaCFU& order, const QString& denumire) {
    const auto valueOf = [&](auto& item) { return ValVariabilaAdausuri(item, denumire); };
    // The order's own accessories have variables of their own, which no item holds, so they are
    // added last.
    return SumOver(order.Obiecte(), valueOf) + order.FAccesorii->ValVariabilaAdausuri(denumire);
}

int NumarVariabileAdausuri(const TComandaCFU& order) {
    size_t most = 0;
    for (const TObjComanda* item : order.ObiecteInListe())
        most = std::max(most, item->FVariabileAdausuri.size());
    return int(most);
}
