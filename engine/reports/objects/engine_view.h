#pragma once

#include "foundation/drawing/canvas.h"
#include "platform/report/views/view.h"

class TOVEngineBase;

/// The engine whose orders a listing's views draw. Copies of pages may outlive both, or the lists
/// that their numbers count in: then they draw nothing.
class TReportScene {
public:
    explicit TReportScene(TOVEngineBase& engine) : FEngine(&engine) {}

    int Run() const { return FRun; }
    TOVEngineBase* Engine(int run) const { return run == FRun ? FEngine : nullptr; }
    void StartNextRun() { ++FRun; }
    void Close() { FEngine = nullptr; }

private:
    TOVEngineBase* FEngine;
    int FRun = 0;
};
using TSharedScene = std::shared_ptr<const TReportScene>;

/// A view's box as a surface for the engine's drawings, which count in whole pixels.
class TViewSurface {
public:
    TViewSurface(const TViewCanvas& canvas, const TReportView& view);

private:
    TDevicePixels FPixels;

public:
    const double Scale; ///< pixels for a report unit
    const int DPI;
    const QRect Box;
    TVCLCanvasEml Canvas;

    void DrawMissing(); ///< a crossed box, in place of what can't be found
};

/// What the engine's own views share.
class TEngineView : public TReportView {
public:
    TSharedScene Scene;

    void GetData(IViewData& data) override;
    void Draw(const TViewCanvas& canvas) const override;

protected:
    TOVEngineBase* Engine() const { return Scene ? Scene->Engine(FRun) : nullptr; }
    // Of the bound field: empty unless it holds texts; −1 unless it holds numbers.
    QString BoundText(IViewData& data) const;
    int BoundNumber(IViewData& data) const;

private:
    int FRun = 0;
};

/// Adds a class whose views know the scene. Below "TfrxStretcheable" they stretch.
template <class T>
TReportClassBuilder<T> AddEngineView(TReportClasses& classes, const QString& name,
                                     const QString& ancestor, const TSharedScene& scene) {
    return classes.Add<T>(name, ancestor, [=](T& view) {
        view.Scene = scene;
        if (ancestor == "TfrxStretcheable")
            view.StretchMode = TStretchMode::MaxHeight;
    });
}

TVCLFontEml SurfaceFont(const TReportFont& font);

/// The report's own classes with the nine that draw from an engine ("TfrxOV_…").
TReportClasses EngineReportClasses(const TSharedScene& scene);
void AddItemViewClass(TReportClasses& classes, const TSharedScene& scene);
void AddOpeningViewClasses(TReportClasses& classes, const TSharedScene& scene);
void AddBarViewClasses(TReportClasses& classes, const TSharedScene& scene);
void AddPictureViewClasses(TReportClasses& classes, const TSharedScene& scene);
