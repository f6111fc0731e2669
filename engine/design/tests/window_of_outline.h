#pragma once

#include "engine/design/items/new_windows.h"
#include "engine/model/tests/outlines.h"

/// A fixed window of that outline, in no order.
inline std::unique_ptr<TFereastraUsa> WindowOfOutline(TOVEngineBase& engine,
                                                      const TOutline& sides) {
    auto shape = MakeOutline(engine, sides);
    TNewWindow window;
    window.Pozitie = 1;
    window.Tip = "Fereastra";
    window.Width = shape->Width();
    window.Height = shape->Height();
    return BuildWindow(engine, window, std::move(shape));
}
