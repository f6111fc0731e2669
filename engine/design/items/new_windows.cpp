/*
 * Builds windows and their frames, either from a shape or from a rectangle with side profiles.
 * BuildFrame chooses the glass and creates the TRama; BuildWindow creates the window, gives it its
 * outer frame and returns it to the caller as owner. The version with a shape also takes the
 * colours from the first bar and creates the additions, which need the frame in place; the
 * rectangular one stops once the frame is set.
 */
#include "engine/design/items/new_windows.h"

#include "engine/core/engine_base.h"
#include "engine/design/glass/window_glass.h"
#include "engine/design/layout/frame_additions.h"
#include "engine/design/openings/contours.h"
#include "engine/model/additions.h"
#include "engine/model/model_state.h"

namespace {

/// Where the outer frame takes another glass than the sashes, a sash doesn't inherit it.
TTermopan GlassOfNewFrame(const TFereastraUsa& window, const TOchi* holder) {
    // No holder means the outer frame, which takes its own glass.
    if (!holder)
        return TermopanImplicitDecalatPtToc(window);
    return DecalajeGeamToc(window).isEmpty() ? holder->FTermopan : window.FTermopanImplicit;
}

} // namespace

std::unique_ptr<TRama> BuildFrame(TFereastraUsa& window, const TNewFrame& frame,
                                  std::unique_ptr<TFormaNereg> shape) {
    return std::make_unique<TRama>(window, frame, GlassOfNewFrame(window, frame.ParinteOchi),
                                   std::move(shape));
}

std::unique_ptr<TRama> BuildFrame(TFereastraUsa& window, const TNewFrame& frame,
                                  const TRectangle& place, TSideProfiles profiles) {
    // The rectangular version takes the window's default glass, whatever holder the description
    // names.
    return std::make_unique<TRama>(window, frame, window.FTermopanImplicit, place,
                                   std::move(profiles));
}

std::unique_ptr<TFereastraUsa> BuildWindow(TOVEngineBase& engine, const TNewWindow& description,
                                           std::unique_ptr<TFormaNereg> shape) {
    auto window = std::make_unique<TFereastraUsa>(engine, description);
    const TProfil& first = shape->Latura()->FProfil;
    // `first` refers into the shape, so the colours are taken before the shape is handed over
    // below. A bar in "Fara Consum" doesn't set FCuloare, but the covering colours are taken from
    // it all the same.
    if (first.CulBaza.Culoare != "Fara Consum")
        window->FCuloare = first.GetCulori();
    window->FCuloarePlc = first.CulPlcExt.Culoare;
    window->FCuloarePlcObs = first.CuloarePlcObs;

    // From here on the window owns the frame and with it the shape; the steps below reach both
    // through the window, so none of them can come earlier.
    window->SetToc(BuildFrame(*window, OuterFrame, std::move(shape)));
    Reface_FormaNCote(*window->FToc->Ochi());
    for (const TLatura* side : window->FormaNereg()->Laturi())
        engine.VarDefO().AfiseazaMesajCurburaMin(*side, side->FProfil.RazaCurburaMin);
    window->FPrSup->CreazaProfileSupLatura();
    AdaugaAdausTocInLocDeBuzaToc(*window);
    return window;
}

std::unique_ptr<TFereastraUsa> BuildWindow(TOVEngineBase& engine, const TNewWindow& description,
                                           TSideProfiles profiles) {
    auto window = std::make_unique<TFereastraUsa>(engine, description);
    const TRectangle place{.Width = description.Width, .Height = description.Height};
    window->SetToc(BuildFrame(*window, OuterFrame, place, std::move(profiles)));
    return window;
}
