#include "engine/design/totals/item_areas.h"

#include "engine/design/glass/opening_glass.h"
#include "engine/design/openings/opening_measures.h"
#include "engine/design/parts/window_lookups.h"
#include "engine/design/totals/panel_totals.h"
#include "engine/model/additions.h"
#include "engine/model/shape_queries.h"
#include "engine/records/accessory.h"

#include <ranges>

namespace {

constexpr double SquareMillimetresInM2 = 1'000'000;

double AreaWithOwnProfiles(const TPanou& panel, double (*areaOf)(const TObjComanda&)) {
    return SumOfPieces(panel, areaOf) + SuprafataImbinariMP(panel) + SuprafataAdausTocMP(panel);
}

/// A glass whose accessory tells its U value has a line of its own.
TSuprafataTermopan& SummaryLineOf(const TOchi& opening, std::vector<TSuprafataTermopan>& list) {
    const TAccesoriu* accessory = AccesoriuLegatDeTermopan(opening);
    if (accessory && accessory->CacheConsumDeb.OutU_Value > 0)
        return list.emplace_back(TSuprafataTermopan{.Denumire = opening.DenTermopan(),
                                                    .UgDinAccesoriu = true,
                                                    .Ug = accessory->CacheConsumDeb.OutU_Value});
    for (TSuprafataTermopan& line : list | std::views::reverse)
        if (line.Denumire == opening.DenTermopan())
            return line;
    return list.emplace_back(TSuprafataTermopan{.Denumire = opening.DenTermopan()});
}

} // namespace

double SuprafataTamplarieMP(const TObjComanda& item) {
    if (const TPanou* panel = AsPanel(item))
        return AreaWithOwnProfiles(*panel, SuprafataTamplarieMP);
    return item.FN() ? SuprafataAproxMP(*item.FN()) : SuprafataTamplarieMPBrut(item);
}

double SuprafataTamplarieMPTotal(const TObjComanda& item) {
    if (const TPanou* panel = AsPanel(item))
        return AreaWithOwnProfiles(*panel, SuprafataTamplarieMPTotal);
    if (!item.FN())
        return SuprafataTamplarieMPBrutTotal(item);
    double area = SuprafataTamplarieMP(item);
    for (const TProfileSupLatura* list : item.PrSup().Liste())
        area += SuprafataMPTotal(*list);
    return area;
}

double SuprafataTamplarieMPBrut(const TObjComanda& item) {
    if (const TPanou* panel = AsPanel(item))
        return AreaWithOwnProfiles(*panel, SuprafataTamplarieMPBrut);
    return item.Width() * item.Height() / SquareMillimetresInM2;
}

double SuprafataTamplarieMPBrutTotal(const TObjComanda& item) {
    if (const TPanou* panel = AsPanel(item))
        return AreaWithOwnProfiles(*panel, SuprafataTamplarieMPBrutTotal);
    return item.TotalWidth() * item.TotalHeight() / SquareMillimetresInM2;
}

double SuprafataProfilVizibilMP(const TObjComanda& item) {
    if (const TPanou* panel = AsPanel(item))
        return AreaWithOwnProfiles(*panel, SuprafataProfilVizibilMP);
    return SuprafataTamplarieMP(item) - SuprafataGeamVizibilMP(item);
}

double SuprafataProfilVizibilMPTotal(const TObjComanda& item) {
    if (const TPanou* panel = AsPanel(item))
        return AreaWithOwnProfiles(*panel, SuprafataProfilVizibilMPTotal);
    return SuprafataTamplarieMPTotal(item) - SuprafataGeamVizibilMP(item);
}

double SuprafataGeamVizibilMP(const TObjComanda& item) {
    if (const TPanou* panel = AsPanel(item))
        return SumOfPieces(*panel, SuprafataGeamVizibilMP);
    return SumOver(AsWindow(item).FOchiuri, SuprafataMP_GeamVizibil);
}

double PerimetruGeamVizibilML(const TObjComanda& item) {
    if (const TPanou* panel = AsPanel(item))
        return SumOfPieces(*panel, PerimetruGeamVizibilML);
    return SumOver(AsWindow(item).FOchiuri, PerimetruML_GeamVizibil);
}

void CompleteazaSuprafataSiPerimetruGeam(const TObjComanda& item,
                                         std::vector<TSuprafataTermopan>& list, int nrBuc) {
    if (const TPanou* panel = AsPanel(item)) {
        for (const TFereastraUsa* window : panel->FerestreUsi())
            CompleteazaSuprafataSiPerimetruGeam(*window, list, window->FNrBucati);
        return;
    }
    for (const TOchi* opening : OchiuriCuGeam(AsWindow(item))) {
        TSuprafataTermopan& line = SummaryLineOf(*opening, list);
        line.SuprafataMP += SuprafataMP_GeamVizibil(*opening) * nrBuc;
        line.PerimetruML += PerimetruML_GeamVizibil(*opening) * nrBuc;
    }
}

double SuprafataImbinariMP(const TPanou& panel) {
    return SumOver(panel.ProfileLegatura(), &TProfilLegatura::SuprafataMP);
}

double SuprafataAdausTocMP(const TPanou& panel) {
    return SumOver(panel.PrSup().Liste(), SuprafataMPTotal);
}
