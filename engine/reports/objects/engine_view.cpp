/*
 * Ties the report's views to the engine's data: GetData notes the scene's current run, and a view
 * then draws only while that run lasts and the engine is open. The helpers turn report boxes and
 * fonts into the canvas's terms, and EngineReportClasses adds the engine's views to the standard
 * classes.
 */
#include "engine/reports/objects/engine_view.h"

#include "foundation/numbers/rounding.h"
#include "platform/data/field.h"
#include "platform/report/report.h"
#include "platform/report/views/text/text_layout.h"

// A scale of 2 gives 192 DPI, and a tiny one still gives 1. Box is computed from FPixels, which
// has to stay declared before it.
TViewSurface::TViewSurface(const TViewCanvas& canvas, const TReportView& view)
    : FPixels(canvas), Scale(canvas.Scale), DPI(std::max(ClampedInt(canvas.Scale * 96), 1)),
      Box(FPixels.Of(view.Box())), Canvas(canvas.Painter, DPI) {}

void TViewSurface::DrawMissing() {
    const int right = Box.x() + Box.width(), bottom = Box.y() + Box.height();
    Canvas.RARAze.SetColor(QColor(128, 128, 128));
    Canvas.RAREziva.SetStyle(bsClear);
    Canvas.Rectangle(Box.x(), Box.y(), right, bottom);
    Canvas.Line(Box.x(), Box.y(), right, bottom);
    Canvas.Line(Box.x(), bottom, right, Box.y());
}

void TEngineView::GetData(IViewData&) {
    FRun = Scene ? Scene->Run() : 0;
}

void TEngineView::Draw(const TViewCanvas& canvas) const {
    if (Engine())
        TReportView::Draw(canvas);
}

QString TEngineView::BoundText(IViewData& data) const {
    const TField* field = BoundField(data);
    return field && IsTextKind(field->Kind()) ? field->AsString() : QString();
}

int TEngineView::BoundNumber(IViewData& data) const {
    const TField* field = BoundField(data);
    // A missing field counts as one without numbers.
    return field && IsNumberKind(field->Kind()) ? ClampedInt(field->AsFloat()) : -1;
}

TVCLFontEml SurfaceFont(const TReportFont& font) {
    TVCLFontEml converted;
    converted.SetName(InstalledFamily(font.Name));
    converted.SetSize(font.Size());
    converted.SetStyle(TFontStyles::fromInt(font.Style));
    converted.SetColor(TColor(font.Color));
    return converted;
}

TReportClasses EngineReportClasses(const TSharedScene& scene) {
    TReportClasses classes = StandardReportClasses();
    AddItemViewClass(classes, scene);
    AddOpeningViewClasses(classes, scene);
    AddBarViewClasses(classes, scene);
    AddPictureViewClasses(classes, scene);
    return classes;
}
