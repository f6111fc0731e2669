/*
 * Draws one sash or pane by itself, with its labels and dimensions. The public functions find the
 * part, return quietly if it isn't there, and lay a sheet over its box so that the part's corner
 * comes to the view's. They then draw the outline, and after it the labels of sides and corners
 * and the chains of dimensions. The helpers work in the part's millimetres and turn pixel sizes of
 * text into millimetres by the sheet's zoom. The canvas's tools are kept on entry and given back
 * on every way out.
 */
#include "engine/drawing/part_drawing.h"

#include "engine/design/openings/opening_measures.h"
#include "engine/design/parts/reading_order.h"
#include "engine/drawing/paper/dimension_row.h"
#include "engine/drawing/parts/parts.h"
#include "engine/model/glazing_bars.h"
#include "engine/model/shape_queries.h"
#include "engine/model/side_corners.h"
#include "engine/vocabulary/opening_codes.h"
#include "foundation/numbers/rounding.h"

namespace {

// Hands the pen's present width back to SetPen, whose default would make it 1. The width that the
// canvas came with thus lasts through the drawing.
void SetPlainTools(const TSheet& sheet) {
    sheet.SetPen(Ink::Black, sheet.Canvas.RARAze.GetWidth());
    sheet.SetBrush(Ink::White);
    sheet.SetFont(8);
}

/// Chains through the corners of a shape.
void DeseneazaCote(const TFormaNereg& shape, TTipCotaProfil level, const TSheet& sheet,
                   int decimals) {
    const TBounds box = shape.DeterminaMargini(level);
    TChain x(box.XMin, box.XMax, 1), y(box.YMin, box.YMax, 1);
    // The starts are enough: the contour is closed, so going round it passes each corner as the
    // start of an edge.
    for (const TEdge& edge : ContourAt(shape, level)) {
        x.Add(edge.From.X);
        y.Add(edge.From.Y);
    }
    SetPlainTools(sheet);
    TDimensionRow::Below(sheet, box, 9.5).Chain(x, decimals, 2.0 / 3);
    TDimensionRow::Beside(sheet, box, 8.5).Chain(y, decimals, 1);
}

/// At the middle of a side. It stands inside, since a picture may end with the outline.
void LabelSide(const TLatura& side, TTipCotaProfil level, const QStringList& lines,
               const TSheet& sheet) {
    sheet.SetFont(8);
    sheet.SetBrush(Ink::White);
    const TPointD size = sheet.SizeOf(lines[0]);
    // How far the text reaches at right angles to the side, times the side's length: the text's
    // width counts for an upright side, the height of all its lines for a level one. Two lines of
    // 12 pixels on a level side give 24, so the clearance is 24 / 2 + 2 = 14 pixels, then divided
    // by the zoom. The 1.0 guards against a side without length.
    const double across = size.X * side.LengthY() + size.Y * double(lines.size()) * side.LengthX();
    const double clearance = (across / std::max(side.Length(), 1.0) / 2 + 2) / sheet.Zoom;
    const TEdge edge = EdgeAt(side, level);
    const auto [from, to] = ParalelaLaDistanta(edge.From, edge.To, clearance);
    // An arch bulges away from its chord, so its label starts from the middle of the curve and not
    // from that of the straight line.
    const TPointD middle =
        side.AreBolta() ? side.CalculeazaPunctPeMijlocBolta(-side.FProfil.Cota(level) - clearance)
                        : MijlocSegment(from, to);
    // Raises the first line so that the block as a whole is centred: three lines of 12 pixels
    // start 12 higher.
    TPointD place = sheet.At(middle) - TPointD{0, size.Y * double(lines.size() - 1) / 2};
    for (const QString& line : lines) {
        sheet.WriteCentred(place, line);
        place.Y += size.Y;
    }
}

/// Inside the corner at a side's start.
void LabelCorner(const TLatura& side, TTipCotaProfil level, double angle, const TSheet& sheet) {
    sheet.SetFont(6);
    sheet.ClearBrush();
    const QString text = WithOneDecimal(angle) + "°";
    // Half the text's width and two pixels, in millimetres. It is added to the measures of both
    // sides that meet here, so the text keeps clear of each.
    const double clearance = (sheet.SizeOf(text).X / 2 + 2) / sheet.Zoom;
    sheet.WriteCentred(
        sheet.At(CalculeazaPunctInterior(side, side.FProfil.Cota(level) + clearance,
                                         side.LSt()->FProfil.Cota(level) + clearance)),
        text);
}

/// The sash's own lines, drawn together from its outline to its rebate.
void DrawSwingAtRebate(const TOchi& opening, const TBounds& rebate, const TSheet& sheet) {
    const TFormaNereg* sash = opening.Rama()->FormaNereg();
    const bool isImperial = sheet.Definitions.swDesenInSistemImperial;
    // The side and the set of points must be chosen by the same flag, as SwingPath gets them
    // together.
    const TLatura* side = !sash        ? nullptr
                          : isImperial ? sash->FLaturaManerCcv
                                       : sash->FLaturaBalamaleCcv;
    // Covers both an opening whose sash has no shape and a shape that lacks this side.
    if (!side)
        return;
    std::vector<TPointD> path = SwingPath(opening.FModDeschidere, *side,
                                          isImperial ? sash->FPuncteImperial : sash->FPuncte);
    const TBounds outer = sash->DeterminaMargini();
    // The path is in the sash's outline, so each axis is scaled by itself into the rebate. With an
    // outline from 0 to 1000 and a rebate from 20 to 980, 250 becomes 260. The outline's box must
    // have both a width and a height, since they are divided by.
    for (TPointD& point : path)
        point = {
            std::lerp(rebate.XMin, rebate.XMax, (point.X - outer.XMin) / (outer.XMax - outer.XMin)),
            std::lerp(rebate.YMin, rebate.YMax,
                      (point.Y - outer.YMin) / (outer.YMax - outer.YMin))};
    sheet.Path(path);
}

void DeseneazaCoteSprosuri(const TSprosuri& bars, const TBounds& glass, const TSheet& sheet) {
    TChain x(glass.XMin, glass.XMax), y(glass.YMin, glass.YMax);
    // A level bar has its place on the vertical chain and an upright one on the horizontal chain.
    // Places count from the corner of FMarginiT, not from that of the glass box.
    for (const TSpros& bar : bars.FItem) {
        if (bar.Oriz)
            y.Add(bars.FMarginiT.YMin + bar.CotaT);
        else
            x.Add(bars.FMarginiT.XMin + bar.CotaT);
    }
    SetPlainTools(sheet);
    TDimensionRow::Below(sheet, glass, 4.5).Chain(x, 1);
    TDimensionRow::Beside(sheet, glass, 8.5).Chain(y, 1);
}

} // namespace

void DeseneazaFormaFalt(const TFereastraUsa& window, const TDrawingView& view, int nrOchi) {
    const TOchi* opening = window.OchiDupaNr(nrOchi);
    if (!opening || !opening->Rama())
        return;
    const TFormaNereg* shape = opening->FormaNereg();
    // The box must be taken at the same level as the figure drawn in it, since it also sets the
    // sheet's origin.
    const TBounds box = BoxAt(*opening, shape ? cpFalt : cp0);
    const TSheet sheet = TSheet::OfPart(window, view, box);
    const TKeptTools kept(sheet.Canvas);
    SetPlainTools(sheet);
    sheet.ClearBrush();
    // Without a shape there are no sides to label, so a box and an opening symbol stand for the
    // sash. Modes beyond mdCF get the box alone.
    if (!shape) {
        const bool isImperial = sheet.Definitions.swDesenInSistemImperial;
        const TModDeschidere mode = opening->FModDeschidere;
        sheet.Box(box);
        if (mode <= mdCF)
            DrawSymbolInBox(sheet, isImperial ? DeschidereOpusa_Imperial(mode) : mode, box,
                            isImperial);
        return;
    }
    sheet.Figure(ContourAt(*shape, cpFalt));
    DrawSwingAtRebate(*opening, box, sheet);
    // A rectangular opening ends here, with its outline and swing but no labels or chains.
    if (opening->FormaEsteDreptunghi())
        return;
    for (const TLatura* side : shape->Laturi()) {
        QStringList lines{WithOneDecimal(side->LengthC(cpFalt))};
        if (side->AreBolta())
            lines << "r" + WithOneDecimal(side->RazaCercC(cpFalt));
        LabelSide(*side, cpFalt, lines, sheet);
        LabelCorner(*side, cpFalt, side->FUnghi, sheet);
    }
    DeseneazaCote(*shape, cpFalt, sheet, 1);
}

void DeseneazaFormaNeregUmpl(const TFereastraUsa& window, const TDrawingView& view, int nrUmplutura,
                             bool withAngles) {
    const TOchi* opening = OchiDupaNrUmplutura(window, nrUmplutura);
    // The pane's shape is asked for only where the opening has a shape of its own. No opening, no
    // pane and a rectangle all end in the same quiet return.
    const TFormaNereg* pane =
        opening && opening->FFormaNereg ? opening->FFormaNC_Geam.get() : nullptr;
    if (!pane || EsteDreptunghi(*pane))
        return;
    const TSheet sheet = TSheet::OfPart(window, view, pane->DeterminaMargini());
    const TKeptTools kept(sheet.Canvas);
    SetPlainTools(sheet);
    sheet.ClearBrush();
    sheet.Figure(ContourAt(*pane));
    for (const TLatura* side : pane->Laturi()) {
        QStringList lines{QString::number(ClampedInt(side->Length()))};
        // The rise is made whole before the test, so an arch that rises by 1 or less is labelled
        // as a straight side.
        if (const int height = ClampedInt(side->FHBolta); height > 1)
            lines << QString("r%1").arg(ClampedInt(side->RazaCerc())) << QString("h%1").arg(height);
        LabelSide(*side, cp0, lines, sheet);
        // Compared as a whole number too, so a corner that comes to 90 or 180 gets no label.
        if (const int angle = ClampedInt(side->FUnghi); withAngles && angle != 90 && angle != 180)
            LabelCorner(*side, cp0, angle, sheet);
    }
    DeseneazaCote(*pane, cp0, sheet, 0);
}

void DeseneazaSprosuriUmpl(const TFereastraUsa& window, const TDrawingView& view, int nrUmplutura,
                           bool inColour) {
    if (const TOchi* opening = OchiDupaNrUmplutura(window, nrUmplutura);
        opening && opening->FSprosuri)
        DeseneazaGeam(*opening, view, inColour);
}

void DeseneazaGeam(const TOchi& opening, const TDrawingView& view, bool inColour) {
    const TFormaNereg* pane = opening.FFormaNC_Geam.get();
    // Without a pane shape the box at cpGeam serves as origin, as outline and as the span of the
    // dimensions. The opening must have its parent window, which is dereferenced below.
    const TBounds box = pane ? pane->DeterminaMargini() : BoxAt(opening, cpGeam);
    const TSheet sheet = TSheet::OfPart(*opening.FParinteFereastraUsa, view, box);
    const TKeptTools kept(sheet.Canvas);
    SetPlainTools(sheet);
    sheet.Figure(pane ? ContourAt(*pane) : ContourOf(box));
    if (!opening.FSprosuri)
        return;
    // Nothing is marked as selected here. The bars change pen and brush, so the dimensions after
    // them set their own tools again.
    DeseneazaSprosuri(*opening.FSprosuri, sheet, false, inColour);
    DeseneazaCoteSprosuri(*opening.FSprosuri, box, sheet);
}
