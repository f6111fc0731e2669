#pragma once

#include "engine/model/window.h"

// Whole new frames and windows, made from the bars around them. The constructors of the model only
// take what these work out.

/// With the glass of the series for such a place. Its holder takes it, and the window lists it.
/// Then a shaped one gets its contours (Reface_FormaNCote), which depend on that holder.
std::unique_ptr<TRama> BuildFrame(TFereastraUsa& window, const TNewFrame& frame,
                                  std::unique_ptr<TFormaNereg> shape);
std::unique_ptr<TRama> BuildFrame(TFereastraUsa& window, const TNewFrame& frame,
                                  const TRectangle& place, TSideProfiles profiles);

/// In the colours of the shape's first bar, with the lips of its frame as additional profiles.
/// Tells the user of arches that are too tight.
std::unique_ptr<TFereastraUsa> BuildWindow(TOVEngineBase& engine, const TNewWindow& description,
                                           std::unique_ptr<TFormaNereg> shape);
/// A rectangle, as older files bring them.
std::unique_ptr<TFereastraUsa> BuildWindow(TOVEngineBase& engine, const TNewWindow& description,
                                           TSideProfiles profiles);
