/*
 * Paints the views of a finished page in their stored order, each at the given scale and with the
 * painter's state restored after it, so that no view affects the next.
 */
#include "platform/report/views/prepared_page.h"

#include <QPainter>
#include <QScopeGuard>

bool IsShown(const TReportView& view, TViewVisibility where) {
    // A view that isn't printable can still appear in the preview.
    return (view.Visibility & where) && (view.Printable || where == InPreview);
}

void PaintView(QPainter& painter, const TReportView& view, double scale) {
    painter.save();
    const auto restore = qScopeGuard([&] { painter.restore(); });
    painter.setRenderHints(QPainter::Antialiasing | QPainter::TextAntialiasing |
                           QPainter::SmoothPixmapTransform);
    painter.scale(scale, scale);
    view.Draw({painter, scale});
}

void PaintPage(QPainter& painter, const TPreparedPage& page, double scale, TViewVisibility where) {
    for (const auto& view : page.Views) {
        if (IsShown(*view, where))
            PaintView(painter, *view, scale);
    }
}
