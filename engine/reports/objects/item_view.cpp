/*
 * Fits an order's item into a report view and draws it there with the engine's own drawing code.
 * GetData keeps the row's list of numbers, CalcHeight looks up the item, chooses the scale and
 * decides whether the view prints, and DrawContent relies on these results. Much of the drawing is
 * steered by switches inside the shared engine, so a drawing saves them, sets them from the view's
 * properties, draws and puts them back, while a lock keeps other views of this class waiting.
 * AddItemViewClass publishes the properties.
 */
#include "engine/core/engine_base.h"
#include "engine/core/report_definitions.h"
#include "engine/design/features/item_features.h"
#include "engine/design/parts/view.h"
#include "engine/drawing/item_drawing.h"
#include "engine/model/model_state.h"
#include "engine/model/panel.h"
#include "engine/model/pointers.h"
#include "engine/model/window.h"
#include "engine/reports/objects/engine_view.h"
#include "foundation/numbers/rounding.h"

#include <QScopeGuard>

#include <mutex>

namespace {

// The values stand in the order of the names that AddItemViewClass passes to Choice, and so do
// those of the next type; each pair of lists has to stay in step.
enum class TImageSistemImperial { False, True, GlobalSettings };
enum class TObjImageHAlign { ihaLeft, ihaRight };

/// Puts back the switches of the engine that a view sets for its drawing.
auto KeepDrawingSwitches(TOVEngineBase& engine) {
    TDefinitiiRapoarte& d = engine.DefRapoarte();
    TVariabile_DefOchiuri& v = engine.VarDefO();
    // `switches` holds references into the engine and `kept` copies of the values; the guard
    // assigns the copies back. The caller has to hold the guard in a variable for as long as it
    // draws. A switch set for a drawing needs an entry here or a reset of its own in DrawObject,
    // or it would stay changed.
    auto switches = std::tie(d.FontImplicit, d.swInghesuieCotele, d.swDesenInSistemImperial,
                             d.swDesenHideHardwareSetName, d.ListareColor, v.swDesenEditareAvansata,
                             v.swDesenMiscareBandou, v.FTipVedereIntExt, v.FTipVedereIntExtColor,
                             v.FTipVedereIntExtBrushColor, v.FswDeseneazaTextVedereIntExt);
    const auto kept = std::apply([](auto... values) { return std::tuple(values...); }, switches);
    return qScopeGuard([switches, kept]() mutable { switches = kept; });
}

/// A window, door or panel with its dimension lines, as large as the box allows. Its field holds
/// numbers between ";", of which all but the first may be missing.
class TfrxOV_ObjImage : public TEngineView {
public:
    // The values are the places of the numbers in the field: in 12;-1;3 the item is 12, the part
    // −1 and the marked opening 3.
    enum TReferenceItem { Object, Part, MarkedOpening, MarkedProfile, MarkedGlass, ProfileOfGlass };

    // The preferred scale, which Fit lowers for large items: 1500 mm at 0.02 take 30 mm.
    double ImageScale = 0.02;
    double ImageLineWidth = 0.1;
    double ImageMaxHeight = 8; ///< these two in centimetres
    double ImageExpandWidth = 0;
    bool ImageHideIfOverExpWidth = false; ///< so that one of two views prints, by the item's width
    bool ImageHideIfUnderExpWidth = false;
    bool ImageParentPanel = false; ///< the window's panel in its place
    TObjImageHAlign ImageHAlign = TObjImageHAlign::ihaLeft;

    bool ImageNumber = false;
    bool ImageGlassNumber = false;
    bool ImageSideNumber = false;
    bool ImageSideNumberIfPosNotClear = false;
    TTipDesenCoteFU ImageDimension = TTipDesenCoteFU::Complet;
    TTipDesenCoteBandou ImageCoteBandou = dcbNu; ///< shows only on a selected mullion
    TTipDesenCotaManer ImageCotaManer = dcmNu;
    bool ImageInghesuieCote = false;
    TImageSistemImperial ImageSistemImperial = TImageSistemImperial::False;
    bool ImageHardware = false;
    int ImageHardwareType = 0;
    bool ImageHideHardwareSetName = false;
    TShowGlassNames ImageShowAllGlassNames = TShowGlassNames::False;
    TShowCrossSection ImageCrossSection = TShowCrossSection::None;
    TTipListareColor ImageColorPrinting = tlcGlobalSettings;

    TTipViewSide ImageViewSide = wsGlobalSettings;
    bool ImageShowViewSide = false;
    int ImageViewSideColor = int(0xFF000008); ///< the system's colours for text and for windows
    int ImageViewSideBrushColor = int(0xFF000005);

    // Of the row
    QString LocalData;
    bool Int_swPrint = false;
    double ScaleToPrintImg = 0;
    double WidthToPrintImg = 0;

    void GetData(IViewData& data) override {
        TEngineView::GetData(data);
        LocalData = BoundText(data);
        // Until CalcHeight has run for the row, nothing is to be printed.
        Int_swPrint = false;
        ScaleToPrintImg = WidthToPrintImg = 0;
    }

    double CalcHeight() override {
        if (!HasDrawableObject())
            return Height;
        if (!Listed())
            return std::exchange(Height, 0);
        // ImageParentPanel is set, but the item is no window or has no panel. Draw then paints
        // just the background.
        if (!Drawn())
            return Height;

        const double height = Fit(*Drawn());
        // The scale counts too, because with ImageHideIfOverExpWidth Fit squeezes the drawing into
        // ImageExpandWidth. With 10 cm allowed and no dimension lines, an item 6000 mm wide would
        // take 120 mm at 0.02. It is reduced to 100 mm, which no longer exceeds the limit, but its
        // scale of 0.0167 is below 0.02. An oversize item is skipped by a view with
        // ImageHideIfOverExpWidth and printed by one with ImageHideIfUnderExpWidth.
        const bool isOversize =
            WidthToPrintImg > ImageExpandWidth * ReportUnitsPerCm || ScaleToPrintImg < ImageScale;
        Int_swPrint = !(isOversize ? ImageHideIfOverExpWidth : ImageHideIfUnderExpWidth);
        return Int_swPrint ? height : Height;
    }

    void Draw(const TViewCanvas& canvas) const override {
        // One lock for the views of this class, since drawing changes switches that they share in
        // the engine. The same thread may take it again. After ten minutes of waiting the view is
        // left undrawn.
        static std::recursive_timed_mutex drawings;
        const std::unique_lock lock(drawings, std::chrono::minutes(10));
        if (!lock)
            return;
        // Without an engine HasDrawableObject is false, and TEngineView::Draw ends without
        // drawing.
        if (HasDrawableObject() && !Drawn())
            DrawBackground(canvas);
        else
            TEngineView::Draw(canvas);
    }

protected:
    void DrawContent(const TViewCanvas& canvas) const override {
        TViewSurface surface(canvas, *this);
        if (!HasDrawableObject())
            surface.DrawMissing();
        else if (Int_swPrint)
            DrawObject(*Drawn(), surface);
    }

private:
    int Reference(TReferenceItem item) const {
        return TDefinitiiRapoarte::GasesteValoare(LocalData, item);
    }

    bool HasDrawableObject() const {
        return Engine() && Reference(Object) >= 0 &&
               Reference(Object) < std::ssize(Engine()->DefRapoarte().ListaObj);
    }

    // Needs HasDrawableObject to have answered true, as Engine() is used without a check.
    TObjComanda* Listed() const {
        return ItemAt(Engine()->DefRapoarte().ListaObj, Reference(Object));
    }

    TObjComanda* Drawn() const {
        if (!ImageParentPanel)
            return Listed();
        const auto* window = dynamic_cast<TFereastraUsa*>(Listed());
        return window ? window->FParintePanou : nullptr;
    }

    /// Chooses the scale, and answers the drawing's height.
    double Fit(const TObjComanda& item) {
        const auto restore = KeepDrawingSwitches(*Engine());
        // The same values as SetDrawingSwitches gives later, so that measuring and drawing run
        // under the same switches.
        Engine()->DefRapoarte().swInghesuieCotele = ImageInghesuieCote;
        Engine()->VarDefO().FswDeseneazaTextVedereIntExt = ImageShowViewSide;

        // In millimetres: the item's own, and those of the paper
        const QSizeF size(item.TotalWidth(), item.TotalHeight());
        // The space for dimension lines is added at paper size and doesn't follow the scale.
        const QSizeF lines = TDrawingOptions{.DeseneazaCote = ImageDimension}.HasDimensions()
                                 ? QSizeF(CoteWidthMM(item), CoteHeightMM(item))
                                 : QSizeF(0, 0);
        const QSizeF room(ImageHideIfOverExpWidth ? ImageExpandWidth * 10
                                                  : Width / ReportUnitsPerMm,
                          ImageMaxHeight * 10);

        // Only the item shrinks. With 3000 mm at 0.02, lines of 15 mm and room for 50, the 60 + 15
        // don't fit, and the scale becomes (50 − 15) / 3000, about 0.0117. The height is then
        // tested with the scale that the width has left.
        double scale = ImageScale;
        if (size.width() > 0 && size.width() * scale + lines.width() > room.width())
            scale = (room.width() - lines.width()) / size.width();
        // Lines that fill the room by themselves leave 0 or less for the item. The preferred scale
        // then serves again, here and after the height's test.
        if (scale <= 0)
            scale = ImageScale;
        if (size.height() > 0 && size.height() * scale + lines.height() > room.height())
            scale = (room.height() - lines.height()) / size.height();
        ScaleToPrintImg = scale > 0 ? scale : ImageScale;

        // Back to report units, as DrawObject multiplies WidthToPrintImg by the surface's scale.
        const QSizeF drawn = (size * ScaleToPrintImg + lines) * ReportUnitsPerMm;
        WidthToPrintImg = drawn.width();
        return drawn.height();
    }

    void SetDrawingSwitches(const TObjComanda& item) const {
        TDefinitiiRapoarte& definitions = Engine()->DefRapoarte();
        definitions.FontImplicit = SurfaceFont(Font);
        definitions.swInghesuieCotele = ImageInghesuieCote;
        definitions.swDesenHideHardwareSetName = ImageHideHardwareSetName;
        if (ImageSistemImperial != TImageSistemImperial::GlobalSettings)
            definitions.swDesenInSistemImperial = ImageSistemImperial == TImageSistemImperial::True;
        if (ImageColorPrinting != tlcGlobalSettings)
            definitions.ListareColor = ImageColorPrinting == tlcColor;
        // A marked glass takes the place of the marked profile: with MarkedGlass 2 and
        // ProfileOfGlass 7 the number is 7. Without one, −1 is passed on as −2, the value to which
        // DrawObject also resets the engine.
        const int profile = Reference(MarkedProfile) == -1 ? -2 : Reference(MarkedProfile);
        definitions.MARCARE_NrTermopan = Reference(MarkedGlass);
        definitions.MARCARE_IDUnicProfil =
            Reference(MarkedGlass) >= 1 ? Reference(ProfileOfGlass) : profile;

        TVariabile_DefOchiuri& state = Engine()->VarDefO();
        state.swDesenEditareAvansata = state.swDesenMiscareBandou = false;
        if (ImageViewSide != wsGlobalSettings)
            state.FTipVedereIntExt = ImageViewSide;
        state.FTipVedereIntExtColor = ImageViewSideColor;
        state.FTipVedereIntExtBrushColor = ImageViewSideBrushColor;
        state.FswDeseneazaTextVedereIntExt = ImageShowViewSide;
        // Not among the kept switches; DrawObject undoes it with ReseteazaDesenSectiuni.
        state.SeteazaDesenSectiuni(&item, ImageCrossSection, true);
    }

    // Has to be called after SetDrawingSwitches, which may change the ListareColor read here.
    TDrawingOptions Options(const TObjComanda& item) const {
        const TDefinitiiRapoarte& definitions = Engine()->DefRapoarte();
        // Greyed leaves the choice to the view's ImageHardware; either other state overrules it.
        const TCheckBoxState hardware = definitions.ListareFeronerie;
        return {.DeseneazaCote = ImageDimension,
                .Color = definitions.ListareColor,
                .Feronerie = hardware == cbGrayed ? ImageHardware : hardware == cbChecked,
                .DesenFeronerieDinSet = ImageHardwareType,
                .GrosimeLinii =
                    definitions.GrosimeLinii > 0 ? definitions.GrosimeLinii : ImageLineWidth,
                .NrLaUmpluturi = ImageGlassNumber,
                .NrLaLaturi =
                    ImageSideNumber || (ImageSideNumberIfPosNotClear && !AreSusJosStDrClare(item)),
                .swAfisToateTipU = ImageShowAllGlassNames,
                .TipDesenCotaManer = ImageCotaManer,
                .NrOchiMarcat = AsPanel(item) ? -1 : Reference(MarkedOpening)};
    }

    void DrawObject(TObjComanda& item, TViewSurface& surface) const {
        TOVEngineBase& engine = *Engine();
        // Declared before `unmark`, so on leaving, the marks are cleared first and the switches
        // come back last, also after an exception.
        const auto restore = KeepDrawingSwitches(engine);
        const auto unmark = qScopeGuard([&] {
            engine.DefRapoarte().MARCARE_IDUnicProfil = -2;
            engine.DefRapoarte().MARCARE_NrTermopan = -1;
            engine.VarDefO().ReseteazaDesenSectiuni();
        });
        SetDrawingSwitches(item);

        QPoint corner = surface.Box.topLeft();
        // WidthToPrintImg is in report units: 300 of them at a scale of 1, in a box 400 pixels
        // wide, move the corner 100 pixels to the right.
        if (ImageHAlign == TObjImageHAlign::ihaRight)
            corner.rx() += surface.Box.width() - ClampedInt(WidthToPrintImg * surface.Scale);
        // With a part given, the drawing is left out unless the item is a panel; the position
        // number can still follow.
        if (Reference(Part) < 0 || AsPanel(item))
            DrawItem(item,
                     {.Suprafata = surface.Canvas,
                      .DPI = double(surface.DPI),
                      .Dep = {double(corner.x()), double(corner.y())},
                      .Scara = ScaleToPrintImg},
                     Options(item));
        if (ImageNumber)
            DrawPositionNumber(item, surface, corner);
    }

    /// It ends 3 mm to the left of the drawing.
    void DrawPositionNumber(const TObjComanda& item, TViewSurface& surface, QPoint corner) const {
        TVCLCanvasEml& canvas = surface.Canvas;
        const QString number = QString::number(item.FPozitie);
        const double millimetre = surface.Scale * 96 / 25.4;
        canvas.DAROzer = SurfaceFont(Font);
        canvas.RAREziva.SetStyle(bsClear);
        // Aligned left, with its own width subtracted. If the drawing starts at the left edge of
        // the box, the number stands outside the box.
        canvas.SetTextAlign(taLeft);
        canvas.TextOut(corner.x() - canvas.TextWidth(number) - 3 * ClampedInt(millimetre),
                       corner.y() - ClampedInt(millimetre / 2), number);
    }
};

} // namespace

void AddItemViewClass(TReportClasses& classes, const TSharedScene& scene) {
    using T = TfrxOV_ObjImage;
    // Setting one switch to true clears the other, so the last one set wins. Setting it to false
    // leaves the other alone.
    const auto excluding = [](bool T::*own, bool T::*other) {
        return [=](T& view, bool value) {
            view.*own = value;
            view.*other = view.*other && !value;
        };
    };
    AddEngineView<T>(classes, "TfrxOV_ObjImage", "TfrxStretcheable", scene)
        .Property("ImageScale", &T::ImageScale)
        .Property("ImageLineWidth", &T::ImageLineWidth)
        .Property("ImageMaxHeight", &T::ImageMaxHeight)
        .Property("ImageExpandWidth", &T::ImageExpandWidth)
        .Computed("ImageHideIfOverExpWidth", &T::ImageHideIfOverExpWidth,
                  excluding(&T::ImageHideIfOverExpWidth, &T::ImageHideIfUnderExpWidth))
        .Computed("ImageHideIfUnderExpWidth", &T::ImageHideIfUnderExpWidth,
                  excluding(&T::ImageHideIfUnderExpWidth, &T::ImageHideIfOverExpWidth))
        .Property("ImageParentPanel", &T::ImageParentPanel)
        .Choice("ImageHAlign", {"ihaLeft", "ihaRight"}, &T::ImageHAlign)
        .Property("ImageNumber", &T::ImageNumber)
        .Property("ImageGlassNumber", &T::ImageGlassNumber)
        .Property("ImageSideNumber", &T::ImageSideNumber)
        .Property("ImageSideNumberIfPosNotClear", &T::ImageSideNumberIfPosNotClear)
        .Choice("ImageDimension", {"False", "True", "Nu", "Complet", "Simplu"}, &T::ImageDimension)
        .Choice("ImageCoteBandou", {"dcbNu", "dcbLaAx", "dcbLaCotaInt"}, &T::ImageCoteBandou)
        .Choice("ImageCotaManer",
                {"dcmNu", "dcmDeJos", "dcmMargineCcv", "dcmCotaPeProfilCcv", "dcmFaltCcv"},
                &T::ImageCotaManer)
        .Property("ImageInghesuieCote", &T::ImageInghesuieCote)
        .Choice("ImageSistemImperial", {"False", "True", "GlobalSettings"}, &T::ImageSistemImperial)
        .Property("ImageHardware", &T::ImageHardware)
        .Property("ImageHardwareType", &T::ImageHardwareType)
        .Property("ImageHideHardwareSetName", &T::ImageHideHardwareSetName)
        .Choice("ImageShowAllGlassNames", {"False", "True", "None", "JustDifferent", "All"},
                &T::ImageShowAllGlassNames)
        .Choice("ImageCrossSection", {"None", "WindowScale"}, &T::ImageCrossSection)
        .Choice("ImageColorPrinting", {"tlcGlobalSettings", "tlcColor", "tlcBlackAndWhite"},
                &T::ImageColorPrinting)
        .Choice("ImageViewSide",
                {"wsGlobalSettings", "wsFromInside", "wsFromOutside", "wsFromInside_DoorDIN"},
                &T::ImageViewSide)
        .Property("ImageShowViewSide", &T::ImageShowViewSide)
        .Property("ImageViewSideColor", &T::ImageViewSideColor)
        .Property("ImageViewSideBrushColor", &T::ImageViewSideBrushColor)
        .Property("Int_LocalData", &T::LocalData)
        .Property("Int_swPrint", &T::Int_swPrint)
        .Property("Int_ScaleToPrintImg", &T::ScaleToPrintImg)
        .Property("Int_WidthToPrintImg", &T::WidthToPrintImg);
}
