/*
 * Turns frame lips and the side lists of older files into bars of the present lists, then has the
 * corners and totals recalculated once, at the end. The new bars get their overlaps only when the
 * bars that they refer to are known, and the window's two flags are put back on leaving.
 */
#include "engine/design/layout/frame_additions.h"

#include "engine/design/layout/additions_layout.h"
#include "engine/model/additions.h"
#include "engine/model/old_additions.h"
#include "engine/model/window.h"

#include <QScopeGuard>

namespace {

// The values are taken now and put back when the returned guard goes out of scope, so it has to
// live in a variable until after Recalculeaza, which marks the window as changed.
[[nodiscard]] auto KeepFlagsOf(TFereastraUsa& window) {
    return qScopeGuard([&window, modified = window.FswModificat, due = window.FswReConsum] {
        window.FswModificat = modified;
        window.FswReConsum = due;
    });
}

/// A list of an older file between its neighbours, clockwise, and its joints with them.
struct TOldSide {
    const TProfileSup& Bars;
    const TProfileSup& Before;
    TImbProfileSup AtStart;
    const TProfileSup& After;
    TImbProfileSup AtEnd;
};

void ConvertOldSide(const TOldSide& old, TProfileSupLatura& list) {
    for (const TProfilSup& record : old.Bars.FProfile) {
        std::unique_ptr<TProfilSupLatura> bar = list.NewBar(TTipProfilSupLatura::Profil);
        bar->FProfil = record.Profil;
        bar->FVizibil = record.swVizibil;
        bar->FLivrarePeFer = record.LivrarePeFer;
        TProfilSupLatura& added = *list.Add(std::move(bar), record.Profil.IDUnicProfil == 0);
        // The overlap is all of the neighbour's bars or none. At a corner with ips1Complet, the
        // list that starts there gets 0 and the one that ends there passes all bars of the other;
        // ips2Complet is the reverse, and with another value both pass. This needs the old counts,
        // so the old lists are cleared only after all four sides.
        added.FSuprSt = old.AtStart != ips1Complet ? old.Before.Count() : 0;
        added.FSuprDr = old.AtEnd != ips2Complet ? old.After.Count() : 0;
    }
}

/// How far the bars at the start of one list and at the end of another jut out, as a shift.
double OverhangOf(const TProfileSup& starting, const TProfileSup& ending) {
    // Only negative values jut out: -15 and -40 give -40, while 10 alone gives 0.
    double shift = 0;
    for (const TProfilSup& bar : starting.FProfile)
        shift = std::min(shift, bar.Profil.C_Bandou1);
    for (const TProfilSup& bar : ending.FProfile)
        shift = std::min(shift, bar.Profil.C_Bandou2);
    return shift;
}

} // namespace

void AdaugaAdausTocInLocDeBuzaToc(TFereastraUsa& window) {
    if (!window.FormaNereg())
        return;
    const auto flags = KeepFlagsOf(window);
    for (TProfileSupLatura* list : window.PrSup().Liste()) {
        if (list->FLatura->FProfil.C_Buza <= 0)
            continue;
        if (list->Count() == 0) {
            std::unique_ptr<TProfilSupLatura> lip = list->NewBar(TTipProfilSupLatura::BuzaToc);
            lip->FProfil = list->FLatura->ProfilBuzaFictivCaAdausToc();
            list->Add(std::move(lip), true);
        }
    }
    // A separate pass, so that lips which were already there get the same overlaps as the new
    // ones.
    for (TProfileSupLatura* list : window.PrSup().Liste()) {
        TProfilSupLatura* first = list->GetProfile(1);
        if (first && first->FEsteBuzaToc && list->FLatura->FProfil.C_Buza > 0)
            first->FSuprSt = first->FSuprDr = 1;
    }
    Recalculeaza(window.PrSup());
}

void ConvertesteProfileSupOLD(TFereastraUsa& window) {
    TProfileSup4Laturi& old = *window.FProfileSupOLD;
    if (!window.FormaNereg() || !FirstThat(old.Liste(), &TProfileSup::Count))
        return;
    const auto flags = KeepFlagsOf(window);
    TProfileSupPeLaturi& lists = window.PrSup();
    lists.CreazaProfileSupLatura();
    for (TProfileSupLatura* list : lists.Liste())
        list->FSpreInterior = old.FSpreInt;
    ConvertOldSide({old.FSt, old.FJos, old.FImbJosSt, old.FSus, old.FImbSusSt}, *lists.St());
    ConvertOldSide({old.FDr, old.FSus, old.FImbSusDr, old.FJos, old.FImbJosDr}, *lists.Dr());
    ConvertOldSide({old.FSus, old.FSt, old.FImbSusSt, old.FDr, old.FImbSusDr}, *lists.Sus());
    ConvertOldSide({old.FJos, old.FDr, old.FImbJosDr, old.FSt, old.FImbJosSt}, *lists.Jos());

    if (window.InPanou()) {
        // Clockwise, the top list starts and the bottom one ends at the left; at the top, the
        // right one starts and the left one ends.
        for (double& left : window.FLeft)
            left += OverhangOf(old.FSus, old.FJos);
        for (double& top : window.FTop)
            top += OverhangOf(old.FDr, old.FSt);
    }
    // With these empty, another call finds nothing to convert.
    for (TProfileSup* list : old.Liste())
        list->FProfile.clear();
    Recalculeaza(lists);
}
