#pragma once

#include "samples/gallery/design_steps.h"

// Windows of every kind, made from the sample catalogue as a designer would, for tests and
// pictures:
//
//     const auto order = NewOrder(engine);
//     TFereastraUsa& door = AddGalleryWindow(*order, "door");
//
// gallery.cpp tells their sizes. They take the order's series, colour and glass.

/// "fixed", "divided", "tilt-and-turn", "mullion-and-sash", "double-sash", "sash-in-sash", "door",
/// "balcony-door", "trapezoid", "triangle", "arched", "round", "glazing-bars", "extensions",
/// "ventilated", and "panel", which alone is no window.
QStringList GalleryNames();

// An unknown name raises Exception.
TObjComanda& AddGalleryItem(TComandaCFU& order, const QString& name);
TFereastraUsa& AddGalleryWindow(TComandaCFU& order, const QString& name);

/// All of them, in the order of their names. Each has its name as its place (FAmplasare).
std::unique_ptr<TComandaCFU> GalleryOrder(TOVEngineBase& engine,
                                          const TOrderDefaults& defaults = {});
