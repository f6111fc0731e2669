/*
 * Finds the axis and the outline of the mullions that divide an opening, and draws them. A mullion
 * with a line of its own uses the edges stored there; for others the axis is taken from the
 * neighbouring opening and the edges are set parallel to it. MullionContour joins the edges into
 * one closed outline. French mullions are passed over by DeseneazaBandouri and appear as seams in
 * DrawSeamsOfLeaves, which has to run after the leaves are drawn.
 */
#include "engine/design/parts/mullions.h"

#include "engine/design/joints/weldable_mullions.h"
#include "engine/drawing/paper/fills.h"
#include "engine/drawing/parts/parts.h"
#include "engine/model/shape_queries.h"
#include "engine/vocabulary/profile_types.h"

namespace {

/// The fixing whose end is cut to a point, which lies in a notch of the other bar.
constexpr int FixingPointed = 10;

TEdge AlongLine(const TImpartLat& line, const TLineEnds& ends) {
    // An arched edge also carries its circle, whose radius is the distance from the centre to the
    // edge's start.
    if (line.NuAreBolta())
        return {ends.P1, ends.P2};
    const TPointD centre = line.PCentruCerc();
    return {ends.P1, ends.P2, {centre.X, centre.Y, Distanta(centre, ends.P1)}, line.DirBolta == 1};
}

/// Where an end stands in a corner or on the joint of two bars, it follows their inner edges, or
/// runs down to the outline between bars that stop short of it.
void FollowCorner(TContour& contour, const TLatura* from, const TLatura* to, const TEdge& outline) {
    // An end that rests against a single side, or between sides that are not neighbours, adds
    // nothing and is closed by a straight line.
    if (!from || !to || from == to || (from->LDr() != to && to->LDr() != from))
        return;
    // The joint lies where the later of the two sides starts, whichever way the outline passes it.
    const bool runsForward = from->LDr() == to;
    const TLatura& second = runsForward ? *to : *from;
    if (second.FEsteColiniaraCuLaturaSt && second.FProfil.CotaImbStDesen > 0) {
        contour.push_back(outline);
        return;
    }
    // Bars in one line can differ in width, so their joint has two points. A true corner is a
    // single point, given as an edge without length.
    const TEdge joint = second.FEsteColiniaraCuLaturaSt
                            ? TEdge{second.LSt()->P2CColiniar(cpTotal), second.P1CColiniar(cpTotal)}
                            : TEdge{second.P1C(cpTotal), second.P1C(cpTotal)};
    // In an outline of two sides either corner lies between them.
    if (from->LDr() != from->LSt())
        contour.push_back(runsForward ? joint : joint.Reversed());
}

void AddPoint(TContour& contour, const TEdge& towardsEnd, double length) {
    // The negative distance puts the tip beyond the end: an axis from X 0 to 1000 with length 40
    // gives a tip at 1040.
    const TPointD tip = PunctPeDreaptaLaDistanta(towardsEnd.To, towardsEnd.From, -length);
    contour.push_back({tip, tip});
}

bool IsFrenchMullion(const TProfil& profile) {
    return RO_ProfilStulp(profile.TipProfilConsDeb);
}

/// The ends of a plain mullion that crosses its frame, for the marks of welds.
void NoteWeldMarks(const TOchi& opening, TImpartLat& line, const TSheet& sheet, bool isPlain) {
    // Emptied before the tests, so that marks from an earlier drawing do not outlive a change of
    // the mullion.
    line.Weld.clear();
    line.WeldGeneral.clear();
    if (!isPlain || !EsteDreptunghi(*opening.FFormaNereg) ||
        !BandouPrinsPeAmbelePartiAleRamei(line.PozitieStrictaProfilOV(), opening,
                                          *opening.RamaInCareEste(), false))
        return;
    // The corners go round the bar in order, in pixels of this sheet, so they hold for this
    // drawing alone.
    line.WeldGeneral = {sheet.Pixel(line.StT.P1), sheet.Pixel(line.DrT.P1),
                        sheet.Pixel(line.DrT.P2), sheet.Pixel(line.StT.P2)};
    if (line.Profil.Varianta.contains("weld", Qt::CaseInsensitive))
        line.Weld = line.WeldGeneral;
}

} // namespace

TEdge MullionAxis(const TOchi& opening, int index) {
    if (const TImpartLat* line = PImpartLatNereg(opening, index))
        return AlongLine(*line, line->AxT);
    const TBounds light = BoxAt(opening, cpTotal);
    // Mullion 0 lies between openings 0 and 1, so the start of the next opening gives its axis. If
    // that opening's top is at 700, a horizontal mullion runs at Y 700 across the whole light.
    const TOchi& next = *opening.Ochiuri()[index + 1];
    if (opening.FImpartire == imORIZONTAL)
        return {{light.XMin, next.Top()}, {light.XMax, next.Top()}};
    return {{next.Left(), light.YMin}, {next.Left(), light.YMax}};
}

TContour MullionContour(const TImpartLat& line) {
    const TEdge axis{line.AxT.P1, line.AxT.P2};
    // The outline runs along one edge, round the second end, back along the other edge and round
    // the first end. A plain mullion thus has two edges, which DeseneazaBandouri relies on to
    // recognise it.
    TContour contour{AlongLine(line, line.StT)};
    if (line.Profil.TipPrindere2 == FixingPointed)
        AddPoint(contour, axis, line.Profil.C_Total);
    else
        FollowCorner(contour, line.StT.LatInt2, line.DrT.LatInt2, {line.St0.P2, line.Dr0.P2});
    contour.push_back(AlongLine(line, line.DrT).Reversed());
    if (line.Profil.TipPrindere1 == FixingPointed)
        AddPoint(contour, axis.Reversed(), line.Profil.C_Total);
    else
        FollowCorner(contour, line.DrT.LatInt1, line.StT.LatInt1, {line.Dr0.P1, line.St0.P1});
    return contour;
}

TContour MullionContour(const TOchi& opening, int index) {
    if (const TImpartLat* line = PImpartLatNereg(opening, index))
        return MullionContour(*line);
    TImpartLat line;
    line.Profil = ProfilBandou(opening, index);
    const TEdge axis = MullionAxis(opening, index);
    line.AxT = {axis.From, axis.To};
    // Each edge lies C_Total from the axis, so a value of 40 gives a bar 80 wide.
    std::tie(line.StT.P1, line.StT.P2) =
        ParalelaLaDistanta(axis.From, axis.To, line.Profil.C_Total);
    std::tie(line.DrT.P1, line.DrT.P2) =
        ParalelaLaDistantaInvers(axis.From, axis.To, line.Profil.C_Total);
    return MullionContour(line);
}

void DeseneazaBandouri(TOchi& opening, const TSheet& sheet, const TDrawingOptions& options) {
    for (int index = 0; index < NumarBandouri(opening); ++index) {
        const TProfil& profile = ProfilBandou(opening, index);
        if (IsFrenchMullion(profile))
            continue;
        const TEdge axis = MullionAxis(opening, index);
        const TContour contour = MullionContour(opening, index);
        SetBarTools(sheet, options, profile, UnghiSegmentCuAxaX(axis.From, axis.To));
        sheet.Figure(contour);
        if (TImpartLat* line = PImpartLatNereg(opening, index))
            NoteWeldMarks(opening, *line, sheet, contour.size() == 2 && line->NuAreBolta());
    }
}

void DrawSeamsOfLeaves(const TOchi& opening, const TSheet& sheet) {
    for (int index = 0; index < NumarBandouri(opening); ++index) {
        if (!IsFrenchMullion(ProfilBandou(opening, index)))
            continue;
        const TEdge axis = MullionAxis(opening, index);
        // The wide white line clears a strip across what is already drawn, and the dotted line
        // goes on top; the other way round it would be covered.
        sheet.SetPen(Ink::White, 3);
        sheet.Edge(axis);
        sheet.SetPen(Ink::Black, 1, psDot);
        sheet.Edge(axis);
    }
}
