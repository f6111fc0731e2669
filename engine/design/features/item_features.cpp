/*
 * Answers yes-or-no questions about an item that is either a window or a panel. Where the two are
 * treated apart, AsPanel tells them from each other: a panel puts the same question to its
 * included windows through SomeIncludedWindow, and a window looks at its own openings. Questions
 * about the outline mostly walk WindowsOfItem, which serves both kinds.
 */
#include "engine/design/features/item_features.h"

#include "engine/design/hardware-sets/handle.h"
#include "engine/design/openings/glazing.h"
#include "engine/design/openings/opening_queries.h"
#include "engine/design/parts/window_lookups.h"
#include "engine/model/shape_queries.h"
#include "engine/vocabulary/hardware_types.h"

namespace {

// Stops at the first window that says yes. A window that isn't included can't decide for the
// panel, and a panel without included windows is a no.
template <class Test>
bool SomeIncludedWindow(const TPanou& panel, Test test) {
    return FirstThat(panel.FerestreUsi(), [&](const TFereastraUsa& window) {
        return window.InclusInComanda() && test(window);
    });
}

} // namespace

bool AreFormeNereg(const TObjComanda& item) {
    // Hands this very function to the windows. A window isn't a panel, so the second call ends at
    // FN().
    if (const TPanou* panel = AsPanel(item))
        return SomeIncludedWindow(*panel, AreFormeNereg);
    return item.FN();
}

bool AreIntradevarFormeNereg(const TObjComanda& item, TModInsumareElemente counting) {
    // Having a shape isn't enough: at least one opening must differ from a rectangle. A window
    // kept as lines but rectangular throughout is a no, and so is one without openings, as all_of
    // holds for an empty range.
    return FirstThat(WindowsOfItem(item), [&](const TFereastraUsa& window) {
        return window.FormaNereg() && IsCounted(window, counting) &&
               !std::ranges::all_of(window.FOchiuri, &TOchi::FormaEsteDreptunghi);
    });
}

bool AreSusJosStDrClare(const TObjComanda& item) {
    // Windows that aren't included are asked as well. Without a shape, having an outer frame is
    // enough; with one, the overload for shapes decides.
    return AllAre(WindowsOfItem(item), [](const TFereastraUsa& window) {
        return window.FormaNereg() ? AreSusJosStDrClare(*window.FormaNereg())
                                   : window.FToc != nullptr;
    });
}

bool ToateLaturileToculuiAuAcelasiProfil(const TObjComanda& item) {
    return AllAre(WindowsOfItem(item), [](const TFereastraUsa& window) {
        return window.FToc && ToateLaturileAuAcelasiProfil(*window.FToc->Ochi());
    });
}

bool AreSprosuri(const TObjComanda& item) {
    if (const TPanou* panel = AsPanel(item))
        return SomeIncludedWindow(*panel, [](auto& window) { return AreSprosuri(window); });
    return FirstThat(AsWindow(item).FOchiuri, [](auto& opening) { return AreSprosuri(opening); });
}

bool AreSprosuriTip(const TObjComanda& item, TTipSpros tip) {
    if (const TPanou* panel = AsPanel(item))
        return SomeIncludedWindow(*panel,
                                  [&](auto& window) { return AreSprosuriTip(window, tip); });
    return FirstThat(AsWindow(item).FOchiuri,
                     [&](const TOchi& opening) { return AreSprosuriTip(opening, tip); });
}

bool AreFeronerieDeUsa(const TObjComanda& item) {
    if (const TPanou* panel = AsPanel(item))
        return SomeIncludedWindow(*panel, AreFeronerieDeUsa);
    return FirstThat(OchiuriCuCercevea(AsWindow(item)),
                     [](const TOchi& opening) { return opening.OpeningProduct() == "Usa"; });
}

bool AreFeronerieCuBroasca(const TObjComanda& item, TDetaliiCremon* details) {
    TDetaliiCremon scratch;
    // `found` refers to a real object even if the caller passed null, so the search needs no test.
    TDetaliiCremon& found = details ? *details : scratch;
    if (const TPanou* panel = AsPanel(item)) {
        if (SomeIncludedWindow(*panel, [&](auto& w) { return AreFeronerieCuBroasca(w, &found); }))
            return true;
    } else {
        for (const TOchi* opening : OchiuriCuCercevea(AsWindow(item))) {
            // Called for what it writes into `found`; the height it returns isn't used. On a yes,
            // `found` therefore still describes the matching lock.
            InaltimeManerDinSet(*opening->FRama, &found);
            if (TipArticol_RO_Broasca(found.TipArt))
                return true;
        }
    }
    // Wipes what the openings that didn't match have left behind.
    found.Reset();
    return false;
}

bool IsCounted(const TObjComanda& item, TModInsumareElemente counting) {
    if (counting == mnfuInclusInComanda)
        return item.InclusInComanda();
    // mnfuToate counts everything, even what is excluded from listing. Values other than these two
    // leave out only the excluded items.
    return counting == mnfuToate || !item.ExclusLaListare();
}
