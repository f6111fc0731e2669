#include "engine/core/settings/settings.h"
#include "engine/drawing/marks/marks.h"
#include "engine/drawing/paper/dimension_row.h"
#include "engine/drawing/paper/fills.h"
#include "engine/drawing/parts/parts.h"

namespace {

/// So many pixels outside a side.
TEdge BesideSide(const TLatura& side, double pixels, const TSheet& sheet) {
    const double distance = pixels / sheet.Zoom;
    TEdge edge = EdgeAt(side, cp0);
    if (!edge.IsArc()) {
        std::tie(edge.From, edge.To) = ParalelaLaDistantaInvers(edge.From, edge.To, distance);
        return edge;
    }
    edge.Circle.r += side.FDirBolta * distance;
    edge.From = PunctPeDreaptaLaDistanta(edge.Circle.Centru(), edge.From, edge.Circle.r);
    edge.To = PunctPeDreaptaLaDistanta(edge.Circle.Centru(), edge.To, edge.Circle.r);
    return edge;
}

void MarkSide(const TLatura& side, const TSheet& sheet) {
    sheet.Edge(BesideSide(side, 1, sheet));
    if (!sheet.State.swSelectiePlusPunctat)
        return;
    const TKeptTools kept(sheet.Canvas);
    sheet.Canvas.RARAze.SetStyle(psDot);
    sheet.Edge(BesideSide(side, 2.1, sheet));
}

/// With a disc where it starts.
void MarkSelectedSide(const TLatura& side, const TSheet& sheet) {
    sheet.SetPen(Ink::Blue, 3);
    MarkSide(side, sheet);
    sheet.SetPen(Ink::Black);
    sheet.SetBrush(Ink::Blue);
    sheet.Canvas.Circle(sheet.X(side.FX), sheet.Y(side.FY),
                        std::min(std::ceil(sheet.Canvas.CanvasDPI() * 4 / 96.0), 10.0));
}

void OfferProfiles(const TOchi& opening, const TSheet& sheet, TListaEditCote& edits) {
    if (!sheet.State.swDesenEditareAvansata ||
        !sheet.Engine.SetariOV().SetariDiverse_cbxPermiteSchimbProfile)
        return;
    for (const TLatura* side : opening.FFormaNereg->Laturi())
        edits.Add(
            {.Kind = TEditKind::Profil,
             .Place = sheet.Pixel(side->CalculeazaPunctPeMijlocBolta(-side->FProfil.C_Total / 2)),
             .NrOchi = opening.FNrOchi,
             .Tag = side->NrLatura(),
             .Text = side->FProfil.Cod});
}

} // namespace

void DeseneazaSelectie(const TOchi& opening, const TSheet& sheet, TColor colour, int penWidth) {
    const TOchi* holder = opening.HolderOfSash();
    if (EsteCuloareRosiatica(colour))
        colour = Ink::SelectionOn(SeenColour(sheet, opening.ProfilSus()));
    sheet.SetPen(colour, penWidth, !holder || OpensTowardsViewer(*holder, sheet) ? psSolid : psDot);
    sheet.ClearBrush();
    if (!opening.FFormaNereg) {
        sheet.Frame(BoxAt(opening, cp0), 1);
        return;
    }
    for (const TLatura* side : opening.FFormaNereg->Laturi())
        MarkSide(*side, sheet);
}

void MarkSelectedOpenings(const TFereastraUsa& window, const TSheet& sheet,
                          const TDrawingOptions& options) {
    const std::vector<int>& others = window.FSelection.OchiuriSel;
    if (const TOchi* opening = window.OchiSelectat()) {
        DeseneazaSelectie(*opening, sheet, Ink::Red, 1);
        const TFormaNereg* shape = opening->FormaNereg();
        if (shape && options.EditProfile)
            OfferProfiles(*opening, sheet, *options.EditProfile);
        if (shape && shape->FLaturaSelectata && others.empty() && sheet.State.swDesenLaturaSel)
            MarkSelectedSide(*shape->FLaturaSelectata, sheet);
    }
    for (const int number : others)
        if (const TOchi* opening = window.OchiDupaNr(number))
            DeseneazaSelectie(*opening, sheet, Ink::Red, 1);
}

void DeseneazaCoteOchiSelectat(const TFereastraUsa& window, const TSheet& sheet,
                               TListaEditCote& edits) {
    sheet.SetDefaultFont();
    edits.SeteazaFont(sheet.Canvas.DAROzer);
    const TOchi* opening = window.OchiSelectat();
    if (!opening)
        return;
    const TBounds total = TotalBox(window);
    const TBounds outer = BoxAt(*opening, cp0), inner = BoxAt(*opening, cpTotal);
    const double floor = window.Toc()->Bottom();
    const auto below = [&](double distance) {
        return TDimensionRow::Below(sheet, total, distance);
    };
    const auto beside = [&](double distance) {
        return TDimensionRow::Beside(sheet, total, distance);
    };

    sheet.SetPen(Ink::Grey, 1, psDot);
    for (const double x : {inner.XMin, inner.XMax})
        sheet.Stroke(sheet.At({x, inner.YMax}), below(13).At(x));
    for (const auto& [y, reach] :
         {std::pair(inner.YMin, 27), {inner.YMax, 27}, {outer.YMin, 51}, {floor, 51}})
        sheet.Stroke({sheet.RightOf(inner), sheet.Y(y)}, beside(reach).At(y));

    sheet.SetPen(Ink::Blue);
    const auto offer = [&](const TDimensionRow& row, TEditKind kind, const TChain& span,
                           double size, double least) {
        row.Lines(span);
        TEditCota edit = row.Edit(kind, span.From(), span.To());
        edit.NrOchi = opening->FNrOchi;
        edit.MaxNumberOfDigits = 1;
        edit.CotaDiferenta = edit.Value - size;
        edit.CotaMinima = least;
        edits.Add(edit);
    };
    using enum TEditKind;
    const double width = outer.XMax - outer.XMin, height = outer.YMax - outer.YMin;
    const double barsAcross = width - (inner.XMax - inner.XMin);
    const double barsDown = height - (inner.YMax - inner.YMin);
    offer(below(14.5), WidthOchiSel, {inner.XMin, inner.XMax}, width, 0);
    offer(below(19.5), WidthOchiSel, {outer.XMin, outer.XMax}, width, barsAcross);
    offer(beside(28.5), HeightOchiSel, {inner.YMin, inner.YMax}, height, 0);
    offer(beside(40.5), HeightOchiSel, {outer.YMin, outer.YMax}, height, barsDown);
    offer(beside(52.5), HeightOchiSel, {outer.YMin, floor}, height, barsDown);
}
