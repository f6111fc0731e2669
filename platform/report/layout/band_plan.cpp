/*
 * Works out from the vertical order of a page's bands which headers, groups, footers and details
 * belong to which data band. The constructor goes from the top down, gathers headers until a data
 * band takes them, and keeps a stack of data bands that are still open for details and footers.
 * The lookups afterwards only read the finished plan.
 */
#include "platform/report/layout/band_plan.h"

namespace {

/// Gives the footer to the innermost open group that has none, and closes the details within it.
void CloseGroupWith(TReportBand* footer, std::vector<TDataPlan*>& open) {
    for (size_t depth = open.size(); depth > 0; --depth) {
        std::vector<TDataPlan::TGroup>& groups = open[depth - 1]->Groups;
        // Groups stand outermost first, so the search runs backwards: of two open groups, the
        // inner one gets the first footer and the outer one the second.
        const auto group = std::find_if(groups.rbegin(), groups.rend(),
                                        [](const auto& own) { return !own.Footer; });
        if (group != groups.rend()) {
            group->Footer = footer;
            // The group's own data band stays open, so footers of its outer groups can still
            // follow.
            open.resize(depth);
            return;
        }
    }
}

TReportBand* DataBandAmong(const std::list<TDataPlan>& plans, const TReportBand* band) {
    for (const TDataPlan& plan : plans) {
        const auto holdsIt = [&](const auto& group) {
            return group.Header == band || group.Footer == band;
        };
        if (plan.Band == band || plan.Footer == band ||
            std::ranges::count(plan.Headers, band) > 0 || std::ranges::any_of(plan.Groups, holdsIt))
            return plan.Band;
        if (TReportBand* found = DataBandAmong(plan.Details, band))
            return found;
    }
    return nullptr;
}

} // namespace

TPagePlan::TPagePlan(TReportPage& page) : Page(page), Bands(page.Own<TReportBand>()) {
    std::erase_if(Bands, [](const TReportBand* band) { return band->Vertical; });
    // Bands with the same Top keep their order in the template.
    std::ranges::stable_sort(Bands, {}, &TReportBand::Top);
    TDataPlan next;
    std::vector<TDataPlan*> open;
    for (TReportBand* band : Bands) {
        if (band->Kind == TBandKind::Header) {
            next.Headers.push_back(band);
        } else if (band->Kind == TBandKind::GroupHeader) {
            next.Groups.push_back({band});
        } else if (band->Kind == TBandKind::Data) {
            // A band of level 2 after one of level 1 becomes its detail; another of level 2
            // replaces the first as a sibling, and one of level 1 closes both and starts a new
            // master.
            while (!open.empty() && open.back()->Band->Level >= band->Level)
                open.pop_back();
            next.Band = band;
            std::list<TDataPlan>& siblings = open.empty() ? Masters : open.back()->Details;
            // A list doesn't move its elements when it grows, so the pointers in the stack stay
            // valid. The exchange leaves next empty for the following data band.
            open.push_back(&siblings.emplace_back(std::exchange(next, {})));
        } else if (band->Kind == TBandKind::GroupFooter) {
            CloseGroupWith(band, open);
        } else if (band->Kind == TBandKind::Footer && !open.empty()) {
            // The footer closes its band, so a second footer goes to the band outside it.
            open.back()->Footer = band;
            open.pop_back();
        }
    }
}

TReportBand* TPagePlan::Band(TBandKind kind) const {
    const auto found = std::ranges::find(Bands, kind, &TReportBand::Kind);
    return found == Bands.end() ? nullptr : *found;
}

TReportBand* TPagePlan::DataBandOf(const TReportBand& band) const {
    return DataBandAmong(Masters, &band);
}
