#pragma once

#include "platform/report/views/view.h"

#include <optional>

/// What one printing of a band gives: copies of its views, which count from its corner.
struct TBandImage {
    struct TItem {
        std::shared_ptr<TReportView> View;
        double Needed = 0; ///< its height before it followed the band's bottom
        bool ReachesBottom = false;
    };

    std::vector<TItem> Items;
    double Height = 0;

    /// Gives the band its height, and with it the views that reach its bottom.
    void SetHeight(double height);
    /// Takes off and answers the part above a height; nothing when no view could stay there. When
    /// forced, a view that begins at the top and can't be divided stays whole.
    std::optional<TBandImage> TakeTop(double height, bool forced);
};

/// Lengths that differ by less are the same.
constexpr double LayoutTolerance = 0.01;

struct TAlignedView {
    TReportView* View;
    QRectF Designed; ///< before its data changed its size; tells who its neighbours are
};

// These move the views of a band in place.

/// Sets the sides of those that have an Align.
void AlignAcross(std::vector<TAlignedView> views, double width);
/// Gives each view its new height, and moves down those below one that grew.
void GrowAndShift(const std::vector<TReportView*>& views, const std::vector<double>& heights);
