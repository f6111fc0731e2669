#pragma once

#include "engine/calc/optimisers/search/bar_search.h"
#include "engine/calc/optimisers/search/glass_optimiser.h"
#include "engine/plans/glass/glass_plans.h"
#include "foundation/translation/messages.h"

#include <QSize>

#include <cstdio>

// Jobs of bare numbers, searched as for a price, but without kerfs and trims.

/// How many bars the lengths take; nothing when one of them fits none.
inline std::optional<int> BarsFor(int barLength, std::vector<double> lengths) {
    std::ranges::sort(lengths);
    TBarJob job;
    for (const double length : lengths) {
        TDeOptimizat& piece = job.Pieces.emplace_back();
        piece.LungTaiere = piece.LungTotal = piece.LungTotal_GrosT = length;
    }
    job.Stock = {{.Lung = barLength, .NrBuc = int(lengths.size()), .Bara = true}};
    job.Options.PtConsum = true;
    TListaProfile profile;
    profile.Setari.NrMinimBare = true;
    profile.Setari.LungMinCapeti = 300;
    TBarSearchHost host;
    if (!SearchBars(profile, job, TSearchClock::Counting(), host).empty())
        return {};
    return profile.vNrBareIn;
}

/// How many sheets the panes take, turned as is best; nothing when one of them fits none.
inline std::optional<int> SheetsFor(QSize sheet, const std::vector<QSize>& panes) {
    const TOVTrsStringsV2 texts;
    TPanluxBaza plans(texts);
    TGeamOpti& glass = plans.ListaGeamuri.emplace_back();
    glass.Setari.Rotire = true;
    for (const QSize& pane : panes)
        glass.AdaugaGeamLaListaInit({}, {}, 0, pane.width(), pane.height());
    TPanlux optimiser;
    optimiser.OnGetListaColi = [&](const QString&, const QString&, TSursaGeam) {
        return TArrayOfTCoala{{sheet.width(), sheet.height(), int(panes.size()), {}}};
    };
    bool fits = true;
    optimiser.DoShowMessage = [&](const QString&) { fits = false; };
    optimiser.Initializari(plans, 100, nullptr, false);
    optimiser.OptimizeazaPentruConsum();
    if (!fits)
        return {};
    return int(glass.Opti.size());
}

/// Prints a count for a tool, and answers the tool's exit code.
inline int PrintCount(std::optional<int> count, const char* otherwise) {
    if (!count) {
        std::fprintf(stderr, "%s\n", otherwise);
        return 1;
    }
    std::printf("%d\n", *count);
    return 0;
}
