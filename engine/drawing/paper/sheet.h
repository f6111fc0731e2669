#pragma once

#include "engine/core/engine_base.h"
#include "engine/core/report_definitions.h"
#include "engine/drawing/view.h"
#include "engine/model/model_state.h"
#include "foundation/drawing/canvas.h"
#include "foundation/geometry/arcs.h"

namespace Ink {
inline constexpr TColor Black = 0x000000;
inline constexpr TColor White = 0xFFFFFF;
inline constexpr TColor Grey = 0x808080;
inline constexpr TColor Silver = 0xC0C0C0;
inline constexpr TColor Red = 0x0000FF;
inline constexpr TColor Green = 0x00FF00;
inline constexpr TColor Blue = 0xFF0000;
inline constexpr TColor Yellow = 0x00FFFF;
inline constexpr TColor Magenta = 0xFF00FF;
inline constexpr TColor Purple = 0x800080;

/// What marks something of this colour as selected.
inline TColor SelectionOn(TColor colour) {
    return EsteCuloareRosiatica(colour) ? Blue : Red;
}
} // namespace Ink

/// A piece of an outline: straight, or an arc where it has a circle.
struct TEdge {
    TPointD From;
    TPointD To;
    TCerc Circle = {};
    bool Clockwise = true; ///< seen from inside

    bool IsArc() const { return Circle.r > 0; }
    TEdge Reversed() const { return {To, From, Circle, !Clockwise}; }
};

/// Closed; straight lines bridge what lies between its edges.
using TContour = std::vector<TEdge>;

inline TPointD MiddleOf(const TBounds& box) {
    return {(box.XMin + box.XMax) / 2, (box.YMin + box.YMax) / 2};
}

/// A view that is drawn on in an item's millimetres. It mirrors them for the view from outside and
/// fades the colours, so that what draws on it needs to know of neither. Points come to whole
/// pixels, except in a DXF document.
class TSheet {
public:
    /// For all of the item, from the view's corner. Notes in the engine from where it is seen.
    TSheet(const TObjComanda& item, const TDrawingView& view);
    /// For the item's outline, which its sections and additional profiles push aside.
    static TSheet OfOutline(const TObjComanda& item, const TDrawingView& view);
    /// For a part by itself: the corner of its box comes to the view's.
    static TSheet OfPart(const TObjComanda& item, const TDrawingView& view, const TBounds& box);

    TOVEngineBase& Engine;
    TVariabile_DefOchiuri& State;
    const TDefinitiiRapoarte& Definitions;
    TVCLCanvasEml& Canvas;
    TComandaCFU* const Order; ///< has the pictures; may be null
    const double PaperMM;     ///< in pixels
    const double Zoom;
    bool GlassIsPainted = false; ///< before what is seen through it

    bool FromInside() const { return State.swDesenVedereDinInterior; }
    const TDrawingView& View() const { return FView; } ///< with this sheet's origin

    // From millimetres to pixels
    double X(double x) const;
    double Y(double y) const;
    TPointD At(const TPointD& point) const { return {X(point.X), Y(point.Y)}; }
    QPoint Pixel(const TPointD& point) const;
    double LeftOf(const TBounds& box) const { return std::min(X(box.XMin), X(box.XMax)); }
    double RightOf(const TBounds& box) const { return std::max(X(box.XMin), X(box.XMax)); }
    std::vector<TPointD> Trace(const TContour& contour) const; ///< its arcs as short chords

    // Tools
    int LineWidth(const TDrawingOptions& options) const;
    void SetPen(TColor colour, int width = 1, TPenStyle style = psSolid) const;
    void SetBrush(TColor colour, TBrushStyle style = bsSolid) const;
    void ClearPen() const { Canvas.RARAze.SetStyle(psClear); }
    void ClearBrush() const { SetBrush(Ink::White, bsClear); }
    int FontSize(double points) const; ///< as the canvas needs it
    void SetFont(double points, TFontStyles style = {}, TColor colour = Ink::Black) const;
    void SetDefaultFont() const;

    // Figures, in millimetres
    void Line(const TPointD& from, const TPointD& to) const { Stroke(At(from), At(to)); }
    void Path(const std::vector<TPointD>& points) const;
    void Edge(const TEdge& edge) const;
    void Polygon(std::vector<TPointD> corners) const;
    void Box(const TBounds& box) const;
    void Figure(const TContour& contour) const;

    // And in pixels
    void Stroke(const TPointD& from, const TPointD& to) const;
    void Frame(const TBounds& box, int margin) const; ///< so many pixels around millimetres
    void Write(const TPointD& topLeft, const QString& text) const;
    void WriteCentred(const TPointD& middle, const QString& text) const;
    TPointD SizeOf(const QString& text) const;

private:
    double Snapped(double pixel) const;
    TPointD Exact(const TPointD& point) const;
    void AppendEdge(std::vector<TPointD>& pixels, TEdge edge) const;

    TDrawingView FView;
    double FMirrorWidth;
};

/// Gives a canvas its pen, brush and font back at the end of a scope.
class TKeptTools {
public:
    explicit TKeptTools(TVCLCanvasEml& canvas)
        : FCanvas(canvas), FPen(canvas.RARAze), FBrush(canvas.RAREziva), FFont(canvas.DAROzer) {}
    ~TKeptTools();
    TKeptTools(const TKeptTools&) = delete;
    TKeptTools& operator=(const TKeptTools&) = delete;

private:
    TVCLCanvasEml& FCanvas;
    TVCLPenEml FPen;
    TVCLBrushEml FBrush;
    TVCLFontEml FFont;
};
