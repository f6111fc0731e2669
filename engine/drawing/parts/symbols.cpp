/*
 * Draws the sign that shows how a sash opens. DeseneazaSimbolDeschidere sets the pen and then
 * takes one of two ways: DrawSymbolInBox for rectangular sashes and for modes without a hinge
 * side, or SwingPath for shaped sashes that turn or tilt about a side. Signs in a box are given in
 * shares from 0 to 1, which TSymbolBox converts just before drawing, so they stretch with the
 * sash. Arrowheads and the cross are sized by PaperMM instead and don't.
 */
#include "engine/core/settings/settings.h"
#include "engine/design/openings/glazing.h"
#include "engine/drawing/paper/fills.h"
#include "engine/drawing/parts/parts.h"
#include "engine/model/shape_queries.h"

namespace {

/// Draws the signs for ways of opening, in shares of a box's width and height.
class TSymbolBox {
public:
    TSymbolBox(const TSheet& sheet, const TBounds& box) : FSheet(sheet), FBox(box) {}

    // Taken by value because the shares are overwritten with real points.
    void Path(std::vector<TPointD> shares) const {
        for (TPointD& share : shares)
            share = Point(share);
        FSheet.Path(shares);
    }

    void DottedPath(std::vector<TPointD> shares) const {
        // Puts the pen back at the end of the scope, so the dots don't reach the next path.
        const TKeptTools kept(FSheet.Canvas);
        FSheet.Canvas.RARAze.SetStyle(psDot);
        Path(std::move(shares));
    }

    /// About the hinges at this share of the width or height.
    void Turn(double hinges) const { Path({{hinges, 0}, {1 - hinges, 0.5}, {hinges, 1}}); }
    void Tilt(double hinges) const { Path({{0, hinges}, {0.5, 1 - hinges}, {1, hinges}}); }

    // The solid half points to `tip`, the dotted one to the opposite edge. With axis 0.25 and tip
    // 1 the solid lines meet at the right edge and the dotted ones at the left.
    void Pivot(double axis, double tip) const {
        Path({{axis, 0}, {tip, 0.5}, {axis, 1}});
        DottedPath({{axis, 1}, {1 - tip, 0.5}, {axis, 0}});
    }

    void Arrow(const TPointD& from, const TPointD& to) const {
        Path({from, to});
        // Comes after the shaft, which keeps the caller's style; just the head is forced to be
        // solid.
        const TKeptTools kept(FSheet.Canvas);
        FSheet.Canvas.RARAze.SetStyle(psSolid);
        const TPointD tip = FSheet.At(Point(to));
        const TPointD back =
            PunctPeDreaptaLaDistanta(tip, FSheet.At(Point(from)), FSheet.PaperMM) - tip;
        // `back` is one PaperMM long and points from the tip along the shaft. For an arrow to the
        // right it is (-1, 0) in that unit, and the barbs end at (-2, -1) and (-2, 1). Swapping X
        // and Y gives a right angle for level and upright arrows, the kinds drawn here, but not
        // for slanting ones.
        for (const double side : {-1, 1})
            FSheet.Stroke(tip, tip + back.Zoom(2, 2) + TPointD{back.Y * side, back.X * side});
    }

    /// From this third of the width to the other.
    void Slide(double from) const { Arrow({from, 0.5}, {1 - from, 0.5}); }

    void LiftAndSlide(double from) const {
        Path({{from, 0.5}, {from, 2.0 / 3}});
        Slide(from);
    }

    void Cross() const {
        const TPointD middle = FSheet.At(Point({0.5, 0.5}));
        // Rounded for a painter, so that the arms have whole lengths on both sides of the middle.
        const double arm = FSheet.Canvas.Painter() ? std::round(FSheet.PaperMM) : FSheet.PaperMM;
        for (const TPointD& reach : {TPointD{arm, 0}, TPointD{0, 2 * arm}})
            FSheet.Stroke(middle - reach, middle + reach);
    }

private:
    TPointD Point(const TPointD& share) const {
        // std::lerp is exact at 0 and 1, so signs end precisely on the box's edges.
        return {std::lerp(FBox.XMin, FBox.XMax, share.X), std::lerp(FBox.YMin, FBox.YMax, share.Y)};
    }

    const TSheet& FSheet;
    TBounds FBox;
};

bool SwingsAboutASide(TModDeschidere mode) {
    return TSetModDeschidere{mdOBS, mdOBD, mdOS, mdOD, mdBJOS, mdBSUS}.Contains(mode);
}

/// In a triangle the lines would run along its sides, so they keep away from the corners.
TEdge ClearOfCorners(const TLatura& side) {
    // A side of 1000 in a triangle loses 200 at either end and keeps 600. In other shapes the
    // whole side is used.
    const double inset = EsteTriunghi(*side.FParinteFormaN) ? side.Length() / 5 : 0;
    return {PunctPeDreaptaLaDistanta(side.P1(), side.P2(), inset),
            PunctPeDreaptaLaDistanta(side.P2(), side.P1(), inset)};
}

/// Only then is a symbol drawn by inverting what lies below, which can't be done smoothly.
bool HidesBlackLines(const TRama& sash, const TSheet& sheet) {
    const auto isDark = [&](TColor colour) {
        return EsteCuloareInchisa(sheet.State.ColorTrs(colour));
    };
    const auto hasDarkGlass = [&](const TOchi& pane) { return isDark(pane.FTermopan.Culoare); };
    // Of the profiles just the upper one is tested, but of the panes one dark one is enough.
    return isDark(SeenColour(sheet, sash.ProfilSus())) ||
           FirstThat(ListaOchiuriCuTermopanDimPeste0mm(*sash.Ochi(), true), hasDarkGlass);
}

} // namespace

void DrawSymbolInBox(const TSheet& sheet, TModDeschidere mode, const TBounds& box,
                     bool tiltsDownward) {
    constexpr double third = 1.0 / 3;
    const TSymbolBox symbol(sheet, box);
    // These four modes combine two movements, so they get the tilting mark here and their second
    // mark in the switch. `tiltsDownward` affects no other mode.
    if (TSetModDeschidere{mdOBS, mdOBD, mdCBS, mdCBD}.Contains(mode))
        symbol.Tilt(tiltsDownward ? 0 : 1);
    switch (mode) {
    case mdFIX:
        return;
    case mdOBS:
    case mdOS:
        return symbol.Turn(0);
    case mdOBD:
    case mdOD:
        return symbol.Turn(1);
    case mdBJOS:
        return symbol.Tilt(1);
    case mdBSUS:
        return symbol.Tilt(0);
    case mdCBS:
    case mdCS:
        // The arrow starts at one third and ends at two thirds, pointing right; starting at two
        // thirds turns it to the left.
        return symbol.Slide(third);
    case mdCBD:
    case mdCD:
        return symbol.Slide(2 * third);
    case mdCRS:
        return symbol.LiftAndSlide(third);
    case mdCRD:
        return symbol.LiftAndSlide(2 * third);
    case mdCF:
        return symbol.Cross();
    case mdGLTN:
        // Shares grow downward, so going from two thirds to one third points up.
        return symbol.Arrow({0.5, 2 * third}, {0.5, third});
    case mdGLTNJ:
        return symbol.Arrow({0.5, third}, {0.5, 2 * third});
    case mdPVT:
        symbol.Path({{0, 0.5}, {0.5, 0}, {1, 0.5}});
        return symbol.DottedPath({{1, 0.5}, {0.5, 1}, {0, 0.5}});
    case mdPRLL:
        symbol.Tilt(0);
        return symbol.Tilt(1);
    case mdPVTVS:
        return symbol.Pivot(0.25, 1);
    case mdPVTVD:
        return symbol.Pivot(0.75, 0);
    }
}

std::vector<TPointD> SwingPath(TModDeschidere mode, const TLatura& side,
                               const TPuncteOsciloBatant& tips) {
    const TEdge hinges = ClearOfCorners(side);
    // One unbroken path holds both marks: the first three points tilt about this side, the last
    // three turn about its neighbour LSt(), and hinges.From belongs to both. mdOBD does the same
    // from the other end with LDr().
    if (mode == mdOBS)
        return {hinges.To, tips.Oscilant, hinges.From, tips.BatantSt,
                ClearOfCorners(*side.LSt()).From};
    if (mode == mdOBD)
        return {hinges.From, tips.Oscilant, hinges.To, tips.BatantDr,
                ClearOfCorners(*side.LDr()).To};
    if (SwingsAboutASide(mode))
        return {hinges.To, tips.Oscilant, hinges.From};
    return {};
}

void DeseneazaSimbolDeschidere(const TRama& frame, const TSheet& sheet,
                               const TDrawingOptions& options) {
    const TOchi* holder = frame.FParinteOchi;
    // A frame that lies in no opening has no way of opening to show.
    if (!holder || !sheet.Engine.SetariOV().SetariDiverse_cbxDeseneazaDescFero)
        return;
    const TKeptTools kept(sheet.Canvas);
    // Solid lines mean that the sash opens towards the viewer, dotted ones that it opens away.
    sheet.SetPen(Ink::Black, sheet.LineWidth(options),
                 OpensTowardsViewer(*holder, sheet) ? psSolid : psDot);
    // pmNot inverts the colours below, which keeps the sign visible on dark ones. The kept tools
    // restore the mode afterwards.
    if (options.Color && !sheet.Definitions.ListareLaImprimata && HidesBlackLines(frame, sheet))
        sheet.Canvas.RARAze.SetMode(pmNot);

    const TFormaNereg* shape = frame.FormaNereg();
    // A shaped sash with a swinging mode but no FLaturaBalamaleCcv gets no sign.
    if (!shape || !SwingsAboutASide(holder->FModDeschidere))
        DrawSymbolInBox(sheet, holder->FModDeschidere, BoxAt(*frame.Ochi(), cp0));
    else if (shape->FLaturaBalamaleCcv)
        sheet.Path(SwingPath(holder->FModDeschidere, *shape->FLaturaBalamaleCcv, shape->FPuncte));
}
