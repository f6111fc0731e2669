#include "engine/drawing/paper/sheet.h"

#include "engine/design/parts/view.h"
#include "engine/model/additions.h"
#include "engine/model/item.h"
#include "foundation/numbers/rounding.h"

#include <numbers>

namespace {

/// Further out than any canvas reaches, and near enough for a painter.
constexpr double FarthestPixel = 1e6;

QPoint WholePixel(const TPointD& pixel) {
    return {ClampedInt(pixel.X), ClampedInt(pixel.Y)};
}

double Bounded(double pixel) {
    return std::isnan(pixel) ? 0 : std::clamp(pixel, -FarthestPixel, FarthestPixel);
}

} // namespace

TSheet::TSheet(const TObjComanda& item, const TDrawingView& view)
    : Engine(item.FOVEng), State(Engine.VarDefO()), Definitions(Engine.DefRapoarte()),
      Canvas(view.Suprafata), Order(item.ParinteComanda()), PaperMM(view.PaperMM()),
      Zoom(view.Zoom()), FView(view), FMirrorWidth(item.TotalWidth()) {
    State.swDesenVedereDinInterior = DesenVedereInterior(item, wsGlobalSettings);
}

TSheet TSheet::OfOutline(const TObjComanda& item, const TDrawingView& view) {
    TSheet sheet(item, view);
    const TPointD aside{DxfWidth(item) + item.PrSup().C_TotalExtStPrivitor(),
                        DxfHeight(item) + item.PrSup().FC_TotalExtSus};
    sheet.FView.Dep = view.Dep + aside.Zoom(sheet.Zoom, sheet.Zoom);
    sheet.FMirrorWidth = item.Width();
    return sheet;
}

TSheet TSheet::OfPart(const TObjComanda& item, const TDrawingView& view, const TBounds& box) {
    TSheet sheet(item, view);
    sheet.FView.Dep = view.Dep - TPointD{box.XMin, box.YMin}.Zoom(sheet.Zoom, sheet.Zoom);
    sheet.FMirrorWidth = box.XMin + box.XMax;
    return sheet;
}

// From millimetres to pixels

double TSheet::Snapped(double pixel) const {
    return Canvas.Painter() ? ClampedInt(Bounded(pixel)) : Bounded(pixel);
}

TPointD TSheet::Exact(const TPointD& point) const {
    return {Bounded(FView.Dep.X + Zoom * State.CotaVedereIntExt(FMirrorWidth, point.X)),
            Bounded(FView.Dep.Y + Zoom * point.Y)};
}

double TSheet::X(double x) const {
    return Snapped(Exact({x, 0}).X);
}

double TSheet::Y(double y) const {
    return Snapped(FView.Dep.Y + Zoom * y);
}

QPoint TSheet::Pixel(const TPointD& point) const {
    return WholePixel(Exact(point));
}

void TSheet::AppendEdge(std::vector<TPointD>& pixels, TEdge edge) const {
    const TPointD centre = edge.Circle.Centru();
    if (edge.IsArc()) // a bar that is cut square beside an arch may end on another radius
        for (TPointD* end : {&edge.From, &edge.To})
            *end = PunctPeDreaptaLaDistanta(centre, *end, edge.Circle.r);
    pixels.push_back(At(edge.From));
    if (edge.IsArc()) {
        const double turn =
            UnghiSegmentCuAxaX(centre, edge.To) - UnghiSegmentCuAxaX(centre, edge.From);
        const double sweep = std::numbers::pi / 180 *
                             (edge.Clockwise ? NormalizedAngle(turn) : -NormalizedAngle(-turn));
        // So many chords stay within a tenth of a pixel of the arc.
        const int chords = std::clamp(
            ClampedInt(std::abs(sweep) * std::sqrt(edge.Circle.r * Zoom / 0.8)) + 1, 1, 360);
        for (int i = 1; i < chords; ++i)
            pixels.push_back(Exact(RotestePunct(edge.From, centre, sweep * i / chords)));
    }
    pixels.push_back(At(edge.To));
}

std::vector<TPointD> TSheet::Trace(const TContour& contour) const {
    std::vector<TPointD> pixels;
    for (const TEdge& edge : contour)
        AppendEdge(pixels, edge);
    pixels.erase(std::unique(pixels.begin(), pixels.end()), pixels.end());
    return pixels;
}

// Tools

int TSheet::LineWidth(const TDrawingOptions& options) const {
    if (State.PDF_PrintOptimized && State.PDF_Transparency)
        return 3;
    return options.Color ? 1 : std::max(ClampedInt(PaperMM * options.GrosimeLinii), 1);
}

void TSheet::SetPen(TColor colour, int width, TPenStyle style) const {
    Canvas.RARAze.SetColor(State.ColorTrs(colour));
    Canvas.RARAze.SetWidth(width);
    Canvas.RARAze.SetStyle(style);
}

void TSheet::SetBrush(TColor colour, TBrushStyle style) const {
    Canvas.ResetBrushBitmap();
    Canvas.RAREziva.SetColor(State.ColorTrs(colour));
    Canvas.RAREziva.SetStyle(style);
}

int TSheet::FontSize(double points) const {
    return std::max(ClampedInt(Canvas.FontSizeMul(points)), 1);
}

void TSheet::SetFont(double points, TFontStyles style, TColor colour) const {
    Canvas.DAROzer.SetName(Definitions.FontImplicit.GetName());
    Canvas.DAROzer.SetSize(FontSize(points));
    Canvas.DAROzer.SetStyle(style);
    Canvas.DAROzer.SetColor(State.ColorTrs(colour));
    Canvas.SetTextAlign(taLeft);
}

void TSheet::SetDefaultFont() const {
    SetFont(Definitions.FontImplicit.GetSize(), Definitions.FontImplicit.GetStyle());
}

// Figures

void TSheet::Path(const std::vector<TPointD>& points) const {
    for (size_t i = 1; i < points.size(); ++i)
        Line(points[i - 1], points[i]);
}

void TSheet::Edge(const TEdge& edge) const {
    const double radius = edge.Circle.r * Zoom;
    // The canvas puts an arc's centre on a whole pixel, so chords fit their neighbours better. But
    // they would break a dotted line's pattern, and a CAD program wants the arc.
    const bool asArc =
        edge.IsArc() && radius < FarthestPixel / 2 &&
        (!Canvas.Painter() || (Canvas.RARAze.GetStyle() != psSolid && radius < 4000));
    if (!asArc) {
        const std::vector<TPointD> pixels = Trace({edge});
        for (size_t i = 1; i < pixels.size(); ++i)
            Canvas.Line(pixels[i - 1].X, pixels[i - 1].Y, pixels[i].X, pixels[i].Y);
        return;
    }
    const TPointD centre = Exact(edge.Circle.Centru());
    const auto towards = [&](const TPointD& end) { // from afar, whole pixels tell the angle well
        return WholePixel(PunctPeDreaptaLaDistanta(centre, Exact(end), FarthestPixel));
    };
    const TEdge against = edge.Clockwise == FromInside() ? edge.Reversed() : edge;
    const TPointD reach{radius, radius};
    Canvas.Arc(QRect(WholePixel(centre - reach), WholePixel(centre + reach)), towards(against.From),
               towards(against.To), {centre.X, centre.Y, radius});
}

void TSheet::Polygon(std::vector<TPointD> corners) const {
    for (TPointD& corner : corners)
        corner = At(corner);
    Canvas.PolygonF(corners);
}

void TSheet::Box(const TBounds& box) const {
    Polygon(
        {{box.XMin, box.YMin}, {box.XMax, box.YMin}, {box.XMax, box.YMax}, {box.XMin, box.YMax}});
}

void TSheet::Figure(const TContour& contour) const {
    if (Canvas.Painter() || std::ranges::none_of(contour, &TEdge::IsArc)) {
        Canvas.PolygonF(Trace(contour));
        return;
    }
    TPointD end = contour.back().To;
    for (const TEdge& edge : contour) {
        if (!end.SimilarTo(edge.From, 0.001))
            Line(end, edge.From);
        Edge(edge);
        end = edge.To;
    }
}

// In pixels

void TSheet::Stroke(const TPointD& from, const TPointD& to) const {
    Canvas.Line(Snapped(from.X), Snapped(from.Y), Snapped(to.X), Snapped(to.Y));
}

void TSheet::Frame(const TBounds& box, int margin) const {
    const double left = LeftOf(box) - margin, right = RightOf(box) + margin;
    const double top = Y(box.YMin) - margin, bottom = Y(box.YMax) + margin;
    Canvas.PolygonF({{left, top}, {right, top}, {right, bottom}, {left, bottom}});
}

void TSheet::Write(const TPointD& topLeft, const QString& text) const {
    Canvas.TextOut(ClampedInt(topLeft.X), ClampedInt(topLeft.Y), text);
}

void TSheet::WriteCentred(const TPointD& middle, const QString& text) const {
    Write(middle - SizeOf(text).Zoom(0.5, 0.5), text);
}

TPointD TSheet::SizeOf(const QString& text) const {
    return {double(Canvas.TextWidth(text)), double(Canvas.TextHeight(text))};
}

TKeptTools::~TKeptTools() {
    FCanvas.RARAze = FPen;
    FCanvas.RAREziva = FBrush;
    FCanvas.DAROzer = FFont;
    FCanvas.ResetBrushBitmap();
}
