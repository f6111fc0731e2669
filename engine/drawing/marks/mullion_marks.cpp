/*
 * Marks the mullions of a finished window: their numbers, their welds, and for the selected one
 * its outline, the lines along which it moves and its dimensions. The selected mullion is found
 * afresh from the window's selection in each function, which draws nothing without one. Geometry
 * stays in the window's millimetres until the sheet turns it into pixels. Dimensions become either
 * text on the sheet or entries in the list of edits, for which a host shows boxes.
 */
#include "engine/design/joints/fixing_kinds.h"
#include "engine/design/parts/mullions.h"
#include "engine/design/parts/positions.h"
#include "engine/design/parts/reading_order.h"
#include "engine/design/parts/selection.h"
#include "engine/drawing/marks/marks.h"
#include "engine/drawing/paper/dimension_row.h"
#include "engine/drawing/paper/fills.h"
#include "engine/drawing/parts/parts.h"
#include "engine/model/mullions_by_id.h"
#include "foundation/numbers/rounding.h"

namespace {

// The points are taken in pairs, a line for each: two points give one, four give two. With any
// other number nothing is drawn, which also keeps ends[i + 1] within the list.
void DrawWeldLines(const QList<QPoint>& ends, TColor colour, const TSheet& sheet) {
    if (ends.size() != 2 && ends.size() != 4)
        return;
    sheet.SetPen(colour, 5);
    for (qsizetype i = 0; i < ends.size(); i += 2)
        sheet.Canvas.Line(ends[i], ends[i + 1]);
}

// A mullion without a dividing line of its own is found by its parent opening and index. The
// parent is dereferenced unchecked, so a caller must first make sure that there is one, as
// MarkSelectedMullion does.
TContour ContourOfSelectedMullion(const TFereastraUsa& window) {
    if (const TImpartLat* line = ImpLatSelectatSauGrupa(window))
        return MullionContour(*line);
    return MullionContour(*OchiParinteBandouSelectat(window),
                          window.FSelection.BandouSelectat.IndexBandou);
}

/// The rest of an edge's line, or of its circle.
void DrawGuide(const TEdge& edge, const TSheet& sheet) {
    if (edge.IsArc()) {
        // The same ends and circle in the opposite direction give the part of the circle that the
        // edge leaves out.
        sheet.Edge({edge.From, edge.To, edge.Circle, !edge.Clockwise});
        return;
    }
    // A hundred lengths of the edge, but at most 10,000 pixels. At a zoom of 0.2 that limit is
    // 50,000 millimetres: an edge of 800 is cut to it from 80,000, while one of 300 reaches its
    // full 30,000. The negative distance leads away from the other end.
    const double reach = std::min(100 * Distanta(edge.From, edge.To), 10'000 / sheet.Zoom);
    sheet.Line(edge.From, PunctPeDreaptaLaDistanta(edge.From, edge.To, -reach));
    sheet.Line(edge.To, PunctPeDreaptaLaDistanta(edge.To, edge.From, -reach));
}

} // namespace

void DeseneazaNrBandouri(const TFereastraUsa& window, const TSheet& sheet) {
    sheet.SetDefaultFont();
    sheet.SetBrush(Ink::White);
    int number = 0;
    // The number is just the place in this list, from 1. Irregular windows are sorted first,
    // others keep the order of Bandouri.
    for (const TBandouSort& mullion :
         window.FormaNereg() ? BandouriSort(window) : window.Bandouri()) {
        const TEdge axis = MullionAxis(*mullion.Ochi, mullion.IndexBnd);
        sheet.WriteCentred(sheet.At(MijlocSegment(axis.From, axis.To)), QString::number(++number));
    }
}

void MarkWelds(const TFereastraUsa& window, const TSheet& sheet) {
    for (const TBandouSort& mullion : window.Bandouri()) {
        const TImpartLat* line = mullion.PImpLat();
        if (!line)
            continue;
        DrawWeldLines(line->Weld, Ink::Magenta, sheet);
        // The general weld shows only if at least one end is fixed by welding; the mullion's own
        // weld doesn't depend on that.
        if (line->Profil.TipPrindere1 == FixingWelded || line->Profil.TipPrindere2 == FixingWelded)
            DrawWeldLines(line->WeldGeneral, Ink::Green, sheet);
    }
}

void MarkSelectedMullion(const TFereastraUsa& window, const TSheet& sheet) {
    const TOchi* parent = OchiParinteBandouSelectat(window);
    if (!parent)
        return;
    sheet.SetPen(Ink::SelectionOn(SeenColour(sheet, parent->ProfilSus())), 2);
    sheet.ClearBrush();
    sheet.Figure(ContourOfSelectedMullion(window));
}

void DrawMullionGuides(const TFereastraUsa& window, const TSheet& sheet) {
    const TOchi* parent = OchiParinteBandouSelectat(window);
    if (!parent)
        return;
    sheet.SetPen(Ink::Grey, 1, psDot);
    const int index = window.FSelection.BandouSelectat.IndexBandou;
    const TEdge axis = MullionAxis(*parent, index);
    DrawGuide(axis, sheet);
    // Its two faces, and not what closes its ends.
    const double half = Distanta(axis.From, axis.To) / 2;
    // For a mullion 1000 long and 70 wide, half the axis is 500: the faces of about 1000 pass, the
    // ends of 70 don't.
    for (const TEdge& edge : MullionContour(*parent, index))
        if (Distanta(edge.From, edge.To) > half)
            DrawGuide(edge, sheet);
}

void DrawMullionDimensions(const TFereastraUsa& window, const TSheet& sheet,
                           TListaEditCote* edits) {
    const TImpartLat* line = ImpLatSelectatSauGrupa(window);
    // Both ends must rest on a bar, because the distances below are measured to the corners of
    // those bars.
    if (!line || !line->LatInt1 || !line->LatInt2)
        return;
    sheet.SetFont(10);
    sheet.SetBrush(Ink::Yellow);
    const auto show = [&](TCotaBandouSelectat kind, const TEdge& span, double value,
                          const QString& text) {
        const TPointD middle = MijlocSegment(span.From, span.To);
        // Without a list every value is written as text. With one, the four distances inside the
        // profiles are still only written, and the others become edits. The range test relies on
        // those four enumerators following one another.
        if (!edits || (kind >= tcbsLatBaza1P1T && kind <= tcbsLatBaza2P2T)) {
            sheet.WriteCentred(sheet.At(middle), text);
            return;
        }
        edits->Add(
            {.Kind = TEditKind::CotaBandouSel,
             .Place = sheet.Pixel(middle),
             .Value = value,
             .NrOchi = OchiParinteBandouSelectat(window)->FNrOchi,
             .MaxNumberOfDigits = kind == tcbsUnghi ? 1 : 0,
             .SistemImperial = kind != tcbsUnghi && sheet.Definitions.swDesenInSistemImperial,
             .CotaBandouSel = kind});
    };

    // From its axis to the corners of the bars that it rests on, and the same inside the profiles.
    const TLatura& base1 = *line->LatInt1->FLBaza;
    const TLatura& base2 = *line->LatInt2->FLBaza;
    const std::pair<TCotaBandouSelectat, TEdge> spans[] = {
        {tcbsLatBaza1P1, {line->P1, base1.P1()}},
        {tcbsLatBaza1P2, {line->P1, base1.P2()}},
        {tcbsLatBaza2P1, {line->P2, base2.P1()}},
        {tcbsLatBaza2P2, {line->P2, base2.P2()}},
        {tcbsLatBaza1P1T, {line->DrT.P1, base1.P1C(cpTotal)}},
        {tcbsLatBaza1P2T, {line->StT.P1, base1.LDr()->P1C(cpTotal)}},
        {tcbsLatBaza2P1T, {line->StT.P2, base2.P1C(cpTotal)}},
        {tcbsLatBaza2P2T, {line->DrT.P2, base2.LDr()->P1C(cpTotal)}}};
    // All lines are drawn before the first text, so that no line runs across a text already
    // written.
    for (const auto& [kind, span] : spans)
        DeseneazaCotaIntreDouaPuncte(sheet, span.From, span.To);
    for (const auto& [kind, span] : spans) {
        // Edits receive the length in whole millimetres, the same number that the text shows.
        const double length = ClampedInt(Distanta(span.From, span.To));
        show(kind, span, length, sheet.Definitions.DimToText(length, 0));
    }
    const double angle = UnghiAbsolutBandouSelectat(window);
    // Stands at the middle of the axis. An edit gets the angle unrounded, to be shown with one
    // decimal.
    show(tcbsUnghi, {line->P1, line->P2}, angle, WithOneDecimal(angle) + "°");
}
