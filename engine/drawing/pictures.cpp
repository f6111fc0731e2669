/*
 * Turns windows, panels and single panes into bitmaps, files or metafiles, each as large as the
 * requested size allows. The functions follow one path: compute a scale in ScaleToFit, build a
 * view of the canvas from it, and let a callback paint the item or pane. TPictureState changes
 * settings that the whole engine shares and puts them back when it is destroyed, so it has to live
 * until the painting is done. The PNG and JPG functions encode what the BMP ones return.
 */
#include "engine/drawing/pictures.h"

#include "engine/core/settings/settings.h"
#include "engine/design/openings/opening_measures.h"
#include "engine/design/parts/reading_order.h"
#include "engine/design/parts/view.h"
#include "engine/drawing/item_drawing.h"
#include "engine/drawing/paper/sheet.h"
#include "engine/drawing/paper/surfaces.h"
#include "engine/drawing/part_drawing.h"
#include "engine/model/panel.h"
#include "engine/model/window.h"
#include "foundation/numbers/rounding.h"

#include <QScopedValueRollback>

#include <span>

namespace {

/// The engine's drawing state for one picture.
class TPictureState {
public:
    // The rollbacks copy the old values before the body changes them. FForDocuments also sets its
    // flag to true at once, through the second argument.
    TPictureState(TObjComanda& item, TTipViewSide side, int fontSize, TFontStyles fontStyle = {})
        : Definitions(item.FOVEng.DefRapoarte()), FDefinitionsFont(Definitions.FontImplicit),
          FProfile(Definitions.MARCARE_IDUnicProfil), FColour(Definitions.CULOARE_IDUnicProfil),
          FPane(Definitions.MARCARE_NrTermopan), FSide(item.FOVEng.VarDefO().FTipVedereIntExt),
          FFromInside(item.FOVEng.VarDefO().swDesenVedereDinInterior),
          FForDocuments(item.FswSeScriuDocumenteOVTarkon, true) {
        Definitions.FontImplicit.SetSize(fontSize);
        Definitions.FontImplicit.SetStyle(fontStyle);
        // wsGlobalSettings keeps the view that is set at present. Otherwise the side is changed
        // through its setter, and both view fields are restored later.
        if (side != wsGlobalSettings)
            item.FOVEng.VarDefO().SetTipVedereIntExt(side);
    }

    void Highlight(int idUnicProfil, TColor colour) {
        // -1 means no profile in the options and is stored as -2.
        Definitions.MARCARE_IDUnicProfil = idUnicProfil == -1 ? -2 : idUnicProfil;
        Definitions.CULOARE_IDUnicProfil = colour;
    }

    // Must stay declared before the rollbacks: members are initialised in order of declaration,
    // and four of them bind to fields of this reference.
    TDefinitiiRapoarte& Definitions;

private:
    QScopedValueRollback<TVCLFontEml> FDefinitionsFont;
    QScopedValueRollback<int> FProfile, FColour, FPane;
    QScopedValueRollback<TTipViewSide> FSide;
    QScopedValueRollback<bool> FFromInside, FForDocuments;
};

constexpr int PictureFontSize = 12;

/// At which something fits the picture within a margin of pixels, with `bands` of paper beside and
/// below it.
double ScaleToFit(const TPointD& size, const TPointD& bands, const TPictureOptions& options,
                  int margin) {
    // Without a size there is nothing to divide by, so a fixed scale is returned.
    if (size.X <= 0 || size.Y <= 0)
        return 0.1;
    // Pixels become millimetres at 25.4 to the inch. At 96 DPI, 400 pixels without a margin are
    // about 105.8 mm, so an item 1000 wide without bands gets a scale of about 0.106 from its
    // width; the smaller of the two scales wins.
    const auto paper = [&](int pixels) { return (pixels - margin) * 25.4 / options.DPI; };
    const double scale = std::min((paper(options.Size.width()) - bands.X) / size.X,
                                  (paper(options.Size.height()) - bands.Y) / size.Y);
    return scale > 0 ? scale : 0.001; // the bands alone fill it
}

/// Texts and dashes are as large on paper at any resolution.
TDrawingView ViewOfPicture(TVCLCanvasEml& canvas, const TPictureOptions& options, int border,
                           double scale) {
    // The canvas must know the resolution before anything is drawn, so this function changes it
    // besides returning the view. The border, in pixels, becomes the origin.
    canvas.SetCanvasDPI(options.DPI);
    return {canvas, double(options.DPI), {double(border), double(border)}, scale};
}

double ScaleOfItem(const TObjComanda& item, const TPictureOptions& options, int border,
                   bool hasDimensions = true) {
    const TPointD size{item.TotalWidth(), item.TotalHeight()};
    // Without dimensions no bands are reserved, and one more pixel is held back for the line on
    // the far edge: 200 pixels with a border of 10 leave 179, against 180 before the bands are
    // taken off.
    if (!hasDimensions)
        return ScaleToFit(size, {}, options, 2 * border + 1);
    return ScaleToFit(size, {double(CoteWidthMM(item)), double(CoteHeightMM(item))}, options,
                      2 * border);
}

/// In black and white, with all dimensions and numbers.
TDrawingOptions OptionsForWorkshop(const TObjComanda& item, const TPictureOptions& options) {
    // Without a database its settings aren't read, and the drawings from the sets are used.
    const bool usesSets = !item.FOVEng.BazaDateDisponibila() ||
                          item.FOVEng.SetariOV().SetariDiverse_cbxDeseneazaFeroDinSetPeEcran;
    return {.Color = false,
            .Feronerie = true,
            .DesenFeronerieDinSet = usesSets ? 1 : 0,
            .GrosimeLinii = 0.001,
            .NrLaUmpluturi = true,
            .TipDesenCotaManer = options.TipDesenCotaManer};
}

QImage WithoutWhite(QImage image) {
    // In this format a pixel is one QRgb with its own alpha and rows have no padding, so the image
    // can be treated as one run of 4-byte values.
    image.convertTo(QImage::Format_ARGB32);
    const std::span pixels(reinterpret_cast<QRgb*>(image.bits()), size_t(image.sizeInBytes()) / 4);
    // qRgb gives full alpha, so just opaque pure white matches; a grey of 254 stays as it is.
    std::ranges::replace(pixels, qRgb(255, 255, 255), qRgba(255, 255, 255, 0));
    return image;
}

double ScaleOfPane(const TOchi& opening, const TPictureOptions& options, int border) {
    return ScaleToFit(DeterminaDimensiuniCotaGeam(opening), GlassCoteMM, options, 2 * border);
}

void DrawPaneOfPicture(TTipDesenTermopan kind, const TOchi& opening, const TDrawingView& view) {
    TFereastraUsa& window = *opening.FParinteFereastraUsa;
    // Lives inside the paint callback, so the engine is changed only while the pane is being
    // drawn.
    const TPictureState state(window, wsFromInside, PictureFontSize);
    const int number = NrUmplutura(window, opening);
    // A pane without a number among the fillings leaves the picture empty.
    if (number < 0)
        return;
    if (kind == tdtForma)
        DeseneazaFormaNeregUmpl(window, view, number, true);
    else
        DeseneazaSprosuriUmpl(window, view, number, true);
}

} // namespace

TDrawnImage CreazaImagineFereastraBMP(TObjComanda& item, const TPictureOptions& options) {
    // Has to be a named local: it stays in force for the scale and the painting, up to the return.
    TPictureState state(item, options.TipVedereIntExt, PictureFontSize);
    state.Highlight(options.IDUnicProfil, Ink::Green);
    TDrawingOptions drawing = OptionsForWorkshop(item, options);
    drawing.DeseneazaCote = options.DeseneazaCote;
    drawing.Color = options.DeseneazaColor;
    drawing.NrLaUmpluturi = options.NrLaUmpluturi;
    drawing.SelectieInPanou = options.DeseneazaSelectie;
    // In a panel the selection is shown through SelectieInPanou alone.
    drawing.Selectie = options.DeseneazaSelectie && !AsPanel(item);

    const double scale = ScaleOfItem(item, options, options.Border, drawing.HasDimensions());
    // Smooth lines would keep a white fringe on what shows through.
    const TPixels pixels = options.Transparent ? TPixels::Sharp : TPixels::Smooth;
    return {PaintImage(options.Size, pixels,
                       [&](TVCLCanvasEml& canvas) {
                           DrawItem(item, ViewOfPicture(canvas, options, options.Border, scale),
                                    drawing);
                       }),
            scale};
}

TDrawnFile CreazaImagineFereastraPNG(TObjComanda& item, const TPictureOptions& options) {
    const auto [image, scale] = CreazaImagineFereastraBMP(item, options);
    // White is removed from the finished image, so white parts of the item become transparent
    // along with the paper.
    return {ImageFile(options.Transparent ? WithoutWhite(image) : image, "PNG"), scale};
}

TDrawnFile CreazaImagineFereastraJPG(TObjComanda& item, const TPictureOptions& options) {
    // Transparent removes nothing here, but it still makes the lines sharp.
    const auto [image, scale] = CreazaImagineFereastraBMP(item, options);
    return {ImageFile(image, "JPG"), scale};
}

TDrawnFile CreazaImagineFereastraEMF(TObjComanda& item, const TPictureOptions& options) {
    TPictureState state(item, options.TipVedereIntExt, PictureFontSize);
    state.Highlight(options.IDUnicProfil, Ink::Green);
    state.Definitions.MARCARE_NrTermopan = options.NrTermopanMarcat;
    const double scale = ScaleOfItem(item, options, 0);
    const TPainting paint = [&](TVCLCanvasEml& canvas) {
        // The workshop options are used unchanged, so the caller's choices of colour, dimensions
        // and filling numbers don't count. The border is 0 here and in the scale alike; the two
        // must agree.
        DrawItem(item, ViewOfPicture(canvas, options, 0, scale), OptionsForWorkshop(item, options));
    };
    return {PaintMetafile(options.Size, paint), scale};
}

QByteArray CreazaImagineFereastraPCX(TFereastraUsa& window, const TPictureOptions& options) {
    // Larger, bold text and black for the highlighted profile, as the result has just two colours.
    TPictureState state(window, options.TipVedereIntExt, 18, fsBold);
    state.Highlight(options.IDUnicProfil, Ink::Black);
    TDrawingOptions drawing = OptionsForWorkshop(window, options);
    drawing.Feronerie = false;
    drawing.DesenFeronerieDinSet = 0;
    const TPainting paint = [&](TVCLCanvasEml& canvas) { // the font's size is in a printer's dots
        // The view is built directly because ViewOfPicture would set the canvas's resolution, and
        // with it the size of the texts.
        Deseneaza(window, {canvas, double(options.DPI), {}, ScaleOfItem(window, options, 0)},
                  drawing);
    };
    return PcxFile(PaintImage(options.Size, TPixels::BlackAndWhite, paint));
}

TDrawnImage CreazaImagineTermopanBMP(TTipDesenTermopan kind, const TOchi& opening,
                                     const TPictureOptions& options) {
    // The border given here must be the one given to the view, or the pane is no longer centred on
    // the space it was fitted to.
    const double scale = ScaleOfPane(opening, options, options.Border);
    const TPainting paint = [&](TVCLCanvasEml& canvas) {
        DrawPaneOfPicture(kind, opening, ViewOfPicture(canvas, options, options.Border, scale));
    };
    return {PaintImage(options.Size, TPixels::Smooth, paint), scale};
}

TDrawnFile CreazaImagineTermopanPNG(TTipDesenTermopan kind, const TOchi& opening,
                                    const TPictureOptions& options) {
    const auto [image, scale] = CreazaImagineTermopanBMP(kind, opening, options);
    return {ImageFile(image, "PNG"), scale};
}

TDrawnFile CreazaImagineTermopanEMF(TTipDesenTermopan kind, const TOchi& opening,
                                    const TPictureOptions& options) {
    // No border, whatever the options say.
    const double scale = ScaleOfPane(opening, options, 0);
    const TPainting paint = [&](TVCLCanvasEml& canvas) {
        DrawPaneOfPicture(kind, opening, ViewOfPicture(canvas, options, 0, scale));
    };
    return {PaintMetafile(options.Size, paint), scale};
}
