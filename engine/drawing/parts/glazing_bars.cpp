/*
 * Draws glazing bars, the mark on a picked or selected one, and the dimensions by which the
 * selected bar can be edited. CornersOfBar turns a bar's measures into four corners in the window,
 * and both the fill and the mark are built on them. The dimension rows are drawn on the sheet and,
 * if the caller gives a list, also offered as edits that carry the opening's number. Level and
 * upright bars share the same code, with the axes swapped.
 */
#include "engine/model/glazing_bars.h"

#include "engine/drawing/paper/dimension_row.h"
#include "engine/drawing/parts/parts.h"
#include "foundation/numbers/rounding.h"

namespace {

/// In the window. An end that stands back is square, the others follow the outline.
std::vector<TPointD> CornersOfBar(const TSprosuri& bars, const TSpros& bar) {
    // Both corners of an end that stands back get the same place, which makes it square: with
    // Int1T at 0 and Marg1 of 50, both lie at 50. Otherwise each corner keeps its own meeting
    // point with the outline.
    const auto end1 = [&](double edge) { return bar.Marg1 > 0 ? bar.Int1T + bar.Marg1 : edge; };
    const auto end2 = [&](double edge) { return bar.Marg2 > 0 ? bar.Int2T - bar.Marg2 : edge; };
    // Left as seen along the bar from its start: upwards for a level bar, towards greater X for an
    // upright one, as Y grows downwards. FC_Total is half of the bar's width.
    const double toLeftEdge = bar.Oriz ? -bars.FC_Total : bars.FC_Total;
    const auto corner = [&](double along, double across) {
        const TPointD inLight =
            bar.Oriz ? TPointD{along, bar.CotaT + across} : TPointD{bar.CotaT + across, along};
        return TPointD{bars.FMarginiT.XMin, bars.FMarginiT.YMin} + inLight;
    };
    // The order goes round the bar. The first two corners are one long edge and the last two the
    // other, which DeseneazaSpros needs to find the middle.
    return {corner(end1(bar.Int1StT), toLeftEdge), corner(end2(bar.Int2StT), toLeftEdge),
            corner(end2(bar.Int2DrT), -toLeftEdge), corner(end1(bar.Int1DrT), -toLeftEdge)};
}

/// Across the bar: the way in which it will move.
void DrawDoubleArrow(const TPointD& middle, bool isLevelBar, double unit, const TSheet& sheet) {
    // Swapping the two measures turns the same arrow for either direction. With a unit of 10 it is
    // 160 mm long.
    const auto at = [&](double along, double across) {
        return middle +
               (isLevelBar ? TPointD{along, across} : TPointD{across, along}).Zoom(unit, unit);
    };
    sheet.Canvas.RARAze.SetWidth(2);
    sheet.Line(at(0, -8), at(0, 8));
    for (const double way : {-1, 1})
        sheet.Path({at(1, 5 * way), at(0, 8 * way), at(-1, 5 * way)});
}

/// The nearest bar of the same direction on one side (−1 or 1); −1 without one.
int NeighbourOfBar(const TSprosuri& bars, const TSpros& bar, int side) {
    // Multiplying by the side makes distances on the wanted side positive. For a bar at 500 and
    // side -1, bars at 200 and 400 give 300 and 100, so the one at 400 is taken. The bar itself,
    // and any at the same place, give 0 and are passed over.
    int nearest = -1;
    const auto distance = [&](int index) { return side * (bars.FItem[index].CotaT - bar.CotaT); };
    for (int index = 0; index < bars.Count(); ++index)
        if (bars.FItem[index].Oriz == bar.Oriz && distance(index) > 0 &&
            (nearest < 0 || distance(index) < distance(nearest)))
            nearest = index;
    return nearest;
}

} // namespace

void DeseneazaSpros(const TSprosuri& bars, int index, const TSheet& sheet, TBarMark mark,
                    bool inColour) {
    // An index out of range draws nothing, so callers needn't test it.
    if (!bars.ItemIndexInRange(index))
        return;
    const TSpros& bar = bars.FItem[index];
    const std::vector<TPointD> corners = CornersOfBar(bars, bar);
    const TCuloare& face = sheet.FromInside() ? bars.FCuloareInt : bars.FCuloareExt;
    // Keeps the canvas's line width, which must therefore still be the caller's when the next bar
    // is drawn.
    sheet.SetPen(Ink::Black, sheet.Canvas.RARAze.GetWidth());
    sheet.SetBrush(inColour ? face.RGB : Ink::White);
    sheet.Polygon(corners);
    if (mark == TBarMark::None)
        return;

    // Gives back what the mark changes, above all the width of 2 that the arrow sets, which the
    // next bar would otherwise take over. The pen and brush of the bar itself stay on the canvas.
    const TKeptTools kept(sheet.Canvas);
    const TColor colour = Ink::SelectionOn(bars.FCuloareInt.RGB);
    const TPointD middle =
        MijlocSegment(MijlocSegment(corners[0], corners[1]), MijlocSegment(corners[2], corners[3]));
    // One pixel in millimetres: 5 at a zoom of 0.2. Each corner moves that far from the middle
    // along both axes, so the mark runs around the bar and not on its edge.
    const double pixel = 1 / sheet.Zoom;
    std::vector<TPointD> around;
    for (const TPointD& corner : corners)
        around.push_back(corner + TPointD{std::copysign(pixel, corner.X - middle.X),
                                          std::copysign(pixel, corner.Y - middle.Y)});
    sheet.SetPen(colour);
    sheet.ClearBrush();
    sheet.Polygon(around);
    if (mark == TBarMark::FirstPicked)
        DrawDoubleArrow(middle, bar.Oriz, bars.FC_Total, sheet);
    if (mark == TBarMark::SecondPicked) {
        sheet.SetBrush(colour);
        // The canvas counts in pixels, so the middle and the size are converted here, unlike in
        // the sheet's own figures.
        sheet.Canvas.Circle(sheet.X(middle.X), sheet.Y(middle.Y), 2 * bars.FC_Total * sheet.Zoom);
    }
}

void DeseneazaSprosuri(const TSprosuri& bars, const TSheet& sheet, bool marksSelected,
                       bool inColour) {
    for (int index = 0; index < bars.Count(); ++index) {
        const bool isMarked = marksSelected && index == bars.FNrSprosSel;
        DeseneazaSpros(bars, index, sheet, isMarked ? TBarMark::Selected : TBarMark::None,
                       inColour);
    }
}

void DeseneazaCoteSprosSel(const TSprosuri& bars, const TSheet& sheet, TListaEditCote* edits) {
    using enum TEditKind;
    // Without a selected bar there is nothing to measure, and the list of edits stays as it is.
    if (!bars.ItemIndexInRange(bars.FNrSprosSel))
        return;
    const TSpros& bar = bars.FItem[bars.FNrSprosSel];
    const TBounds& light = bars.FMarginiT;
    const auto below = [&](double distance) {
        return TDimensionRow::Below(sheet, light, distance);
    };
    const auto beside = [&](double distance) {
        return TDimensionRow::Beside(sheet, light, distance);
    };
    // Makes an edit for a stretch of a row, with its value as a whole number. Tag holds the
    // neighbouring bar's index, or -1 where no other bar is concerned. Without a list the
    // dimensions are still drawn.
    const auto offer = [&](const TDimensionRow& row, TEditKind kind, double from, double to,
                           int other = -1) {
        TEditCota edit = row.Edit(kind, from, to);
        edit.Value = ClampedInt(edit.Value);
        edit.NrOchi = bars.FParinteOchi->FNrOchi;
        edit.Tag = other;
        if (edits)
            edits->Add(edit);
    };
    // These tools aren't given back, so the caller finds them changed.
    sheet.SetPen(Ink::Red);
    sheet.SetBrush(Ink::White);
    sheet.SetDefaultFont();
    const std::pair xs(light.XMin, light.XMax), ys(light.YMin, light.YMax);

    // Along the bar. Its ends count in the shape that it is laid on.
    const auto [start, end] = bar.Oriz ? xs : ys;
    // Int1, Int2 and the ends count from FMargini, while the row spans FMarginiT. With
    // FMargini.XMin at 10, an end at 50 is ticked at 60; the light's corner as origin would shift
    // the ticks.
    const double origin = bar.Oriz ? bars.FMargini.XMin : bars.FMargini.YMin;
    const TDimensionRow length = bar.Oriz ? below(4.5) : beside(6.5);
    length.Span(start, end);
    for (const double place : {bar.Int1, bar.Capat1(), bar.Capat2(), bar.Int2})
        length.Tick(origin + place);
    length.Label(origin + bar.Capat1(), origin + bar.Capat2(),
                 sheet.Definitions.DimToText(bar.Capat2() - bar.Capat1(), 0));
    offer(length, SprosMarg1, origin + bar.Int1, origin + bar.Capat1());
    offer(length, SprosMarg2, origin + bar.Capat2(), origin + bar.Int2);
    (bar.Oriz ? below(8.5) : beside(15.5)).Measure(start, end, 0);

    // And across it.
    const auto [first, last] = bar.Oriz ? ys : xs;
    // Unlike the ends, CotaT counts from the light, so no other origin is needed here.
    const double axis = first + bar.CotaT;
    const TDimensionRow spacing = bar.Oriz ? beside(6.5) : below(4.5);
    for (const auto& [side, kind] : {std::pair(-1, SprosCota1Sp), std::pair(1, SprosCota2Sp)})
        if (const int other = NeighbourOfBar(bars, bar, side); other >= 0) {
            // A side without a neighbour gets neither a line nor an edit. The neighbour's index
            // goes along as Tag, so that the edit tells which bar the gap is measured to.
            const TChain gap(axis, first + bars.FItem[other].CotaT);
            spacing.Lines(gap);
            offer(spacing, kind, gap.From(), gap.To(), other);
        }
    const TDimensionRow position = bar.Oriz ? beside(15.5) : below(9.5);
    position.Span(first, last);
    position.Tick(axis);
    // The same axis can be set from either edge: in a light from 0 to 1000, a bar at 300 offers
    // 300 and 700.
    offer(position, SprosCota, first, axis);
    offer(position, SprosCota2, axis, last);
    (bar.Oriz ? beside(23.5) : below(14.5)).Measure(first, last, 0);
}
