/*
 * Draws the measures of a division in progress over a picture of its window. DeseneazaFerUsa works
 * out a scale and origin that center the window, hands them to the caller's drawing function and
 * then marks the current distance. DeseneazaCote uses a given place and also marks both ends of
 * the mullion. Both turn window coordinates into pixels through PixelOf, so the marks stay aligned
 * with the drawing only if it uses the same place.
 */
#include "engine/operations/create/division_preview.h"

#include "engine/core/engine_base.h"
#include "engine/design/parts/view.h"
#include "engine/model/model_state.h"
#include "foundation/drawing/canvas.h"
#include "foundation/numbers/rounding.h"

namespace {

QPoint PixelOf(const TFereastraUsa& window, const TPreviewPlace& place, const TPointD& point) {
    // Only the horizontal coordinate depends on the side from which the window is viewed. With an
    // origin of 10, 50 of paint width at the left, x at 1000 and a scale of 0.2, the pixel is 10 +
    // 1050 * 0.2 = 220.
    const double x = window.FOVEng.VarDefO().CotaVedereIntExt(window.Width(), point.X);
    return {ClampedInt(place.Origin.X + (TotalLeftPaintWidth(window) + x) * place.Scara),
            ClampedInt(place.Origin.Y + (TotalTopPaintHeight(window) + point.Y) * place.Scara)};
}

void MarkSize(const TImpartNereg& division, TVCLCanvasEml& canvas, const TPreviewPlace& place) {
    const TFereastraUsa& window = *division.FerUsa();
    const TPointD to = division.CurrentAxis();
    TPointD from = division.PreviousAxis();
    // A tcJosAx size is measured from the far edge instead of the previous axis: from the bottom
    // along a vertical reference side, else from the right.
    if (division.TipCota() == tcJosAx)
        from = division.ReferenceSide().PozObligatorieProfilOV() == ppVERTICAL
                   ? TPointD{to.X, window.Height()}
                   : TPointD{window.Width(), to.Y};
    const TVCLPenEml pen = std::exchange(canvas.RARAze, {});
    canvas.RARAze.SetColor(Qt::green);
    canvas.RARAze.SetWidth(6);
    canvas.Line(PixelOf(window, place, from), PixelOf(window, place, to));
    canvas.RARAze = pen;
}

void MarkEnd(TVCLCanvasEml& canvas, const TPreviewPlace& place, const TPointD& end,
             const TLatura& side) {
    const TFereastraUsa& window = *side.ParinteFereastraUsa();
    canvas.RAREziva.SetColor(Qt::yellow);
    for (const TPointD& corner : {side.P1(), side.P2()}) {
        const QString text = QString::number(RotunjesteLaCifra(Distanta(end, corner), -1), 'f', 1);
        // Each label is centered halfway between the end of the mullion and a corner of the side,
        // on the stretch that it measures.
        const QPoint middle = PixelOf(window, place, MijlocSegment(end, corner));
        canvas.TextOut(middle.x() - canvas.TextWidth(text) / 2,
                       middle.y() - canvas.TextHeight(text) / 2, text);
    }
    const QPoint dot = PixelOf(window, place, end);
    canvas.RAREziva.SetColor(Qt::red);
    canvas.Circle(dot.x(), dot.y(), 3);
}

} // namespace

void DeseneazaCote(const TImpartNereg& division, TVCLCanvasEml& canvas,
                   const TPreviewPlace& place) {
    if (!division.HasCurrent())
        return;
    MarkSize(division, canvas, place);
    // The size line above needs no mullion, but the end marks need one that meets a side at both
    // ends.
    const TImpartLat* line = division.ShownLine();
    if (!line || !line->LatInt1 || !line->LatInt2)
        return;
    // The tuple holds copies. MarkEnd changes the canvas tools without restoring them, so they are
    // put back here after both ends.
    const auto tools = std::tuple(canvas.RARAze, canvas.RAREziva, canvas.DAROzer);
    canvas.RARAze = {};
    canvas.RARAze.SetColor(Qt::red);
    canvas.DAROzer.SetColor(Qt::black);
    canvas.DAROzer.SetSize(8);
    MarkEnd(canvas, place, line->P1, *line->LatInt1);
    MarkEnd(canvas, place, line->P2, *line->LatInt2);
    std::tie(canvas.RARAze, canvas.RAREziva, canvas.DAROzer) = tools;
}

void DeseneazaFerUsa(const TImpartNereg& division, TVCLCanvasEml& canvas, const QSize& size,
                     const std::function<void(const TPreviewPlace&)>& drawWindow) {
    const TFereastraUsa* window = division.FerUsa();
    if (!window)
        return;
    constexpr int margins = 10;
    const TPointD whole{window->TotalWidth() + DxfWidth(*window),
                        window->TotalHeight() + DxfHeight(*window)};
    // The tighter direction decides. A 410 by 310 canvas and a 2000 by 1000 drawing give min(0.2,
    // 0.3) = 0.2, and the origin becomes (5, 55).
    const double scale =
        std::min((size.width() - margins) / whole.X, (size.height() - margins) / whole.Y);
    // Written this way, the test also stops a scale that is not a number, besides a canvas no
    // larger than the margins.
    if (!(scale > 0))
        return;
    const TPreviewPlace place{
        {(size.width() - whole.X * scale) / 2, (size.height() - whole.Y * scale) / 2}, scale};
    // The window is drawn first, so that the size line lies on top of it.
    drawWindow(place);
    if (division.HasCurrent())
        MarkSize(division, canvas, place);
}
