#pragma once

#include "engine/model/window.h"

// What orders and panels both do when they take an item in.

/// Positions have three digits. Raises Exception when so many items leave none free.
void CheckRoomForItem(size_t count);

/// In the colours of the shape's first bar. Raises Exception without a shape.
std::unique_ptr<TFereastraUsa> NewWindowAt(TOVEngineBase& engine, int pozitie, TNewWindow window,
                                           std::unique_ptr<TFormaNereg> shape);

/// An item of another series than its order's gets that series' markups, unless it has some.
void TakeMarkupsOfSeries(TObjComanda& item, const TComandaCFU& order);
