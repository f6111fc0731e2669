#include "engine/core/engine_base.h"
#include "engine/core/report_definitions.h"
#include "engine/design/openings/glazing.h"
#include "engine/design/openings/opening_measures.h"
#include "engine/design/parts/reading_order.h"
#include "engine/design/parts/view.h"
#include "engine/drawing/part_drawing.h"
#include "engine/model/pointers.h"
#include "engine/model/window.h"
#include "engine/reports/objects/engine_view.h"
#include "foundation/numbers/rounding.h"

#include <QScopedValueRollback>

namespace {

/// One opening of a window with its dimensions. The field holds the window's index and, behind a
/// ";", the number of the pane or the opening.
class TOpeningView : public TEngineView {
public:
    double ImageScale = 0.015;
    double ImageLineWidth = 0.1;
    double MaxHeight = 10; ///< these two in centimetres
    double Border = 0;

    // Of the row
    QString LocalData;
    bool Int_swPrint = false;
    double ScaleToPrintImg = 0;

    void GetData(IViewData& data) override {
        TEngineView::GetData(data);
        LocalData = BoundText(data);
        Int_swPrint = false;
        ScaleToPrintImg = 0;
    }

    double CalcHeight() override {
        Int_swPrint = false;
        const TOchi* opening = Opening();
        if (!opening)
            return 0;
        if (!HasSomethingToDraw(*opening))
            return Height;

        // In millimetres. A drawing that is reduced comes out a little smaller than its room.
        const auto [size, lines] = Measures(*opening);
        const double borders = 20 * Border;
        const auto fitted = [&](double scale, double own, double ofLines, double room) {
            if (own * scale + ofLines + borders <= room)
                return scale;
            const double reduced = (room - ofLines - borders) / (own + ofLines - borders);
            return own + ofLines > borders && reduced > 0 ? reduced : ImageScale;
        };
        const double forWidth =
            fitted(ImageScale, size.width(), lines.width(), Width / ReportUnitsPerMm);
        ScaleToPrintImg = fitted(Enlarged(forWidth), size.height(), lines.height(), MaxHeight * 10);

        const double height =
            (size.height() * ScaleToPrintImg + lines.height() + borders) * ReportUnitsPerMm;
        Int_swPrint = height > 0;
        return height;
    }

protected:
    struct TMeasures {
        QSizeF Size;  ///< its own
        QSizeF Lines; ///< on paper, for the dimension lines
    };

    virtual const TOchi* Find(const TFereastraUsa& window, int nr) const {
        return OchiDupaNrUmplutura(window, nr);
    }
    virtual bool HasSomethingToDraw(const TOchi& opening) const {
        return !opening.FormaEsteDreptunghi();
    }
    virtual TMeasures Measures(const TOchi& opening) const {
        return {{GlassWidth(opening), GlassHeight(opening)}, {GlassCoteMM.X, GlassCoteMM.Y}};
    }
    virtual double Enlarged(double scale) const { return scale; }
    virtual void DrawOpening(const TFereastraUsa& window, const TDrawingView& view,
                             int nr) const = 0;

    void DrawContent(const TViewCanvas& canvas) const override {
        if (!Int_swPrint)
            return;
        TViewSurface surface(canvas, *this);
        const TOchi* opening = Opening();
        if (!opening)
            return surface.DrawMissing();
        const double border = Border * ReportUnitsPerCm * surface.Scale;
        const QScopedValueRollback font(Engine()->DefRapoarte().FontImplicit, SurfaceFont(Font));
        surface.Canvas.RARAze.SetWidth(
            std::max(ClampedInt(ImageLineWidth * surface.DPI / 25.4), 1));
        if (Number() > 0)
            DrawOpening(*opening->FParinteFereastraUsa,
                        {.Suprafata = surface.Canvas,
                         .DPI = double(surface.DPI),
                         .Dep = {surface.Box.x() + border, surface.Box.y() + border},
                         .Scara = ScaleToPrintImg},
                        Number());
    }

private:
    int Number() const { return TDefinitiiRapoarte::GasesteValoare(LocalData, 1); }

    const TOchi* Opening() const {
        if (!Engine())
            return nullptr;
        const auto* window = dynamic_cast<const TFereastraUsa*>(ItemAt(
            Engine()->DefRapoarte().ListaObj, TDefinitiiRapoarte::GasesteValoare(LocalData, 0)));
        return window ? Find(*window, Number()) : nullptr;
    }
};

/// A pane that is no rectangle.
class TfrxOV_GlassShape : public TOpeningView {
public:
    TfrxOV_GlassShape() { ImageScale = 0.02; }

    bool ImageAngles = true;

protected:
    void DrawOpening(const TFereastraUsa& window, const TDrawingView& view, int nr) const override {
        DeseneazaFormaNeregUmpl(window, view, nr, ImageAngles);
    }
};

/// A sash that is no rectangle, at its rebate.
class TfrxOV_DesenFalt : public TOpeningView {
public:
    double IrregularImageScale = 0.04;

protected:
    const TOchi* Find(const TFereastraUsa& window, int nr) const override {
        return window.OchiDupaNr(nr);
    }
    TMeasures Measures(const TOchi& opening) const override {
        return {{FaltWidth(opening), FaltHeight(opening)}, {FaltCoteMM.X, FaltCoteMM.Y}};
    }
    double Enlarged(double scale) const override {
        return ImageScale > 0 && IrregularImageScale > 0 ? scale * IrregularImageScale / ImageScale
                                                         : ImageScale;
    }
    void DrawOpening(const TFereastraUsa& window, const TDrawingView& view, int nr) const override {
        DeseneazaFormaFalt(window, view, nr);
    }
};

/// A pane with its glazing bars.
class TfrxOV_GlassGBar : public TOpeningView {
protected:
    const TOchi* Find(const TFereastraUsa& window, int nr) const override {
        const TOchi* opening = TOpeningView::Find(window, nr);
        return opening && AreSprosuri(*opening) ? opening : nullptr;
    }
    bool HasSomethingToDraw(const TOchi&) const override { return true; }
    void DrawOpening(const TFereastraUsa& window, const TDrawingView& view, int nr) const override {
        DeseneazaSprosuriUmpl(window, view, nr, Engine()->DefRapoarte().ListareColor);
    }
};

template <class T>
TReportClassBuilder<T> AddOpeningView(TReportClasses& classes, const QString& name,
                                      const TSharedScene& scene) {
    return AddEngineView<T>(classes, name, "TfrxStretcheable", scene)
        .Property("ImageScale", &T::ImageScale)
        .Property("ImageLineWidth", &T::ImageLineWidth)
        .Property("MaxHeight", &T::MaxHeight)
        .Property("Border", &T::Border)
        .Property("Int_LocalData", &T::LocalData)
        .Property("Int_swPrint", &T::Int_swPrint)
        .Property("Int_ScaleToPrintImg", &T::ScaleToPrintImg);
}

} // namespace

void AddOpeningViewClasses(TReportClasses& classes, const TSharedScene& scene) {
    AddOpeningView<TfrxOV_GlassShape>(classes, "TfrxOV_GlassShape", scene)
        .Property("ImageAngles", &TfrxOV_GlassShape::ImageAngles);
    AddOpeningView<TfrxOV_DesenFalt>(classes, "TfrxOV_DesenFalt", scene)
        .Property("IrregularImageScale", &TfrxOV_DesenFalt::IrregularImageScale);
    AddOpeningView<TfrxOV_GlassGBar>(classes, "TfrxOV_GlassGBar", scene);
}
