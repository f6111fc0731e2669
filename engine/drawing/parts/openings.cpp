/*
 * Draws a frame with all that it holds. DeseneazaRama draws the bars and hands the opening to
 * DeseneazaOchi, which draws the pane and the mullions, calls itself for the openings inside and
 * ends with the seams between leaves. The glass can be filled beforehand through
 * UmpleInteriorGeamLaCotaTotal, in which case GlassIsPainted keeps DrawPane from filling it again.
 * The numbers of the fillings are written by a separate call.
 */
#include "engine/design/openings/glazing.h"
#include "engine/design/openings/opening_measures.h"
#include "engine/design/parts/reading_order.h"
#include "engine/drawing/paper/fills.h"
#include "engine/drawing/parts/parts.h"
#include "engine/model/panel.h"
#include "engine/model/shape_queries.h"
#include "foundation/numbers/rounding.h"
#include "foundation/translation/design_data.h"

namespace {

TBounds BoxOfLight(const TOchi& opening) {
    return opening.FFormaNC_Total ? opening.FFormaNC_Total->DeterminaMargini()
                                  : BoxAt(opening, cpTotal);
}

TPointD MiddleOfLight(const TOchi& opening) {
    // The middle of the box will not do for a shaped pane: in a right triangle of 900 by 600 it
    // lies on the slanted side, while the centre of gravity lies well inside.
    return opening.FFormaNereg ? CentruDeGreutateGeam(opening) : MiddleOf(BoxOfLight(opening));
}

/// What is seen of the pane: an accessory above it may have lowered its top.
TContour SeenGlass(const TOchi& opening) {
    if (!opening.FFormaNC_Total)
        return opening.FFormaNereg ? ContourAt(*opening.FFormaNereg, cpTotal)
                                   : ContourOf(BoxAt(opening, cpTotal));
    TContour contour = ContourAt(*opening.FFormaNC_Total);
    const double top = opening.FFormaNC_Geam ? opening.FFormaNC_Geam->Top() : 0;
    for (TEdge& edge : contour)
        if (!edge.IsArc()) {
            // With the glass starting at 150, a point at 60 is moved down to 150 and one at 800
            // stays. Arcs are left alone, because their circle would no longer pass through moved
            // ends.
            edge.From.Y = std::max(edge.From.Y, top);
            edge.To.Y = std::max(edge.To.Y, top);
        }
    return contour;
}

void OutlineGlass(const TOchi& opening, const TSheet& sheet, const TDrawingOptions& options) {
    constexpr TColor paleBlue = 0xFFFFAA;
    // Without a brush the outline leaves the filling beneath it visible.
    sheet.ClearBrush();
    sheet.SetPen(Ink::Black, sheet.LineWidth(options));
    sheet.Figure(SeenGlass(opening));
    if (!sheet.State.swDesenEditareAvansata)
        return;
    for (const auto& [shape, colour] : {std::pair(opening.FFormaNC_Int.get(), Ink::Silver),
                                        std::pair(opening.FFormaNC_Geam.get(), paleBlue)})
        if (shape) {
            sheet.SetPen(colour);
            sheet.Figure(ContourAt(*shape));
        }
}

// The name of the glass

/// Sizes the font for the room, and answers the name on one line or on two.
QStringList FitGlassName(const QString& name, const TPointD& room, const TSheet& sheet) {
    const TPointD padding{4, 4};
    // The caller's font size is the upper limit, so the font must be set before this call. The
    // size chosen here stays on the canvas for the writing.
    const int largest = sheet.Canvas.DAROzer.GetSize();
    const TPointD needed = sheet.SizeOf(name) + padding;
    double share = std::min(room.X / needed.X, room.Y / needed.Y);
    QStringList lines{name};

    // The plus sign stays at the end of the first line: "4+16+4" becomes "4+" and "16+4".
    const qsizetype cut = name.contains('+') ? name.indexOf('+') : name.indexOf(' ');
    // Two lines are used when width is what limits the size, even with the height shared by two. A
    // name needing 104 by 18 in a room of 50 by 60 has 0.48 against 1.67, so it is split.
    if (cut >= 0 && room.X < needed.X && room.X / needed.X < room.Y / (2 * needed.Y)) {
        lines = QStringList{name.left(cut + 1).trimmed(), name.mid(cut + 1).trimmed()};
        const double width = std::max(sheet.SizeOf(lines[0]).X, sheet.SizeOf(lines[1]).X);
        // needed.Y already holds the padding, which two lines need just once: 2 × 18 − 4 = 32, for
        // two lines of 14 and 4 of padding.
        share = std::min(room.X / (width + padding.X), room.Y / (2 * needed.Y - padding.Y));
    }
    sheet.Canvas.DAROzer.SetSize(std::clamp(ClampedInt(std::floor(largest * share)), 1, largest));
    return lines;
}

/// The viewer's top left corner of the light, or else below its middle, where that corner is cut
/// off. In pixels.
TPointD PlaceOfGlassName(const TOchi& opening, double width, const TSheet& sheet) {
    const TBounds light = BoxOfLight(opening);
    // From outside the picture is mirrored, so the viewer's left is the larger X.
    const TPointD corner{sheet.FromInside() ? light.XMin : light.XMax, light.YMin};
    const TFormaNereg* shape = opening.FFormaNC_Total.get();
    const auto startsThere = [&](const TLatura& side) { return side.P1().SimilarTo(corner, 1); };
    const TLatura* side = shape ? FirstThat(shape->Laturi(), startsThere) : nullptr;
    // The corner serves if the top side meets it horizontally. From inside the top side starts at
    // that corner; from outside it ends there, so it is the left neighbour of the side that starts
    // there.
    if (!shape || (side && (sheet.FromInside() ? side : side->LSt())->EsteDreaptaOrizontala()))
        return sheet.At(corner) + TPointD{2, 2};
    return sheet.At(MiddleOfLight(opening)) + TPointD{-width / 2, 2 * sheet.PaperMM + 2};
}

void WriteGlassName(const TOchi& opening, const TSheet& sheet, const TDrawingOptions& options) {
    using enum TShowGlassNames;
    const TFereastraUsa& window = *opening.FParinteFereastraUsa;
    const TTermopan& usual =
        window.InPanou() ? window.FParintePanou->FTermopanImplicit : window.FTermopanImplicit;
    const bool differs = opening.DenTermopan() != usual.Denumire;
    const bool namesAll = options.swAfisToateTipU == True || options.swAfisToateTipU == All;
    // Outside the modes that name all panes or none, a pane is named when its glass differs from
    // the usual one of the window or its panel. When all are named, the differing ones stand out
    // in bold.
    if (options.swAfisToateTipU == None || !(differs || namesAll))
        return;

    const bool isColoured = options.Color && sheet.State.swDesenCuloareTermopan;
    const TColor ground = isColoured ? opening.FTermopan.Culoare : Ink::White;
    sheet.SetBrush(ground);
    sheet.SetFont(9, differs && namesAll ? fsBold : TFontStyles(),
                  EsteCuloareInchisa(ground) ? Ink::White : Ink::Black);
    const TBounds light = BoxOfLight(opening);
    const QStringList lines = FitGlassName(
        sheet.Engine.TradDate().TraduceBazaDeDate(ttTermopan, opening.DenTermopan()),
        TPointD{light.XMax - light.XMin, light.YMax - light.YMin}.Zoom(sheet.Zoom, sheet.Zoom),
        sheet);
    TPointD place = PlaceOfGlassName(opening, sheet.SizeOf(lines[0]).X, sheet);
    for (const QString& line : lines) {
        sheet.Write(place, line);
        place.Y += sheet.SizeOf(line).Y;
    }
}

void DrawPane(const TOchi& opening, const TSheet& sheet, const TDrawingOptions& options) {
    // The filling comes first, as it would cover the outline, the bars and the name if painted
    // later.
    if (!sheet.GlassIsPainted)
        UmpleInteriorGeamLaCotaTotal(opening, sheet, options);
    OutlineGlass(opening, sheet, options);
    DrawBuiltInAccessories(opening, sheet, options);
    if (opening.FSprosuri)
        DeseneazaSprosuri(*opening.FSprosuri, sheet, options.SprosSel, options.Color);
    WriteGlassName(opening, sheet, options);
    if (opening.EOchiInToc()) {
        const TPointD middle = MiddleOfLight(opening);
        sheet.SetPen(Ink::Black, sheet.LineWidth(options));
        DrawSymbolInBox(sheet, mdCF, {middle.X, middle.X, middle.Y, middle.Y}); // "fixed"
    }
}

void DeseneazaOchi(TOchi& opening, const TSheet& sheet, const TDrawingOptions& options) {
    if (EOchiCuGeamDimPeste0mm(opening))
        DrawPane(opening, sheet, options);
    DeseneazaBandouri(opening, sheet, options);
    for (TOchi* child : opening.Ochiuri())
        DeseneazaOchi(*child, sheet, options);
    // The seams come after the children, because each leaf would otherwise paint over its share of
    // them.
    DrawSeamsOfLeaves(opening, sheet);
}

} // namespace

bool OpensTowardsViewer(const TOchi& opening, const TSheet& sheet) {
    return opening.FDeschidereInterior == sheet.FromInside();
}

void UmpleInteriorGeamLaCotaTotal(const TOchi& opening, const TSheet& sheet,
                                  const TDrawingOptions& options) {
    if (!options.Color || !EOchiCuGeamDimPeste0mm(opening))
        return;
    const TContour glass = SeenGlass(opening);
    if (sheet.State.swDesenCuloareTermopan) {
        // The colour is filled without a border, and the image of the material, if drawn, comes
        // after it and so lies on top.
        sheet.ClearPen();
        sheet.SetBrush(opening.FTermopan.Culoare);
        sheet.Figure(glass);
    }
    if (!opening.FParinteFereastraUsa->FswSeScriuDocumenteOVTarkon)
        DeseneazaImaginePlaca(sheet, opening.DenTermopan(), glass, BoxOfLight(opening));
}

void DeseneazaRama(TRama& frame, const TSheet& sheet, const TDrawingOptions& options) {
    const TOchi* holder = frame.FParinteOchi;
    // Nothing hides anything in a DXF drawing.
    if (!holder || !sheet.State.swDesenPentruExportDXF || OpensTowardsViewer(*holder, sheet))
        DeseneazaProfilul(frame, sheet, options);
    // The contents are drawn even where the sash's own bars were left out of a DXF export.
    DeseneazaOchi(*frame.Ochi(), sheet, options);
}

void DeseneazaNrUmpluturi(const TFereastraUsa& window, const TSheet& sheet) {
    sheet.SetFont(sheet.Definitions.FontImplicit.GetSize());
    sheet.ClearBrush();
    for (const TOchi* opening : OchiuriCuGeamSort(window)) {
        const QString number = NrUmpluturaStr(window, *opening, true);
        // The number ends just left of the middle: with the middle at (200, 150) and a text of 12
        // by 14, it starts at (186, 137).
        sheet.Write(sheet.At(MiddleOfLight(*opening)) - sheet.SizeOf(number) - TPointD{2, -1},
                    number);
    }
}
