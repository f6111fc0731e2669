/*
 * Draws a window or a panel in layers on a canvas, the later ones over the earlier. Deseneaza
 * picks a fading and hands over to DrawFadedWindow, which settles the mullions' fixings if that is
 * due, makes a sheet that turns the window's millimetres into pixels, and runs body, fittings,
 * texts, marks and sections in that order. DeseneazaPanou calls Deseneaza for its pieces with the
 * view's corner moved, and adds couplings, dimensions and the selection. The fading is kept in
 * state that outlives a drawing, so scoped rollbacks put it back. The size functions tell a caller
 * how much room to leave.
 */
#include "engine/drawing/item_drawing.h"

#include "engine/design/joints/mullion_fixing.h"
#include "engine/design/names/display_names.h"
#include "engine/design/parts/mullions.h"
#include "engine/design/parts/reading_order.h"
#include "engine/design/parts/selection.h"
#include "engine/design/parts/view.h"
#include "engine/drawing/marks/marks.h"
#include "engine/drawing/paper/fills.h"
#include "engine/drawing/parts/parts.h"
#include "engine/model/glazing_bars.h"
#include "engine/model/order.h"
#include "foundation/numbers/rounding.h"
#include "foundation/translation/messages.h"

#include <QScopedValueRollback>

namespace {

/// By how much colours fade while this lasts.
using TFading = QScopedValueRollback<int>;

// 1 leaves colours as they are. With ExDinCom only what the order leaves out gets 7; with Toate
// the second argument doesn't matter.
int FadingFor(const TVariabile_DefOchiuri& state, bool isLeftOutOfOrder) {
    const bool fades = state.TipTransparenta == TTipTransparenta::Toate ||
                       (state.TipTransparenta == TTipTransparenta::ExDinCom && isLeftOutOfOrder);
    return fades ? 7 : 1;
}

/// Under the box's left end, ending so many pixels below it.
void WriteCaption(const TSheet& sheet, const TBounds& box, double below, const QString& text) {
    sheet.Write({sheet.LeftOf(box), sheet.Y(box.YMax) + below - sheet.SizeOf(text).Y}, text);
}

// The distance comes in millimetres on paper, and PaperMM turns it into pixels, so it doesn't
// depend on the scale of the drawing.
void ScrieTextVedere(const TSheet& sheet, const TBounds& box, double paperBelow, bool inColour) {
    sheet.SetFont(sheet.Definitions.FontImplicit.GetSize(), fsBold,
                  inColour ? sheet.State.FTipVedereIntExtColor : Ink::Black);
    sheet.SetBrush(inColour ? sheet.State.FTipVedereIntExtBrushColor : Ink::White);
    const TOVTrsStringsV2& texts = sheet.Engine.RS();
    WriteCaption(sheet, box, paperBelow * sheet.PaperMM,
                 sheet.FromInside() ? texts.rsVedereInt : texts.rsVedereExt);
}

// A window

void ScrieDenumirePtDxf(const TFereastraUsa& window, const TSheet& sheet,
                        const TDrawingOptions& options) {
    sheet.SetFont(sheet.Definitions.FontImplicit.GetSize(), fsBold);
    sheet.SetBrush(Ink::White);
    // Two scales meet here: dimension lines take millimetres on paper, hence PaperMM, while the
    // frame's profile is measured on the window, hence Zoom. Without dimension lines the name
    // moves up into their room.
    const double taken = options.HasDimensions() ? CoteHeightMM(window) * sheet.PaperMM : 0;
    WriteCaption(sheet, TotalBox(window),
                 taken + std::ceil(window.ProfilToc().C_Total) * sheet.Zoom,
                 FormateazaDenumire(window));
}

// Climbs from a frame to the opening that holds it and on to that opening's frame. A root frame
// gives 0, a sash in it 1, a sash within that sash 2.
int DepthOfSash(const TRama* frame) {
    int depth = 0;
    for (; frame->FParinteOchi; frame = frame->FParinteOchi->RamaInCareEste())
        ++depth;
    return depth;
}

/// From the furthest to the nearest: a sash that opens towards the viewer lies on what holds it,
/// and sliding ones go by their planes.
std::vector<TRama*> FramesInLayers(const TFereastraUsa& window, const TSheet& sheet) {
    // The lowest key is drawn first. A sash that opens away from the viewer gets -1, its root 0,
    // and one that opens towards the viewer 1, so they are laid in that order. At equal depth the
    // higher FPlanCcv goes first.
    const auto layer = [&](const TRama* frame) {
        const bool isNear = frame->FParinteOchi && OpensTowardsViewer(*frame->FParinteOchi, sheet);
        return std::pair(isNear ? DepthOfSash(frame) : -DepthOfSash(frame), -frame->FPlanCcv);
    };
    std::vector<TRama*> frames = window.FRame;
    // Stable, so that frames with equal keys keep the window's own order from one drawing to the
    // next.
    std::ranges::stable_sort(frames, {}, layer);
    return frames;
}

// The sheet is taken by value because GlassIsPainted is set on it below: the caller's sheet, which
// the later layers use, keeps its own flag.
void DrawBody(const TFereastraUsa& window, TSheet sheet, const TDrawingOptions& options) {
    DeseneazaProfileSup(window, sheet, options);
    RefreshAccessoryDrawings(window, sheet);
    // Accessories behind the window must lie over the glass but under the frames. So the glass of
    // the whole window is filled first, then the accessories are drawn, and the frames follow. The
    // flag tells the later steps that the glass is done. Without such accessories this pass is
    // skipped.
    if (FirstThat(window.FOchiuri, HasAccessoriesBehind)) {
        for (const TOchi* opening : window.FOchiuri)
            UmpleInteriorGeamLaCotaTotal(*opening, sheet, options);
        sheet.GlassIsPainted = true;
        for (const TOchi* opening : window.FOchiuri)
            DeseneazaAccesoriulDinSpateleFerestreiCarePicaDirectPeAcestOchi(*opening, sheet,
                                                                            options);
    }
    for (TRama* frame : FramesInLayers(window, sheet))
        DeseneazaRama(*frame, sheet, options);
    // After the frames, which would otherwise paint over the numbers.
    if (options.NrLaUmpluturi)
        DeseneazaNrUmpluturi(window, sheet);
}

// Options are a copy, so that the edits can be dropped here when there are no dimensions, while
// the caller's options stay as they were.
void DrawFittings(const TFereastraUsa& window, const TSheet& sheet, TDrawingOptions options) {
    if (!options.HasDimensions())
        options.EditCote = nullptr;
    // Scripts go first because the sets need to know the outcome: their last argument is true just
    // when no script drew. If Feronerie is off the scripts aren't run at all, and that argument is
    // true too.
    const bool drewByScripts = options.Feronerie && DeseneazaFeroneria(window, sheet);
    const bool usesSets = options.DesenFeronerieDinSet != 0;
    if (usesSets)
        DeseneazaFeroneriaDinSet(window, sheet, options.DesenFeronerieDinSet, !drewByScripts);
    for (const TOchi* opening : window.FOchiuri)
        DeseneazaAccesoriulDinFataFerestreiCarePicaDirectPeAcestOchi(*opening, sheet, options);
    for (TRama* sash : CcvSort(window)) {
        DeseneazaSimbolDeschidere(*sash, sheet, options);
        // With sets the handle's dimension comes from the set's drawing. DeseneazaManer is the
        // other way, taken only without sets and unless the option is dcmNu.
        if (usesSets)
            DeseneazaCotaManerDupaPCotaManerDinDesen(*sash, sheet, options);
        else if (options.TipDesenCotaManer != dcmNu)
            DeseneazaManer(*sash, sheet, options);
        DeseneazaDenumireSetFeronerie(*sash, sheet);
    }
}

void DrawTexts(const TFereastraUsa& window, const TSheet& sheet, const TDrawingOptions& options) {
    if (options.HasDimensions())
        DeseneazaCoteFerUsa(window, sheet, options);
    // A window in a panel gets neither caption: DeseneazaPanou writes the view's text once, under
    // the whole panel.
    if (window.InPanou())
        return;
    // The text goes below the dimension lines. With edits it moves down by another
    // CoteEditHeightMM + 2 = 11 millimetres on paper, to clear their boxes.
    if (sheet.State.swDeseneazaTextVedereIntExt())
        ScrieTextVedere(sheet, TotalBox(window),
                        CoteHeightMM(window) + (options.EditCote ? CoteEditHeightMM + 2 : 0),
                        options.Color);
    if (sheet.State.swDesenPentruExportDXF)
        ScrieDenumirePtDxf(window, sheet, options);
}

void DrawMarks(const TFereastraUsa& window, const TSheet& sheet, const TDrawingOptions& options) {
    if (options.Selectie) {
        MarkSelectedOpenings(window, sheet, options);
        MarkSelectedMullion(window, sheet);
    }
    MarkWelds(window, sheet);
    const int pane = sheet.Definitions.MARCARE_NrTermopan;
    // Two independent requests, an opening by its number and one by its pane's number. Opening
    // numbers count from 0, so a negative one means none; for panes 0 means none as well. A number
    // that finds no opening gives null and is skipped.
    for (const TOchi* marked :
         {options.NrOchiMarcat >= 0 ? window.OchiDupaNr(options.NrOchiMarcat) : nullptr,
          pane > 0 ? OchiDupaNrUmplutura(window, pane) : nullptr})
        if (marked)
            DeseneazaSelectie(*marked, sheet, Ink::Black, ClampedInt(0.7 * sheet.PaperMM));
    if (options.NrLaLaturi)
        DeseneazaNrBandouri(window, sheet);
    if (sheet.State.swDesenMiscareBandou)
        DrawMullionGuides(window, sheet);
    // Moving a mullion shows both guides and dimensions, advanced editing only the dimensions.
    if (sheet.State.swDesenMiscareBandou || sheet.State.swDesenEditareAvansata)
        DrawMullionDimensions(window, sheet, options.EditCote);
}

// The lines cross at FPunctSectiune, where the sections are taken. They reach 5 pixels past the
// window's box on each side, whatever the scale, since the 5 is added after the conversion to
// pixels.
void DeseneazaLiniiSectiuni(const TFereastraUsa& window, const TSheet& sheet) {
    const TBounds box = TotalBox(window);
    const TPointD crossing = sheet.At(window.FPunctSectiune);
    sheet.SetPen(Ink::Red);
    sheet.SetBrush(Ink::Black);
    sheet.Stroke({sheet.LeftOf(box) - 5, crossing.Y}, {sheet.RightOf(box) + 5, crossing.Y});
    sheet.Stroke({crossing.X, sheet.Y(box.YMin) - 5}, {crossing.X, sheet.Y(box.YMax) + 5});
    sheet.Canvas.Circle(crossing.X, crossing.Y, 5);
}

/// The level one above the window, the upright one on its left.
void DrawSections(const TFereastraUsa& window, const TSheet& sheet, const TDrawingView& view) {
    // Copies, so that mirroring them for the view from outside leaves the window's own sections
    // alone. The level one is turned over both ways, the upright one only from left to right.
    TOVDXF level = window.FSectiuneO, upright = window.FSectiuneV;
    if (!sheet.FromInside()) {
        level.MirrorCenterX();
        level.MirrorCenterY();
        upright.MirrorCenterX();
    }
    const auto draw = [&](const TOVDXF& section, const TPointD& aside) {
        // The offset is in the window's millimetres and so goes through Zoom. The level section
        // starts to the right of the upright one's width, and the upright one below the level
        // one's height, which leaves the corner between them empty.
        const TPointD corner = view.Dep + aside.Zoom(sheet.Zoom, sheet.Zoom);
        section.Draw(sheet.Canvas, view.DPI, ClampedInt(corner.X), ClampedInt(corner.Y), 0, 0,
                     view.Scara);
    };
    sheet.SetPen(Ink::Black);
    draw(level, {DxfWidth(window), 0});
    draw(upright, {0, DxfHeight(window)});
    if (sheet.State.DesenSectiuni.LiniiSectiuni)
        DeseneazaLiniiSectiuni(window, sheet);
}

// The layers rely on their order: fittings lie over frames, texts over fittings, and marks over
// them all.
void DrawFadedWindow(TFereastraUsa& window, const TDrawingView& view,
                     const TDrawingOptions& options, int fading) {
    if (window.FRame.empty())
        return;
    // Done before the sheet is made and anything is drawn. Clearing the flag saves the work on
    // later drawings until something sets it again, and it is the reason why the window can't be
    // const here.
    if (window.FswRe_AplicaLogica_PrindereBandou) { // the fixings show
        AplicaLogica_PrindereBandouCuSetariDinBazaDate(window);
        window.FswRe_AplicaLogica_PrindereBandou = false;
    }
    const TSheet sheet = TSheet::OfOutline(window, view);
    // Both guards work by scope: on return the canvas gets its tools back first, and then the
    // state its former fading.
    const TFading fade(sheet.State.Transparenta, fading);
    const TKeptTools kept(sheet.Canvas);
    DrawBody(window, sheet, options);
    DrawFittings(window, sheet, options);
    DrawTexts(window, sheet, options);
    DrawMarks(window, sheet, options);
    if (sheet.State.DesenSectiuni.PeFerUsa != TShowCrossSection::None)
        DrawSections(window, sheet, view);
}

// Makes its own sheet from the view, so it can run after the window's drawing is finished. A pick
// that finds no bars draws nothing.
void MarkPickedBar(const TFereastraUsa& window, const TDrawingView& view, const TPickedBar& pick,
                   TBarMark mark) {
    const TKeptTools kept(view.Suprafata);
    if (const TSprosuri* bars = BarsOfPick(window, pick))
        DeseneazaSpros(*bars, pick.NrSpros, TSheet::OfOutline(window, view), mark);
}

// A panel

/// None for a piece that the window doesn't have.
std::optional<TBounds> BoxOfPiece(const TFereastraUsa* window, int piece) {
    // Accepts a null window and any number, so callers can pass on the result of a lookup, or
    // count upwards until there is no box. The shorter of the two lists sets the limit: with 3
    // lefts and 2 tops, piece 2 has none.
    if (!window || piece < 0 ||
        size_t(piece) >= std::min(window->FLeft.size(), window->FTop.size()))
        return std::nullopt;
    const double left = window->FLeft[size_t(piece)], top = window->FTop[size_t(piece)];
    return TBounds{left, left + window->TotalWidth(), top, top + window->TotalHeight()};
}

// A window draws itself from the view's corner, so placing a piece takes no more than moving that
// corner to the piece's top left pixel. Scale and resolution stay the panel's.
TDrawingView ViewOfPiece(const TSheet& panelSheet, const TBounds& box) {
    TDrawingView view = panelSheet.View();
    view.Dep = {panelSheet.LeftOf(box), panelSheet.Y(box.YMin)};
    return view;
}

/// The selected piece comes last: it may be on its way across the others.
void DrawPieces(const TPanou& panel, const TSheet& sheet, TDrawingOptions options) {
    // What belongs to the panel as a whole, or would be repeated on every piece, is switched off:
    // dimensions, the marked opening, the selected bar and the edits.
    options.DeseneazaCote = TTipDesenCoteFU::Nu;
    options.NrOchiMarcat = -1;
    options.SprosSel = false;
    options.EditCote = options.EditProfile = nullptr;
    const TFereastraUsa* selected =
        options.SelectieInPanou ? panel.FereastraUsaSelectata() : nullptr;
    // Two passes over the same pieces, each drawing only its own share. With windows A (2 pieces)
    // and B (1), and A's piece 1 selected, the first pass draws A0 and B0, the second A1. Without
    // a selection the second draws nothing. The inner loop ends at the first number that has no
    // box.
    for (const bool drawsSelected : {false, true})
        for (TFereastraUsa* window : panel.FerestreUsi())
            for (int piece = 0; const auto box = BoxOfPiece(window, piece); ++piece)
                if (drawsSelected ==
                    (window == selected && piece == window->FSelection.NrBucataSel))
                    Deseneaza(*window, ViewOfPiece(sheet, *box), options);
}

// At least one pixel each way, so that a thin coupling doesn't vanish. At a zoom of 0.2 a pixel is
// 5 millimetres, and a coupling 3 wide is drawn 5 wide.
TBounds BoxOfCoupling(const TProfilLegatura& coupling, const TSheet& sheet) {
    const double pixel = 1 / sheet.Zoom;
    return {coupling.FLeft, coupling.FLeft + std::max(coupling.Width(), pixel), coupling.FTop,
            coupling.FTop + std::max(coupling.Height(), pixel)};
}

void DrawCoupling(const TProfilLegatura& coupling, const TSheet& sheet,
                  const TDrawingOptions& options) {
    SetBarTools(sheet, options, coupling.FProfil, coupling.UnghiDreaptaFaxaDeAxaX());
    // Has to follow SetBarTools, whose brush it replaces. Without colour a coupling is solid
    // black, except for the profile that MARCARE_IDUnicProfil picks out, which keeps the brush it
    // was given.
    if (!options.Color &&
        !coupling.FProfil.AreIDUnicProfilOricare(sheet.Definitions.MARCARE_IDUnicProfil))
        sheet.SetBrush(Ink::Black);
    sheet.Box(BoxOfCoupling(coupling, sheet));
}

// Frames only, with the brush cleared, so that the drawing beneath stays visible. Each group sets
// its pen before it draws, and the order matters: the dotted pen for the window that a coupling is
// delivered on must not reach the thicker frames of the multiple selection. A position without a
// window passes null to BoxOfPiece and is left out.
void MarkSelectionInPanel(const TPanou& panel, const TSheet& sheet) {
    const auto markPiece = [&](const TFereastraUsa* window, int piece, int margin) {
        if (const auto box = BoxOfPiece(window, piece))
            sheet.Frame(*box, margin);
    };
    sheet.ClearBrush();
    sheet.SetPen(Ink::Red);
    if (const TFereastraUsa* window = panel.FereastraUsaSelectata())
        markPiece(window, window->FSelection.NrBucataSel, 0);
    if (const TProfilLegatura* coupling = panel.FSelection.ProfilLegaturaSel) {
        sheet.Frame(BoxOfCoupling(*coupling, sheet), 1);
        sheet.SetPen(Ink::Red, 1, psDot);
        if (coupling->FLivrarePeFer)
            markPiece(coupling->FereastraDeCareAparinte(), 0, 1);
    }
    sheet.SetPen(Ink::Red, 2);
    for (const TFerUsaSelectata& piece : panel.FSelection.FerUsiSel)
        markPiece(panel.FereastraUsaDupaPozitie(piece.Poz), piece.NrBuc, 0);
}

} // namespace

void Deseneaza(TFereastraUsa& window, const TDrawingView& view, const TDrawingOptions& options) {
    DrawFadedWindow(window, view, options,
                    FadingFor(window.FOVEng.VarDefO(), window.DesenareTransparenta()));
}

// Needs two fadings one after the other, hence the blocks: one for the panel's own profiles,
// another for dimensions and text. The pieces choose their own within Deseneaza, and the panel's
// comes back after each. The selection is marked after both blocks, when the former fading is in
// force again.
void DeseneazaPanou(TPanou& panel, const TDrawingView& view, const TDrawingOptions& options) {
    const TSheet sheet(panel, view);
    const TKeptTools kept(sheet.Canvas);
    const TBounds box{0, panel.TotalWidth(), 0, panel.TotalHeight()};
    {
        const TFading fade(sheet.State.Transparenta,
                           FadingFor(sheet.State, DesenareTransparentaPrLegAdausTocAcc(panel)));
        // The additional profiles take the sheet of the outline, while pieces and couplings are
        // placed on the sheet of the whole panel.
        DeseneazaProfileSup(panel, TSheet::OfOutline(panel, view), options);
        DrawPieces(panel, sheet, options);
        for (const TProfilLegatura* coupling : panel.ProfileLegatura())
            DrawCoupling(*coupling, sheet, options);
    }
    {
        const TFading fade(sheet.State.Transparenta,
                           FadingFor(sheet.State, DesenareTransparentaCote(panel)));
        if (options.HasDimensions())
            DeseneazaCotePanou(panel, sheet, options);
        if (sheet.State.FswDeseneazaTextVedereIntExt)
            ScrieTextVedere(sheet, box, CoteHeightMM(panel), options.Color);
    }
    if (options.SelectieInPanou)
        MarkSelectionInPanel(panel, sheet);
}

void DrawItem(TObjComanda& item, const TDrawingView& view, const TDrawingOptions& options) {
    if (TPanou* panel = AsPanel(item))
        DeseneazaPanou(*panel, view, options);
    else
        Deseneaza(AsWindow(item), view, options);
}

TOVDXF DrawItemAsDxf(TObjComanda& item, const TDrawingOptions& options) {
    constexpr int dpi = 254; // at 1:10 a pixel is a millimetre
    // Makes DrawTexts write the window's name too. The former value comes back on return, so a
    // later drawing on screen isn't affected.
    const QScopedValueRollback exporting(item.FOVEng.VarDefO().swDesenPentruExportDXF, true);
    TOVDXF document;
    TVCLCanvasEml canvas(document, dpi);
    DrawItem(item, {.Suprafata = canvas, .DPI = dpi, .Scara = 0.1}, options);
    return document;
}

// Room

double TotalWidthPlusDxf(const TFereastraUsa& window) {
    return window.TotalWidth() + DxfWidth(window);
}

double TotalHeightPlusDxf(const TFereastraUsa& window) {
    return window.TotalHeight() + DxfHeight(window);
}

double TotalWidthPlusCote(const TObjComanda& item, double dpi, double scara) {
    // The item shrinks with the scale but its dimension lines don't, so they are added after
    // scaling. For 1000 mm at 0.1 with 20 mm of lines at 96 dpi: (100 + 20) * 96 / 25.4 = 453.5
    // pixels.
    return (item.TotalWidth() * scara + CoteWidthMM(item)) * dpi / 25.4;
}

double TotalHeightPlusCote(const TObjComanda& item, double dpi, double scara) {
    return (item.TotalHeight() * scara + CoteHeightMM(item)) * dpi / 25.4;
}

int CoteEditWidthMM(const TFereastraUsa& window) {
    return window.FOVEng.DefRapoarte().swInghesuieCotele ? 9 : 30;
}

bool DesenCoteBandouDreptunghiular(const TOchi& opening, int indexBnd) {
    const TImpartLat* line = PImpartLatNereg(opening, indexBnd);
    // An opening of regular shape passes whatever the lookup gave. In an irregular one there must
    // be a dividing line, the opening itself must still be a rectangle, and the line mustn't be
    // diagonal. The null test has to precede the call on the line.
    return !opening.FFormaNereg || (line && opening.FormaEsteDreptunghi() && !line->EsteDiagonal());
}

// Fading

bool DesenareTransparentaPrLegAdausTocAcc(const TPanou& panel) {
    // A panel outside an order, or in something that isn't one by EsteComandaSauComandaEx, never
    // fades. In an order it does if the order hides its windows, or if it doesn't include this
    // panel's own profiles.
    const TComandaCFU* order = panel.ParinteComanda();
    return order && order->EsteComandaSauComandaEx() &&
           (order->AscundeFerUsi() || !panel.InclusInComandaPrLegAdausTocAcc());
}

// Wider than the test above: a single faded window is enough to fade the dimensions, since they
// measure the whole panel.
bool DesenareTransparentaCote(const TPanou& panel) {
    return DesenareTransparentaPrLegAdausTocAcc(panel) || panel.DesenareTransparenta() ||
           FirstThat(panel.FerestreUsi(), &TFereastraUsa::DesenareTransparenta);
}

// Glazing bars in an editor

void DeseneazaOchiCuSprosuri(TFereastraUsa& window, const TDrawingView& view,
                             TListaEditCote* edits) {
    // Faded by 10 whatever the state asks for, which is why this goes round Deseneaza. That fading
    // ends with the call, so the bars below are drawn at the former strength and stand out.
    DrawFadedWindow(window, view, {.DeseneazaCote = TTipDesenCoteFU::Nu, .Selectie = true}, 10);
    const TOchi* opening = window.OchiSelectat();
    if (!opening || !opening->FSprosuri)
        return;
    const TSprosuri& bars = *opening->FSprosuri;
    const TSheet sheet = TSheet::OfOutline(window, view);
    const TKeptTools kept(sheet.Canvas);
    sheet.SetPen(Ink::Black);
    DeseneazaSprosuri(bars, sheet, true, true);
    // The outline of the light is optional. It comes after the bars so that they don't cover it,
    // and without a brush so that it doesn't cover them.
    if (const TFormaNereg* light = bars.FormaC_Total()) {
        sheet.SetPen(Ink::Blue);
        sheet.ClearBrush();
        sheet.Figure(ContourAt(*light));
    }
    DeseneazaCoteSprosSel(bars, sheet, edits);
}

void DeseneazaSprosuriSelPtAliniere(const TFereastraUsa& window, const TDrawingView& view) {
    // The first pick decides: without it the second isn't marked either.
    if (window.FSelection.SprosSel1.NrOchi < 0)
        return;
    MarkPickedBar(window, view, window.FSelection.SprosSel1, TBarMark::FirstPicked);
    MarkPickedBar(window, view, window.FSelection.SprosSel2, TBarMark::SecondPicked);
}

void DeseneazaSprosuriSelPtAliniere(const TPanou& panel, const TDrawingView& view) {
    if (panel.FSelection.SprosSel1.NrOchi < 0)
        return;
    const TSheet sheet(panel, view);
    for (const auto& [pick, mark] : {std::pair(panel.FSelection.SprosSel1, TBarMark::FirstPicked),
                                     {panel.FSelection.SprosSel2, TBarMark::SecondPicked}}) {
        const TFereastraUsa* window = panel.FereastraUsaDupaPozitie(pick.Pozitie);
        // The mark goes on piece 0 only, even if the window has more. This test also covers a
        // position without a window, as BoxOfPiece gives no box for null, so the window can be
        // dereferenced below.
        if (const auto box = BoxOfPiece(window, 0))
            MarkPickedBar(*window, ViewOfPiece(sheet, *box), pick, mark);
    }
}
