#pragma once

#include "platform/report/views/view.h"

/// A finished sheet: a value that reads no dataset and needs no report. Copies share the views.
struct TPreparedPage {
    QSizeF Size; ///< in report units
    /// In the order of painting; they count from the sheet's corner.
    std::vector<std::shared_ptr<const TReportView>> Views;
};
using TPreparedPages = std::vector<TPreparedPage>;

/// The name of the view that stands for a sheet's own colour and picture.
constexpr char PageBackgroundName[] = "_pagebackground";

bool IsShown(const TReportView& view, TViewVisibility where);

// The painter counts in the device's pixels from the sheet's corner, so many for a report unit.
void PaintView(QPainter& painter, const TReportView& view, double scale);
void PaintPage(QPainter& painter, const TPreparedPage& page, double scale, TViewVisibility where);
