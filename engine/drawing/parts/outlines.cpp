/*
 * Draws the bars around a frame and the additional profiles of an item, and supplies the edges,
 * contours and boxes that other layers measure from. BarsOfFrame turns a shaped or a rectangular
 * frame into one list of TDrawnBar, which DeseneazaProfilul first fills and then outlines. A level
 * such as cp0 or cpTotal selects the line of the profile that is meant. Y grows downward, so
 * insets are added at the top and subtracted at the bottom.
 */
#include "engine/design/joints/side_cutting.h"
#include "engine/design/layout/additions_layout.h"
#include "engine/drawing/paper/fills.h"
#include "engine/drawing/parts/parts.h"
#include "engine/model/additions.h"
#include "engine/model/shape_queries.h"
#include "engine/records/accessory.h"
#include "engine/vocabulary/profile_types.h"

namespace {

// For a straight side the level has no effect here. An arched side keeps its centre at each level
// and changes its radius: RazaCerc() at cp0, RazaCercC(level) elsewhere.
TEdge AlongSide(const TLatura& side, TTipCotaProfil level, const TPointD& from, const TPointD& to) {
    if (side.NuAreBolta())
        return {from, to};
    const TPointD centre = side.PCentruCerc();
    const double radius = level == cp0 ? side.RazaCerc() : side.RazaCercC(level);
    return {from, to, {centre.X, centre.Y, radius}, side.FDirBolta == 1};
}

/// A bar of a frame, as it is seen.
struct TDrawnBar {
    // Points into the frame's own data, so a bar must not outlive its frame.
    const TProfil* Profile;
    // Both edges run the same way, so a joint links equal ends, and a closed figure needs one of
    // the two reversed.
    TEdge Outer;
    TEdge Inner;
    bool HasJoint1 = true; ///< not where it is bent in one piece with its neighbour
    bool HasJoint2 = true;
};

TDrawnBar BarOfSide(const TLatura& side, bool bendsWithNeighbours) {
    TDrawnBar bar{&side.FProfil, AlongSide(side, cp0, side.FP1Dsn, side.FP2Dsn),
                  AlongSide(side, cpTotal, side.FP1DsnC_Total, side.FP2DsnC_Total)};
    if (side.NuAreBolta() && side.EsteColiniaraCuLaturaDr() && !side.FProfil.UnghiIntregDr)
        bar.Inner.To = side.P2CColiniar(cpTotal); // the next one may be of another depth
    // A joint is left out only if this side or the neighbour at that end is arched and the angle
    // test between them holds as well. Two straight sides keep theirs.
    if (bendsWithNeighbours) {
        bar.HasJoint1 =
            !((side.AreBolta() || side.LSt()->AreBolta()) && UnghiCuLatStPtCuplareBolta(side));
        bar.HasJoint2 =
            !((side.AreBolta() || side.LDr()->AreBolta()) && UnghiCuLatDrPtCuplareBolta(side));
    }
    return bar;
}

/// From `start` to `end` on the way clockwise round a rectangle.
TDrawnBar BarOfRectangle(const TPointD& start, const TPointD& end, const TProfil& before,
                         const TProfil& bar, const TProfil& after) {
    const auto [innerStart, innerEnd] = ParalelaLaDistanta(start, end, bar.C_Total);
    // With UnghiIntregSt the inner line is cut as far in as the outer one, which makes the joint
    // square to the bar. Otherwise it stops at the neighbour's depth: with bars 70 deep and a
    // CotaImbStDesen of 0, the joint at the top left runs from (0, 0) to (70, 70).
    const double innerCut1 = bar.UnghiIntregSt ? bar.CotaImbStDesen : before.C_Total;
    const double innerCut2 = bar.UnghiIntregDr ? bar.CotaImbDrDesen : after.C_Total;
    return {&bar,
            {PunctPeDreaptaLaDistanta(start, end, bar.CotaImbStDesen),
             PunctPeDreaptaLaDistanta(end, start, bar.CotaImbDrDesen)},
            {PunctPeDreaptaLaDistanta(innerStart, innerEnd, innerCut1),
             PunctPeDreaptaLaDistanta(innerEnd, innerStart, innerCut2)}};
}

std::vector<TDrawnBar> BarsOfFrame(const TRama& frame) {
    std::vector<TDrawnBar> bars;
    if (const TFormaNereg* shape = frame.FormaNereg()) {
        for (const TLatura* side : shape->Laturi())
            bars.push_back(
                BarOfSide(*side, frame.FParinteFereastraUsa->FBoltaCuplataCuProfileleAlaturate));
        return bars;
    }
    const TContour edges = ContourOf(BoxAt(*frame.Ochi(), cp0));
    const std::vector<const TProfil*> profiles = std::as_const(*frame.Ochi()).ProfileLaturi();
    // Profiles and edges are matched by index, so both must go top, right, bottom, left. For the
    // top bar, i = 0, the neighbours are 3, the left one, and 1, the right one.
    for (size_t i = 0; i < 4; ++i)
        bars.push_back(BarOfRectangle(edges[i].From, edges[i].To, *profiles[(i + 3) % 4],
                                      *profiles[i], *profiles[(i + 1) % 4]));
    return bars;
}

void OutlineBar(const TDrawnBar& bar, const TSheet& sheet) {
    if (bar.HasJoint1)
        sheet.Line(bar.Outer.From, bar.Inner.From);
    if (bar.HasJoint2)
        sheet.Line(bar.Outer.To, bar.Inner.To);
    sheet.Edge(bar.Outer);
    sheet.Edge(bar.Inner);
}

void NumberSides(const TFormaNereg& shape, const TSheet& sheet) {
    sheet.SetFont(6);
    sheet.SetBrush(Ink::White);
    // Shifting the point by half of C_Total from the side's middle puts the number on the bar
    // instead of on its line.
    for (const TLatura* side : shape.Laturi())
        sheet.WriteCentred(sheet.At(side->CalculeazaPunctPeMijlocBolta(-side->FProfil.C_Total / 2)),
                           QString::number(side->NrLatura()));
}

/// In the middle half of a level bar that stands for a grille.
void DeseneazaGrilaVentSusJos(const TProfilSupLatura& bar, const TSheet& sheet,
                              const TDrawingOptions& options) {
    // The corners may come in either order, hence the minmax. It returns references, which stay
    // valid because they refer to members of `bar`; temporaries must not be passed here.
    const auto [left, right] = std::minmax(bar.FP1.X, bar.FP4.X);
    const auto [top, bottom] = std::minmax(bar.FP1.Y, bar.FP2.Y);
    const double width = bottom - top;
    // A bar from 0 to 1000 that is 40 high gets a grille from 40 to 960 across and from 10 to 30
    // down.
    DrawGrille(sheet, options, {left + width, right - width, top + width / 4, bottom - width / 4});
}

} // namespace

TEdge EdgeAt(const TLatura& side, TTipCotaProfil level) {
    if (level == cp0)
        return AlongSide(side, level, side.P1(), side.P2());
    // The end is the next side's corner at this level, so neighbouring edges of a contour share a
    // point.
    return AlongSide(side, level, side.P1C(level), side.LDr()->P1C(level));
}

TContour ContourAt(const TFormaNereg& shape, TTipCotaProfil level) {
    TContour contour;
    for (const TLatura* side : shape.Laturi())
        contour.push_back(EdgeAt(*side, level));
    return contour;
}

// Clockwise from the top left corner; BarsOfFrame depends on this order.
TContour ContourOf(const TBounds& box) {
    const TPointD a{box.XMin, box.YMin}, b{box.XMax, box.YMin};
    const TPointD c{box.XMax, box.YMax}, d{box.XMin, box.YMax};
    return {{a, b}, {b, c}, {c, d}, {d, a}};
}

TBounds BoxAt(const TOchi& opening, TTipCotaProfil level) {
    if (opening.FFormaNereg)
        return opening.FFormaNereg->DeterminaMargini(level);
    // Each side moves in by its own profile: an opening from 0 to 1000 with a Cota of 70 on the
    // left and 80 on the right gives 70 to 920.
    return {opening.Left() + opening.FProfilSt.Cota(level),
            opening.Right() - opening.FProfilDr.Cota(level),
            opening.Top() + opening.FProfilSus.Cota(level),
            opening.Bottom() - opening.FProfilJos.Cota(level)};
}

void DeseneazaProfilul(const TRama& frame, const TSheet& sheet, const TDrawingOptions& options) {
    const std::vector<TDrawnBar> bars = BarsOfFrame(frame);
    // All bars are filled before the first is outlined, since a later filling would cover the
    // joint lines of its neighbour. ClearPen would lose the pen that SetBarTools chose, so it is
    // stored here under the bar's index for the second pass.
    std::vector<TVCLPenEml> pens;
    for (const TDrawnBar& bar : bars) {
        SetBarTools(sheet, options, *bar.Profile, UnghiSegmentCuAxaX(bar.Outer.From, bar.Outer.To));
        pens.push_back(sheet.Canvas.RARAze);
        sheet.ClearPen();
        // In a shaped frame, bars whose type passes RO_ProfilPrag get lines but no filling.
        if (!frame.FormaNereg() || !RO_ProfilPrag(bar.Profile->TipProfilConsDeb))
            sheet.Figure({bar.Outer, bar.Inner.Reversed()});
    }
    for (size_t i = 0; i < bars.size(); ++i) {
        sheet.Canvas.RARAze = pens[i];
        OutlineBar(bars[i], sheet);
    }
    if (options.NrLaLaturi && frame.FormaNereg() && !AreSusJosStDrClare(*frame.FormaNereg()))
        NumberSides(*frame.FormaNereg(), sheet);
}

void DeseneazaProfileSup(const TObjComanda& item, const TSheet& sheet,
                         const TDrawingOptions& options) {
    if (item.PrSup().SpreInterior())
        return;
    for (const TProfileSupLatura* list : item.PrSup().Liste()) {
        const bool clockwise = list->FLatura->FDirBolta > 0;
        for (const TProfilSupLatura* bar : list->ListaProfile()) {
            if (!bar->Vizibil() || bar->FFaraDesen)
                continue;
            SetBarTools(sheet, options, bar->FProfil, bar->UnghiDreaptaInSensulAcelorDeAxaX());
            // The figure goes out along one long edge and back along the other, so the inner arc
            // turns against the outer one.
            sheet.Figure({{bar->FP2, bar->FP3, bar->FCercExt, clockwise},
                          {bar->FP4, bar->FP1, bar->FCercInt, !clockwise}});
            // May be null, where the bar has no such accessory. The grille comes after the figure,
            // so it lies on top of the bar's filling.
            const TAccesoriu* accessory = AccesoriulGrilei(item, *bar);
            if (accessory && (accessory->TipAccesoriu == TTipAccesoriu::GrilaVentSusProfil ||
                              accessory->TipAccesoriu == TTipAccesoriu::GrilaVentJosProfil))
                DeseneazaGrilaVentSusJos(*bar, sheet, options);
        }
    }
}
