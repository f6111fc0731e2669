#include "engine/core/engine_base.h"
#include "engine/core/report_definitions.h"
#include "engine/model/accessories.h"
#include "engine/reports/objects/accessory_drawing.h"
#include "engine/reports/objects/engine_view.h"
#include "foundation/cache/folder_cache.h"
#include "foundation/data/field_values.h"
#include "foundation/numbers/rounding.h"
#include "foundation/pictures/pictures.h"
#include "platform/report/views/picture_view.h"

#include <QPainter>

namespace {

QByteArray CatalogueFileOrNothing(const TOVEngineBase* engine, const QString& path) {
    return engine && !path.isEmpty() && engine->DateCache().FileExists(path)
               ? engine->DateCache().OpenFile(path)
               : QByteArray();
}

/// The picture of a profile from the engine's list, stretched over the box.
class TfrxOV_BMPImage : public TEngineView {
public:
    int Int_DataField = -1;

    void GetData(IViewData& data) override {
        TEngineView::GetData(data);
        Int_DataField = BoundNumber(data);
    }

protected:
    void DrawContent(const TViewCanvas& canvas) const override {
        const std::vector<QImage>& pictures = Engine()->DefRapoarte().ListaImaginiBMP;
        if (Int_DataField < 0 || Int_DataField >= std::ssize(pictures) ||
            pictures[Int_DataField].isNull())
            return;
        canvas.Painter.fillRect(Box(), Qt::white);
        canvas.Painter.drawImage(Box(), pictures[Int_DataField]);
    }
};

/// A picture of the catalogue that a text field names.
class TfrxOV_DbImage : public TPictureView {
public:
    TSharedScene Scene;

protected:
    QByteArray FileOf(const TField& field) const override {
        return IsTextKind(field.Kind())
                   ? CatalogueFileOrNothing(Scene->Engine(Scene->Run()), field.DisplayText())
                   : TPictureView::FileOf(field);
    }
};

/// The accessory of the current row, as its script draws it or else as its picture shows it.
class TfrxOV_AccImage : public TEngineView {
public:
    // In centimetres
    double MaxDbImageHeight = 2;
    double MaxScriptHeight = 5;
    double Border = 0;

    // Of the row
    bool Int_swPrint = false;
    int Int_AccIndex = -1;
    bool Int_AccScriptImage = false;
    QString Int_AccDbImage;

    void GetData(IViewData& data) override {
        TEngineView::GetData(data);
        const TDataSet* row = DataSetName.isEmpty() ? nullptr : data.DataSet(DataSetName);
        Int_AccIndex = row ? CitesteCampInteger(*row, "ListaAccScriptIndex") : -1;
        Int_AccScriptImage = row && CitesteCampBoolean(*row, "ListaAccScriptImage");
        Int_AccDbImage = row ? CitesteCampString(*row, "DbImage") : QString();
        Int_swPrint = false;
    }

    double CalcHeight() override {
        double height = 0;
        if (ScriptEntry())
            height = 2 * Margin() + ExecutaScript(nullptr, {}, 1);
        else if (Engine() && !Int_AccDbImage.isEmpty())
            height = MaxDbImageHeight * ReportUnitsPerCm;
        Int_swPrint = height > 0;
        return height;
    }

protected:
    void DrawContent(const TViewCanvas& canvas) const override {
        if (!Int_swPrint)
            return;
        TViewSurface surface(canvas, *this);
        if (ScriptEntry())
            ExecutaScript(&surface.Canvas, surface.Box.topLeft(), surface.Scale);
        else if (!Int_AccDbImage.isEmpty())
            DrawDatabaseImage(surface);
        else
            surface.DrawMissing();
    }

private:
    double Margin() const { return Border * ReportUnitsPerCm; }

    const TAccCuScript* ScriptEntry() const {
        if (!Engine() || !Int_AccScriptImage || Int_AccIndex < 0)
            return nullptr;
        const std::vector<TAccCuScript>& entries = Engine()->DefRapoarte().ListaAccScript;
        const TAccCuScript* entry =
            Int_AccIndex < std::ssize(entries) ? &entries[Int_AccIndex] : nullptr;
        return entry && entry->Accesorii && entry->Accesorii->PAccesoriu(entry->IndexAcc) ? entry
                                                                                          : nullptr;
    }

    /// Answers the drawing's height in pixels.
    double ExecutaScript(TVCLCanvasEml* canvas, QPoint corner, double scale) const {
        constexpr double HeightOfAnError = 50;
        const TAccCuScript entry = *ScriptEntry();
        const bool fromInside = entry.Accesorii->ViewFromInside();
        const TTipScriptAcc kind = fromInside ? TTipScriptAcc::Desen : TTipScriptAcc::DesenVExt;
        const auto pixels = [scale](double units) { return ClampedInt(std::trunc(units * scale)); };

        const TAccessoryRun run{
            .Script = {kind, entry.ScriptDesen, entry.ScriptCommonUnit, entry.DataModifScript},
            .Filtru = fromInside ? TTipFiltruDesenAcc::ExtInt : TTipFiltruDesenAcc::IntExt,
            .Accesorii = entry.Accesorii,
            .IndexAcc = entry.IndexAcc};
        const TAccessoryDrawingArea area{
            .DepX = corner.x(),
            .DepY = corner.y(),
            .Border = pixels(Margin()),
            .MaxDrawW = pixels(Width - 2 * Margin()),
            .MaxDrawH = pixels(MaxScriptHeight * ReportUnitsPerCm - 2 * Margin())};
        if (!RunDrawingScript(*Engine(), run, canvas, area))
            return HeightOfAnError;
        return std::ceil(entry.Accesorii->PAccesoriu(entry.IndexAcc)->Cache(kind).CacheHeight *
                         Engine()->ScriptAcc().CacheZoom());
    }

    /// In its proportions, from the top left corner.
    void DrawDatabaseImage(TViewSurface& surface) const {
        const int margin = ClampedInt(Margin() * surface.Scale);
        const QRect room = surface.Box.adjusted(margin, margin, -margin, -margin);
        const QByteArray file = CatalogueFileOrNothing(Engine(), Int_AccDbImage);
        if (room.isEmpty() || file.isEmpty())
            return;
        try {
            QImage picture = CreeazaBitmapDinStream(file);
            if (picture.isNull()) // a drawing, which has no size of its own
                picture = CreeazaBitmapDinStream(file, room.size());
            const QSize size = picture.size().scaled(room.size(), Qt::KeepAspectRatio);
            surface.Canvas.Painter()->drawImage(QRect(room.topLeft(), size), picture);
        } catch (const EFormatError& error) {
            Engine()->AddToLog(Int_AccDbImage + ": " + error.Message());
        }
    }
};

} // namespace

void AddPictureViewClasses(TReportClasses& classes, const TSharedScene& scene) {
    AddEngineView<TfrxOV_BMPImage>(classes, "TfrxOV_BMPImage", "TfrxView", scene)
        .Property("Int_DataField", &TfrxOV_BMPImage::Int_DataField);
    AddEngineView<TfrxOV_DbImage>(classes, "TfrxOV_DbImage", "TfrxPictureView", scene);

    using T = TfrxOV_AccImage;
    AddEngineView<T>(classes, "TfrxOV_AccImage", "TfrxStretcheable", scene)
        .Property("MaxDbImageHeight", &T::MaxDbImageHeight)
        .Property("MaxScriptHeight", &T::MaxScriptHeight)
        .Property("Border", &T::Border)
        .Property("Int_swPrint", &T::Int_swPrint)
        .Property("Int_AccIndex", &T::Int_AccIndex)
        .Property("Int_AccScriptImage", &T::Int_AccScriptImage)
        .Property("Int_AccDbImage", &T::Int_AccDbImage);
}
