/*
 * Draws what is mounted on an opening, in layers: what lies behind the window, what is built into
 * it and what stands in front. Each layer asks AccessoriesOn what the opening has, then draws
 * scripted accessories from their scripts and the generic shutters, insect screens and grilles
 * with plain figures. Whether a layer faces the viewer depends on the sheet's side, so shutter
 * slats belong to the back layer from inside and to the front one from outside. Scripted drawings
 * take their offsets from a cache, so RefreshAccessoryDrawings belongs before the layers.
 */
#include "engine/model/accessories.h"

#include "engine/design/accessories/accessory_functions.h"
#include "engine/design/glass/opening_glass.h"
#include "engine/drawing/accessory_pictures.h"
#include "engine/drawing/parts/parts.h"
#include "foundation/numbers/rounding.h"

namespace {

// TTipAccesoriu::RulouCuPlasa is in both sets, so such an accessory counts as a shutter and as a
// screen.
constexpr TTipuriAccesorii Shutters{TTipAccesoriu::Rulou, TTipAccesoriu::RulouCuPlasa};
constexpr TTipuriAccesorii InsectScreens{TTipAccesoriu::Plasa, TTipAccesoriu::RulouCuPlasa};

// An opening without a shape of its own gets an empty result. ReferenceBox relies on this, as it
// uses the opening's shape without a test.
TAccesoriiDesenate AccessoriesOn(const TOchi& opening) {
    return opening.FFormaNereg ? TipuriAccesoriiCuDesenGenericDirectPeAcestOchi(opening)
                               : TAccesoriiDesenate();
}

// Splits the scripted accessories between the built-in layer and the front one, so that neither
// repeats what the other draws on the viewer's side.
bool IsBuiltIn(const TOchi& opening, int index) {
    return AccesoriiBaza(opening).PAccesoriu(index)->PozitieIntExt == u"Integrat";
}

/// What an accessory's sizes were taken from.
TBounds ReferenceBox(const TOchi& opening, const TAccesoriu& accessory) {
    const TTipCalcCoteAcc kind = accessory.TipCalcCoteAcc();
    const TFormaNereg* shape = kind == tccaGeam     ? opening.FFormaNC_Geam.get()
                               : kind == tccaLumina ? opening.FFormaNC_Total.get()
                                                    : nullptr;
    // Falls back on the opening's own shape for other kinds, and also where the glass or light
    // shape is missing.
    return (shape ? shape : opening.FormaNereg())->DeterminaMargini();
}

/// What its script draws on the viewer's side of the window, or on the other.
void DrawScriptedAccessory(const TOchi& opening, int index, const TSheet& sheet, bool inFront) {
    TAccesorii& accessories = AccesoriiBaza(opening);
    TAccesoriu& accessory = *accessories.PAccesoriu(index);
    const TTipScriptAcc kind = sheet.FromInside() ? TTipScriptAcc::Desen : TTipScriptAcc::DesenVExt;
    const TAccScriptCache& cache = accessory.Cache(kind);
    const TBounds box = ReferenceBox(opening, accessory);
    // With an offset of 30 and a width of 100, the corner lies 30 mm to the left of the box's XMin
    // from inside, but 130 mm from outside, where the sheet is mirrored.
    const double toLeft =
        cache.OutOffsetX.toDouble() + (sheet.FromInside() ? 0 : cache.CacheWidthMM());
    // The sideways offset is taken off in pixels, after X has mirrored the point; in millimetres
    // it would go the wrong way from outside. Y isn't mirrored, so there it can go in before.
    const QPoint corner(ClampedInt(sheet.X(box.XMin) - toLeft * sheet.Zoom),
                        ClampedInt(sheet.Y(box.YMin - cache.OutOffsetY.toDouble())));

    const TKeptTools kept(sheet.Canvas);
    sheet.SetPen(Ink::Black);
    sheet.SetBrush(Ink::White);
    // The filter names a side of the window, not of the viewer: the front seen from inside and the
    // back seen from outside are both Int, the other two cases Ext.
    CreazaImagineAccesoriuCanvas(accessories, index, kind,
                                 {.Canvas = &sheet.Canvas,
                                  .Area = QRect(corner, QSize()),
                                  .Filtru = inFront == sheet.FromInside()
                                                ? TTipFiltruDesenAcc::Int
                                                : TTipFiltruDesenAcc::Ext},
                                 sheet.Zoom);
}

/// Lowered by a third.
void DeseneazaLameleDeRulou(const TSheet& sheet, const TBounds& box) {
    constexpr double slat = 45;
    // Whole slats that cover at least a third of the height, up to 200 of them. A box 1500 high
    // needs 500 / 45, so 12 slats, which reach down to 540.
    const int count = std::min(ClampedInt(std::ceil((box.YMax - box.YMin) / 3 / slat)), 200);
    for (int i = 0; i < count; ++i)
        sheet.Box({box.XMin, box.XMax, box.YMin + i * slat, box.YMin + (i + 1) * slat});
}

/// Only a piece of it, so that the glass shows.
void DeseneazaPlasaInsecte(const TSheet& sheet, const TBounds& box) {
    // The lower edge slants: in a box 1600 high it runs from 200 below the top at XMax to 800 at
    // XMin. The hatching is drawn without a pen, so that this edge alone gets a line.
    const TPointD right{box.XMax, std::lerp(box.YMin, box.YMax, 0.125)};
    const TPointD left{box.XMin, MiddleOf(box).Y};
    sheet.ClearPen();
    sheet.SetBrush(Ink::Silver, bsCross);
    sheet.Polygon({{box.XMin, box.YMin}, {box.XMax, box.YMin}, right, left});
    sheet.SetPen(Ink::Silver);
    sheet.Line(right, left);
}

} // namespace

void RefreshAccessoryDrawings(const TFereastraUsa& window, const TSheet& sheet) {
    // While something is being dragged the scripts aren't run again, and the drawings stay as they
    // were.
    const bool isDragging =
        sheet.State.swDesenMiscareBandou || sheet.State.swDesenAgatatPunctFormaNereg;
    TAccesorii& accessories = AccesoriiValide(window);
    if (window.FormaNereg() && accessories.Count() > 0 && !isDragging)
        RefreshCacheDesenAccDinScriptDacaEsteCazul(accessories);
}

// A wide test: any scripted accessory counts, since its script decides at drawing time what falls
// on the far side.
bool HasAccessoriesBehind(const TOchi& opening) {
    const TAccesoriiDesenate drawn = AccessoriesOn(opening);
    return drawn.Tipuri.Intersects(Shutters) || drawn.Tipuri.Intersects(InsectScreens) ||
           !drawn.IndexAccScript.empty();
}

void DeseneazaAccesoriulDinSpateleFerestreiCarePicaDirectPeAcestOchi(
    const TOchi& opening, const TSheet& sheet, const TDrawingOptions& options) {
    const TAccesoriiDesenate drawn = AccessoriesOn(opening);
    for (const int index : drawn.IndexAccScript)
        DrawScriptedAccessory(opening, index, sheet, false);
    // The slats are drawn twice, first as fills without lines and then as lines without fill. The
    // screen goes in between, so the fill doesn't hide its hatching and the lines stay on top.
    const bool showsSlats = drawn.PAccRulou && sheet.FromInside();
    if (showsSlats) {
        sheet.ClearPen();
        sheet.SetBrush(options.Color ? drawn.PAccRulou->RGBInterior : Ink::White);
        DeseneazaLameleDeRulou(sheet, BoxAt(opening, cpTotal));
    }
    if (drawn.Tipuri.Intersects(InsectScreens))
        DeseneazaPlasaInsecte(sheet, BoxAt(opening, cpTotal));
    if (showsSlats) {
        sheet.SetPen(Ink::Black, sheet.LineWidth(options));
        sheet.ClearBrush();
        DeseneazaLameleDeRulou(sheet, BoxAt(opening, cpTotal));
    }
}

void DrawBuiltInAccessories(const TOchi& opening, const TSheet& sheet,
                            const TDrawingOptions& options) {
    using enum TTipAccesoriu;
    const TAccesoriiDesenate drawn = AccessoriesOn(opening);
    if (!drawn.Tipuri.IsEmpty()) {
        const TBounds outer = BoxAt(opening, cp0), light = BoxAt(opening, cpTotal);
        // Sets the height of the grille at the glass: the default of 100 lets it run from 5 to 70
        // below the top of the light.
        const double height = opening.FDifC_GeamAccSus > 0 ? opening.FDifC_GeamAccSus : 100;
        if (drawn.Tipuri.Contains(GrilaVentSusProfil))
            DrawGrille(sheet, options, {light.XMin, light.XMax, outer.YMin + 5, outer.YMin + 35});
        if (drawn.Tipuri.Contains(GrilaVentJosProfil))
            DrawGrille(sheet, options, {light.XMin, light.XMax, outer.YMax - 35, outer.YMax - 5});
        if (drawn.Tipuri.Contains(GrilaVentSusTerm))
            DrawGrille(
                sheet, options,
                {light.XMin + 10, light.XMax - 10, light.YMin + 5, light.YMin + height - 30});
    }
    for (const int index : drawn.IndexAccScript)
        if (IsBuiltIn(opening, index))
            DrawScriptedAccessory(opening, index, sheet, true);
}

void DeseneazaAccesoriulDinFataFerestreiCarePicaDirectPeAcestOchi(const TOchi& opening,
                                                                  const TSheet& sheet,
                                                                  const TDrawingOptions& options) {
    const TAccesoriiDesenate drawn = AccessoriesOn(opening);
    for (const int index : drawn.IndexAccScript)
        if (!IsBuiltIn(opening, index))
            DrawScriptedAccessory(opening, index, sheet, true);
    // From inside, the slats were drawn with the back layer.
    if (!drawn.PAccRulou || sheet.FromInside())
        return;
    constexpr double rail = 50;
    const TBounds box = BoxAt(opening, cp0);
    sheet.SetPen(Ink::Black, sheet.LineWidth(options));
    sheet.SetBrush(options.Color ? drawn.PAccRulou->RGBExterior : Ink::White);
    // The slats leave 50 mm free on each side for the rails: a box 1000 wide has slats of 900.
    DeseneazaLameleDeRulou(sheet, {box.XMin + rail, box.XMax - rail, box.YMin, box.YMax});
    sheet.Box({box.XMin, box.XMin + rail, box.YMin, box.YMax});
    sheet.Box({box.XMax - rail, box.XMax, box.YMin, box.YMax});
}

void DrawGrille(const TSheet& sheet, const TDrawingOptions& options, const TBounds& box) {
    const TKeptTools kept(sheet.Canvas);
    sheet.SetPen(Ink::Black, sheet.LineWidth(options));
    sheet.SetBrush(Ink::Black, bsVertical);
    // pmNot inverts what lies underneath. The kept pen matters here, or later lines would be
    // inverted as well.
    if (options.Color) // so that it shows on any bar
        sheet.Canvas.RARAze.SetMode(pmNot);
    sheet.Box(box);
}
