#pragma once

#include "platform/report/template/report_template.h"

#include <list>

/// A data band with the bands that belong to it.
struct TDataPlan {
    struct TGroup {
        TReportBand* Header = nullptr;
        TReportBand* Footer = nullptr;
    };

    TReportBand* Band = nullptr;
    std::vector<TReportBand*> Headers;
    std::vector<TGroup> Groups; ///< the outermost first
    TReportBand* Footer = nullptr;
    std::list<TDataPlan> Details;
};

/// What a page's bands are to each other, which only their order tells.
struct TPagePlan {
    explicit TPagePlan(TReportPage& page);

    TReportBand* Band(TBandKind kind) const; ///< the first of its kind, or null
    /// The data band that it is, or whose header or footer it is; null for others.
    TReportBand* DataBandOf(const TReportBand& band) const;

    TReportPage& Page;
    std::vector<TReportBand*> Bands; ///< from the top down
    std::list<TDataPlan> Masters;
};
